namespace Runemarch.Engine.Drawing;

/// <summary>Shows geometry that its owner fills, with one material a part. Corner colours count.</summary>
public sealed class MeshRenderer : MaterialRenderer
{
    public Geometry? Mesh;

    public override Box Bounds => Mesh is null ? base.Bounds : Mesh.Bounds.In(Object.ToWorld);

    protected internal override void Draw(DrawList list, Camera camera)
    {
        if (Mesh is not { IndexCount: > 0 } mesh)
            return;
        for (var i = 0; i < MaterialCount; i++)
        {
            var (first, count) = mesh.PartOf(i);
            Add(list, mesh, Object.ToWorld, i, first, count);
        }
    }
}
