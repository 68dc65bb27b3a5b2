using System.Buffers.Binary;
using System.Text;

namespace Runemarch.Client.Net;

/// <summary>Writer of one message: its id, then fields in the order written, all little-endian.</summary>
public class FlashBaseRequest
{
    private const int MaxTextBytes = ushort.MaxValue;

    private byte[] _buffer = new byte[1024];
    private int _length;

    public FlashBaseRequest(uint command) => WriteUInt16((int)command);

    public void WriteInt8(int value) => WriteUInt8(value);

    public void WriteUInt8(int value) => Extend(1)[0] = (byte)value;

    public void WriteInt16(int value) => WriteUInt16(value);

    public void WriteUInt16(int value) => BinaryPrimitives.WriteUInt16LittleEndian(Extend(2), (ushort)value);

    public void WriteInt32(int value) => BinaryPrimitives.WriteInt32LittleEndian(Extend(4), value);

    public void WriteUInt32(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Extend(4), value);

    public void WriteInt64(long value) => BinaryPrimitives.WriteInt64LittleEndian(Extend(8), value);

    public void WriteUInt64(ulong value) => BinaryPrimitives.WriteUInt64LittleEndian(Extend(8), value);

    public void WriteFloat(float value) => BinaryPrimitives.WriteSingleLittleEndian(Extend(4), value);

    public void WriteDouble(double value) => BinaryPrimitives.WriteDoubleLittleEndian(Extend(8), value);

    /// <summary>A u16 count of UTF-8 bytes, then the bytes. A text that the count can't hold is cut between two characters.</summary>
    public void WriteString(string? value)
    {
        var text = WireText.Fit(value, MaxTextBytes);
        var count = Encoding.UTF8.GetByteCount(text);
        WriteUInt16(count);
        Encoding.UTF8.GetBytes(text, Extend(count));
    }

    public void WriteBytes(byte[] bytes, int count) => bytes.AsSpan(0, count).CopyTo(Extend(count));

    public void Write(sbyte value) => WriteInt8(value);

    public void Write(byte value) => WriteUInt8(value);

    public void Write(short value) => WriteInt16(value);

    public void Write(ushort value) => WriteUInt16(value);

    public void Write(int value) => WriteInt32(value);

    public void Write(uint value) => WriteUInt32(value);

    public void Write(long value) => WriteInt64(value);

    public void Write(ulong value) => WriteUInt64(value);

    public void Write(float value) => WriteFloat(value);

    public void Write(double value) => WriteDouble(value);

    public void Write(string? value) => WriteString(value);

    public void Write(byte[] value) => WriteBytes(value, value.Length);

    public void SetInt8(int index, int value) => _buffer[index] = (byte)value;

    public void SetInt16(int index, int value) => BinaryPrimitives.WriteUInt16LittleEndian(_buffer.AsSpan(index, 2), (ushort)value);

    public void SetValue(int index, byte value) => SetInt8(index, value);

    public void SetValue(int index, ushort value) => SetInt16(index, value);

    /// <summary>The array behind the message, which may be longer than the message itself.</summary>
    public byte[] GetBuffer(out int length)
    {
        length = _length;
        return _buffer;
    }

    private Span<byte> Extend(int count)
    {
        if (_length + count > _buffer.Length)
            Array.Resize(ref _buffer, Math.Max(_buffer.Length * 2, _length + count));
        _length += count;
        return _buffer.AsSpan(_length - count, count);
    }
}
