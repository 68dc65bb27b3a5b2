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
}

public sealed partial class DayCounts
{
    /// <summary>Days since 1970.</summary>
    public int Day { get; set; }
}
