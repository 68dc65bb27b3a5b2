namespace Runemarch.Client.Ui.Heroes;

/// <summary>Opens "heroequip": a hero's loadout, or the hero's story.</summary>
public sealed class HeroEquipPram
{
    public int HeroID;

    /// <summary>The tab; none keeps the one that was open last.</summary>
    public PanelHeroEquip.eheroEqMode heroEqMode;
    public PanelHeroEquip.eEntranceMode entranceMode;

    /// <summary>The skin's index in its hero; -1 for the one in use.</summary>
    public int skinIndex = -1;
    public PanelHeroEquip.eSkinShowMode skinMode;
}
