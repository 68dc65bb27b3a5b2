/*
 * Looks up components and child objects by walking the tree, mostly depth first and in list order.
 * Component searches pass over destroyed ones. Where activity counts, the child's own switch is
 * asked and not that of the object the search starts from, so a search can start in an inactive
 * tree. Searches by name take inactive objects too.
 */
namespace Runemarch.Engine;

public sealed partial class SceneObject
{
    /// <summary>The first component of a class (or interface) on this object.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found && !component.IsDestroyed)
                return found;
        }
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDestroyed)
                return component;
        }
        return null;
    }

    /// <summary>On the direct children, last to first.</summary>
    public T? GetOnChildren<T>() where T : class
    {
        for (var i = children.Count - 1; i >= 0; i--)
        {
            if (children[i].Get<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>On this object or the nearest one above it.</summary>
    public T? GetAbove<T>() where T : class
    {
        // Inactive objects on the way up count too.
        for (var at = this; at is not null; at = at.parent)
        {
            if (at.Get<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The first on this object or below, parents before children.</summary>
    public T? GetBelow<T>(bool inactiveToo = false) where T : class
    {
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
        {
            // A child that is switched off closes its whole branch, even the parts that are
            // switched on themselves.
            if ((inactiveToo || child.active) && child.GetBelow<T>(inactiveToo) is { } found)
                return found;
        }
        return null;
    }

    public List<T> GetAllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        GetAllBelow(found, inactiveToo);
        return found;
    }

    /// <summary>
    /// Adds to the list without clearing it, an object's own components before those of its
    /// children.
    /// </summary>
    public void GetAllBelow<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        foreach (var component in components)
        {
            if (component is T match && !component.IsDestroyed)
                into.Add(match);
        }
        foreach (var child in children)
        {
            if (inactiveToo || child.active)
                child.GetAllBelow(into, inactiveToo);
        }
    }

    /// <summary>A child by name, depth first; null when there is none.</summary>
    public SceneObject? Find(string name, bool recursive = true)
    {
        foreach (var child in children)
        {
            if (child.Name == name)
                return child;
            // A child's whole branch comes before its next sibling: with children "a" and "x", an
            // "x" inside "a" is found first.
            if (recursive && child.Find(name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>A child by its path of names, "a/b/c".</summary>
    public SceneObject? FindPath(ReadOnlySpan<char> path)
    {
        var at = this;
        // Empty parts count as names, so "a//b" needs a child with an empty name.
        foreach (var range in path.Split('/'))
        {
            var name = path[range];
            SceneObject? next = null;
            foreach (var child in at.children)
            {
                if (name.SequenceEqual(child.Name))
                {
                    // Only the first child of a name is followed, with no way back: if only a
                    // second "a" holds a "b", "a/b" gives null.
                    next = child;
                    break;
                }
            }
            if (next is null)
                return null;
            at = next;
        }
        return at;
    }
}
