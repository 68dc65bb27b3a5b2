using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Stages;

// The tower: a ledge for each win, the hero on the next one to take, and the losses that are left.
public sealed partial class PanelPvpEvent
{
    private const int CompletedText = 8;
    private const int WonSoFarText = 19;
    private const int PrizesText = 20;
    private const int StoreyHeight = 125;
    private const int FootAndRoofHeight = 775;

    /// <summary>Ledges below this one are seen without scrolling.</summary>
    private const int FirstHighRow = 3;
    private const float HeroScale = 0.44f;

    private static readonly Vector3 onLedge = new(0, 110, 0);
    private static readonly Vector3 prizeHeap = new(-240, 568, 0);
    private static readonly Color heroGlow = new(0.173f, 0.541f, 1);
    private static readonly WorldValue<int> _lastStageIdx = new(static () => -1);

    public SceneObject pageStageList = null!;
    public Label lbTitle = null!;
    public Label lbInfoText = null!;
    public Label lbEndTime = null!;
    public Label lbOpenClearResult = null!;
    public ScrollView scrollviewStage = null!;
    public Sprite spriteBackGround = null!;
    public SceneObject objTower = null!;
    public SceneObject objCloud = null!;
    public SceneObject objBackGround = null!;

    /// <summary>From the lowest ledge up.</summary>
    public ChallengeHandler[] stageHandler = [];
    public HeroBigHandler heroHandler = null!;
    public SceneObject groupBuy = null!;
    public Grid gridBtn = null!;
    public SceneObject objLoseGroup = null!;
    public Grid girdLoseObj = null!;

    /// <summary>A place for each loss that is allowed, and the mark in it.</summary>
    public SceneObject[] blockObj = [];
    public SceneObject[] loseObj = [];
    public RewardItemHandler fxReward = null!;
    public SceneObject fxRewardReached = null!;

    private int backGroundHeight;
    private int historyStageNum;

    /// <summary>The wins that the player had when the last match began: from there the hero climbs.</summary>
    private static int lastStageIdx
    {
        get => _lastStageIdx.Value;
        set => _lastStageIdx.Value = value;
    }

    /// <summary>Another player has come, who has climbed nothing yet.</summary>
    public static void ResetClimb() => lastStageIdx = -1;

    private int StageCount => Math.Min(Events.GetListByGroup(Group).Count - 1, stageHandler.Length);

    private bool IsWalkDue => lastStageIdx >= 0 && lastStageIdx < GetStageIdx();

    /// <summary>How many stages are won.</summary>
    private int GetStageIdx() => Enumerable.Range(1, Math.Max(0, StageCount)).Count(index => Events.IsChallengeFinish(Group, index));

    /// <summary>Clouds pass faster than the tower, the land behind it hardly moves.</summary>
    private void UpdateBackGround()
    {
        const float rest = 144;
        var way = objTower.LocalPosition.Y - rest;
        objCloud.LocalPosition = new Vector3(0, way * 1.2f + 1240, 0);
        objBackGround.LocalPosition = new Vector3(0, way * 0.05f + rest, 0);
    }

    private IEnumerator coShowPvpEventList()
    {
        if (_challengeInfo is not { } root)
            yield break;
        if (root.nLimitHero > 0 && root.nLimitHero != LobbyHeroScroller.GetCurHeroID())
        {
            if (ManagerHero.Instance.GetItem(root.nLimitHero) is not { isEnablePVP: true })
                yield break;
            LobbyHeroScroller.SlideTo(root.nLimitHero, 0, true);
        }
        yield return coWaitHeroScrollerComplete();
        LobbyHeroScroller.isLockHero = true;
        PanelManager.Instance.SetPanelActive(LobbyPanel, false);
        // The change of page shows this panel anew, and its redraw comes back here.
        if (LobbyShowType != LobbyType.PvpEventList)
            SetLobbyShowType(LobbyType.PvpEventList);
        else if (root == _challengeInfo)
            ShowTower(root);
    }

    private void ShowTower(SingleChallenge root)
    {
        _shownRun = RunNow;
        btnPvpEventStart.Active = lbCountdownTime.Object.Active = false;
        pageStageList.Active = true;
        PvpEventTitle.Text = lbTitle.Text = root.szName;
        lbInfoText.Text = root.szComment;
        ShowLosses(root);
        foreach (var (row, ledge) in stageHandler.Index())
        {
            ledge.Object.Active = row < StageCount;
            if (ledge.Object.Active)
                ledge.SetInfo(Group, row + 1, Events.IsChallengeFinish(Group, row + 1));
        }
        ShowButtons(root);
        if (StageCount < 1)
        {
            (btnBackGroup.Active, heroHandler.Object.Active) = (true, false);
            return;
        }
        var now = Math.Min(GetStageIdx(), StageCount - 1);
        ShowHero();
        if (ScrollToRow(now) is { } panSeconds)
        {
            PlaceHero(IsWalkDue ? Math.Max(0, now - 1) : now);
            Object.Host!.Tweens.Call(panSeconds, () => Arrive(now), Object);
        }
        else
        {
            Arrive(now);
        }
    }

    private void ShowLosses(SingleChallenge root)
    {
        for (var i = 0; i < loseObj.Length; i++)
            (blockObj[i].Active, loseObj[i].Active) = (i < root.nMaxFail, i < Events.nLoseNum);
        girdLoseObj.Reposition();
    }

    private void ShowButtons(SingleChallenge root)
    {
        var (isJoined, isCompleted) = (Events.IsJoinChallenge(Group), Events.IsChallengeCompleted(Group));
        heroHandler.Object.Active = objLoseGroup.Active = isJoined;
        groupBuy.Active = !isJoined;
        btnEnterStage.Active = isJoined && !isCompleted;
        btnCollectAllReward.Active = isCompleted;
        lbOpenClearResult.Text = GetUIString(isJoined ? WonSoFarText : PrizesText);
        lbEndTime.Text = isCompleted ? GetUIString(CompletedText) : "";
        if (!isCompleted)
        {
            btnJoinFree.Active = root.bIsFirstFree && root.nBuyCount == 0;
            ShowPrice(btnBuyStageEnergy, root, 0);
            ShowPrice(btnBuyStageDaimond, root, 1);
        }
        gridBtn.Reposition();
    }

    private void ShowPrice(SceneObject button, SingleChallenge root, int slot)
    {
        button.Active = !btnJoinFree.Active && root.PriceType[slot] > 0;
        if (!button.Active)
            return;
        SetButtonText(button, root.Price[slot].ToText());
        SetRewardIcon(button.Find("currency")!.Get<Sprite>(), root.PriceType[slot], root.PriceID[slot]);
    }

    private void ShowHero()
    {
        heroHandler.SetHero(ClientPrefs.LastUseHeroID, ClientPrefs.LastUseHeroSkinIndex);
        heroHandler.SetRank(PlayerGlobal.Instance.Rank_Grade);
        heroHandler.SetSeletColor(heroGlow);
        (heroHandler.Object.LocalScale, heroHandler.isSelect) = (new Vector3(HeroScale), true);
    }

    /// <summary>Brings a ledge into the window. A new one that is high up is panned to from the ground: then this says how long that takes.</summary>
    private float? ScrollToRow(int now)
    {
        const float lookAhead = 420;
        var height = (StageCount + 1) * StoreyHeight + FootAndRoofHeight;
        var pans = height != backGroundHeight || now - historyStageNum is not (0 or 1);
        spriteBackGround.Height = backGroundHeight = height;
        if (pans)
            historyStageNum = now;
        if (PanelHeroEquip.isFromHeroEquipAndBack)
            return null;
        var y = stageHandler[now].Object.LocalPosition.Y;
        var way = (y < height / 2f ? y - lookAhead : y + lookAhead) / height;
        scrollviewStage.UpdateScrollbars();
        Scroll(pans ? 1 : 1 - way);
        if (!pans || now < FirstHighRow)
            return null;
        Object.Host!.Tweens.Value(Object, static () => 1f, Scroll, 1 - way, way + 1).SetEase(Ease.OutBack);
        return way + 1.6f;

        void Scroll(float amount) => scrollviewStage.SetDragAmount(0, amount, false);
    }

    private void Arrive(int now)
    {
        btnBackGroup.Active = true;
        if (!IsWalkDue)
        {
            PlaceHero(now);
            return;
        }
        Climb(lastStageIdx, now);
        FlyReward(stageHandler[lastStageIdx]);
        lastStageIdx = GetStageIdx();
    }

    private Vector3 PlaceOn(int row) => stageHandler[row].Object.LocalPosition + onLedge;

    private void PlaceHero(int row)
    {
        Object.Host!.Tweens.Stop(heroHandler.Object);
        heroHandler.Object.LocalPosition = PlaceOn(row);
    }

    private void Climb(int from, int to)
    {
        const float start = 2.5f, half = 0.35f, turn = 2.852f, jump = 200, nearScale = 0.65f;
        PlaceHero(from);
        var (hero, goal) = (heroHandler.Object, PlaceOn(to));
        hero.MoveLocalTo(0, goal.X, 2 * half).SetEase(Ease.Linear).SetDelay(start);
        hero.ScaleTo(nearScale, half).SetEase(Ease.OutSine).SetDelay(start);
        hero.MoveLocalTo(1, (PlaceOn(from).Y + goal.Y) / 2 + jump, half).SetEase(Ease.OutSine).SetDelay(start);
        hero.ScaleTo(HeroScale, half).SetEase(Ease.InSine).SetDelay(turn);
        hero.MoveLocalTo(1, goal.Y, half).SetEase(Ease.InSine).SetDelay(turn);
    }

    /// <summary>The prize of the ledge that was won flies to the others.</summary>
    private void FlyReward(ChallengeHandler won)
    {
        var card = fxReward.Object;
        card.Active = true;
        SetStageReward(fxReward, won);
        (card.Position, card.LocalScale) = (won.GetRewardIconPosition(), Vector3.One);
        card.ScaleTo(2, 0.3f).SetDelay(0.4f);
        card.MoveLocalTo(prizeHeap, 1.1f).SetEase(Ease.InQuad).SetDelay(0.7f).OnComplete(() =>
        {
            card.LocalScale = Vector3.One;
            fxReward.Hide();
            fxRewardReached.Active = true;
        });
    }

    private static void SetStageReward(RewardItemHandler card, ChallengeHandler row)
    {
        card.Hide();
        row.GetReward(out var type, out var id, out var count);
        if (type > 0)
            card.SetInfo(type, id, count, LayoutSize.SmallNoName, true);
    }
}
