using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Data.GameDef;

namespace Runemarch.Client.Ui.Lobby;

// The board of quests, and the counts on the buttons.
public sealed partial class PanelLobby
{
    private static readonly Color countdownInk = new(0.9f, 0.35f, 0.5f);

    public SceneObject PanelMission = null!;
    public PyxScrollView scrollviewDaily = null!;

    /// <summary>On an empty board: how to fill it.</summary>
    public Label lbNoMission = null!;

    /// <summary>Daily, expert, achievements.</summary>
    public Label[] lbmissionNotice = [];

    public SceneObject btnShowAllMission = null!;
    public ShowMissionItemDesc showMissionItemDesc = null!;
    public Label eventNotice = null!;
    public Label? pvpEventNotice;
    public Label? missionNotice;
    public Label? mailNotice;
    public Label? newsNotice;
    public Label loginRewardNotice = null!;
    public Label? lbFriendNotice;
    public Label lbPvpReward = null!;
    public Label lbPvpRewardTime = null!;
    public SceneObject gpPvpRewardOpen = null!;
    public SceneObject gpPvpRewardClose = null!;

    private List<SingleActivity> activities = [];
    private eShowMode _showMode = eShowMode.OnlyDoing;

    /// <summary>The quests that were there before one was given up: the one that isn't among them is its replacement.</summary>
    private List<int>? recentActivitiesForReplace;

    public enum eShowMode
    {
        OnlyDoing = 1,
        All = 2,
    }

    public static eActivityMode ListOf(int post) => post switch
    {
        ACTIVITY_POST_EXPERT => eActivityMode.Expert,
        ACTIVITY_POST_DAY => eActivityMode.Daily,
        _ => eActivityMode.Achievement,
    };

    public static void ShowMissionItemDescription(int rewardType, int rewardID, int rewardCount) =>
        Shown?.showMissionItemDesc.SetInfo(rewardType, rewardID, rewardCount);

    /// <summary>A quest wasn't given up after all: the board is as it was.</summary>
    internal static void KeepActivities()
    {
        Shown?.recentActivitiesForReplace = null;
        ShowQuests(activityMode);
    }

    private static int PostOf(eActivityMode list) => list switch
    {
        eActivityMode.Daily => ACTIVITY_POST_DAY,
        eActivityMode.Expert => ACTIVITY_POST_EXPERT,
        _ => ACTIVITY_POST_ACHIEVEMENT,
    };

    private static int OpenQuests(int post) => ManagerActivity.Instance.GetCount(post, false);

    private static string Clock(int seconds, string format) => TimeSpan.FromSeconds(seconds).ToString(format, CultureInfo.InvariantCulture);

    private void UpdateActivityList()
    {
        var (all, post, pointedAt) = (ManagerActivity.Instance, PostOf(activityMode), MissionTipID);
        var listed = _showMode == eShowMode.All ? all.GetListPostType(post) : all.GetImpactListPostType(post, false);
        activities = [.. listed.OrderByDescending(static quest => quest.isTop()).ThenBy(static quest => quest.ID)];
        var fresh = activityMode == eActivityMode.Expert && recentActivitiesForReplace is { } before
            ? activities.FindLastIndex(quest => !before.Contains(quest.ID))
            : -1;

        scrollviewDaily.SetContent<MissionHandler>(activities.Count, (row, index) =>
        {
            row!.onBeforeReplaceActivity = BeforeReplaceActivity;
            row.SetItemAction(ShowMissionItemDescription);
            row.SetInfo(activities[index]);
            row.SetIndicator(activities[index].ID == pointedAt);
            row.MarkAsNewNeighborhood(fresh >= 0 && Math.Abs(fresh - index) == 1 ? fresh - index : 0);
            row.MarkAsNew(index == fresh);
        }, false);
        if (activities.FindIndex(quest => quest.ID == pointedAt) is > 0 and var line)
            scrollviewDaily.SetDragAmount(0, (float)line / activities.Count, false);
        MissionTipID = -1;
        if (fresh >= 0)
            recentActivitiesForReplace = null;
        ExplainEmptyBoard();
    }

    private void ExplainEmptyBoard()
    {
        const int firstText = 514;
        var gate = FUNCTION_TYPE_DAILY_MISSION + (activityMode - eActivityMode.Daily);
        lbNoMission.Object.Active = activities.Count == 0;
        lbNoMission.Text = Features.CheckFunctionState(gate) ? GetUIString(firstText + (activityMode - eActivityMode.Daily)) : GetFunctionComment(gate);
    }

    private void BeforeReplaceActivity(int activityID)
    {
        recentActivitiesForReplace = activities.ConvertAll(static quest => quest.ID);
        scrollviewDaily.UpdateContent<MissionHandler>(static (row, _) => row!.HideDeleteButton());
    }

    private void OnMissionShowMode(SceneObject btn)
    {
        if (btn.Get<UISwitch>() is not { } tick)
        {
            Log.Error("Button {0} does not have UISwitch component.", btn.Name);
            return;
        }
        tick.SetToggle(!tick.Value);
        _showMode = tick.Value ? eShowMode.All : eShowMode.OnlyDoing;
        ShowQuests(activityMode);
    }

    private void UpdateNoticeNum()
    {
        foreach (var (index, label) in lbmissionNotice.Index())
            label.Text = OpenQuests(PostOf(eActivityMode.Daily + index)).ToText();
        lbmissionNotice[0].Object.Active = Features.CheckFunctionState(FUNCTION_TYPE_DAILY_MISSION);
        lbmissionNotice[1].Object.Active = Features.CheckFunctionState(FUNCTION_TYPE_EXPERT_MISSION);
    }

    private void UpdateEventNotice()
    {
        const int resets = 25;
        mailNotice.Count(ManagerMail.Instance.GetCount());
        missionNotice.Count(OpenQuests(ACTIVITY_POST_DAY));
        newsNotice.Count(0);
        eventNotice.Count(OpenQuests(ACTIVITY_POST_DAY) + OpenQuests(ACTIVITY_POST_EXPERT), SubSceneHome.isHome());

        var cards = ManagerLoginBonusCard.Instance;
        loginRewardNotice.Object.Active = Features.CheckFunctionState(FUNCTION_TYPE_LOGIN_BONUS);
        (loginRewardNotice.Text, loginRewardNotice.Color) = cards.GetResetTime() is > 0 and var left
            ? (Clock(left, @"hh\:mm\:ss"), countdownInk)
            : (GetUIString(resets, cards.GetResetCount().ToText()), Badge.Calm);
    }

    /// <summary>A tournament is new until its row was seen while it was open.</summary>
    private void UpdateNotice()
    {
        lbFriendNotice.Count(ManagerFriend.Instance.InvitefriendList.Count);
        var unseen = 0;
        foreach (var (index, shown) in PvpEvents.Take(btnPvpEvent.Length).Index())
        {
            var seen = ClientPrefs.GetNewPVPEventsViewedInfo(index);
            if (shown.bStatus && seen != shown.nGroup)
                unseen++;
            else if (!shown.bStatus && seen != 0)
                ClientPrefs.SetNewPVPEventsViewedInfo(index, 0);
        }
        pvpEventNotice.Count(unseen, SubSceneHome.isHome());
    }

    private void UpdatePvpReward()
    {
        var chests = ManagerChest.Instance;
        lbPvpReward.Text = chests.GetChestNum().ToText();
        gpPvpRewardOpen.Active = chests.GetUnlockChestNum() > 0;
        gpPvpRewardClose.Active = !gpPvpRewardOpen.Active;
        lbPvpRewardTime.Object.Active = chests.GetFirstChestTime() != 0;
        lbPvpRewardTime.Text = Clock(chests.GetFirstChestTime(), @"hh\:mm\:ss");
    }
}
