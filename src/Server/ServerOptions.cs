using System.Net;

namespace Runemarch.Server;

/// <summary>How a server runs. The times are seconds; a test shortens them.</summary>
public sealed record ServerOptions
{
    /// <summary>This machine only, unless somebody asks for more.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; }

    /// <summary>The file that keeps the players; empty keeps them in memory.</summary>
    public string DataFile { get; init; } = "";

    /// <summary>The game's built content: the server plays by the same tables.</summary>
    public string ContentFolder { get; init; } = "";

    /// <summary>Accepts an account without a sign-in. It proves nothing, so it is for developers, and for this machine.</summary>
    public bool AllowsTypedLogin { get; init; }

    public int MostConnections { get; init; } = 2000;

    public double LoginTime { get; init; } = 30;

    /// <summary>How long a search lasts before the computer steps in.</summary>
    public (double From, double To) SearchTime { get; init; } = (5, 20);

    /// <summary>Multiplies every pause of the computer's players.</summary>
    public double ThinkingPace { get; init; } = 1;

    /// <summary>Nobody wins a battle against the computer in less.</summary>
    public double ShortestWin { get; init; } = 10;

    public double LoadingTime { get; init; } = 60;

    public double HeroSetUpTime { get; init; } = 45;

    /// <summary>A player without a connection is waited for this long at a sync point.</summary>
    public double AbsentTime { get; init; } = 5;

    /// <summary>A player with a connection who doesn't reach the sync point at which the others stand.</summary>
    public double SlowTime { get; init; } = 30;

    /// <summary>After that a lost player has given up.</summary>
    public double GiveUpTime { get; init; } = 120;

    /// <summary>The first who announces a winner waits for the others.</summary>
    public double EndTime { get; init; } = 15;
}
