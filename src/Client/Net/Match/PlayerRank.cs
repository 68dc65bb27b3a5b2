using Runemarch.Client.Framework;

namespace Runemarch.Client.Net;

/// <summary>One standing on a ladder: score, and what follows from it.</summary>
public sealed class PlayerRank
{
    private const int LowestScore = 500;
    private const int HighestScore = 3000;
    private const int ScorePerRank = 25;
    private const int HighestRank = 100;
    private const int RanksPerGrade = 20;
    private const int RanksPerLevel = 4;
    private const int HighestGrade = 5;

    private int _Rank;
    private int _Rank_Score = LowestScore;

    /// <summary>Score above the top of the ladder.</summary>
    public int Rank_OverScore { get; set; }

    /// <summary>Time left in the season.</summary>
    public PYXTimeCost SeasonTime { get; } = new();

    /// <summary>Position on the ranking list.</summary>
    public int Ranking { get; set; }

    public int Grade { get; private set; }

    public int Level { get; private set; }

    public bool isOverRank => Rank_OverScore != 0;

    public int Rank
    {
        get => _Rank;
        set
        {
            _Rank = value;
            Grade = GetGrade(value);
            Level = GetLevel(value);
        }
    }

    /// <summary>A first score also gives the rank; a rank that was set stays.</summary>
    public int Rank_Score
    {
        get => _Rank_Score;
        set
        {
            _Rank_Score = value;
            if (_Rank == 0)
                Rank = GetRank(value);
        }
    }

    public static int GetRank(int Score) => Score switch
    {
        < LowestScore => 0,
        > HighestScore => HighestRank,
        _ => (Score - LowestScore) / ScorePerRank,
    };

    public static int GetGrade(int rank) => Math.Clamp(rank / RanksPerGrade, 0, HighestGrade);

    public static int GetLevel(int rankScore) => rankScore % RanksPerGrade / RanksPerLevel;

    public static int GetScore(int Rank) => Rank * ScorePerRank + LowestScore;
}
