/*
 * Plays the opening of a single pack as a chain of timed steps. The box rises, a touch on it
 * starts PlayBoxAnimation, which flies the cards in and sets WaitOpenCard, and each card that is
 * turned gets its flash, sound and spare mark. Breaking and flying out end the pack, and their
 * callbacks lead on to the next state. Waits and tweens go through After, Run and Over, so
 * StopAnimations can end them; flights and slotEffects keep, by slot, what a touch has to finish
 * or put out.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// One pack: the box rises and bursts, its cards fly in, are turned, and leave again.
public sealed partial class PanelItemPack
{
    private const float IntroTime = 0.5f;
    private const float BoxSize = 0.8f;

    /// <summary>From one card to the next as they leave.</summary>
    private const float FlyOutStep = 0.05f;

    // By rarity from 0 on: what glows around a card that lies face down, and what flashes when it is turned
    public SceneObject[] cardRarityFx = [];
    public SceneObject[] cardRarityFx_rune = [];
    public SceneObject[] cardRarityOpenFx = [];
    public SceneObject[] cardRarityOpenFx_rune = [];
    public SceneObject[] cardContentBorder = [];
    public SceneObject decompFx = null!;
    public SceneObject decompFxRune = null!;

    public SoundClip? audioPackClick;
    public SoundClip? audioPackOpen;
    public SoundClip? audioPackRefine;
    public SoundClip? audioAfterOpenPack;

    public float cardFlyingInTime = 2;
    public float cardFlyingInOffset = 0.15f;
    public float cardFlyingInDuration = 0.8f;
    public Ease cardFlyingEase = Ease.InOutSine;

    // By slot
    private readonly Dictionary<int, Tween> flights = [];
    private readonly List<(int Slot, SceneObject Effect)> slotEffects = [];

    private (Vector3 Touch, Vector3 Box) boxPlaces;

    /// <summary>
    /// A card resting at the very centre has no direction, and normalizing a zero vector would give
    /// NaN, so it is returned unchanged. A place of (0, -11, 0) with distance 1920 becomes (0,
    /// -1920, 0).
    /// </summary>
    private static Vector3 Away(Vector3 place, float distance) => place == Vector3.Zero ? place : Vector3.Normalize(place) * distance;

    private void ResetBoxAnimation()
    {
        Box.EnabledRenderer(true);
        Box.ResetBox();
        Box.Detach();
    }

    private void InitialBoxAnimation(bool offersAll)
    {
        InterfaceSound.Play(audioPackOpen);
        SetCraftingIconActive(true);
        var model = Box.GetBoxTransform();
        Rise(0);
        Over(IntroTime, Rise).SetEase(Ease.OutCubic).OnComplete(() =>
        {
            // A quick player may have touched the box before it is up. The state has then moved on
            // and the button must stay away.
            if (offersAll && _curAnimState == eCardPackAnimState.WaitOpenPack)
                ShowButton(_lbText);
        });

        void Rise(float t)
        {
            var below = new Vector3(0, 480 * (1 - t), 0);
            (_btnPackBox.Object.LocalPosition, _btnPackBox.Alpha) = (boxPlaces.Touch - below, t);
            model.LocalPosition = boxPlaces.Box - below;
            model.LocalScale = _lbPackNum.Object.LocalScale = new Vector3(BoxSize * t);
        }
    }

    private void PlayBoxAnimation()
    {
        InterfaceSound.Play(audioPackClick);
        var box = Box;
        box.OpenBox();
        box.SetupAttach();
        foreach (var effect in box.effects)
        {
            After(effect.delay + 0.01f, () => effect.obj?.Active = true);
            After(box.duration, () => effect.obj?.Active = false);
        }
        After(box.boxHideAt, () => box.EnabledRenderer(false));
        After(cardFlyingInTime, () =>
        {
            _cardGroupObj.Active = true;
            for (var slot = 0; slot < Math.Min(m_cards.Length, Pack.Count); slot++)
                FlyIn(slot);
            // Counts from the first card's start, not from the last one's landing. With the
            // defaults, slot 4 starts at 0.61 s and lands at 1.41 s, while cards can be turned
            // from 0.8 s; OnClickCard completes a flight that is still under way.
            After(cardFlyingInDuration, () => SetCurAnimState(eCardPackAnimState.WaitOpenCard));
        });
    }

    /// <summary>From far out and close to the eye, edge first.</summary>
    private void FlyIn(int slot)
    {
        var card = m_cards[slot].Object;
        AddEffect(slot, IsRunes ? cardRarityFx_rune : cardRarityFx);
        var rest = card.LocalPosition;
        var start = Away(rest, 1920);
        // The axis stands at right angles to the way in: a rest of (250, 175) gives (175, -250),
        // and a quarter turn around it shows the card's edge.
        var edgeOn = rest == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.Normalize(new Vector3(rest.Y, -rest.X, 0)), MathF.PI / 2);
        // It waits out of sight.
        (card.LocalPosition, card.LocalScale) = (start, Vector3.Zero);
        flights[slot] = Over(cardFlyingInDuration, t =>
        {
            (card.LocalPosition, card.LocalScale) = (Vector3.Lerp(start, rest, t), new Vector3(float.Lerp(5, 1, t), float.Lerp(5, 1, t), 1));
            card.LocalRotation = Quaternion.Slerp(edgeOn, Quaternion.Identity, t);
        }).SetDelay(slot * cardFlyingInOffset + 0.01f).SetEase(cardFlyingEase);
    }

    /// <summary>
    /// A rarity beyond the array, or an empty entry, gives no effect and is no error.
    /// </summary>
    private void AddEffect(int slot, SceneObject[] byRarity)
    {
        var card = m_cards[slot];
        if (Make(byRarity.ElementAtOrDefault(card.Rarity), card.Object, card.Position) is { } effect)
            slotEffects.Add((slot, effect));
    }

    private IEnumerable<SceneObject> EffectsOf(int slot) => slotEffects.Where(entry => entry.Slot == slot).Select(static entry => entry.Effect);

    private void PlayOpenCardAnim(int slot)
    {
        var card = m_cards[slot];
        // This loop has to come before AddEffect: the flash goes into the same list and would
        // otherwise be put out with the glow.
        foreach (var glow in EffectsOf(slot))
        {
            glow.GetBelow<ParticleSystem>()?.Emits = false;
            glow.GetAllBelow<TweenComponent>().ForEach(static tween => tween.PlayForward());
        }
        AddEffect(slot, IsRunes ? cardRarityOpenFx_rune : cardRarityOpenFx);
        card.FlipCard(selected: false, delay: 0, bounce: card.Rarity > 0, showContentEffect: false, rarityScaleUp: true);
        After(0.3f, () => MarkSpare(spares[slot], Pack[slot]));
        PlayRarity(card.Rarity);
        OfferToShare(card.Rarity);
        if (IsRunes)
            After(0.3f, () => TweenComponent.RestartAll(cardContentBorder[slot]));
    }

    private void PlayCardsFlyoutAnim(float time, Action? onComplete)
    {
        ShowButton(null);
        foreach (var (slot, card) in m_cards.Select(static card => card.Object).Index())
        {
            Run(card.MoveLocalTo(card.LocalPosition + new Vector3(0, 960, 0), time))
                .SetEase(Ease.InCubic).SetDelay(slot * FlyOutStep + 0.01f).OnComplete(() => card.Active = false);
        }
        // Comes after the last card has left. With five slots and 0.4 s, that card is gone at 0.61
        // s and the callback runs at 0.65 s.
        if (onComplete is not null)
            After(m_cards.Length * FlyOutStep + time, onComplete);
    }

    /// <summary>The cards that the player can't keep burst one after the other; the rest leave.</summary>
    private void PlayCardDestoryAnim()
    {
        const float step = 0.2f;
        InterfaceSound.Play(audioPackRefine);
        var broken = Enumerable.Range(0, Math.Min(m_cards.Length, Pack.Count)).Where(slot => Pack[slot].RewardReCount > 0).ToList();
        foreach (var (index, slot) in broken.Index())
        {
            After((index + 1) * step, () =>
            {
                m_cards[slot].Object.Active = false;
                Burst(IsRunes ? decompFxRune : decompFx, m_cards[slot].Position, step);
            });
        }
        // With three broken cards the bursts come at 0.2, 0.4 and 0.6 s. Counting starts at 1.2 s
        // as the first dust lands, and the cards leave at 1.6 s as the last dust does.
        After(step + 1, () => CountCraftingUp(step * broken.Count));
        After(broken.Count * step + 1, () => PlayCardsFlyoutAnim(0.25f, () => SetCurAnimState(eCardPackAnimState.WaitNext)));
    }
}
