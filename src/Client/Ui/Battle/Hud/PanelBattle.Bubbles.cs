using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// Speech bubbles over units.
public sealed partial class PanelBattle
{
    private const float SpeechSeconds = 1.5f;
    private const float FadeSeconds = 0.5f;

    public UIChatObject[] ChatList = [];

    private int speeches;

    /// <summary>Shows a text over a unit. When all bubbles are in use it is dropped.</summary>
    /// <param name="emote">A picture beside the text; -1 for none.</param>
    public void AddNewChat(CharObject unit, string text, int emote)
    {
        if (unit.GetCharObjectAnchor() is not { } anchor)
            return;
        if (GetFreeChat() is not { } bubble)
            return;
        bubble.charObj = unit;
        bubble.ComeInFront(++speeches);
        bubble.SetText(text);
        bubble.StandAt(anchor, unit);
        bubble.ShowEmote(emote);
        CoroutineWorker.AddParalleledTask(coNewChat(bubble));
    }

    public void AddNewChat(CharObject unit, string text, bool isActive, int emote)
    {
        if (unit.GetCharObjectAnchor() is null)
            return;
        if (isActive)
            AddNewChat(unit, text, emote);
        else
            CleanChat(unit);
    }

    /// <summary>Takes away what the unit's player says.</summary>
    public void CleanChat(CharObject unit)
    {
        if (FindChat(unit) is { } bubble)
            ReturnToPool(bubble);
    }

    public UIChatObject? FindChat(CharObject? unit) =>
        unit is null ? null : Array.Find(ChatList, bubble => bubble.charObj is { } speaker && speaker.ownPlayerID == unit.ownPlayerID);

    private UIChatObject? GetFreeChat() => Array.Find(ChatList, static bubble => bubble.charObj is null);

    private static void ReturnToPool(UIChatObject bubble)
    {
        bubble.charObj = null;
        bubble.MsgBubble.Object.Active = false;
    }

    private IEnumerator coNewChat(UIChatObject bubble)
    {
        // A bubble that was taken away may speak for somebody else by now.
        var speech = ++bubble.Speech;
        var root = bubble.MsgBubble;
        Tweens.Stop(root);
        root.Object.LocalScale = Vector3.One;
        root.Alpha = 1;
        root.Object.Active = true;
        bubble.Ground.Refresh();
        yield return new PyxWaitForSeconds(SpeechSeconds);
        if (speech == bubble.Speech)
            root.FadeTo(0, FadeSeconds);
        yield return new PyxWaitForSeconds(FadeSeconds);
        if (speech == bubble.Speech)
            ReturnToPool(bubble);
    }

    /// <summary>One speech bubble.</summary>
    [SavedRecord]
    public sealed class UIChatObject
    {
        private const int LongestLine = 230;
        private const int CellWidth = 120;
        private const int CellHeight = 260;
        private const int Margin = 40;

        /// <summary>Of the board, from the middle of the picture.</summary>
        private const int Edge = 350;

        public Widget MsgBubble = null!;
        public Label lbMsgBubbleText = null!;
        public Sprite spMsgBubble = null!;
        public Sprite spEmote = null!;

        [NotSaved] public CharObject? charObj;
        [NotSaved] internal int Speech;

        /// <summary>Keeps the ground around the text.</summary>
        internal Anchor Ground => spMsgBubble.Object.GetOrAdd<Anchor>();

        /// <summary>In one line, or in several when it is long.</summary>
        internal void SetText(string text)
        {
            lbMsgBubbleText.Overflow = Overflow.Grow;
            lbMsgBubbleText.Text = text;
            if (lbMsgBubbleText.Width <= LongestLine)
                return;
            lbMsgBubbleText.Overflow = Overflow.GrowHeight;
            lbMsgBubbleText.Width = LongestLine;
        }

        /// <summary>What is said later covers what was said before.</summary>
        internal void ComeInFront(int speech)
        {
            const int layers = 3;
            spMsgBubble.Depth = layers * speech;
            lbMsgBubbleText.Depth = layers * speech + 1;
            spEmote.Depth = layers * speech + 2;
        }

        /// <summary>Puts a picture before the text.</summary>
        internal void ShowEmote(int number)
        {
            spEmote.Object.Active = number >= 0;
            if (number < 0)
                return;
            var (place, text) = (spEmote.Object.GetOrAdd<Anchor>(), lbMsgBubbleText.Object);
            (place.left.target, place.left.relative, place.left.offset) = (text, 0, -66);
            (place.right.target, place.right.relative, place.right.offset) = (text, 0, -8);
            (place.bottom.target, place.bottom.relative, place.bottom.offset) = (text, 0.5f, -29);
            (place.top.target, place.top.relative, place.top.offset) = (text, 0.5f, 29);
            (Ground.left.target, Ground.left.offset) = (spEmote.Object, -30);
            SetUIIcon(spEmote, IconDefineGameData.ICON_DEF_EMOTE, number);
        }

        /// <summary>Beside the unit where there is room, with the tail towards it.</summary>
        internal void StandAt(SceneObject anchor, CharObject unit)
        {
            var place = Map.Instance.MapToWorldPoint(unit.chessPosition, unit.volume);
            var roomRight = (MapVector.MAP_WIDTH - 1 - (int)-place.X) * CellWidth;
            var roomAbove = (MapVector.MAP_HEIGHT - 1 - (int)-place.Z) * CellHeight;
            var isLeft = lbMsgBubbleText.Width > roomRight;
            var isBelow = lbMsgBubbleText.Height > roomAbove;

            var root = MsgBubble.Object.GetOrAdd<Anchor>();
            root.Set(anchor, isLeft ? -90 : 230 * unit.volume, isBelow ? 0 : CellHeight * unit.volume);
            root.Refresh();
            // It stands between both edges: moving one moves it half as far.
            if (!isLeft)
                root.left.offset -= 2 * Math.Max(0, (int)MsgBubble.Object.LocalPosition.X + lbMsgBubbleText.Width + Margin - Edge);
            lbMsgBubbleText.Pivot = (isLeft, isBelow) switch
            {
                (true, false) => Pivot.BottomRight,
                (true, true) => Pivot.TopRight,
                (false, true) => Pivot.TopLeft,
                _ => Pivot.BottomLeft,
            };
            lbMsgBubbleText.Object.LocalPosition = Vector3.Zero;
            spMsgBubble.Object.LocalScale = new Vector3(isLeft ? -1 : 1, isBelow ? -1 : 1, 1);
            Ground.Set(lbMsgBubbleText.Object, -Margin, isBelow ? -20 : -Margin, Margin, isBelow ? Margin : 20);
        }
    }
}
