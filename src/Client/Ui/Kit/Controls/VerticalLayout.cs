using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Spreads blocks over the height of the picture, with equal gaps above, between and below them: once whenever it is enabled.</summary>
public sealed class VerticalLayout : Component
{
    public Element[] elements = [];

    public void Refresh()
    {
        if (Object.GetAbove<Camera>() is not { } camera)
            return;
        var (top, bottom) = (HeightOf(camera, 1), HeightOf(camera, 0));
        var gap = (MathF.Abs(top - bottom) - elements.Sum(static element => element.size.Y)) / (elements.Length + 1);
        var below = gap;
        foreach (var element in elements)
        {
            if (element.transform is { } block)
                block.LocalPosition = block.LocalPosition with { Y = top - below - element.offset.Y };
            below += gap + element.size.Y;
        }
    }

    protected override void OnFrame()
    {
        Refresh();
        Enabled = false;
    }

    private float HeightOf(Camera camera, float share) => Object.ToLocalPoint(camera.ViewportToWorld(new Vector3(0, share, 0))).Y;

    [SavedRecord]
    public sealed class Element
    {
        /// <summary>Without one the element keeps its room free.</summary>
        public SceneObject? transform;

        public Vector2 size = new(100, 100);

        /// <summary>The block's upper edge, seen from its place.</summary>
        public Vector2 offset;
    }
}
