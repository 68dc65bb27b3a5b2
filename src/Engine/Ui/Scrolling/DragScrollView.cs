using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Hands press, drag and wheel on to the scroll view above. Whatever is pressed inside one gets this by itself; switched off it keeps the list still.</summary>
public sealed class DragScrollView : Component, IInputEvents
{
    /// <summary>The nearest one above unless set.</summary>
    public ScrollView? scrollView;

    private ScrollView? pressed;

    public ScrollView? View => scrollView.OrNull() ?? Object.GetAbove<ScrollView>();

    bool IInputEvents.TakesDrag => Enabled && View is { IsActiveAndEnabled: true, ShouldMove: true };

    void IInputEvents.OnPress(bool down)
    {
        if (down && !IsActiveAndEnabled)
            return;
        // The view that was pressed hears the release, wherever the cell hangs by then.
        if (down)
            pressed = View;
        pressed?.Press(down);
        if (!down)
            pressed = null;
    }

    void IInputEvents.OnDrag(Vector2 delta)
    {
        if (IsActiveAndEnabled)
            pressed?.Drag();
    }

    void IInputEvents.OnScroll(float delta)
    {
        if (IsActiveAndEnabled)
            View?.Scroll(delta);
    }

    protected internal override void OnDisabled()
    {
        pressed?.Press(false);
        pressed = null;
    }

    /// <summary>Whatever lies in a list moves the list, unless it drags something itself.</summary>
    internal static void Ensure(SceneObject thing)
    {
        if (thing.Get<DragScrollView>() is null && thing.GetAbove<ScrollView>() is not null)
            thing.Add<DragScrollView>();
    }
}
