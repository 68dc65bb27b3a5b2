using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>The shaders that every backend has, with the numbers that a new material starts with.</summary>
public static class Shaders
{
    private const string ClippedByWorld = " (World Clip)";
    private const string ClippedByPicture = " (TextureClip)";

    private static readonly Vector4 grey = new(0.5f);
    private static readonly int clipPicture = ShaderProperty.Id("_ClipTex");

    private static readonly Dictionary<string, (int Id, Vector4 Value)[]> known = new()
    {
        // The picture times the colour of the corners.
        ["sprite"] = [],
        ["glyph"] = [],
        ["figure"] = [Number("_Opacity", 1), Number("_AddColor", 0), Number("_Saturation", 1)],
        ["gauge"] = [Number("_Progress", 1), Number("_Rotate", 0), Number("_Wave", 0)],
        // A tint of half grey changes nothing.
        ["particle"] = [Value("_TintColor", grey), Value("_Color", Vector4.One)],
        ["particle add"] = [Value("_TintColor", grey), Value("_Color", Vector4.One)],
        // Whole pictures, for the effects of a camera.
        ["copy"] = [],
        ["blur"] = [Number("_Size", 0)],
        ["Hidden/CameraZoom"] = [Number("zoomFactor", 0), Number("offsetX", 0), Number("offsetY", 0)],
    };

    static Shaders()
    {
        // Twins that are cut off by a rectangle of the world in their own values, softly or by a picture.
        foreach (var name in new[] { "sprite", "particle", "particle add" })
        {
            known["Hidden/" + name + ClippedByWorld] = [.. known[name], Value("_ClipRange0", new Vector4(0, 0, 1, 1)), Value("_ClipArgs0", new Vector4(1000, 1000, 0, 1))];
            known["Hidden/" + name + ClippedByPicture] = [.. known[name], Value("_ClipRange0", new Vector4(0, 0, 1, 1))];
        }
    }

    public static IEnumerable<string> Names => known.Keys;

    /// <summary>The name itself when there is such a shader, else null.</summary>
    public static string? Find(string name) => known.ContainsKey(name) ? name : null;

    internal static bool TakesPicture(string shader, int id) => id == clipPicture && shader.EndsWith(ClippedByPicture, StringComparison.Ordinal);

    internal static (int Id, Vector4 Value)[] DefaultsOf(string shader) => known.GetValueOrDefault(shader) ?? [];

    private static (int Id, Vector4 Value) Number(string name, float value) => Value(name, new Vector4(value, 0, 0, 0));

    private static (int Id, Vector4 Value) Value(string name, Vector4 value) => (ShaderProperty.Id(name), value);
}
