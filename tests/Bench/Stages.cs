/*
 * Builds the hosts that the measurements step: empty, idle widgets, or a crowd of sprites and
 * labels. The filled scenes share a camera, root and panel from Interface, one small atlas from
 * Dots and a grid from PlaceOf. The caller owns the returned host and must dispose it.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Tests.Bench;

/// <summary>The scenes that are measured.</summary>
internal static class Stages
{
    public static Host Empty() => new();

    /// <summary>A screen of widgets that do nothing.</summary>
    public static Host Idle(int widgets)
    {
        // The scene objects are created without naming a host, so this one is entered first.
        // Leaving the scope at the return doesn't dispose the host.
        var host = new Host();
        using var scope = host.Enter();
        var panel = Interface();
        var atlas = Dots();
        for (var i = 0; i < widgets; i++)
        {
            var thing = new SceneObject("widget", panel) { LocalPosition = PlaceOf(i, widgets) };
            // Every third widget is a label: 300 widgets make 100 labels and 200 sprites.
            if (i % 3 == 0)
                thing.Add(new Label { Text = $"Line {i}" });
            else
                Sprite(thing, atlas, i);
        }
        return host;
    }

    /// <summary>Sprites of one atlas among labels. Each sprite moves in every frame when asked to.</summary>
    public static Host Crowd(int sprites, int labels, bool moves)
    {
        var host = new Host();
        using var scope = host.Enter();
        var panel = Interface();
        var atlas = Dots();
        for (var i = 0; i < sprites; i++)
        {
            var thing = new SceneObject("sprite", panel) { LocalPosition = PlaceOf(i, sprites) };
            Sprite(thing, atlas, i);
        }
        for (var i = 0; i < labels; i++)
        {
            var thing = new SceneObject("label", panel) { LocalPosition = PlaceOf(i, labels) };
            thing.Add(new Label { Text = $"Unit {i}", FontSize = 20, Depth = 1 });
        }
        // The mover shifts all children of the panel, so the labels move along with the sprites.
        if (moves)
            panel.Add<Mover>();
        return host;
    }

    private static SceneObject Interface()
    {
        var camera = new SceneObject("camera") { LocalPosition = new Vector3(0, 0, -10) }.Add<Camera>();
        (camera.InColumn, camera.Clears) = (true, true);
        var root = new SceneObject("root");
        root.Add<UiRoot>();
        var panel = new SceneObject("panel", root);
        panel.Add<UiPanel>();
        return panel;
    }

    private static void Sprite(SceneObject thing, Atlas atlas, int number)
    {
        // Both names lie in the same atlas, so neighbouring sprites differ in picture but not in
        // texture.
        var sprite = new Sprite { Atlas = atlas, SpriteName = number % 2 == 0 ? "a" : "b" };
        sprite.SetSize(24, 24);
        thing.Add(sprite);
    }

    private static Vector3 PlaceOf(int number, int count)
    {
        // Makes a grid 700 units wide around the origin, with more rows than columns. For 300
        // things, 168.75 has a root just under 13, so there are 13 columns 53.8 apart, and number
        // 0 starts at x = -350.
        var columns = (int)Math.Ceiling(Math.Sqrt(count * 9 / 16.0));
        var step = 700f / columns;
        return new Vector3((number % columns - columns / 2f) * step, (number / columns - count / columns / 2f) * step, 0);
    }

    private static Atlas Dots()
    {
        var pixels = new byte[64 * 32 * 4];
        // Four bytes a pixel: the fourth is opaque alpha, the others take the low eight bits of
        // the index, so 257 becomes 1.
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (byte)(i % 4 == 3 ? 255 : i);
        return new Atlas("dots", new Texture("dots", 64, 32, pixels), 64, 32,
            [new SpriteData { Name = "a", Width = 32, Height = 32 }, new SpriteData { Name = "b", X = 32, Width = 32, Height = 32 }]);
    }

    private sealed class Mover : Component
    {
        protected override void OnFrame()
        {
            // One unit right on even frames and left on odd ones, so positions change every frame
            // but never drift off.
            var way = new Vector3(Time.Frame % 2 == 0 ? 1 : -1, 0, 0);
            foreach (var child in Object.Children)
                child.LocalPosition += way;
        }
    }
}
