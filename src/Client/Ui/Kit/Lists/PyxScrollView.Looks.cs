using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Lines on a circle, and lines that snap into place.</summary>
public sealed partial class PyxScrollView
{
    /// <summary>Bends the lines onto a circle; 0 leaves them straight.</summary>
    public float curvePeak;

    /// <summary>Shifts the circle's centre along the scroll direction, as a fraction.</summary>
    public float curveOffset;

    /// <summary>How much a line grows with its distance from the centre.</summary>
    public float curveScale;

    /// <summary>The part of a line that a short drag must pass to move on to the next one; 0 switches snapping off.</summary>
    public float alignThreshold;

    public float alignStrength = 8;

    /// <summary>Hears which line the view has snapped to.</summary>
    [NotSaved] public OnItemUpdate? onItemAligned;

    private float mCurveRadius;
    private float mCurveOffset;
    private int mLastDraggedRow;

    private void SetCurve(Vector4 window)
    {
        if (curvePeak == 0)
            return;
        var quarter = (IsVertical ? window.W + cellHeight : window.Z + cellWidth) / 4;
        mCurveRadius = quarter * curvePeak + quarter / curvePeak;
        mCurveOffset = Math.Min(MathF.Abs(mCurveRadius) - 2 * quarter, 2 * quarter) * curveOffset;
    }

    private void UpdatePositionWithCurve()
    {
        if (mCurveRadius == 0)
            return;
        var (region, offset) = (Panel.ClipRegion, Panel.ClipOffset);
        var center = IsVertical ? region.Y + offset.Y : region.X + offset.X;
        var range = (IsVertical ? region.W + cellHeight : region.Z + cellWidth) / 2;
        for (var line = 0; line + mCols <= mObjs.Length; line += mCols)
        {
            if (mObjs[line] is not { Active: true } first)
                continue;
            var along = IsVertical ? first.LocalPosition.Y : first.LocalPosition.X;
            var distance = along - center - mCurveOffset;
            if (MathF.Abs(along - center) <= range && distance * distance <= mCurveRadius * mCurveRadius)
                BendLine(line, along, distance);
        }
    }

    private void BendLine(int line, float along, float distance)
    {
        var height = MathF.Sqrt(mCurveRadius * mCurveRadius - distance * distance);
        var across = (IsVertical ? mOffsetLeft : mOffsetTop) + mCurveRadius + (mCurveRadius >= 0 ? -height : height);
        var scale = MathF.Abs(distance) * curveScale / MathF.Abs(mCurveRadius) + 1;
        for (var i = line; i < line + mCols && mObjs[i] is { Active: true } cell; i++)
        {
            cell.LocalPosition = IsVertical ? new Vector3(across, along, 0) : new Vector3(along, across, 0);
            cell.LocalScale = new Vector3(scale, scale, 1);
            across += IsVertical ? cellWidth : -cellHeight;
        }
    }

    private void SetSnapping()
    {
        Action? snap = alignThreshold == 0 ? null : OnContentDragged;
        onDragFinished = snap;
        if (horizontalScrollBar is not null)
            horizontalScrollBar.onDragFinished = snap;
        if (verticalScrollBar is not null)
            verticalScrollBar.onDragFinished = snap;
    }

    /// <summary>A drag has ended: the view goes on to the line that it would come to rest at.</summary>
    private void OnContentDragged()
    {
        if (mItemCount < 0)
            return;
        var (offset, place) = (Panel.ClipOffset, Object.LocalPosition);
        var exact = IsVertical ? (Travel(Momentum.Y) - offset.Y) / cellHeight : (offset.X - Travel(Momentum.X)) / cellWidth;
        var line = NearestLine(exact);
        mLastDraggedRow = line;
        Momentum = Vector2.Zero;
        var target = IsVertical
            ? place with { Y = place.Y + offset.Y + line * cellHeight }
            : place with { X = place.X + offset.X - line * cellWidth };
        SpringTo(target, alignStrength, OnContentAligned);
    }

    private int NearestLine(float exact)
    {
        var line = (int)MathF.Round(exact);
        if (line == mLastDraggedRow && alignThreshold > 0)
        {
            if (line - exact > alignThreshold)
                line--;
            else if (line - exact < -alignThreshold)
                line++;
        }
        if (mLoopCount > 0)
            return line;
        var region = Panel.ClipRegion;
        var last = mTotalRows - (int)((IsVertical ? region.W : region.Z) / LinePitch);
        return Math.Clamp(line, 0, Math.Max(0, last));
    }

    /// <summary>How far a momentum carries, in the view's own units.</summary>
    private float Travel(float momentum)
    {
        var scale = IsVertical ? Object.WorldScale.Y : Object.WorldScale.X;
        return scale == 0 ? 0 : momentumAmount * TravelFactor * momentum / scale;
    }

    private void OnContentAligned()
    {
        if (onItemAligned is null)
            return;
        var index = mCols * mLastDraggedRow;
        if (mObjs[index % mObjs.Length] is not { } cell)
            return;
        onItemAligned(cell, mLoopCount > 0 ? (index + mLoopIndex) % mLoopCount : index);
    }
}
