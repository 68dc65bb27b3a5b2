using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>The pictures behind the interface.</summary>
public static class Backgrounds
{
    public const int None = -1;
    public const int Default = 9;

    private static readonly WorldValue<int> displayed = new();

    /// <summary>The picture that lobby and login have chosen.</summary>
    public static int Displayed
    {
        get => displayed.Value;
        set => displayed.Value = value;
    }

    /// <summary>The path of a picture by its number.</summary>
    public static string GetName(int id) => id switch
    {
        >= 1 and <= 7 => $"gui/textures/background_{id + 1:00}",
        9 => "gui/textures/background_10",
        _ => "gui/textures/background_01",
    };
}
