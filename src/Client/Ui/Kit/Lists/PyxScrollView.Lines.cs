using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

public sealed partial class PyxScrollView
{
    private bool IsVertical => movement == Movement.Vertical;

    /// <summary>Way from one line to the next.</summary>
    private float LinePitch => IsVertical ? cellHeight : cellWidth;

    /// <summary>Softness of the window's edges, as far as it counts for which lines show.</summary>
    private Vector2 Softness => Panel.Clipping == Clipping.Soft ? Panel.ClipSoftness : Vector2.Zero;

    private Vector2 Padding => Panel.PadBySoftness ? Softness : Vector2.Zero;

    // An endless list is a strip of three pools: the window stays in the middle one, and the numbering moves.
    private void SetStrip(int count)
    {
        mLoopCount = looping ? count : 0;
        if (mLoopCount > 0)
        {
            mCurrentRow = mRows - 1;
            mLastDraggedRow = mRows;
            mItemCount = 3 * mRows * mCols;
            mLoopIndex = Modulo(count - mRows * mCols, count);
        }
        else
        {
            mCurrentRow = 0;
            mLastDraggedRow = 0;
            mItemCount = count;
        }
        mTotalRows = (mItemCount + mCols - 1) / mCols;
    }

    private void SetBounds()
    {
        var region = Panel.ClipRegion;
        var (cx, cy) = (region.X, region.Y);
        var (w, h) = (region.Z - 2 * Padding.X, region.W - 2 * Padding.Y);
        if (IsVertical)
        {
            mOffsetTop = cy + (h - cellHeight) / 2 - paddingTop;
            mOffsetLeft = cx - cellWidth * (mCols - 1) / 2 + paddingLeft;
            var height = Math.Max(h, cellHeight * mTotalRows);
            Bounds = Box(cx, cy - (height - h) / 2, region.Z, height);
        }
        else
        {
            mOffsetLeft = cx - (w - cellWidth) / 2 + paddingLeft;
            mOffsetTop = cy + cellHeight * (mCols - 1) / 2 - paddingTop;
            var width = Math.Max(w, cellWidth * mTotalRows);
            Bounds = Box(cx + (width - w) / 2, cy, width, region.W);
        }
    }

    private void KeepPosition()
    {
        var (region, offset, place) = (Panel.ClipRegion, Panel.ClipOffset, Object.LocalPosition);
        var target = place;
        int first;
        if (IsVertical)
        {
            var pastEnd = Bounds.W - Bounds.Y + offset.Y - (region.W - 2 * Padding.Y);
            target.Y += offset.Y > 0 ? offset.Y : Math.Min(0, pastEnd);
            first = (int)MathF.Floor(-(offset.Y + Padding.Y) / cellHeight);
        }
        else
        {
            var pastEnd = region.Z - 2 * Padding.X + offset.X - (Bounds.Z - Bounds.X);
            target.X += offset.X < 0 ? offset.X : Math.Max(0, pastEnd);
            first = (int)MathF.Floor((offset.X - Padding.X) / cellWidth);
        }
        mCurrentRow = Math.Max(0, Math.Min(first, mTotalRows - mRows));
        if (target != place)
            SpringTo(target, KeepInsideStrength);
    }

    private void GoToStart()
    {
        var start = mLoopCount == 0 ? Vector2.Zero : IsVertical ? new Vector2(0, -cellHeight * mRows) : new Vector2(cellWidth * mRows, 0);
        Object.LocalPosition += new Vector3(Panel.ClipOffset - start, 0);
        Panel.ClipOffset = start;
    }

    /// <summary>Fills lines, from the first to the one before the last. A line always uses the same cells.</summary>
    private void UpdateContentWithRange(int startIdx, int endIdx)
    {
        if (endIdx <= startIdx)
            return;
        var entry = startIdx * mCols;
        var slot = entry % mObjs.Length;
        var limit = mLoopCount > 0 ? mLoopCount : mItemCount;
        if (mLoopCount > 0)
            entry = (entry + mLoopIndex) % mLoopCount;
        for (var line = startIdx; line < endIdx; line++)
        {
            for (var column = 0; column < mCols; column++)
            {
                if (mObjs[slot].OrNull() is { } cell)
                    Fill(cell, PlaceOf(line, column), entry < limit ? entry : -1);
                entry = mLoopCount > 0 && entry + 1 >= mLoopCount ? 0 : entry + 1;
                slot = (slot + 1) % mObjs.Length;
            }
        }
    }

    private void Fill(SceneObject cell, Vector3 place, int entry)
    {
        cell.Active = entry >= 0;
        if (entry < 0)
            return;
        cell.LocalPosition = place;
        try
        {
            onItemUpdate(cell, entry);
        }
        catch (Exception exception)
        {
            // Half filled it would show something of its old entry. The others are all right.
            cell.Active = false;
            Log.Exception(exception);
        }
    }

    private Vector3 PlaceOf(int line, int column) => IsVertical
        ? new Vector3(mOffsetLeft + column * cellWidth, mOffsetTop - line * cellHeight, 0)
        : new Vector3(mOffsetLeft + line * cellWidth, mOffsetTop - column * cellHeight, 0);

    /// <summary>Fills the lines that have come into the window.</summary>
    private void FollowWindow()
    {
        var (region, offset) = (Panel.ClipRegion, Panel.ClipOffset);
        var first = IsVertical ? -(offset.Y + Softness.Y) / cellHeight : (offset.X - Softness.X) / cellWidth;
        var size = (IsVertical ? region.W : region.Z) / LinePitch;
        var from = (int)MathF.Floor(first);
        var to = (int)MathF.Ceiling(first + size);
        if (mLoopCount > 0)
        {
            while (from < 1)
                (from, to) = (from + mRows, to + ShiftStrip(forward: false));
            while (to >= mTotalRows)
                (from, to) = (from - mRows, to + ShiftStrip(forward: true));
        }
        else
        {
            (from, to) = (Math.Max(from, 0), Math.Min(to, mTotalRows));
        }

        var held = mCurrentRow;
        if (from < held)
        {
            mCurrentRow = Math.Max(to - mRows, 0);
            UpdateContentWithRange(mCurrentRow, Math.Min(held, mCurrentRow + mRows));
        }
        else if (held + mRows < Math.Min(to, mTotalRows))
        {
            mCurrentRow = Math.Min(from, mTotalRows - mRows);
            UpdateContentWithRange(Math.Max(mCurrentRow, held + mRows), Math.Min(from + mRows, mTotalRows));
        }
    }

    /// <summary>Moves the strip under the window by a pool; nothing seems to move. Gives the lines by which numbers change.</summary>
    private int ShiftStrip(bool forward)
    {
        var lines = forward ? -mRows : mRows;
        mCurrentRow += lines;
        mLastDraggedRow += lines;
        mLoopIndex = Modulo(mLoopIndex - lines * mCols, mLoopCount);
        var way = IsVertical ? new Vector2(0, -lines * cellHeight) : new Vector2(lines * cellWidth, 0);
        foreach (var cell in mObjs)
        {
            if (cell.IsAlive())
                cell.LocalPosition += new Vector3(way, 0);
        }
        Panel.ClipOffset += way;
        Object.LocalPosition -= new Vector3(way, 0);
        if (IsSpringing)
            SpringTarget -= new Vector3(way, 0);
        return lines;
    }

    private void PlaceBackground()
    {
        if (backgroundWidget is null)
            return;
        var (width, height) = ((int)(Bounds.Z - Bounds.X), (int)(Bounds.W - Bounds.Y));
        backgroundWidget.Object.Active = width >= 1 && height >= 1;
        if (!backgroundWidget.Object.Active)
            return;
        backgroundWidget.Object.LocalPosition = new Vector3((Bounds.X + Bounds.Z) / 2, (Bounds.Y + Bounds.W) / 2, 0);
        backgroundWidget.SetSize(width, height);
    }

    private static Vector4 Box(float cx, float cy, float width, float height) =>
        new(cx - width / 2, cy - height / 2, cx + width / 2, cy + height / 2);

    private static int Modulo(int value, int by) => (value % by + by) % by;
}
