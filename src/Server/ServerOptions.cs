using System.Net;
using Runemarch.Server.People;
using Runemarch.Server.Wires;

namespace Runemarch.Server;

/// <summary>How a server runs. The times are seconds; a test shortens them.</summary>
public sealed record ServerOptions
{
    /// <summary>This machine only, unless somebody asks for more.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; }

    /// <summary>Of the HTTP side; 0 takes any free port.</summary>
    public int WebPort { get; init; }

    /// <summary>Where games find this machine; null for the name under which they have asked.</summary>
    public string? PublicName { get; init; }

    /// <summary>The file that keeps the players; empty keeps them in memory.</summary>
    public string DataFile { get; init; } = "";

    /// <summary>The game's built content: the server plays by the same tables.</summary>
    public string ContentFolder { get; init; } = "";

    /// <summary>Accepts an account without a sign-in. It proves nothing, so it is for developers, and for this machine.</summary>
    public bool AllowsTypedLogin { get; init; }

    /// <summary>The binder lets nobody in.</summary>
    public bool IsInMaintenance { get; init; }

    /// <summary>Where games fetch patches; empty for nowhere, null for what the content's set-up says.</summary>
    public string? PatchAddress { get; init; }

    /// <summary>Names of pages that players see when they come in.</summary>
    public IReadOnlyList<string> News { get; init; } = [];

    /// <summary>How slow a password is to try.</summary>
    public int PasswordRounds { get; init; } = 600_000;

    /// <summary>From one address.</summary>
    public int NewAccountsAnHour { get; init; } = 10;

    /// <summary>Accounts that may send text commands.</summary>
    public IReadOnlyList<string> GameMasters { get; init; } = [];

    /// <summary>For the server inside a developer's own game, which nobody else reaches.</summary>
    public bool IsEverybodyGameMaster { get; init; }

    /// <summary>The settings offer to bind a telephone number; its codes go into the outbox.</summary>
    public bool ChecksTelephones { get; init; }

    /// <summary>Gives gold away to anybody who asks the store: for the server inside the game's own process, and where its owner says so.</summary>
    public bool HasPracticeStore { get; init; }

    /// <summary>Runs inside the one game that uses it, and ends with it.</summary>
    public bool IsGuest { get; init; }

    /// <summary>A test has its own.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>Of what is drawn and dealt; a test has its own.</summary>
    public Random Chance { get; init; } = new();

    public IReadOnlyList<Func<Realm, object>> Desks { get; init; } = Realm.AllDesks;

    /// <summary>Has the last word on what a new player begins with.</summary>
    public Action<Realm, Player>? PrepareNewcomer { get; init; }

    public int MostConnections { get; init; } = OpenFiles.Fit(5000);

    /// <summary>Connections that haven't logged in; when there are more, the oldest has to go.</summary>
    public int MostStrangers { get; init; } = OpenFiles.Fit(1000);

    public double LoginTime { get; init; } = 30;

    /// <summary>How long a search lasts before the computer steps in.</summary>
    public (double From, double To) SearchTime { get; init; } = (5, 20);

    /// <summary>Multiplies every pause of the computer's players.</summary>
    public double ThinkingPace { get; init; } = 1;

    /// <summary>Nobody wins a battle against the computer in less. With 0 a test may win as fast and as often as it likes.</summary>
    public double ShortestWin { get; init; } = 10;

    public double LoadingTime { get; init; } = 60;

    public double HeroSetUpTime { get; init; } = 45;

    /// <summary>A player without a connection is waited for this long at a sync point.</summary>
    public double AbsentTime { get; init; } = 5;

    /// <summary>The same for one whose turn begins or goes on, from the cut on. A client may need 28 to notice a dead link and come back.</summary>
    public double OwnTurnAbsentTime { get; init; } = 30;

    /// <summary>A player with a connection who doesn't reach the sync point at which the others stand.</summary>
    public double SlowTime { get; init; } = 30;

    /// <summary>After that a lost player has given up.</summary>
    public double GiveUpTime { get; init; } = 120;

    /// <summary>The first who announces a winner waits for the others.</summary>
    public double EndTime { get; init; } = 15;
}
