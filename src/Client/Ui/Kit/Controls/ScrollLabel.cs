/*
 * Splits a long text into lines and feeds them to a scroll view, one label cell for a line.
 * SetScrollLabel takes the label from the view's template object and hands over to Show, which
 * shapes that label into a single line, wraps the text to its width and sets the cell contents.
 * Resize runs in between, but only when the cell measures have changed. Wrap touches no label or
 * view itself; it measures through the function it is given.
 */
using System.Text;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A long text in a list: one wrapped line a cell, so that only the lines in the window exist.</summary>
public static class ScrollLabel
{
    /// <summary>
    /// A character up to this one can start a new line only after white space; one above it also
    /// where Label.MayBreak agrees.
    /// </summary>
    private const int LastNarrowCharacter = 0x2FFF;

    /// <summary>
    /// Without a named receiver the method belongs to the type, so it is called as
    /// PanelBase.SetScrollLabel.
    /// </summary>
    extension(PanelBase)
    {
        /// <summary>Shows a text in a list whose template is a label.</summary>
        public static void SetScrollLabel(PyxScrollView? view, string text)
        {
            if (view?.templateObject.OrNull()?.Get<Label>() is { } template)
                Show(view, template, text);
        }
    }

    /// <summary>
    /// Breaks after white space and before wide characters, but leaves punctuation with its word. A word without such a place runs past the edge.
    /// </summary>
    public static List<string> Wrap(string text, float width, Func<char, char, float> widthOf)
    {
        var lines = new List<string>();
        var line = new StringBuilder();
        // breakAt counts the characters that stay if the line is cut, 0 meaning no place yet;
        // sinceBreak is the width used from there on.
        var (breakAt, sinceBreak, room) = (0, 0f, width);
        var before = '\0';
        foreach (var character in text)
        {
            if (character == '\n')
            {
                lines.Add(line.ToString());
                line.Clear();
                (breakAt, sinceBreak, room, before) = (0, 0, width, '\0');
                continue;
            }
            var isSpace = char.IsWhiteSpace(character);
            if (isSpace || (character > LastNarrowCharacter && Label.MayBreak(before, character)))
                (breakAt, sinceBreak) = (line.Length, 0);
            var advance = widthOf(character, before);
            // A glyph without width is dropped, and the next one is still measured against the
            // character before it.
            if (advance == 0 && !isSpace)
                continue;
            before = character;
            sinceBreak += advance;
            room -= advance;

            // Rounding forgives an overrun of up to half a unit. White space beyond that is left
            // out, and the cut waits for the next visible character.
            if (breakAt == 0 || MathF.Round(room) >= 0)
            {
                line.Append(character);
                if (isSpace)
                    breakAt++;
            }
            else if (!isSpace)
            {
                // With a width of 5 and advances of 1, "abc def" overflows at the e: "abc " is
                // stored and "de" goes on as the new line.
                lines.Add(line.ToString(0, breakAt));
                line.Remove(0, breakAt).Append(character);
                (breakAt, room) = (0, width - sinceBreak);
            }
        }
        lines.Add(line.ToString());
        return lines;
    }

    private static void Show(PyxScrollView view, Label template, string text)
    {
        view.movement = ScrollView.Movement.Vertical;
        var (width, scale) = (view.Panel.Width, template.Object.LocalScale);
        var margin = template.Effect == TextEffect.None ? default : template.EffectDistance;
        template.Pivot = TopOf(template.Pivot);
        template.Overflow = Overflow.Clamp;
        template.AspectLock = AspectLock.None;
        // The size must be set before wrapping, which reads the label's width. A panel 400 wide
        // with a scale of 0.5 and a margin of 2 gives 796.
        template.SetSize((int)(width / scale.X - 2 * MathF.Abs(margin.X)), (int)MathF.Ceiling(template.LineHeight));
        template.Text = "";
        var lines = Wrap(text, template.Width, (character, before) => template.GlyphWidth(character, before) + template.LetterSpacing);

        var height = scale.Y * template.LineHeight;
        if (view.cellWidth != width || view.cellHeight != height)
            Resize(view, template, width, height, margin);
        view.SetContent<Label>(lines.Count, (label, index) => label!.Text = lines[index], false);
    }

    private static void Resize(PyxScrollView view, Label template, float width, float height, System.Numerics.Vector2 margin)
    {
        var scale = template.Object.LocalScale;
        (view.cellWidth, view.cellHeight) = (width, height);
        view.paddingTop = scale.Y * (MathF.Abs(margin.Y) + template.EffectiveLineSpacing / 2) - height / 2;
        var side = width / 2 - scale.X * MathF.Abs(margin.X);
        // Cells are placed from their middle, so a text aligned to a side moves half a width less
        // the margin: 198 for a width of 400 and a margin of 2.
        view.paddingLeft = template.Pivot switch
        {
            Pivot.TopRight => side,
            Pivot.TopLeft => -side,
            _ => 0,
        };
        view.Reposition<Label>((label, _) => label?.SetSize(template.Width, template.Height));
    }

    /// <summary>
    /// Keeps the column and drops the row, which needs the pivots numbered in threes with the top
    /// row first: 7 becomes 1.
    /// </summary>
    private static Pivot TopOf(Pivot pivot) => (Pivot)((int)pivot % 3);
}
