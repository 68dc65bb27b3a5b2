using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public delegate void PerformanceEventHandler(bool highPerformanceModeOn);

public static partial class ClientPrefs
{
    public static readonly string[] ScreenQualityNames = ["Fastest", "Fast", "Good"];

    private static readonly WorldValue<PerformanceEventHandler?> performanceChange = new();

    /// <summary>The player has chosen another quality. Whoever listens stops listening when it is destroyed.</summary>
    public static event PerformanceEventHandler? onPerformanceChange
    {
        add => performanceChange.Value += value;
        remove => performanceChange.Value -= value;
    }

    /// <summary>Looks are given up for speed.</summary>
    public static bool HighPerformanceMode => ScreenQuality == 0;

    /// <summary>Index into <see cref="ScreenQualityNames"/>.</summary>
    public static int ScreenQuality
    {
        get => ReadInt(ConfigVar.ScreenQuality, ScreenQualityNames.Length - 2);
        set
        {
            SetConfigVarInt(ConfigVar.ScreenQuality, value);
            ApplyScreenQuality();
            performanceChange.Value?.Invoke(value == 0);
        }
    }

    public static void ApplyScreenQuality()
    {
        if (Enum.TryParse<Quality>(ScreenQualityNames.ElementAtOrDefault(ScreenQuality), out var level))
            Host.Current.Drawing.Quality = level;
    }
}
