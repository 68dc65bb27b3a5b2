using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Login;
using Runemarch.Client.Ui.Social;
using Runemarch.Client.Ui.Stages;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

// Every entry: the panels are made, the player is let in, and the lobby opens where the last battle began.
public sealed partial class SceneLobby
{
    public const string TutorialListPanel = "Panel_newbie_tutor";

    private const string RenamePanel = "Panel_Rename";

    private static readonly (Preload How, string[] Names)[] preloads =
    [
        (Preload.Panel, [PanelFrame.PanelName, PanelLobby.PanelName, MatchPanel, AdventurePanel, DailyPanel, LegendPanel, EventPanel, DailyBonusPanel]),
        (Preload.Template,
        [
            "Panel_weapon", "Panel_rune", "Panel_shop", ChoicePanel, "Panel_hero_equip", TutorialListPanel, "Panel_friend", "Panel_guild",
            "Panel_guild_war", "Panel_chat",
        ]),
        (Preload.Panel,
        [
            "Panel_show_reward", "Panel_Clear_Result", "Panel_pvp_reward", "PANEL_QQvip", PvpEventPanel, "PANEL_head_icon", "Panel_Rank_Bonus",
            "Panel_reward",
        ]),
        (Preload.Overlay, ["Panel_item_pack", "Panel_show_weapon", TutorialPanel, PanelNews.PanelName, RankResultPanel, "Panel_SkillInfo", "Panel_friend_Add"]),
    ];

    /// <summary>The panels that every entry needs, in the order in which they are loaded.</summary>
    public static IEnumerable<string> FirstPanels => preloads.SelectMany(static group => group.Names);

    private enum Preload
    {
        Panel,
        Template,
        Overlay,
    }

    /// <summary>Shows the banners that the binder has named.</summary>
    public static IEnumerator coLoadBanner()
    {
        List<string> addresses = [.. PYXPlugin.Instance.LAN?.banner.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? []];
        if (addresses.Count > 0 && !Panels.PanelIsActive(PanelNews.PanelName) && SceneController.Instance.CurScene is { } scene)
            yield return scene.ShowPanel(PanelNews.PanelName, new PanelNews.aNewsData(PanelNews.eNewsType.Banner, addresses));
    }

    private IEnumerator coPreloadAssets()
    {
        var steps = preloads.SelectMany(static group => group.Names.Select(name => (group.How, name))).ToList();
        _sideCenter.Parent!.Active = false;
        for (var i = 0; i < steps.Count; i++)
        {
            var (how, name) = steps[i];
            yield return how == Preload.Template ? PreloadPanel(name) : LoadPanel(name, how == Preload.Overlay ? _uiOverlay?.Object : null);
            Progress = (float)i / steps.Count;
        }
        Progress = 1;
    }

    private IEnumerator coBeforeLobbyStart()
    {
        var player = PlayerGlobal.Instance;
        if (player.isNewPlayer())
            yield return ShowPanel(RenamePanel, RenamePram.ForNewcomer());
        while (player.isNewPlayer())
            yield return null;
        // The link may have been cut between the name and the word that it was taken.
        PanelManager.Instance.SetPanelActive(RenamePanel, false);
        if (SceneGlobal.LoginState == eLoginState.Scene)
            SceneGlobal.LoginState = eLoginState.Scene_Ok;
        while (!player.IsServerModuleTouched(eServerModule.sLogin, 0))
            yield return null;
    }

    private static IEnumerator coShowBanner()
    {
        if (!Features.CheckFunctionState(FunctionStateManager.FUNCTION_TYPE_NEWS) || PanelNews.AreBannersPutOff)
            yield break;
        yield return coLoadBanner();
        yield return coWhileShown(PanelNews.PanelName);
    }

    private IEnumerator coSceneLobbyStart()
    {
        var stage = StageManager.Instance.GetItem(StageManager.Instance.lastCompleteStage);
        var page = Features.CheckFunctionTutorialPlay() ? OpenForTutorial(stage) : OpenWhereLeft(PageOf(stage));
        ManagerMatch.Instance.lastFightType = 0;
        StageManager.Instance.lastCompleteStage = 0;
        SetLobbyShowType(page);
        ShowPanel(PanelFrame.PanelName);
        yield break;
    }

    private static LobbyType PageOf(SingleStage? stage) => stage switch
    {
        null => LobbyType.Home,
        _ when stage.IsAdventureStage(-1) || stage.IsChallengeStage => LobbyType.AdventureList,
        { IsDailyStage: true } => LobbyType.Daily,
        { IsEventStage: true } => LobbyType.Event,
        _ => LobbyType.Home,
    };

    /// <summary>A feature's tutorial begins at home, unless the first special reward waits to be explained.</summary>
    private static LobbyType OpenForTutorial(SingleStage? stage)
    {
        var explainsReward = stage is not null
            && !Features.CheckUITutorial(FunctionStateManager.TUTORIAL_TYPE_ADVENTURE_SPECIAL)
            && (stage.IsAdventureStage(-1) || stage.IsChallengeStage || stage.IsPracticeStage)
            && (HasSpecialReward(PanelLobby_Adventure.eAdventureMode.Practice) || HasSpecialReward(PanelLobby_Adventure.eAdventureMode.Normal));
        PanelLobby_Adventure.ResetRecentStageValue();
        // Else the match that was to follow would begin by itself whenever its page is opened next.
        LobbyState.Instance.AutoNextFight = ManagerMatch.FIGHT_NONE;
        LobbyWays.Open(LobbyWays.Home);
        return explainsReward ? LobbyType.AdventureList : LobbyType.Home;
    }

    /// <summary>Starts the switch to the screen that the player came from, and says which page lies behind it.</summary>
    private LobbyType OpenWhereLeft(LobbyType page)
    {
        var (replay, lobby) = (ManagerReplay.Instance, LobbyState.Instance);
        if (replay.returnToHeroStatus != -1)
        {
            LobbyWays.Open("heroequip", new HeroEquipPram
            {
                entranceMode = PanelHeroEquip.eEntranceMode.Story,
                HeroID = replay.returnToHeroStatus,
                skinMode = PanelHeroEquip.eSkinShowMode.ForceHide,
            });
            replay.returnToHeroStatus = -1;
        }
        else if (lobby.BackToPvpLobby || lobby.AutoNextFight != 0)
        {
            LobbyWays.Open(LobbyWays.Home);
            lobby.BackToPvpLobby = false;
            page = LobbyType.Match;
            // After a casual match the button must not start a ranked one.
            if (ManagerMatch.Instance is { isPVPMode: false, lastFightType: ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_FREE_1V1 or ManagerMatch.FIGHT_RANK_2V2 or ManagerMatch.FIGHT_FREE_2V2 } match)
                match.FightType = match.lastFightType;
            Panels.MarkPanelDirty(MatchPanel);
        }
        else if (replay.returnToMasterFight)
        {
            LobbyWays.Open(LobbyWays.Home);
            replay.returnToMasterFight = false;
            NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_REQUEST_MASTER_FIGHT, 0);
            OpenProfile(PanelPlayerInfo.ePlayerInfoMode.REPLAY);
        }
        else if (replay.returnToPersonalReplay)
        {
            replay.returnToPersonalReplay = false;
            OpenProfile(PanelPlayerInfo.ePlayerInfoMode.CLIENTREPLAY);
        }
        else if (ManagerGuild.Instance.returnToGuildLegend)
        {
            ManagerGuild.Instance.returnToGuildLegend = false;
            LobbyWays.Open("guild_legend");
        }
        else
        {
            if (ManagerMatch.Instance.isChallengeMode(ManagerMatch.Instance.lastFightType))
                page = LobbyType.PvpEventList;
            else if (ClientPrefs.isShowTutorialList)
                ShowTutorialList();
            LobbyWays.Open(LobbyWays.Home);
        }
        return page;
    }

    private static void OpenProfile(PanelPlayerInfo.ePlayerInfoMode mode)
    {
        PanelPlayerInfo.PlayerInfoMode = mode;
        LobbyWays.Open("playerinfo");
    }

    private void ShowTutorialList()
    {
        ClientPrefs.isShowTutorialList = false;
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_TUTORIAL;
        ShowPanel(TutorialListPanel);
    }

    private IEnumerator coSceneLobbyEventStart()
    {
        SceneLobbySideMode = eSceneLobbySide.Show;
        CoroutineWorker.AddParalleledTask(coSceneLobbyEvent());
        yield break;
    }
}
