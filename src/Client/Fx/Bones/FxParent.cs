using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>At its start, hangs parts of an effect on named points of what the effect was put under.</summary>
public sealed class FxParent : Component
{
    public Bind[] binds = [];

    /// <summary>The first of that name, the object itself before those below it.</summary>
    internal static SceneObject? FindPoint(SceneObject under, string name, bool inactiveToo)
    {
        if (!inactiveToo && !under.Active)
            return null;
        return under.Name == name ? under : under.Children.Select(child => FindPoint(child, name, inactiveToo)).FirstOrDefault(static found => found is not null);
    }

    protected override void OnStart()
    {
        if (Object.Parent is not { } holder)
            return;
        var targets = Array.ConvertAll(binds, bind => FindPoint(holder, bind.hardpoint, false));
        for (var i = 0; i < binds.Length; i++)
            binds[i].SetTarget(targets[i]);
    }

    [SavedRecord]
    public sealed class Bind
    {
        public string hardpoint = "";
        public SceneObject obj = null!;
        public Vector3 position;
        public Vector3 rotation;
        public Vector3 scale = Vector3.One;

        /// <summary>Without a target the part stands free in the world.</summary>
        public void SetTarget(SceneObject? target)
        {
            obj.SetParent(target, keepWorldPose: false);
            (obj.LocalPosition, obj.LocalEuler, obj.LocalScale) = (position, rotation, scale);
        }
    }
}
