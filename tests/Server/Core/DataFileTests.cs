/*
 * Checks what the server stores and when it refuses to start, using real files in a temporary
 * folder. Tests of refusal prepare a file, a place or options, start a server and look into the
 * message of the StartException. Tests of keeping write through a TestRealm, often restart it, and
 * read the same things again. Execute reaches into the database behind the server's back, so it
 * runs while no server has the file open.
 */
using System.Net;
using System.Runtime.CompilerServices;
using System.Text;
using Microsoft.Data.Sqlite;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.People;
using Runemarch.Server.Storage;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

public sealed class DataFileTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance for each test case, so no two cases share this
    /// folder or its database.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("runemarch-data").FullName;

    private string DataFile => Path.Combine(folder, "players.db");

    /// <summary>
    /// Servers and connections must have let go of the file by now, or Windows refuses to delete
    /// it.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task A_killed_server_has_kept_all_that_it_answered() => await KillRun.RunAsync(folder, kills: 3);

    [Theory]
    [InlineData("noise", "damaged")]
    [InlineData("noise after a crash", "players.db-wal away")]
    [InlineData("one byte", "damaged")]
    [InlineData("cut", "damaged")]
    [InlineData("a page wiped", "damaged")]
    [InlineData("another program's", "damaged")]
    [InlineData("newer", "newer")]
    public void A_file_that_is_not_sound_is_named_and_left_as_it_is(string what, string says)
    {
        // Starting and stopping once leaves a complete, valid database, which the cases below then
        // spoil.
        Start().Dispose();
        var bytes = File.ReadAllBytes(DataFile);
        // Overwrites the last 4096 bytes and leaves the beginning intact, so looking at the file's
        // header alone wouldn't find the damage.
        if (what == "a page wiped")
            bytes.AsSpan(^4096).Fill(0xFF);
        File.WriteAllBytes(DataFile, what switch
        {
            "noise" or "noise after a crash" => [.. Enumerable.Repeat((byte)'x', 9000)],
            "one byte" => [1],
            "cut" => bytes[..(bytes.Length / 2)],
            "another program's" => [],
            _ => bytes,
        });
        // SQLite takes an empty file for a new database, so the first case ends as a valid file
        // with a foreign table. The second keeps the server's own tables and raises just the
        // version.
        if (what is "another program's" or "newer")
            Execute(what == "newer" ? "PRAGMA user_version = 99" : "CREATE TABLE recipe (name TEXT)");
        // With a log beside it the message has to speak of the -wal file, where the same noise
        // alone is called damaged.
        if (what == "noise after a crash")
            File.WriteAllBytes(DataFile + "-wal", bytes);
        // Read after all the spoiling and before the start, so the last assertion compares just
        // what the refused server did.
        var before = File.ReadAllBytes(DataFile);

        var refusal = Assert.Throws<StartException>(Start).Message;
        Assert.Contains(DataFile, refusal);
        Assert.Contains(says, refusal);
        Assert.Equal(before, File.ReadAllBytes(DataFile));
    }

    [Fact]
    public void A_file_serves_one_server_at_a_time()
    {
        using (Start())
            Assert.Contains("in use", Assert.Throws<StartException>(Start).Message);
        // Neither the first server nor the refused second one may leave a lock behind.
        Start().Dispose();
    }

    /// <summary>A folder for a file, as the game's own switch takes it; and one behind something that is none.</summary>
    [Theory]
    [InlineData("", "is a folder")]
    [InlineData("new/", "is a folder")]
    [InlineData("players.db/players.db", "can't be written")]
    public void A_place_that_takes_no_file_is_named(string place, string says)
    {
        // Makes players.db a plain file, so that in the third case it stands where a folder would
        // have to be. An empty place combines to the folder itself.
        File.WriteAllText(DataFile, "");
        var there = Path.Combine(folder, place);
        Assert.Contains($"{there} {says}", Assert.Throws<StartException>(() => GameServer.Start(new ServerOptions { DataFile = there })).Message);
    }

    [Fact]
    public void A_folder_without_the_game_s_content_is_refused_before_anybody_plays_without_rules()
    {
        Assert.Contains($"{folder} doesn't hold", Assert.Throws<StartException>(() => GameServer.Start(new ServerOptions { DataFile = DataFile, ContentFolder = folder })).Message);
        // The content is checked before the database is created, so a wrong folder leaves no file
        // behind.
        Assert.False(File.Exists(DataFile));
    }

    [Fact]
    public void Typed_accounts_are_for_this_machine_only() => Assert.Contains(
        "--developer", Assert.Throws<StartException>(static () => GameServer.Start(new ServerOptions { AllowsTypedLogin = true, Address = IPAddress.Any })).Message);

    [Fact]
    public void Players_of_the_first_layout_keep_all_and_their_codes_leave_the_file()
    {
        // Builds a version 1 file by hand, with the sign-in code in a column of its own and a
        // state that names just a few fields. What the state leaves out has to be filled in when
        // it is loaded.
        Execute("""
            PRAGMA journal_mode = WAL; PRAGMA user_version = 1;
            CREATE TABLE player (id INTEGER PRIMARY KEY, account TEXT NOT NULL UNIQUE, name TEXT UNIQUE COLLATE NOCASE, code TEXT NOT NULL DEFAULT '', state TEXT NOT NULL);
            CREATE TABLE preference (player INTEGER NOT NULL, number INTEGER NOT NULL, value BLOB NOT NULL, PRIMARY KEY (player, number)) WITHOUT ROWID;
            INSERT INTO player VALUES (1007, 'old', 'Ada', 'OLD-SECRET', '{"Name":"Ada","Money":640,"OneOnOne":{"Score":900},"Stages":{"4002":{"IsOpen":true,"Stars":[true,false,false]}}}');
            INSERT INTO preference VALUES (1007, 258, x'0809');
            """);
        using (var home = new TestRealm(options => options with { DataFile = DataFile }))
        {
            var ada = home.Connect();
            ada.LogIn("old", kind: 3, "OLD-SECRET");
            ada.EnterMap();
            var state = ada.Player.State;
            Assert.Equal((1007u, 640, 0u, true), (ada.Id, state.Money, state.InviteBits, state.Stages[4002].Stars[0]));
            Assert.Equal((true, 2, 8191), (state.MayPlay(1, isMatch: false), state.Weapons[101], state.RuneSlots));
            // Little-endian: 0100 is one entry, 02010000 is number 258, 0200 is a length of two,
            // and 0809 are the bytes inserted above.
            Assert.Equal("01000201000002000809", Convert.ToHexString(ada.Ask(91, static message => message.U16(0)).Whole[2..]));
            // New ids go on behind the highest one taken over, 1007.
            Assert.Equal(1008u, home.Enter("new").Id);
            home.Realm.People.IssueCode(ada.Player, "NEW-SECRET");
            home.Step();
        }
        // Covers the old and the new code by their common ending, in files beside the database
        // too. Latin-1 turns each byte into one character, so binary content can be searched as
        // text.
        Assert.All(Directory.GetFiles(folder), static file => Assert.DoesNotContain("-SECRET", Encoding.Latin1.GetString(File.ReadAllBytes(file))));
    }

    [Fact]
    public void A_stored_zero_comes_back_as_zero()
    {
        using var home = new TestRealm();
        home.Enter("ada").Tell(327, static message => message.U8(0).U32(7).I32(PLAYER_INFO_ACK.CONFIG).I32(0));
        home.Restart();
        Assert.Equal(0u, home.Enter("ada").Player.State.InviteBits);
    }

    [Fact]
    public void Players_whom_nobody_needs_leave_the_memory_and_are_still_found_by_name_and_rank()
    {
        using var home = new TestRealm();
        var people = home.Realm.People;
        var held = home.Enter("held").Player;
        Enrol(home, 3000);
        // Works because Enrol has returned and its references to players are gone; "held" stays
        // reachable through the local variable and must remain the same object.
        GC.Collect();
        Assert.InRange(people.InMemory, 1, 1100);
        // The search ignores case and the width of letters: the first one here is a full-width N.
        Assert.Same(held, people.FindByName("ＮHELD"));
        Assert.Equal(["P0", "P1", "P2"], people.Best(Board.OneOnOne, 3).Select(static player => player.Name));
        // Equal scores share a place. P6 and P7 both have 9000 - 3 = 8997, and six players have
        // more, so P7 is seventh; once P0 falls to 600, five have more.
        Assert.Equal(7, people.PlaceOf(people.FindByName("p7")!, Board.OneOnOne));
        people.FindByName("p0")!.State.OneOnOne.Score = 600;
        Assert.Equal(6, people.PlaceOf(people.FindByName("p7")!, Board.OneOnOne));
        Assert.Equal(3000 + people.MadeUp.Count, people.PlaceOf(held, Board.OneOnOne));
    }

    [Fact]
    public void A_shelf_keeps_things_by_id_key_owner_and_score()
    {
        using var home = new TestRealm();
        var shelf = new Shelf<Club>(home.Realm.Ledger, "club");
        foreach (var (name, chief, power) in new[] { ("Ärger", 1, 5), ("Bees", 2, 9), ("Beetles", 1, 5), ("Gone", 1, 1) })
            shelf.Add(new Club { Name = name, Chief = chief, Power = power });
        home.Step();
        // Changing the property is enough: no call hands the club back to the shelf, yet the new
        // power is there after the restart.
        shelf.Find(2)!.Power = 2;
        shelf.Remove(shelf.Find(4)!);
        home.Restart();

        // A restart replaces the realm's ledger, so the shelf has to be opened again on the new
        // one.
        shelf = new Shelf<Club>(home.Realm.Ledger, "club");
        // Equal scores go by id: clubs 1 and 3 have 5 each, and club 2 has fallen from 9 to 2.
        Assert.Equal([1u, 3u, 2u], shelf.Best(9).Select(static club => club.Id));
        Assert.Equal([1u, 3u], shelf.OfOwner(1).Select(static club => club.Id));
        Assert.Equal([3u, 2u], shelf.Search("bee", 9).Select(static club => club.Id));
        Assert.Equal((1u, 1), (shelf.FindByKey("äRGER")!.Id, shelf.PlaceOf(shelf.Find(3)!)));
        // The id of the removed club 4 isn't given out again.
        Assert.Equal(5u, shelf.Add(new Club { Name = "Next" }).Id);
    }

    /// <summary>
    /// Were this inlined, its locals could live on in the caller's frame and keep players from
    /// being collected.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Enrol(TestRealm home, int count)
    {
        for (var i = 0; i < count; i++)
        {
            // Whole-number division gives neighbours the same score: P0 and P1 have 9000, P2 and
            // P3 have 8999.
            var state = home.Realm.People.FindOrMake($"{i}").State;
            (state.Name, state.OneOnOne.Score) = ($"P{i}", 9000 - i / 2);
        }
        home.Step();
    }

    private GameServer Start() => GameServer.Start(new ServerOptions { DataFile = DataFile });

    private void Execute(string sql)
    {
        // A pooled connection would keep the file open after Dispose and get in the way of the
        // next server.
        using var connection = new SqliteConnection($"Data Source={DataFile};Pooling=False");
        connection.Open();
        using var command = new SqliteCommand(sql, connection);
        command.ExecuteNonQuery();
    }

    private sealed class Club : Thing
    {
        public string Name { get; set; } = "";

        public int Chief { get; set; }

        public int Power { get; set; }

        /// <summary>
        /// FindByKey and Search go by this, OfOwner by the owner below, and Best and PlaceOf by the
        /// score.
        /// </summary>
        protected override string ShelfKey => Name;

        protected override long ShelfOwner => Chief;

        protected override long ShelfScore => Power;
    }
}
