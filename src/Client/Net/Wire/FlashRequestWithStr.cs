using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

/// <summary>A message that may carry a table of texts behind its fields.</summary>
public class FlashRequestWithStr : FlashRequestBase
{
    public const int MAX_STRING_NUM = 10;
    public const string stringCharset = "utf-8";

    private const uint NoCommand = uint.MaxValue;
    private const int TableCountAt = 2;

    private readonly string[] _strings = new string[MAX_STRING_NUM];
    private uint _stringCount;
    private bool _bRefactorString;

    public FlashRequestWithStr()
    {
    }

    public FlashRequestWithStr(uint command)
    {
        if (command != NoCommand)
            writeCommand(command);
    }

    public void writeCommand(uint command)
    {
        writeShort((int)command);
        writeByte(0);
    }

    /// <summary>Puts a text into the table and its index into the fields. The table holds ten.</summary>
    public void writeString(string? text)
    {
        if (_stringCount >= MAX_STRING_NUM)
        {
            Log.Error("text table of the message is full");
            return;
        }
        _strings[_stringCount] = text ?? "";
        writeDword(_stringCount++);
    }

    public void writeStringSerial(string? text) => writeUTF(text);

    /// <summary>Appends the table once; the message is complete afterwards.</summary>
    public FlashRequestWithStr getPacketData()
    {
        if (_bRefactorString)
            return this;
        var table = getPosition();
        for (var i = 0; i < _stringCount; i++)
            writeShort(0);
        for (var i = 0; i < _stringCount; i++)
        {
            var start = getPosition();
            writeUTFBytes(_strings[i]);
            writeByte(0);
            setShort(table + 2 * i, getPosition() - start);
        }
        setByte(TableCountAt, (int)_stringCount);
        _bRefactorString = true;
        return this;
    }

    public override void reset()
    {
        base.reset();
        _stringCount = 0;
        _bRefactorString = false;
    }

    public static int getNumBytesUTF8(string? text) => Encoding.UTF8.GetByteCount(text ?? "");

    public static int getNumBytesMultiByte(string? text) => getNumBytesUTF8(text);
}
