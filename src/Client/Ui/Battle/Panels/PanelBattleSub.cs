/*
 * Leads the player through the end of a battle as a small state machine. Opening the panel stores
 * the result and sets the mode to Result; SetBattleSubMode marks the panel dirty, and OnPanelDirty
 * builds the page for the mode. On the ladder a timer moves on to Rank, otherwise the next button
 * leads to Gameset, and Leave clears result and mode before the scene changes. Three flags hold
 * back repeated builds within one opening, and lockNext holds back the button.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>
/// How a battle ended: won or lost and what it brought, on the ladder the new rank, then what everybody did, and where to go from here.
/// </summary>
public sealed partial class PanelBattleSub : PanelBase
{
    /// <summary>
    /// The values of winType. ShowResult ignores any other.
    /// </summary>
    private const int Win = 2;
    private const int Lose = 1;
    private const int Draw = 0;
    private const int NextText = 17;
    private const int DefeatText = 201;
    private const int DrawText = 202;
    private const int PracticeText = 210;
    private const float WinPageLow = -96;

    /// <summary>
    /// Result and mode are held statically, apart from the panel object, so Leave has to clear
    /// them.
    /// </summary>
    private static readonly WorldValue<BattleSubPram?> record = new();
    private static readonly WorldValue<eBattleSubMode> mode = new();

    public SceneObject btnNext = null!;
    public SceneObject WinPage = null!;
    public SceneObject LosePage = null!;
    public SceneObject RankPage = null!;
    public SceneObject GamesetPage = null!;
    public SceneObject UnlockPage = null!;
    public UiPanel panelWin = null!;
    public UiPanel panelLose = null!;
    public UiPanel panelRank = null!;
    public SceneObject panelWinScaleOut = null!;
    public SceneObject objYouWin = null!;
    public SceneObject objYouLose = null!;
    public SceneObject wonScenery = null!;
    public SceneObject lostScenery = null!;

    /// <summary>The words on the second stamp, which also stands for a draw.</summary>
    public Label lbYouLose = null!;

    /// <summary>The player's hero, proud or beaten.</summary>
    public Hero2DHandler heroWin = null!;
    public Hero2DHandler heroLose = null!;

    public Widget blackbg = null!;
    public Widget blurbg = null!;
    public Widget blur = null!;

    /// <summary>Run at every opening.</summary>
    public TweenComponent[] tweeners = [];
    public PYXUIPlaysound[] se = [];

    /// <summary>
    /// The strengths the two backgrounds were designed with, read once in OnPanelAwake. The opening
    /// fade overwrites the live values and needs these as its goal.
    /// </summary>
    private float blackAlpha;
    private float blurAlpha;
    /// <summary>
    /// While set, OnNext ignores clicks. Several timers may be waiting to clear it, and the first
    /// to end does so.
    /// </summary>
    private bool lockNext;

    /// <summary>Shown for a moment while the battle starts, so that its first opening is quick.</summary>
    private bool isWarmingUp;
    private bool isGamesetBuilt;
    private bool isResultBuilt;
    private bool isRankBuilt;

    private static BattleSubPram? _battleSubPram
    {
        get => record.Value;
        set => record.Value = value;
    }

    private static eBattleSubMode _battleSubMode
    {
        get => mode.Value;
        set => mode.Value = value;
    }

    private static ManagerMatch Match => ManagerMatch.Instance;

    private SceneObject[] Pages => [WinPage, LosePage, RankPage, GamesetPage, UnlockPage];

    /// <summary>Edge-on, so that nobody sees it.</summary>
    public IEnumerator Preload()
    {
        // Must be set before the panel is activated: OnPanelEnable and OnPanelDirty check it, and
        // would otherwise start a real result page.
        isWarmingUp = true;
        Object.LocalEuler = new Vector3(0, 90, 0);
        SetActive(true);
        foreach (var page in Pages)
            page.Active = true;
        // One frame with all the pages active, before they are hidden again.
        yield return null;
        ResetTweeners();
        foreach (var page in Pages)
            page.Active = false;
        SetActive(false);
        Object.LocalEuler = Vector3.Zero;
        isWarmingUp = false;
    }

    public void SetBattleSubMode(eBattleSubMode next)
    {
        // Only records the mode. The page itself is built in OnPanelDirty.
        _battleSubMode = next;
        MarkUIDirty();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // Activation without a result, as in Preload, leaves the stored one untouched.
        if (value is not BattleSubPram result)
            return;
        _battleSubPram = result;
        if (active)
            PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)?.OnBattleEnd();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_BATTLE_SUB);
        (blackAlpha, blurAlpha) = (blackbg.Alpha, blurbg.Alpha);
        // These answer while rewards are still coming in.
        UIEventListener.Get(btnNext).onClick = _ => OnNext();
        UIEventListener.Get(btnLeave).onClick = _ => Leave(GameGlobal.Instance.SwitchLobby);
        UIEventListener.Get(btnReplay).onClick = _ => Leave(GameGlobal.Instance.SwitchReplay);
        UIEventListener.Get(btnNextBattle).onClick = _ => OnNextBattle();
        SetButtonText(btnNext, GameData.GetCommonString(NextText));
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
        if (isWarmingUp)
            return;
        // The same panel is opened for battle after battle, so each page has to be built anew.
        isGamesetBuilt = isResultBuilt = isRankBuilt = false;
        SetBattleSubMode(eBattleSubMode.Result);
        PanelInAnimation();
        ResetTweeners();
        panelLose.Alpha = panelWin.Alpha = panelRank.Alpha = 0;
        ResetAnimPosition();
        lockNext = true;
        // Unlocks the button even if no reward cards are played. The ladder gets longer, as its
        // rank comes in between.
        CoroutineWorker.AddParalleledTask(coUnlockNext(Match.isRankMode ? 6 : 3));
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        if (isWarmingUp)
            return;
        if (_battleSubPram is not { } result)
        {
            Log.Error("_battleSubPram is NULL");
            return;
        }
        switch (_battleSubMode)
        {
            // Built once for an opening, and again whenever stage rewards are waiting, since these
            // may arrive after the page is up.
            case eBattleSubMode.Result when !isResultBuilt || ManagerReward.Instance.GetRewardCount(ManagerReward.TOTAL_REWARD_STAGE) > 0:
                isResultBuilt = true;
                btnNext.Get<Button>()!.Enabled = !lockNext;
                SetRewards(result.winType, Match.isRankMode);
                ShowResult(result.winType);
                break;
            case eBattleSubMode.Rank when !isRankBuilt:
                isRankBuilt = true;
                ShowRank();
                break;
            case eBattleSubMode.Gameset when !isGamesetBuilt:
                isGamesetBuilt = true;
                CoroutineWorker.AddParalleledTask(ShowGameset());
                break;
        }
    }

    private void OnNext()
    {
        if (lockNext)
            return;
        // Locks for 0.2 seconds, so that a double click doesn't skip a page.
        lockNext = true;
        CoroutineWorker.AddParalleledTask(coUnlockNext(0.2f));
        switch (_battleSubMode)
        {
            // Has to stand before the other Result cases, which would otherwise take a test battle
            // to the next page.
            case eBattleSubMode.Result when GameGlobal.Instance.TestMode:
                Leave(static () => GameGlobal.Instance.SwitchLogin(null));
                break;
            // The rank follows by itself.
            case eBattleSubMode.Result when Match.isRankMode:
                break;
            case eBattleSubMode.Result or eBattleSubMode.Rank:
                SetBattleSubMode(eBattleSubMode.Gameset);
                break;
        }
    }

    /// <summary>The next battle starts without this one's result.</summary>
    private void Leave(Action switchScene)
    {
        if (isEntering)
            return;
        // Cleared before the switch, so that nothing run by the new scene finds the old result.
        _battleSubPram = null;
        _battleSubMode = eBattleSubMode.None;
        switchScene();
    }

    private void ShowResult(int winType)
    {
        if (winType is not (Win or Lose or Draw))
            return;
        var isWon = winType == Win;
        // Who leaves the practice yard has lost nothing.
        var isPractice = !isWon && Match.FightType == ManagerMatch.FIGHT_PRACTICE;
        (isWon ? panelWin : panelLose).Alpha = 1;
        // A draw shares the page of the defeated, with its own words and without rewards.
        foreach (var page in Pages)
            page.Active = page == (isWon ? WinPage : LosePage);
        rewardObj.Active = winType != Draw;
        objYouWin.Active = wonScenery.Active = isWon;
        objYouLose.Active = !isWon;
        lostScenery.Active = !isWon && !isPractice;
        lbYouLose.Text = GetUIString(isPractice ? PracticeText : winType == Draw ? DrawText : DefeatText);
        // Practice passes Draw, which ReasonOf answers with an empty text unless the battle itself
        // was a draw.
        ShowReason(isPractice ? Draw : winType);
        AudioManager.Instance.StopBgm();
        se[isWon ? 0 : 1].Play();
        // Only a real defeat shows the hero beaten. After a draw or practice the hero stands
        // upright on the same page.
        ShowOwnHero(isWon ? heroWin : heroLose, isPractice || winType != Lose);
        StampAnim(isWon ? objYouWin : objYouLose, 3, 0.3f);
        if (Match.isRankMode)
            Object.Host!.Tweens.Call(2, () =>
            {
                // In these 2 seconds Leave may have reset the mode, or a call from an earlier
                // build may have moved on already. Then this one must do nothing.
                if (_battleSubMode == eBattleSubMode.Result)
                    SetBattleSubMode(eBattleSubMode.Rank);
            }, Object);
    }

    private static void ShowOwnHero(Hero2DHandler card, bool isUpright)
    {
        // Without a player of one's own, or a hero brought by that player among the units, the
        // card is left as it is.
        if (BattleGlobal.Instance.MyPlayer is not { } player
            || SceneBattle.Instance.chessFactory.CharList.Find(unit => unit.isHero() && unit.BroughtBy == player) is not { } hero)
            return;
        card.SetHero(hero.dataID, false, player.playerName);
        card.SetAliveState(isUpright);
    }

    private void PanelInAnimation()
    {
        var tweens = Object.Host!.Tweens;
        // The fade below carries blackbg as its id, so a second opening doesn't start another over
        // it.
        if (tweens.IsRunning(blackbg))
            return;
        var collider = btnNext.Get<Collider>()!;
        // The button can't be hit, and the blur stays off, until the fade has finished.
        collider.Enabled = false;
        blur.Enabled = false;
        var shown = 0f;
        tweens.Value(Object, () => shown, v =>
        {
            shown = v;
            (blackbg.Alpha, blurbg.Alpha) = (blackAlpha * v, blurAlpha * v);
        }, 1, 1).SetId(blackbg).OnComplete(() => blur.Enabled = collider.Enabled = true);
    }

    private void ResetTweeners()
    {
        foreach (var tween in tweeners)
            Restart(tween);
    }

    private static void Restart(TweenComponent tween)
    {
        // Rewound first, because a tween that has already run stands at its end and would have
        // nothing left to play.
        tween.ResetToBeginning();
        tween.PlayForward();
    }

    /// <summary>
    /// Undoes what the last opening left behind: the page raised for the stars, its content blown
    /// up by the rank fade, the button hidden on the last page and the reason line moved above the
    /// rows.
    /// </summary>
    private void ResetAnimPosition()
    {
        advStarGroup.Alpha = 0;
        advStarGroup.Object.Active = false;
        expBarGroup.Active = lbExpOnly.Object.Active = false;
        panelWinScaleOut.LocalScale = Vector3.One;
        btnNext.Active = true;
        WinPage.LocalPosition = WinPage.LocalPosition with { Y = WinPageLow };
        PlaceReason(UnderTheHero);
    }

    /// <summary>Falls onto the page from near the eye.</summary>
    private void StampAnim(SceneObject stamp, float size, float duration)
    {
        if (!stamp.ActiveInHierarchy)
            return;
        var tweens = Object.Host!.Tweens;
        // Finishes a stamp still falling. Otherwise its enlarged scale would be read below as the
        // resting one, and the stamp would stay too big.
        tweens.Complete(stamp);
        var scale = stamp.LocalScale;
        // Starts at size times the resting scale and shrinks back to it, while the sprite, if
        // there is one, fades in over the same time.
        stamp.LocalScale = scale * size;
        stamp.ScaleTo(scale, duration).SetEase(Ease.InCubic);
        if (stamp.Get<Sprite>() is not { } sprite)
            return;
        sprite.Alpha = 0.0001f;
        tweens.Value(sprite, () => sprite.Alpha, v => sprite.Alpha = v, 1, duration, TweenKind.Alpha).SetId(stamp);
    }

    private IEnumerator coUnlockNext(float seconds) => TweenForCoroutine.WaitAndDo(seconds, () =>
    {
        // The flag and the button's enabled state change together, as OnPanelDirty derives one
        // from the other when it builds the result.
        lockNext = false;
        btnNext.Get<Button>()!.Enabled = true;
    });
}
