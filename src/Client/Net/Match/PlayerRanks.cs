namespace Runemarch.Client.Net;

/// <summary>The standings of a player on both ladders: now, best of the season and best of all.</summary>
public sealed class PlayerRanks
{
    public readonly PlayerRank Rank1 = new();
    public readonly PlayerRank Rank2 = new();
    public readonly PlayerRank RankSeasonHigh = new();
    public readonly PlayerRank RankLifeHigh = new();
    public readonly PlayerRank Rank2SeasonHigh = new();
    public readonly PlayerRank Rank2LifeHigh = new();

    /// <summary>The one that is shown where a player has one rank.</summary>
    public PlayerRank Rank => Rank2;
}
