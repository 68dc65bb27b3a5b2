/*
 * Carries objects and components through created, enabled, disabled and destroyed, and searches
 * the loaded trees. Waking or sleeping a tree first sets the activity flags and collects its
 * objects, then runs the enabled or disabled hooks over that list. State bits on each component
 * keep a hook from running twice for one change, and Drawing and the frame lists are told before
 * the hook runs. Destroyed objects wait in a list for BuryDead, which Step calls near the end of a
 * frame and Dispose calls once more.
 */
namespace Runemarch.Engine;

public sealed partial class Host
{
    private readonly List<SceneObject> dead = [];

    /// <summary>The first component of a class in all loaded scenes, active or not.</summary>
    public T? FindLoaded<T>() where T : class
    {
        foreach (var root in Roots)
        {
            if (root.GetBelow<T>(inactiveToo: true) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The first active object of a name, or at a path "a/b/c", in all loaded scenes.</summary>
    public SceneObject? FindObject(string nameOrPath)
    {
        // "a/b/c" splits into the name "a" and the rest "b/c". The first name may match at any
        // depth, not just at a root.
        var slash = nameOrPath.IndexOf('/');
        var name = slash < 0 ? nameOrPath : nameOrPath[..slash];
        foreach (var root in Roots)
        {
            var found = FindActive(root, name, slash < 0 ? "" : nameOrPath[(slash + 1)..]);
            if (found is not null)
                return found;
        }
        return null;
    }

    internal void Adopt(SceneObject root)
    {
        if (root.Parent is null)
            Roots.Add(root);
        Drawing.HierarchyChanged();
    }

    internal void HierarchyChanged() => Drawing.HierarchyChanged();

    /// <summary>Created hooks for the whole tree first, parents before children; then the enabled hooks of all that are still active.</summary>
    internal void Activate(SceneObject root)
    {
        var woken = new List<SceneObject>();
        Wake(root, woken);
        foreach (var thing in woken)
        {
            for (var i = 0; i < thing.ComponentList.Count; i++)
            {
                // Asked again for each component, because a hook that ran before may have switched
                // off or destroyed the object.
                if (thing.ActiveInHierarchy && !thing.IsDestroyed)
                    Enable(thing.ComponentList[i]);
            }
        }
        Drawing.HierarchyChanged();
    }

    internal void Deactivate(SceneObject root)
    {
        var asleep = new List<SceneObject>();
        Sleep(root, asleep);
        foreach (var thing in asleep)
        {
            for (var i = 0; i < thing.ComponentList.Count; i++)
            {
                var component = thing.ComponentList[i];
                // Routines depend on the object's activity, not on Enabled, so they stop here even
                // for a disabled component, while EnabledChanged leaves them running.
                Routines.StopAll(component);
                Disable(component);
            }
        }
        Drawing.HierarchyChanged();
    }

    internal void Awaken(Component component)
    {
        Create(component);
        // Asked only after OnCreated, which may have switched the object off.
        if (component.Object.ActiveInHierarchy)
            Enable(component);
        Drawing.HierarchyChanged();
    }

    internal void EnabledChanged(Component component)
    {
        // On an inactive object the new value only waits: Activate reads Enabled later.
        if (component.IsDestroyed || !component.Object.ActiveInHierarchy)
            return;
        if (component.Enabled)
            Enable(component);
        else
            Disable(component);
        Drawing.HierarchyChanged();
    }

    internal void Bury(SceneObject thing)
    {
        dead.Add(thing);
        Drawing.HierarchyChanged();
    }

    internal void DestroyLater(SceneObject thing, double seconds) =>
        Tweens.Call(seconds, () =>
        {
            // Something else may have destroyed it during the wait.
            if (thing.IsAlive())
                thing.Destroy();
        });

    /// <summary>Takes a component off its object at once: gone before the next line.</summary>
    internal void Discard(Component component)
    {
        component.Object.Remove(component);
        LastHooks(component);
        Drawing.HierarchyChanged();
    }

    internal void BuryDead()
    {
        // A destroy hook may destroy more: the list grows while it is walked.
        for (var i = 0; i < dead.Count; i++)
            BuryTree(dead[i]);
        dead.Clear();
    }

    private void BuryTree(SceneObject thing)
    {
        foreach (var component in thing.ComponentList.ToArray())
            LastHooks(component);
        // Cleared after the object's own last hooks and before those of its children.
        thing.SetActiveInHierarchy(false);
        foreach (var child in thing.ChildList.ToArray())
            BuryTree(child);
    }

    private void LastHooks(Component component)
    {
        Routines.StopAll(component);
        Disable(component);
        // A component that was never created gets no OnDestroyed. As the bit is cleared below, a
        // component that is reached twice gets the hook only once.
        if ((component.State & HookState.Created) == 0)
            return;
        component.State &= ~HookState.Created;
        RunHook(component, static c => c.OnDestroyed());
    }

    private void Wake(SceneObject thing, List<SceneObject> woken)
    {
        thing.SetActiveInHierarchy(true);
        woken.Add(thing);
        // OnCreated may add components or switch the object off, so both are checked on each turn.
        for (var i = 0; i < thing.ComponentList.Count && thing.ActiveInHierarchy; i++)
            Create(thing.ComponentList[i]);
        for (var i = 0; i < thing.ChildList.Count && thing.ActiveInHierarchy; i++)
        {
            // A child that a hook has already woken is left out, so that it is not listed twice.
            if (thing.ChildList[i] is { Active: true, ActiveInHierarchy: false } child)
                Wake(child, woken);
        }
    }

    private static void Sleep(SceneObject thing, List<SceneObject> asleep)
    {
        thing.SetActiveInHierarchy(false);
        asleep.Add(thing);
        foreach (var child in thing.ChildList)
        {
            if (child.ActiveInHierarchy)
                Sleep(child, asleep);
        }
    }

    private static void Create(Component component)
    {
        if ((component.State & HookState.Created) != 0 || component.IsDestroyed)
            return;
        // Set before the hook, so that neither a nested call nor a throw leads to a second
        // OnCreated.
        component.State |= HookState.Created;
        RunHook(component, static c => c.OnCreated());
    }

    private void Enable(Component component)
    {
        if (!component.Enabled || component.IsDestroyed || (component.State & HookState.Enabled) != 0)
            return;
        component.State |= HookState.Enabled;
        Drawing.Enabled(component);
        if (component.Hooks != HookSet.None)
        {
            // Each list takes only components with its flags. They join before OnEnabled, so that
            // a hook which disables its own component finds it there to remove.
            frames.Add(component);
            animators.Add(component);
            particles.Add(component);
            lates.Add(component);
            layouts.Add(component);
        }
        RunHook(component, static c => c.OnEnabled());
    }

    private void Disable(Component component)
    {
        if ((component.State & HookState.Enabled) == 0)
            return;
        component.State &= ~HookState.Enabled;
        Drawing.Disabled(component);
        if (component.Hooks != HookSet.None)
        {
            frames.Remove(component);
            animators.Remove(component);
            particles.Remove(component);
            lates.Remove(component);
            layouts.Remove(component);
        }
        RunHook(component, static c => c.OnDisabled());
    }

    private static void RunHook(Component component, Action<Component> hook)
    {
        // A hook that throws is logged here, so the rest of the tree still gets its hooks.
        try
        {
            hook(component);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private static SceneObject? FindActive(SceneObject at, string name, string rest)
    {
        if (!at.ActiveInHierarchy)
            return null;
        // When the rest of the path fails or ends at an inactive object, the search goes on below:
        // for "a/b", an "a" without a "b" does not hide a deeper "a" that has one.
        if (at.Name == name && (rest.Length == 0 ? at : at.FindPath(rest)) is { ActiveInHierarchy: true } match)
            return match;
        foreach (var child in at.Children)
        {
            if (FindActive(child, name, rest) is { } found)
                return found;
        }
        return null;
    }
}
