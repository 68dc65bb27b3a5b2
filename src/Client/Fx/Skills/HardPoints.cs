/*
 * Finds the head and weapon objects of a body by name below its root and remembers them, with a
 * noted position to fall back on; being a mutable struct, it remembers only in the copy it is
 * called on.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>The parts of a body at which effects appear. What was found once is kept while it is active.</summary>
public struct HardPoints(Vector3 position, SceneObject? root, SceneObject? head = null, SceneObject? weaponR = null, SceneObject? weaponL = null)
{
    /// <summary>Where the root stood when this was noted; counts for every part that is missing.</summary>
    public Vector3 position = position;

    public SceneObject? root = root;
    public SceneObject? head = head;
    public SceneObject? weaponR = weaponR;
    public SceneObject? weaponL = weaponL;

    /// <summary>
    /// None gives null, and Root needs no search. Any other part looks up all three, so the next
    /// question is usually answered from the fields.
    /// </summary>
    public SceneObject? GetTransform(HardPointLocation part)
    {
        if (part == HardPointLocation.Root)
            return root.OrNull();
        if (part is not (HardPointLocation.Head or HardPointLocation.WeaponRight or HardPointLocation.WeaponLeft))
            return null;
        FindHardPoints();
        return part switch
        {
            HardPointLocation.Head => head,
            HardPointLocation.WeaponRight => weaponR,
            _ => weaponL,
        };
    }

    /// <summary>
    /// A missing head gives the noted position, not the place where the root is now.
    /// </summary>
    public Vector3 GetPosition(HardPointLocation part) => GetTransform(part)?.Position ?? position;

    public void FindHardPoints()
    {
        if (!root.IsAlive())
            return;
        head = Find(head, "HP_head");
        weaponR = Find(weaponR, "HP_weapon_R");
        weaponL = Find(weaponL, "HP_weapon_L");
    }

    /// <summary>
    /// A part that was not found stays null and is searched for again at each call.
    /// </summary>
    private readonly SceneObject? Find(SceneObject? known, string name) =>
        known is { IsDestroyed: false, ActiveInHierarchy: true } ? known : FindActive(root!, name);

    private static SceneObject? FindActive(SceneObject below, string name)
    {
        foreach (var child in below.Children)
        {
            // Skips the whole branch, so a part below a switched-off model is not found.
            if (!child.Active)
                continue;
            if (child.Name == name)
                return child;
            if (FindActive(child, name) is { } found)
                return found;
        }
        return null;
    }
}
