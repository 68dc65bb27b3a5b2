namespace Runemarch.Client.Ui.Equipment;

/// <summary>Opens "equip_rune", where one rune page of a hero is filled.</summary>
public sealed class RuneEquipParm
{
    public int HeroID;

    /// <summary>Counted from 0.</summary>
    public int RunePageID;
}
