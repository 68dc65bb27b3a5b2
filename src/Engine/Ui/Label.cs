/*
 * Holds a saved text, with null stored as empty, and a font size; setting either calls
 * MarkChanged, even with an equal value.
 */
namespace Runemarch.Engine;

public sealed class Label : Widget
{
    [Saved] private string text = "";
    [Saved] private int fontSize = 24;

    public string Text
    {
        get => text;
        set
        {
            text = value ?? "";
            MarkChanged();
        }
    }

    public int FontSize
    {
        get => fontSize;
        set
        {
            fontSize = value;
            MarkChanged();
        }
    }
}
