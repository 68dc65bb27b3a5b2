namespace Runemarch.Server.People;

/// <summary>Everything that is kept of a player, besides the preferences. Each feature adds its part in a file of its own.</summary>
public sealed partial class PlayerState
{
    public const uint AllInvitations = 63;

    public string Name { get; set; } = "";

    /// <summary>Seconds since 1970.</summary>
    public long Created { get; set; }

    public int Renames { get; set; }
    public int ShownSkin { get; set; }
    public int LentWeapon { get; set; }
    public uint InviteBits { get; set; } = AllInvitations;

    public SortedSet<int> Features { get; set; } = [];
    public SortedSet<int> FeatureTutorials { get; set; } = [];
    public SortedSet<int> ScreenTutorials { get; set; } = [];

    /// <summary>Counts of one day; another day begins them anew.</summary>
    public DayCounts Today { get; set; } = new();

    public SortedDictionary<int, int> HeroWins { get; set; } = [];

    /// <summary>Progress by stage, or by group where a stage has one.</summary>
    public SortedDictionary<int, StageProgress> Stages { get; set; } = [];
    public SortedDictionary<int, StageProgress> Groups { get; set; } = [];

    /// <summary>The battle against the computer that is under way.</summary>
    public StageBattle? Battle { get; set; }

    /// <summary>Battles have used up the time until then; seconds since 1970.</summary>
    public long BattlesTook { get; set; }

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
    /// <summary>Days since 1970.</summary>
    public int Day { get; set; }

    public int EnergyBought { get; set; }
    public int DailyRuns { get; set; }

    /// <summary>Earned in matches.</summary>
    public int MatchMoney { get; set; }
    public int MatchEnergy { get; set; }

    /// <summary>Matches against the computer that ended with a cut link.</summary>
    public int CutMatches { get; set; }

    /// <summary>Players whose weapon was borrowed.</summary>
    public SortedSet<uint> Lenders { get; set; } = [];
}

public sealed class StageProgress
{
    public bool IsOpen { get; set; }
    public bool[] Stars { get; set; } = new bool[3];
    public bool IsSpecialTaken { get; set; }
}

public sealed class StageBattle
{
    public string Name { get; set; } = "";
    public int Stage { get; set; }
    public int FightType { get; set; }
    public int Seed { get; set; }

    /// <summary>Seconds since the server's start: no date that is set right shortens or lengthens a battle.</summary>
    public double StartedAt { get; set; }

    /// <summary>The player has given it up.</summary>
    public bool IsLeft { get; set; }

    /// <summary>On revivals.</summary>
    public int GoldSpent { get; set; }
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
