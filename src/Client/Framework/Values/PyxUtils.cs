/*
 * Switches scene objects on and off, singly or with all below them, frees memory by flags, and
 * shortens paths. The recursive calls keep an order: a parent is switched on before its children
 * and off after them.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

[Flags]
public enum eMemFree
{
    gc = 1,
    unloadUnusedAssets = 2,
    all = gc | unloadUnusedAssets,
}

public static partial class PyxUtils
{
    public static void ActivateRecursively(SceneObject go, bool state)
    {
        if (state)
            Activate(go);
        else
            Deactivate(go);
    }

    /// <summary>The object, then all below it.</summary>
    public static void Activate(SceneObject t)
    {
        t.Active = true;
        // Walks a copied array, so that a child list that changes while objects are switched
        // doesn't disturb the loop.
        foreach (var child in t.Children.ToArray())
            Activate(child);
    }

    /// <summary>All below the object, then itself.</summary>
    public static void Deactivate(SceneObject t)
    {
        foreach (var child in t.Children.ToArray())
            Deactivate(child);
        t.Active = false;
    }

    public static void SetActiveSelf(SceneObject go, bool state) => go.Active = state;

    /// <summary>
    /// Leaves the object itself as it is; each child is switched with all below it.
    /// </summary>
    public static void SetActiveChildren(SceneObject go, bool state)
    {
        foreach (var child in go.Children.ToArray())
            ActivateRecursively(child, state);
    }

    public static bool GetActive(SceneObject? go) => go.IsAlive() && go.ActiveInHierarchy;

    public static void MemFree(eMemFree type)
    {
        // Unloading comes before the collection, so that one call with both flags can also collect
        // what the unloading let go.
        if (type.HasFlag(eMemFree.unloadUnusedAssets))
            PyxAssetManager.Instance.UnloadAssets();
        if (type.HasFlag(eMemFree.gc))
            GC.Collect();
    }

    /// <summary>The path from its "Assets" on.</summary>
    public static string GetTargetLocalPath(string path) => path[Math.Max(0, path.IndexOf("Assets", StringComparison.Ordinal))..];
}
