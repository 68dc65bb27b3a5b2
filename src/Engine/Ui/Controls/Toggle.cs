namespace Runemarch.Engine;

/// <summary>A mark that a click puts on and off.</summary>
public sealed class Toggle : Component, IInputEvents
{
    [Saved] private bool value;

    /// <summary>Shown while it is on.</summary>
    public Widget? mark;

    /// <summary>Of the toggles of one number above 0 only one is on.</summary>
    public int group;

    public Action<Toggle>? onChange;

    public bool Value
    {
        get => value;
        set
        {
            if (this.value == value)
                return;
            this.value = value;
            Show();
            if (Object?.Host is null)
                return;
            if (value && group > 0)
                TurnOffOthers();
            onChange?.Invoke(this);
        }
    }

    void IInputEvents.OnClick()
    {
        if (Enabled && !(value && group > 0))
            Value = !value;
    }

    protected internal override void OnCreated() => Show();

    private void Show()
    {
        if (mark is { IsDestroyed: false })
            mark.Enabled = value;
    }

    private void TurnOffOthers()
    {
        var top = Object;
        while (top.Parent is { } parent)
            top = parent;
        foreach (var other in top.GetAllBelow<Toggle>(true))
        {
            if (other != this && other.group == group)
                other.Value = false;
        }
    }
}
