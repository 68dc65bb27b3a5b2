using System.Text.Json.Serialization;

namespace Runemarch.Server.People;

/// <summary>Everything that is kept of a player, besides the preferences.</summary>
public sealed partial class PlayerState
{
    public string Name { get; set; } = "";

    /// <summary>Seconds since 1970.</summary>
    public long Created { get; set; }

    public long Exp { get; set; }
    public int Money { get; set; }
    public int BoughtGold { get; set; }
    public int FreeGold { get; set; }
    public int Crafting { get; set; }
    public int UpgradeStones { get; set; }
    public int Energy { get; set; }

    /// <summary>When <see cref="Energy"/> was right, in seconds since 1970; it has grown since.</summary>
    public long EnergyAt { get; set; }

    public int Renames { get; set; }
    public int ShownSkin { get; set; }
    public int LentWeapon { get; set; }
    public uint InviteBits { get; set; } = 63;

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

    public Ladder OneOnOne { get; set; } = new();
    public Ladder TwoOnTwo { get; set; } = new();
    public MatchCounts Free { get; set; } = new();
    public MatchCounts Ranked { get; set; } = new();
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

    /// <summary>Seconds since 1970.</summary>
    public long Began { get; set; }
}

public sealed class Ladder
{
    public int Score { get; set; } = 500;
    public int SeasonHigh { get; set; } = 500;
    public int LifeHigh { get; set; } = 500;
    public int Season { get; set; }
}

public sealed class MatchCounts
{
    public int Wins { get; set; }
    public int HeroKills { get; set; }
    public int MinionKills { get; set; }
}

[JsonSourceGenerationOptions(DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault)]
[JsonSerializable(typeof(PlayerState))]
internal sealed partial class PlayerJson : JsonSerializerContext;
