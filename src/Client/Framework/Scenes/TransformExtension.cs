using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class TransformExtension
{
    /// <summary>The first object below of that name: each child before its own children, and those before the next child.</summary>
    public static SceneObject? GetChildByName(this SceneObject t, string name, bool recursive) => t.Find(name, recursive);

    /// <summary>Puts an object under another one, in its place, at its size and on its layer.</summary>
    public static void AddChild(this SceneObject t, SceneObject child)
    {
        child.SetParent(t, keepWorldPose: false);
        child.LocalPosition = Vector3.Zero;
        child.LocalRotation = Quaternion.Identity;
        child.LocalScale = Vector3.One;
        if (child.Layer != t.Layer)
            child.SetLayerBelow(t.Layer);
    }
}
