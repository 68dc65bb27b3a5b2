using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The wheel of twelve prizes. The server draws; a light then runs round until it rests on what was won.</summary>
public sealed partial class PanelLottery : PanelBase
{
    private const string Unfinished = "體力抽抽卡尚未完成";
    private const int Background = 6;
    private const int ResetFor = 3;
    private const int DrawForEnergy = 4;
    private const int DrawForGold = 5;
    private const int Luck = 6;
    private const int Free = 8;

    public LotteryHandler[] LotteryCard = [];

    /// <summary>In the middle: the prize that the light is on.</summary>
    public LotteryHandler LotteryCardCur = null!;
    public SceneObject spriteChoice = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnReset = null!;
    public SceneObject btnEnergy = null!;
    public SceneObject btnGold = null!;
    public SceneObject labelResetTip = null!;
    public ProgressBar Percent = null!;
    public Sprite PercentForeground = null!;
    public Label lbPercent = null!;
    public Label lbPercentTip = null!;
    public SceneObject percentFullFx = null!;

    private int _RewardIdx = -1;
    private bool _IsPlaying;

    /// <summary>False while new prizes must not show yet.</summary>
    private bool _isResetOK = true;

    /// <summary>Won, and not handed over yet.</summary>
    private SingleReward? reward;

    /// <summary>A reply may come when the visit that asked for it is over.</summary>
    private int endedVisits;

    private static ManagerLottery Wheel => ManagerLottery.Instance;

    private static bool IsCharged => Wheel.PickCharged >= ManagerLottery.FullCharge;

    public override void onPanelTutorial(int[] parm)
    {
        if (parm is [1, ..])
            _ = CoroutineWorker + coPickCard(GameDef.REWARD_TYPE_ENERGY);
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        if (parm is [2, ..] && !PanelManager.Instance.PanelIsActive(PanelReward.PanelName) && !_IsPlaying)
            CompleteTutorialStep();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_LOTTERY);
        UIEvent(btnBack).onClick = static _ => LobbyWays.BackOrHome();
        UIEvent(btnReset).runClick = _ => coResetCard();
        UIEvent(btnEnergy).runClick = _ => coPickCard(GameDef.REWARD_TYPE_ENERGY);
        UIEvent(btnGold).runClick = _ => coPickCard(GameDef.REWARD_TYPE_GOLD);
        places = [.. Shaken.Select(static cell => cell.LocalPosition)];
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
        PutRight();
        SetButton();
        PanelFrame.bannerTopActive = true;
        PanelFrame.bannerBottomMode = eFrameBottom.Show;
        PanelFrame.displaybackGround = Background;
    }

    protected override void OnPanelDisable()
    {
        CoroutineWorker.Clear();
        endedVisits++;
        (_IsPlaying, _isResetOK) = (false, true);
        HoldBack(false);
        KeepReward();
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        SetButton();
        if (_isResetOK)
            SetBoard();
    }

    private static int PriceOf(int column) => GameData.GetUseNumValue(column, 0);

    /// <summary>Neither a note nor the purse may tell the prize before the wheel has.</summary>
    private static void HoldBack(bool holds)
    {
        SceneGlobal.Instance.SetMissionNoteLock(holds, eMissionNoteLock.LOTTERY);
        PlayerGlobal.Instance.isUpdateMoney = !holds;
        if (!holds)
            PanelFrame.MarkDirty();
    }

    private string Priced(int text, int column) => GetUIString(text, PriceOf(column).ToText());

    private void SetButton()
    {
        lbPercentTip.Text = GetUIString(Luck);
        Percent.Value = Wheel.PickCharged / (float)ManagerLottery.FullCharge;
        lbPercent.Text = $"{Wheel.PickCharged}%";
        PercentForeground.SpriteName = IsCharged ? "Lottery_bar_05" : "Lottery_bar_03";
        percentFullFx.Active = IsCharged;
        SetButtonText(btnReset, Priced(ResetFor, UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_RESET_GOLD));
        SetButtonText(btnEnergy, Wheel.Free != 0 ? GetUIString(Free) : Priced(DrawForEnergy, UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_ENERGY));
        SetButtonText(btnGold, Priced(DrawForGold, UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_GOLD));
    }

    private void SetBoard()
    {
        foreach (var (slot, cell) in LotteryCard.Index())
            cell.SetReardInfo(Wheel.GetCard(slot));
    }

    private IEnumerator coPickCard(int type)
    {
        if (NetManager.Instance.IsBlocking)
        {
            Log.Warn(Unfinished);
            yield break;
        }
        HoldBack(true);
        var price = PriceOf(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_GOLD);
        if (type == GameDef.REWARD_TYPE_GOLD && PanelFrame.Loaded is { } frame && frame.displayDiamond >= price)
            frame.UpdateDiamond(frame.displayDiamond - price);
        var (wasCharged, visit) = (IsCharged, endedVisits);
        var pick = new BonusRequest(Protocol.CMD_LOTTERY, LOTTERY_ACK.PICK, type);
        yield return pick.coSend(Unfinished, reply => TakePick(reply, isWatched: visit == endedVisits));
        if (pick.Ack != 0)
        {
            if (pick.Ack is { } refusal)
                yield return MsgboxCase.Instance.coShowMsgBoxAck(refusal);
            HoldBack(false);
            yield break;
        }
        SetButton();
        yield return coSpin(wasCharged);
        HoldBack(false);
        ManagerReward.Instance.ShowPrize(ManagerReward.TOTAL_REWARD_LOTTERY, reward!);
        reward = null;
    }

    private void TakePick(FlashAsyncResponse reply, bool isWatched)
    {
        _RewardIdx = Math.Min((int)reply.ReadUInt8(), ManagerLottery.MAX_LOTTERY_CARD_NUM - 1);
        (Wheel.PickCharged, Wheel.PickCount, Wheel.Free) = (reply.ReadUInt8(), reply.ReadUInt8(), reply.ReadUInt8());
        reward = new SingleReward(reply.ReadInt32(), reply.ReadInt32(), reply.ReadInt32(), GameDef.REWARD_TYPE_CRAFTING, 0, reply.ReadInt32());
        if (isWatched)
            return;
        KeepReward();
        MarkUIDirty();
    }

    /// <summary>A prize whose spin nobody saw to its end waits to be shown.</summary>
    private void KeepReward()
    {
        if (reward is not null)
            ManagerReward.Instance.KeepPrize(reward);
        reward = null;
    }

    private IEnumerator coResetCard()
    {
        _isResetOK = false;
        ClearChoice();
        var reset = new BonusRequest(Protocol.CMD_LOTTERY, LOTTERY_ACK.RESET, 0);
        yield return reset.coSend("");
        if (reset.Ack == 0)
        {
            yield return coSweep();
            yield break;
        }
        _isResetOK = true;
        if (reset.Ack is { } refusal)
            yield return MsgboxCase.Instance.coShowMsgBoxAck(refusal);
    }
}
