using Runemarch.Server.Matches;

namespace Runemarch.Server.People;

/// <summary>A player who is known here, connected or not.</summary>
public sealed class Player(uint id, string account, PlayerState state)
{
    /// <summary>Account numbers of this server's own making lie above those that a sign-in gives out.</summary>
    private const long OwnNumbers = 9_000_000_000;

    public uint Id { get; } = id;

    /// <summary>The text with which the player signs in.</summary>
    public string Account { get; } = account;

    public PlayerState State { get; } = state;

    /// <summary>What the sign-in gave out; it holds until a newer one is issued.</summary>
    public string AuthCode { get; set; } = "";

    public Session? Session { get; set; }

    public bool IsOnline => Session is { IsClosed: false };

    public bool HasName => State.Name.Length > 0;

    /// <summary>What the client last told: 0 lobby, 1 match, 2 other battle, 3 replay.</summary>
    public int Activity { get; set; }

    /// <summary>Stage of the match whose result the player has seen last: its page may still be open.</summary>
    public int FinishedStage { get; set; }

    /// <summary>The room, the search or the match that the player is in.</summary>
    public Room? Room { get; set; }

    public Battle? Battle { get; set; }

    /// <summary>The account as a number: clients keep what they store by it.</summary>
    public string AccountNumber =>
        Account.Length <= 18 && long.TryParse(Account, System.Globalization.NumberStyles.None, null, out _) ? Account : $"{OwnNumbers + Id}";
}
