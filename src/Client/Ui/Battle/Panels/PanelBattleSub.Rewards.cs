/*
 * Lays out what the battle brought and times its appearance. SetRewards takes the stage rewards,
 * splits off the experience, fills the cards and queues the waits, the adventure stars and the
 * experience bar. The cards stay scaled to nothing until PlayRewardItemTweener runs, which
 * SetRewards queues itself except on the ladder, where the rank animation calls it. That method
 * also frees the next button.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// What the battle brought: the cards appear one after the other, on the ladder after the rank has been shown.
public sealed partial class PanelBattleSub
{
    private const int MaterialSound = 30;
    private const int MoneySound = 31;
    private const int StoneSound = 32;
    private const int WonExpText = 50;
    private const int LostExpText = 51;
    private const int PaidBeforeText = 52;
    private const float WinPageHigh = 32;
    private const float GridPlace = 13;
    private const float GridPlaceOnLadder = -116;

    /// <summary>
    /// Flat in width and height, so that a card or star can be active and laid out but unseen until
    /// its tween runs.
    /// </summary>
    private static readonly Vector3 notYet = new(0, 0, 1);

    public SceneObject rewardObj = null!;
    public Grid rewardGrid = null!;
    public RewardItemHandler[] rewardItems = [];
    public TweenComponent[] rewardTweeners = [];
    public SceneObject[] rewardFx = [];
    public SceneObject expBarGroup = null!;

    /// <summary>Experience has no card. Where it is all that there is, it says so, and why there is nothing where a task pays once.</summary>
    public Label lbExpOnly = null!;
    public TweenComponent[] expBarTweeners = [];
    public Widget advStarGroup = null!;
    public TweenComponent[] advStarTweeners = [];

    private List<SingleReward> ShowRewardList = [];

    private void SetRewards(int resultType, bool isRankMode)
    {
        var rewards = ManagerReward.Instance;
        ShowRewardList = rewards.GetRewardList(ManagerReward.TOTAL_REWARD_STAGE);
        var exp = ShowRewardList.Where(static reward => reward.RewardType == GameDef.REWARD_TYPE_EXP).Sum(static reward => reward.RewardCount);
        // Taken out after the sum, so that experience uses up no card and the count below tells
        // whether there is anything else.
        ShowRewardList.RemoveAll(static reward => reward.RewardType == GameDef.REWARD_TYPE_EXP);
        // Empty as soon as there is one card. Otherwise the experience is named, and the
        // paid-before text comes only for a won hero challenge that was not a first finish.
        lbExpOnly.Text = ShowRewardList.Count > 0 ? ""
            : exp > 0 ? GetUIString(resultType == Win ? WonExpText : LostExpText, exp.ToText())
            : resultType == Win && Match.FightType == ManagerMatch.FIGHT_HERO_CHALLENGE && _battleSubPram is { bIsFirstFinish: false } ? GetUIString(PaidBeforeText)
            : "";
        // Cards without a reward are hidden, and rewards beyond the last card are not shown.
        for (var i = 0; i < rewardItems.Length; i++)
            ShowCard(rewardItems[i], ShowRewardList.ElementAtOrDefault(i));
        rewardGrid.Reposition();
        rewardGrid.Object.LocalPosition = new Vector3(0, isRankMode ? GridPlaceOnLadder : GridPlace, 0);

        if (isRankMode)
            _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(static () => _battleSubMode != eBattleSubMode.Rank, null);
        // On the ladder the wait is longer, as ShowResult opens the rank page only after 2
        // seconds.
        _ = CoroutineWorker / new PyxWaitForSeconds(isRankMode ? 4 : 2);
        if (resultType == Win && Match.isAdventureMode)
            _ = CoroutineWorker / TweenForCoroutine.To(this, MakeRoomForStars(), 0, 1, 0.4f, 0, Ease.InOutSine, SetAdventureStars);
        _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(0, () =>
        {
            expBarGroup.Active = lbExpOnly.Object.Active = true;
            foreach (var tween in expBarTweeners)
                Restart(tween);
            // On the ladder the last step of the score bar starts the cards, or CheckRankScore
            // does when the score stays the same.
            if (!isRankMode)
                PlayRewardItemTweener();
        });
        // OnPanelDirty builds the result again while rewards are waiting, so without this each
        // refresh would do so. Rewards that arrive later still bring a new build.
        rewards.ClearRewardList(ManagerReward.TOTAL_REWARD_STAGE);
    }

    private static void ShowCard(RewardItemHandler card, SingleReward? reward)
    {
        card.Object.Active = reward is not null;
        if (reward is null)
            return;
        // A replacement, where there is one, is shown in place of the reward itself, with its own
        // id and count.
        if (reward.RewardReType != 0)
            card.SetInfo(reward.RewardReType, reward.RewardReID, reward.RewardReCount, LayoutSize.Small, true);
        else
            card.SetInfo(reward.RewardType, reward.RewardID, reward.RewardCount, LayoutSize.Small, true);
        card.Object.LocalScale = notYet;
    }

    private Action<float> MakeRoomForStars()
    {
        // Read when the animation is queued, not when it starts, and the stars are hidden at that
        // moment too. From -96 the page is at -96 + 128 * 0.5 = -32 halfway and at 32 in the end.
        var low = WinPage.LocalPosition.Y;
        // They fall into their places once there is room.
        foreach (var star in advStarTweeners)
            star.Object.Active = false;
        return v =>
        {
            WinPage.LocalPosition = WinPage.LocalPosition with { Y = low + (WinPageHigh - low) * v };
            advStarGroup.Object.Active = true;
            advStarGroup.Alpha = v;
        };
    }

    private void SetAdventureStars()
    {
        for (var i = 0; i < advStarTweeners.Length; i++)
        {
            var star = advStarTweeners[i];
            // The first nResultStar stars are shown, and none without a result.
            star.Object.Active = i < (_battleSubPram?.nResultStar ?? 0);
            star.Object.LocalScale = notYet;
            if (star.Object.Active)
                Restart(star);
        }
    }

    private void PlayRewardItemTweener()
    {
        var shown = 0;
        for (var i = 0; i < rewardTweeners.Length; i++)
        {
            // Tweeners, cards and effects share their index, so the three arrays must be kept in
            // the same order.
            if (!rewardTweeners[i].Object.Active)
                continue;
            Restart(rewardTweeners[i]);
            if (SoundOf(rewardItems[i].RewardType) is > 0 and var sound)
                PlayAudio(sound);
            rewardFx[i].Active = true;
            shown++;
        }
        // Time for the cards to be seen before the player can go on: three give 3 * 0.2 + 0.5 =
        // 1.1 seconds, none gives 0.5.
        CoroutineWorker.AddParalleledTask(coUnlockNext(shown * 0.2f + 0.5f));
    }

    private static int SoundOf(int rewardType) => rewardType switch
    {
        GameDef.REWARD_TYPE_CRAFTING => MaterialSound,
        GameDef.REWARD_TYPE_UPGRADE_STONE => StoneSound,
        GameDef.REWARD_TYPE_MONEY => MoneySound,
        _ => 0,
    };
}
