using Runemarch.Engine;

namespace Runemarch.Client.Battle.Skills;

public enum eDebugColor
{
    Normal = 0,
    Red = 1,
    LightBlue = 2,
    Orange = 3,
    Silver = 4,
}

// For whoever writes a new kind of damage. The log has no colours, and chatter stays out of it.
public partial class DamageLogicBase
{
    private static readonly WorldValue<bool> showsDebug = new(static () => true);

    public static bool SHOW_DEBUG
    {
        get => showsDebug.Value;
        set => showsDebug.Value = value;
    }

    public static void ShowDebug(string text, params object?[] args)
    {
    }

    public static void ShowWarn(string text, params object?[] args)
    {
        if (SHOW_DEBUG)
            Log.Warn(text, args);
    }

    public static void ShowError(string text, params object?[] args)
    {
        if (SHOW_DEBUG)
            Log.Error(text, args);
    }

    public static void ShowDebug(eDebugColor color, string text, params object?[] args) => ShowDebug(AddDebugColor(text, color), args);

    public static void ShowWarn(eDebugColor color, string text, params object?[] args) => ShowWarn(AddDebugColor(text, color), args);

    public static void ShowError(eDebugColor color, string text, params object?[] args) => ShowError(AddDebugColor(text, color), args);

    public static string AddDebugColor(string text, eDebugColor color) => text;
}
