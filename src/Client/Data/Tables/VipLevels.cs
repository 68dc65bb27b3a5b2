namespace Runemarch.Client.Data;

/// <summary>A VIP level is earned by the number of days on which the player has taken the daily bonus.</summary>
public static class VipLevels
{
    private static readonly int[] days = [3, 7, 30, 100, 180, 360];

    public static int Highest => days.Length;

    public static int DaysFor(int level) => days[Math.Clamp(level, 1, Highest) - 1];

    public static int After(int daysPlayed) => days.Count(needed => needed <= daysPlayed);
}
