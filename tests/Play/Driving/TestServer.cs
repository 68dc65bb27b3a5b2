using Runemarch.Engine;
using Runemarch.Server;

namespace Runemarch.Tests.Play;

/// <summary>A real server on free ports and a data file of its own, which a test can look into, send into the future and start anew.</summary>
public sealed class TestServer : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("runemarch-server").FullName;
    private readonly Clock _clock;
    private readonly ServerOptions _options;

    /// <param name="change">Unless it says otherwise, new players are seasoned and a battle may be won at once.</param>
    /// <param name="waitsForClient">No real time passes on its clock, not even before the first client steps.</param>
    public TestServer(Func<ServerOptions, ServerOptions>? change = null, bool waitsForClient = false)
    {
        _clock = new Clock(waitsForClient);
        var options = new ServerOptions
        {
            ContentFolder = ContentFolder.Find(),
            DataFile = Path.Combine(_folder, "players.db"),
            Time = _clock,
            HasPracticeStore = true,
            ShortestWin = 0,
            PrepareNewcomer = Seeds.Seasoned,
        };
        _options = change?.Invoke(options) ?? options;
        Game = GameServer.Start(_options);
    }

    public GameServer Game { get; private set; }

    /// <summary>A step on the server's thread. What it changes is stored, and what it sends is on its way.</summary>
    public T Call<T>(Func<Realm, T> step) => Game.Call(step).GetAwaiter().GetResult();

    public void Call(Action<Realm> step) => Game.Call(step).GetAwaiter().GetResult();

    /// <summary>Moves the server's clock on, and waits until all that became due is done.</summary>
    public void Pass(TimeSpan time)
    {
        _clock.MoveOn(time);
        while (Call(static realm => realm.Agenda.NextDue <= realm.Agenda.Now))
            Thread.Yield();
    }

    /// <summary>
    /// A client lives through a frame, and takes the clock along; real time no longer counts. Clients that step in turn live through
    /// the same time.
    /// </summary>
    /// <param name="last">What the client's last call returned.</param>
    public TimeSpan Follow(TimeSpan last, TimeSpan frame)
    {
        var now = _clock.Stop();
        if (last >= now)
            _clock.MoveOn(frame);
        Game.LookAtClock();
        return _clock.Stop();
    }

    /// <summary>The machine's date is wrong by so much from now on, while its time goes on as ever.</summary>
    public void SetDateAhead(TimeSpan by) => _clock.DateAhead = by;

    /// <summary>Ends the server and starts another on the same data and port, that much later. Clients come back by themselves.</summary>
    public void Restart(TimeSpan offFor = default)
    {
        var again = _options with { Port = Game.EndPoint.Port };
        Game.Dispose();
        _clock.MoveOn(offFor);
        Game = GameServer.Start(again);
    }

    /// <summary>The same, but the next server finds the files as a kill would leave them: nothing that an orderly end writes counts.</summary>
    public void RestartAsIfKilled()
    {
        var again = _options with { Port = Game.EndPoint.Port };
        var files = Call(_ => Directory.GetFiles(_folder).ToDictionary(static file => file, File.ReadAllBytes));
        Game.Dispose();
        Array.ForEach(Directory.GetFiles(_folder), File.Delete);
        foreach (var (file, bytes) in files)
            File.WriteAllBytes(file, bytes);
        Game = GameServer.Start(again);
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Runs as the real one does until it is stopped, from the morning of a fixed day: no test meets a midnight that it didn't ask for.</summary>
    private sealed class Clock(bool isStopped) : TimeProvider
    {
        private static readonly DateTimeOffset morning = new(2026, 1, 1, 9, 0, 0, TimeSpan.Zero);

        private readonly long _start = System.GetTimestamp();
        private long _ticksAhead;
        private long _ticksAtStop = isStopped ? 0 : long.MaxValue;

        public TimeSpan DateAhead { get; set; }

        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        private long RealTicks => Math.Min(System.GetElapsedTime(_start).Ticks, Interlocked.Read(ref _ticksAtStop));

        public void MoveOn(TimeSpan time) => Interlocked.Add(ref _ticksAhead, time.Ticks);

        public TimeSpan Stop()
        {
            Interlocked.Exchange(ref _ticksAtStop, RealTicks);
            return TimeSpan.FromTicks(GetTimestamp());
        }

        public override long GetTimestamp() => RealTicks + Interlocked.Read(ref _ticksAhead);

        public override DateTimeOffset GetUtcNow() => morning.AddTicks(GetTimestamp()) + DateAhead;
    }
}
