using System.Collections;
using System.Globalization;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The chests that matches have brought. The player drags them into a queue, where they unlock one after the other.</summary>
public sealed class PanelPvpReward : PanelBase
{
    public const string PanelName = "Panel_pvp_reward";

    private const int TitleText = 1;
    private const int ReadyText = 8;
    private const int HoursText = 10;
    private const int MinutesText = 11;
    private const int OpenNowText = 12;
    private const int QueueText = 13;
    private const int BuyPlaceText = 14;
    private const int QueueFullText = 15;
    private const int SecondsText = 17;
    private const int QueueIsFull = 3;
    private const int None = -1;
    private const float Tick = 0.1f;

    public Label lbTitle = null!;
    public Label lbUnlock = null!;

    /// <summary>The chests that were won, each inside its container.</summary>
    public ChestHandler[] chestHandler = [];
    public UIDragDropContainer[] dropChest = [];
    public ChestBlockHandler[] chestBlock = [];
    public UIDragDropContainer dropRoot = null!;
    public SceneObject btnBack = null!;
    public PYXUIPlaysound seChestDrag = null!;
    public PYXUIPlaysound seChestDrop = null!;

    public SceneObject BtnPopInfo = null!;
    public SceneObject BtnClosePop = null!;
    public SceneObject InfoPage = null!;
    public SceneObject TutorialPage = null!;
    public SceneObject TutorialtextPage = null!;
    public TutorialHandler[] btnTUT = [];

    /// <summary>One for each entry of the help's list.</summary>
    public SceneObject[] TutorialText = [];

    private int _selectIndex = None;

    /// <summary>The place of the chest that has just been opened, until those behind it have moved up.</summary>
    private int _openedIdx = None;

    private static ManagerChest Chests => ManagerChest.Instance;

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key != Key.Escape || !CoroutineWorker.isDone)
            return;
        if (InfoPage.Active)
            OnClosePop(BtnClosePop);
        else
            OnBack(btnBack);
    }

    public override void onPanelTutorial(int[] parm)
    {
        const int close = 1;
        if (parm[0] == close)
            OnBack(btnBack);
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        const int untilQueued = 2;
        if (parm[0] == untilQueued && Chests.UnlockList.Count > 0)
            CompleteTutorialStep();
    }

    protected override void OnPanelAwake() => SetUIStringType(PanelUiDefine.PANEL_PVP_REWARD);

    protected override void OnPanelStart()
    {
        UIEvent(btnBack).onClick = OnBack;
        UIEvent(BtnPopInfo).onClick = OnPopInfo;
        UIEvent(BtnClosePop).onClick = OnClosePop;
        dropRoot.onDropped = OnDropChest;
        foreach (var (index, place) in dropChest.Index())
            place.onDragged = _ => OnDragChest(index);
        foreach (var (index, block) in chestBlock.Index())
            UIEvent(block).runClick = _ => OnClickBlock(index);
        foreach (var (index, entry) in btnTUT.Index())
            UIEvent(entry.btnReplay).onClick = _ => OnTutorial(index);
        _ = CoroutineWorker + coRefresh();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (active && Chests.GetChestNum() > 0)
            Lessons.Offer(this, FunctionStateManager.TUTORIAL_TYPE_PVP_SPECIAL, FunctionStateManager.TUTORIAL_DEFINE_PVP_SPECIAL);
    }

    protected override void OnPanelEnable()
    {
        (lbTitle.Text, lbUnlock.Text) = (GetUIString(TitleText), GetUIString(QueueText));
        _openedIdx = None;
        // Who has seen it here needs no arrival on the page of matches.
        ManagerChest.Instance.NewChestType = 0;
        OnPanelDirty();
    }

    protected override void OnPanelDirty()
    {
        UpdateBlock();
        UpdateChest();
        UpdateChestTime();
    }

    protected override void OnPanelDisable()
    {
        foreach (var block in chestBlock)
            block.fxUnlock.Active = false;
    }

    protected override void OnPanelDestroy()
    {
    }

    private IEnumerator coRefresh()
    {
        while (true)
        {
            UpdateChestTime();
            yield return new PyxWaitForSeconds(Tick);
        }
    }

    private void UpdateBlock()
    {
        foreach (var (index, block) in chestBlock.Index())
            block.SetUnlock(index < Chests.GetUnlockSize());
    }

    private void UpdateChest()
    {
        foreach (var (cell, chest) in chestHandler.Zip(Chests.ChestArray))
        {
            cell.SetInfo(chest.ChestType, EnumChestState.LOCK);
            cell.SetTime(Duration(ManagerChest.GetUnlockTime(chest.ChestType)), chest.ChestType != 0, false);
        }
        foreach (var block in chestBlock.Skip(Chests.UnlockList.Count))
            block.SetInfo(0, false);
        if (_openedIdx != None)
            _ = CoroutineWorker + coFillVacancyAnim(_openedIdx, Chests.UnlockList.Count);
        _openedIdx = None;
    }

    private void UpdateChestTime()
    {
        Chests.UpdateChestTime();
        for (var i = 0; i < Math.Min(Chests.UnlockList.Count, chestBlock.Length); i++)
        {
            var (chest, block) = (Chests.UnlockList[i], chestBlock[i]);
            block.SetInfo(chest.ChestType, chest.isUnlock);
            if (chest.Time == 0)
            {
                block.SetTime(GetUIString(ReadyText), true, false);
                continue;
            }
            block.SetTime(Duration(chest.Time), true, chest.Time < ManagerChest.GetUnlockTime(chest.ChestType));
            block.SetPrice(Chests.GetPrice(i).ToText());
        }
    }

    /// <summary>Hours and minutes, or minutes and seconds.</summary>
    private string Duration(int seconds)
    {
        var time = TimeSpan.FromSeconds(seconds);
        return Part(HoursText, time.Hours, "0") + Part(MinutesText, time.Minutes, "00") + Part(SecondsText, time.Hours == 0 ? time.Seconds : 0, "00");

        string Part(int text, int count, string digits) => count == 0 ? "" : GetUIString(text, count.ToString(digits, CultureInfo.InvariantCulture));
    }

    private void OnDragChest(int index)
    {
        _selectIndex = index;
        seChestDrag.Play();
    }

    private void OnDropChest(SceneObject dropped)
    {
        if (_selectIndex < 0)
            return;
        seChestDrop.Play();
        if (dropped.Get<ChestHandler>() is not { } chest || GameData.Instance.GetChestData(chest.ChestType) is null)
            return;
        _ = CoroutineWorker + coUnlockChest(_selectIndex);
        _selectIndex = None;
        MarkUIDirty();
    }

    private IEnumerator OnClickBlock(int index)
    {
        if (!chestBlock[index].Unlock)
            return coIfAgreed(GetUIString(BuyPlaceText, ChestBlockHandler.PlacePrice), coAddUnlockSize(index));
        if (Chests.UnlockList.ElementAtOrDefault(index) is not { } chest || GameData.Instance.GetChestData(chest.ChestType) is not { } row)
            return PyxCoroutine.Empty;
        if (chest.Time == 0)
            return coOpenChest(index, 0);
        var price = Chests.GetPrice(index);
        return coIfAgreed(GetUIString(OpenNowText, price.ToText(), row.Name), coOpenChest(index, price));
    }

    private static IEnumerator coIfAgreed(string text, IEnumerator purchase)
    {
        var question = SceneGlobal.RequestMsgbox_YesNo(text, true);
        yield return question;
        if (question.ack == MsgboxAck.Yes)
            yield return purchase;
    }

    private IEnumerator coUnlockChest(int idx) => MsgboxCase.coAskServer(Request(CHEST_ACK.UNLOCK, idx), refused: refusal =>
    {
        if (refusal == QueueIsFull)
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(QueueFullText));
        return PyxCoroutine.Empty;
    });

    private IEnumerator coOpenChest(int idx, int cost) => MsgboxCase.coAskServer(Request(cost == 0 ? [CHEST_ACK.OPEN, idx] : [CHEST_ACK.COST, cost, idx]), () =>
    {
        _openedIdx = idx;
        MarkUIDirty();
    });

    private IEnumerator coAddUnlockSize(int index) => MsgboxCase.coAskServer(Request(CHEST_ACK.ADD_UNLOCK_SIZE), chestBlock[index].UnlockFx);

    private static FlashAsyncRequest Request(params ReadOnlySpan<int> bytes)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_CHEST);
        foreach (var value in bytes)
            request.WriteUInt8(value);
        return request;
    }

    /// <summary>The chests behind an opened one move up, once its rewards have been seen.</summary>
    private IEnumerator coFillVacancyAnim(int openedIdx, int maxCount)
    {
        var moves = chestBlock.Zip(chestBlock.Skip(1)).Take(maxCount).Skip(openedIdx).ToList();
        foreach (var (block, from) in moves)
        {
            block.PrepareFillVacancyAnim(from.Object.Position);
            from.EnabledLabel(false);
        }
        do
            yield return new PyxWaitForSeconds(Tick);
        while (PanelManager.Instance.PanelIsActive("Panel_reward"));
        foreach (var (block, from) in moves)
        {
            block.FillVacancyAnim();
            from.EnabledLabel(true);
            yield return new PyxWaitForSeconds(Tick);
        }
    }

    private void OnPopInfo(SceneObject btn) => InfoPage.Active = TutorialPage.Active = true;

    private void OnTutorial(int entry)
    {
        (TutorialPage.Active, TutorialtextPage.Active) = (false, true);
        foreach (var (index, text) in TutorialText.Index())
            text.Active = index == entry;
        TutorialtextPage.GetBelow<ScrollView>()?.ResetPosition();
    }

    private void OnClosePop(SceneObject btn)
    {
        if (TutorialPage.Active)
            InfoPage.Active = false;
        else
            (TutorialPage.Active, TutorialtextPage.Active) = (true, false);
    }

    private static void OnBack(SceneObject btn)
    {
        PanelLobby.isOpenQQvip = false;
        PanelManager.Instance.SetPanelActive(PanelName, false);
        PanelManager.Instance.MarkPanelDirty("Panel_lobby");
        PanelManager.Instance.MarkPanelDirty(PanelLobby_Match.PanelName);
    }
}
