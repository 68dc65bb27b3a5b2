using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.People;
using Runemarch.Server.Wires;

namespace Runemarch.Tests.Server;

/// <summary>The server without sockets, on a clock that the test moves.</summary>
internal sealed class TestRealm : IDisposable
{
    private readonly RuleBook _rules = new("");
    private readonly World.Scope _scope;
    private readonly Clock _clock = new();

    public TestRealm(Func<ServerOptions, ServerOptions>? change = null, string file = "")
    {
        _scope = _rules.World.Enter();
        StageDataPacket.Fill(Stages);
        HeroDataPacket.Fill(new HeroGameData { id = 1 }, new HeroGameData { id = 2 });
        WeaponDataPacket.Fill(new WeaponGameData { id = 101 }, new WeaponGameData { id = 7002, Rarity = GameDef.WEAPON_RARITY_UNIQUE });
        var options = new ServerOptions { AllowsTypedLogin = true, ShortestWin = 0 };
        Store = new Store(file);
        Realm = new Realm(change?.Invoke(options) ?? options, Store, _rules, _clock);
    }

    public static StageGameData[] Stages =>
    [
        new() { id = 3, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, time = 60, r_money = 500 },
        new()
        {
            id = 4001, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, ap = 6, turn = 30, r_exp = 50, r_money = 70, r_lose_money = 5,
            fr_type = GameDef.REWARD_TYPE_GOLD, fr_num = 3, spr_type = GameDef.REWARD_TYPE_UPGRADE_STONE, spr_num = 2,
        },
        new() { id = 4002, ifopen = StageGameData.STAGE_ACTIVE_STAGE_FINISH, openvalue = 4001 },
        new() { id = 4003, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, costType = GameDef.REWARD_TYPE_MONEY, cost = 1_000_000 },
    ];

    public Realm Realm { get; }

    public Store Store { get; }

    public TestClient Connect() => new(this);

    /// <summary>A player with a name, in the lobby, who has read everything so far.</summary>
    public TestClient Enter(string account)
    {
        var client = Connect();
        client.LogIn(account);
        if ((client.Take(Protocol.PRT_SELF).ReadUInt64() >> 32 & GameDef.CHAROBJ_FLAG_NEWCHAR) != 0)
            client.Tell(342, message => message.WriteString("N" + account));
        client.EnterMap();
        client.Clear();
        return client;
    }

    /// <summary>Moves the clock in small steps, so that what follows from something due comes in its own time.</summary>
    public void Pass(double seconds)
    {
        for (var left = seconds; left > 0; left -= 0.25)
        {
            Realm.Step();
            _clock.Now += TimeSpan.FromSeconds(Math.Min(left, 0.25));
        }
        Realm.Step();
    }

    /// <summary>Long times in one step.</summary>
    public void Sleep(TimeSpan time)
    {
        _clock.Now += time;
        Realm.Step();
    }

    public void Dispose()
    {
        _scope.Dispose();
        _rules.Dispose();
        Store.Dispose();
    }

    private sealed class Clock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = new(2026, 1, 1, 9, 0, 0, TimeSpan.Zero);

        public override DateTimeOffset GetUtcNow() => Now;

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override long GetTimestamp() => Now.Ticks;
    }
}

/// <summary>A client that writes what it is told to, and keeps what it hears.</summary>
internal sealed class TestClient : IWire
{
    private readonly TestRealm _home;
    private readonly Session _session;
    private readonly List<byte[]> _unsent = [];
    private ushort _lastRequest = 0x8000;

    public TestClient(TestRealm home)
    {
        _home = home;
        _session = home.Realm.Open(this);
        home.Realm.Step();
    }

    /// <summary>Messages that have arrived and nobody took yet.</summary>
    public List<byte[]> Heard { get; } = [];

    public bool IsClosed { get; private set; }

    public uint Id => _session.Player!.Id;

    public Player Player => _session.Player!;

    public IEnumerable<int> HeardIds => Heard.Select(static message => message[0] | message[1] << 8);

    public void LogIn(string account, int kind = 1, string code = "TryLogin") => Tell(3, message =>
    {
        message.WriteUInt8(kind);
        message.WriteString(account);
        message.WriteString("");
        message.WriteString(code);
        message.WriteUInt16(2000);
    });

    public void EnterMap(int stage = 0, uint passes = 0) => Tell(4, message =>
    {
        message.WriteUInt16(stage);
        message.WriteUInt32(passes);
    });

    public void Tell(uint command, Action<FlashBaseRequest>? write = null)
    {
        var message = new FlashBaseRequest(command);
        write?.Invoke(message);
        Send(message);
    }

    /// <summary>Sends an awaited request and returns its answer, behind the request's id.</summary>
    public FlashAsyncResponse Ask(uint command, Action<FlashBaseRequest>? write = null)
    {
        var request = new FlashAsyncRequest(command) { requestId = ++_lastRequest };
        write?.Invoke(request);
        Send(request);
        var answers = Heard.FindAll(message => (message[0] | message[1] << 8) == _lastRequest);
        Assert.Single(answers);
        Heard.Remove(answers[0]);
        return new FlashAsyncResponse(answers[0]);
    }

    public void Send(FlashBaseRequest message) => Send(message.GetBuffer(out var length).AsSpan(0, length).ToArray());

    public void Send(byte[] message)
    {
        _home.Realm.Receive(_session, message);
        _home.Realm.Step();
    }

    /// <summary>The next push of that kind, read up to its fields.</summary>
    public FlashAsyncResponse Take(uint id)
    {
        var found = Heard.FindIndex(message => (message[0] | message[1] << 8) == id);
        Assert.True(found >= 0, $"no push {id} among {string.Join(", ", HeardIds)}");
        var taken = Heard[found];
        Heard.RemoveAt(found);
        return new FlashAsyncResponse(taken);
    }

    public void Clear() => Heard.Clear();

    /// <summary>The link is cut.</summary>
    public void Drop()
    {
        _home.Realm.End(_session);
        _home.Realm.Step();
    }

    void IWire.Send(ReadOnlySpan<byte> message) => _unsent.Add(message.ToArray());

    void IWire.Flush()
    {
        Heard.AddRange(_unsent);
        _unsent.Clear();
    }

    void IWire.Handled()
    {
    }

    void IWire.Close() => IsClosed = true;

    void IWire.Abort()
    {
        IsClosed = true;
        _unsent.Clear();
    }
}
