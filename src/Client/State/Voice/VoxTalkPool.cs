using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Arrays with room for the samples of one packet, to be used again. It keeps no others.</summary>
public class VoxTalkPool<T>
{
    private static readonly WorldValue<VoxTalkPool<T>> _instance = new(static () => new VoxTalkPool<T>());

    private readonly Queue<T[]> free = new();

    public static VoxTalkPool<T> Instance => _instance.Value;

    public T[] Get()
    {
        var size = VoxTalkSettings.Instance.SampleSize;
        while (free.TryDequeue(out var array))
        {
            if (array.Length == size)
                return array;
        }
        return new T[size];
    }

    public void Return(T[]? array)
    {
        if (array?.Length == VoxTalkSettings.Instance.SampleSize)
            free.Enqueue(array);
    }
}

public sealed class VoxTalkBytePool : VoxTalkPool<byte>;

public sealed class VoxTalkShortPool : VoxTalkPool<short>;

public sealed class VoxTalkFloatPool : VoxTalkPool<float>;
