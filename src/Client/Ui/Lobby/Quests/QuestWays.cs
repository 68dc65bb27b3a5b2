using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Shop;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Net.ManagerMatch;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>From a quest to the place where it can be done.</summary>
public static class QuestWays
{
    /// <summary>By the numbers that quests name in the design table.</summary>
    private static readonly Dictionary<int, (int Gate, Action Go)> ways = new()
    {
        [1] = (FUNCTION_TYPE_LEGEND_2, static () => LobbyWays.GoToMatchPage(FIGHT_RANK_1V1)),
        [2] = (FUNCTION_TYPE_FREE_2, static () => LobbyWays.GoToMatchPage(FIGHT_FREE_1V1)),
        [3] = (FUNCTION_TYPE_LEGEND_4, static () => LobbyWays.GoToMatchPage(FIGHT_RANK_2V2)),
        [4] = (FUNCTION_TYPE_FREE_4, static () => LobbyWays.GoToMatchPage(FIGHT_FREE_2V2)),
        [5] = (FUNCTION_TYPE_ADVENTURE, static () => LobbyWays.GoToPage(LobbyType.Adventure)),
        [6] = (FUNCTION_TYPE_DAILY_STAGE, static () => LobbyWays.GoToPage(LobbyType.Daily)),
        [8] = (FUNCTION_TYPE_ACTIVITY_STAGE, static () => LobbyWays.GoToPage(LobbyType.Event)),
        [9] = (FUNCTION_TYPE_EXPERT_MISSION, static () => PanelLobby.ShowQuests(PanelLobby.eActivityMode.Expert)),
        [10] = (FUNCTION_TYPE_LOTTERY, static () => LobbyWays.Open("lottery")),
        [11] = (FUNCTION_TYPE_LOGIN_BONUS, static () => LobbyWays.Open("login_bonus")),
        [12] = (FUNCTION_TYPE_NONE, static () => PanelFrame.Enter(eFrameMode.Weapon, "weapon")),
        [13] = (FUNCTION_TYPE_NONE, static () => PanelFrame.Enter(eFrameMode.Rune, "rune")),
        [14] = (FUNCTION_TYPE_NONE, static () => PanelFrame.Enter(eFrameMode.Mail, "mail")),
        [15] = (FUNCTION_TYPE_NONE, static () => SubSceneShop.Open(PanelShop.eShopMode.Cardpack)),
        [16] = (FUNCTION_TYPE_NONE, SceneGlobal.Show_Cash),
        [17] = (FUNCTION_TYPE_PLAYERINFO, static () => PanelFrame.Enter(eFrameMode.None, "playerinfo")),
        [18] = (FUNCTION_TYPE_FRIEND, static () => PanelFrame.Enter(eFrameMode.None, "friend")),
        [19] = (FUNCTION_TYPE_NONE, ShowLessons),
    };

    /// <summary>The way that the quest names, else the usual one for its kind of condition; 0 for none.</summary>
    public static int CodeOf(SingleActivity quest) => quest.GoPanel != 0 ? quest.GoPanel : quest.IfType switch
    {
        8 or 9 => 16,
        11 => 18,
        14 or 23 or 24 or 30 or 33 or 34 => 5,
        19 => 11,
        20 => 10,
        21 or 22 or 25 or 26 or 28 or (>= 36 and <= 39) => 3,
        27 => 15,
        29 => 17,
        32 => 12,
        _ => 0,
    };

    /// <summary>A quest that is done leads nowhere.</summary>
    public static void Go(SingleActivity quest)
    {
        if (quest.Impact)
            return;
        if (quest.GoHero != 0)
            ClientPrefs.LastUseHeroID = quest.GoHero;
        if (ways.TryGetValue(CodeOf(quest), out var way) && (way.Gate == FUNCTION_TYPE_NONE || LobbyWays.Passes(way.Gate)))
            way.Go();
    }

    private static void ShowLessons()
    {
        if (!PanelManager.Instance.PanelIsActive(SceneLobby.TutorialListPanel))
            SceneLobby.Current?.ShowPanel(SceneLobby.TutorialListPanel);
    }
}
