using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Shows a value in 0..1 by how much of its foreground is there.</summary>
public class ProgressBar : Component
{
    [Saved] private float value;
    [Saved] private int steps;
    [Saved] private Widget? foreground;

    private int fullSize;

    /// <summary>Lies across, or stands upright.</summary>
    public bool vertical;

    /// <summary>Moves along with the value.</summary>
    public SceneObject? thumb;

    public Action? onChange;

    /// <summary>Filled sprites are filled; others change their size, so hang them by the end that stays.</summary>
    public Widget? Foreground
    {
        get => foreground.OrNull();
        set
        {
            foreground = value;
            fullSize = 0;
            ShowValue();
        }
    }

    public float Value
    {
        get => value;
        set
        {
            if (Take(value) && Object?.Host is not null)
                onChange?.Invoke();
        }
    }

    /// <summary>Number of values it can take; below 2 any.</summary>
    public int NumberOfSteps
    {
        get => steps;
        set
        {
            steps = value;
            Value = this.value;
        }
    }

    protected internal override void OnCreated() => ShowValue();

    /// <summary>Notes and shows a value without telling anybody; false when it is the old one.</summary>
    protected bool Take(float wanted)
    {
        var next = Math.Clamp(wanted, 0, 1);
        if (steps > 1)
            next = MathF.Round(next * (steps - 1)) / (steps - 1);
        if (next == value)
            return false;
        value = next;
        ShowValue();
        return true;
    }

    protected virtual void ShowValue()
    {
        if (Object?.Host is null || Foreground is not { } bar)
            return;
        if (bar is UIBasicSprite { type: UIBasicSprite.Type.Filled } filled)
        {
            filled.fillAmount = value;
        }
        else
        {
            if (fullSize == 0)
                fullSize = vertical ? bar.Height : bar.Width;
            bar.Enabled = value > 0.001f;
            var size = (int)MathF.Round(fullSize * value);
            bar.SetSize(vertical ? bar.Width : size, vertical ? size : bar.Height);
        }
        PlaceThumb();
    }

    /// <summary>The track that the value runs along: left, bottom, right, top in the bar's own space.</summary>
    protected Vector4 Track
    {
        get
        {
            if (Object.Get<Widget>() is { } own)
                return own.LocalBox;
            if (Foreground is not { } bar)
                return default;
            var box = bar.LocalBox;
            if (fullSize > 0)
                box = vertical ? box with { W = box.Y + fullSize } : box with { Z = box.X + fullSize };
            var offset = bar.Object == Object ? Vector3.Zero : Object.ToLocalPoint(bar.Position);
            return box + new Vector4(offset.X, offset.Y, offset.X, offset.Y);
        }
    }

    private void PlaceThumb()
    {
        if (thumb is not { IsDestroyed: false })
            return;
        var track = Track;
        var place = vertical
            ? new Vector3((track.X + track.Z) / 2, track.Y + (track.W - track.Y) * value, 0)
            : new Vector3(track.X + (track.Z - track.X) * value, (track.Y + track.W) / 2, 0);
        thumb.Position = Object.ToWorldPoint(place);
    }
}
