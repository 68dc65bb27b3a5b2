using Runemarch.Client.Data;

namespace Runemarch.Client.State;

/// <summary>How far the player has come in one bonus calendar.</summary>
public sealed class DailyBouns(int group)
{
    public int GroupID { get; } = group;

    /// <summary>The row that is taken next.</summary>
    public int NextIndex { get; set; }

    /// <summary>The player's day in this calendar, as the server counts it.</summary>
    public int LastDay { get; set; }

    public List<DailyBonusData> Rows => DailyBonusDataPacket.Instance.GetDailyBonus(GroupID);

    public int GetTotalDay() => Rows.Select(static row => row.day).DefaultIfEmpty().Max();

    public bool isDone() => NextIndex >= Rows.Count;

    /// <summary>There is nothing to take today.</summary>
    public bool isTake() => isDone() || LastDay < Rows[Math.Max(0, NextIndex)].day;
}

/// <summary>The player's bonus calendars, in the order in which the server named them.</summary>
public sealed class ManagerDailyBonus : ManagerBase<ManagerDailyBonus>
{
    public List<DailyBouns> DailyBounsList { get; } = [];

    public override void OnGameDataLoad()
    {
    }

    public override void OnPlayerLogin() => DailyBounsList.Clear();

    public override void OnPlayerLogout() => DailyBounsList.Clear();

    public DailyBouns? GetDailyBouns(int Group, bool create = false)
    {
        var progress = DailyBounsList.Find(known => known.GroupID == Group);
        if (progress is null && create)
            DailyBounsList.Add(progress = new DailyBouns(Group));
        return progress;
    }

    /// <summary>The first group in which a bonus waits, or -1.</summary>
    public int GetUnTakeIndex() => DailyBounsList.Find(static progress => !progress.isTake())?.GroupID ?? -1;

    public bool HasUnTakeBonus() => GetUnTakeIndex() != -1;
}
