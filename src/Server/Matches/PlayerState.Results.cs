namespace Runemarch.Server.People;

// What matches have brought the player.
public sealed partial class PlayerState
{
    public SortedDictionary<int, int> HeroWins { get; set; } = [];

    /// <summary>Of the match whose result the player has seen last: its page may still be open, also after a restart of the server.</summary>
    public int FinishedStage { get; set; }

    public Ladder OneOnOne { get; set; } = new();
    public Ladder TwoOnTwo { get; set; } = new();
    public MatchCounts Free { get; set; } = new();
    public MatchCounts Ranked { get; set; } = new();

    public Ladder LadderOf(Board board) => board == Board.OneOnOne ? OneOnOne : TwoOnTwo;
}

public sealed partial class DayCounts
{
    /// <summary>Earned in matches.</summary>
    public int MatchMoney { get; set; }
    public int MatchEnergy { get; set; }

    /// <summary>Matches against the computer that ended with a cut link.</summary>
    public int CutMatches { get; set; }

    /// <summary>Players whose weapon was borrowed.</summary>
    public SortedSet<uint> Lenders { get; set; } = [];
}

public sealed class Ladder
{
    public const int FirstScore = 500;

    public int Score { get; set; } = FirstScore;
    public int SeasonHigh { get; set; } = FirstScore;
    public int LifeHigh { get; set; } = FirstScore;
    public int Season { get; set; }

    /// <summary>A match of this season has counted.</summary>
    public bool WasPlayed { get; set; }

    /// <summary>At the end of the last season, from 1; 0 for none.</summary>
    public int PastPlace { get; set; }

    /// <summary>What the ranking goes by; null keeps a player who has never won a point out of it.</summary>
    public long? Standing => Math.Max(Score, LifeHigh) > FirstScore ? Score : null;
}

public sealed class MatchCounts
{
    public int Wins { get; set; }
    public int HeroKills { get; set; }
    public int MinionKills { get; set; }
}
