/*
 * Shows a speech bubble beside a unit on the battle board, for rows of type 9. coHeroMsgBubble
 * hides a bubble that is still up, finds the speaker, lays the bubble out, scales the words in,
 * and then leaves any further motion to a parallel task. LayBubbleOut keeps the speaker's anchor
 * and offset in _speaker, from which FollowSpeaker places the bubble again in OnLateFrame while it
 * is active. MsgBubble carries the place at the speaker, while the words object carries the
 * sideways shift, the scale and the motions.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Tutorial;

// A unit of the battle speaks.
public sealed partial class PanelTutorial
{
    /// <summary>
    /// Seconds, as is BubbleIn.
    /// </summary>
    private const float BubbleOut = 0.1f;
    private const float BubbleIn = 0.3f;

    public Widget MsgBubble = null!;
    public Label lbMsgBubbleText = null!;

    /// <summary>Above the speaker and below. They hang on the words, and grow with them.</summary>
    public aGroupBubble[] gpBubble = [];

    /// <summary>The speaker's anchor, and the bubble's place as seen from it.</summary>
    private (SceneObject? Anchor, Vector3 Offset) _speaker;

    private SceneObject Words => lbMsgBubbleText.Object;

    /// <summary>1 above right, 2 above left, 3 below left, 4 below right: where words of this size have room.</summary>
    public static int BubblePlace(MapVector cell, int width, int height)
    {
        // A column counts 100 units and a row 200. With three columns to the right (300) and two
        // rows above (400), words of 350 by 300 go to place 2. An exact fit in either direction
        // ends at 1, because the comparisons are strict.
        var (right, above) = (RoomRight(cell), (MapVector.MAP_HEIGHT - 1 - cell.y) * 200);
        return width > right && height < above ? 2 : width > right && height > above ? 3 : width < right && height > above ? 4 : 1;
    }

    private static int RoomRight(MapVector cell) => (MapVector.MAP_WIDTH - 1 - cell.x) * 100;

    /// <summary>
    /// CanBattle is asked first, so SceneBattle is not touched outside a battle. Mode 0 looks by
    /// tag and mode 1 by dataID; where several units match, the first one speaks.
    /// </summary>
    private static CharObject? FindSpeaker(int mode, int key) => !BattleGlobal.Instance.CanBattle() ? null : mode switch
    {
        0 => SceneBattle.Instance.chessFactory.GetObjectsByTag(key).FirstOrDefault(),
        1 => SceneBattle.Instance.chessFactory.CharList.Find(unit => unit.dataID == key),
        _ => null,
    };

    private IEnumerator coHeroMsgBubble(TutorialGameData row)
    {
        if (MsgBubble.Object.Active)
            yield return coHideBubble();
        // A looping motion of the last bubble would otherwise go on. Scale zero keeps the new
        // words unseen until they grow in.
        Tweens.Stop(Words);
        Words.LocalScale = Vector3.Zero;
        // Without a speaker or an anchor the step ends here, and the script goes on with the next
        // row.
        if (FindSpeaker(row.parm[0], row.parm[1]) is not { } speaker || speaker.GetCharObjectAnchor() is not { } anchor)
            yield break;
        // Must come before the layout, which reads the label's width and height.
        lbMsgBubbleText.Text = row.text;
        LayBubbleOut(speaker, anchor, row.direction);
        if (row.cmd == HideIt)
            yield return coHideBubble();
        if (row.cmd is not (ShowIt or MoveIt))
            yield break;
        MsgBubble.Object.Active = true;
        Words.ScaleTo(1, BubbleIn).SetEase(Ease.OutQuart);
        yield return new PyxWaitForSeconds(BubbleIn);
        // The next row doesn't wait for this motion. A parm[2] outside 1 to 6 leaves the words at
        // rest.
        CoroutineWorker.AddParalleledTask(coMsgBubbleTween(row.parm[2]));
    }

    private IEnumerator coHideBubble()
    {
        // The words may stand at zero or at the end of a motion, so the shrinking starts from full
        // size.
        Words.LocalScale = Vector3.One;
        Words.ScaleTo(0, BubbleOut).SetEase(Ease.OutQuart);
        yield return new PyxWaitForSeconds(BubbleOut);
        MsgBubble.Object.Active = false;
        // A pause with the bubble gone, so that hiding takes 0.2 seconds in all.
        yield return new PyxWaitForSeconds(BubbleOut);
    }

    /// <summary>The words slide sideways to stay in the picture; the pointer stays with the speaker.</summary>
    private void LayBubbleOut(CharObject speaker, SceneObject anchor, int direction)
    {
        var (cell, width, height) = (speaker.chessPosition, lbMsgBubbleText.Width, lbMsgBubbleText.Height);
        // Missing monster data and a volume below 1 both count as size 1.
        var size = Math.Max(1, GameData.Instance.GetMonsterData(speaker.dataID)?.volume ?? 1);
        var place = direction is >= 1 and <= 4 ? direction : BubblePlace(cell, width, height);
        var (side, up) = (place is 1 or 4 ? 1 : -1, place <= 2 ? 1 : -1);
        // What the words lack in room on their side. Words 500 wide with 300 free to the right
        // shift 200 to the left, and the pointer moves 197.5 back to the right, which leaves it
        // 2.5 from the speaker's place.
        var shift = Math.Max(0, width - (side > 0 ? RoomRight(cell) : cell.x * 100));
        // Only the offsets to the right and upwards grow with the unit: size 2 gives 130 and 260,
        // but still -65 to the left and 0 below.
        _speaker = (anchor, new Vector3(side > 0 ? 65 * size : -65, up > 0 ? 130 * size : 0, 0));
        FollowSpeaker();
        // The pivot is the corner nearest the speaker, so longer text grows away from the unit.
        lbMsgBubbleText.Pivot = place switch { 1 => Pivot.BottomLeft, 2 => Pivot.BottomRight, 3 => Pivot.TopRight, _ => Pivot.TopLeft };
        Words.LocalPosition = new Vector3(-side * shift, 0, 0);
        (gpBubble[0].self.Active, gpBubble[1].self.Active) = (up > 0, up < 0);
        var shown = gpBubble[up > 0 ? 0 : 1];
        // Words of 300 by 100 get a background of 400 by 160, centred on them.
        shown.spBubbleBG.SetSize(width + 100, height + 60);
        shown.spBubbleBG.Object.LocalPosition = new Vector3(side * width / 2f, up * height / 2f, 0);
        shown.spBubbleAngle.Object.LocalPosition = new Vector3(side * (shift - 2.5f), -up * 49, 0);
        shown.spBubbleAngle.Object.LocalScale = new Vector3(side, 1, 1);
    }

    private void FollowSpeaker()
    {
        // When the anchor is gone, the bubble stays where it was last.
        if (_speaker.Anchor.OrNull() is { } anchor)
            MsgBubble.Object.LocalPosition = Object.ToLocalPoint(SceneBattle.Instance.WorldToGridPoint(anchor.Position)) + _speaker.Offset;
    }

    /// <summary>The words hop, tremble, swell, grow, shrink or shake.</summary>
    private IEnumerator coMsgBubbleTween(int tweengroup)
    {
        // Holds the sideways shift of the layout, so a hop must return here and not to zero.
        var rest = Words.LocalPosition;
        switch (tweengroup)
        {
            case 1:
                yield return coAfter(Words.MoveLocalTo(rest + new Vector3(0, 20, 0), 0.2f).SetEase(Ease.InQuart));
                yield return coAfter(Words.MoveLocalTo(rest, 0.8f).SetEase(Ease.OutBounce));
                break;
            case 2:
                // Loops without end; the next bubble row stops it.
                yield return coAfter(Words.PunchPosition(new Vector3(0, 10, 0), 1).SetLoops(-1, backAndForth: true));
                break;
            case 3:
                yield return coAfter(Words.ScaleTo(2, 0.5f).SetEase(Ease.InQuart));
                yield return coAfter(Words.ScaleTo(1, 0.5f).SetEase(Ease.InQuart));
                break;
            case 4 or 5:
                // The words keep this size until the next bubble row resets their scale.
                yield return coAfter(Words.ScaleTo(tweengroup == 4 ? 2 : 0.5f, 1).SetEase(Ease.OutQuart));
                break;
            case 6:
                yield return coAfter(Words.PunchPosition(new Vector3(10, 0, 0), 1));
                break;
        }

        static IEnumerator coAfter(Tween move) => coWait(move.Duration);
    }

    [SavedRecord]
    public sealed class aGroupBubble
    {
        public SceneObject self = null!;
        public Sprite spBubbleBG = null!;
        public Sprite spBubbleAngle = null!;
    }
}
