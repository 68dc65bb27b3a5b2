namespace Runemarch.Client.Data;

/// <summary>A VIP level is earned by the number of days on which the player has taken the daily bonus.</summary>
public static class VipLevels
{
    private static readonly int[] days = [3, 7, 30, 100, 180, 360];
    private static readonly int[] moreMoney = [0, 10, 25, 50, 100, 150, 300];

    public static int Highest => days.Length;

    public static int DaysFor(int level) => days[Math.Clamp(level, 1, Highest) - 1];

    /// <summary>Percent on top of the money that battles bring.</summary>
    public static int MoreMoney(int level) => moreMoney[Math.Clamp(level, 0, Highest)];

    /// <summary>Percent on top of the experience.</summary>
    public static int MoreExperience(int level) => 10 * Math.Clamp(level, 0, Highest);

    public static int After(int daysPlayed) => days.Count(needed => needed <= daysPlayed);
}
