/*
 * Turns moves, presses and releases of mouse buttons and fingers into presses, clicks, drags, long
 * presses, tooltips and hovering. A Touch is made by Press, updated by Move and finished by
 * Release, and carries what the later steps need to know. In each frame ForgetLastFrame runs
 * before the new events and FollowPointers after them. CurrentTouch is set before a touch's events
 * are sent, because handlers read it to learn which finger is meant.
 */
using System.Numerics;

namespace Runemarch.Engine;

public sealed partial class Input
{
    public const double LongPressSeconds = 0.5;
    public const double DoubleClickSeconds = 0.35;

    private const float ThresholdShare = 0.006f;
    /// <summary>
    /// At a height of 1080 pixels the share gives 6.48; at 500 it would give 3, so this floor of 4
    /// applies.
    /// </summary>
    private const float SmallestThreshold = 4;

    /// <summary>
    /// Holds at most one touch for an id, since Press removes a released one before it adds the
    /// next.
    /// </summary>
    private readonly List<Touch> touches = [];
    private SceneObject? lastClicked;
    private double lastClickAt;
    /// <summary>
    /// Until the mouse has reported a place, mousePlace is no real position and FollowPointers must
    /// not hover there.
    /// </summary>
    private bool mouseSeen;
    private Vector2 mousePlace;

    /// <summary>Within this many pixels of its press a finger clicks; beyond it drags.</summary>
    public float DragThreshold => Math.Max(SmallestThreshold, host.Screen.Height * ThresholdShare);

    /// <summary>The fingers and buttons that are down or were released in this frame.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    public Vector2 MousePosition => mousePlace;

    public bool IsPointerDown(int id) => Find(id) is { IsDown: true };

    /// <summary>
    /// A tap that begins and ends within one frame answers true here and in PointerWentUp.
    /// </summary>
    public bool PointerWentDown(int id) => Find(id) is { WentDown: true };

    /// <summary>
    /// A released touch stays listed until the next ForgetLastFrame, which limits this answer to
    /// one frame.
    /// </summary>
    public bool PointerWentUp(int id) => Find(id) is { IsDown: false };

    /// <summary>The pointer rests on it or presses it.</summary>
    public bool IsHighlighted(SceneObject thing)
    {
        if (Hovered == thing)
            return true;
        foreach (var touch in touches)
        {
            if (touch.IsDown && touch.Pressed == thing)
                return true;
        }
        return false;
    }

    private static bool IsMouse(int id) => id < 0;

    private Touch? Find(int id)
    {
        foreach (var touch in touches)
        {
            if (touch.Id == id)
                return touch;
        }
        return null;
    }

    private void ForgetLastFrame()
    {
        Wheel = 0;
        ForgetKeys();
        // Backwards, so that removing a touch doesn't shift those still to be visited.
        for (var i = touches.Count - 1; i >= 0; i--)
        {
            touches[i].WentDown = false;
            if (!touches[i].IsDown)
                touches.RemoveAt(i);
        }
        ForgetDestroyed();
        // Looked at in each frame, so that a thing once seen hidden or destroyed stays lost to the
        // tap even if it shows again before the second tap.
        tap?.Look();
    }

    /// <summary>One button would keep its whole scene, with all pictures, until the next press.</summary>
    private void ForgetDestroyed()
    {
        (hovered, selected, lastClicked, TooltipObject) = (hovered.OrNull(), selected.OrNull(), lastClicked.OrNull(), TooltipObject.OrNull());
        CurrentCamera = CurrentCamera.OrNull();
        // CurrentTouch outlives its place in the list and would go on holding its objects.
        if (!CurrentTouch.IsDown)
            CurrentTouch.ForgetDestroyed();
    }

    private void Move(int id, Vector2 place)
    {
        if (IsMouse(id))
        {
            mouseSeen = true;
            mousePlace = place;
            // The mouse buttons share one place, so a move reaches each of them that is down.
            foreach (var touch in touches)
            {
                if (IsMouse(touch.Id) && touch.IsDown)
                    Move(touch, place);
            }
            // While the left button is down, hovering stands still; Release catches up on it.
            if (!IsPointerDown(LeftButton))
                Hover();
        }
        else if (Find(id) is { IsDown: true } finger)
        {
            Move(finger, place);
        }
    }

    private void Press(int id, Vector2 place)
    {
        // Brings hovering and the other held buttons to this place before the press is sent.
        if (IsMouse(id))
            Move(id, place);
        if (Find(id) is { } known)
        {
            // A repeated press of a pointer that is still down is dropped before PointersDown is
            // raised, which keeps the count in step with the releases.
            if (known.IsDown)
                return;
            touches.Remove(known);
        }
        // The right and middle buttons get a touch as well, but without Presses nothing is sent
        // for it unless a controller is in use.
        var touch = new Touch(id)
        {
            Position = place,
            IsDown = true,
            WentDown = true,
            PressedAt = host.Clock.RealNow,
            Presses = id is LeftButton or >= 0 || UsesController,
        };
        touches.Add(touch);
        PointersDown++;
        if (!touch.Presses)
            return;
        CurrentTouch = touch;
        touch.Current = touch.Last = HitTest(place);
        HideTooltip();
        if (IsEcho(place, touch.Current))
        {
            // Clearing Presses silences the whole touch: its moves, its release and its click send
            // nothing.
            touch.Presses = false;
            return;
        }
        touch.Pressed = touch.Current;
        touch.DragSlack = SlackOf(touch.Pressed);
        if (touch.Pressed is { } thing && !Any(thing, static hears => hears.TakesDrag))
            DragScrollView.Ensure(thing);
        SendPress(touch.Pressed, true);
        // Pressed is read again, because a handler of the press may have put another object there.
        Select(touch.Pressed);
    }

    private void Move(Touch touch, Vector2 place)
    {
        if (place == touch.Position)
            return;
        touch.Delta = place - touch.Position;
        touch.TotalDelta += touch.Delta;
        touch.Position = place;
        if (!touch.Presses)
            return;
        CurrentTouch = touch;
        touch.Last = touch.Current;
        touch.Current = HitTest(place);
        // Once set it stays set, even if the finger returns. A threshold of 6.48 with a slack of 2
        // lets it go 12.96 pixels.
        touch.LeftPress |= touch.TotalDelta.Length() > DragThreshold * touch.DragSlack;
        // The step that starts a drag sends no OnDrag; the way covered so far is in TotalDelta.
        if (touch.DragStarted)
            Drag(touch);
        else if (touch.LeftPress && touch.Pressed is not null)
            StartDrag(touch);
    }

    private void StartDrag(Touch touch)
    {
        var taken = Any(touch.Pressed, static hears => hears.TakesDrag);
        touch.Dragged = touch.Pressed;
        // Must follow the line above, whose setter marks the drag as taken. Otherwise a small
        // slide on a plain button would cost it its click.
        touch.DragWasTaken = taken;
        // It begins where the finger was put down, which by now may lie on the next cell.
        LastEventPosition = touch.Position - touch.TotalDelta;
        Send(touch.Dragged, 0, static (hears, _) => hears.OnDragStart());
        LastEventPosition = touch.Position;
        SendOver(touch);
    }

    private static void Drag(Touch touch)
    {
        Send(touch.Dragged, touch.Delta, static (hears, delta) => hears.OnDrag(delta));
        // Entering and leaving are told just when the object underneath changes, leaving first.
        if (touch.Current == touch.Last)
            return;
        SendOut(touch, touch.Last);
        SendOver(touch);
    }

    private void Release(int id, Vector2 place)
    {
        if (Find(id) is not { IsDown: true } touch)
            return;
        // The release may come at a new place, which can still start a drag or spoil a click.
        Move(id, place);
        touch.IsDown = false;
        PointersDown--;
        if (!touch.Presses)
            return;
        CurrentTouch = touch;
        // Tested again, since Move does nothing at an unchanged place and handlers may have
        // altered the scene.
        touch.Current = HitTest(place);
        HideTooltip();
        if (touch.DragStarted)
            EndDrag(touch);
        var pressed = touch.Pressed;
        SendPress(pressed, false);
        // Comes after the drag's end and the release; the finger must have come up over the object
        // it pressed.
        if (pressed.IsAlive() && pressed == touch.Current && IsClick(touch))
            Click(pressed, touch);
        touch.Pressed = null;
        if (id == LeftButton)
            Hover();
    }

    /// <summary>The order matters: an item forgets its finger at the release, and what it lies on must know it before.</summary>
    private static void EndDrag(Touch touch)
    {
        var dragged = touch.Dragged;
        SendOut(touch, touch.Current);
        Send(dragged, 0, static (hears, _) => hears.OnDragEnd());
        if (dragged.IsAlive())
            Send(touch.Current, dragged, static (hears, thing) => hears.OnDrop(thing));
        // Null leaves DragStarted and DragWasTaken as they are, and IsClick still needs the
        // latter.
        touch.Dragged = null;
    }

    /// <summary>
    /// With Always, a finger that slid 10 pixels and is still on its button clicks; with NotMoved
    /// and a threshold of 6.48 it doesn't. A long press or a taken drag rules out both.
    /// </summary>
    private static bool IsClick(Touch touch) =>
        !touch.HeldLong && !touch.DragWasTaken &&
        (touch.ClickRule == ClickRule.Always || (touch.ClickRule == ClickRule.NotMoved && !touch.LeftPress));

    private void Click(SceneObject thing, Touch touch)
    {
        // Noted before the click is sent, because its handler may close the thing, and IsEcho has
        // to know what was tapped.
        tap = new Tap(thing, touch.Position, host.Clock.RealNow, host.Clock.Frame);
        SendClick(thing);
        var now = host.Clock.RealNow;
        if (lastClicked == thing && now - lastClickAt <= DoubleClickSeconds)
        {
            // Forgotten so that a third quick click counts as a first one. Clicks at 1.0, 1.3 and
            // 1.5 seconds make one double click, not two.
            lastClicked = null;
            Send(thing, 0, static (hears, _) => hears.OnDoubleClick());
            return;
        }
        lastClicked = thing;
        lastClickAt = now;
    }

    /// <summary>Things move under a resting pointer too, and long presses come with time.</summary>
    private void FollowPointers()
    {
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (!touch.IsDown || !touch.Presses)
                continue;
            // Asks IsClick too: a touch that could no longer click, after sliding under NotMoved
            // for instance, gives no long press either.
            if (!touch.HeldLong && !touch.DragStarted && host.Clock.RealNow - touch.PressedAt >= LongPressSeconds && IsClick(touch))
                HoldLong(touch);
        }
        if (mouseSeen && !IsPointerDown(LeftButton))
            Hover();
    }

    private void HoldLong(Touch touch)
    {
        var thing = HitTest(touch.Position);
        touch.Current = thing;
        // HeldLong stays false here, so the release can still click, and the next frame asks
        // again.
        if (!Any(thing, static hears => hears.TakesLongPress))
            return;
        touch.HeldLong = true;
        CurrentTouch = touch;
        Send(thing, 0, static (hears, _) => hears.OnLongPress());
        if (!TooltipsOn)
            return;
        TooltipObject = thing;
        Send(thing, true, static (hears, show) => hears.OnTooltip(show));
    }

    private void HideTooltip()
    {
        if (TooltipObject is not { } thing)
            return;
        TooltipObject = null;
        Send(thing, false, static (hears, show) => hears.OnTooltip(show));
    }

    private void Hover()
    {
        var under = HitTest(mousePlace);
        if (under == Hovered)
            return;
        var old = Hovered;
        // Set before the events, so that handlers already read the new object.
        Hovered = under;
        SendHover(old, false);
        SendHover(under, true);
    }

    private static void SendOver(Touch touch)
    {
        if (touch.Dragged is { } dragged)
            Send(touch.Current, dragged, static (hears, thing) => hears.OnDragOver(thing));
    }

    /// <summary>
    /// The object left is passed in, since during a drag Current already names the next one.
    /// </summary>
    private static void SendOut(Touch touch, SceneObject? from)
    {
        if (touch.Dragged is { } dragged)
            Send(from, dragged, static (hears, thing) => hears.OnDragOut(thing));
    }

    /// <summary>
    /// The largest slack among the components counts, and never less than 1.
    /// </summary>
    private static float SlackOf(SceneObject? thing)
    {
        var most = 1f;
        foreach (var component in thing?.ComponentList ?? [])
        {
            if (component is IInputEvents hears)
                most = Math.Max(most, hears.DragSlack);
        }
        return most;
    }

    /// <summary>
    /// Inactive objects are asked too, unlike in Send; destroyed ones are not.
    /// </summary>
    private static bool Any(SceneObject? thing, Func<IInputEvents, bool> test)
    {
        if (thing is not { IsDestroyed: false })
            return false;
        foreach (var component in thing.ComponentList)
        {
            if (component is IInputEvents hears && !component.IsDestroyed && test(hears))
                return true;
        }
        return false;
    }
}
