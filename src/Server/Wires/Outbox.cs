using System.Buffers;
using System.Buffers.Binary;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Server.Wires;

/// <summary>What a round has said. No wire sees a byte of it before the round is stored.</summary>
internal sealed class Outbox
{
    private readonly List<(Session To, int Start, int Length)> _messages = [];
    private readonly ArrayBufferWriter<byte> _bytes = new();
    private readonly HashSet<Session> _addressed = [];

    public int Count => _messages.Count;

    public void Add(Session to, ReadOnlySpan<byte> message)
    {
        if (message.Length > FlashSocketImp.MaxPayload)
        {
            Log.Error("message {0} of {1} bytes is too long for a frame", BinaryPrimitives.ReadUInt16LittleEndian(message), message.Length);
            return;
        }
        _messages.Add((to, _bytes.WrittenCount, message.Length));
        _bytes.Write(message);
        _addressed.Add(to);
        to.BytesOfRound += message.Length;
    }

    public void Close(Session session) => _addressed.Add(session);

    /// <summary>Only the first messages stay.</summary>
    public void TakeBack(int count) => _messages.RemoveRange(count, _messages.Count - count);

    /// <summary>Cuts the links of all who would have heard something.</summary>
    public Session[] Abandon()
    {
        _messages.Clear();
        foreach (var session in _addressed)
            session.Wire.Abort();
        return [.. _addressed];
    }

    public void Deliver()
    {
        foreach (var (to, start, length) in _messages)
            to.Wire.Send(_bytes.WrittenSpan.Slice(start, length));
        foreach (var session in _addressed)
            session.Flush();
        _messages.Clear();
        _bytes.ResetWrittenCount();
        _addressed.Clear();
    }
}
