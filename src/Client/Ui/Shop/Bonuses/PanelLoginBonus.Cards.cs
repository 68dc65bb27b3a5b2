/*
 * Plays the movements of the bonus cards: dealing them in, turning them, folding them back and
 * shuffling them. The turning, folding and shuffling sequences run on the panel's coroutine worker
 * and end by calling Arrive, which puts the state held in coming into force. They share
 * rewardItems and places, both indexed by slot, so places must be filled before Enter or a shuffle
 * runs. Delays are worked out up front from the number of cards; no step waits for the one before
 * it to report its end.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// How the cards are dealt, turned and shuffled.
public sealed partial class PanelLoginBonus
{
    /// <summary>From one card to the next.</summary>
    private const float Step = 0.07f;

    /// <summary>
    /// Time left for a turn to play out before the next step of a sequence begins.
    /// </summary>
    private const float TurnTime = 0.7f;

    private static readonly Vector3 cardScale = new(0.9f, 0.9f, 1);

    public SoundClip? audioShuffle;

    /// <summary>
    /// Home position of each slot, taken in OnPanelAwake before anything moves the cards.
    /// </summary>
    private Vector3[] places = [];
    private int _enableCount;

    /// <summary>
    /// A slot is open when it has no card or its card's State is negative. The list is built anew
    /// on each read, so the sequences keep it in a local and work with one fixed set.
    /// </summary>
    private List<int> OpenSlots => [.. Enumerable.Range(0, rewardItems.Length).Where(static slot => Game.GetCard(slot) is not { State: >= 0 })];

    /// <summary>Where each card goes in one round of the shuffle. The first one always moves.</summary>
    private static List<int> DrawPlan(int count)
    {
        // plan[i] is the index of the place that card i goes to. Needs a count of 2 or more: with
        // 1 the order can only start with 0 and the loop would not end.
        List<int> plan;
        do
            plan = ExtRandom<int>.Shuffle(Enumerable.Range(0, count).ToList());
        while (plan[0] == 0);
        return plan;
    }

    /// <summary>Swings a card around the middle of its way.</summary>
    private static IEnumerator RoundMove(SceneObject card, Vector3 to, float delay, float time)
    {
        yield return new PyxWaitForSeconds(delay);
        // Read after the delay, because an earlier round may have moved the card since this
        // coroutine was started.
        var from = card.LocalPosition;
        var isVertical = from.X == to.X;
        var isClockwise = isVertical ? from.Y <= to.Y : from.X < to.X;
        // The radius is more than half the distance, so the arc bulges: from (0, 0) to (100, 0)
        // the centre is (50, 0), the radius 75, and the card passes (50, 75) half-way.
        var (centre, radius) = ((from + to) / 2, 0.75f * Vector3.Distance(from, to));
        for (var t = (float)Time.Delta / time; t < 1; t += (float)Time.Delta / time)
        {
            var turn = isVertical ? t + (isClockwise ? 1.5f : 0.5f) : isClockwise ? 1 - t : t;
            var onCircle = centre + new Vector3(MathF.Cos(turn * MathF.PI), MathF.Sin(turn * MathF.PI), 0) * radius;
            // The sine weight is 0 at both ends and 1 in the middle, so the card leaves and lands
            // on the straight line although the circle touches neither end.
            card.LocalPosition = Vector3.Lerp(Vector3.Lerp(from, to, t), onCircle, MathF.Sin(t * MathF.PI));
            yield return null;
        }
        // The loop stops before t reaches 1, so the exact place is set here.
        card.LocalPosition = to;
    }

    private void After(float seconds, Action act) => _ = CoroutineWorker + TweenForCoroutine.WaitAndDo(seconds, act);

    /// <summary>From the second visit on the cards are dealt onto the table. A shuffle that was left half-way is put right here.</summary>
    private void Enter()
    {
        var delay = ++_enableCount == 2 ? 0.2f : 0.1f;
        foreach (var (slot, card) in rewardItems.Select(static card => card.Object).Index())
        {
            Object.Host!.Tweens.Stop(card);
            // On the first visit the cards stay where the layout put them.
            if (_enableCount == 1)
                continue;
            (card.LocalPosition, card.LocalEuler, card.LocalScale) = (places[slot] with { X = 600 }, new Vector3(-15, -45, -15), cardScale * 1.25f);
            // On the second visit slot 0 starts after 0.25 s and slot 5 after 0.5 s.
            var start = delay + (slot + 1) * 0.05f;
            card.MoveLocalTo(places[slot], 0.3f).SetEase(Ease.OutQuint).SetDelay(start);
            card.TurnLocalTo(Vector3.Zero, 0.3f).SetEase(Ease.OutQuint).SetDelay(start);
            card.ScaleTo(cardScale, 0.3f).SetEase(Ease.InCubic).SetDelay(start);
        }
    }

    private void Flip(int slot, bool isWon, float delay)
    {
        if (Game.GetCard(slot) is not { } card)
            return;
        // A turn keeps the size that the card has when it begins.
        Object.Host!.Tweens.Complete(rewardItems[slot]);
        rewardItems[slot].FlipCardSetInfo(card.RewardType, card.RewardID, card.RewardNum, isWon, delay, false, false, CardBackSprite.Weapon);
    }

    private void FlipPickedCard(int slot, SingleReward prize)
    {
        Flip(slot, isWon: true, 0);
        After(TurnTime, () =>
        {
            DisplayRewardTip(prize);
            // With the last pick made there is nothing left to turn over.
            if (Game.GetPickCount() == ManagerLoginBonusCard.MAX_DAILY_BONUS_CARD_NUM)
                Arrive();
            else
                FlipOtherCardsAnimation();
        });
    }

    private void FlipOtherCardsAnimation()
    {
        var slots = OpenSlots;
        foreach (var (index, slot) in slots.Index())
            Flip(slot, isWon: false, (index + 1) * Step);
        // Five open cards turn at 0.07 to 0.35 s, and Arrive follows at 1.05 s.
        After(slots.Count * Step + TurnTime, Arrive);
    }

    private void FoldAllCardsAnimation()
    {
        foreach (var (index, card) in rewardItems.Index())
            card.FoldCard(index * Step + 0.01f, CardBackSprite.Weapon);
        After(rewardItems.Length * Step + 0.01f, Arrive);
    }

    /// <summary>Three rounds of moves, and a fourth that brings every card home.</summary>
    private void FoldResettableCardsAnimation()
    {
        var slots = OpenSlots;
        foreach (var (index, slot) in slots.Index())
            rewardItems[slot].FoldCard((index + 1) * Step, CardBackSprite.Weapon);
        var count = slots.Count;
        // The last fold starts at count * Step, and 0.4 s more lets it turn before cards move.
        // With five open cards the first round starts at 0.75 s.
        var clock = count * Step + 0.4f;
        // Targets are places, not steps from the last round, so the closing 0, 1, 2... order
        // brings the cards home whatever was drawn. Below two cards there is nothing to swap, and
        // DrawPlan must not be called.
        List<int>[] plans = count switch
        {
            >= 3 => [DrawPlan(count), DrawPlan(count), DrawPlan(count), [.. Enumerable.Range(0, count)]],
            2 => [[1, 0], [0, 1], [1, 0], [0, 1]],
            _ => [],
        };
        // count * pause is at least time (3 * 0.1 = 0.3, 2 * 0.15 = 0.3), so a card's next move is
        // not due before its last one has had its time.
        var (time, pause) = count < 3 ? (0.15f, 0.15f) : (0.3f, 0.1f);
        foreach (var plan in plans)
        {
            After(clock, () => InterfaceSound.Play(audioShuffle));
            for (var card = 0; card < count; card++, clock += pause)
                _ = CoroutineWorker + RoundMove(rewardItems[slots[card]].Object, places[slots[plan[card]]], clock, time);
        }
        After(clock + 0.15f, Arrive);
    }
}
