using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Server.Mail;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Storage;
using Runemarch.Server.Web;
using Runemarch.Server.Wires;

namespace Runemarch.Server;

/// <summary>
/// The heart of the server: one thread that takes one step after another, so that nothing needs a lock and every client of a
/// battle sees the same order. A step is a message or an appointment, and happens whole or not at all. A round of steps is
/// stored before any of its answers leaves.
/// </summary>
public sealed partial class Realm
{
    /// <summary>Long enough for many messages to share one write to the disk, too short to keep anybody waiting.</summary>
    private static readonly TimeSpan longestRound = TimeSpan.FromMilliseconds(5);

    private readonly ConcurrentQueue<Action> _errands = new();
    private readonly ConcurrentQueue<Session> _waiting = new();
    private readonly ManualResetEventSlim _somethingArrived = new();
    private readonly HashSet<Session> _sessions = [];
    private readonly Queue<Action> _followUps = new();
    private readonly List<Action<Exception?>> _awaitingCommit = [];
    private readonly Outbox _outbox = new();
    private volatile bool _isOver;
    private double _restsUntil = double.NegativeInfinity;

    /// <exception cref="StartException">The data file takes nothing.</exception>
    public Realm(ServerOptions options, Store store, RuleBook rules)
    {
        using var scope = rules.World.Enter();
        Options = options;
        Rules = rules;
        Ledger = new Ledger(store);
        Agenda = new Agenda(options.Time, Ledger);
        Commands = new CommandTable(this);
        Events = new RealmEvents(this);
        Deeds = new Deeds();
        People = new PeopleBook(this);
        Purse = new Purse(this);
        Mail = new PostOffice(this);
        Web = new WebDesk(this);
        OpenDesks();
        try
        {
            Begin(store);
        }
        catch (Exception fault) when (fault is SqliteException or JsonException)
        {
            throw store.Explain(fault);
        }
    }

    public ServerOptions Options { get; }

    public RuleBook Rules { get; }

    public Ledger Ledger { get; }

    public Agenda Agenda { get; }

    public CommandTable Commands { get; }

    public RealmEvents Events { get; }

    public Deeds Deeds { get; }

    public PeopleBook People { get; }

    public Purse Purse { get; }

    public PostOffice Mail { get; }

    public WebDesk Web { get; }

    public Random Chance => Options.Chance;

    public IReadOnlyCollection<Session> Sessions => _sessions;

    /// <summary>Everybody who is past the login.</summary>
    public IEnumerable<Player> Online => _sessions.Where(static session => session.IsInside).Select(static session => session.Player!);

    /// <summary>Any thread.</summary>
    internal bool IsAtRest => !_somethingArrived.IsSet && Agenda.Now < Volatile.Read(ref _restsUntil);

    private bool IsBusy => !_waiting.IsEmpty || !_errands.IsEmpty || _followUps.Count > 0 || Agenda.NextDue <= Agenda.Now;

    /// <summary>Any thread: a client has connected.</summary>
    public Session Open(IWire wire)
    {
        var session = new Session(wire, this);
        Post(() =>
        {
            if (session.IsClosed)
                return;
            _sessions.Add(session);
            Events.RaiseConnected(session);
        });
        return session;
    }

    /// <summary>Any thread: a client has sent a message.</summary>
    public void Receive(Session session, byte[] message)
    {
        session.Inbox.Enqueue(message);
        Wake(session);
    }

    /// <summary>Any thread: a client's connection has ended.</summary>
    public void End(Session session) => Receive(session, []);

    /// <summary>Any thread: the client may have something to be dealt with.</summary>
    public void Wake(Session session)
    {
        if (!session.TryLineUp())
            return;
        _waiting.Enqueue(session);
        _somethingArrived.Set();
    }

    /// <summary>Any thread: a step between the messages.</summary>
    public void Post(Action step) => AddErrand(() => Attempt(step));

    /// <summary>Any thread: a step between the messages, whose result comes when it is stored.</summary>
    public Task<T> Call<T>(Func<T> step)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        AddErrand(() =>
        {
            T result = default!;
            var failure = Attempt(() => result = step());
            _awaitingCommit.Add(fault => _ = (failure ?? fault) is { } cause ? done.TrySetException(cause) : done.TrySetResult(result));
        });
        return done.Task;
    }

    /// <summary>A step of its own right after this one and in the same commit, unless this one is undone.</summary>
    public void Then(Action step)
    {
        var isWanted = true;
        Ledger.OnUndo(() => isWanted = false);
        _followUps.Enqueue(() =>
        {
            if (isWanted)
                step();
        });
    }

    /// <summary>Ends a connection from this side, once everything that was sent has left. It is never undone.</summary>
    public void Close(Session session)
    {
        if (session.IsClosed)
            return;
        session.IsClosed = true;
        _sessions.Remove(session);
        _outbox.Close(session);
        if (session.Player is { } player && player.Session == session)
            player.Session = null;
        _followUps.Enqueue(() => Events.RaiseClosed(session));
    }

    /// <summary>Runs until the server ends.</summary>
    public void Run()
    {
        const double longestPause = 600;
        using var scope = Rules.World.Enter();
        while (true)
        {
            Volatile.Write(ref _restsUntil, double.NegativeInfinity);
            _somethingArrived.Reset();
            if (_isOver)
                break;
            if (Round())
                continue;
            Volatile.Write(ref _restsUntil, Agenda.NextDue);
            _somethingArrived.Wait(TimeSpan.FromSeconds(Math.Clamp(Agenda.NextDue - Agenda.Now + 0.001, 0, longestPause)));
        }
        foreach (var session in _sessions.ToArray())
            Close(session);
        Round();
        Attempt(Events.RaiseEnding);
        Round();
    }

    /// <summary>Takes steps for a while, stores them and sends their answers. True when more are waiting.</summary>
    public bool Round()
    {
        var began = Stopwatch.GetTimestamp();
        // Whatever was changed between the rounds is a step of its own.
        Attempt(static () => { });
        do
            TakeSteps();
        while (IsBusy && Stopwatch.GetElapsedTime(began) < longestRound);
        Settle();
        return IsBusy;
    }

    /// <summary>Any thread.</summary>
    public void Stop()
    {
        _isOver = true;
        _somethingArrived.Set();
    }

    /// <summary>Any thread: the clock may have jumped.</summary>
    internal void LookAtClock()
    {
        if (!IsAtRest)
            _somethingArrived.Set();
    }

    internal void Send(Session to, ReadOnlySpan<byte> message) => _outbox.Add(to, message);

    /// <summary>Takes a step and those that follow from it. Tells what it threw, if it was undone.</summary>
    internal Exception? Attempt(Action step)
    {
        var failure = AttemptAlone(step);
        RunFollowUps();
        return failure;
    }

    private void Begin(Store store)
    {
        var hadCodesInTheClear = store.HasOldPlayers;
        People.Prepare();
        Events.RaiseStarted();
        Ledger.Keep();
        RunFollowUps();
        if (Ledger.Commit() is { } fault)
            throw fault;
        if (hadCodesInTheClear)
            store.Compact();
    }

    private void AddErrand(Action errand)
    {
        _errands.Enqueue(errand);
        _somethingArrived.Set();
    }

    /// <summary>One of each kind, and the clients in turn: however much one of them sends, the others wait for one message of it.</summary>
    private void TakeSteps()
    {
        if (Agenda.TryTake(out var due))
            Attempt(due);
        if (_errands.TryDequeue(out var errand))
            errand();
        if (_waiting.TryDequeue(out var session))
            Serve(session);
    }

    private void Serve(Session session)
    {
        session.LeaveLine();
        // Who doesn't read the answers isn't listened to either; the wire calls again when they have left.
        if ((session.IsCongested && !session.IsClosed) || !session.Inbox.TryDequeue(out var message))
            return;
        session.HeardAt = Agenda.Now;
        if (message.Length == 0)
            Attempt(() => Close(session));
        else if (!session.IsClosed)
            Commands.Execute(session, message);
        session.Wire.Handled(message.Length);
        if (!session.Inbox.IsEmpty)
            Wake(session);
    }

    private void RunFollowUps()
    {
        while (_followUps.TryDequeue(out var next))
            AttemptAlone(next);
    }

    private Exception? AttemptAlone(Action step)
    {
        var sentBefore = _outbox.Count;
        try
        {
            step();
            Deeds.Deliver();
            Ledger.Keep();
            return null;
        }
        catch (Exception exception)
        {
            if (exception is not Refusal)
                Log.Exception(exception);
            Deeds.Forget();
            Ledger.Undo();
            _outbox.TakeBack(sentBefore);
            return exception;
        }
    }

    private void Settle()
    {
        var fault = Ledger.Commit();
        if (fault is not null)
        {
            // This round isn't stored, so no client may hear of it. Those that would have are disconnected, and read the stored state when they come back.
            Log.Error("{0} ({1})", Ledger.Store.Explain(fault).Message, fault.Message);
            foreach (var session in _outbox.Abandon())
                Close(session);
        }
        _outbox.Deliver();
        foreach (var tell in _awaitingCommit)
            tell(fault);
        _awaitingCommit.Clear();
    }
}
