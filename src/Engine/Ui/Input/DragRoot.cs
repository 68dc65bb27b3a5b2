namespace Runemarch.Engine;

/// <summary>What is being dragged hangs here, above everything else of its screen.</summary>
public sealed class DragRoot : Component
{
    private static readonly WorldValue<List<DragRoot>> awake = new(static () => []);

    /// <summary>The root of the screen on which a thing stands; else the one that woke up last.</summary>
    public static SceneObject? Of(SceneObject thing)
    {
        var roots = awake.Value;
        for (var above = thing; above is not null; above = above.Parent)
        {
            for (var i = roots.Count - 1; i >= 0; i--)
            {
                if (IsBelow(roots[i].Object, above))
                    return roots[i].Object;
            }
        }
        return roots.Count > 0 ? roots[^1].Object : null;
    }

    protected internal override void OnEnabled() => awake.Value.Add(this);

    protected internal override void OnDisabled() => awake.Value.Remove(this);

    private static bool IsBelow(SceneObject thing, SceneObject above)
    {
        for (var at = thing; at is not null; at = at.Parent)
        {
            if (at == above)
                return true;
        }
        return false;
    }
}
