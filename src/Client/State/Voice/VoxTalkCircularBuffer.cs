namespace Runemarch.Client.State;

/// <summary>The last few of something; one more pushes the oldest out.</summary>
public sealed class VoxTalkCircularBuffer<T>(int capacity)
{
    private int head;

    public T[] Data { get; } = new T[capacity];

    public int Count { get; private set; }

    /// <summary>Where the oldest lies.</summary>
    public int TailIndex { get; private set; }

    public int Capacity => Data.Length;

    public bool HasItems => Count > 0;

    public void Add(T item)
    {
        if (Count == Capacity)
            TailIndex = After(TailIndex);
        Data[head] = item;
        head = After(head);
        Count = Math.Min(Capacity, Count + 1);
    }

    public T Remove()
    {
        ArgumentOutOfRangeException.ThrowIfZero(Count);
        var oldest = Data[TailIndex];
        TailIndex = After(TailIndex);
        Count--;
        return oldest;
    }

    /// <summary>Moves on by one; false when the newest has been passed.</summary>
    public bool NextIndex(ref int index) => (index = After(index)) != head;

    private int After(int index) => (index + 1) % Capacity;
}
