using System.Buffers.Binary;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>A moment of speech, packed.</summary>
/// <param name="Length">Bytes of <paramref name="Data"/> that count.</param>
public readonly record struct VoxTalkPacket(VoxTalkCompression Compression, int Length, byte[] Data)
{
    /// <summary>Who speaks.</summary>
    public uint NetworkId { get; init; }

    /// <summary>The speaker's count of packets, from 1.</summary>
    public ulong PacketId { get; init; }
}

/// <summary>A packet of speech on its way: Base64 of speaker, number, codec, length and data.</summary>
public sealed class VoxTalkPacketMessage
{
    private const int NumberAt = 4;
    private const int CodecAt = 12;
    private const int LengthAt = 14;
    private const int DataAt = 18;

    /// <summary>What zlib adds to speech that it can't shorten.</summary>
    private const int MostGrowth = 32;

    public VoxTalkPacket packet;

    /// <summary>To the teammates who listen.</summary>
    public void Serialize() => Send(new FlashBaseRequest(Protocol.CMD_VOXTALK));

    public void Serialize(uint targetPlayerID) => Send(NetSenderGlobal.Instance.MakeCrossPass(Protocol.PASS_TYPE_FRIEND_VOXTALK, targetPlayerID));

    /// <summary>False when the message holds no packet.</summary>
    public bool Deserialize(FlashResponseBase prt) => FromText(prt.ReadC_String(prt.ReadC_StringLen()) ?? "");

    public string ToText()
    {
        var bytes = new byte[DataAt + packet.Data.Length];
        BinaryPrimitives.WriteUInt32LittleEndian(bytes, packet.NetworkId);
        BinaryPrimitives.WriteUInt64LittleEndian(bytes.AsSpan(NumberAt), packet.PacketId);
        BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(CodecAt), (short)packet.Compression);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(LengthAt), packet.Length);
        packet.Data.CopyTo(bytes, DataAt);
        return Convert.ToBase64String(bytes);
    }

    public bool FromText(string text)
    {
        var bytes = new byte[text.Length];
        if (!Convert.TryFromBase64String(text, bytes, out var count) || count < DataAt)
            return false;
        var codec = BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(CodecAt));
        var length = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(LengthAt));
        if (codec > byte.MaxValue || length < 0 || length > Math.Min(count - DataAt, VoxTalkSettings.Instance.SampleSize + MostGrowth))
            return false;
        packet = new VoxTalkPacket((VoxTalkCompression)codec, length, bytes[DataAt..(DataAt + length)])
        {
            NetworkId = BinaryPrimitives.ReadUInt32LittleEndian(bytes),
            PacketId = BinaryPrimitives.ReadUInt64LittleEndian(bytes.AsSpan(NumberAt)),
        };
        return true;
    }

    private void Send(FlashBaseRequest message)
    {
        message.WriteString(ToText());
        NetManager.Instance.Send(message);
    }
}
