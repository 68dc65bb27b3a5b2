using System.Buffers.Binary;
using System.Text;

namespace Runemarch.Client.Net;

/// <summary>The older message writer, on which the simple commands are built.</summary>
public class FlashRequestBase
{
    protected byte[] _writer = new byte[1024];
    protected int _length;

    public void writeByte(int value) => Extend(1)[0] = (byte)value;

    public void writeShort(int value) => BinaryPrimitives.WriteUInt16LittleEndian(Extend(2), (ushort)value);

    public void writeInt(int value) => BinaryPrimitives.WriteInt32LittleEndian(Extend(4), value);

    public void writeDword(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Extend(4), value);

    public void writeFloat(float value) => BinaryPrimitives.WriteSingleLittleEndian(Extend(4), value);

    public void writeDouble(double value) => BinaryPrimitives.WriteDoubleLittleEndian(Extend(8), value);

    public void writeUTF(string? text)
    {
        var fitting = WireText.Fit(text, ushort.MaxValue);
        writeShort(Encoding.UTF8.GetByteCount(fitting));
        writeUTFBytes(fitting);
    }

    public void writeUTFBytes(string? text) => WriteText(text, Encoding.UTF8);

    public void writeMultiByte(string? text, string charset) => WriteText(text, Encoding.GetEncoding(charset));

    public void setShort(int position, int value) => BinaryPrimitives.WriteUInt16LittleEndian(_writer.AsSpan(position, 2), (ushort)value);

    public void setByte(int position, int value) => _writer[position] = (byte)value;

    public int getPosition() => _length;

    public virtual void reset() => _length = 0;

    /// <summary>The array behind the message, which may be longer than the message itself.</summary>
    public byte[] getSendBytesArray(out int length)
    {
        length = _length;
        return _writer;
    }

    private void WriteText(string? text, Encoding encoding)
    {
        text ??= "";
        encoding.GetBytes(text, Extend(encoding.GetByteCount(text)));
    }

    private Span<byte> Extend(int count)
    {
        if (_length + count > _writer.Length)
            Array.Resize(ref _writer, Math.Max(_writer.Length * 2, _length + count));
        _length += count;
        return _writer.AsSpan(_length - count, count);
    }
}
