using System.Buffers.Binary;

namespace Runemarch.Client.Net;

/// <summary>What one end of a connection has done so far. With both ends' numbers a test knows whether a message is on its way.</summary>
public sealed class Traffic
{
    private int _sent;
    private int _taken;

    /// <summary>The same at both ends; 0 before the greeting.</summary>
    public long Mark { get; private set; }

    public int Sent => Volatile.Read(ref _sent);

    public int Taken => Volatile.Read(ref _taken);

    public void MarkBy(ReadOnlySpan<byte> key) => Mark = BinaryPrimitives.TryReadInt64LittleEndian(key, out var mark) ? mark : 0;

    public void CountSent() => Interlocked.Increment(ref _sent);

    public void CountTaken() => Interlocked.Increment(ref _taken);
}
