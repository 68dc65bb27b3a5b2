using System.Collections.Concurrent;
using Runemarch.Engine;
using Runemarch.Server.Matches;
using Runemarch.Server.People;
using Runemarch.Server.Stages;
using Runemarch.Server.Wires;

namespace Runemarch.Server;

/// <summary>
/// The heart of the server: one thread that deals with one message after another, so that nothing needs a lock and every
/// client of a battle sees the same order. What a round of messages changed is stored before its answers leave.
/// </summary>
public sealed class Realm
{
    /// <summary>Enough messages to share one write to the disk, few enough not to keep anybody waiting.</summary>
    private const int MostInRound = 512;

    private readonly ConcurrentQueue<Action> _arrivals = new();
    private readonly ManualResetEventSlim _somethingArrived = new();
    private readonly HashSet<Session> _sessions = [];
    private readonly HashSet<Session> _toFlush = [];
    private readonly CommandTable _commands = new();
    private volatile bool _isOver;

    /// <param name="time">A test has its own.</param>
    public Realm(ServerOptions options, Store store, RuleBook rules, TimeProvider? time = null)
    {
        Options = options;
        Rules = rules;
        Agenda = new Agenda(time ?? TimeProvider.System);
        People = new PeopleBook(store, Agenda);
        Matches = new MatchDesk(this, _commands);
        Stages = new StageDesk(this, _commands);
        Logins = new LoginDesk(this, _commands);
    }

    public ServerOptions Options { get; }

    public IReadOnlyCollection<Session> Sessions => _sessions;

    public Agenda Agenda { get; }

    public RuleBook Rules { get; }

    public PeopleBook People { get; }

    public LoginDesk Logins { get; }

    public StageDesk Stages { get; }

    public MatchDesk Matches { get; }

    public Random Chance { get; } = new();

    /// <summary>Any thread: a client has connected.</summary>
    public Session Open(IWire wire)
    {
        var session = new Session(wire, this);
        Post(() =>
        {
            _sessions.Add(session);
            Logins.Welcome(session);
        });
        return session;
    }

    /// <summary>Any thread: a client has sent a message.</summary>
    public void Receive(Session session, byte[] message) => Post(() =>
    {
        if (!session.IsClosed)
            _commands.Execute(session, message);
        session.Wire.Handled();
    });

    /// <summary>Any thread: a client's connection has ended.</summary>
    public void End(Session session) => Post(() => Close(session));

    /// <summary>Any thread: something to do between the messages.</summary>
    public void Post(Action action)
    {
        _arrivals.Enqueue(action);
        _somethingArrived.Set();
    }

    /// <summary>Ends a connection from this side, once everything that was sent has left.</summary>
    public void Close(Session session)
    {
        if (session.IsClosed)
            return;
        session.IsClosed = true;
        _sessions.Remove(session);
        Logins.Leave(session);
        session.Wire.Close();
        _toFlush.Add(session);
    }

    public void FlushLater(Session session) => _toFlush.Add(session);

    /// <summary>Runs until the server ends.</summary>
    public void Run()
    {
        using var scope = Rules.World.Enter();
        while (!_isOver)
        {
            _somethingArrived.Reset();
            Step();
            var pause = Agenda.NextDue - Agenda.Now;
            if (_arrivals.IsEmpty && pause > 0 && !_isOver)
                _somethingArrived.Wait(double.IsFinite(pause) ? TimeSpan.FromSeconds(Math.Min(pause, 3600)) : Timeout.InfiniteTimeSpan);
        }
        foreach (var session in _sessions.ToArray())
            Close(session);
        Settle();
    }

    /// <summary>One round: due appointments, arrived messages, storing, answers.</summary>
    public void Step()
    {
        while (Agenda.TryTake(out var due))
            Guard(due);
        for (var left = MostInRound; left > 0 && _arrivals.TryDequeue(out var arrival); left--)
            Guard(arrival);
        Settle();
    }

    /// <summary>Any thread.</summary>
    public void Stop()
    {
        _isOver = true;
        _somethingArrived.Set();
    }

    private void Settle()
    {
        if (!People.TryCommit())
        {
            // Nothing of this round may be believed: all begin again with what the disk has.
            foreach (var session in _sessions.ToArray())
            {
                session.Wire.Abort();
                Close(session);
            }
            People.Forget();
        }
        foreach (var session in _toFlush)
            session.Wire.Flush();
        _toFlush.Clear();
    }

    private static void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
