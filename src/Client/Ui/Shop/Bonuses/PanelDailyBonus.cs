/*
 * Shows a bonus calendar and takes the day's bonus from the server. OnSetActive picks the calendar
 * by its group, and Progress looks up that group's state each time it is read. OnPanelDirty
 * redraws everything from it, either as a scrolling list or as a page of fixed cells. Clicks on
 * cells and on the take button meet in TakeReward, which sends the request while a bonus waits and
 * otherwise explains the clicked day. A change of DailyBounsGroup becomes visible only through
 * MarkUIDirty.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Shop.DailyBonusHandler;

namespace Runemarch.Client.Ui.Shop;

/// <summary>A bonus calendar: the newcomers' two as one list, every other one a page of fifteen days at a time.</summary>
public sealed partial class PanelDailyBonus : PanelBase
{
    private const string Unfinished = "尚未完成";
    private const int DaysOfPage = 15;
    private const int EveryDay = 5;
    private const int TakeIt = 200;
    private const int ComeBack = 201;

    public SceneObject GroupNewMember = null!;
    public PyxScrollView scvNewMemberList = null!;
    public Label lbTitleNewMember = null!;
    public SceneObject Groupdaily = null!;
    public DailyBonusHandler[] btnDailyBonus = [];
    public Label lbTitle = null!;
    public Sprite spTitleBg = null!;
    public Label lbInfo = null!;
    public Button btnTake = null!;
    public SceneObject btnBack = null!;

    /// <summary>"Back" has led from the first calendar to the second already.</summary>
    private bool isDailySecondCheck;

    public int DailyBounsGroup { get; private set; } = EveryDay;

    /// <summary>
    /// Null if the manager has no such calendar, so each user checks it first.
    /// </summary>
    private DailyBouns? Progress => ManagerDailyBonus.Instance.GetDailyBouns(DailyBounsGroup);

    private bool IsForNewcomers => DailyBounsGroup is 1 or 2;

    protected override void OnPanelAwake() => SetUIStringType(PanelUiDefine.PANEL_DAILY_BONUS);

    protected override void OnPanelStart()
    {
        UIEvent(btnBack).onClick = _ => OnBack();
        // The button stands for no day. Once the bonus is taken, index -1 finds no row and nothing
        // is explained.
        UIEvent(btnTake).runClick = _ => TakeReward(-1);
        foreach (var cell in btnDailyBonus)
            UIEvent(cell).runClick = OnClickDailyBonus;
        scvNewMemberList.Reposition((cell, _) => UIEvent(cell).runClick = OnClickDailyBonus);
        UIEvent(BtnVip).onClick = _ => PageVip.Active = true;
        UIEvent(BtnVipClose).onClick = _ => PageVip.Active = false;
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // After a bonus's packs were opened the page is shown again without a value: it keeps its calendar.
        if (!active || value is not int group)
            return;
        DailyBounsGroup = group;
        // The page may stand open with another calendar, whose bonus still hides the way back.
        MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
        // Taken on enable and released on disable; the two calls have to stay paired, or the
        // lobby's side events remain locked.
        SceneLobby.Current?.SetSideEventLock(true, eSideLock.DAILY_BONUS);
        PageVip.Active = false;
        if (IsForNewcomers)
            ScrollToNextDay();
    }

    protected override void OnPanelDisable() => SceneLobby.Current?.SetSideEventLock(false, eSideLock.DAILY_BONUS);

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        // Without rows there is nothing to draw, and the page keeps what it showed before.
        if (Progress is not { Rows.Count: > 0 } progress)
            return;
        UpdateVIPInfo();
        // The way back appears only after today's bonus is taken, which is also when the button
        // changes from taking to "come back".
        btnBack.Active = progress.isTake();
        btnTake.NormalSprite = progress.isTake() ? "btn_gray" : "btn_gold";
        SetButtonText(btnTake, GetUIString(progress.isTake() ? ComeBack : TakeIt));
        spTitleBg.SpriteName = IsForNewcomers ? "dailyTitle" : "dailyTitle_2";
        lbTitle.Text = lbTitleNewMember.Text = GameData.GetUIString(PanelUiDefine.DAILY_BONUS_NAME, progress.GroupID);
        lbInfo.Text = GameData.GetUIString(PanelUiDefine.DAILY_BONUS_COMMENT, progress.GroupID);
        (GroupNewMember.Active, Groupdaily.Active) = (IsForNewcomers, !IsForNewcomers);
        if (IsForNewcomers)
            scvNewMemberList.SetContent<DailyBonusHandler>(progress.Rows.Count, (cell, row) => Fill(cell!, progress, row), keepPostiton: true);
        else
            ShowPage(progress);
    }

    private void ShowPage(DailyBouns progress)
    {
        // The integer division finds the first row of the page with the last day: day 15 gives 14
        // / 15 * 15 = 0, day 16 gives 15. Max keeps day 0 on the first page.
        var start = Math.Max(0, progress.LastDay - 1) / DaysOfPage * DaysOfPage;
        foreach (var (index, cell) in btnDailyBonus.Index())
        {
            // Cells past the last row are hidden: with 20 rows, the second page shows five.
            cell.Object.Active = start + index < progress.Rows.Count;
            if (cell.Object.Active)
                Fill(cell, progress, start + index);
        }
    }

    private void Fill(DailyBonusHandler cell, DailyBouns progress, int index)
    {
        var row = progress.Rows[index];
        // With LastDay 3 and the bonus still waiting, day 2 is past, 3 is now and 4 is future.
        // Once it is taken, day 3 is past too, and day 4 stays future but gets the next-day mark.
        var state = row.day == progress.LastDay && !progress.isTake() ? DailyBonusState.Now
            : row.day > progress.LastDay ? DailyBonusState.Future
            : DailyBonusState.Past;
        // The index into Rows, not the day or the cell's place on the page, since TakeReward looks
        // the row up by it.
        UIEvent(cell).parameter = index;
        cell.SetInfo(row, state, showNextDay: progress.isTake() && row.day == progress.LastDay + 1);
        cell.SetSelection(state == DailyBonusState.Now);
    }

    /// <summary>
    /// A cell that was never filled has no parameter and counts as -1, which still takes a waiting
    /// bonus.
    /// </summary>
    private IEnumerator OnClickDailyBonus(SceneObject cell) => TakeReward(UIEvent(cell).parameter as int? ?? -1);

    /// <summary>Any touch takes a bonus that waits. Otherwise a day tells what it brings.</summary>
    private IEnumerator TakeReward(int idx)
    {
        // While the connection is blocked nothing is sent, and no day is explained either.
        if (NetManager.Instance.IsBlocking)
        {
            Log.Warn(Unfinished);
            yield break;
        }
        if (Progress is not { } progress)
            yield break;
        if (progress.isTake())
        {
            if (progress.Rows.ElementAtOrDefault(idx) is { } row)
                Explain(row);
            yield break;
        }
        var request = new FlashAsyncRequest(Protocol.CMD_DAILY_BONUS);
        request.WriteInt32(progress.GroupID);
        // Resumes when the request is finished. Only a missing response is handled here, with a
        // log entry; the content of a reply isn't read.
        yield return request;
        if (request.response is null)
            Log.Warn(Unfinished);
    }

    private static void Explain(DailyBonusData row) => PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam
    {
        info9S1 = ShowRewardParam.DailyBonus,
        rewardIconID = row.iconid,
        rewardIconType = row.icontpye,
        rewardTitle = row.title,
        rewardUse = row.rewardtype[0],
    });

    private void ScrollToNextDay()
    {
        // An empty calendar has no place to scroll to.
        if (Progress is { Rows.Count: > 0 and var days } progress)
            _ = CoroutineWorker / LerpScrollPosition(scvNewMemberList, 0.5f, 0, progress.NextIndex, days, 3);
    }

    private void OnBack()
    {
        // The first calendar leads on to the second only once per visit, and only if the second
        // exists and isn't done; a missing one gives null, which isn't false. Otherwise Back
        // leaves the scene.
        if (DailyBounsGroup == 1 && !isDailySecondCheck && ManagerDailyBonus.Instance.GetDailyBouns(2)?.isDone() == false)
        {
            (DailyBounsGroup, isDailySecondCheck) = (2, true);
            MarkUIDirty();
            ScrollToNextDay();
            return;
        }
        SceneGlobal.RunBackLastScene();
        // Cleared on leaving, so the next visit can lead to the second calendar again.
        isDailySecondCheck = false;
    }
}
