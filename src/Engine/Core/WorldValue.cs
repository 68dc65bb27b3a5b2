using System.Runtime.CompilerServices;

namespace Runemarch.Engine;

/// <summary>A static that belongs to the running world: one slot a variable, one array access a read.</summary>
public sealed class WorldValue<T>
{
    private sealed class Cell
    {
        public T Value = default!;
    }

    private readonly int slot = World.NewSlot();
    private readonly Func<T>? first;

    public WorldValue()
    {
    }

    /// <param name="first">Makes the value at the first read in each world.</param>
    public WorldValue(Func<T> first) => this.first = first;

    public ref T Value
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get
        {
            var cell = World.Current[slot];
            return ref cell is null ? ref Create().Value : ref Unsafe.As<Cell>(cell).Value;
        }
    }

    private Cell Create()
    {
        var cell = new Cell();
        World.Current[slot] = cell;
        if (first is not null)
            cell.Value = first();
        return cell;
    }
}
