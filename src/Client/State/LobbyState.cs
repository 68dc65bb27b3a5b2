using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>What the server's messages leave for the lobby to pick up.</summary>
public sealed class LobbyState
{
    private static readonly WorldValue<LobbyState> _instance = new(static () => new LobbyState());

    public static LobbyState Instance => _instance.Value;

    /// <summary>The row of heroes is to be built again.</summary>
    public bool NeedUpdateHeroList { get; set; }

    /// <summary>The hero in the middle of the row.</summary>
    public int ChooseHeroID { get; set; }

    /// <summary>The drop of which the player may choose one card; 0 for none.</summary>
    public int ChoiceID { get; set; }

    /// <summary>The kind of match that the match page looks for by itself, straight after a battle, and with whom; 0 for none.</summary>
    public int AutoNextFight { get; set; }

    public int AutoNextHero { get; set; }

    public int AutoNextSkin { get; set; }
}
