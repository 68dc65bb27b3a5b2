/*
 * Plays the switch between the normal mode and the craft or break mode, and can also put
 * everything at rest without a transition. PlayModeChange reads the Mode already set, changes
 * buttons and hint at once, and starts separate tweens for texts, darkness, paper and cards. It
 * has to run while the cards still show the old list, because the fly-out copies them as they are.
 * ResetPaperBurnAnimation stops tweens and restores the resting look directly. Derived screens
 * supply the title, the text colours and the paths of the cards.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

// What a change of mode looks like: the sheet under the cards burns away and shows the forge, or a new one is laid out.
public abstract partial class EquipmentPanel
{
    private const float TextSeconds = 0.15f;
    private const float PaperSeconds = 0.3f;

    protected static readonly Color paleYellow = new(0.976f, 0.902f, 0.58f);

    private static readonly Color clear = new(0, 0, 0, 0);

    public Color textYellowColor = new(1, 0.9f, 0);
    public Color textTransparentWhiteColor = new(1, 1, 1, 0);
    public Color glowColorNormal = Color.White;
    public Color glowColorCompose = Color.White;
    /// <summary>
    /// Rises to the goal at half time and returns to the start, so a scaling eased by it ends at
    /// the size it began with.
    /// </summary>
    public Curve cardScaleCurve = Curve.Flat((0, 0), (0.5f, 1), (1, 0));

    public SceneObject paperRoot = null!;
    public SceneObject originPaper = null!;
    public SceneObject paperCorner = null!;
    public Widget paperBurn = null!;
    public ParticleSystem[] particleBurn = [];
    public SceneObject particleBurnTrans = null!;
    public UiPanel cardsFlyoutParent = null!;
    public Widget craftModeBack = null!;
    public Widget[] glowSprites = [];
    public SceneObject craftOffBtnFx = null!;
    public SceneObject craftOnBtnFx = null!;

    /// <summary>
    /// The cards' size at rest, which Rest restores and Swell multiplies; it must be set before
    /// either runs, since at zero the cards would vanish.
    /// </summary>
    private Vector3 cardScale;

    protected Tweens Tweens => Object.Host!.Tweens;

    /// <summary>Of the craft button's caption while the mode isn't the usual one.</summary>
    protected virtual Color ModeColor => textYellowColor;

    /// <summary>Colours the texts that fade when the mode changes.</summary>
    /// <param name="isBack">They are the new texts, on their way in.</param>
    protected abstract void ColorTexts(Color color, bool isBack);

    /// <summary>The title's look for the present mode, at once.</summary>
    protected abstract void DressTitle();

    /// <summary>Lets the picture of a card leave the page.</summary>
    protected abstract void ThrowOff(SceneObject copy, int index);

    /// <summary>Puts a card where it flies in from, and turns it back from there.</summary>
    protected abstract Tween WindUp(SceneObject card, float seconds);

    /// <summary>
    /// Card 0 flies for 0.2 seconds and card 10 for 0.4, so later cards are slower as well as later
    /// to start.
    /// </summary>
    protected static float FlightOf(int index) => 0.2f + DelayOf(index);

    protected static float DelayOf(int index) => 0.02f * index;

    /// <summary>The later a card, the more it swells on its way.</summary>
    protected Tween Swell(SceneObject card, int index) =>
        card.ScaleTo((1 + 0.06f * index) * cardScale.X, FlightOf(index)).SetEase(cardScaleCurve);

    private void PlayModeChange()
    {
        // Any mode but NORMAL counts as entering, whatever the mode was before.
        var isEntering = Mode != ePageMode.NORMAL;
        ShowMode();
        ChangeModeTextAnimation(isEntering);
        // An earlier fade may still be running, and two would fight over the same colour.
        Tweens.Stop(craftModeBack);
        var dusk = Tweens.Value(craftModeBack, () => isEntering ? 0f : 1f, ShowDusk, isEntering ? 1f : 0f, isEntering ? 1 : PaperSeconds);
        // Must come before CardsFlyinAnimation, which moves the cards away from the places where
        // the copies are to start.
        CardsFlyoutAnimation();
        if (isEntering)
        {
            // Keeps the forge light at first: halfway through the second the darkness is only 0.5³
            // = 0.125.
            dusk.SetEase(Ease.InCubic);
            PaperBurnAnimation();
        }
        else
        {
            CardsFlyinAnimation();
        }
    }

    private void ResetPaperBurnAnimation()
    {
        // The text tweens run under lbCraft, so stopping it ends both the fade-out and the
        // fade-in. The new captions may not be in yet, which is why ShowTexts is called directly
        // below.
        foreach (var moving in (ReadOnlySpan<object>)[craftModeBack, lbCraft, originPaper])
            Tweens.Stop(moving);
        (originPaper.LocalPosition, originPaper.LocalEuler) = (Vector3.Zero, Vector3.Zero);
        originPaper.Active = paperCorner.Active = true;
        paperBurn.Enabled = false;
        Array.ForEach(cards, Rest);
        ShowDusk(0);
        ShowGlow(glowColorNormal);
        ShowTexts();
        ColorTexts(Color.White, true);
        ShowMode();
    }

    private void ShowMode()
    {
        craftOffBtnFx.Active = Mode == ePageMode.NORMAL;
        craftOnBtnFx.Active = Mode != ePageMode.NORMAL;
        btnDiscraft.SetButtonText(Text(Texts.Break));
        lbHint?.Text = Text(Mode switch { ePageMode.COMPOSE => CraftHint, ePageMode.DESTORY => BreakHint, _ => NormalHint });
        DressTitle();
    }

    /// <summary>
    /// Kept apart from ShowMode because these captions may change only while they are invisible.
    /// </summary>
    private void ShowTexts() => (titleLabel.Text, lbCraft.Text) = (Title, Text(Texts.Craft));

    private void ShowDusk(float v) => craftModeBack.Color = Color.Lerp(clear, Color.Black, v);

    private void ShowGlow(Color color) => Array.ForEach(glowSprites, sprite => sprite.Color = color);

    private void ChangeModeTextAnimation(bool isEntering)
    {
        var (from, to) = isEntering ? (Color.White, ModeColor) : (textYellowColor, Color.White);
        var (glowFrom, glowTo) = isEntering ? (glowColorNormal, glowColorCompose) : (glowColorCompose, glowColorNormal);
        // The old texts fade out in 0.15 seconds, and the captions are swapped when nothing of
        // them is seen.
        Tweens.Value(lbCraft, static () => 0f, v => ColorTexts(Color.Lerp(from, textTransparentWhiteColor, v), false), 1f, TextSeconds)
            .OnComplete(ShowTexts);
        // The delay equals the length of the fade-out, so the new texts appear only after the
        // swap; the glow changes in this second half too.
        Tweens.Value(lbCraft, static () => 0f, FadeIn, 1f, TextSeconds).SetDelay(TextSeconds);

        void FadeIn(float v)
        {
            ColorTexts(Color.Lerp(textTransparentWhiteColor, to, v), true);
            ShowGlow(Color.Lerp(glowFrom, glowTo, v));
        }
    }

    private void PaperBurnAnimation()
    {
        var sheet = paperBurn.Object;
        originPaper.Active = paperCorner.Active = false;
        // The last burn left the sheet moved, turned and faded, so it is stopped and laid flat
        // before it takes the place of originPaper.
        Tweens.Stop(sheet);
        (paperBurn.Enabled, paperBurn.Alpha, sheet.LocalPosition, sheet.LocalEuler) = (true, 1, Vector3.Zero, Vector3.Zero);
        // The 0.1 delay and 0.9 seconds of movement end together with the one-second fade.
        sheet.MoveLocalTo(new Vector3(0, -180, 0), 0.9f).SetDelay(0.1f).SetEase(Ease.InExpo);
        sheet.TurnLocalTo(new Vector3(10, -5, -2), 0.9f).SetDelay(0.1f).SetEase(Ease.InCubic);
        paperBurn.FadeTo(0, 1);
        Emit(true);
        particleBurnTrans.LocalScale = new Vector3(0.01f);
        // The flames stop after 0.7 seconds, while the sheet still has 0.3 seconds left to fade.
        particleBurnTrans.ScaleTo(new Vector3(1, 1.35f, 1), 0.7f).OnComplete(() => Emit(false));

        void Emit(bool on) => Array.ForEach(particleBurn, flames => flames.Emits = on);
    }

    /// <summary>Copies fly, so that the cards themselves can show the new list at once.</summary>
    private void CardsFlyoutAnimation()
    {
        for (var i = 0; i < cards.Length; i++)
        {
            if (!cards[i].Active)
                continue;
            var copy = cards[i].Copy(cards[i].Position, Quaternion.Identity, cardsFlyoutParent.Object);
            // A copy in flight must not catch clicks meant for the cards beneath it.
            foreach (var collider in copy.GetAllBelow<Collider>(true))
                collider.Enabled = false;
            // No reference to the copy is kept here, so its removal is up to ThrowOff.
            ThrowOff(copy, i);
        }
    }

    private void CardsFlyinAnimation()
    {
        // Leaving may interrupt a burn, and the burning sheet must not show beside the new one.
        paperBurn.Enabled = false;
        originPaper.Active = true;
        (originPaper.LocalPosition, originPaper.LocalEuler) = (new Vector3(740, 0, 0), new Vector3(80, -80, -10));
        originPaper.MoveLocalTo(Vector3.Zero, PaperSeconds);
        // The corner waits until the sheet lies flat.
        originPaper.TurnLocalTo(Vector3.Zero, PaperSeconds).OnComplete(() => paperCorner.Active = true);
        for (var i = 0; i < cards.Length; i++)
        {
            var (card, seconds, delay) = (cards[i], FlightOf(i), 0.1f + DelayOf(i));
            // Gives WindUp a known pose to start from, free of earlier tweens. Card 10 then waits
            // 0.3 seconds, flies for 0.4 and lands at 0.7.
            Rest(card);
            WindUp(card, seconds).SetDelay(delay).SetEase(Ease.InOutExpo);
            card.MoveLocalTo(Vector3.Zero, seconds).SetDelay(delay).SetEase(Ease.InOutExpo);
            Swell(card, i).SetDelay(delay).OnComplete(() => card.LocalScale = cardScale);
        }
    }

    private void Rest(SceneObject card)
    {
        // First, or a tween still running would move the card off again.
        Tweens.Stop(card);
        (card.LocalPosition, card.LocalEuler, card.LocalScale) = (Vector3.Zero, Vector3.Zero, cardScale);
    }
}
