/*
 * Makes an object that a touch can pick up, carry and drop on a container. OnPress remembers the
 * touch; OnDragStart, or OnFrame for press and hold, leads through StartDragging and PickUp to
 * OnDragDropStart. OnDragEnd leads through StopDragging to OnDragDropRelease and OnDragDropEnd.
 * The list of dragged items and UIDragDropContainer.current are shared by the items, and current
 * is set around the containers' hooks. The collider is off during the drag, so that hit tests find
 * what lies beneath.
 */
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>
/// Something the player can pick up and drop. Its kinds override how a gesture becomes a drag;
/// what a drop means the containers decide. Only one item is dragged at a time.
/// </summary>
public class UIDragDropItem : Component, IInputEvents
{
    /// <summary>
    /// Decides how a drag may begin; once it has begun, OnDragDropMove follows the finger both
    /// ways.
    /// </summary>
    public enum Restriction
    {
        None = 0,
        Horizontal = 1,
        Vertical = 2,
        PressAndHold = 3,
    }

    private static readonly WorldValue<List<UIDragDropItem>> dragged = new(static () => []);

    public Restriction restriction;

    /// <summary>Drags a copy and leaves the item where it is.</summary>
    public bool cloneOnDrag;

    /// <summary>Seconds after which a press becomes a drag.</summary>
    public float pressAndHoldDelay = 1;

    public bool interactable = true;

    [NotSaved] public bool pressed;
    [NotSaved] public bool dragging;
    [NotSaved] public Touch? touch;

    /// <summary>Real time from which a press that still holds is a drag.</summary>
    [NotSaved] public double dragStartTime;

    /// <summary>
    /// The parent at the time of picking up, to which the item returns when no container takes it.
    /// Null until a drag has passed the container's hook, and again after the release.
    /// </summary>
    private SceneObject? home;

    public static List<UIDragDropItem> draggedItems => dragged.Value;

    /// <summary>
    /// With press and hold it answers false, so that Input doesn't count an early slide as a drag
    /// taken by this item.
    /// </summary>
    bool IInputEvents.TakesDrag => interactable && Enabled && restriction != Restriction.PressAndHold;

    public virtual void OnPress(bool isPressed)
    {
        if (isPressed)
        {
            if (pressed)
                return;
            // A new press ends a drag that another item has left open.
            CheckDraggedItem();
            touch = Input.CurrentTouch;
            dragStartTime = Object.Host!.Clock.RealNow + pressAndHoldDelay;
            // Only the touch that set this may clear it; a second finger on the item changes
            // nothing.
            pressed = true;
        }
        else if (pressed && touch == Input.CurrentTouch)
        {
            pressed = false;
            // Input ends a drag before it sends the release, so OnDragEnd still finds the touch.
            touch = null;
        }
    }

    public virtual void OnDragStart()
    {
        if (!interactable || !Enabled || touch is null || touch != Input.CurrentTouch || dragging)
            return;
        // A way of 8 across and 3 up starts a horizontal item but not a vertical one; 5 and 5
        // starts neither.
        var way = Vector2.Abs(touch.TotalDelta);
        var starts = restriction switch
        {
            Restriction.None => true,
            Restriction.Horizontal => way.X > way.Y,
            Restriction.Vertical => way.Y > way.X,
            _ => false,
        };
        if (starts)
            StartDragging();
    }

    public virtual void StartDragging()
    {
        if (!interactable || dragging || !Enabled)
            return;
        CheckDraggedItem();
        // Looked up before the pick-up, which may move the item out from under its container.
        var from = Object.GetAbove<UIDragDropContainer>();
        if (cloneOnDrag)
        {
            var clone = Object.Copy(Object.Parent).Get<UIDragDropItem>()!;
            clone.touch = touch;
            // The finger now belongs to the copy, which gets its further events.
            if (touch is not null)
                (touch.Current, touch.Pressed, touch.Last) = (clone.Object, clone.Object, clone.Object);
            // Cleared first, so that the release sent below passes this item by while the object's
            // other components still hear it.
            pressed = false;
            touch = null;
            Input.SendPress(Object, false);
            Input.SendHover(Object, false);
            clone.PickUp(from);
        }
        else
        {
            PickUp(from);
        }
    }

    public virtual void OnDrag(Vector2 delta)
    {
        // The finger's way comes in screen pixels and is scaled to the units of the interface.
        if (dragging && touch == Input.CurrentTouch)
            OnDragDropMove(delta * Object.Host!.Screen.PixelAdjustment);
    }

    public virtual void OnDragEnd()
    {
        // The item's own collider is off, so Current is the surface beneath it.
        if (Enabled && interactable && touch == Input.CurrentTouch)
            StopDragging(touch?.Current);
    }

    /// <summary>Ends the drag over a surface; over nothing when it is refused.</summary>
    public void StopDragging(SceneObject? go)
    {
        if (!dragging)
            return;
        // Cleared before the hooks run, so that a hook which stops the drag again gets nowhere.
        dragging = false;
        // Refused from within a hook, it isn't dropped on the container that was asked.
        var asked = UIDragDropContainer.current;
        UIDragDropContainer.current = null;
        OnDragDropRelease(go);
        UIDragDropContainer.current = asked;
    }

    public virtual void OnDragDropStart()
    {
        if (!draggedItems.Contains(this))
            draggedItems.Add(this);
        // The hook runs before anything is moved or switched off, which leaves little to undo if
        // it refuses.
        UIDragDropContainer.current?.onDragged?.Invoke(Object);
        // The hook may have refused the drag.
        if (!dragging)
            return;
        Switch(false);
        // Must be read before the move to the drag root below.
        home = Object.Parent;
        if (DragRoot.Of(Object) is { } root && root != home)
        {
            Object.SetParent(root);
            Object.SetLayerBelow(root.Layer);
        }
        FlattenPlace();
        // A movement still running would pull the item away from the finger.
        Object.Host!.Tweens.Stop(Object, TweenKind.Move);
        // Lets the former neighbours arrange themselves again after the item has left.
        LayOut(home);
    }

    public virtual void OnDragDropMove(Vector2 delta) => Object.LocalPosition += new Vector3(delta, 0);

    public virtual void OnDragDropRelease(SceneObject? surface)
    {
        // The surface may be a deep child, such as a picture in a slot; the container is searched
        // from there upwards.
        var container = surface is { IsDestroyed: false } ? surface.GetAbove<UIDragDropContainer>() : null;
        if (cloneOnDrag)
        {
            Object.Destroy();
        }
        else
        {
            Switch(true);
            // The container's reparentTarget comes first, then the container itself; without a
            // container the item goes home.
            var target = container is null ? home : container.reparentTarget ?? container.Object;
            if (target is { IsDestroyed: false } && target != Object.Parent)
            {
                Object.SetParent(target);
                Object.SetLayerBelow(target.Layer);
            }
            FlattenPlace();
            // Both the parent it came from and the one it hangs on now are arranged.
            LayOut(home);
            LayOut(Object.Parent);
        }
        home = null;
        // A container that is already current was set by a caller, who also resets it.
        var isCalling = UIDragDropContainer.current is not null;
        if (!isCalling)
            UIDragDropContainer.current = container;
        OnDragDropEnd();
        if (!isCalling)
            UIDragDropContainer.current = null;
    }

    public void OnDragDropEnd()
    {
        try
        {
            // The item is still in draggedItems while the hook runs.
            UIDragDropContainer.current?.onDropped?.Invoke(Object);
        }
        finally
        {
            // Done even if the hook throws; an item left in the list would be the one that
            // CheckDraggedItem finds at later presses.
            draggedItems.Remove(this);
        }
    }

    /// <summary>Ends a drag that is still going on somewhere.</summary>
    public void CheckDraggedItem()
    {
        // Stopping over nothing sends the other item home. One that drags copies leaves a running
        // drag alone.
        if (!cloneOnDrag && draggedItems.Count > 0)
            draggedItems[0].StopDragging(null);
    }

    protected Input Input => Object.Host!.Input;

    protected internal override void OnStart() => DragScrollView.Ensure(Object);

    protected internal override void OnFrame()
    {
        // What the long press has opened over it must not be followed by a drag beneath.
        if (restriction == Restriction.PressAndHold && pressed && !dragging && touch is not null
            && Object.Host!.Clock.RealNow > dragStartTime && Input.HitTest(touch.Position) == Object)
            StartDragging();
    }

    protected internal override void OnDisabled()
    {
        // An item disabled in mid-drag goes back home; without a drag this does nothing.
        StopDragging(null);
        pressed = false;
    }

    private void PickUp(UIDragDropContainer? from)
    {
        // Set before the hook, because OnDragDropStart reads it afterwards to see whether the drag
        // was refused.
        dragging = true;
        // Also marks the touch's drag as started and taken, so that Input sends the moves here and
        // no click at the end.
        if (touch is not null)
            touch.Dragged = Object;
        UIDragDropContainer.current = from;
        try
        {
            OnDragDropStart();
        }
        finally
        {
            // Reset even if a hook throws, so that no container stays current after the pick-up.
            UIDragDropContainer.current = null;
        }
    }

    /// <summary>Without its collider it hears nothing, and what lies under it is found.</summary>
    private void Switch(bool on)
    {
        if (Object.Get<DragScrollView>() is { } scrolling)
            scrolling.Enabled = on;
        if (Object.Get<Collider>() is { } collider)
            collider.Enabled = on;
    }

    private void FlattenPlace()
    {
        var place = Object.LocalPosition;
        Object.LocalPosition = place with { Z = 0 };
    }

    private static void LayOut(SceneObject? parent)
    {
        parent?.Get<Grid>()?.Reposition();
        parent?.Get<Table>()?.Reposition();
    }
}
