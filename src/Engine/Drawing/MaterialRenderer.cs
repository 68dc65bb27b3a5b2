using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>Shows geometry with materials. Shared ones stay untouched: who changes one asks for the renderer's own.</summary>
public abstract class MaterialRenderer : Renderer
{
    /// <summary>Counts instead of the materials' queues when it isn't negative.</summary>
    public int Queue = -1;

    /// <summary>Fades all that it shows.</summary>
    public float Opacity = 1;

    [Saved] private Material?[] shared = [];

    private Material?[]? own;
    private MaterialOverrides? overrides;

    /// <summary>The template's materials.</summary>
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

    /// <summary>Values that stand over the materials' on this renderer alone.</summary>
    public MaterialOverrides Overrides => overrides ??= new MaterialOverrides();

    protected int MaterialCount => (own ?? shared).Length;

    /// <summary>What one of the materials looks like now; null when there is none.</summary>
    protected Material? Shown(int index)
    {
        var material = (own ?? shared)[index].OrNull();
        return material is null || overrides is null ? material : overrides.Over(material, index);
    }

    protected void Add(DrawList list, Geometry geometry, in Matrix4x4 toWorld, int index = 0, int firstIndex = 0, int indexCount = -1)
    {
        if (index >= MaterialCount || Shown(index) is not { } material)
            return;
        list.Add(new DrawItem
        {
            Material = material,
            Geometry = geometry,
            ToWorld = toWorld,
            FirstIndex = firstIndex,
            IndexCount = indexCount,
            Queue = Queue >= 0 ? Queue : material.Queue,
            Alpha = Opacity,
        });
    }
}
