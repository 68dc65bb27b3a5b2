namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    public HallMembership Hall { get; set; } = new();
}

public sealed class HallMembership
{
    /// <summary>0 for who isn't a member.</summary>
    public int Level { get; set; }

    public bool IsYearly { get; set; }

    public bool IsSuper { get; set; }

    /// <summary>For each slot the day on which its gift was taken last.</summary>
    public SortedDictionary<int, int> TakenOn { get; set; } = [];

    /// <summary>All in one number, as lists of players carry it. There a yearly member always reads as a super member too.</summary>
    public int Badge() => Level + (IsSuper ? 10 : 0) + (IsYearly ? 100 : 0);
}
