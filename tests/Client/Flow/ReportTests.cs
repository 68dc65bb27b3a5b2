/*
 * Plays the server at the end of a battle and compares what the client sends to it. End puts the
 * scene into GameResult and queues BattleControl, which moves on only while Until steps the client
 * and the scene's coroutines. Next takes one message from the server and returns a reader placed
 * at its body, and Answer sends the reply to a request. The order in a test is therefore fixed:
 * statistics, reply, lists if there are any, result, reply. Office records in Done that the battle
 * was closed.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Tests.Client.Board;
using Runemarch.Tests.Client.BoardActions;
using Runemarch.Tests.Client.Net;
using Xunit;

namespace Runemarch.Tests.Client.Flow;

/// <summary>What the server hears at the end of a battle, byte for byte.</summary>
public sealed class ReportTests : IDisposable
{
    /// <summary>
    /// Command of the message between statistics and result; the tests check that it comes, not
    /// what it holds.
    /// </summary>
    private const int Lists = 77;

    private readonly ConnectedClient client = new();
    private readonly TestBattle battle;
    private readonly Office office = new();

    public ReportTests()
    {
        // This needs the client's host, so it can't be a field initialiser. Dispose goes the other
        // way, battle before client.
        battle = new TestBattle(host: client.Host);
        BattleOffice.Instance = office;
        NetBattleQueue.Battle = new BattleRelay();
        client.Connect();
        client.Net.ProcessReceive();
    }

    public void Dispose()
    {
        battle.Dispose();
        client.Dispose();
    }

    [Fact]
    public void A_battle_against_the_computer_sends_its_statistics_then_its_result()
    {
        Records.Current = new Armoury(Weapon(401, 1), Weapon(402, 3), Weapon(403, 4), Weapon(404, 4, hero: 1));
        var hero = battle.PlaceHero(0, 0);
        int[][] loadout = [[11, 12], [401, 0, 0, 0, 0, 402], [0, 5, 0, 7]];
        loadout[0].CopyTo(hero.equipSkill, 0);
        loadout[1].CopyTo(hero.equipWeapon, 0);
        loadout[2].CopyTo(hero.equipRune, 0);
        hero.storeWeapon[3] = new CharObject.BattleStoreItem { weaponID = 401 };
        hero.BuyWeaponList.AddRange([401, 404, 403, 404, 999]);
        // Each holder has its own hundred and each type adds its number, so an expected value
        // names its source: 118 is type 18 of the hero, 236 type 36 of the player.
        foreach (var (record, first) in new[] { (hero.Record, 100), (battle.Player.Record, 200), (battle.Player.ownTeam!.Record, 300), (battle.Battle.GetBattleTeam(2)!.Record, 400) })
        {
            for (var type = RecordType.KillHero; type < RecordType.Max; type++)
                record.SetRecordData(type, first + (int)type);
        }
        battle.Battle.GetCounterList()[19] = 6;

        End(ManagerMatch.FIGHT_HERO_ADVENTURE, winner: 1);

        var statistics = Next(Protocol.CMD_BATTLE_RECORD);
        Assert.Equal((1, 2, 1, 1), (statistics.ReadInt32(), statistics.ReadByte(), statistics.ReadByte(), statistics.ReadByte()));
        Assert.Equal([hero.dataID, .. loadout[0], .. loadout[1]], Ints(statistics, 9));
        // Zeros among the runes are left out, so 0, 5, 0, 7 becomes "5,7", while empty weapon
        // slots above are sent as 0.
        Assert.Equal(["5,7", "401", "401,404,403,404,999"], new[] { Text(statistics), Text(statistics), Text(statistics) });
        // Purchases by rarity 1 to 4, then those of weapons with a hero: 401 counts in the first
        // place, 403 in the fourth, 404 twice in the last. The unknown 999 counts nowhere.
        Assert.Equal([1, 0, 0, 1, 2], Ints(statistics, 5));
        Assert.Equal([118, 119, 120, 116, 117, 121, 122, 123, 124, 125, 126, 127, 128, 129, 130, 131, 132, 133, 134, 111], Ints(statistics, 20));
        Assert.Equal([200, 201, 202, 203, 204, 205, 210, 206, 207, 208, 209, 211, 212, 213], Ints(statistics, 14));
        Assert.Equal([300, 301, 302, 304, 305, 310, 311, 312, 313], Ints(statistics, 9));
        Assert.Equal([236], Ints(statistics, 1));
        Assert.Equal(0, statistics.BaseStream.Length - statistics.BaseStream.Position);
        Answer(1);

        Next(Lists);
        var result = Next(Protocol.CMD_SINGLE_BATTLE_END);
        Assert.Equal((1, 2, 2, 1), (result.ReadInt32(), result.ReadByte(), result.ReadByte(), result.ReadByte()));
        Assert.Equal((hero.dataID, 1), (result.ReadInt32(), result.ReadByte()));
        // Type 14 of both team records, then twenty counters, of which the last was set to 6.
        Assert.Equal([314, 414, .. new int[19], 6], Ints(result, 22));
        Assert.Equal(0, result.BaseStream.Length - result.BaseStream.Position);
        // The result is sent but not answered yet, and the battle is done only after the answer.
        Assert.Equal(0, office.Done);
        Answer(2, 0, 2, 1, 3);
        Until(() => office.Done == 1);
    }

    [Fact]
    public void A_match_sends_its_result_and_a_draw_is_one()
    {
        battle.Player.Record.SetRecordData(RecordType.KillHero, 3);
        battle.Player.Record.SetRecordData(RecordType.KillMinion, 9);
        End(ManagerMatch.FIGHT_FREE_1V1, winner: 0);
        Next(Protocol.CMD_BATTLE_RECORD);
        Answer(1);
        Next(Lists);
        Assert.Equal([1, 0, 3, 9, .. new int[20]], Ints(Next(Protocol.CMD_PVP_BATTLE_END), 24));
        Answer(2, 3);
        Until(() => office.Done == 1);
    }

    [Fact]
    public void A_battle_that_began_anew_in_the_middle_offers_no_replay()
    {
        NetBattleQueue.Instance.ResetQueue();
        End(ManagerMatch.FIGHT_FREE_1V1, winner: 1);
        Next(Protocol.CMD_BATTLE_RECORD);
        Answer(1);
        // Next takes the very next message, so this would fail if lists came first.
        Next(Protocol.CMD_PVP_BATTLE_END);
    }

    private static WeaponGameData Weapon(int id, int rarity, int hero = 0) => new() { id = id, Price = 10, Rarity = rarity, Hero = hero };

    /// <summary>
    /// The fight type must be set before the coroutine runs, since it decides which result command
    /// is sent.
    /// </summary>
    private void End(int fightType, int winner)
    {
        ManagerMatch.Instance.FightType = fightType;
        battle.Scene.SetBattleResult(winner);
        battle.Scene.curState = PhaseState.GameResult;
        battle.Scene.CoroutineWorker.AddOrderedTask(battle.Scene.BattleControl());
    }

    /// <summary>
    /// Both steps are needed: one moves the messages, the other the coroutine that sends and awaits
    /// them.
    /// </summary>
    private void Until(Func<bool> done) => Patience.Until(done, () =>
    {
        client.Step();
        battle.Scene.CoroutineWorker.Update();
    });

    /// <summary>The next message, which must be this one, behind its head.</summary>
    private BinaryReader Next(uint command)
    {
        byte[]? message = null;
        Until(() => (message = client.Server.TakeMessage()) is not null);
        var reader = new BinaryReader(new MemoryStream(message!));
        var head = reader.ReadUInt16();
        Assert.Equal(command, (uint)head & ~(uint)FlashAsyncRequest.ReplyBit);
        // With the reply bit set, two more bytes stand before the body; left unread, they would
        // shift every later value.
        if ((head & FlashAsyncRequest.ReplyBit) != 0)
            reader.ReadUInt16();
        return reader;
    }

    /// <summary>
    /// The head is little-endian: request 1 gives the bytes 01 80, which read as 0x8001.
    /// </summary>
    private void Answer(byte request, params byte[] body) => client.Server.SendFrame([request, 0x80, .. body]);

    private static int[] Ints(BinaryReader reader, int count) => [.. Enumerable.Range(0, count).Select(_ => reader.ReadInt32())];

    private static string Text(BinaryReader reader) => System.Text.Encoding.UTF8.GetString(reader.ReadBytes(reader.ReadUInt16()));

    private sealed class Office : IBattleOffice
    {
        public int Done { get; private set; }

        public int GetStageTowerNum(int stageID) => 2;

        /// <summary>
        /// Keeps the stage's id, so 0 means that this wasn't called yet.
        /// </summary>
        public void OnBattleDone(int stageID) => Done = stageID;
    }
}
