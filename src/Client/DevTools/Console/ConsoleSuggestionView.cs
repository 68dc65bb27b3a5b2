using Runemarch.Engine;

namespace Runemarch.Client.DevTools;

/// <summary>A hint above the console's line, for as long as there is one.</summary>
public sealed class ConsoleSuggestionView : Component
{
    public Label label = null!;

    public void ShowSuggestion(string? s)
    {
        Object.Active = !string.IsNullOrEmpty(s);
        if (Object.Active)
            label.Text = s!;
    }
}
