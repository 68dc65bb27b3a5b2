using System.Collections.Concurrent;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Wires;

namespace Runemarch.Server;

/// <summary>One connection, and the player who speaks through it once the login is done.</summary>
public sealed class Session(IWire wire, Realm realm)
{
    /// <summary>With more than this on its way, a client's next messages wait.</summary>
    public const int MostUnderWay = 64 << 10;

    private readonly Dictionary<string, (double Since, int Count)> _lately = [];
    private bool _isInLine;

    public IWire Wire { get; } = wire;

    /// <summary>Null before the login.</summary>
    public Player? Player { get; set; }

    /// <summary>The code of the sign-in behind it. A game that only lost its link comes back with the same one.</summary>
    public string SignIn { get; set; } = "";

    /// <summary>The client has entered its map: ordinary messages flow.</summary>
    public bool IsInside { get; set; }

    public bool IsClosed { get; internal set; }

    /// <summary>The client pings now and then, however little its player does.</summary>
    public bool HasPinged { get; set; }

    /// <summary>When the last message was read.</summary>
    public double HeardAt { get; internal set; }

    /// <summary>When it must have logged in.</summary>
    internal Appointment? LoginDue { get; set; }

    /// <summary>Heroes go out once for each login, after the stored loadouts.</summary>
    internal Appointment? HeroesDue { get; set; }

    /// <summary>Others will hear of changes to the profile that came too fast to be told one by one.</summary>
    internal Appointment? ProfileDue { get; set; }

    /// <summary>Messages that have arrived; an empty one stands for the connection's end.</summary>
    internal ConcurrentQueue<byte[]> Inbox { get; } = new();

    internal List<Question> Held { get; } = [];

    internal int BytesOfRound { get; set; }

    internal bool IsCongested => BytesOfRound + Wire.Unsent > MostUnderWay;

    /// <summary>False once the client has done this more often than that within so many seconds: the rest is dropped.</summary>
    public bool MayDo(string what, int most = 5, double seconds = 1)
    {
        var now = realm.Agenda.Now;
        var (since, count) = _lately.TryGetValue(what, out var last) && now - last.Since < seconds ? last : (now, 0);
        _lately[what] = (since, count + 1);
        return count < most;
    }

    public void Send(FlashBaseRequest message) => Send(message.GetBuffer(out var length).AsSpan(0, length));

    public void Send(ReadOnlySpan<byte> message)
    {
        if (!IsClosed)
            realm.Send(this, message);
    }

    /// <summary>Any thread. False when it stands in the realm's line already.</summary>
    internal bool TryLineUp() => !Interlocked.Exchange(ref _isInLine, true);

    internal void LeaveLine() => Interlocked.Exchange(ref _isInLine, false);

    internal void Flush()
    {
        BytesOfRound = 0;
        if (IsClosed)
            Wire.Close();
        Wire.Flush();
        if (!Inbox.IsEmpty)
            realm.Wake(this);
    }
}
