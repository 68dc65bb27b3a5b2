using System.Buffers.Binary;
using System.Text;

namespace Runemarch.Client.Net;

/// <summary>Reader of a reply. What is missing at the end reads as zero or as an empty text.</summary>
public class FlashAsyncResponse
{
    private readonly byte[] _buffer;
    private readonly int _offset;
    private readonly int _length;
    private int _position;

    public FlashAsyncResponse(byte[] buffer) : this(buffer, 0, buffer.Length)
    {
    }

    public FlashAsyncResponse(byte[] buffer, int index, int count)
    {
        _buffer = buffer;
        _offset = _position = index;
        _length = index + count;
        responseId = ReadUInt16();
    }

    public ushort responseId { get; }

    /// <summary>Bytes not read yet.</summary>
    public int Left => _length - _position;

    public sbyte ReadInt8() => (sbyte)ReadUInt8();

    public byte ReadUInt8() => Take(1, out var at) ? _buffer[at] : (byte)0;

    public short ReadInt16() => (short)ReadUInt16();

    public ushort ReadUInt16() => Take(2, out var at) ? BinaryPrimitives.ReadUInt16LittleEndian(_buffer.AsSpan(at)) : (ushort)0;

    public int ReadInt32() => Take(4, out var at) ? BinaryPrimitives.ReadInt32LittleEndian(_buffer.AsSpan(at)) : 0;

    public uint ReadUInt32() => (uint)ReadInt32();

    public long ReadInt64() => Take(8, out var at) ? BinaryPrimitives.ReadInt64LittleEndian(_buffer.AsSpan(at)) : 0;

    public ulong ReadUInt64() => (ulong)ReadInt64();

    public float ReadFloat() => BitConverter.Int32BitsToSingle(ReadInt32());

    public double ReadDouble() => BitConverter.Int64BitsToDouble(ReadInt64());

    /// <summary>A u16 count of UTF-8 bytes, then the bytes; the count is used up even when the bytes are missing.</summary>
    public string ReadString()
    {
        int count = ReadUInt16();
        return count > 0 && Take(count, out var at) ? Encoding.UTF8.GetString(_buffer, at, count) : "";
    }

    public byte[]? ReadBytes(int count) => Take(count, out var at) ? _buffer.AsSpan(at, count).ToArray() : null;

    /// <summary>Skips that many bytes when they are there.</summary>
    public bool CheckReadLength(int count) => Take(count, out _);

    /// <summary>The whole region, id included.</summary>
    public ReadOnlySpan<byte> Whole => _buffer.AsSpan(_offset, _length - _offset);

    public byte[] ToArray() => Whole.ToArray();

    private bool Take(int count, out int at)
    {
        at = _position;
        if (count < 0 || count > Left)
            return false;
        _position += count;
        return true;
    }
}
