/*
 * Moves the ring towards its target and lays the cards out along curves. Move brings slideValue
 * closer to fixedValue, with a short bounce at the end, and Wrap keeps both numbers small. LayOut
 * then gives each card a place with PlaceOf, draws those between 0 and 1, and passes the middle
 * one to PassMiddle, which plays the sound and reports the choice. The flags for sliding, flicking
 * and bouncing are shared with the input code, which sets the target.
 */
using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// How the ring follows its target, and where that puts the cards.
public sealed partial class HeroScroll
{
    private const double Middle = 0.5;
    /// <summary>
    /// LayOut rests while stopUpdatePosition has reached this value.
    /// </summary>
    private const int Frozen = 31;

    public Curve curveX = Straight;
    public Curve curveY = Straight;
    public Curve curveZ = Straight;
    public Curve curveAlpha = Straight;
    public Curve curveScale = Straight;
    public Curve curveStepOffset = Straight;
    public Vector3 minScale = new(0.25f, 0.25f, 1);
    public Vector3 maxScale = new(1.125f, 1.125f, 1);

    /// <summary>Middle and extent of the ring, in world units.</summary>
    public Vector3 offset = new(0, 0.2f, 0);
    public Vector3 size = new(1, 1, 0);

    /// <summary>Where the ring stands, and where it is going.</summary>
    private double slideValue;
    private double fixedValue;

    private int lastSlideDirection;
    private float dampingSpeed = 4;
    private bool isSlideTo;
    private bool isBouncing;
    private double startBounceTime;
    private double startBounceValue;
    private float extraOpacity = 1;

    /// <summary>The card in the middle has changed during this motion.</summary>
    private bool SwipeHero;

    /// <summary>The card that was last reported as chosen.</summary>
    private int currentMostTopHero;

    /// <summary>
    /// -1 is no card's index, so the first card to reach the middle plays the sound as well.
    /// </summary>
    private int SoundHeroIndex = -1;
    private int stopUpdatePosition;

    /// <summary>What the cards show now: a ring at rest isn't laid out again.</summary>
    private (double Slide, double Target, float Opacity, Vector3 Root) laidOut;

    private static Curve Straight => Curve.Line(0, 0, 1, 1);

    private int ShownCount => Math.Min(visibleCount, heroesTrans.Count);

    private Vector3 Root => rootTrans.Position + offset;

    public void HideCenter()
    {
        GetHeroHandler(currentMostTopHero)?.Object.Active = false;
        // Without the stop, the next layout would turn the card on again. LayOut lifts the stop as
        // soon as the ring is more than 0.0005 from its target.
        stopUpdatePosition = Frozen;
    }

    public void HideHalfUp(bool ishide) => TurnEdgeOn(1, ishide);

    public void HideHalfDown(bool ishide) => TurnEdgeOn(-1, ishide);

    /// <summary>The nearest place at which a card stands in the middle.</summary>
    private static double GetFixedPos(double x) => Math.Floor(x / stepValue + 0.5) * stepValue;

    /// <summary>The next such place in a direction.</summary>
    private static double GetClampSlidePos(double x, int dir) =>
        (dir > 0 ? Math.Ceiling(x / stepValue) : dir < 0 ? Math.Floor(x / stepValue) : Math.Round(x / stepValue)) * stepValue;

    /// <summary>
    /// The clamp keeps a long frame from carrying the ring past its target.
    /// </summary>
    private static double Lerp(double from, double to, double t) => from + (to - from) * Math.Clamp(t, 0, 1);

    private void TurnEdgeOn(int way, bool ishide)
    {
        for (var i = 0; i < visibleCount / 2; i++)
            GetHeroHandler(currentMostTopHero + way * i)?.Object.LocalEuler = new Vector3(0, ishide ? 90 : 0, 0);
        if (ishide)
            stopUpdatePosition = Frozen;
    }

    /// <summary>Brings the card so many places down the list to the middle, whatever the target was.</summary>
    private void SetSlide(int d)
    {
        if (d == 0)
            return;
        // The sign is turned round, because slideValue has to fall for a later card to reach the
        // middle. With steps of 0.2, two places down from 0.4 gives a target of 0.
        lastSlideDirection = d < 1 ? 1 : -1;
        fixedValue = GetFixedPos(slideValue) - d * stepValue;
        (isSlideTo, isBouncing) = (true, false);
    }

    private void Move(float dt)
    {
        const double near = 0.01;
        const double there = 0.001;
        FadeSides(dt);
        // Measured before the ring moves; the tests further down use this distance too.
        var away = Math.Abs(fixedValue - slideValue);
        // The approach alone gets ever closer without arriving. Setting both to one number, cut to
        // four decimals, lets PassMiddle find them equal.
        if (away < there)
            fixedValue = slideValue = Math.Floor(fixedValue * 10000) / 10000;
        // With steps of 0.2 the bounce begins between 0.08 and 0.01 from the target. Nearer than
        // that there is nothing left to swing.
        if (away is > near and < 0.4 * stepValue && !isPressing && !isBouncing)
            (isBouncing, startBounceTime, startBounceValue) = (true, Time.Now, slideValue);

        if (isBouncing && !isSwipeDamping)
            Bounce();
        else
            slideValue = Lerp(slideValue, fixedValue, dt * dampingSpeed);
        // Within half a step a flick is over: the bounce may take its place, and clicks are no
        // longer refused for its sake.
        if (away < stepValue / 2)
            isSwipeDamping = false;
        Wrap();

        if (away < near && !isPressing)
            SwipeHero = false;
        // Waits until the first layout is done, and is cleared so that it slides just once.
        if (AutoSwipeHeroID != 0 && !isFirstUpdate)
        {
            SlideTo(AutoSwipeHeroID, 0, false);
            AutoSwipeHeroID = 0;
        }
    }

    /// <summary>A locked hero stands alone.</summary>
    private void FadeSides(float dt)
    {
        const float speed = 5;
        // A full fade takes a fifth of a second. While the ring is swiping, the sides come back
        // even for a locked hero.
        extraOpacity = Math.Clamp(extraOpacity + (isLockHero && !IsSwipeing() ? -speed : speed) * dt, 0, 1);
    }

    /// <summary>A tenth of a step too far, and back.</summary>
    private void Bounce()
    {
        // The bounce lasts 3 / dampingSpeed seconds, 0.6 at speed 5. Halfway the sine is 1, so the
        // ring stands exactly at the far point; past the end it is put on the target itself.
        var t = (Time.Now - startBounceTime) * dampingSpeed / 3;
        var beyond = fixedValue + stepValue * lastSlideDirection * 0.1;
        isBouncing = t <= 1;
        slideValue = isBouncing ? Lerp(Lerp(startBounceValue, fixedValue, t), beyond, Math.Sin(t * Math.PI)) : fixedValue;
    }

    private void Wrap()
    {
        var turns = StartTurns * maxPos;
        // With a maxPos of 2 and three turns, a target above 12 drops by 6 and one below -1 rises
        // by 6. PlaceOf takes out whole rounds of maxPos, so the cards don't move. The start of a
        // bounce shifts too, or a running bounce would jump.
        var shift = fixedValue < 1 - maxPos ? turns : fixedValue > 2 * turns ? -turns : 0;
        fixedValue += shift;
        slideValue += shift;
        startBounceValue += shift;
    }

    private void LayOut()
    {
        if (Math.Abs(fixedValue - slideValue) > 0.0005)
            stopUpdatePosition = 0;
        var wanted = (slideValue, fixedValue, extraOpacity, Root);
        // A frozen ring still finishes its bounce. The first update is laid out even if nothing
        // has changed.
        if (empty() || (stopUpdatePosition >= Frozen && !isBouncing) || (wanted == laidOut && !isFirstUpdate))
            return;
        laidOut = wanted;
        for (var i = 0; i < heroesTrans.Count; i++)
        {
            var place = PlaceOf(i);
            // The upper border is left out, so a card halfway between two places doesn't count as
            // the middle twice. With steps of 0.2 the range goes from 0.4 to just below 0.6.
            var isMiddle = place is >= Middle - stepValue / 2 and < Middle + stepValue / 2;
            heroesTrans[i].Object.Active = place is >= 0 and <= 1;
            if (heroesTrans[i].Object.Active)
                Show(heroesTrans[i], (float)place, isMiddle);
            if (isMiddle)
                PassMiddle(i, place);
        }
    }

    /// <summary>The ring closes opposite the middle, so that also a few cards stand on both sides of it.</summary>
    private double PlaceOf(int index)
    {
        // Places run from the seam over one length of the ring. With a maxPos of 2 the seam is at
        // -0.5, so a card at 1.8 comes out at -0.2, just outside the view on the other side.
        var seam = Middle - maxPos / 2;
        var beyond = slideValue + index * stepValue - seam;
        return seam + beyond - Math.Floor(beyond / maxPos) * maxPos;
    }

    private Vector3 PositionAt(float place)
    {
        var t = curveStepOffset.Evaluate(place);
        // Taking off half the size centres the ring on Root. Depth follows the plain place, not
        // the shifted one, and uses a fixed factor instead of size.
        return new Vector3(curveX.Evaluate(t) * size.X, curveY.Evaluate(t) * size.Y, curveZ.Evaluate(place) * -0.1f) + Root - size / 2;
    }

    private void Show(HeroBigHandler card, float place, bool isMiddle)
    {
        var light = curveAlpha.Evaluate(place);
        // Cards darken before they vanish: a light of 0.2 gives a grey of 0.4 and an alpha of 0.6,
        // and from a third on the alpha is full.
        var grey = (float)Lerp(0.25, 1, light);
        var alpha = Math.Clamp(3 * light, 0, 1);
        card.Object.Position = PositionAt(place);
        card.Object.LocalScale = Vector3.Lerp(minScale, maxScale, Math.Clamp(curveScale.Evaluate(place), 0, 1));
        // The middle card is left out of the fade for a locked hero.
        card.SetExtraOpacity(isMiddle ? 1 : extraOpacity);
        card.SetColor(new Color(grey, grey, grey, alpha), new Color(grey, grey, grey, Math.Clamp(light, 0, 1)));
        card.SetDepth((int)Lerp(0, 10 * ShownCount, curveZ.Evaluate(place)));
        card.SetNameAlpha(alpha);
        card.isSelect = isMiddle;
        card.ShowName(isMiddle);
    }

    /// <summary>A choice is reported once, when the ring has come to rest on another card than before.</summary>
    private void PassMiddle(int index, double place)
    {
        SwipeHero |= index != currentHeroIndex;
        currentHeroIndex = index;
        if (index != SoundHeroIndex)
        {
            SoundHeroIndex = index;
            slideSound?.Play();
        }
        // Exact equality works because Move sets both values to the same number at the end.
        var rests = slideValue == fixedValue && Math.Abs(place - Middle) < 0.01;
        isSlideTo &= !rests;
        // The first update ends when the middle card is the one already reported, or when the
        // target is at least a whole view away. After a first report LayOut runs once more, since
        // the flag is still set, and the flag is cleared here.
        if (currentMostTopHero == index || Math.Abs(fixedValue - slideValue) >= visibleCount * stepValue)
        {
            isFirstUpdate = false;
        }
        else if (rests)
        {
            // Stored before the callback, so a layout started from inside it wouldn't report the
            // same card again.
            currentMostTopHero = index;
            var hero = HeroOf(heroesTrans[index]);
            _chooseCallBack?.Invoke(hero.ID, hero.UseSkinIndex);
        }
    }
}
