using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Bones that bend a sprite drawn as a grid.</summary>
public interface IGridBones
{
    int Count { get; }

    /// <summary>They moved since the last time somebody asked.</summary>
    bool HasMoved { get; }

    bool IsDisabled(int bone);

    /// <summary>At rest, in the sprite's space.</summary>
    Vector3 BindPositionOf(int bone);

    Vector3 PositionOf(int bone, SceneObject sprite);

    /// <summary>0..1, by how much it takes a point of the sprite along.</summary>
    float InfluenceOn(int bone, Vector3 point);
}
