using System.Numerics;

namespace Runemarch.Engine;

public enum ClickRule
{
    None,
    Always,
    /// <summary>A click only while the pointer stays within the threshold of its press.</summary>
    NotMoved,
}

/// <summary>One finger or mouse button. A handler may write the objects, and so hand its finger to another one.</summary>
public sealed class Touch
{
    private SceneObject? dragged;

    internal Touch(int id) => Id = id;

    /// <summary>Mouse: -1 left, -2 right, -3 middle. Fingers from 0.</summary>
    public int Id { get; }

    /// <summary>Pixels from the window's bottom left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last event.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Movement since the press.</summary>
    public Vector2 TotalDelta { get; internal set; }

    /// <summary>Under the pointer now.</summary>
    public SceneObject? Current { get; set; }

    public SceneObject? Pressed { get; set; }

    /// <summary>Setting it starts a drag without waiting for the finger to leave its place.</summary>
    public SceneObject? Dragged
    {
        get => dragged;
        set
        {
            dragged = value;
            if (value is null)
                return;
            DragStarted = true;
            DragWasTaken = true;
        }
    }

    /// <summary>Under the pointer one step before.</summary>
    public SceneObject? Last { get; set; }

    public ClickRule ClickRule { get; set; } = ClickRule.Always;

    public bool IsDown { get; internal set; }

    public bool DragStarted { get; internal set; }

    /// <summary>Scaled time plays no part: a long press is measured in real seconds.</summary>
    internal double PressedAt;

    internal bool WentDown;

    /// <summary>What lies under it hears of it.</summary>
    internal bool Presses;

    internal bool HeldLong;

    internal float DragSlack = 1;

    internal bool LeftPress;

    internal bool DragWasTaken;

    internal void ForgetDestroyed() => (Current, Last, Pressed, dragged) = (Current.OrNull(), Last.OrNull(), Pressed.OrNull(), dragged.OrNull());
}
