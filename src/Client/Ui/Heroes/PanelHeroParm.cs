namespace Runemarch.Client.Ui.Heroes;

/// <summary>What a hero is picked from the list for.</summary>
public enum ePanelHeroMode
{
    PVP_Select = 1,
    PVE_Select = 2,
    ChangeHead = 3,
    HeroEquip = 4,
    HeroEquipRune = 5,
    ChangeGuildPic = 6,
}

/// <summary>Opens "hero", the list of heroes.</summary>
public sealed class PanelHeroParm
{
    public ePanelHeroMode PanelHeroMode;
}
