using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Battle.Board;

/// <summary>One figure of a board object: a copy of its template, with a material of its own.</summary>
/// <param name="complaint">What the log says when the template's material is missing.</param>
internal sealed class Figure(string? complaint)
{
    private SceneObject? wrapper;

    /// <summary>The model row that is shown; 0 for none.</summary>
    public int DataID { get; private set; }

    public SceneObject? Model { get; private set; }

    public Animator? Animator { get; private set; }

    public MaterialRenderer? Mesh { get; private set; }

    public Material? Material { get; private set; }

    public SceneObject? Head { get; private set; }

    public SceneObject? LeftHand { get; private set; }

    public SceneObject? RightHand { get; private set; }

    /// <summary>None for things, which look nowhere.</summary>
    public FigureFacing? Facing { get; private set; }

    /// <summary>A copy of a material of the content: a picture or a sheet of them serves as one.</summary>
    public static Material? LoadMaterial(string path, string? name)
    {
        if (path.Length == 0)
            return null;
        return PyxAssetManager.Instance.LoadObject<object>(path, name) switch
        {
            Material material => material.Copy(),
            Atlas sheet => new Material("figure", sheet.Texture),
            Texture picture => new Material("figure", picture),
            _ => null,
        };
    }

    public bool Load(ModelGameData row, SceneObject root) => Load(row, root, row.Pos, row.Scale);

    /// <param name="pos">Its place under the root; all 0 for the template's own.</param>
    /// <param name="scale">0 for the template's own.</param>
    public bool Load(ModelGameData row, SceneObject root, float[] pos, float scale)
    {
        DataID = row.id;
        if (PyxAssetManager.Instance.LoadObject<SceneObject>(row.AssetName, PyxAssetManager.GetAssetName(row.AssetName)) is not { } template)
            return false;
        wrapper = template.Copy(root);
        wrapper.LocalRotation = Quaternion.Identity;
        var place = new Vector3(pos[0], pos[1], pos[2]);
        if (place != Vector3.Zero)
            wrapper.LocalPosition = place;
        if (scale != 0)
            wrapper.LocalScale = new Vector3(scale, 1, scale);
        wrapper.SetLayerBelow(root.Layer);
        Animator = wrapper.Get<Animator>();
        Model = wrapper.Children.Count > 0 ? wrapper.Children[0] : null;
        return Model is not null;
    }

    /// <summary>Gives the figure its own copy of the row's material, in every slot.</summary>
    public void Dress(ModelGameData row)
    {
        Mesh = Model!.GetOnChildren<MaterialRenderer>();
        if (Mesh is null)
            return;
        Material = LoadMaterial(row.MaterialName, PyxAssetManager.GetAssetName(row.MaterialName)) ?? SheetOfParts();
        if (Material is not null)
            Wear(Material);
        else if (complaint is not null)
            Log.Error(complaint);
    }

    /// <summary>A figure of parts brings its picture along.</summary>
    private Material? SheetOfParts() =>
        Model!.GetBelow<FigurePart>(true)?.Atlas.OrNull() is { } sheet ? new Material("figure", sheet.Texture) : null;

    public void Wear(Material material)
    {
        if (Mesh is null)
            return;
        var slots = new Material?[Math.Max(1, Mesh.SharedMaterials.Length)];
        Array.Fill(slots, material);
        Mesh.Materials = slots;
    }

    public void FindPoints()
    {
        Head = Model!.Find("HP_head");
        RightHand = Model.Find("HP_weapon_R");
        LeftHand = Model.Find("HP_weapon_L");
        Facing = Model.GetBelow<FigureFacing>(true);
    }

    public void Show(bool active)
    {
        if (Model is not null)
            Model.Active = active;
    }

    public void Clear()
    {
        wrapper?.Destroy();
        Material?.Destroy();
        (wrapper, Model, Animator, Mesh, Material) = (null, null, null, null, null);
        (Head, LeftHand, RightHand, Facing) = (null, null, null, null);
        DataID = 0;
    }
}
