using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Shows which part of a list is on the screen: 0 is its start, at the left or the top. Its foreground is the part's size.</summary>
public sealed class ScrollBar : Slider
{
    private const int SmallestBar = 24;

    [Saved] private float size = 1;

    private float grip;

    /// <summary>The visible share of the list, 0..1.</summary>
    public float Size
    {
        get => size;
        set
        {
            size = Math.Clamp(value, 0, 1);
            ShowValue();
        }
    }

    /// <summary>Takes over where a list stands, without telling the list so.</summary>
    internal void Show(float value, float visible)
    {
        if (size != visible)
            Size = visible;
        Take(value);
    }

    protected override void ShowValue()
    {
        if (Object?.Host is null || Foreground is not { } bar)
            return;
        var track = Track;
        var length = vertical ? track.W - track.Y : track.Z - track.X;
        var visible = Math.Clamp(length * size, Math.Min(SmallestBar, length), length);
        bar.SetSize(vertical ? bar.Width : (int)visible, vertical ? (int)visible : bar.Height);
        var middle = visible / 2 + (length - visible) * Value;
        var box = bar.LocalBox;
        var place = bar.Object.LocalPosition;
        // A value of 0 is at the top of an upright bar.
        if (vertical)
            place.Y = track.W - middle - (box.Y + box.W) / 2;
        else
            place.X = track.X + middle - (box.X + box.Z) / 2;
        bar.Object.LocalPosition = place;
    }

    protected override void Follow(Vector3 world, bool isPress)
    {
        if (Foreground is not { } bar)
            return;
        var track = Track;
        var point = Object.ToLocalPoint(world);
        var at = vertical ? track.W - point.Y : point.X - track.X;
        var length = vertical ? track.W - track.Y : track.Z - track.X;
        var visible = vertical ? bar.Height : bar.Width;
        var start = (length - visible) * Value;
        if (isPress)
            grip = at >= start && at <= start + visible ? at - start : visible / 2f;
        if (length > visible)
            Value = (at - grip) / (length - visible);
    }
}
