using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>What the server's messages leave for the lobby to pick up.</summary>
public sealed class LobbyState
{
    private static readonly WorldValue<LobbyState> _instance = new(static () => new LobbyState());

    public static LobbyState Instance => _instance.Value;

    /// <summary>The row of heroes is to be built again when the home page is next shown.</summary>
    public bool NeedUpdateHeroList { get; set; } = true;

    /// <summary>The same, at its next redraw.</summary>
    public bool IsHeroListDue { get; set; } = true;

    /// <summary>The list of quests is to be built again.</summary>
    public bool UpdateMissionList { get; set; } = true;

    /// <summary>The hero in the middle of the row.</summary>
    public int ChooseHeroID { get; set; } = 1;

    /// <summary>The drop of which the player may choose one card; 0 for none.</summary>
    public int ChoiceID { get; set; }

    /// <summary>The kind of match that the match page looks for by itself, straight after a battle, and with whom; 0 for none.</summary>
    public int AutoNextFight { get; set; }

    public int AutoNextHero { get; set; }

    public int AutoNextSkin { get; set; }

    /// <summary>After the battle the lobby opens at the match page.</summary>
    public bool BackToPvpLobby { get; set; }

    /// <summary>The next player must not find this one's gift, or be sent into a match.</summary>
    public static void OnPlayerLogout() => _instance.Value = new LobbyState();

    public void UpdateHeroList()
    {
        IsHeroListDue = true;
        PanelManager.Instance.MarkPanelDirty("Panel_lobby");
    }
}
