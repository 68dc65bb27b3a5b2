/*
 * Holds a line of text with a caret and a selection, and edits it by keys, pointer and code.
 * Typing, pasting and setting Text pass through Cut, which drops unfit characters and keeps the
 * limits; these and Remove end in Take, which stores the text, redraws it and reports a change.
 * Callers place caret and anchor before Take, because both the redraw and the listeners of
 * onChange already see them. Keys and pointer move the caret through MoveCaret, and Step keeps
 * single moves off the middle of a character.
 */
using System.Numerics;
using System.Text;

namespace Runemarch.Engine;

/// <summary>One line of text that the player writes. It has the focus while its object is the selected one.</summary>
public sealed partial class TextInput : Component, IInputEvents
{
    [Saved] private string text = "";
    [Saved] private string placeholder = "";
    [Saved] private Label? label;

    /// <summary>In characters, of which an emoji takes two; 0 for any number.</summary>
    public int characterLimit;

    /// <summary>In bytes of UTF-8; 0 for any number.</summary>
    public int byteLimit;

    public bool isPassword;

    public Color placeholderColor = new(0.6f, 0.6f, 0.6f);

    /// <summary>After every change, one made by code too.</summary>
    public Action? onChange;

    /// <summary>Return was pressed.</summary>
    public Action? onSubmit;

    /// <summary>
    /// Both are places between chars, from 0 to the length of the text. The selection lies between
    /// them in either order, and is empty when they are equal.
    /// </summary>
    private int caret;
    private int anchor;

    /// <summary>What is written; as much of a new text is taken as the limits allow.</summary>
    public string Text
    {
        get => text;
        set
        {
            var next = Cut(value ?? "", 0, 0);
            caret = anchor = next.Length;
            Take(next);
        }
    }

    /// <summary>Shown while nothing is written.</summary>
    public string Placeholder
    {
        get => placeholder;
        set
        {
            placeholder = value ?? "";
            Show();
        }
    }

    /// <summary>Shows the text; the first one below unless set.</summary>
    public Label? Label
    {
        get => label.OrNull() ?? Object?.GetBelow<Label>(true);
        set
        {
            label = value;
            Show();
        }
    }

    public bool IsFocused
    {
        get => Object?.Host is { } host && host.Input.Selected == Object;
        set
        {
            // Giving up a focus that it doesn't have does nothing, so a field that is switched off
            // can't clear the selection of another object.
            if (value != IsFocused)
                Object.Host!.Input.Selected = value ? Object : null;
        }
    }

    public string SelectedText => text[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    /// <summary>Writes at the caret, over what is selected.</summary>
    public void Type(string typed)
    {
        if (!IsActiveAndEnabled)
            return;
        var (from, to) = (Math.Min(caret, anchor), Math.Max(caret, anchor));
        var rest = text[..from] + text[to..];
        // The limits count from what stays, so the selected part makes room for the new one. With
        // a limit of 5, "abcde" and "bcd" selected, typing "wxyz" leaves 2 characters, takes "wxy"
        // and gives "awxye" with the caret at 4.
        var taken = Cut(typed, rest.Length, Encoding.UTF8.GetByteCount(rest));
        // With a selection it goes on even when nothing was taken, and the selected part is
        // removed.
        if (taken.Length == 0 && from == to)
            return;
        caret = anchor = from + taken.Length;
        Take(text[..from] + taken + text[to..]);
    }

    public void Submit()
    {
        if (IsActiveAndEnabled)
            onSubmit?.Invoke();
    }

    void IInputEvents.OnSubmit() => Submit();

    void IInputEvents.OnSelect(bool selected)
    {
        // Without the focus nothing stays selected; the caret keeps its place.
        if (!selected)
            anchor = caret;
        Show();
    }

    void IInputEvents.OnPress(bool pressed)
    {
        if (pressed && Enabled)
            MoveCaret(CaretUnderPointer(), false);
    }

    void IInputEvents.OnDrag(Vector2 delta)
    {
        if (Enabled)
            MoveCaret(CaretUnderPointer(), true);
    }

    bool IInputEvents.TakesDrag => Enabled && text.Length > 0;

    void IInputEvents.OnKey(Key key)
    {
        if (!IsActiveAndEnabled)
            return;
        var input = Object.Host!.Input;
        var selects = input.IsHeld(Key.LeftShift) || input.IsHeld(Key.RightShift);
        var commands = input.IsHeld(Key.LeftControl) || input.IsHeld(Key.RightControl);
        switch (key)
        {
            case Key.Left:
                // Without Shift, an arrow key first folds a selection to its end on that side
                // instead of stepping. With 2 to 5 selected, Left goes to 2 and Right to 5.
                MoveCaret(caret != anchor && !selects ? Math.Min(caret, anchor) : Step(caret, -1), selects);
                break;
            case Key.Right:
                MoveCaret(caret != anchor && !selects ? Math.Max(caret, anchor) : Step(caret, 1), selects);
                break;
            case Key.Home:
                MoveCaret(0, selects);
                break;
            case Key.End:
                MoveCaret(text.Length, selects);
                break;
            case Key.Backspace:
                Remove(-1);
                break;
            case Key.Delete:
                Remove(1);
                break;
            case Key.A when commands:
                (anchor, caret) = (0, text.Length);
                Show();
                break;
            case Key.C or Key.X when commands && caret != anchor && !isPassword:
                Object.Host.Device.Clipboard = SelectedText;
                // Something is selected here, so Remove takes the selection and the direction
                // doesn't matter.
                if (key == Key.X)
                    Remove(1);
                break;
            case Key.V when commands:
                Type(Object.Host.Device.Clipboard);
                break;
            case Key.Tab:
                Leave(selects ? -1 : 1);
                break;
        }
    }

    protected internal override void OnCreated()
    {
        caret = anchor = text.Length;
        if (Label is { } shown)
        {
            // A person's brackets are brackets.
            shown.UsesMarkup = false;
            // Must be read before Show, which may paint the label in the placeholder's colour.
            textColor = shown.Color;
        }
        Show();
    }

    protected internal override void OnDisabled()
    {
        if (!Object.Host!.IsShuttingDown)
            IsFocused = false;
    }

    /// <summary>To the next field of the panel in reading order, or the one before.</summary>
    private void Leave(int step)
    {
        if (Object.GetAbove<UiPanel>() is not { } panel)
            return;
        var fields = panel.Object.GetAllBelow<TextInput>().FindAll(static field => field.Enabled);
        // Y is negated so that higher fields come first; fields of equal height go from left to
        // right.
        fields.Sort(static (one, other) => (-one.Object.Position.Y, one.Object.Position.X).CompareTo((-other.Object.Position.Y, other.Object.Position.X)));
        // Adding the count keeps the index from going below zero: of 3 fields, one step back from
        // the first gives (0 - 1 + 3) % 3 = 2, the last.
        fields[(fields.IndexOf(this) + step + fields.Count) % fields.Count].IsFocused = true;
    }

    /// <summary>Character by character, up to the first that doesn't fit; nothing that breaks the line gets in.</summary>
    private string Cut(string wanted, int characters, int bytes)
    {
        var taken = new StringBuilder(wanted.Length);
        foreach (var rune in wanted.EnumerateRunes())
        {
            // EnumerateRunes turns half a surrogate pair into the replacement character, so broken
            // pairs are dropped here along with line breaks and tabs.
            if (rune == Rune.ReplacementChar || Rune.IsControl(rune))
                continue;
            characters += rune.Utf16SequenceLength;
            bytes += rune.Utf8SequenceLength;
            // Stops instead of trying shorter characters further on, so the result has no gaps.
            // With a byteLimit of 4, "aé€" needs 1 + 2 + 3 bytes and becomes "aé".
            if ((characterLimit > 0 && characters > characterLimit) || (byteLimit > 0 && bytes > byteLimit))
                break;
            taken.Append(rune.ToString());
        }
        return taken.ToString();
    }

    private void Take(string next)
    {
        // The caret may have moved although the text is the same, so it is drawn again, but nobody
        // is told.
        if (next == text)
        {
            Show();
            return;
        }
        text = next;
        Show();
        if (Object?.Host is not null)
            onChange?.Invoke();
    }

    private void Remove(int direction)
    {
        var (from, to) = (Math.Min(caret, anchor), Math.Max(caret, anchor));
        if (from == to)
        {
            // With nothing selected, the character beside the caret goes. At the end of the text
            // in that direction Step stays put, and nothing is removed.
            var other = Step(caret, direction);
            (from, to) = (Math.Min(caret, other), Math.Max(caret, other));
        }
        if (from == to)
            return;
        caret = anchor = from;
        Take(text[..from] + text[to..]);
    }

    private void MoveCaret(int to, bool selects)
    {
        caret = to;
        if (!selects)
            anchor = to;
        Show();
    }

    /// <summary>The next place between two whole characters.</summary>
    private int Step(int from, int direction)
    {
        var to = Math.Clamp(from + direction, 0, text.Length);
        // Passes over second halves of surrogate pairs and over combining marks, so that an edit
        // doesn't split them from what they belong to. In "a😀b" a step right from 1 tries 2, the
        // emoji's second half, and ends at 3.
        while (to > 0 && to < text.Length && (char.IsLowSurrogate(text[to]) || char.GetUnicodeCategory(text[to]) is System.Globalization.UnicodeCategory.NonSpacingMark))
            to += direction;
        return to;
    }
}
