using System.Numerics;

namespace Runemarch.Engine;

/// <summary>
/// Puts its active children into cells, in the order of the hierarchy, the first at its own place.
/// Switched off and on again it does so once more in the same frame.
/// </summary>
public sealed class Grid : Component
{
    public enum Arrangement
    {
        /// <summary>Line by line, each to the right.</summary>
        Across,
        /// <summary>Column by column, each downward.</summary>
        Down,
    }

    public Arrangement arrangement;
    public float cellWidth = 200;
    public float cellHeight = 200;

    /// <summary>Cells a line, 0 for one endless line.</summary>
    public int maxPerLine;

    /// <summary>Lines stand centred on the grid's place.</summary>
    public bool centered;

    public Action? onReposition;

    private bool isPending = true;

    /// <summary>Places the children now.</summary>
    public void Reposition()
    {
        isPending = false;
        var count = CountActive();
        var perLine = maxPerLine > 0 ? maxPerLine : Math.Max(1, count);
        var at = 0;
        foreach (var child in Object.Children)
        {
            if (!child.Active)
                continue;
            var line = at / perLine;
            float place = at % perLine;
            if (centered)
                place -= (Math.Min(perLine, count - line * perLine) - 1) / 2f;
            var cell = arrangement == Arrangement.Across ? new Vector2(place, line) : new Vector2(line, place);
            child.LocalPosition = new Vector3(cell.X * cellWidth, -cell.Y * cellHeight, child.LocalPosition.Z);
            at++;
        }
        onReposition?.Invoke();
    }

    protected internal override void OnEnabled() => isPending = true;

    protected internal override void OnLayout()
    {
        if (isPending)
            Reposition();
    }

    private int CountActive()
    {
        var count = 0;
        foreach (var child in Object.Children)
        {
            if (child.Active)
                count++;
        }
        return count;
    }
}
