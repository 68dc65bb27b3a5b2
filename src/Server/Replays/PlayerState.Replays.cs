namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>Names of the last matches, whose replays are kept for this player; the oldest first.</summary>
    public List<string> KeptMatches { get; set; } = [];
}
