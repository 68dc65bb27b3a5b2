using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>Shows geometry with a material a part. Shared materials stay untouched: who changes one asks for the renderer's own.</summary>
public class MeshRenderer : Renderer
{
    public Geometry? Mesh;

    [Saved] private Material?[] shared = [];

    private Material?[]? own;

    /// <summary>Counts instead of the materials' queues when it isn't negative.</summary>
    public int Queue = -1;

    /// <summary>The template's materials, by part of the mesh.</summary>
    public Material?[] SharedMaterials
    {
        get => shared;
        set
        {
            shared = value;
            own = null;
        }
    }

    /// <summary>This renderer's copies, made when first asked for.</summary>
    public Material?[] Materials
    {
        get => own ??= Array.ConvertAll(shared, static material => material?.Copy());
        set => own = value;
    }

    public Material? SharedMaterial
    {
        get => shared.Length == 0 ? null : shared[0];
        set => SharedMaterials = value is null ? [] : [value];
    }

    public Material? Material
    {
        get => Materials.Length == 0 ? null : Materials[0];
        set => Materials = value is null ? [] : [value];
    }

    /// <summary>The box around what it shows, in the world.</summary>
    public virtual Box Bounds => Mesh is null ? new Box(Object.Position, Object.Position) : Mesh.Bounds.In(Object.ToWorld);

    protected Material?[] Shown => own ?? shared;

    protected internal override void Draw(DrawList list, Camera camera)
    {
        if (Mesh is not { IndexCount: > 0 } mesh)
            return;
        var materials = Shown;
        for (var i = 0; i < materials.Length; i++)
        {
            if (materials[i] is not { IsDestroyed: false } material)
                continue;
            var (first, count) = mesh.PartOf(i);
            list.Add(new DrawItem
            {
                Material = material,
                Geometry = mesh,
                ToWorld = Object.ToWorld,
                FirstIndex = first,
                IndexCount = count,
                Queue = Queue >= 0 ? Queue : material.Queue,
            });
        }
    }
}
