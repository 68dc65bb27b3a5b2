namespace Runemarch.Client.Net;

/// <summary>
/// The bytes of one frame, flag byte first and payload behind it, scrambled or restored on their way through.
/// Position -1 is the flag byte.
/// </summary>
public sealed class FlashCryptStream : Stream
{
    public const byte PACKET_FLAG_CRYPTED = 1;

    private readonly byte[] _Buffer;
    private readonly int _Offset;
    private readonly int _Length;
    private int _Position;

    public FlashCryptStream(int capacity) : this(new byte[capacity])
    {
    }

    public FlashCryptStream(byte[] buffer) : this(buffer, 0, buffer.Length)
    {
    }

    public FlashCryptStream(byte[] buffer, int index, int count)
    {
        _Buffer = buffer;
        _Offset = index;
        _Length = count;
        _Position = index - 1;
    }

    public byte[]? Key { get; set; }

    public byte Flag { get; set; }

    public override bool CanRead => true;

    public override bool CanSeek => false;

    public override bool CanWrite => true;

    public override long Length => _Length;

    public override long Position
    {
        get => _Position - _Offset;
        set => _Position = _Offset + (int)value;
    }

    private bool IsFlagNext => _Position < _Offset;

    private int PayloadLeft => _Offset + _Length - _Position;

    private bool IsCrypted => Key is not null && (Flag & PACKET_FLAG_CRYPTED) != 0;

    public override void Flush()
    {
    }

    /// <summary>Returns the number of payload bytes; the flag byte isn't counted.</summary>
    public override int Read(byte[] buffer, int offset, int count)
    {
        if (count <= 0)
            return 0;
        if (IsFlagNext)
        {
            buffer[offset++] = Flag;
            count--;
            _Position = _Offset;
        }
        var taken = Math.Min(count, PayloadLeft);
        Move(_Buffer.AsSpan(_Position, taken), buffer.AsSpan(offset, taken));
        return taken;
    }

    public override void Write(byte[] buffer, int offset, int count)
    {
        if (count <= 0)
            return;
        if (IsFlagNext)
        {
            Flag = buffer[offset++];
            count--;
            _Position = _Offset;
        }
        var taken = Math.Min(count, PayloadLeft);
        Move(buffer.AsSpan(offset, taken), _Buffer.AsSpan(_Position, taken));
    }

    public override int ReadByte()
    {
        if (IsFlagNext)
        {
            _Position = _Offset;
            return Flag;
        }
        if (PayloadLeft <= 0)
            return -1;
        Span<byte> one = stackalloc byte[1];
        Move(_Buffer.AsSpan(_Position, 1), one);
        return one[0];
    }

    public override void WriteByte(byte value)
    {
        if (IsFlagNext)
        {
            Flag = value;
            _Position = _Offset;
        }
        else if (PayloadLeft > 0)
        {
            Move([value], _Buffer.AsSpan(_Position, 1));
        }
    }

    public override long Seek(long offset, SeekOrigin origin) => Position;

    public override void SetLength(long value)
    {
    }

    /// <summary>The payload up to the present position.</summary>
    public byte[] ToArray() => _Buffer.AsSpan(_Offset, Passed).ToArray();

    public byte[] GetBuffer() => _Buffer;

    /// <summary>Changes the key by the length of the frame that went out, as the server does with its copy.</summary>
    public void AdvanceKey()
    {
        if (!IsCrypted)
            return;
        var key = Key!;
        for (var i = 0; i < key.Length; i++)
            key[i] += (byte)Passed;
    }

    private int Passed => Math.Max(_Position - _Offset, 0);

    private void Move(ReadOnlySpan<byte> from, Span<byte> to)
    {
        from.CopyTo(to);
        if (IsCrypted)
            Scramble(to, Key!, Passed);
        _Position += from.Length;
    }

    /// <summary>Combines bytes with the key, which starts again with every payload. Doing it twice restores them.</summary>
    public static void Scramble(Span<byte> bytes, ReadOnlySpan<byte> key, int payloadIndex)
    {
        var k = payloadIndex % key.Length;
        for (var i = 0; i < bytes.Length; i++)
        {
            bytes[i] ^= key[k];
            if (++k == key.Length)
                k = 0;
        }
    }
}
