namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>Progress by stage, or by group where a stage has one.</summary>
    public SortedDictionary<int, StageProgress> Stages { get; set; } = [];
    public SortedDictionary<int, StageProgress> Groups { get; set; } = [];

    /// <summary>The battle against the computer that is under way.</summary>
    public StageBattle? Battle { get; set; }

    /// <summary>Battles have used up the time until then; seconds since 1970.</summary>
    public long BattlesTook { get; set; }
}

public sealed partial class DayCounts
{
    public int EnergyBought { get; set; }
    public int DailyRuns { get; set; }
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
