using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.People;
using Runemarch.Server.Storage;

namespace Runemarch.Tests.Server;

/// <summary>The server without sockets, on a clock that the test moves. The test's thread is the server's: it may read and change everything.</summary>
internal sealed class TestRealm : IDisposable
{
    private readonly RuleBook _rules;
    private readonly World.Scope _scope;
    private readonly Clock _clock = new();
    private readonly ServerOptions _options;
    private readonly string _folder = Directory.CreateTempSubdirectory("runemarch-realm").FullName;

    /// <summary>With a few rows of its own for tables, unless the options name content.</summary>
    public TestRealm(Func<ServerOptions, ServerOptions>? change = null)
    {
        var options = new ServerOptions { AllowsTypedLogin = true, HasPracticeStore = true, ShortestWin = 0, Time = _clock, DataFile = Path.Combine(_folder, "players.db") };
        _options = change?.Invoke(options) ?? options;
        _rules = new RuleBook(_options.ContentFolder);
        _scope = _rules.World.Enter();
        if (_options.ContentFolder.Length == 0)
        {
            StageDataPacket.Fill(Stages);
            HeroDataPacket.Fill(new HeroGameData { id = 1 }, new HeroGameData { id = 2 });
            WeaponDataPacket.Fill(new WeaponGameData { id = 101 }, new WeaponGameData { id = 7002, Rarity = GameDef.WEAPON_RARITY_UNIQUE });
        }
        Store = new Store(_options.DataFile);
        Realm = new Realm(_options, Store, _rules);
    }

    /// <summary>With the game's real tables. Its players are newcomers, or as <paramref name="prepare"/> makes them: <c>Seeds.Seasoned</c>, say.</summary>
    public static TestRealm WithContent(Action<Realm, Player>? prepare = null) =>
        new(options => options with { ContentFolder = ContentFolder.Find(), PrepareNewcomer = prepare });

    public static StageGameData[] Stages =>
    [
        new() { id = 3, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, time = 60, r_money = 500 },
        new()
        {
            id = 4001, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, ap = 6, turn = 30, r_exp = 50, r_money = 70, r_lose_money = 5,
            fr_type = GameDef.REWARD_TYPE_GOLD, fr_num = 3, spr_type = GameDef.REWARD_TYPE_UPGRADE_STONE, spr_num = 2,
        },
        new() { id = 1001, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, ap = 6 },
        new() { id = 2001, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, ap = 6, fr_type = GameDef.REWARD_TYPE_GOLD, fr_num = 3 },
        new() { id = 17001, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, time = 60, r_money = 50, r_lose_money = 5 },
        new() { id = 4002, ifopen = StageGameData.STAGE_ACTIVE_STAGE_FINISH, openvalue = 4001 },
        new() { id = 4003, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, costType = GameDef.REWARD_TYPE_MONEY, cost = 1_000_000 },
    ];

    public Realm Realm { get; private set; }

    public Store Store { get; private set; }

    public TestClient Connect() => new(this);

    /// <summary>A player with a name, in the lobby, who has read everything so far.</summary>
    public TestClient Enter(string account, string code = "TryLogin")
    {
        var client = Arrive(account, code);
        client.Ask(Protocol.CMD_SYNC_DATA, static message => message.WriteUInt16(0));
        client.Clear();
        return client;
    }

    /// <summary>A player with a name who has just entered the map: the pushes of the login wait to be read.</summary>
    public TestClient Arrive(string account, string code = "TryLogin")
    {
        var client = Connect();
        client.LogIn(account, code: code);
        if ((client.Take(Protocol.PRT_SELF).ReadUInt64() >> 32 & GameDef.CHAROBJ_FLAG_NEWCHAR) != 0)
            client.Tell(342, message => message.WriteString("N" + account));
        client.Clear();
        client.EnterMap();
        return client;
    }

    /// <summary>All that is stored of everybody and on all shelves, to compare before and after.</summary>
    public List<string> Stored()
    {
        Step();
        return Store.Rows(
            """
            SELECT id || ' ' || CAST(state AS TEXT) FROM player
            UNION ALL SELECT shelf || ' ' || CAST(body AS TEXT) FROM thing
            UNION ALL SELECT player || ' ' || number || ' ' || hex(value) FROM preference
            """,
            static row => row.GetString(0));
    }

    /// <summary>Until nothing waits any more: what the test has changed is stored, and what it has sent is heard.</summary>
    public void Step()
    {
        while (Realm.Round())
        {
        }
    }

    /// <summary>Another server on the same data, that much later. Clients have to enter again.</summary>
    public void Restart(TimeSpan offFor = default)
    {
        Step();
        Store.Dispose();
        _clock.Now += offFor;
        Store = new Store(_options.DataFile);
        Realm = new Realm(_options, Store, _rules);
    }

    /// <summary>A new server on the files as they are at this moment: nothing that the old one writes when it closes counts.</summary>
    public void Kill()
    {
        var left = Directory.GetFiles(Path.GetDirectoryName(_options.DataFile)!, Path.GetFileName(_options.DataFile) + "*")
            .ToDictionary(static file => file, File.ReadAllBytes);
        Store.Dispose();
        foreach (var (file, bytes) in left)
            File.WriteAllBytes(file, bytes);
        Store = new Store(_options.DataFile);
        Realm = new Realm(_options, Store, _rules);
    }

    /// <summary>Moves the clock in small steps, so that what follows from something due comes in its own time.</summary>
    public void Pass(double seconds)
    {
        for (var left = seconds; left > 0; left -= 0.25)
        {
            Step();
            _clock.Now += TimeSpan.FromSeconds(Math.Min(left, 0.25));
        }
        Step();
    }

    /// <summary>Long times in one step.</summary>
    public void Sleep(TimeSpan time)
    {
        _clock.Now += time;
        Step();
    }

    /// <summary>From the next start on the machine stands where clocks are so many hours ahead of Greenwich.</summary>
    public void SetZone(int hoursAhead) => _clock.Zone = TimeZoneInfo.CreateCustomTimeZone("here", TimeSpan.FromHours(hoursAhead), null, null);

    /// <summary>The machine's date is wrong by so much from now on, while its time goes on as ever.</summary>
    public void SetDateAhead(TimeSpan by)
    {
        _clock.DateAhead = by;
        Step();
    }

    public void Dispose()
    {
        _scope.Dispose();
        _rules.Dispose();
        Store.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private sealed class Clock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = new(2026, 1, 1, 9, 0, 0, TimeSpan.Zero);

        public TimeSpan DateAhead { get; set; }

        public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

        public override TimeZoneInfo LocalTimeZone => Zone;

        public override DateTimeOffset GetUtcNow() => Now + DateAhead;

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override long GetTimestamp() => Now.Ticks;
    }
}
