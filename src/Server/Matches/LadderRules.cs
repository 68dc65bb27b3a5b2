using Runemarch.Client.Net;
using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

/// <summary>A win against a stronger player counts more, a loss against a weaker one costs more.</summary>
public static class LadderRules
{
    /// <summary>Screens show one rank a player, that of this ladder: so every ranked match counts on it. The other one knows only duels.</summary>
    public const Board Shown = Board.TwoOnTwo;

    private const int Lowest = 500;
    private const int HighestRank = 100;
    private const int MostAtOnce = 50;
    private const double Spread = 400;
    private const int DaysOfSeason = 30;

    public static Ladder ShownOf(PlayerState state) => state.LadderOf(Shown);

    public static long SecondsOfSeasonLeft(Agenda agenda) => agenda.StartOf((SeasonAt(agenda.Day) + 1) * DaysOfSeason) - agenda.Seconds;

    public static int SeasonAt(int day) => day / DaysOfSeason;

    /// <summary>What lies above the highest rank.</summary>
    public static int OverScore(int score) => Math.Max(0, score - PlayerRank.GetScore(HighestRank));

    /// <summary>Everybody falls halfway back to the start, except in a first season.</summary>
    public static void BeginSeason(Ladder ladder, int season)
    {
        if (ladder.Season != 0)
            ladder.Score = (Lowest + ladder.Score) / 2;
        (ladder.Season, ladder.SeasonHigh, ladder.WasPlayed) = (season, ladder.Score, false);
    }

    public static void Settle(Ladder ladder, int scoreAgainst, int result)
    {
        var expected = 1 / (1 + Math.Pow(10, (scoreAgainst - ladder.Score) / Spread));
        var reached = result switch
        {
            StageDesk.Win => 1.0,
            StageDesk.Lose => 0.0,
            _ => 0.5,
        };
        ladder.Score = Math.Max(Lowest, ladder.Score + (int)Math.Round(MostAtOnce * (reached - expected)));
        ladder.WasPlayed = true;
        ladder.SeasonHigh = Math.Max(ladder.SeasonHigh, ladder.Score);
        ladder.LifeHigh = Math.Max(ladder.LifeHigh, ladder.Score);
    }
}
