using System.Runtime.CompilerServices;

namespace Runemarch.Engine;

/// <summary>
/// Everything that changes while a game runs hangs on one world, so that several games live in one process.
/// Statics that game code offers read the world that was entered on this thread, through a <see cref="WorldValue{T}"/>.
/// </summary>
public class World
{
    [ThreadStatic] private static World? current;
    private static int slotCount;

    private object?[] slots = new object?[64];

    /// <summary>Under this key masked numbers stand in memory until the game draws one of its own.</summary>
    public const int FirstNumberKey = 0x5A17C3E9;

    /// <summary>The key of this world's masked numbers. Every read of one asks for it: a field is found much faster than a <see cref="WorldValue{T}"/>.</summary>
    public int NumberKey = FirstNumberKey;

    public Clock Clock { get; } = new();

    /// <summary>Chance for looks only; battle rules have their own generator.</summary>
    public Chance Chance { get; } = new();

    /// <summary>True from the moment the program is told to quit, before any disable or destroy hook runs.</summary>
    public bool IsShuttingDown { get; protected set; }

    public static World Current
    {
        // Masked numbers ask for the world at every read, so the way that finds one stays short enough to inline.
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => current ?? NoWorld();
    }

    public static World? CurrentOrNull => current;

    /// <summary>Makes this the current world of the thread until the scope is disposed.</summary>
    public Scope Enter()
    {
        var scope = new Scope(current);
        current = this;
        return scope;
    }

    private static World NoWorld() => throw new InvalidOperationException(
        "No game runs on this thread: step a Host, or enter a World first.");

    internal static int NewSlot() => Interlocked.Increment(ref slotCount) - 1;

    internal object? this[int slot]
    {
        get => (uint)slot < (uint)slots.Length ? slots[slot] : null;
        set
        {
            if (slot >= slots.Length)
                Array.Resize(ref slots, Math.Max(slot + 1, slots.Length * 2));
            slots[slot] = value;
        }
    }

    public readonly struct Scope : IDisposable
    {
        private readonly World? before;

        internal Scope(World? before) => this.before = before;

        public void Dispose() => current = before;
    }
}
