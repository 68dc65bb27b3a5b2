/*
 * Lets one signed-in player send false and malformed commands and checks that nobody gains, loses
 * or hears anything by it. The constructor sets up three seasoned players and ties Ada to Bob by
 * friendship and guild, so that claims get as far as the rules for friends and members. One test
 * goes through a table of well-formed lies and compares the whole store. The other sends generated
 * bodies to each known command and collects faults from the log, the answers and Ada's belongings.
 */
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server;

/// <summary>Ada's client lies and babbles. Bob is her friend and the chief of her guild, Cyd a stranger.</summary>
public sealed class HostileClientTests : IDisposable
{
    /// <summary>
    /// Lies outside the range of the byte that answers begin with.
    /// </summary>
    private const int NoAnswer = -1;
    /// <summary>
    /// Ids are given in order of arrival, so these hold as long as the constructor enters Ada
    /// first, as 1000, then Bob, then Cyd.
    /// </summary>
    private const int Bob = 1001, Cyd = 1002;
    /// <summary>
    /// The stage that Ada really begins and the choice that she is really offered; rows use them to
    /// be wrong in just one point.
    /// </summary>
    private const int Adventure = 4011, Choice = 3;

    /// <summary>
    /// Of an acceptable length, so that the rows with it fail for their hearers. The row for an
    /// overlong voice builds its own.
    /// </summary>
    private static readonly string voice = Convert.ToBase64String(new byte[40]);

    /// <summary>
    /// Rows run in this order against one realm. That works because none of them may change
    /// anything; a row that did would spoil those behind it.
    /// </summary>
    private static readonly (string Claim, uint Command, Action<FlashBaseRequest> Write, int Answer)[] claims =
    [
        ("statistics full of deeds", 76, static m => m.I32(Adventure).U8(2).U8(9).U8(0).Write([.. Enumerable.Repeat((byte)0x7F, 96)]), 0),
        ("the end of another stage", 350, static m => m.I32(Adventure + 1).U8(0).U8(2), 1),
        ("a lesson that was done before", 327, static m => m.U8(0).U32(19).I32(3).I32(4), NoAnswer),
        ("a card before the first", 52, static m => m.I32(Choice).I32(-1), 0),
        ("a card behind the last", 52, static m => m.I32(Choice).I32(99), 0),
        ("a page for a hero that there isn't, unasked", 328, static m => m.U8(0).U32(171).I32(3).I32(999).I32(513), NoAnswer),
        ("a page in no currency, unasked", 328, static m => m.U8(0).U32(171).I32(3).I32(2).I32(1), NoAnswer),
        ("a find that isn't the player's", 65, static m => m.I32(2).I32(111), NoAnswer),
        ("a quest that wasn't dealt", 329, static m => m.U32(141).I32(301), 2),
        ("a calendar that there isn't", 347, static m => m.I32(-1), 2),
        ("a payment without an order", 302, static m => m.Text("T1000-1"), NoAnswer),
        ("a stranger's letter", 329, static m => m.U32(114).I32(3), 0),
        ("more letters than are named", 344, static m => m.U8(200).I32(1), 2),
        ("more preferences than are sent", 91, static m => m.U16(0).U16(ushort.MaxValue).I32(5).U16(900).I32(0), NoAnswer),
        ("more hearers than are named", 12, static m => m.U8(255).U32(Bob).U16(5).Text(voice), NoAnswer),
        ("a voice for a stranger", 12, static m => m.U8(1).U32(Cyd).U16(5).Text(voice), NoAnswer),
        ("a voice that is too long", 12, static m => m.U8(1).U32(Bob).U16(5).Text(Convert.ToBase64String(new byte[9000])), NoAnswer),
        ("a team with a stranger", 63, static m => m.U8(ManagerMatch.FIGHT_FREE_2V2).U32(Cyd), 12),
        ("a legend with a stranger", 49, static m => m.U8(11).I32(2001).U32(Cyd), 1),
        ("a call that nobody made", 75, static m => m.U8(11).I32(2001).U32(0).U32(Bob), 2),
        ("the chief sent away by a member", 69, static m => m.U8(5).U32(Bob), MsgboxCase.ACK_TYPE_GUILD_PERM_ERROR),
        ("a member's own rise", 69, static m => m.U8(6).U32(1000).U8(1).U8(0), MsgboxCase.ACK_TYPE_GUILD_PERM_ERROR),
        ("a foul line for the guild", 70, static m => m.Text("you bastard"), MsgboxCase.ACK_TYPE_GUILD_CHAT_ERROR),
        ("an unseen line for the guild", 70, static m => m.Text("\u200B\n"), MsgboxCase.ACK_TYPE_GUILD_CHAT_ERROR),
        ("a name that is no UTF-8", 335, static m => m.U32(2).I32(0).U16(3).Write([0x61, 0xC3, 0x28]), 20),
        ("a replay that no frame would bring back", 61, static m => m.Write(new byte[65531]), NoAnswer),
        ("a replay's header that is too long", 77, static m => m.U16(1025).Write(new byte[1025]), NoAnswer),
        ("a replay's header that is cut", 77, static m => m.U16(100).Write(new byte[99]), NoAnswer),
        ("sharing a replay that isn't the player's", 329, static m => m.U32(44).I32(1), MsgboxCase.ACK_TYPE_MATCH_INVAILD),
    ];

    private readonly TestRealm home = new(static options => options with { ContentFolder = ContentFolder.Find(), DataFile = "", PrepareNewcomer = Seeds.Seasoned });
    private readonly TestClient ada, bob, cyd;

    public HostileClientTests()
    {
        (ada, bob, cyd) = (home.Enter("a"), home.Enter("b"), home.Enter("c"));
        // Without the friendship, a voice for Bob would be refused because he is a stranger, and
        // the limit on its length wouldn't be reached.
        Runemarch.Server.Social.FriendDesk.Befriend(ada.Player, bob.Player);
        var guilds = home.Realm.Desk<GuildDesk>();
        // Bob founds the guild and so is its chief, while Ada joins as a plain member without the
        // right to send away or promote.
        guilds.Admit(guilds.Found(bob.Player, "Watch"), ada.Player);
        home.Step();
    }

    public void Dispose() => home.Dispose();

    [Fact]
    public void A_false_claim_changes_nothing_for_anybody_and_nobody_hears_of_it()
    {
        // With the choice on offer, cards -1 and 99 have to be refused for their index and not for
        // a missing offer.
        ada.Player.State.Choices.Add(Choice);
        home.Step();
        // Begins a real battle, so that the end of stage 4012 is refused for naming another stage
        // than 4011, and not because no battle is on.
        Assert.Equal(0, ada.Ask(341, static message => message.I32(Adventure).I32(ManagerMatch.FIGHT_HERO_ADVENTURE)).ReadUInt8());
        // Assert.All goes on after a failing row and reports the failures together.
        Assert.All(claims, row =>
        {
            // Time passes before the snapshot, so what the clock itself changes isn't blamed on
            // the claim.
            home.Sleep(TimeSpan.FromSeconds(1));
            var before = home.Stored();
            Array.ForEach([bob, cyd], static client => client.Clear());
            if (row.Answer == NoAnswer)
                ada.Tell(row.Command, row.Write);
            else
                Assert.Equal(row.Answer, ada.Ask(row.Command, row.Write).ReadUInt8());
            // Compares the store of the whole realm, since a lie might also touch Bob, Cyd or the
            // guild.
            Assert.Equal(before, home.Stored());
            Assert.Empty(bob.Heard.Concat(cyd.Heard));
        });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Cut_empty_and_extreme_commands_are_answered_once_break_no_desk_and_gain_nothing(bool isInMatch)
    {
        // The log handler reads this variable when a line arrives, so it has to be set before each
        // command for a fault to name its cause.
        var (faults, sending) = (new List<string>(), "");
        // A desk that throws may still leave an answer behind, so log lines beyond plain ones and
        // warnings count as faults too.
        Log.Written += line => faults.AddRange(line.Type is LogType.Log or LogType.Warning ? [] : [$"{sending}: {line.Text} {line.Trace}"]);
        // What is hers for the asking is gone already.
        home.Realm.Mail.WaitingFor(ada.Player).ForEach(home.Realm.Mail.Letters.Remove);
        // Puts the next card game a day ahead, so that a rightful prize isn't reported as a gain.
        var cards = ada.Player.State.CardTable;
        (cards.MayPick, cards.Slots, cards.NextGame) = (false, [0, 1, 2, 3, 4, 5], home.Realm.Agenda.Seconds + Agenda.SecondsOfDay);
        home.Step();
        // Bodies repeat themselves: cut to one byte, operation 3 is just 03 whatever number was to
        // follow. Comparing them as hex keeps one of each, as arrays would be compared by
        // reference.
        var (before, bodies) = (Wealth(ada.Player.Glance), Bodies().DistinctBy(Convert.ToHexString).ToList());
        foreach (var (command, type, isAsked) in home.Realm.Commands.Known)
        {
            // Commands with types carry the type in front, and those that are told have a zero
            // byte before it: type 7 gives 00 07 00 00 00 when told and 07 00 00 00 when asked.
            byte[] head = type == CommandTable.AnyType ? [] : [.. new byte[isAsked ? 0 : 1], .. BitConverter.GetBytes(type)];
            foreach (var body in bodies)
            {
                sending = $"{command}/{type} {Convert.ToHexString(body.AsSpan(0, Math.Min(body.Length, 16)))}";
                // Slowly, or most would be dropped unread.
                home.Sleep(TimeSpan.FromSeconds(0.5));
                // The command before may have ended the match, so it is looked at again for each
                // body.
                if (isInMatch && ada.Player.Battle is null)
                    Meet();
                // Leaves just the replies to this command to be counted below.
                Array.ForEach([ada, bob, cyd], static client => client.Clear());
                // A told command must bring no reply. An asked one must bring exactly one, which
                // AnswerTo takes out before the rest are looked at.
                if (!isAsked)
                    ada.Tell(command, message => message.Write([.. head, .. body]));
                else if (ada.AnswerTo(ada.Request(command, message => message.Write([.. head, .. body]))) is null)
                    faults.Add($"{sending}: no answer");
                if (ada.HeardIds.Any(static id => id >= FlashAsyncRequest.ReplyBit))
                    faults.Add($"{sending}: an answer too many");
            }
            // Looked at once for each command, after all its bodies; a loss is allowed, as some
            // bodies may form a valid purchase.
            if (Wealth(ada.Player.Glance).Zip(before).Any(static pair => pair.First > pair.Second))
                faults.Add($"{command}/{type}: a gain");
            // The measure follows losses down. If one command takes money from 100 to 60 and the
            // next brings it to 70, that is a gain, though less than at the start.
            before = Wealth(ada.Player.Glance);
        }
        // One broken rule can fail for hundreds of bodies, so the message shows the first five.
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(5)));
        Assert.False(ada.IsClosed);
    }

    /// <summary>Noughts, ones, the lowest and the highest number, behind each small number that may name an operation, cut at many places.</summary>
    private static IEnumerable<byte[]> Bodies() =>
        from fill in new[] { 0, -1, int.MinValue, int.MaxValue }
        from operation in Enumerable.Range(0, 10)
        from length in operation == 0 ? [0, 1, 2, 3, 4, 6, 8, 12, 60_000] : new[] { 1, 3, 6, 40 }
        select Enumerable.Repeat(fill, length).SelectMany(BitConverter.GetBytes).Prepend((byte)operation).Skip(operation == 0 ? 1 : 0).Take(length).ToArray();

    /// <summary>
    /// Two snapshots are compared position by position, so each number must be one where more is
    /// better for the player. Collections are reduced to a sum or a count, which keeps the length
    /// the same.
    /// </summary>
    private static long[] Wealth(PlayerState state) =>
    [
        state.Exp, state.Money, state.Gold, state.Crafting, state.UpgradeStones, state.Energy, state.VipLevel, state.FriendPlaces, state.RuneSlots,
        state.Weapons.Values.Sum(), state.Runes.Values.Sum(), state.Skins.Count, state.SummonSkills.Count, state.TwoOnTwo.Score, state.Ranked.Wins,
        state.Heroes.Values.Sum(static hero => hero.WeaponPages + hero.RunePages + (hero.IsBought ? 1 : 0)), state.Chests.Won.Sum(), state.Chests.QueueSize,
    ];

    /// <summary>
    /// A match needs two who ask for the same kind, so Ada and Cyd both do, after giving up
    /// whatever battle they are still in.
    /// </summary>
    private void Meet()
    {
        foreach (var client in new[] { ada, cyd })
        {
            client.Player.Battle?.GiveUp(client.Player);
            Assert.Equal(0, client.Ask(Protocol.CMD_BATTLE_MATCH, static message => message.U8(ManagerMatch.FIGHT_FREE_1V1).U16(2).U8(0).U8(0)).ReadUInt8());
        }
    }
}
