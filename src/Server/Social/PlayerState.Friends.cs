namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>Both sides have each other here; made-up people keep no list.</summary>
    public SortedSet<uint> Friends { get; set; } = [];

    /// <summary>Who has asked to be a friend, and has no answer yet.</summary>
    public SortedSet<uint> Askers { get; set; } = [];

    /// <summary>When the player last showed the guild a replay, in seconds since 1970.</summary>
    public long ReplayShared { get; set; }
}
