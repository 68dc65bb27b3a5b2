using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>A quest pinned to the board: what it asks, how far it is, and what it brings.</summary>
public sealed class MissionHandler : Component
{
    private static readonly Color doneInk = new(0, 1, 1);
    private static readonly Color newInk = new(1, 0.92f, 0.016f);

    public SceneObject btnSelf = null!;
    public Label lbType = null!;
    public Label lbTitle = null!;
    public Label lbComment = null!;
    public Label lbProgress = null!;
    public Sprite lbResult = null!;
    public RewardItemHandler rhRewardItem = null!;

    /// <summary>Lies over the reward and takes its taps.</summary>
    public SceneObject btnReward = null!;

    public Sprite? spTypeIcon;
    public SceneObject indicator = null!;
    public SceneObject btnDelete = null!;
    public SceneObject newNotify = null!;
    public BeforeReplaceActivity? onBeforeReplaceActivity;

    private Widget widget = null!;
    private ItemAction? itemAction;

    public delegate void ItemAction(int rewardType, int rewardID, int rewardCount);

    public delegate void BeforeReplaceActivity(int activityID);

    public SingleActivity? aData { get; private set; }

    /// <summary>A card with what the quest gives, or none where it gives nothing to hold.</summary>
    public static void ShowReward(RewardItemHandler card, SingleActivity quest, LayoutSize size)
    {
        card.Object.Active = quest.ThenType is SingleActivity.THENTYPE_MAIL or SingleActivity.THENTYPE_REWARD;
        if (card.Object.Active)
            card.SetInfo(quest.Thenv1, quest.Thenv2, quest.Thenv3, size, true);
    }

    public void SetInfo(SingleActivity item)
    {
        aData = item;
        if (item.Post is GameDef.ACTIVITY_POST_DAY or GameDef.ACTIVITY_POST_EXPERT or GameDef.ACTIVITY_POST_ACHIEVEMENT)
            lbType.Text = GameData.GetUIString(PanelUiDefine.PANEL_MISSION, (int)PanelLobby.ListOf(item.Post));
        (lbTitle.Text, lbComment.Text) = (item.Title, item.Comment);
        ShowProgress(item);
        ShowReward(rhRewardItem, item, LayoutSize.SmallNoName);
        btnReward.Active = rhRewardItem.Object.Active;
        if (spTypeIcon is not null)
            PanelBase.SetUIIcon(spTypeIcon, IconDefineGameData.ICON_DEF_ACTIVITY_ICON, item.IfIcon + 1);
        btnDelete.Active = item.Post == GameDef.ACTIVITY_POST_EXPERT && ManagerQuest.Instance.CanDeleteQuest();
    }

    public void SetIndicator(bool val) => indicator.Active = val;

    public void HideDeleteButton() => btnDelete.Active = false;

    public void SetItemAction(ItemAction action) => itemAction = action;

    public void MarkAsNew(bool val)
    {
        newNotify.Active = val;
        Host.Current.Tweens.Stop(lbTitle);
        lbTitle.Color = Color.White;
        Object.Size(new Vector3(val ? 0.001f : 1));
        if (!val)
            return;
        lbTitle.ColorTo(newInk, 0.6f).SetLoops(-1, backAndForth: true);
        Object.ScaleTo(1, 0.5f).SetEase(Ease.OutBack);
    }

    /// <summary>Makes room for a new quest and comes back: 1 upward, -1 downward. The paper moves, not its place in the list.</summary>
    public void MarkAsNewNeighborhood(int dir)
    {
        if (dir != 0)
            btnSelf.GlideY(50 * dir, 0.1f).SetEase(Ease.InQuad).OnComplete(() => btnSelf.GlideY(0, 0.2f).SetEase(Ease.OutQuad));
    }

    protected override void OnCreated() => widget = Object.GetOrAdd<Widget>();

    protected override void OnStart()
    {
        PyxEventListener.Get(btnSelf).onClick = _ => QuestWays.Go(aData!);
        PyxEventListener.Get(btnDelete).runClick = OnClickDelete;
        PyxEventListener.Get(btnReward).onClick = _ => itemAction?.Invoke(rhRewardItem.RewardType, rhRewardItem.RewardID, rhRewardItem.RewardCount);
    }

    private void ShowProgress(SingleActivity item)
    {
        const int done = 5;
        lbProgress.Object.Active = lbResult.Enabled = item.Impact || !item.isHideProgress();
        (lbProgress.Text, lbProgress.Color, lbResult.Color) = item.Impact
            ? (GameData.GetUIString(PanelUiDefine.PANEL_MISSION, done), doneInk, Color.White)
            : ($"{item.MatchNum}/{item.IfNum}", Color.White, Color.Gray);
    }

    private IEnumerator OnClickDelete(SceneObject btn)
    {
        const int reallyGiveUp = 80;
        if (aData is not { Post: GameDef.ACTIVITY_POST_EXPERT } quest)
            yield break;
        var question = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, reallyGiveUp));
        yield return question;
        if (question.ack == MsgboxAck.Yes)
            yield return coClickDelete(quest.ID);
    }

    private IEnumerator coClickDelete(int id)
    {
        onBeforeReplaceActivity?.Invoke(id);
        yield return TweenForCoroutine.To(this, BlowAway, 1, 0.005f, 0.25f);
        var isGivenUp = false;
        yield return MsgboxCase.coAskServer(new CallBackSimpleCommand1(Protocol.CSIMP_CMD_GIVEUP_QUEST, id), () => isGivenUp = true);
        if (isGivenUp)
            PanelLobby.ShowQuests(PanelLobby.eActivityMode.Expert);
        else
            PanelLobby.KeepActivities();
        BlowAway(1);
    }

    private void BlowAway(float left)
    {
        widget.Alpha = left;
        btnSelf.Put(800 * (1 - left * left), 0);
    }
}
