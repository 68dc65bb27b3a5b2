using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The ranking lists, and the list in which the player stands whose profile was asked for last.</summary>
public sealed class ManagerRank
{
    private static readonly WorldValue<ManagerRank> _instance = new(static () => new ManagerRank());

    public readonly List<SinglePlayer> TopRank1v1list = [];
    public readonly List<SinglePlayer> LastTopRank1v1list = [];
    public readonly List<SinglePlayer> TopRank2v2list = [];

    public enum RankType
    {
        TopRank1v1 = 1,
        LastTopRank1v1,
        TopRank2v2,
    }

    public enum PlayerInfoType
    {
        Rank = 1,
        Friend,
        Invite,
        ReCommend,
        guild,
        guildSearch,
    }

    public static ManagerRank Instance => _instance.Value;

    /// <summary>To be set before a profile is asked for: the answer goes to that list alone.</summary>
    public PlayerInfoType InfoType { get; set; } = PlayerInfoType.Rank;

    public static void OnPlayerLogout() => _instance.Value = new ManagerRank();

    public List<SinglePlayer>? GetRankList(RankType type) => type switch
    {
        RankType.TopRank1v1 => TopRank1v1list,
        RankType.LastTopRank1v1 => LastTopRank1v1list,
        RankType.TopRank2v2 => TopRank2v2list,
        _ => null,
    };
}
