using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>
/// A cell that can be dragged, often out of a page that can be turned: a gesture along the page's movement turns it, one across picks the
/// item up, as does holding it. The cell stays; what moves is one object of the screen that hangs hidden under its drag root.
/// </summary>
public abstract class UIDragDropCell : UIDragDropItem, IInputEvents
{
    private const float HoldTime = 0.8f;
    private const float Undecided = 12;

    /// <summary>The page view around it.</summary>
    protected UIPageView? mView { get; private set; }

    bool IInputEvents.TakesDrag => interactable || mView is not null || dragging;

    public override void OnPress(bool isPressed)
    {
        var finger = Input.CurrentTouch;
        if (finger.Id is Input.RightButton or Input.MiddleButton)
            return;
        if (isPressed)
            Press(finger);
        else if (pressed && touch == finger)
            (pressed, touch) = (false, null);
        else
            mView?.Press(false);
    }

    public override void OnDrag(Vector2 delta)
    {
        if (dragging)
            base.OnDrag(delta);
        else if (pressed)
            Decide();
        else
            mView?.Drag();
    }

    public override void StartDragging()
    {
        if (!interactable || dragging || !IsActiveAndEnabled)
            return;
        CheckDraggedItem();
        pressed = false;
        if (DragRoot.Of(Object) is not { } root || FindShared(root) is not { } shared)
            return;
        var place = root.ToLocalPoint(Input.LastWorldPosition);
        shared.Active = true;
        shared.LocalPosition = new Vector3(place.X, place.Y, 0);
        HandOver(shared);
    }

    public override void OnDragDropRelease(SceneObject? surface)
    {
        GiveBack();
        cloneOnDrag = false;
        UIDragDropContainer.current = surface is { IsDestroyed: false } ? surface.GetAbove<UIDragDropContainer>() : null;
        try
        {
            base.OnDragDropRelease(null);
        }
        finally
        {
            UIDragDropContainer.current = null;
        }
        Object.Active = false;
    }

    protected override void OnCreated()
    {
        cloneOnDrag = false;
        restriction = Restriction.PressAndHold;
        pressAndHoldDelay = HoldTime;
        mView = Object.GetAbove<UIPageView>();
    }

    /// <summary>The screen's object for this kind of item; without one nothing is dragged.</summary>
    protected abstract SceneObject? FindShared(SceneObject root);

    /// <summary>Shows this cell's item on the shared object, and gives it the component that carries on.</summary>
    protected abstract UIDragDropCell Fill(SceneObject shared);

    /// <summary>The drag is over: what was taken from the cell's count comes back.</summary>
    protected virtual void GiveBack()
    {
    }

    /// <summary>The last child of the root that carries something.</summary>
    protected static SceneObject? LastWith<T>(SceneObject root) where T : class
    {
        for (var i = root.Children.Count - 1; i >= 0; i--)
        {
            if (root.Children[i].Get<T>() is not null)
                return root.Children[i];
        }
        return null;
    }

    private void Press(Touch finger)
    {
        if (pressed)
            return;
        CheckDraggedItem();
        touch = finger;
        dragStartTime = Time.RealNow + pressAndHoldDelay;
        pressed = true;
    }

    /// <summary>Is it a swipe or a drag?</summary>
    private void Decide()
    {
        var way = touch!.TotalDelta * Object.Host!.Screen.PixelAdjustment;
        if (way.LengthSquared() <= Undecided * Undecided)
            return;
        if (mView is null)
        {
            StartDragging();
            return;
        }
        var (along, across) = mView.movement == UIPageView.Movement.Vertical ? (way.Y, way.X) : (way.X, way.Y);
        if (2 * MathF.Abs(across) > MathF.Abs(along))
            StartDragging();
        else
            TurnPage(mView, touch);
    }

    /// <summary>The page view takes the gesture from where it began.</summary>
    private void TurnPage(UIPageView view, Touch finger)
    {
        if (Input.CurrentCamera is { } camera)
        {
            var start = camera.ScreenToWorld(new Vector3(finger.Position - finger.TotalDelta, 0));
            Input.LastWorldPosition = start with { Z = Input.LastWorldPosition.Z };
        }
        (pressed, touch) = (false, null);
        view.Press(true);
        view.Drag();
    }

    private void HandOver(SceneObject shared)
    {
        var finger = touch;
        touch = null;
        var item = Fill(shared);
        if (finger is not null && finger.Pressed == Object)
            finger.Current = finger.Pressed = finger.Dragged = finger.Last = shared;
        (item.touch, item.pressed, item.dragging, item.interactable) = (finger, true, true, true);
        UIDragDropContainer.current = Object.GetAbove<UIDragDropContainer>();
        try
        {
            item.OnDragDropStart();
        }
        finally
        {
            UIDragDropContainer.current = null;
        }
        // The cell itself is at rest again.
        Input.SendPress(Object, false);
        Input.SendHover(Object, false);
    }
}
