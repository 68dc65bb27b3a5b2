using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

public sealed partial class SceneGlobal
{
    private const string MsgboxPanelName = "Panel_Msgbox";

    /// <summary>Not answered yet; the first one is shown.</summary>
    private readonly List<PYXKelmMsgbox> _boxes = [];

    private PyxCoroutine? _msgboxWorker;

    /// <summary>A text that closes itself after some seconds; with less than one it waits for the player.</summary>
    public static PYXKelmMsgbox RequestMsgbox_Warning(string content, int time) =>
        Request(new PYXKelmMsgbox(MsgboxType.Warning) { title = content, itemValue_3 = time });

    public static PYXKelmMsgbox ShowSystemMsg(string text) => RequestMsgbox_Warning(text, -1);

    /// <summary>A text with one button.</summary>
    /// <param name="isOutdated">When it is no longer true, and goes by itself; null for never.</param>
    public static PYXKelmMsgbox RequestMsgbox_Confirm(string content, string strYes = "", Func<bool>? isOutdated = null) =>
        Request(new PYXKelmMsgbox(MsgboxType.Confirm) { title = content, parm1 = strYes, isOutdated = isOutdated ?? (static () => false) });

    /// <summary>A text with one button, unless it stands there already: an opponent's link may break again and again.</summary>
    public static void SayOnce(string content, Func<bool>? isOutdated = null)
    {
        if (!Instance._boxes.Exists(box => box.msgType == MsgboxType.Confirm && box.title == content && !box.isOutdated()))
            RequestMsgbox_Confirm(content, isOutdated: isOutdated);
    }

    /// <param name="isBuy">The question is about a purchase and sounds like one.</param>
    public static PYXKelmMsgbox RequestMsgbox_YesNo(string content, bool isBuy = false) =>
        Request(new PYXKelmMsgbox(MsgboxType.YesNo) { title = content, itemValue_1 = isBuy ? 1 : -1 });

    public static PYXKelmMsgbox RequestMsgbox_Custom(string content, string strYes, string strNo) =>
        Request(new PYXKelmMsgbox(MsgboxType.YesNo) { title = content, itemValue_1 = -1, parm1 = strYes, parm2 = strNo });

    public static PYXKelmMsgbox RequestMsgbox_YesNoReward(string title, string content, int reward_type, int reward_id, int reward_num) =>
        Request(new PYXKelmMsgbox(MsgboxType.YesNoReward)
        {
            title = title,
            content = content,
            itemValue_1 = reward_type,
            itemValue_2 = reward_id,
            itemValue_3 = reward_num,
        });

    public static PYXKelmMsgbox RequestMsgbox_BuyEnergy() => Request(new PYXKelmMsgbox(MsgboxType.BuyEnergy));

    public static PYXKelmMsgbox RequestMsgbox_PayMoneyOrDiamond(string title, string content, int money, int diamond) =>
        Request(new PYXKelmMsgbox(MsgboxType.PayMoneyOrDiamond) { title = title, content = content, itemValue_1 = money, itemValue_2 = diamond });

    /// <summary>Asks for a text; an empty one counts as closed. Limits of 0 are none.</summary>
    public static PYXKelmMsgbox RequestMsgbox_InputPage(string title, string content, int inputLimit = 0, string defaultText = "", int inputLimitByte = 0) =>
        Request(new PYXKelmMsgbox(MsgboxType.InputPage)
        {
            title = title,
            content = content,
            itemValue_1 = inputLimit,
            itemValue_2 = inputLimitByte,
            parm1 = defaultText,
        });

    public static PYXKelmMsgbox RequestMsgbox_InvitePage(SingleInvite invite) =>
        Request(new PYXKelmMsgbox(MsgboxType.Invite)
        {
            title = invite.PlayerName,
            content = WhereTo(invite),
            Icon_1 = invite.HeroID,
            itemValue_1 = invite.FightType,
            itemValue_2 = invite.Rank,
            itemValue_3 = invite.Score,
        });

    /// <summary>An invited player pays for a stage, too. A match's ground has no record, and costs nothing.</summary>
    private static string WhereTo(SingleInvite invite)
    {
        const int stageForEnergy = 203;
        return StageManager.Instance.GetItem(invite.StageID) is { CostAP: > 0 } stage
            ? GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, stageForEnergy, stage.Name, stage.CostAP.ToText())
            : "";
    }

    /// <param name="type">1 to break the item, 2 to refine it.</param>
    public static DisassemblePram RequestMsgbox_Disassemble(int type, int[] heroList) =>
        Request(new DisassemblePram(MsgboxType.Disassemble) { itemValue_1 = type, heroList = heroList });

    /// <param name="question">What is asked about the player; empty for the usual words.</param>
    public static PYXKelmMsgbox RequestMsgbox_Friend(string question = "") => Request(new PYXKelmMsgbox(MsgboxType.Friend) { title = question });

    public static PYXKelmMsgbox RequestMsgbox_Exp() => Request(new PYXKelmMsgbox(MsgboxType.Exp));

    public static PYXKelmMsgbox RequestMsgbox_TimeCost(string title, int time) =>
        Request(new PYXKelmMsgbox(MsgboxType.TimeCost) { title = title, itemValue_1 = time });

    /// <summary>The box that belongs to a result code of the server.</summary>
    public static void ShowServernGameNote(int ack) => Start(MsgboxCase.Instance.coShowMsgBoxAck(ack));

    public static void ShowServernWarning(int ack) => Start(MsgboxCase.Instance.coShowMsgBoxAck(ack));

    public static void OnGoldNotEnough() => Start(MsgboxCase.Instance.coGoldNotEnough());

    public static void OnRewardNotEnough(int rewardType) => Start(MsgboxCase.Instance.coRewardNotEnough(rewardType));

    public bool isMsgboxEmpty() => _msgboxWorker is null or { isDone: true };

    private static void Start(IEnumerator flow) => Instance.CoroutineWorker.AddParalleledTask(flow);

    private static T Request<T>(T box) where T : PYXKelmMsgbox
    {
        Instance.Queue(box);
        return box;
    }

    private void Queue(PYXKelmMsgbox box)
    {
        _boxes.Add(box);
        _msgboxWorker ??= CoroutineWorker.NewParalleledTask();
        _msgboxWorker.AddOrderedTask(coShowMsgbox(box));
    }

    /// <summary>The player has signed out, or gone from lobby to battle or back: nothing waits for the answers any more. Plain texts stay, for they may say why.</summary>
    internal void WithdrawQuestions()
    {
        List<PYXKelmMsgbox> boxes = [.. _boxes];
        if (!boxes.Exists(IsQuestion))
            return;
        _boxes.Clear();
        _msgboxWorker?.ClearTask();
        LoadAnew(MsgboxPanelName);
        foreach (var box in boxes)
        {
            if (IsQuestion(box))
                (box.ack, box.isDone) = (MsgboxAck.Close, true);
            else
                Queue(box);
        }

        static bool IsQuestion(PYXKelmMsgbox box) => box.msgType is not (MsgboxType.Confirm or MsgboxType.Warning);
    }

    private IEnumerator coShowMsgbox(PYXKelmMsgbox box)
    {
        box.ack = MsgboxAck.Close;
        // It may have come to an end while it waited behind others.
        if (!box.isOutdated())
            yield return coAsk(box);
        _boxes.Remove(box);
        box.isDone = true;
    }

    private IEnumerator coAsk(PYXKelmMsgbox box)
    {
        yield return ShowPanel(MsgboxPanelName);
        if (PanelManager.Instance.GetPanel<IMsgboxPanel>(MsgboxPanelName) is { } panel && PageOf(panel, box) is { } page)
        {
            yield return page;
            Answer(box, page);
        }
        else
        {
            Log.Error("There is no box to show a question of type {0}.", box.msgType);
            box.ack = box.msgType is MsgboxType.YesNo or MsgboxType.YesNoReward or MsgboxType.Invite or MsgboxType.Friend or MsgboxType.Disassemble
                ? MsgboxAck.No
                : MsgboxAck.Close;
        }
    }

    private static IEnumerator? PageOf(IMsgboxPanel panel, PYXKelmMsgbox box) => box.msgType switch
    {
        MsgboxType.YesNo => panel.ShowYesNoPage(box.title, box.parm1, box.parm2, isBuy: box.itemValue_1 != -1),
        MsgboxType.YesNoReward => panel.ShowYesNoRewardPage(box.title, box.content, [box.itemValue_1], [box.itemValue_2], [box.itemValue_3]),
        MsgboxType.InputPage => panel.ShowInputPage(box.title, box.content, box.itemValue_1, box.itemValue_2, box.parm1),
        MsgboxType.Confirm => panel.ShowConformPage(box.title, box.parm1, box.isOutdated),
        MsgboxType.Warning => panel.ShowWarningPage(box.title, box.itemValue_3, box.isOutdated),
        MsgboxType.BuyEnergy => panel.ShowBuyEnergyPage(),
        MsgboxType.Disassemble => panel.ShowDisassemblePage(box.itemValue_1, ((DisassemblePram)box).heroList),
        MsgboxType.Invite => panel.ShowInvitePage(box),
        MsgboxType.Exp => panel.ShowExpPage(),
        MsgboxType.PayMoneyOrDiamond => panel.ShowPayMoneyOrDiamondPage(box.title, box.content, box.itemValue_1, box.itemValue_2),
        MsgboxType.Friend => panel.ShowFriendPage(box.title),
        MsgboxType.TimeCost => panel.ShowTimeCostPage(box.title, box.itemValue_1),
        _ => null,
    };

    private static void Answer(PYXKelmMsgbox box, IEnumerator page)
    {
        switch (box.msgType)
        {
            case MsgboxType.Confirm or MsgboxType.Warning:
                box.ack = MsgboxAck.Close;
                break;
            case MsgboxType.InputPage:
                box.arg = PyxCoroutine.GetResult<string>(page) ?? "";
                box.ack = box.arg.Length > 0 ? MsgboxAck.Yes : MsgboxAck.Close;
                break;
            default:
                box.ack = PyxCoroutine.GetResult<MsgboxAck>(page);
                break;
        }
    }
}
