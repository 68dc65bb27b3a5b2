namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>Seasons that the player has ended in the highest grade.</summary>
    public int MasterCount { get; set; }

    /// <summary>How the last season ended, until the player has been told.</summary>
    public SeasonResult? SeasonResult { get; set; }
}

public sealed class SeasonResult
{
    public int Grade { get; set; }

    /// <summary>The number of the reward for a place among the first; 0 for none.</summary>
    public int Bonus { get; set; }
}
