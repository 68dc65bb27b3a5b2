/*
 * Checks the wire format byte by byte: the request writers, the readers for replies and pushes,
 * and the stream that scrambles frames. Numbers are little-endian throughout. Readers must survive
 * messages that are too short or that claim more than they hold, giving zeros, null or empty
 * results instead of throwing.
 */
using Runemarch.Client.Net;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Net;

public class CodecTests
{
    [Fact]
    public void Writers_give_the_agreed_bytes()
    {
        var simple = new FlashRequestWithStr(326);
        simple.writeDword(55);
        simple.writeInt(40);
        // The number 326 is 0x0146; the 00 after it counts the table texts, and then come the two
        // values.
        Assert.Equal("46010037000000280000 00".Replace(" ", ""), Hex(simple));

        var table = new FlashRequestWithStr(2);
        table.writeString("ab");
        table.writeString("");
        // The number and the count 2, then each text's index in the place where it was written,
        // then the lengths 3 and 1 with their closing zeros, then the texts.
        Assert.Equal("020002 00000000 01000000 0300 0100 616200 00".Replace(" ", ""), Hex(table));
        // Asking again must not append the table a second time.
        Assert.Equal("020002 00000000 01000000 0300 0100 616200 00".Replace(" ", ""), Hex(table));

        var texts = new FlashBaseRequest(9);
        texts.WriteString("");
        texts.WriteString(null);
        texts.WriteString("äöü");
        // Here the count of UTF-8 bytes stands before the text, without a closing zero; null is
        // written like an empty text.
        Assert.Equal("0900 0000 0000 0600 C3A4 C3B6 C3BC".Replace(" ", ""), Hex(texts));

        var awaited = new FlashAsyncRequest(329) { requestId = 0x8001 };
        awaited.WriteUInt32(45);
        awaited.WriteInt32(1);
        // The number 329 is 0x0149 and goes out as 0x8149, with its top bit set; the request's own
        // id follows.
        Assert.Equal("4981 0180 2D000000 01000000".Replace(" ", ""), Hex(awaited));
    }

    [Fact]
    public void An_eleventh_table_text_is_refused()
    {
        using var world = new World().Enter();
        var message = new FlashRequestWithStr(2);
        for (var i = 0; i < 11; i++)
            message.writeString("x");
        message.getPacketData();
        var bytes = message.getSendBytesArray(out var length);
        // Number and count take 3 bytes; each of the ten texts adds an index of 4, a length of 2
        // and "x" with its zero.
        Assert.Equal(3 + 10 * 4 + 10 * 2 + 10 * 2, length);
        Assert.Equal(10, bytes[2]);
    }

    [Fact]
    public void A_text_is_cut_between_characters_when_its_count_overflows()
    {
        var message = new FlashBaseRequest(1);
        // Each € takes 3 bytes, and the count holds at most 65535: 1 + 21844 × 3 = 65533 fits, one
        // more would not.
        message.WriteString("a" + new string('€', 30000));
        var bytes = message.GetBuffer(out var length);
        var text = new FlashAsyncResponse(bytes, 0, length).ReadString();
        Assert.Equal("a" + new string('€', 21844), text);
    }

    [Fact]
    public void A_short_reply_reads_as_zeros()
    {
        var reply = new FlashAsyncResponse([0x01, 0x80, 1, 2, 3, 4]);
        Assert.Equal(0x8001, reply.responseId);
        Assert.Equal(0x04030201, reply.ReadInt32());
        Assert.Equal(0, reply.ReadUInt8());

        // The count claims 5 bytes where 3 are left. The text is empty and only the count is
        // consumed, so the next read gives 65.
        var text = new FlashAsyncResponse([0, 0, 5, 0, 65, 66, 67]);
        Assert.Equal("", text.ReadString());
        Assert.Equal(65, text.ReadUInt8());
        Assert.Null(text.ReadBytes(-1));
        Assert.Equal(2, text.Left);
    }

    [Fact]
    public void A_short_push_reads_as_zeros_and_a_lying_count_ends_with_the_message()
    {
        Assert.Equal(7, new FlashResponseBase([7], 1).prt);

        var text = new FlashResponseBase([9, 0, 0x41, 0x42, 0, 0x43, 0x44], 7);
        // The text ends at its zero, but the whole field of 5 bytes is consumed.
        Assert.Equal("AB", text.ReadC_String(5));
        Assert.Equal(0, text.Left);
        Assert.Null(text.ReadC_String(1));

        // The count claims int.MaxValue words, but only one follows; its value 5 has bits 0 and 2
        // set.
        var bits = new FlashResponseBase([9, 0, 255, 255, 255, 127, 5, 0, 0, 0], 10).readC_BitArray();
        Assert.Equal(1, bits.GetRawDataNum());
        Assert.True(bits.GetBit(2));

        var padded = new FlashResponseBase([9, 0, 1], 3);
        // One byte is left, so the read of 2 fails without consuming it, and ReadInt fills the
        // missing upper bytes with zeros.
        Assert.Null(padded.ReadC_Bin(2));
        Assert.Equal(1, padded.ReadInt());
        Assert.Empty(padded.ReadUnsignedByteArray(int.MaxValue));
    }

    [Fact]
    public void The_send_key_grows_with_every_frame_and_the_payload_comes_back()
    {
        var key = new byte[] { 1, 2, 3 };
        var sent = Scrambled([0x10, 0x20, 0x30, 0x40], key);
        // The flag goes first and plain; the key repeats after three bytes, so 0x40 meets 1 again
        // and becomes 0x41.
        Assert.Equal([FlashCryptStream.PACKET_FLAG_CRYPTED, 0x11, 0x22, 0x33, 0x41], sent);
        Assert.Equal([5, 6, 7], key);

        Scrambled(new byte[300], key);
        // Key bytes wrap at 256: 300 adds 44, and 256 adds nothing.
        Assert.Equal([5 + 44, 6 + 44, 7 + 44], key);
        Scrambled(new byte[256], key);
        Assert.Equal([5 + 44, 6 + 44, 7 + 44], key);

        var back = new FlashCryptStream(16) { Key = [1, 2, 3] };
        back.Write(sent, 0, 2);
        // The frame comes in two pieces, and the key must go on where the first one stopped.
        back.Write(sent, 2, 3);
        Assert.Equal([0x10, 0x20, 0x30, 0x40], back.ToArray());
        // Starts a new frame: the next byte is read as a flag again, and with 0 the payload stays
        // as it is.
        back.Position = -1;
        Assert.Empty(back.ToArray());
        back.Write([0, 0x55], 0, 2);
        Assert.Equal([0x55], back.ToArray());
    }

    private static byte[] Scrambled(byte[] payload, byte[] key)
    {
        var stream = new FlashCryptStream(payload) { Key = key, Flag = FlashCryptStream.PACKET_FLAG_CRYPTED };
        var frame = new byte[payload.Length + 1];
        Assert.Equal(payload.Length, stream.Read(frame, 0, frame.Length));
        // Only after reading, since the frame is scrambled with the key as it was; this changes
        // the caller's array.
        stream.AdvanceKey();
        return frame;
    }

    private static string Hex(FlashRequestWithStr message)
    {
        // The buffer may be longer than the message, so only the first length bytes count.
        var bytes = message.getPacketData().getSendBytesArray(out var length);
        return Convert.ToHexString(bytes, 0, length);
    }

    private static string Hex(FlashBaseRequest message)
    {
        var bytes = message.GetBuffer(out var length);
        return Convert.ToHexString(bytes, 0, length);
    }
}
