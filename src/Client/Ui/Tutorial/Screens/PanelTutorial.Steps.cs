/*
 * Turns a row of the tutorial table into the coroutine that carries it out. StepOf chooses by
 * row.type and coPlayTutorial queues the results in order; as they are iterators, their bodies run
 * only when their turn comes. Focus and finger get their place from Aim, which enters a named
 * thing in _followed, so that OnLateFrame keeps the pointer on it whenever no tween moves it.
 * Steps that wait for the player switch Button and Collider through Block, and end by a touch or
 * by OnSetComplete.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Tutorial;

// What each type of row does.
public sealed partial class PanelTutorial
{
    // The commands of most types.
    private const int HideIt = 0;
    private const int ShowIt = 1;
    private const int MoveIt = 2;
    private const int DragIt = 3;

    /// <summary>
    /// Seconds that a focus, a message or a finger takes to its new place.
    /// </summary>
    private const float Move = 0.35f;
    /// <summary>
    /// The scale of a focus that is out of the way: ShowIt shrinks from it and HideIt grows to it.
    /// </summary>
    private const float FocusAway = 20;

    /// <summary>A finger from below, from above, from the right and from the left, with the place of its words.</summary>
    private static readonly (Vector2 Text, float Turn, Pivot Pivot)[] fingers =
    [
        (new(0, -135), 0, Pivot.Center),
        (new(0, 105), 180, Pivot.Center),
        (new(108, -21), 90, Pivot.Left),
        (new(-112, -17), 270, Pivot.Right),
    ];

    /// <summary>
    /// Kept so that the next touch step, or coEnd, can detach the listeners.
    /// </summary>
    private UIEventCollector? _touches;

    /// <summary>Where the hand comes from when the row leaves it open: from where there is room.</summary>
    public static int FingerDirection(int direction, Vector3 point) =>
        direction is >= 1 and <= 4 ? direction - 1 : point.Y < -450 ? 1 : point.X < -200 ? 2 : point.X > 200 ? 3 : 0;

    /// <summary>
    /// A type without a case gives null, which coPlayTutorial leaves out. Type 12 waits only while
    /// its panel exists and is inactive; a panel that isn't found ends the wait at once.
    /// </summary>
    private IEnumerator? StepOf(TutorialGameData row) => row.type switch
    {
        1 => coFocus(row),
        2 => coMsgbox(row, hasArrow: false),
        3 => coMsgbox(row, hasArrow: true),
        4 => coTouch(row, UIEventCollector.Trigger.Any, onBlockers: row.cmd == 0),
        5 => coTouch(row, UIEventCollector.Trigger.OnLongPress, onBlockers: false),
        6 => coWait(row.parm[0] / 1000f),
        7 => coFinger(row, FingerNormal),
        8 => coWaitComplete(row),
        9 => coHeroMsgBubble(row),
        10 => coSkip(row.cmd),
        11 => coVoice(row.parm[0]),
        12 => coWhile(() => PanelManager.Instance.GetPanel(row.ui) is { IsActive: false }),
        13 => coFinger(row, FingerClick),
        _ => null,
    };

    private static IEnumerator coWait(float sec)
    {
        yield return new PyxWaitForSeconds(sec);
    }

    private static IEnumerator coVoice(int sound)
    {
        // Sound 0 therefore only silences the effects that are playing.
        AudioManager.Instance.StopSfx();
        if (sound != 0)
            PlayAudio(sound);
        yield break;
    }

    private IEnumerator coSkip(int cmd)
    {
        SkipBtn.Active = cmd != HideIt;
        yield break;
    }

    private IEnumerator coFocus(TutorialGameData row)
    {
        if (row.cmd is not (HideIt or ShowIt or MoveIt))
            yield break;
        // HideIt calls it too, though it doesn't use the place, because Aim drops the old target
        // from _followed.
        var aim = Aim(StepFocus, row);
        var (point, scale) = row.cmd == HideIt ? (Vector3.Zero, new Vector3(FocusAway)) : (aim, new Vector3(row.scaleX, row.scaleY, 1));
        // ShowIt jumps to the place and closes in there; MoveIt glides from wherever the focus is.
        if (row.cmd == ShowIt)
            (StepFocus.Active, StepFocus.LocalPosition, StepFocus.LocalScale) = (true, point, new Vector3(FocusAway));
        StepFocus.MoveLocalTo(point, Move);
        StepFocus.ScaleTo(scale, Move).SetEase(Ease.Linear);
        yield return new PyxWaitForSeconds(Move);
        // Only HideIt switches it off, after the hole has grown. MoveIt doesn't bring up a hidden
        // focus.
        StepFocus.Active &= row.cmd != HideIt;
    }

    private IEnumerator coMsgbox(TutorialGameData row, bool hasArrow)
    {
        const int lowest = 380;
        const int margins = 168;
        var point = OnResetPos(row.parm[0], new Vector3(row.posX, row.posY, 0), default);
        (Arrow.Object.Active, Message.LocalPosition) = (hasArrow, Vector3.Zero);
        // Direction 2 puts the arrow above the point, and 0 does so only for points in the lower
        // half. Any other direction puts it below.
        if (hasArrow)
            PlaceArrow(point, isAbove: row.direction == 2 || (row.direction == 0 && point.Y < 0));
        lbMsgText.Text = row.text;
        AutoPlayTip.Active = row.parm[1] > 0;
        // Text 200 high gets 380, since 368 is too low; text 300 high gets 468.
        spMessageBG.Height = Math.Max(lowest, lbMsgText.Height + margins);
        yield return coPlace(Msgbox, row.cmd, point);
    }

    private void PlaceArrow(Vector3 point, bool isAbove)
    {
        // Where the arrow starts, where it swings to, and where the text stands beyond it.
        var (rest, bob, body) = isAbove ? (92, 72, 273) : (-89, -69, -259);
        (Arrow.from, Arrow.to) = (new Vector3(0, rest, 0), new Vector3(0, bob, 0));
        (Arrow.Object.LocalPosition, Arrow.Object.LocalScale) = (Arrow.from, new Vector3(0.7f, isAbove ? -0.7f : 0.7f, 1));
        // Takes back the sideways part of the point: the arrow stays at X 200 while the text
        // returns to the middle.
        Message.LocalPosition = new Vector3(-point.X, body, 0);
    }

    private IEnumerator coFinger(TutorialGameData row, SceneObject hand)
    {
        var point = Aim(FingerTeacher, row);
        // With direction 0 and a point at (250, 0) the index is 3: the hand turns by 270 and its
        // words stand to the left.
        var (text, turn, pivot) = fingers[FingerDirection(row.direction, point)];
        (lbFingerText.Pivot, lbFingerText.Text) = (pivot, row.text);
        lbFingerText.Object.LocalPosition = new Vector3(text, 0);
        hand.LocalEuler = new Vector3(0, 0, turn);
        (FingerNormal.Active, FingerClick.Active) = (hand == FingerNormal, hand == FingerClick);
        // Only a finger that is put on a thing stays with it; one that drags has a way of its own.
        if (row.cmd is not (ShowIt or MoveIt))
            _followed.Remove(FingerTeacher);
        yield return row.cmd == DragIt ? coDrag(point, row.parm[1], row.parm[2]) : coPlace(FingerTeacher, row.cmd, point);
    }

    /// <summary>The finger goes on dragging until a later row stops it.</summary>
    private IEnumerator coDrag(Vector3 to, int delay, int duration)
    {
        FingerTeacher.Active = true;
        // Times are in milliseconds, and a duration of 0 means one second. A negative delay shows
        // the finger without moving it. The loop has no end, so the step waits a fixed second
        // instead.
        if (delay >= 0)
            FingerTeacher.MoveLocalTo(to, duration == 0 ? 1 : duration / 1000f).SetDelay(delay / 1000f).SetLoops(-1);
        yield return new PyxWaitForSeconds(1);
    }

    private IEnumerator coPlace(SceneObject thing, int cmd, Vector3 point)
    {
        if (cmd is not (HideIt or ShowIt or MoveIt))
            yield break;
        // A drag loops until it is stopped here, and would pull the thing away from its new place.
        Tweens.Stop(thing);
        thing.Active = cmd != HideIt;
        if (cmd == ShowIt)
            thing.LocalPosition = point;
        if (cmd != MoveIt)
            yield break;
        thing.MoveLocalTo(point, Move);
        yield return new PyxWaitForSeconds(Move);
    }

    private IEnumerator coTouch(TutorialGameData row, UIEventCollector.Trigger wanted, bool onBlockers)
    {
        _touches?.DetachAll();
        _touches = new UIEventCollector(onBlockers ? [Button, .. Collider] : [Button]);
        // The colliders must be active when their touches count; otherwise null leaves them as
        // they are.
        Block(button: true, blockers: onBlockers ? true : null);
        yield return _touches.WaitOnce(wanted);
        PanelManager.Instance.GetPanelByPC(row.ui)?.onPanelTutorial(row.parm);
    }

    private IEnumerator coWaitComplete(TutorialGameData row)
    {
        // The flag is shared and static, so a signal from an earlier step must not end this one.
        isComplete.Value = false;
        // Command 0 frees the whole screen, 1 removes only the tutorial's button, and others
        // change nothing.
        if (row.cmd is 0 or 1)
            Block(button: false, blockers: row.cmd == 0 ? false : null);
        // An empty ui ends the step at once. Otherwise the panel is looked up and called anew in
        // each frame, since it may close during the wait.
        while (row.ui.Length > 0 && !isComplete.Value)
        {
            if (PanelManager.Instance.GetPanelByPC(row.ui) is not { } panel)
            {
                Log.Warn("{0} is null!?", row.ui);
                yield break;
            }
            panel.onPanelWaitTutorial(row.parm);
            yield return null;
        }
    }
}
