using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Guild;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

// What is put in front of the player whenever the lobby is quiet, one thing after another.
public sealed partial class SceneLobby
{
    private const string TutorialPanel = "Panel_tutorial";
    private const string ChoicePanel = "Panel_choice";
    private const string RankResultPanel = "Panel_Rank_Result";
    private const string DailyBonusPanel = "PANEL_daily_bonus";
    private const string RewardPanel = "Panel_reward";
    private const float EventInterval = 0.5f;

    /// <summary>Cards that a player has opened to read about something. They lie over every page, and so over what a guide would show.</summary>
    private static readonly string[] readingCards = [ShowRewardParam.PanelName, ShowWeaponPram.PanelName, ShowSkillParam.PanelName];

    private static bool IsBusy =>
        NetManager.Instance.IsBlocking
        || Panels.PanelIsActive(TutorialListPanel)
        || Panels.PanelIsActive(TutorialPanel)
        || Panels.PanelIsActive(PanelChat.PanelName)
        || !SceneGlobal.Instance.isMissionNoteEmpty()
        || !SceneGlobal.Instance.isMsgboxEmpty()
        || readingCards.Any(Panels.PanelIsActive)
        || SubSceneItemPack.ShowItemPack
        || ManagerMatch.Instance.isMapStateBattle;

    private static bool NeedsLenders
    {
        get
        {
            const int enough = 12;
            var friends = ManagerFriend.Instance;
            return (friends.GetRecommendWeaponCount() == 0 || friends.GetWeaponCount() < enough) && !NetManager.Instance.IsBlocking;
        }
    }

    private bool IsAtHome => SubSceneName == LobbyWays.Home && isHome();

    private static bool HasDoneFirstSteps => Features.CheckFunctionTutorial(FUNCTION_GUIDE_1V1_RANK);

    private static bool HasDailyBonus => ManagerDailyBonus.Instance.HasUnTakeBonus();

    private IEnumerator coSceneLobbyEvent()
    {
        while (true)
        {
            yield return new PyxWaitForSeconds(EventInterval);
            OpenPacksLeftOver();
            if (IsBusy)
                continue;
            // Friends who wrote during a battle or behind a window come one after another, before anything else lies over them.
            if (!SceneController.Instance.isLoading && !IsCovered && ManagerFriend.Instance.TakeUnheard() is { } chat)
                ShowPanel(PanelChat.PanelName, chat);
            else
                yield return coDueEvents();
        }
    }

    /// <summary>
    /// Packs that were won in a battle have no pop-up to lead to them, and would hold all events back. Event stages bring them, and lead
    /// back to their page, where the player may be on the way into the next one.
    /// </summary>
    private void OpenPacksLeftOver()
    {
        var isQuiet = IsAtHome || (SubSceneName == LobbyWays.Home && LobbyShowType == LobbyType.Event
            && !ManagerMatch.Instance.isMapStateBattle && SceneGlobal.Instance.isMsgboxEmpty() && !Panels.PanelIsActive(TutorialPanel));
        if (ManagerGashapon.Instance.GashaWaitPlay && isQuiet && !NetManager.Instance.IsBlocking && !Panels.PanelIsActive(RewardPanel))
            LobbyWays.Open("itempack", ManagerGashapon.Instance.NextPlayPack());
    }

    private IEnumerator coDueEvents()
    {
        if (ManagerReward.Instance.GetRewardCount(0) > 0 && IsAtHome && !Panels.PanelIsActive(RewardPanel))
            yield return coRewardsLeftOver();
        if (!Features.CheckUITutorial(TUTORIAL_TYPE_ADVENTURE_SPECIAL) && LobbyShowType == LobbyType.AdventureList && HasSpecialReward(PanelLobby_Adventure._mode))
        {
            yield return coPlayTutorial(TUTORIAL_DEFINE_ADVENTURE_SPECIAL);
            Features.SetUITutorial(TUTORIAL_TYPE_ADVENTURE_SPECIAL);
            // The prize of the chest is on its way: the next thing waits until it has been seen.
            yield break;
        }
        if (NeedsLenders)
            RequestReCommend();
        if (Features.CheckFunctionTutorialPlay())
        {
            // The finger would point at what a reward still covers, or lead away from one that is about to be shown.
            if (!Panels.PanelIsActive(RewardPanel) && ManagerReward.Instance.GetRewardCount(0) == 0)
                yield return coCheckFunctionTutorial();
            yield break;
        }
        if (LobbyState.Instance.ChoiceID != 0 && !Panels.PanelIsActive(ChoicePanel))
            yield return coChoice();
        if (PlayerGlobal.Instance.Rank_Result >= 0)
            yield return coRankResult();
        if (Features.CheckFunctionState(FUNCTION_TYPE_DAILY_DONUS) && HasDoneFirstSteps && HasDailyBonus)
            yield return coNewDay();
        if (!ManagerGuild.Instance.HasGuild() && ManagerGuild.Instance.InviteGuild is { } guild && IsAtHome && HasDoneFirstSteps && !HasDailyBonus)
            yield return coGuildInvite(guild);
        if (GMTutorialID > 0)
            yield return coPlayGMTutorial(GMTutorialID);
    }

    /// <summary>A match has begun before the player saw them, or they came during a battle.</summary>
    private static IEnumerator coRewardsLeftOver()
    {
        Panels.SetPanelActive(RewardPanel, true);
        yield return coWhileShown(RewardPanel);
    }

    private static IEnumerator coPlayTutorial(int id)
    {
        if (Panels.GetPanel<ITutorialPlayer>(TutorialPanel) is not { } player)
            yield break;
        Panels.SetPanelActive(TutorialPanel, true);
        yield return player.coPlayTutorial(id);
    }

    private static bool HasSpecialReward(PanelLobby_Adventure.eAdventureMode level) =>
        PanelLobby_Adventure.CheckLevelRewardCollect(level, ClientPrefs.LastUseHeroID) > 0;

    private static void RequestReCommend()
    {
        ManagerFriend.Instance.InitReCommendList();
        NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_FRIEND_RECOMMEND, 0);
    }

    private static IEnumerator coCheckFunctionTutorial()
    {
        var id = Features.GetFunctionTutorial();
        if (GameData.Instance.GetFunctionData(id) is { tut: > 0 } row)
        {
            PanelLobby_Adventure.ResetRecentStageValue();
            GoHome();
            PanelFrame.MarkDirty();
            PanelLobby.MarkDirty();
            // These two end in a battle, from which this task never comes back.
            if (id is FUNCTION_GUIDE_1V1_PC or FUNCTION_GUIDE_1V1_FREE)
                Features.SetFunctionTutorial(id);
            yield return coPlayTutorial(row.tut);
        }
        else
        {
            Log.Error("FunctionTutorial Error!{0}", id);
        }
        Features.SetFunctionTutorial(id);
    }

    private static void GoHome()
    {
        SetLobbyShowType(LobbyType.Home);
        LobbyWays.Open(LobbyWays.Home);
    }

    private IEnumerator coChoice()
    {
        yield return ShowPanel(ChoicePanel);
        while (LobbyState.Instance.ChoiceID != 0)
            yield return null;
    }

    /// <summary>The grade that the season ended with, its reward, and a bonus where there is one.</summary>
    private static IEnumerator coRankResult()
    {
        var player = PlayerGlobal.Instance;
        yield return coShowSeason(panel => panel.ShowRankResult(player.Rank_Result));
        yield return coShowSeasonReward(player.Rank_Result);
        if (player.Rank_Bonus_Result >= 1)
            yield return coShowSeasonReward(player.Rank_Bonus_Result);
        (player.Rank_Result, player.Rank_Bonus_Result) = (-1, 0);
    }

    private static IEnumerator coShowSeasonReward(int number)
    {
        const int firstRow = 100;
        if (GameData.Instance.GetMailRewardData(firstRow + number) is { } row)
            yield return coShowSeason(panel => panel.ShowRankReward(row.reward_type, row.reward_id, row.reward_count));
        else
            Log.Error("There is no reward {0} for the end of a season.", number);
    }

    private static IEnumerator coShowSeason(Func<PanelRankResult, IEnumerator> show)
    {
        yield return Panels.LoadPanelAndActive(RankResultPanel, null);
        if (Panels.GetPanel<PanelRankResult>(RankResultPanel) is { } panel)
            yield return show(panel);
    }

    private static IEnumerator coNewDay()
    {
        ManagerShop.Instance.ResetItemsViewedInfo();
        ManagerGashapon.Instance.ResetGashaViewedInfo();
        yield return coDailyBonus();
        if (!Features.CheckUITutorial(TUTORIAL_TYPE_FRAME_TIP) && !HasDailyBonus)
            yield return coFrameTipTutorial();
    }

    private static IEnumerator coDailyBonus()
    {
        if (!Panels.PanelIsActive(DailyBonusPanel))
        {
            if (ManagerDailyBonus.Instance.GetUnTakeIndex() is not (>= 0 and var group))
                yield break;
            LobbyWays.Open("dailybonus", group);
        }
        while (!Panels.PanelIsActive(DailyBonusPanel))
            yield return null;
        yield return coWhileShown(DailyBonusPanel);
    }

    private static IEnumerator coFrameTipTutorial()
    {
        GoHome();
        yield return coPlayTutorial(TUTORIAL_DEFINE_FRAME_TIP);
        Features.SetUITutorial(TUTORIAL_TYPE_FRAME_TIP);
    }

    private IEnumerator coGuildInvite(SingleGuildBase guild)
    {
        const int invitesYou = 63;
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_GUILD, invitesYou, Label.Literally(guild.GuildName)));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            VisitGuild(guild);
        ManagerGuild.Instance.InviteGuild = null;
    }

    private void VisitGuild(SingleGuildBase guild)
    {
        var guilds = ManagerGuild.Instance;
        ListGuild(guild);
        PanelGuild.SetPage(eGuildMode.MemberList, eGuilListMode.Rank);
        PanelGuild.SetShowGuild(guild.GuildID);
        guilds.SearchMemberList.Clear();
        _ = CoroutineWorker + coLookUp(guild);
        if (Panels.PanelIsActive(PanelGuild.PanelName))
            Panels.MarkPanelDirty(PanelGuild.PanelName);
        else
            LobbyWays.Open("guild", eGuildMode.MemberList);
    }

    private static IEnumerator coLookUp(SingleGuildBase guild)
    {
        var guilds = ManagerGuild.Instance;
        yield return guilds.coGuildMemberList(guild.GuildID);
        // From there "back" leads to the list of all guilds.
        yield return guilds.coGuildList(0);
        ListGuild(guild);
    }

    /// <summary>Only a guild of the list can be joined.</summary>
    private static void ListGuild(SingleGuildBase guild)
    {
        var listed = ManagerGuild.Instance.GuildList;
        if (!listed.Exists(one => one.GuildID == guild.GuildID))
            listed.Add(guild);
    }

    private IEnumerator coPlayGMTutorial(int tutID)
    {
        yield return coPlayTutorial(tutID);
        GMTutorialID = 0;
    }
}
