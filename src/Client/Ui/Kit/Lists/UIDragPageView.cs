using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>On a widget in a page view: a swipe that starts on it turns the page.</summary>
public sealed class UIDragPageView : Component, IInputEvents
{
    /// <summary>The nearest one above unless set.</summary>
    public UIPageView? pageView;

    private UIPageView? pressed;

    bool IInputEvents.TakesDrag => View is not null;

    private UIPageView? View => pageView.OrNull() ?? Object.GetAbove<UIPageView>();

    void IInputEvents.OnPress(bool down)
    {
        // The view that was pressed hears the release, wherever the widget hangs by then.
        if (down)
            pressed = IsActiveAndEnabled ? View : null;
        pressed?.Press(down);
    }

    void IInputEvents.OnDrag(Vector2 delta)
    {
        if (IsActiveAndEnabled)
            pressed?.Drag();
    }
}
