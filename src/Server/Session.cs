using Runemarch.Client.Net;
using Runemarch.Server.People;
using Runemarch.Server.Wires;

namespace Runemarch.Server;

/// <summary>One connection, and the player who speaks through it once the login is done.</summary>
public sealed class Session(IWire wire, Realm realm)
{
    private double _speakingSince;
    private int _words;

    public IWire Wire { get; } = wire;

    /// <summary>Null before the login.</summary>
    public Player? Player { get; set; }

    /// <summary>The client has entered its map: ordinary messages flow.</summary>
    public bool IsInside { get; set; }

    public bool IsClosed { get; set; }

    /// <summary>Heroes go out once for each login, after the stored loadouts.</summary>
    public Appointment? HeroesDue { get; set; }

    /// <summary>A few words a second; more of them are dropped.</summary>
    public bool MaySpeak(double now)
    {
        const int mostWords = 5;
        if (now - _speakingSince >= 1)
            (_speakingSince, _words) = (now, 0);
        return ++_words <= mostWords;
    }

    public void Send(FlashBaseRequest message) => Send(message.GetBuffer(out var length).AsSpan(0, length));

    public void Send(ReadOnlySpan<byte> message)
    {
        if (IsClosed)
            return;
        Wire.Send(message);
        realm.FlushLater(this);
    }
}
