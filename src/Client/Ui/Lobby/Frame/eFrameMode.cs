namespace Runemarch.Client.Ui.Lobby;

/// <summary>Which screen of the bottom bar is the current one. 1 to 8 are its buttons in order.</summary>
public enum eFrameMode
{
    None,
    Home,
    Hero,
    Weapon,
    Rune,
    Mail,
    Shop,
    Friend,
    Guild,
    News,
    GuildLegend,
    GuildLegendWait,
}

public enum eFrameBottom
{
    Show,
    Hide,

    /// <summary>The bar is away, and the hero button alone stays in view.</summary>
    ShowHeroBtn,
}
