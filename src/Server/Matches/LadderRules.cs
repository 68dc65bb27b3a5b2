using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

/// <summary>A win against a stronger player counts more, a loss against a weaker one costs more.</summary>
public static class LadderRules
{
    private const int Lowest = 500;
    private const int MostAtOnce = 50;
    private const double Spread = 400;
    private const long SeasonLength = 30 * 86400;

    public static long SecondsOfSeasonLeft(long now) => SeasonLength - now % SeasonLength;

    /// <summary>The best score of a season counts from where the player stands at its beginning.</summary>
    public static void BeginSeason(Ladder ladder, long now)
    {
        var season = (int)(now / SeasonLength);
        if (ladder.Season == season)
            return;
        ladder.Season = season;
        ladder.SeasonHigh = ladder.Score;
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
        ladder.SeasonHigh = Math.Max(ladder.SeasonHigh, ladder.Score);
        ladder.LifeHigh = Math.Max(ladder.LifeHigh, ladder.Score);
    }
}
