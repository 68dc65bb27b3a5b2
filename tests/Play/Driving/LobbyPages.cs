/*
 * Pairs lobby buttons with the names of what a click on them shows, so that a test can go through
 * the pages in a loop, and brings the game back to the lobby by code instead of clicks.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Lobby;

namespace Runemarch.Tests.Play;

/// <summary>The pages that lie one click away from the lobby.</summary>
public static class LobbyPages
{
    public static readonly (string Button, string Shows)[] Ways =
    [
        ("btnHeroPvp", SubSceneHome.MatchPanel), ("btnMenuStage", SubSceneHome.AdventurePanel), ("btnMenuEvent", "PanelMission"),
        ("btnMenuPvpEvent", SubSceneHome.PvpEventPanel), ("btnPvpReward", "Panel_pvp_reward"), ("barHero", "Panel_hero"), ("Hero02", "Panel_hero_equip"),
        ("barWeapon", "Panel_weapon"), ("barRune", "Panel_rune"), ("barMail", "Panel_mail"), ("barShop", "Panel_shop"), ("barGuild", "Panel_guild"),
        ("btnFriend", "Panel_friend"), ("btnConfig", "Panel_config"), ("btnPlayerInfo", "Panel_Playerinfo"), ("btnPopEnergy", "Panel_lottery"),
    ];

    /// <summary>From any of them.</summary>
    public static void Leave(GameRun game)
    {
        // The reward panel is switched off by name, whether or not it is the one open, before the
        // turn to Home.
        game.In(static () => PanelManager.Instance.SetPanelActive("Panel_pvp_reward", false));
        game.TurnTo(SubSceneHome.LobbyType.Home);
        game.WaitForLobby();
    }
}
