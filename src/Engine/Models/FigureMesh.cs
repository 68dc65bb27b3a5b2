using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>
/// Draws all parts of a flat figure in one piece: those on its object's parent and below it, as far as they stand under no figure
/// of their own. The first material gives the picture.
/// </summary>
public sealed class FigureMesh : MaterialRenderer
{
    private static readonly PictureMaterials materials = new("figure");

    private readonly Geometry geometry = new();
    private readonly List<(FigurePart Part, int Pose, int Look)> parts = [];
    private int hierarchyVersion = -1;
    private Vector3 origin;

    public override Box Bounds
    {
        get
        {
            Refresh();
            return geometry.VertexCount == 0 ? base.Bounds : geometry.Bounds.In(Matrix4x4.CreateTranslation(origin));
        }
    }

    private SceneObject Top => Object.Parent ?? Object;

    protected internal override void Draw(DrawList list, Camera camera)
    {
        Refresh();
        // Without a material it wears the sheet of its parts.
        if (MaterialCount == 0 && parts.Count > 0 && parts[0].Part.Atlas.OrNull() is { } atlas)
            SharedMaterial = materials.For(atlas.Texture);
        Add(list, geometry, Matrix4x4.CreateTranslation(origin));
    }

    private void Refresh()
    {
        var changed = CollectParts();
        for (var i = 0; i < parts.Count; i++)
        {
            var (part, pose, look) = parts[i];
            if (pose == part.Object.PoseVersion && look == part.Version)
                continue;
            parts[i] = (part, part.Object.PoseVersion, part.Version);
            changed = true;
        }
        if (changed)
            Rebuild();
    }

    private void Rebuild()
    {
        // Around the figure's own place, so that its distance decides the order among figures.
        origin = Top.Position;
        geometry.Clear();
        foreach (var (part, _, _) in parts)
        {
            var space = part.Object.ToWorld;
            space.Translation -= origin;
            part.AddTo(geometry, space);
        }
    }

    private bool CollectParts()
    {
        var version = Object.Host!.Drawing.HierarchyVersion;
        if (version == hierarchyVersion)
            return false;
        hierarchyVersion = version;
        parts.Clear();
        Collect(Top);
        // Few and nearly in order: an insertion keeps equal ones as they stand.
        for (var i = 1; i < parts.Count; i++)
        {
            for (var at = i; at > 0 && parts[at - 1].Part.Order > parts[at].Part.Order; at--)
                (parts[at - 1], parts[at]) = (parts[at], parts[at - 1]);
        }
        return true;
    }

    private void Collect(SceneObject thing)
    {
        foreach (var component in thing.ComponentList)
        {
            if (component is FigurePart { Enabled: true, IsDestroyed: false } part)
                parts.Add((part, -1, -1));
        }
        foreach (var child in thing.ChildList)
        {
            if (child.ActiveInHierarchy && !IsFigure(child))
                Collect(child);
        }
    }

    private static bool IsFigure(SceneObject thing)
    {
        foreach (var child in thing.ChildList)
        {
            if (child.Get<FigureMesh>() is not null)
                return true;
        }
        return false;
    }
}
