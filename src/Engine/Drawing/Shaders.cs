using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>The shaders that every backend has, with the numbers that a new material starts with.</summary>
public static class Shaders
{
    private static readonly Vector4 grey = new(0.5f);

    private static readonly Dictionary<string, (string Name, Vector4 Value)[]> known = new()
    {
        // The picture times the colour of the corners.
        ["sprite"] = [],
        ["glyph"] = [],
        ["figure"] = [("_Opacity", One(1)), ("_AddColor", default), ("_Saturation", One(1))],
        ["gauge"] = [("_Progress", One(1)), ("_Rotate", default)],
        // A tint of half grey changes nothing.
        ["particle"] = [("_TintColor", grey), ("_Color", Vector4.One)],
        ["particle add"] = [("_TintColor", grey), ("_Color", Vector4.One)],
        // Whole pictures, for the effects of a camera.
        ["copy"] = [],
        ["blur"] = [("_Size", default)],
        ["Hidden/CameraZoom"] = [("zoomFactor", default), ("offsetX", default), ("offsetY", default)],
    };

    private static readonly Dictionary<string, (int Id, Vector4 Value)[]> defaults =
        known.ToDictionary(static shader => shader.Key, static shader => Array.ConvertAll(shader.Value, static p => (ShaderProperty.Id(p.Name), p.Value)));

    public static IEnumerable<string> Names => known.Keys;

    /// <summary>The name itself when there is such a shader, else null.</summary>
    public static string? Find(string name) => known.ContainsKey(name) ? name : null;

    internal static (int Id, Vector4 Value)[] DefaultsOf(string shader) => defaults.GetValueOrDefault(shader) ?? [];

    private static Vector4 One(float value) => new(value, 0, 0, 0);
}
