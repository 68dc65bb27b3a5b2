/*
 * Finds by reflection which hooks a component class overrides and keeps the answer per type, so
 * that later components of the class need no new lookup.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Runemarch.Engine;

/// <summary>Which hooks a component class overrides: a class without a frame hook costs nothing a frame.</summary>
[Flags]
internal enum HookSet : byte
{
    None = 0,
    Start = 1,
    Frame = 2,
    Animate = 4,
    Particles = 8,
    Late = 16,
    Layout = 32,
}

internal static class HookSets
{
    private static readonly ConcurrentDictionary<Type, HookSet> known = new();

    private static readonly (string Method, HookSet Flag)[] hooks =
    [
        (nameof(Component.OnStart), HookSet.Start),
        (nameof(Component.OnFrame), HookSet.Frame),
        (nameof(Component.OnAnimate), HookSet.Animate),
        (nameof(Component.OnParticles), HookSet.Particles),
        (nameof(Component.OnLateFrame), HookSet.Late),
        (nameof(Component.OnLayout), HookSet.Layout),
    ];

    /// <summary>
    /// Threads that race on a new type may both work out the set, but they get the same one.
    /// </summary>
    public static HookSet Of(Type type) => known.GetOrAdd(type, static t =>
    {
        var set = HookSet.None;
        foreach (var (method, flag) in hooks)
        {
            var found = t.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, Type.EmptyTypes);
            // The lookup gives the most derived version, so a declaring type other than Component
            // means an override. A class with its own OnStart and OnLateFrame gets 1 | 16 = 17.
            if (found!.DeclaringType != typeof(Component))
                set |= flag;
        }
        return set;
    });
}
