/*
 * Plays scripted players through a first hour and through months of half hours, prints the figures
 * as Markdown tables and turns fixed limits into an exit code. Run lets Follow play each habit
 * twice, for an hour and day by day through PlayDaily, and keeps just the diaries. FirstHours and
 * Months take one list of diaries per habit, in the order of habits, print them through Head, Row
 * and Spread, and return whether the limits held.
 */
using System.Globalization;

namespace Runemarch.Tests.Bench;

/// <summary>What the first hour and the first months are like for a player who never visits the store.</summary>
internal static class Economy
{
    public const string Help = """
          economy COUNT [--seed N]
            COUNT scripted players of each habit play half an hour a day until they have all heroes, and ten times as many a first hour.
        """;

    private const int Hour = 60;
    private const int HalfHour = 30;
    /// <summary>
    /// Whoever lacks a hero after this day counts as infinitely late and misses LatestForAll.
    /// </summary>
    private const int LastDay = 120;

    /// <summary>A newcomer has one hero, and the gold for another.</summary>
    private const int FirstEarned = 3;

    /// <summary>
    /// In minutes. A lull of exactly this length still passes.
    /// </summary>
    private const int LongestLull = 10;
    private const int DaysForNewHero = 3;
    private const int SoonestForAll = 45;
    private const int LatestForAll = 80;

    /// <summary>
    /// Ascending. Everyone plays at least to the last of these days, so Months finds an entry in
    /// Days for each.
    /// </summary>
    private static readonly int[] shownDays = [1, 2, 3, 7, 14, 21, 30, 45, 60];

    /// <summary>
    /// The first habit also supplies the timeline of the first hour and the table by days.
    /// </summary>
    private static readonly Habit[] habits =
    [
        new("A bit of everything", MatchEvery: 3, OnPacks: 0.15),
        new("Stages only, saves all", MatchEvery: 0, OnPacks: 0),
        new("Many matches, many packs", MatchEvery: 2, OnPacks: 0.3),
    ];

    public static int Run(int count, int seed)
    {
        // Takes over the log before the first player exists, so that faults from all battles are
        // counted.
        var complaints = new Complaints();
        Console.WriteLine($"`economy {count} --seed {seed}`: the median, and in brackets the least and the most.");
        var isHourKept = FirstHours([.. habits.Select(habit => Follow(habit, 10 * count, static player => player.Play(1, Hour)))]);
        var areMonthsKept = Months([.. habits.Select(habit => Follow(habit, count, PlayDaily))]);
        complaints.Print();
        Console.WriteLine(isHourKept && areMonthsKept ? "\nAll promises are kept." : $"\nNOT KEPT: {(isHourKept ? "" : "the first hour ")}{(areMonthsKept ? "" : "the heroes")}");
        return isHourKept && areMonthsKept ? 0 : 1;

        List<Diary> Follow(Habit habit, int players, Action<Regular> play) => [.. Enumerable.Range(0, players).Select(number =>
        {
            // The number restarts for each habit, so all habits meet the same seeds: seed 1 gives
            // 100003, 100004 and so on. An overflow wraps around.
            using var player = new Regular(habit, unchecked(seed * 100_003 + number));
            play(player);
            return player.Diary;
        })];
    }

    private static void PlayDaily(Regular player)
    {
        // All heroes on day 50 still means playing to day 60; all on day 70 ends it there. The day
        // is compared first because HasAllHeroes needs a player who has logged in.
        for (var day = 1; day <= LastDay && (day <= shownDays[^1] || !player.HasAllHeroes); day++)
            player.Play(day, HalfHour);
        player.Diary.IsComplete = player.HasAllHeroes;
    }

    /// <summary>
    /// Nobody may be stopped by energy, but one in a hundred may be bored, rounded down: 3 of 300,
    /// none of 90.
    /// </summary>
    private static bool FirstHours(List<Diary>[] byHabit)
    {
        Head("The first hour", "Stopped by energy", "Least energy", "Longest time without news, minutes", "Level", "Heroes");
        foreach (var (habit, diaries) in habits.Zip(byHabit))
        {
            Row(habit.Name, diaries, static one => one.Stops, static one => one.LeastEnergy, static one => one.LongestLull(Hour),
                static one => one.Days[0].Level, static one => one.Days[0].Heroes);
        }
        var all = byHabit.SelectMany(static diaries => diaries).ToList();
        var (stopped, bored) = (all.Count(static one => one.Stops > 0), all.Count(static one => one.LongestLull(Hour) > LongestLull));
        Console.WriteLine($"\nOf {all.Count} players, energy stopped {stopped}, and {bored} once waited more than {LongestLull} minutes for something new.");
        Head("Minute", "New for the first of them");
        // Keeps the first word of each piece of news, so three stages within one rounded minute
        // become "3 stages".
        foreach (var moment in byHabit[0][0].News.GroupBy(static news => Math.Round(news.Minute), static news => news.What.Split(' ')[0]))
            Console.WriteLine($"| {moment.Key} | {string.Join(", ", moment.CountBy(static kind => kind).Select(static kind => kind.Value > 1 ? $"{kind.Value} {kind.Key.TrimEnd('s')}s" : kind.Key))} |");
        // No table helps against the worst run of losses.
        return stopped == 0 && bored <= all.Count / 100;
    }

    /// <summary>
    /// Unlike the first hour this allows no exceptions: a single player outside the limits fails
    /// the run.
    /// </summary>
    private static bool Months(List<Diary>[] byHabit)
    {
        Head("Half an hour a day", "Day of the second hero", "of the third", "of the sixth", "of the last", "Battles in 100 stopped by energy");
        foreach (var (habit, diaries) in habits.Zip(byHabit))
            Row(habit.Name, diaries, static one => one.DayOf(2), static one => one.DayOf(FirstEarned), static one => one.DayOf(6), DayOfAll, static one => 100.0 * one.Stops / one.Battles);
        Head($"{habits[0].Name}, after day", "Level", "Heroes", "Money earned", "Gold earned");
        foreach (var day in shownDays)
            Row($"{day}", byHabit[0], one => one.Days[day - 1].Level, one => one.Days[day - 1].Heroes, one => one.Days[day - 1].Money, one => one.Days[day - 1].Gold);
        return byHabit.SelectMany(static diaries => diaries).All(static one => one.DayOf(FirstEarned) <= DaysForNewHero && DayOfAll(one) is >= SoonestForAll and <= LatestForAll);

        // Looks for the first day that ended with as many heroes as the last one, so days played
        // on just for the tables don't count.
        static double DayOfAll(Diary one) => one.IsComplete ? one.DayOf(one.Days[^1].Heroes) : double.PositiveInfinity;
    }

    private static void Head(params string[] columns) =>
        Console.WriteLine($"\n| {string.Join(" | ", columns)} |\n|{string.Concat(columns.Select(static _ => "---|"))}");

    /// <summary>
    /// Each column is sorted by itself, so the medians in one row may belong to different players.
    /// </summary>
    private static void Row(string name, List<Diary> diaries, params Func<Diary, double>[] columns) =>
        Console.WriteLine($"| {name} | {string.Join(" | ", columns.Select(column => Spread([.. diaries.Select(column).Order()])))} |");

    /// <summary>
    /// Needs ascending values, at least one. For an even count the upper middle is taken: 3, 4, 6,
    /// 9 gives "6 (3 to 9)".
    /// </summary>
    private static string Spread(double[] sorted) => sorted[^1] - sorted[0] < 0.5
        ? string.Create(CultureInfo.InvariantCulture, $"{sorted[0]:0}")
        : string.Create(CultureInfo.InvariantCulture, $"{sorted[sorted.Length / 2]:0} ({sorted[0]:0} to {sorted[^1]:0})");
}
