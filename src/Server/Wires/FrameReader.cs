using System.Buffers;
using Runemarch.Client.Net;

namespace Runemarch.Server.Wires;

/// <summary>Bytes of a client in, whole messages out. The key moves on with every frame, as the client's does.</summary>
public sealed class FrameReader(byte[] key) : IDisposable
{
    private const int FirstRoom = 4096;

    private readonly byte[] _key = (byte[])key.Clone();
    private byte[] _buffer = ArrayPool<byte>.Shared.Rent(FirstRoom);
    private int _length;

    /// <summary>Room for the next bytes; <see cref="Take"/> tells how many came.</summary>
    public Memory<byte> Room => _buffer.AsMemory(_length);

    /// <summary>Hands over every message that is complete. False when the bytes can't be a client's.</summary>
    public bool Take(int count, Action<byte[]> deliver)
    {
        _length += count;
        var start = 0;
        var needed = FlashSocketImp.HeaderLength + 1;
        while (_length - start > FlashSocketImp.HeaderLength)
        {
            var frame = _buffer.AsSpan(start, _length - start);
            if (!FlashSocketImp.IsSealed(frame))
                return false;
            var payload = FlashSocketImp.LengthOf(frame);
            needed = payload + FlashSocketImp.HeaderLength;
            if (frame.Length < needed)
                break;
            var isCrypted = ((frame[3] ^ payload) & FlashCryptStream.PACKET_FLAG_CRYPTED) != 0;
            deliver(Restore(frame.Slice(FlashSocketImp.HeaderLength, payload), isCrypted));
            start += needed;
        }
        MakeRoom(start, needed);
        return true;
    }

    public void Dispose()
    {
        ArrayPool<byte>.Shared.Return(_buffer);
        _buffer = [];
        _length = 0;
    }

    private byte[] Restore(ReadOnlySpan<byte> payload, bool isCrypted)
    {
        var message = payload.ToArray();
        if (!isCrypted)
            return message;
        FlashCryptStream.Scramble(message, _key, 0);
        for (var i = 0; i < _key.Length; i++)
            _key[i] += (byte)message.Length;
        return message;
    }

    /// <summary>Moves the rest to the front; the buffer grows no further than the frame that has begun.</summary>
    private void MakeRoom(int start, int needed)
    {
        var rest = _buffer.AsSpan(start, _length - start);
        _length = rest.Length;
        if (needed <= _buffer.Length)
        {
            rest.CopyTo(_buffer);
            return;
        }
        var larger = ArrayPool<byte>.Shared.Rent(needed);
        rest.CopyTo(larger);
        ArrayPool<byte>.Shared.Return(_buffer);
        _buffer = larger;
    }
}
