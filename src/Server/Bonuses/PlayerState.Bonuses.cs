using Runemarch.Server.Goods;

namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>By the group of their rows.</summary>
    public SortedDictionary<int, BonusCalendar> Calendars { get; set; } = [];

    /// <summary>Days on which the bonus of every day was taken: the VIP level goes by them.</summary>
    public int BonusDays { get; set; }

    public CardTable CardTable { get; set; } = new();

    /// <summary>The prizes on the wheel, by slot.</summary>
    public List<Reward> Wheel { get; set; } = [];

    public int WheelCharge { get; set; }
}

public sealed partial class DayCounts
{
    public int CardGames { get; set; }

    public int WheelTurns { get; set; }

    public bool HadFreeTurn { get; set; }
}

public sealed class BonusCalendar
{
    /// <summary>The row that is taken next.</summary>
    public int Next { get; set; }

    /// <summary>Days since 1970.</summary>
    public int TakenOn { get; set; }
}

public sealed class CardTable
{
    public const int NotTaken = -1;

    public List<Reward> Cards { get; set; } = [];

    /// <summary>For each card the slot in which it was won.</summary>
    public List<int> Slots { get; set; } = [];

    /// <summary>The first card of a game is free; each further one is paid for before it is picked.</summary>
    public bool MayPick { get; set; }

    /// <summary>When the next game is due, in seconds since 1970.</summary>
    public long NextGame { get; set; }
}
