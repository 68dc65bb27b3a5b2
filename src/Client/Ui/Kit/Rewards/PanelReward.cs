using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>
/// Hands over what the player has just received, page by page: a few cards at once, then each new hero or look on its own. A touch goes
/// on. What the player had already turns into something else before the page goes.
/// </summary>
public sealed partial class PanelReward : PanelBase
{
    public enum eRewardMode
    {
        Default = 0,
        Lottery = 1,
        UnlockSkin = 2,
    }

    public const string PanelName = "Panel_reward";

    public SceneObject blackback = null!;
    public RewardItemHandler[] rewardItems = [];
    public Grid GridItem = null!;
    public Label youGotLb = null!;
    public TweenComponent youGotLbTween = null!;

    // One card on its own
    public SceneObject modeLotteryGroup = null!;
    public RewardItemHandler modeLotteryItem = null!;
    public Sprite modeLotteryCardContent = null!;
    public TweenComponent modeLotteryCardContentTween = null!;

    // A hero or a look behind its lock
    public SceneObject modeUnlockSkinGroup = null!;
    public SceneObject modeUnlockSkinLockSprite = null!;
    public SceneObject modeUnlockSkinLockFx = null!;
    public SceneObject modeUnlockSkinFx = null!;
    public HeroBigHandler modeUnlockSkinItem = null!;

    // What was there already becomes something else
    public Label destoryLb = null!;
    public TweenComponent destoryLbTween = null!;
    public SceneObject destroyFx = null!;

    public SceneObject vipGroup = null!;
    public Sprite spVipBefore = null!;
    public Sprite spVipAfter = null!;
    public Label lbVipTitle = null!;

    public PYXUIPlaysound seUnLock = null!;
    public PYXUIPlaysound seUnLock_VIP = null!;

    /// <summary>On the page, in the order of its cards.</summary>
    private readonly List<SingleReward> ShowRewardList = [];

    /// <summary>Still to come.</summary>
    private readonly List<SingleReward> AllRewardList = [];

    /// <summary>Heroes and looks, which come after the cards; the count is the look's number.</summary>
    private readonly List<SingleReward> UnlockSkinList = [];

    private eRewardMode rewardMode;
    private bool isPlayingEffect;
    private bool isPlayingDestory;
    private bool isPageShown;

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key == Key.Escape)
            OnBack();
    }

    public override void onPanelTutorial(int[] parm)
    {
        if (parm is [1, ..])
            OnBack();
    }

    /// <summary>Asks whether the look that is shown shall be put on.</summary>
    public void ChangeSkin()
    {
        if (ShowRewardList.Count > 0)
            _ = CoroutineWorker + coChangeSkin(ShowRewardList[0]);
    }

    protected override void OnPanelAwake() => UIEvent(blackback).onClick = _ => OnBack();

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        // Opened again while it is shown: there are more rewards. The present page goes on, and the rest comes after it.
        if (IsActive && isPageShown)
            MarkUIDirty();
        else
            rewardMode = value is eRewardMode or int ? (eRewardMode)value : eRewardMode.Default;
    }

    protected override void OnPanelEnable()
    {
        vipGroup.Active = destroyFx.Active = destoryLb.Object.Active = false;
        isPageShown = isPlayingDestory = false;
        Restart(youGotLbTween);
        SceneLobby.Current?.SetSideEventLock(true, eSideLock.REWARD);
        foreach (var card in rewardItems)
        {
            card.ShowCardBack(CardBackSprite.Weapon);
            card.Object.Active = false;
        }
    }

    protected override void OnPanelDisable()
    {
        CoroutineWorker.Clear();
        SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.REWARD);
        SceneLobby.Current?.SetSideEventLock(false, eSideLock.REWARD);
        // A match that begins takes the scene away.
        if (IsDestroyed)
            KeepRest();
    }

    protected override void OnPanelDestroy()
    {
    }

    /// <summary>Takes all that has come. What comes while a page is shown waits for the next touch.</summary>
    protected override void OnPanelDirty()
    {
        AllRewardList.AddRange(ManagerReward.Instance.GetRewardListAll());
        ManagerReward.Instance.ClearRewardAll();
        if (isPageShown)
            return;
        isPageShown = true;
        if (rewardMode == eRewardMode.Lottery && AllRewardList.Count == 1)
            SetLotteryRewardWithAnimation();
        else
            SetRewardWithAnimation();
    }

    private static void Restart(TweenComponent tween)
    {
        tween.ResetToBeginning();
        tween.PlayForward();
    }

    private void OnBack()
    {
        if (isPlayingDestory)
            PlayCardDestoryAnim();
        else if (isPlayingEffect)
            return;
        else if (AllRewardList.Count > 0)
            SetRewardWithAnimation();
        else if (UnlockSkinList.Count > 0)
            SetUnlockSkinWithAnimation();
        else
            Close();
    }

    /// <summary>What the player hasn't seen yet is shown at home.</summary>
    private void KeepRest()
    {
        foreach (var reward in AllRewardList)
            ManagerReward.Instance.KeepPrize(reward);
        foreach (var unlocked in UnlockSkinList)
            ManagerReward.Instance.KeepPrize(BackFromAside(unlocked));
    }

    /// <summary>Packs among the rewards are opened next.</summary>
    private void Close()
    {
        HideUI();
        if (ManagerGashapon.Instance.GashaWaitPlay && SceneController.Instance.CurScene is { SceneName: "lobby" } lobby)
            lobby.SwitchSubScene("itempack", ManagerGashapon.Instance.NextPlayPack(), showLoading: false, setLast: true);
    }

    /// <summary>Beside whatever else waits.</summary>
    private void After(float seconds, Action act) => _ = CoroutineWorker + TweenForCoroutine.WaitAndDo(seconds, act);

    private void EndEffectAfter(float seconds) => After(seconds, () => isPlayingEffect = false);
}
