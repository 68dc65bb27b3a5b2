/*
 * Draws a sprite as a grid of cells whose corners follow bones. FillGrid lays out flat cells and
 * Bend then shifts all corners in place, so the quads must hold nothing else. How strongly a bone
 * pulls at a corner is measured on the flat grid and kept in influences until the component, the
 * box or the number of values changes. Without usable bones, one plain quad is drawn.
 */
using System.Numerics;

namespace Runemarch.Engine;

public abstract partial class UIBasicSprite
{
    private const int GridSide = 8;

    /// <summary>Bends a sprite of the type <see cref="Type.GridFill"/>; a component that is off bends nothing.</summary>
    public Component? boneGroup;

    private float[] influences = [];
    private (Component? Bones, Vector4 Box) influencesFor;

    internal override bool IsAnimated => kind == Type.GridFill && Bones is { HasMoved: true };

    private IGridBones? Bones => boneGroup is { IsDestroyed: false, IsActiveAndEnabled: true } ? boneGroup as IGridBones : null;

    private void FillGrid(Quads into, Vector4 box, uint color)
    {
        var picture = DrawingPicture;
        if (Bones is not { } bones)
        {
            into.Add(box, picture, color);
            return;
        }
        for (var x = 0; x < GridSide; x++)
        {
            for (var y = 0; y < GridSide; y++)
                into.Add(Cell(box, x, y), Cell(picture, x, y), color);
        }
        Bend(into, bones, box);
    }

    /// <summary>
    /// Edges are worked out from the whole, so neighbouring cells get the same number and no gap
    /// opens.
    /// </summary>
    private static Vector4 Cell(Vector4 whole, int x, int y) => new(
        Lerp(whole.X, whole.Z, x / (float)GridSide),
        Lerp(whole.Y, whole.W, y / (float)GridSide),
        Lerp(whole.X, whole.Z, (x + 1) / (float)GridSide),
        Lerp(whole.Y, whole.W, (y + 1) / (float)GridSide));

    private void Bend(Quads quads, IGridBones bones, Vector4 box)
    {
        var known = influences.Length == quads.Count * bones.Count && influencesFor == (boneGroup, box);
        if (!known)
            influences = new float[quads.Count * bones.Count];
        influencesFor = (boneGroup, box);
        // Each bone's way from its bind place, found once for all corners. The limit of 64 bounds
        // the stack memory; later bones bend nothing.
        Span<Vector3> ways = stackalloc Vector3[Math.Min(bones.Count, 64)];
        for (var bone = 0; bone < ways.Length; bone++)
            ways[bone] = bones.IsDisabled(bone) ? Vector3.Zero : bones.PositionOf(bone, Object) - bones.BindPositionOf(bone);
        for (var i = 0; i < quads.Count; i++)
        {
            ref var corner = ref quads.Corners[i];
            // Counting from 1 damps the pull: one bone of influence 1 that moved by 10 shifts a
            // corner by 5, two such bones by 20 / 3.
            var (sum, count) = (Vector3.Zero, 1);
            for (var bone = 0; bone < ways.Length; bone++)
            {
                ref var influence = ref influences[i * bones.Count + bone];
                // Disabled bones are measured too, so the kept values still serve once they are
                // enabled.
                if (!known)
                    influence = bones.InfluenceOn(bone, new Vector3(corner.X, corner.Y, 0));
                if (influence == 0 || bones.IsDisabled(bone))
                    continue;
                sum += ways[bone] * influence;
                count++;
            }
            if (count > 1)
                (corner.X, corner.Y) = (corner.X + sum.X / count, corner.Y + sum.Y / count);
        }
    }
}
