using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Server.Messages;

/// <summary>A push that is a list of parts, each with a number and its own fields: most of a player's state travels so.</summary>
public sealed class Parts : FlashBaseRequest
{
    private const int CountAt = 6;

    private int _count;

    public Parts(uint id) : base(id)
    {
        WriteInt32(0);
        WriteInt32(0);
    }

    /// <summary>Begins a part; its fields follow.</summary>
    public Parts Add(int kind, bool isRemoved = false)
    {
        SetInt16(CountAt, ++_count);
        WriteInt32(kind);
        WriteUInt8(isRemoved ? 1 : 0);
        return this;
    }
}

public static class Fields
{
    public static T Bits<T>(this T message, ServerBitArray bits) where T : FlashBaseRequest
    {
        message.WriteInt32(bits.GetRawDataNum());
        foreach (var word in bits.DwordRawData)
            message.WriteUInt32(word);
        return message;
    }

    public static T Bits<T>(this T message, IEnumerable<int> set) where T : FlashBaseRequest
    {
        var bits = new ServerBitArray();
        foreach (var bit in set)
            bits.SetBit(bit, true);
        return message.Bits(bits);
    }

    public static T U8<T>(this T message, int value) where T : FlashBaseRequest
    {
        message.WriteUInt8(value);
        return message;
    }

    public static T U16<T>(this T message, int value) where T : FlashBaseRequest
    {
        message.WriteUInt16(value);
        return message;
    }

    public static T I32<T>(this T message, int value) where T : FlashBaseRequest
    {
        message.WriteInt32(value);
        return message;
    }

    public static T U32<T>(this T message, uint value) where T : FlashBaseRequest
    {
        message.WriteUInt32(value);
        return message;
    }

    public static T I64<T>(this T message, long value) where T : FlashBaseRequest
    {
        message.WriteInt64(value);
        return message;
    }

    public static T Text<T>(this T message, string value) where T : FlashBaseRequest
    {
        message.WriteString(value);
        return message;
    }
}
