using Runemarch.Client.Net;
using Runemarch.Server.People;

namespace Runemarch.Server.Matches;

/// <summary>A player in a match, and how far the player has come.</summary>
public sealed class Fighter(Seat seat)
{
    private readonly string? _signIn = seat.Player.Session?.SignIn;

    public Seat Seat { get; } = seat;

    public Player Player => Seat.Player;

    public int Team => Seat.Team;

    /// <summary>On the two ladders, when the match began.</summary>
    public int Score { get; } = LadderRules.ShownOf(seat.Player.Glance).Score;

    public int DuelScore { get; } = seat.Player.Glance.OneOnOne.Score;

    /// <summary>The program in which the match began still runs, or does so again after a cut link.</summary>
    public bool IsInSameGame => _signIn == Player.Session?.SignIn;

    public int Loading { get; set; }

    /// <summary>The unit that the client has set up as its hero; null before that.</summary>
    public int? Hero { get; set; }

    /// <summary>Who has lent the player a weapon for this match.</summary>
    public Player? Lender { get; set; }

    /// <summary>What the match keeps of this player's commands, in bytes.</summary>
    public int Kept { get; set; }

    /// <summary>Commands since the client has reported a new sync point.</summary>
    public int SentSinceSync { get; set; }

    /// <summary>The last half-turn that the server ended in the player's place; null when the player has gone on since.</summary>
    public int? MissedHalfTurn { get; set; }

    /// <summary>Number of the next command.</summary>
    public int NextSerial { get; set; } = 1;

    /// <summary>The last sync point that the client has reported, or that the server passed in its place.</summary>
    public int SyncTurn { get; set; }

    /// <summary>Gave up, or was given up.</summary>
    public bool HasLost { get; set; }

    /// <summary>Didn't give up: closed the game, or stayed away too long.</summary>
    public bool HasFled { get; set; }

    /// <summary>The winner that the client's own rules found; null before the end.</summary>
    public int? Winner { get; set; }

    /// <summary>The client's battle has ended, with a winner or without.</summary>
    public bool HasEnded { get; set; }

    /// <summary>What stands in the player's books; null until it does.</summary>
    public MatchResult? Result { get; set; }

    /// <summary>The client has asked for the result, and waits.</summary>
    public Action<MatchResult>? TellResult { get; set; }

    /// <summary>Was sent home with the word that the result follows.</summary>
    public bool IsPromised { get; set; }

    /// <summary>Has seen the result, or won't come back for it.</summary>
    public bool IsGone { get; set; }

    /// <summary>When the link was cut; null while the client is in the match. A login alone is no return.</summary>
    public double? AbsentSince { get; set; }

    public bool IsAbsent => AbsentSince is not null;

    /// <summary>When the client last came back to the match.</summary>
    public double BackSince { get; set; }

    /// <summary>When the client last gave a command or came back, or the result was found after that.</summary>
    public double HeardAt { get; set; }

    /// <summary>Others wait for this player at sync points.</summary>
    public bool IsAwaited => !HasLost && !HasEnded && !IsGone;

    /// <summary>As a replay names its players.</summary>
    public MatchPlayer Describe()
    {
        var player = new MatchPlayer { PlayerID = Player.Id, PlayerName = Player.Glance.Name, TeamID = Team, Rank = PlayerRank.GetRank(Score) };
        (player.HeroID[0], player.SkinIndex[0]) = (Seat.Hero, Seat.Skin);
        return player;
    }

    public void Send(ReadOnlySpan<byte> message)
    {
        if (!IsGone)
            Player.Send(message);
    }

    public void Send(FlashBaseRequest message) => Send(message.GetBuffer(out var length).AsSpan(0, length));
}
