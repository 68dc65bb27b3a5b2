using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>All copies of one effect template. They rest, switched off, below the player.</summary>
internal sealed class Pool(SceneObject source, SceneObject home)
{
    private const int Idle = -1;

    private readonly List<SceneObject> sceneObjects = [];

    /// <summary>For each copy the cast that holds it.</summary>
    private readonly List<int> used = [];

    public SceneObject Get(int controlId, Vector3 position, Quaternion rotation)
    {
        var index = used.IndexOf(Idle);
        if (index < 0)
        {
            index = used.Count;
            used.Add(Idle);
            sceneObjects.Add(source.Copy(position, rotation, home));
        }
        // A copy that followed a unit goes with it.
        else if (sceneObjects[index].IsDestroyed)
        {
            sceneObjects[index] = source.Copy(position, rotation, home);
        }
        used[index] = controlId;
        var copy = sceneObjects[index];
        (copy.Position, copy.Rotation, copy.LocalScale) = (position, rotation, source.LocalScale);
        copy.Active = true;
        return copy;
    }

    public bool IsHeld(int controlId, SceneObject copy)
    {
        var index = sceneObjects.IndexOf(copy);
        return index >= 0 && used[index] == controlId;
    }

    public bool Holds(SceneObject copy) => sceneObjects.Contains(copy);

    /// <param name="keep">False throws the copy away; its place is filled again.</param>
    public void Release(SceneObject copy, bool keep)
    {
        used[sceneObjects.IndexOf(copy)] = Idle;
        Host.Current.Tweens.Stop(copy);
        if (!keep)
        {
            copy.Destroy();
            return;
        }
        copy.SetParent(home);
        copy.LocalScale = source.LocalScale;
        copy.Active = false;
    }

    public void Destroy()
    {
        foreach (var copy in sceneObjects)
            copy.Destroy();
    }
}
