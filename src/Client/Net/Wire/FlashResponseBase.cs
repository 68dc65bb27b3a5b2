using System.Buffers.Binary;
using System.Text;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Net;

/// <summary>Reader of a message that the server pushed. What is missing at the end reads as zero or as no text.</summary>
public class FlashResponseBase
{
    public const string charsetMultiByte = "utf-8";

    private const int IdLength = 2;

    private ushort _prt;
    private byte[] _bytes;
    private MemoryStream _buffer;

    public FlashResponseBase(byte[] bytes, int size)
    {
        _bytes = bytes;
        _buffer = new MemoryStream(bytes, 0, size, writable: false, publiclyVisible: true);
        _prt = (ushort)ReadUnsignedShort();
    }

    public ushort prt => _prt;

    public ushort GetPrtType() => _prt;

    /// <summary>Bytes not read yet.</summary>
    public int Left => (int)(_buffer.Length - _buffer.Position);

    /// <summary>Whether that many bytes are left; reads nothing.</summary>
    public bool CheckReadLength(int count) => count >= 0 && count <= Left;

    public sbyte ReadC_Char() => (sbyte)ReadC_BYTE();

    public byte ReadC_BYTE() => Guarded(1) is { IsEmpty: false } at ? at[0] : (byte)0;

    public short ReadC_Short() => (short)ReadC_WORD();

    public ushort ReadC_WORD() => Guarded(2) is { IsEmpty: false } at ? BinaryPrimitives.ReadUInt16LittleEndian(at) : (ushort)0;

    public int ReadC_StringLen() => ReadC_WORD();

    public int ReadC_Int() => Guarded(4) is { IsEmpty: false } at ? BinaryPrimitives.ReadInt32LittleEndian(at) : 0;

    public uint ReadC_DWORD() => (uint)ReadC_Int();

    public long ReadC_LONGLONG() => Guarded(8) is { IsEmpty: false } at ? BinaryPrimitives.ReadInt64LittleEndian(at) : 0;

    public ulong ReadC_DWORDLONG() => (ulong)ReadC_LONGLONG();

    public byte[]? ReadC_Bin(int size) => CheckReadLength(size) ? Guarded(size).ToArray() : null;

    /// <summary>A text in a field of that many bytes; it ends at the first zero byte.</summary>
    public string? ReadC_String(int length) =>
        length > 0 && CheckReadLength(length) ? WireText.BeforeZero(Guarded(length), Encoding.UTF8) : null;

    /// <summary>A word count, then the words. A count beyond the end of the message stops there.</summary>
    public ServerBitArray readC_BitArray()
    {
        var bits = new ServerBitArray();
        var count = Math.Min(ReadC_Int(), Left / 4);
        for (var i = 0; i < count; i++)
            bits.SetRawDataValue(i, ReadC_DWORD());
        return bits;
    }

    /// <summary>That many bytes, or as many as are left.</summary>
    public byte[] ReadUnsignedByteArray(int length) => Guarded(Math.Clamp(length, 0, Left)).ToArray();

    public int ReadShort() => (short)ReadUnsignedShort();

    public int ReadUnsignedShort() => BinaryPrimitives.ReadUInt16LittleEndian(Padded(stackalloc byte[2]));

    public int ReadInt() => BinaryPrimitives.ReadInt32LittleEndian(Padded(stackalloc byte[4]));

    public uint ReadUnsignedInt() => (uint)ReadInt();

    public float ReadFloat() => BinaryPrimitives.ReadSingleLittleEndian(Padded(stackalloc byte[4]));

    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Padded(stackalloc byte[8]));

    public string ReadMultiByte(int length, string charset) =>
        WireText.BeforeZero(ReadUnsignedByteArray(length), Encoding.GetEncoding(charset));

    /// <summary>Back to the first field.</summary>
    public void ResetReadPos() => _buffer.Position = Math.Min(IdLength, _buffer.Length);

    public void Reset()
    {
        _prt = 0;
        _bytes = [];
        _buffer = new MemoryStream(_bytes, writable: false);
    }

    public MemoryStream GetBuffer() => _buffer;

    /// <summary>The next bytes when all of them are there, else none and nothing is read.</summary>
    private ReadOnlySpan<byte> Guarded(int count)
    {
        if (!CheckReadLength(count))
            return default;
        var at = (int)_buffer.Position;
        _buffer.Position = at + count;
        return _bytes.AsSpan(at, count);
    }

    /// <summary>Fills the field with what is there; missing bytes count as zero.</summary>
    private ReadOnlySpan<byte> Padded(Span<byte> field)
    {
        field.Clear();
        _buffer.ReadExactly(field[..Math.Min(field.Length, Left)]);
        return field;
    }
}
