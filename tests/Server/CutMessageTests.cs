using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Server.Guilds;
using Runemarch.Server.Social;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server;

/// <summary>What the server really says, read by the game's own receiver as if only the first bytes of each message had come.</summary>
public sealed class CutMessageTests
{
    private const int LongestOfKind = 3;
    private const int EveryByteUpTo = 400;
    private const int StepBehind = 37;

    [Fact]
    public void A_message_may_end_at_any_byte()
    {
        var messages = Listen();
        using var client = new Host();
        using var scope = client.Enter();
        client.Assets.Open(ContentFolder.Find());
        GameData.Instance.LoadDesignDataFromBundle("en");
        GameRuntime.OnGameDataLoad();
        client.Step(0.1);
        var receiver = new NetReceiverGlobal();

        var faults = new List<string>();
        foreach (var message in messages)
        {
            for (var length = 2; length <= message.Length; length += length < EveryByteUpTo ? 1 : StepBehind)
            {
                if (Record.Exception(() => receiver.OnSvrNetEvent((uint)IdOf(message), new FlashResponseBase(message, length))) is { } fault)
                    faults.Add($"{IdOf(message)} at {length} of {message.Length}: {fault}");
            }
        }

        Assert.InRange(messages.DistinctBy(IdOf).Count(), 40, 100);
        Assert.True(faults.Count == 0, $"{faults.Count} faults, such as {string.Join('\n', faults.Take(3))}");
    }

    private static int IdOf(byte[] message) => message[0] | message[1] << 8;

    /// <summary>All that three players hear while one of them tries every command with small numbers.</summary>
    private static List<byte[]> Listen()
    {
        using var home = TestRealm.WithContent(Seeds.Seasoned);
        var (ada, bob, cyd) = (home.Arrive("a"), home.Arrive("b"), home.Arrive("c"));
        FriendDesk.Befriend(ada.Player, bob.Player);
        var guilds = home.Realm.Desk<GuildDesk>();
        guilds.Admit(guilds.Found(bob.Player, "Watch"), ada.Player);
        var heard = new List<byte[]>();
        foreach (var (command, type, isAsked) in home.Realm.Commands.Known)
        {
            byte[] head = type < 0 ? [] : [.. new byte[isAsked ? 0 : 1], .. BitConverter.GetBytes(type)];
            foreach (var id in new uint[] { 0, 1, 2, 3, bob.Id }.Select(BitConverter.GetBytes))
            {
                for (var operation = 0; operation < 9; operation++)
                {
                    // Slowly, or most would be dropped unread.
                    home.Sleep(TimeSpan.FromSeconds(0.5));
                    void Write(FlashBaseRequest message) => message.Write([.. head, (byte)operation, .. id, .. id, .. id]);
                    if (isAsked)
                        ada.Request(command, Write);
                    else
                        ada.Tell(command, Write);
                    Collect(ada, bob, cyd);
                }
            }
        }
        var elsewhere = home.Connect();
        elsewhere.LogIn("a");
        Collect(ada, elsewhere);
        return [.. heard.GroupBy(IdOf).SelectMany(static kind => kind.DistinctBy(Convert.ToHexString).OrderByDescending(static message => message.Length).Take(LongestOfKind))];

        void Collect(params TestClient[] clients)
        {
            foreach (var client in clients)
            {
                heard.AddRange(client.Heard.Where(static message => IdOf(message) < FlashAsyncRequest.ReplyBit));
                client.Clear();
            }
        }
    }
}
