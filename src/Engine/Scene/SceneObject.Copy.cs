using System.Numerics;

namespace Runemarch.Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// A deep copy with all components and set fields. References inside the copied tree point into the copy, all others stay.
    /// It keeps its local pose, and is created and enabled before the call returns.
    /// </summary>
    public SceneObject Copy(SceneObject? under = null)
    {
        var copy = Duplicate();
        copy.Place(under);
        return copy;
    }

    /// <summary>A copy at a place in the world.</summary>
    public SceneObject Copy(Vector3 position, Quaternion rotation, SceneObject? under = null)
    {
        var copy = Duplicate();
        copy.localRotation = under is null ? rotation : Quaternion.Inverse(under.Rotation) * rotation;
        copy.localPosition = under is null ? position : under.ToLocalPoint(position);
        copy.Place(under);
        return copy;
    }

    private SceneObject Duplicate()
    {
        var copies = new CopyMap();
        var copy = CopyTree(copies);
        copies.CopyFields();
        return copy;
    }

    private void Place(SceneObject? under)
    {
        if (under is not null)
        {
            Attach(under);
        }
        else if (World.CurrentOrNull is Host host)
        {
            EnterHost(host);
            host.Adopt(this);
        }
        MarkMoved();
        ApplyActivity();
    }

    private SceneObject CopyTree(CopyMap copies)
    {
        var copy = new SceneObject(Name, active, Layer)
        {
            Tag = Tag,
            localPosition = localPosition,
            localRotation = localRotation,
            localScale = localScale,
        };
        copies.Add(this, copy);
        foreach (var component in components)
        {
            if (component.IsDestroyed)
                continue;
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            twin.Object = copy;
            twin.Hooks = component.Hooks;
            copy.components.Add(twin);
            copies.Add(component, twin);
        }
        foreach (var child in children)
            child.CopyTree(copies).Attach(copy);
        return copy;
    }
}
