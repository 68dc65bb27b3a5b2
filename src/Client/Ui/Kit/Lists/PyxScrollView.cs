using System.Globalization;
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>
/// A list or grid of any length with a few cells: as the player scrolls, cells that leave the window come back at the
/// other end and are filled anew. A line lies across the scroll direction; lines are numbered from the start.
/// </summary>
public sealed partial class PyxScrollView : ScrollView
{
    /// <summary>Fills a cell with an entry; -1 when the cell has just been made.</summary>
    public delegate void OnItemUpdate(SceneObject cell, int index);

    public delegate void OnItemUpdate<in T>(T cell, int index);

    private const float KeepInsideStrength = 13;

    /// <summary>Goes round and round.</summary>
    public bool looping;

    /// <summary>Covers the whole content; never a cell.</summary>
    public Widget? backgroundWidget;

    /// <summary>What cells are copied from. Without one the view's own children are the cells.</summary>
    public SceneObject? templateObject;

    /// <summary>Most cells of a line; 0 for as many as fit.</summary>
    public int maxPerLine;

    public float cellWidth = 200;
    public float cellHeight = 200;
    public float paddingLeft;
    public float paddingTop;

    private SceneObject?[] mObjs = [];
    private int mCols;
    private int mRows;
    private int mItemCount = -1;
    private int mTotalRows;
    private int mCurrentRow;
    private int mLoopCount;
    private int mLoopIndex;
    private float mOffsetLeft;
    private float mOffsetTop;
    private OnItemUpdate onItemUpdate = defaultUpdater;

    /// <summary>Rebuilds the cells and forgets the content. Every new cell is handed over with the index -1.</summary>
    public void Reposition(OnItemUpdate? updater)
    {
        updater ??= defaultUpdater;
        mCurveRadius = 0;
        mRows = 0;
        mItemCount = -1;
        if (cellWidth <= 0 || cellHeight <= 0)
            return;
        if (templateObject is null)
            TakeChildren(updater);
        if (Panel.Clipping == Clipping.None)
            return;

        var window = Panel.ClipRegion;
        var softness = Panel.Clipping == Clipping.Soft ? Panel.ClipSoftness : Vector2.Zero;
        if (movement == Movement.Vertical)
            SetLines(window.W, cellHeight, window.Z - 2 * softness.X, cellWidth);
        else if (movement == Movement.Horizontal)
            SetLines(window.Z, cellWidth, window.W - 2 * softness.Y, cellHeight);
        else
            return;

        SetCurve(window);
        SetSnapping();
        if (templateObject is null && mCols * mRows < mObjs.Length)
            mRows = (mObjs.Length + mCols - 1) / mCols;
        ResizePool(mCols * mRows, updater);
    }

    public void Reposition<T>(OnItemUpdate<T?>? setter) where T : class => Reposition(Typed(setter));

    /// <summary>Shows this many entries.</summary>
    /// <param name="keepPostiton">Stays at the same place, as far as the new content reaches.</param>
    public void SetContent(int count, OnItemUpdate? setter, bool keepPostiton)
    {
        mItemCount = -1;
        if (mRows < 1)
            return;
        onItemUpdate = setter ?? defaultUpdater;
        SetStrip(Math.Max(count, 0));
        SetBounds();
        StopSpring();
        if (keepPostiton && mLoopCount == 0)
            KeepPosition();
        else
            GoToStart();
        UpdateContentWithRange(mCurrentRow, mCurrentRow + mRows);
        UpdatePositionWithCurve();
        base.UpdateScrollbars(false);
        if (alignThreshold != 0)
            OnContentAligned();
        PlaceBackground();
    }

    public void SetContent<T>(int count, OnItemUpdate<T?>? setter, bool keepPostiton) where T : class =>
        SetContent(count, Typed(setter), keepPostiton);

    /// <summary>Hands over every cell that shows an entry; nothing moves.</summary>
    public void UpdateContent(OnItemUpdate? updater)
    {
        if (mItemCount < 0 || mRows < 1)
            return;
        updater ??= onItemUpdate;
        var index = mCols * mCurrentRow;
        var slot = index % mObjs.Length;
        var count = mCols * mRows;
        if (mLoopCount > 0)
            index = (index + mLoopIndex) % mLoopCount;
        else
            count = Math.Min(count, mItemCount - index);
        for (; count > 0; count--)
        {
            if (mObjs[slot].OrNull() is { } cell)
                updater(cell, index);
            index = mLoopCount > 0 ? (index + 1) % mLoopCount : index + 1;
            slot = (slot + 1) % mObjs.Length;
        }
    }

    public void UpdateContent<T>(OnItemUpdate<T?>? setter) where T : class => UpdateContent(Typed(setter));

    /// <summary>How many cells there are, shown or not.</summary>
    public int GetActualTransformCount() => mObjs.Length;

    public SceneObject? GetActualTransform(int idx) => (uint)idx < (uint)mObjs.Length ? mObjs[idx] : null;

    public override bool ShouldMove
    {
        get
        {
            if (mItemCount >= 0)
                AreBoundsComputed = true;
            return base.ShouldMove;
        }
    }

    public override void UpdateScrollbars(bool recalculateBounds = true)
    {
        base.UpdateScrollbars(false);
        OnContentChanged();
    }

    public override void SetDragAmount(float x, float y, bool updateScrollbars)
    {
        base.SetDragAmount(x, y, updateScrollbars);
        if (!updateScrollbars)
            OnContentChanged();
    }

    private static void defaultUpdater(SceneObject cell, int index)
    {
    }

    private static OnItemUpdate? Typed<T>(OnItemUpdate<T?>? setter) where T : class =>
        setter is null ? null : (cell, index) => setter(cell.Get<T>(), index);

    private void SetLines(float along, float pitchAlong, float across, float pitchAcross)
    {
        mRows = (int)MathF.Ceiling(along / pitchAlong) + 1;
        mCols = Math.Max(1, (int)MathF.Floor(across / pitchAcross));
        if (maxPerLine > 0)
            mCols = Math.Min(mCols, maxPerLine);
    }

    private void TakeChildren(OnItemUpdate updater)
    {
        mObjs = [.. Object.Children
            .Where(child => child.Active && child != backgroundWidget?.Object && !child.Name.StartsWith('_'))
            .OrderBy(static child => child.Name, StringComparer.Create(CultureInfo.InvariantCulture, false))];
        mItemCount = mObjs.Length;
        for (var i = 0; i < mObjs.Length; i++)
            updater(mObjs[i]!, i);
    }

    private void ResizePool(int size, OnItemUpdate updater)
    {
        for (var i = size; i < mObjs.Length; i++)
            mObjs[i]?.Destroy();
        if (size <= mObjs.Length)
        {
            Array.Resize(ref mObjs, size);
            return;
        }

        Array.Resize(ref mObjs, size);
        if (templateObject is not null)
            templateObject.Active = false;
        var model = templateObject ?? (mObjs[0] ??= MakeFirstCell(updater));
        for (var i = 0; i < size; i++)
        {
            if (!mObjs[i].IsAlive())
                mObjs[i] = Copy(model, i, updater);
        }
    }

    private SceneObject MakeFirstCell(OnItemUpdate updater)
    {
        var cell = new SceneObject("svi00", Object) { LocalScale = Vector3.Zero, Layer = Object.Layer, Active = false };
        updater(cell, -1);
        return cell;
    }

    private static SceneObject Copy(SceneObject model, int number, OnItemUpdate updater)
    {
        var cell = model.Copy(model.Parent);
        cell.Name = $"svi{number:00}";
        cell.Active = false;
        updater(cell, -1);
        return cell;
    }

    private void OnContentChanged()
    {
        if (mItemCount < 0 || mRows < 1)
        {
            if (templateObject is null && mItemCount < 0)
            {
                Reposition(null);
                SetContent(mItemCount, null, false);
            }
            return;
        }
        FollowWindow();
        UpdatePositionWithCurve();
    }
}
