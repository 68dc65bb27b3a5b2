/*
 * Keeps an object's pose relative to its parent and derives the world pose from it. A changed
 * local value goes through MarkMoved, which flags the whole subtree, and ToWorld rebuilds its
 * matrix only when it is next read. World setters turn their value into the parent's space and
 * store it as local. Code that writes the local fields directly has to call MarkMoved itself, as
 * Copy does through Place.
 */
using System.Numerics;

namespace Runemarch.Engine;

public sealed partial class SceneObject
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 toWorld = Matrix4x4.Identity;
    private bool moved = true;

    /// <summary>Changes whenever this object or one above it moves, turns or changes its size.</summary>
    public int PoseVersion { get; private set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value)
                return;
            localRotation = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            MarkMoved();
        }
    }

    public Vector3 LocalEuler
    {
        get => Angles.ToEuler(localRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Matrix4x4 ToWorld
    {
        get
        {
            if (moved)
            {
                // Vectors are rows here, so the left factor applies first: scale, turn, move, then
                // the parent. Under an unturned parent at x = 10 with scale 2, a local x of 3
                // becomes 3 * 2 + 10 = 16.
                toWorld = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
                toWorld.Translation = localPosition;
                if (parent is not null)
                    toWorld *= parent.ToWorld;
                moved = false;
            }
            return toWorld;
        }
    }

    public Vector3 Position
    {
        get => parent is null ? localPosition : ToWorld.Translation;
        set => LocalPosition = parent is null ? value : parent.ToLocalPoint(value);
    }

    public Quaternion Rotation
    {
        get => parent is null ? localRotation : parent.Rotation * localRotation;
        // Taking the parent's turn off the left leaves the local part; normalizing keeps rounding
        // errors from building up.
        set => LocalRotation = parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value);
    }

    public Vector3 Euler
    {
        get => Angles.ToEuler(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    /// <summary>
    /// Multiplied axis by axis without regard to turns, so under uneven scale a turned object gets
    /// only an approximate value.
    /// </summary>
    public Vector3 WorldScale => parent is null ? localScale : parent.WorldScale * localScale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    /// <summary>A world point in this object's space. An axis of scale 0 gives 0, so that nothing hung from it flies away.</summary>
    public Vector3 ToLocalPoint(Vector3 world)
    {
        // Fails when a scale of 0 flattens the matrix. The steps are then undone one by one: move,
        // turn, scale.
        if (Matrix4x4.Invert(ToWorld, out var inverse))
            return Vector3.Transform(world, inverse);
        var turned = Vector3.Transform(world - Position, Quaternion.Inverse(Rotation));
        var scale = WorldScale;
        return new Vector3(Divide(turned.X, scale.X), Divide(turned.Y, scale.Y), Divide(turned.Z, scale.Z));
    }

    /// <summary>Turned and scaled, not moved.</summary>
    public Vector3 ToWorldVector(Vector3 local) => Vector3.TransformNormal(local, ToWorld);

    /// <summary>
    /// Adding Position cancels the move that ToLocalPoint takes off, which leaves turn and scale.
    /// </summary>
    public Vector3 ToLocalVector(Vector3 world) => ToLocalPoint(world + Position);

    /// <summary>Turned only.</summary>
    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 ToLocalDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    private void MarkMoved()
    {
        // Children that are already flagged are visited too, because their PoseVersion has to
        // change with each move.
        PoseVersion++;
        moved = true;
        foreach (var child in children)
            child.MarkMoved();
    }

    private void KeepWorldScale(Vector3 scale)
    {
        // Finds the local scale that gives the wanted world scale: 3 under a parent of 2 becomes
        // 1.5. An axis with 0 above it has no solution and keeps its local value.
        var above = parent?.WorldScale ?? Vector3.One;
        LocalScale = new Vector3(
            above.X == 0 ? localScale.X : scale.X / above.X,
            above.Y == 0 ? localScale.Y : scale.Y / above.Y,
            above.Z == 0 ? localScale.Z : scale.Z / above.Z);
    }

    private static float Divide(float value, float by) => by == 0 ? 0 : value / by;
}
