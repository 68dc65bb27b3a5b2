/*
 * Turns pointer, wheel and keys into a new target for the ring. ReadInput asks Probe what the
 * pointer is on, then lets ReadPointer follow a press through Drag to Release or Flick; the wheel
 * and keys count while nothing is pressed. These steps write slideValue, where the ring stands,
 * fixedValue, where it is going, and a few flags, and the motion code does the rest. Clicks on
 * cards come in separately and pass TakeTouch first.
 */
using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// Drags, flicks, wheel, keys and clicks.
public sealed partial class HeroScroll
{
    /// <summary>
    /// Serves twice: a press shorter than this can be a flick, and a drag gains its full strength
    /// over this time.
    /// </summary>
    public const float swipeTestSec = 0.2f;
    public const float swipeTestDelta = 0.05f;
    public const float firstSwipeSpeed = 3;
    public const float maxLerpSpeed = 5;

    private const int FirstFinger = 0;
    private const float CentimetresOfInch = 2.54f;

    /// <summary>How much of a drag counts, by where the pointer is.</summary>
    public Curve slideSpeedCorrection = Curve.Flat((0, 1), (0.5f, 0.1f), (1, 1));

    /// <summary>
    /// Null between drags, so the first step of a new drag is 0 instead of a jump from where the
    /// last one ended.
    /// </summary>
    private float? lastSlidePos;
    private float lastSlideDelta;
    private double touchTime;
    private Vector2 touchPosition;
    private Vector2 recentMousePos;
    private bool isPressing;
    private bool anyTouchOtherUI;

    /// <summary>A flick is running out; the present press began during one.</summary>
    private bool isSwipeDamping;
    private bool isSwipeDamped;

    private Input Input => Object.Host!.Input;

    private bool WentDown => Input.PointerWentDown(Input.LeftButton) || Input.PointerWentDown(FirstFinger);

    private bool WentUp => Input.PointerWentUp(Input.LeftButton) || Input.PointerWentUp(FirstFinger);

    private bool IsHeld => Input.IsPointerDown(Input.LeftButton) || Input.IsPointerDown(FirstFinger);

    private Vector3 PointerInWorld => cam!.ScreenToWorld(new Vector3(Input.MousePosition, 0));

    private void ReadInput()
    {
        if (!Probe() || anyTouchOtherUI)
            return;
        // With two or more pointers down, presses and drags aren't read.
        if (Input.PointersDown <= 1)
            ReadPointer();
        if (!isPressing)
            ReadWheelAndKeys();
    }

    /// <summary>Looks what lies under the pointer. False over a part of the carousel that is no card.</summary>
    private bool Probe()
    {
        // The test is made at a press, or when a free pointer has moved. While the pointer is held
        // the answer from the press stays, so a drag may leave the carousel and go on.
        if (!WentDown && (IsHeld || isPressing || Input.MousePosition == recentMousePos))
            return true;
        recentMousePos = Input.MousePosition;
        var hit = Input.HitTest(recentMousePos);
        anyTouchOtherUI = hit is not null && hit.GetAbove<HeroScroll>() != this;
        return hit is null || anyTouchOtherUI || hit.Parent == rootTrans;
    }

    private void ReadPointer()
    {
        if (WentDown)
        {
            (touchPosition, touchTime) = (GetRealTouchPos(), Time.RealNow);
            (isBouncing, isSwipeDamped) = (false, isSwipeDamping);
        }
        else if (WentUp)
        {
            Release();
        }
        else if (IsHeld && !isSlideTo)
        {
            Drag();
        }
        else
        {
            isPressing = false;
        }
    }

    private void Drag()
    {
        (isPressing, isBouncing) = (true, false);
        var step = GetSlideDelta() * slideSpeedCorrection.Evaluate(GetSlidePos());
        var held = Time.RealNow - touchTime;
        // Early on, the step is weakened: at 0.1 seconds a step of 0.04 moves the ring by 0.02.
        // The target stays put in that time, so a tap doesn't shift it and a second flick can
        // still add to it. After that the target goes along with the ring, or the ring would be
        // pulled back.
        if (held >= swipeTestSec)
            fixedValue = slideValue += step;
        else
            slideValue += step * held / swipeTestSec;
    }

    private void Release()
    {
        lastSlidePos = null;
        // The target of a running slide is kept; letting go just changes its speed and allows
        // drags again.
        if (isSlideTo)
        {
            isSwipeDamping = isSwipeDamped = isSlideTo = false;
            // A flick needs a short press, a real distance on the screen and a fast last step. The
            // last two differ: one is measured from the press, the other is the latest movement as
            // a share of the view.
            dampingSpeed = maxLerpSpeed;
        }
        else if (Time.RealNow - touchTime < swipeTestSec && IsDPISlideTested(touchPosition, GetRealTouchPos()) && Math.Abs(lastSlideDelta) > swipeTestDelta)
        {
            Flick();
        }
        else
        {
            // A press that caught a running flick settles on the nearest card; an ordinary drag
            // goes on to the next one in its direction.
            fixedValue = isSwipeDamped ? GetFixedPos(slideValue) : GetClampSlidePos(slideValue, lastSlideDirection);
            (dampingSpeed, isSwipeDamped) = (maxLerpSpeed, false);
        }
    }

    /// <summary>Half a view on; a second flick adds to the first and hurries it.</summary>
    private void Flick()
    {
        const float hurry = 0.5f;
        // With five cards shown this is three steps. With four it is two and a half, and
        // GetClampSlidePos carries it on to a full step.
        var jump = (lastSlideDirection > 0 ? 1 : -1) * (ShownCount + 1) * stepValue / 2;
        fixedValue = GetClampSlidePos((isSwipeDamping ? fixedValue : slideValue) + jump, lastSlideDirection);
        // Flicks in a row run at 3, 3.5, 4 and so on, up to 5.
        dampingSpeed = isSwipeDamping ? Math.Min(maxLerpSpeed, dampingSpeed + hurry) : firstSwipeSpeed;
        isSwipeDamping = true;
    }

    /// <summary>A drag that is taken out of the player's hand still ends on a card.</summary>
    private void LetGo()
    {
        if (isPressing)
            fixedValue = GetFixedPos(slideValue);
        (isPressing, lastSlidePos) = (false, null);
    }

    private void ReadWheelAndKeys()
    {
        const float notch = 0.5f;
        // The wheel goes before the keys: when it turns away from the ring, the result is 0 and
        // the keys aren't looked at. Down lowers the target, which brings the next card of the
        // list to the middle.
        var way = Math.Abs(Input.Wheel) >= notch ? (IsPointerOverRing() ? Math.Sign(Input.Wheel) : 0)
            : Input.WentDown(Key.Down) ? -1
            : Input.WentDown(Key.Up) ? 1
            : 0;
        if (way == 0)
            return;
        isBouncing = isSwipeDamping = isSwipeDamped = false;
        fixedValue += way * stepValue;
        lastSlideDirection = way;
    }

    private bool IsPointerOverRing()
    {
        // A flat box around Root; depth is left out.
        var away = Vector3.Abs(PointerInWorld - Root);
        return away.X <= size.X / 2 && away.Y <= size.Y / 2;
    }

    /// <summary>The pointer's way across the view, 0 to 1.</summary>
    private float GetSlidePos()
    {
        // Measured between the places of the first and last card, so it follows the curves. Beyond
        // them the result goes below 0 or above 1.
        var (left, right) = (PositionAt(0).X, PositionAt(1).X);
        return (PointerInWorld.X - left) / (right - left);
    }

    private float GetSlideDelta()
    {
        var now = GetSlidePos();
        var delta = now - (lastSlidePos ?? now);
        lastSlidePos = now;
        // A frame without movement keeps the last delta and direction, so a short halt before
        // letting go doesn't cancel a flick.
        if (delta != 0)
            (lastSlideDelta, lastSlideDirection) = (delta, Math.Sign(delta));
        return delta;
    }

    /// <summary>In centimetres where the screen's density is known, else in pixels.</summary>
    private Vector2 GetRealTouchPos() =>
        Object.Host!.Device.DotsPerInch is > 0 and var density ? Input.MousePosition / density * CentimetresOfInch : Input.MousePosition;

    /// <summary>
    /// The distances are squared: 0.01 means a tenth of a centimetre, and 1 means one pixel.
    /// </summary>
    private bool IsDPISlideTested(Vector2 old, Vector2 current) =>
        Vector2.DistanceSquared(old, current) > (Object.Host!.Device.DotsPerInch > 0 ? 0.01f : 1);

    private void OnCardClick(BaseHandler card)
    {
        if (!TakeTouch())
            return;
        var (index, hero) = (HeroIconData_T)card.parameter!;
        var (distance, count) = (index - currentHeroIndex, heroesTrans.Count);
        // The way round the ring that is shorter is taken. Of ten cards, a click on 9 while 0 is
        // in the middle gives 9, more than 5, and so becomes one step back.
        if (distance == 0)
            _clickCallBack?.Invoke(hero.ID);
        else
            SetSlide(distance > count / 2 ? distance - count : distance < -(count / 2) ? distance + count : distance);
    }

    private void OnCardPress(BaseHandler card)
    {
        // Just the middle card answers a press; the others wait for the click.
        if (TakeTouch() && card == GetCurHeroHandler())
            _pressCallBack?.Invoke(HeroOf(card).ID);
    }

    private bool TakeTouch()
    {
        // A click is refused while the middle is changing, while a flick runs or while the hero is
        // locked. Otherwise it stops the bounce, so even a question by OnCardPress has that
        // effect.
        if (SwipeHero || isSwipeDamping || isLockHero)
            return false;
        isBouncing = anyTouchOtherUI = false;
        return true;
    }
}
