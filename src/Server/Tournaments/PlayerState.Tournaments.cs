namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>The PvP event that the player has joined, until its prizes are taken.</summary>
    public TournamentRun? Run { get; set; }

    /// <summary>By the event's group.</summary>
    public SortedDictionary<int, TournamentEntries> Entries { get; set; } = [];
}

public sealed class TournamentRun
{
    public int Group { get; set; }

    /// <summary>When the event ends, in seconds since 1970.</summary>
    public long Ends { get; set; }

    public int Wins { get; set; }
    public int Losses { get; set; }

    /// <summary>The stages whose special reward was taken.</summary>
    public SortedSet<int> Specials { get; set; } = [];
}

/// <summary>How often a player has joined an event this time round.</summary>
public sealed class TournamentEntries
{
    /// <summary>The end of the round that the count belongs to.</summary>
    public long Ends { get; set; }

    public int Count { get; set; }
    public bool WerePrizesTaken { get; set; }
}
