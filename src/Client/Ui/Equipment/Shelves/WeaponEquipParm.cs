namespace Runemarch.Client.Ui.Equipment;

/// <summary>Opens "equip_weapon", where one weapon page of a hero is filled.</summary>
public sealed class WeaponEquipParm
{
    public int HeroID;

    /// <summary>Counted from 0.</summary>
    public int WeaponPageID;
}
