namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>How the last matches went: a win adds one, a loss takes one. Beginners start at 0.</summary>
    public int Form { get; set; }

    /// <summary>Paid for the match that is under way. It comes back if the server ends first.</summary>
    public int MatchEnergy { get; set; }

    /// <summary>Matches whose result stands, and whose pay the player hasn't fetched.</summary>
    public List<MatchOutcome> OpenPays { get; set; } = [];

    /// <summary>Matches whose result doesn't stand yet, and what each counts as should the server end first.</summary>
    public List<MatchOutcome> OpenMatches { get; set; } = [];

    /// <summary>The last match was lost by leaving it, and the player hasn't read so.</summary>
    public bool HasFled { get; set; }

    /// <summary>The player went home with a result that was to follow, and none did. It hasn't been told yet.</summary>
    public bool IsResultVoid { get; set; }
}

/// <summary>What a match was for one of its players.</summary>
public sealed class MatchOutcome
{
    /// <summary>The name under which its replay is kept.</summary>
    public string Match { get; set; } = "";

    public int FightType { get; set; }
    public int Stage { get; set; }
    public int Hero { get; set; }
    public int WinType { get; set; }
    public bool IsPaid { get; set; } = true;

    /// <summary>By leaving it.</summary>
    public bool IsFlight { get; set; }

    /// <summary>The opponents' mean scores on the two ladders, by which the result is weighed.</summary>
    public int ScoreAgainst { get; set; }

    public int DuelScoreAgainst { get; set; }
}
