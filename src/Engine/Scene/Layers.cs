/*
 * Maps layer numbers 0 to 31 to names and to single bits of a 32-bit mask; the numbers in the
 * static constructor and the constants have to agree.
 */
namespace Runemarch.Engine;

/// <summary>Names of the layers that cameras choose from.</summary>
public static class Layers
{
    private static readonly string[] names = new string[32];

    static Layers()
    {
        // Slots without a name hold empty text, not null. Find turns an empty name away, or it
        // would give slot 1.
        Array.Fill(names, "");
        foreach (var (number, name) in new[] { (0, "Default"), (5, "UI"), (7, "Overlay"), (10, "Scene"), (15, "Game"), (20, "UI3D"), (21, "UISide"), (22, "UIOverlay"), (23, "UIGlobal"), (24, "UIBack") })
            names[number] = name;
    }

    public const int Default = 0;
    public const int UI = 5;
    public const int Overlay = 7;
    public const int Scene = 10;
    public const int Game = 15;
    public const int UI3D = 20;
    public const int UISide = 21;
    public const int UIOverlay = 22;
    public const int UIGlobal = 23;
    public const int UIBack = 24;

    public static string Name(int layer) => names[layer];

    /// <summary>The number of a layer, or -1.</summary>
    public static int Find(string name) => name.Length == 0 ? -1 : Array.IndexOf(names, name);

    /// <summary>
    /// Layer 5 gives 32. The shift uses only the low five bits, so 32 would give the same mask as
    /// 0.
    /// </summary>
    public static uint Mask(int layer) => 1u << layer;
}
