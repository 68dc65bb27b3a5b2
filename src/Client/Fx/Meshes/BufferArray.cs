/*
 * Stores its items at the front of an array that Lengthen enlarges ahead of need, so Length counts
 * the items and Capacity the room. Clearing resets the count alone, and the room stays for reuse.
 */
namespace Runemarch.Client.Fx;

/// <summary>A list that keeps its room and forgives a wrong index.</summary>
public sealed class BufferArray<T>
{
    private const int buffer = 16;

    private T[] array = [];

    public int Length { get; private set; }

    public int Capacity => array.Length;

    public ReadOnlySpan<T> Items => array.AsSpan(0, Length);

    public T? this[int index] => Get(index);

    public void Clear() => Length = 0;

    public void Add(T item)
    {
        Lengthen(Length + 1);
        array[Length - 1] = item;
    }

    public void AddAtFirst(T item)
    {
        Lengthen(Length + 1);
        Array.Copy(array, 0, array, 1, Length - 1);
        array[0] = item;
    }

    public void Set(int index, T item)
    {
        if (index >= 0 && index < Length)
            array[index] = item;
    }

    public T? Get(int index) => index >= 0 && index < Length ? array[index] : default;

    public void SetArray(ICollection<T> items)
    {
        Lengthen(items.Count);
        items.CopyTo(array, 0);
    }

    public T[] ToArray() => Items.ToArray();

    private void Lengthen(int length)
    {
        // The added room grows with the request: from empty, 1 item gives 0 + 0 + 16 = 16 places,
        // and the 17th gives 16 + 16 + 16 = 48.
        if (length > array.Length)
            Array.Resize(ref array, array.Length + length / buffer * buffer + buffer);
        Length = length;
    }
}
