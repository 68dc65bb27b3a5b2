/*
 * Stacks rows of differing height from the top down inside a scroll view. SetContent copies the
 * template until there are enough rows, fills them and switches surplus ones off, keeping them for
 * longer content later. In each late frame RepositionUpdate checks whether the list has moved or a
 * row is dirty; if so, it lays out the active rows and then lets the rows advance their own
 * animation, which may call back into ScrollTo.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A list in a scroll view whose rows differ in height and may change it. Every entry has a row of its own.</summary>
public sealed class UIVariableHeightItemList : Component
{
    public delegate void OnItemUpdate<in T>(T item, int index);

    private readonly List<IVariableHeightItem> items = [];
    private ScrollView? scrollView;
    private float maxSize = 1;
    private Vector3 recentPos;

    /// <summary>The player drags the list, so it doesn't move by itself.</summary>
    public bool StopScrollingTo { get; set; }

    private ScrollView View => scrollView.OrNull() ?? (scrollView = Object.GetOrAdd<ScrollView>());

    private float WindowHeight => View.Panel.ClipRegion.W;

    /// <summary>Shows this many rows, copies of the template where there are too few. A row that fails stays as it was.</summary>
    public void SetContent<T>(IVariableHeightItem itemTemplate, int count, OnItemUpdate<T> setter) where T : class
    {
        while (items.Count < count)
        {
            var copy = itemTemplate.Object.Copy(Object);
            copy.Active = true;
            items.Add(copy.Get<IVariableHeightItem>()!);
        }
        for (var i = 0; i < items.Count; i++)
            Fill(items[i], i, count, setter);
        View.ResetPosition();
        Reposition();
    }

    public void Reposition()
    {
        RepositionUpdate(true);
        View.RestrictWithinBounds(true);
    }

    /// <summary>Brings a row into the window.</summary>
    public void ScrollTo(IVariableHeightItem target)
    {
        // Content that fits needs no scrolling, and the division below needs a positive
        // difference.
        if (maxSize <= WindowHeight)
            return;
        // A row whose bottom is in sight is cut off above, so its own offset is the goal;
        // otherwise its bottom is brought to the window's lower edge. A row at -600 with height
        // 404 in a window of 500 gives 600 + 404 - 500 = 504, and with a maxSize of 1500 a drag
        // amount of 0.504.
        var way = MathF.Abs(target.Object.LocalPosition.Y) + (IsBottomVisible(target) ? View.Panel.ClipSoftness.Y : target.Height - WindowHeight);
        View.SetDragAmount(0, way / (maxSize - WindowHeight), false);
    }

    public bool IsVisible(IVariableHeightItem target) =>
        target.Widget.WorldCorners is [var bottomLeft, var topLeft, var topRight, var bottomRight]
        && View.Panel.IsVisible((topLeft + topRight) / 2) && View.Panel.IsVisible((bottomLeft + bottomRight) / 2);

    public bool IsBottomVisible(IVariableHeightItem target) =>
        target.Widget.WorldCorners is [var left, _, _, var right] && View.Panel.IsVisible((left + right) / 2);

    public void SetDragAmount(float x, float y, bool updateScrollbars) => View.SetDragAmount(x, y, updateScrollbars);

    public void ForEach(Action<IVariableHeightItem> action) => items.ForEach(action);

    public bool Contains(IVariableHeightItem item) => items.Contains(item);

    protected override void OnCreated()
    {
        View.onDragStarted += () => StopScrollingTo = true;
        View.onDragFinished += () => StopScrollingTo = false;
    }

    protected override void OnStart()
    {
        RepositionUpdate(true);
        View.UpdatePosition();
    }

    protected override void OnLateFrame() => RepositionUpdate(false);

    private static void Fill<T>(IVariableHeightItem item, int index, int count, OnItemUpdate<T> setter) where T : class
    {
        if (index >= count)
        {
            item.SetActive(false);
            return;
        }
        if (item as T is not { } row)
            return;
        try
        {
            // The setter comes first, so a row whose setter throws keeps its former active state,
            // and the rows after it are still filled.
            setter(row, index);
            item.SetActive(true);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void RepositionUpdate(bool forceReposition)
    {
        // A drag holds back layout and row animations alike; dirty rows go on once it ends. A
        // forced call skips these checks.
        if (!forceReposition && (View is { IsPressed: true, IsDragging: true } || (Object.LocalPosition == recentPos && !IsAnyDirty())))
            return;
        var sum = 0f;
        foreach (var item in items)
        {
            if (!item.IsActive)
                continue;
            // Pivot 1 is the row's top and 0 its bottom. Two rows of height 204 with pivot 0.5
            // land at -102 and -306, and sum ends at -408.
            sum -= (1 - item.Pivot) * item.Height;
            item.Object.LocalPosition = item.Object.LocalPosition with { Y = sum };
            sum -= item.Pivot * item.Height;
        }
        if (maxSize != -sum)
        {
            maxSize = -sum;
            View.UpdateScrollbars();
        }
        // Noted before the rows update, so a scroll that they start counts as a move and brings
        // another layout in the next frame.
        recentPos = Object.LocalPosition;
        foreach (var item in items)
            item.OnLateUpdate();
    }

    private bool IsAnyDirty()
    {
        foreach (var item in items)
        {
            if (item.IsDirty)
                return true;
        }
        return false;
    }
}
