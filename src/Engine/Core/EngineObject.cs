using System.Diagnostics.CodeAnalysis;

namespace Runemarch.Engine;

/// <summary>Something that can be destroyed while others still refer to it. <see cref="EngineObjects.IsAlive"/> is the one test.</summary>
public abstract class EngineObject
{
    private static int lastId;

    /// <summary>A stable number for each object, templates included.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref lastId);

    public bool IsDestroyed { get; private protected set; }
}

public static class EngineObjects
{
    /// <summary>There, and not destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? thing) => thing is { IsDestroyed: false };

    /// <summary>The object itself, or null when it is missing or destroyed: for "??" and "?.".</summary>
    public static T? OrNull<T>(this T? thing) where T : EngineObject => thing is { IsDestroyed: false } ? thing : null;
}
