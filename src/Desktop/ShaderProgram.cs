using System.Numerics;
using System.Reflection;
using Raylib_cs;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>A compiled shader with the places of its values.</summary>
internal sealed unsafe class ShaderProgram
{
    private const string Version = "#version 330\n";

    /// <summary>File and switch of each shader that the engine knows.</summary>
    private static readonly Dictionary<string, (string File, string Switch)> sources = new()
    {
        ["sprite"] = ("sprite", ""),
        ["glyph"] = ("sprite", ""),
        ["figure"] = ("figure", ""),
        ["gauge"] = ("gauge", ""),
        ["particle"] = ("particle", ""),
        ["particle add"] = ("particle", "ADDS"),
        ["copy"] = ("copy", ""),
        ["blur"] = ("blur", ""),
        ["Hidden/CameraZoom"] = ("zoom", ""),
    };

    /// <summary>Endings of the shaders that are cut off by their own values.</summary>
    private static readonly (string Ending, string Switch)[] cutTwins = [(" (World Clip)", "CUT_BY_WORLD"), (" (TextureClip)", "CUT_BY_PICTURE")];

    private readonly uint id;
    private readonly int camera;
    private readonly int pictureArea;
    private readonly int clipRectangle;
    private readonly int clipSoftness;
    private readonly int pixel;
    private int[] places = [];

    private ShaderProgram(uint id)
    {
        this.id = id;
        camera = Find("camera");
        pictureArea = Find("pictureArea");
        clipRectangle = Find("clipRectangle");
        clipSoftness = Find("clipSoftness");
        pixel = Find("pixel");
    }

    /// <summary>Null when there is no such shader, or the driver refuses it.</summary>
    public static ShaderProgram? Compile(string name, bool clipped)
    {
        var (plain, cut) = (name, "");
        foreach (var (ending, value) in cutTwins)
        {
            if (name.EndsWith(ending, StringComparison.Ordinal))
                (plain, cut) = (name["Hidden/".Length..^ending.Length], $"#define {value}\n");
        }
        if (!sources.TryGetValue(plain, out var source))
        {
            Log.Error("There is no shader {0}", name);
            return null;
        }
        var place = clipped || cut.Length > 0 ? "#define NEEDS_WORLD\n" : "";
        var switches = place + cut + (clipped ? "#define CLIPPED\n" : "") + (source.Switch.Length > 0 ? $"#define {source.Switch}\n" : "");
        var corners = Version + place + Read("corner.vert");
        var pixels = Version + switches + Read("common.frag") + Read(source.File + ".frag");
        uint id;
        fixed (byte* cornerCode = NativeText.Of(corners), pixelCode = NativeText.Of(pixels))
            id = Rlgl.LoadShaderCode((sbyte*)cornerCode, (sbyte*)pixelCode);
        if (id != 0 && id != Rlgl.GetShaderIdDefault())
            return new ShaderProgram(id);
        Log.Error("The graphics driver refuses the shader {0}", name);
        return null;
    }

    public void Use(in Matrix4x4 viewProjection)
    {
        Rlgl.EnableShader(id);
        fixed (Matrix4x4* rows = &viewProjection)
            Rlgl.SetUniform(camera, rows, (int)ShaderUniformDataType.Vec4, 4);
    }

    public void SetClip(in Clip clip)
    {
        var (rectangle, softness) = (clip.Rectangle, clip.Softness);
        Rlgl.SetUniform(clipRectangle, &rectangle, (int)ShaderUniformDataType.Vec4, 1);
        Rlgl.SetUniform(clipSoftness, &softness, (int)ShaderUniformDataType.Vec2, 1);
    }

    public void SetPixelSize(int width, int height) => Set(pixel, new Vector4(1f / width, 1f / height, 0, 0));

    public void SetNumbers(Material material)
    {
        Set(pictureArea, new Vector4(material.TextureScale, material.TextureOffset.X, material.TextureOffset.Y));
        foreach (var (property, value) in material.Numbers)
            Set(PlaceOf(property), value);
    }

    /// <param name="main">Stands in for the material's own main picture.</param>
    public void SetPictures(Material material, PictureStore store, Texture? main = null)
    {
        Bind(0, store.Find(main ?? material.MainTexture));
        var slot = 1;
        foreach (var (property, picture) in material.Pictures)
        {
            if (property == ShaderProperty.MainTexture || PlaceOf(property) is not (>= 0 and var place))
                continue;
            var number = slot++;
            Bind(number, store.Find(picture));
            Rlgl.SetUniform(place, &number, (int)ShaderUniformDataType.Int, 1);
        }
    }

    private static void Bind(int slot, uint picture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(picture);
    }

    private static void Set(int place, Vector4 value)
    {
        if (place >= 0)
            Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Vec4, 1);
    }

    private int PlaceOf(int property)
    {
        if (property >= places.Length)
        {
            var known = places.Length;
            Array.Resize(ref places, property + 1);
            for (var i = known; i < places.Length; i++)
                places[i] = Find(ShaderProperty.Name(i));
        }
        return places[property];
    }

    private int Find(string name)
    {
        fixed (byte* text = NativeText.Of(name))
            return Rlgl.GetLocationUniform(id, (sbyte*)text);
    }

    private static string Read(string file)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(file)
            ?? throw new InvalidOperationException($"The program lacks its shader file {file}");
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
