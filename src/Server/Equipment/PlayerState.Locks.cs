namespace Runemarch.Server.People;

// What the player has put under lock is neither broken nor refined.
public sealed partial class PlayerState
{
    public SortedSet<int> LockedWeapons { get; set; } = [];
    public SortedSet<int> LockedRunes { get; set; } = [];
}
