using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>
/// Turns pages in one place: the content follows the finger, slides out, is drawn anew by the screen for the next page and slides in
/// from the other side.
/// </summary>
public sealed class UIPageView : Component
{
    public enum Movement
    {
        Horizontal = 0,
        Vertical = 1,
    }

    public enum MovementDirection
    {
        None = 0,
        // Back to rest
        LeftIn = 1,
        RightIn = 2,
        // Out towards the next page, and towards the previous one
        LeftOut = 3,
        RightOut = 4,
    }

    public delegate void OnPageChanged(int index);

    private const float AtRest = 0.1f;
    private const float Arrived = 1;
    private const float BeyondEnd = 1.5f;

    public Movement movement;

    /// <summary>Part of the window that a swipe must cover to turn the page.</summary>
    public float nextPageThreshold = 0.5f;

    /// <summary>Beyond the last page the content follows at half speed, instead of not at all.</summary>
    public bool iOSDragEmulation = true;

    /// <summary>How much a fast swipe counts.</summary>
    public float momentumAmount = 35;

    public float dampenStrength = 9;

    public OnPageChanged? onPageChanged;

    private UiPanel? mPanel;
    private Vector3 planeNormal;
    private Vector3 mLastPos;
    private bool mPressed;
    private float mThreshold;
    private float mRange;
    private MovementDirection mDirection;
    private float mMomentum;
    private int mPage;
    private int mMaxPage;

    public bool Pressed => mPressed;

    public float Momentum => mMomentum;

    public MovementDirection Direction => mDirection;

    private bool IsVertical => movement == Movement.Vertical;

    /// <summary>How far the content is away along the movement, positive towards the next page.</summary>
    private float Way
    {
        get => IsVertical ? -mPanel!.ClipOffset.Y : mPanel!.ClipOffset.X;
        set
        {
            var move = IsVertical ? new Vector2(0, Way - value) : new Vector2(value - Way, 0);
            mPanel!.ClipOffset += move;
            Object.LocalPosition -= new Vector3(move, 0);
        }
    }

    /// <param name="maxIndex">The last page.</param>
    /// <param name="index">The page to show; negative for the one that is shown.</param>
    public void SetPage(int maxIndex, int index)
    {
        mMaxPage = Math.Max(maxIndex, 0);
        mPage = Math.Min(index >= 0 ? index : mPage, mMaxPage);
        GrabOrRelease(false);
        mDirection = mDirection switch
        {
            MovementDirection.RightOut => MovementDirection.RightIn,
            MovementDirection.LeftOut => MovementDirection.LeftIn,
            _ => mDirection,
        };
        onPageChanged?.Invoke(mPage);
    }

    /// <param name="index">A page further on; negative for the next one.</param>
    public void GoNextPage(int index)
    {
        var target = index < 0 ? mPage + 1 : index;
        if (target != mPage && target <= mMaxPage)
            SlideOut(target - 1, MovementDirection.LeftOut);
    }

    public void GoPrevPage(int index)
    {
        var target = index < 0 ? mPage - 1 : index;
        if (target != mPage && target >= 0)
            SlideOut(target + 1, MovementDirection.RightOut);
    }

    /// <summary>The finger went down on something in the view, or up. With a game controller no pages are turned by hand.</summary>
    public void Press(bool pressed)
    {
        if (!Object.Host!.Input.UsesController)
            GrabOrRelease(pressed);
    }

    /// <summary>Follows the finger.</summary>
    public void Drag()
    {
        var input = Object.Host!.Input;
        if (input.UsesController || !mPressed || mPanel is null)
            return;
        input.CurrentTouch.ClickRule = ClickRule.NotMoved;
        if (PointUnder(input) is not { } point)
            return;
        var way = Object.ToLocalVector(point - mLastPos);
        mLastPos = point;
        // Content that goes left or up uncovers the next page.
        var wanted = IsVertical ? way.Y : -way.X;
        var moved = Hold(Way, wanted, out var isHeld);
        Way += moved;
        mMomentum = float.Lerp(mMomentum, mMomentum + (IsVertical ? moved : -moved) * momentumAmount * 0.01f, 0.67f);
        mPanel.Alpha = isHeld ? 1 : AlphaAt(Way);
    }

    public void ResetPosition()
    {
        if (mPanel is null)
            return;
        var place = Object.LocalPosition + new Vector3(mPanel.ClipOffset, 0);
        Object.LocalPosition = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), place.Z);
        mPanel.ClipOffset = Vector2.Zero;
        mPanel.Alpha = 1;
    }

    protected override void OnCreated()
    {
        mPanel = Get<UiPanel>();
        if (mPanel is { Clips: false })
            mPanel.Clipping = Clipping.Soft;
    }

    protected override void OnLateFrame()
    {
        if (mPanel is null)
            return;
        var dt = (float)Time.RealDelta;
        if (mPressed)
            mMomentum = Spring.Damp(mMomentum, dampenStrength, dt);
        else if (mDirection != MovementDirection.None)
            Slide(dt);
    }

    private void GrabOrRelease(bool pressed)
    {
        mPressed = false;
        if (IsActiveAndEnabled && mPanel is not null && mDirection is MovementDirection.None or MovementDirection.LeftIn or MovementDirection.RightIn)
        {
            if (pressed)
                Grab();
            else
                Release();
        }
        mMomentum = 0;
    }

    private void Grab()
    {
        mPressed = true;
        mDirection = MovementDirection.None;
        mLastPos = Object.Host!.Input.LastWorldPosition;
        planeNormal = -Object.Forward;
        mRange = IsVertical ? mPanel!.ClipRegion.W : mPanel!.ClipRegion.Z;
        mThreshold = mRange * nextPageThreshold;
    }

    private void Release()
    {
        var way = IsVertical ? Way : Way - 0.5f * mMomentum * momentumAmount;
        if (MathF.Abs(way) <= AtRest)
        {
            mDirection = MovementDirection.None;
            ResetPosition();
        }
        else if (way > 0)
        {
            mDirection = mPage < mMaxPage && way >= mThreshold ? MovementDirection.LeftOut : MovementDirection.LeftIn;
        }
        else
        {
            mDirection = mPage >= 1 && -way >= mThreshold ? MovementDirection.RightOut : MovementDirection.RightIn;
        }
    }

    private void SlideOut(int from, MovementDirection direction)
    {
        GrabOrRelease(true);
        if (!mPressed)
            return;
        (mPage, mPressed, mDirection) = (from, false, direction);
    }

    private void Slide(float dt)
    {
        var goal = mDirection switch
        {
            MovementDirection.LeftOut => mRange,
            MovementDirection.RightOut => -mRange,
            _ => 0,
        };
        var way = Spring.Interpolate(Way, BeyondEnd * goal, dampenStrength, dt);
        if (goal != 0 && MathF.Abs(way) >= mRange)
        {
            TurnPage(goal);
            return;
        }
        if (goal == 0 && MathF.Abs(way) < Arrived)
        {
            mDirection = MovementDirection.None;
            ResetPosition();
            return;
        }
        Way = way;
        mPanel!.Alpha = AlphaAt(way);
    }

    /// <summary>The content jumps to the other side with the new page on it.</summary>
    private void TurnPage(float goal)
    {
        var isNext = goal > 0;
        Way = -goal;
        mDirection = isNext ? MovementDirection.RightIn : MovementDirection.LeftIn;
        mPage += isNext ? 1 : -1;
        mPanel!.Alpha = 1;
        onPageChanged?.Invoke(mPage);
    }

    /// <summary>What is left of a move that leads to where no page is.</summary>
    private float Hold(float at, float move, out bool isHeld)
    {
        var lowest = mPage == 0 ? 0 : float.NegativeInfinity;
        var highest = mPage >= mMaxPage ? 0 : float.PositiveInfinity;
        isHeld = true;
        if (lowest == highest)
            return iOSDragEmulation ? move / 2 : 0;
        var beyond = at - Math.Clamp(at, lowest, highest);
        if (beyond != 0 && iOSDragEmulation)
        {
            // Slow until it is home, then at the finger's speed.
            isHeld = move * beyond >= 0 || MathF.Abs(move) <= 2 * MathF.Abs(beyond);
            return isHeld ? move / 2 : move + beyond;
        }
        var over = at + move - Math.Clamp(at + move, lowest, highest);
        isHeld = over != 0;
        return move - over * (iOSDragEmulation ? 0.5f : 1);
    }

    private float AlphaAt(float way)
    {
        var near = Math.Clamp((mRange - MathF.Abs(way)) / (mRange - mThreshold), 0, 1);
        return near * near;
    }

    private Vector3? PointUnder(Input input)
    {
        if (input.CurrentCamera is not { } camera)
            return null;
        var ray = camera.RayThrough(input.CurrentTouch.Position);
        var slope = Vector3.Dot(ray.Direction, planeNormal);
        return MathF.Abs(slope) < 1e-6f ? null : ray.At(Vector3.Dot(mLastPos - ray.Origin, planeNormal) / slope);
    }
}
