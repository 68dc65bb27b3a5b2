using System.Numerics;

namespace Runemarch.Engine;

/// <summary>
/// What a component hears about the pointer and the keys on its own object. It implements what it wants to hear;
/// every component on the object that has this interface is told, in order.
/// </summary>
public interface IInputEvents
{
    /// <summary>Somebody waits for a long press here. Without it a long hold stays a click.</summary>
    bool TakesLongPress => false;

    /// <summary>Somebody waits for drags here. Without it a press that wandered stays a click.</summary>
    bool TakesDrag => false;

    /// <summary>How many times the usual way a press may slip here before it is a drag.</summary>
    float DragSlack => 1;

    void OnHover(bool over)
    {
    }

    void OnPress(bool pressed)
    {
    }

    void OnSelect(bool selected)
    {
    }

    void OnClick()
    {
    }

    void OnDoubleClick()
    {
    }

    void OnLongPress()
    {
    }

    void OnTooltip(bool show)
    {
    }

    void OnDragStart()
    {
    }

    /// <param name="delta">The way since the last drag event, in pixels, y up.</param>
    void OnDrag(Vector2 delta)
    {
    }

    void OnDragOver(SceneObject dragged)
    {
    }

    void OnDragOut(SceneObject dragged)
    {
    }

    void OnDragEnd()
    {
    }

    void OnDrop(SceneObject dropped)
    {
    }

    /// <param name="delta">Notches, positive away from the player.</param>
    void OnScroll(float delta)
    {
    }

    void OnKey(Key key)
    {
    }

    void OnSubmit()
    {
    }
}
