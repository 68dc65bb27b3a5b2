/*
 * Sets up a scene without a window that interface tests build widgets in, drive with a pointer and
 * read back as drawn quads. The constructor enters the host's scope, then builds a root, a panel
 * and a camera; Add and AddButton hang widgets below the panel unless told otherwise. A change
 * shows in the picture after a step, so the pointer methods and Shown step the host themselves.
 * Dispose ends the host and then leaves the scope.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Tests.Engine.Ui;

/// <summary>A game without a window: an interface of 720 × 1280 units, one a pixel, its middle at 0, 0, and a pointer.</summary>
internal sealed class Stage : IDisposable
{
    private const int Layer = 5;

    private readonly World.Scope scope;

    public Stage()
    {
        // Host is made by its initializer before this body runs, and the objects below are created
        // inside its scope.
        scope = Host.Enter();
        Root = new SceneObject("root") { Layer = Layer };
        Root.Add<UiRoot>();
        // The parent is passed, because Add falls back to Panel, which is still null here.
        Panel = Add<UiPanel>("panel", Root);
        Camera = new SceneObject("camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>();
        // Bit 5 alone: 1u << 5 = 32. Add puts widgets on the same layer, so that this camera can
        // send them the pointer.
        Camera.InputMask = 1u << Layer;
        Camera.InColumn = true;
    }

    public Host Host { get; } = new();

    public SceneObject Root { get; }

    public UiPanel Panel { get; }

    public Camera Camera { get; }

    public Input Input => Host.Input;

    public T Add<T>(string name, SceneObject? under = null, float x = 0, float y = 0) where T : Component, new()
    {
        var thing = new SceneObject(name, under ?? Panel.Object) { Layer = Layer, LocalPosition = new Vector3(x, y, 0) };
        return thing.Add<T>();
    }

    /// <summary>A widget that takes the pointer.</summary>
    public Widget AddButton(string name, float x = 0, float y = 0, int width = 100, int height = 50, int depth = 0, SceneObject? under = null)
    {
        var widget = Add<Widget>(name, under, x, y);
        widget.SetSize(width, height);
        widget.Depth = depth;
        widget.Object.Add<Collider>();
        return widget;
    }

    /// <summary>An atlas of 200 × 100 with one sprite, at its top left unless said.</summary>
    public static Atlas AtlasOf(int width, int height, Edges border = default, Edges padding = default, int x = 0, int y = 0)
    {
        var texture = new Texture("art", 200, 100, new byte[200 * 100 * 4]);
        return new Atlas("art", texture, 200, 100, [new SpriteData { Name = "it", X = x, Y = y, Width = width, Height = height, Border = border, Padding = padding }]);
    }

    public Frame Step(double seconds = 1 / 30.0) => Host.Step(seconds);

    public void Run(int frames, double seconds = 1 / 60.0)
    {
        for (var i = 0; i < frames; i++)
            Step(seconds);
    }

    /// <summary>What the next frame shows: a box for each quad, in interface units, with the part of the picture in its pixels from the top left.</summary>
    public List<(Vector4 Box, Vector4 Picture)> Shown()
    {
        var frame = Step();
        var found = new List<(Vector4, Vector4)>();
        foreach (var batch in frame.Batches)
        {
            var picture = batch.Material.MainTexture!;
            // Six indices make a quad, and the first and third lead to opposite corners. They
            // count from the batch's first vertex.
            for (var i = batch.FirstIndex; i < batch.FirstIndex + batch.IndexCount; i += 6)
            {
                var low = frame.Vertices[batch.FirstVertex + frame.Indices[i]];
                var high = frame.Vertices[batch.FirstVertex + frame.Indices[i + 2]];
                // One scene unit is 640 interface units, half the height of 1280. A sprite 20 wide
                // at 0 comes out with X -10 and Z 10, and rounding lets tests compare such numbers
                // exactly.
                found.Add((
                    Rounded(new Vector4(low.X, low.Y, high.X, high.Y) * 640),
                    Rounded(new Vector4(low.U * picture.Width, low.V * picture.Height, high.U * picture.Width, high.V * picture.Height))));
            }
        }
        return found;
    }

    public void Down(float x, float y)
    {
        // Pixels count from the lower left corner, so 0, 0 in the middle becomes 360, 640.
        Input.PointerDown(Input.LeftButton, x + 360, y + 640);
        Step();
    }

    public void MoveTo(float x, float y)
    {
        Input.PointerMoved(Input.LeftButton, x + 360, y + 640);
        Step();
    }

    public void Up(float x, float y)
    {
        Input.PointerUp(Input.LeftButton, x + 360, y + 640);
        Step();
    }

    public void Click(float x, float y)
    {
        Down(x, y);
        Up(x, y);
    }

    public void Dispose()
    {
        Host.Dispose();
        scope.Dispose();
    }

    private static Vector4 Rounded(Vector4 v) =>
        new(MathF.Round(v.X, 2), MathF.Round(v.Y, 2), MathF.Round(v.Z, 2), MathF.Round(v.W, 2));
}
