/*
 * Draws the text input into its label and finds the caret place under the pointer. Show picks
 * placeholder, dots or text and cuts off what lies left of firstShown. Caret and anchor count in
 * the whole text, so firstShown is subtracted for the label's marks and added again in
 * CaretUnderPointer.
 */
using System.Numerics;

namespace Runemarch.Engine;

public sealed partial class TextInput
{
    private Color textColor = Color.White;
    private int firstShown;

    /// <summary>The label gets the part around the caret that fits; it draws caret and selection itself.</summary>
    private void Show()
    {
        if (Object?.Host is null || Label is not { } shown)
            return;
        var focused = IsFocused;
        if (text.Length == 0 && !focused && placeholder.Length > 0)
        {
            shown.SetMarks(-1, -1);
            shown.Color = placeholderColor.WithAlpha(shown.Alpha);
            shown.Text = placeholder;
            return;
        }
        shown.Color = textColor.WithAlpha(shown.Alpha);
        shown.MaxLines = 1;
        shown.Overflow = Overflow.Clamp;
        shown.IsOneLine = true;
        // One dot for each char, so that caret, anchor and firstShown fit both strings.
        var whole = isPassword ? new string('•', text.Length) : text;
        firstShown = focused ? FirstThatShows(shown, whole) : 0;
        shown.Text = whole[firstShown..];
        shown.SetMarks(focused ? caret - firstShown : -1, focused ? Math.Max(0, anchor - firstShown) : -1);
    }

    /// <summary>The text slides left as far as the caret needs.</summary>
    private int FirstThatShows(Label shown, string whole)
    {
        // Starting from the last cut keeps the text still while the caret is in view. A caret at
        // the left edge brings in the character before it; one too far right drops characters on
        // the left until the stretch up to it fits.
        var first = Math.Min(firstShown, caret);
        if (first > 0 && first == caret)
            first = Step(first, -1);
        while (first < caret && shown.WidthOf(whole.AsSpan(first, caret - first)) > shown.Width - 4)
            first = Step(first, 1);
        return first;
    }

    private int CaretUnderPointer()
    {
        var input = Object.Host!.Input;
        if (Label is not { } shown || input.CurrentCamera is not { } camera || text.Length == 0)
            return text.Length;
        var depth = camera.WorldToScreen(shown.Position).Z;
        var world = camera.ScreenToWorld(new Vector3(input.CurrentTouch.Position, depth));
        return Math.Clamp(firstShown + shown.CharacterAt(shown.Object.ToLocalPoint(world).X), 0, text.Length);
    }
}
