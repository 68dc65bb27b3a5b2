using System.Buffers.Binary;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Social;

/// <summary>Passes speech on to those who may hear it and want to. The server doesn't listen: it only writes in who speaks.</summary>
public sealed class VoiceDesk
{
    /// <summary>A speaker sends 32 at most, but they may come in a heap.</summary>
    public const int MostInSecond = 40;

    private const int HeadBytes = 18;
    private const int MostBytes = 768;

    private readonly Realm _realm;

    public VoiceDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_VOXTALK_LISTEN, Listen);
        realm.Commands.OnTell(Protocol.CMD_VOXTALK, SpeakToTeam);
        realm.Commands.OnTell(Protocol.CMD_CROSS_PASS, SpeakToSome);
    }

    private static void Listen(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        player.ListensIn = body.ReadUInt8() != 0 ? player.Battle?.SetUp : null;
        question.Reply(Ack.Done);
    }

    /// <summary>In a match only the team is heard: an opponent may be a friend too, and could talk over it.</summary>
    private static bool MayHear(Player hearer, Player speaker) => hearer.Battle is { } battle
        ? ReferenceEquals(hearer.ListensIn, battle.SetUp) && battle.TeammatesOf(speaker).Contains(hearer)
        : FriendDesk.MayReach(speaker, hearer);

    private static void SpeakToTeam(Session from, FlashAsyncResponse body)
    {
        if (from.Player!.Battle is not { } battle || ReadPacket(from, body) is not { } packet)
            return;
        foreach (var teammate in battle.TeammatesOf(from.Player).Where(teammate => MayHear(teammate, from.Player)))
            teammate.Send(new FlashBaseRequest(Protocol.PRT_VOXTALK).Text(packet));
    }

    /// <summary>With the sender's true id; null for what is no packet, or one too many.</summary>
    private static string? ReadPacket(Session from, FlashAsyncResponse body)
    {
        Span<byte> packet = stackalloc byte[MostBytes];
        if (!from.MayDo("voice", MostInSecond) || !Convert.TryFromBase64String(body.ReadString(), packet, out var length) || length < HeadBytes)
            return null;
        BinaryPrimitives.WriteUInt32LittleEndian(packet, from.Player!.Id);
        return Convert.ToBase64String(packet[..length]);
    }

    private void SpeakToSome(Session from, FlashAsyncResponse body)
    {
        var ids = new HashSet<uint>();
        for (int left = body.ReadUInt8(); left > 0 && body.Left > 0; left--)
            ids.Add(body.ReadUInt32());
        if (body.ReadUInt16() != Protocol.PASS_TYPE_FRIEND_VOXTALK || ReadPacket(from, body) is not { } packet)
            return;
        foreach (var hearer in ids.Select(_realm.People.FindOnline).OfType<Player>().Where(hearer => MayHear(hearer, from.Player!)))
            hearer.Send(PeoplePushes.Pass(from.Player!, Protocol.PASS_TYPE_FRIEND_VOXTALK).Text(packet));
    }
}
