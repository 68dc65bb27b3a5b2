using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using static Runemarch.Server.Social.Standings;

namespace Runemarch.Server.Social;

/// <summary>Other players, as the client wants to hear of them.</summary>
public static class PeoplePushes
{
    private const int MostTopHeroes = 4;

    /// <summary>Each as what they are to the player now: a friend, one who asks, or nothing any more.</summary>
    public static FlashBaseRequest Relations(Player to, params IEnumerable<Player> others)
    {
        var message = new Parts(Protocol.PRT_FRIEND);
        foreach (var other in others)
        {
            var isFriend = to.Glance.Friends.Contains(other.Id);
            if (!isFriend && !to.Glance.Askers.Contains(other.Id))
            {
                message.Add((int)other.Id, isRemoved: true);
                continue;
            }
            var (first, second) = (other.Glance.OneOnOne.Score, other.Glance.TwoOnTwo.Score);
            message.Add((int)other.Id)
                .I32(isFriend ? SinglePlayerBase.FRIEND_RELATION_TYPE_FRIEND : SinglePlayerBase.FRIEND_RELATION_TYPE_FANS)
                .Whereabouts(other).Text(GuildOf(other))
                .Ranks(other).I32(first).I32(second).I32(LadderRules.OverScore(first)).I32(LadderRules.OverScore(second)).I32(other.Glance.MasterCount)
                .U8(Lends(other, to) ? 1 : 0).U32(other.Glance.InviteBits).I32(other.Activity).I32(other.Glance.Hall.Badge()).Text("");
        }
        return message;
    }

    public static FlashBaseRequest Found(Player found) => Question.Answer(Ack.Done).U32(found.Id).Whereabouts(found).Ranks(found);

    public static FlashBaseRequest Suggested(Player to, Player other) => new FlashBaseRequest(Protocol.PRT_FRIEND_RECOMMED)
        .U32(other.Id).I32(SkinOf(other)).I32(other.Glance.LentWeapon).Text(other.Name)
        .Ranks(other).U8(Lends(other, to) ? 1 : 0).I32(other.Glance.Hall.Badge());

    /// <param name="place">From 0.</param>
    public static FlashBaseRequest Place(Board board, Player player, int place) =>
        new FlashBaseRequest(Protocol.PRT_PLAYER_RANK).U8((int)board + 1).U32(player.Id).I32(place);

    public static FlashBaseRequest Ranking(ManagerRank.RankType list, List<(Player Player, int Score)> best)
    {
        var message = new FlashBaseRequest(Protocol.PRT_PLAYER_RANK_RANGE).U8((int)list).U8(best.Count);
        foreach (var (place, (player, score)) in best.Index())
        {
            message.I32(place).U32(player.Id).Text(player.Name).I32(SkinOf(player))
                .U8(PlayerRank.GetRank(score)).I32(score).I32(LadderRules.OverScore(score))
                .I32(player.Glance.Ranked.Wins).I32(player.Glance.MasterCount).I32(LadderRules.ShownOf(player.Glance).PastPlace)
                .I32(player.Glance.Hall.Badge()).Text("").Text(GuildOf(player));
        }
        return message;
    }

    public static FlashBaseRequest Profile(Player player)
    {
        var state = player.Glance;
        var heroes = state.HeroWins.Where(static hero => hero.Value > 0).OrderByDescending(static hero => hero.Value).Take(MostTopHeroes).ToList();
        var message = new FlashBaseRequest(Protocol.PRT_PLAYER_INFO).U32(player.Id).Counts(state.Free).Record(state, state.OneOnOne).Record(state, state.TwoOnTwo).I32(heroes.Count);
        foreach (var (hero, wins) in heroes)
            message.I32(hero).I32(wins);
        return message.I32(0);
    }

    /// <summary>The head of something that one player sends another.</summary>
    public static FlashBaseRequest Pass(Player from, uint type) => new FlashBaseRequest(Protocol.PRT_CROSS_PASS).U32(from.Id).U16((int)type);

    /// <summary>A weapon is lent to each player once a day.</summary>
    public static bool Lends(Player owner, Player to) => owner.Glance.LentWeapon != 0 && !to.Glance.Today.Lenders.Contains(owner.Id);

    /// <summary>Outside of a match it is the lobby's map, where there is nothing to watch.</summary>
    private static T Whereabouts<T>(this T message, Player player) where T : FlashBaseRequest => message
        .I32(SkinOf(player)).I32(player.Glance.LentWeapon)
        .U8(player.IsMadeUp || player.Session is { IsInside: true } ? 1 : 0).I32(player.Battle?.SetUp.Stage ?? GameDef.STAGE_LOBBY_MAP)
        .Text(player.Name);

    private static FlashBaseRequest Record(this FlashBaseRequest message, PlayerState state, Ladder ladder) => message
        .I32(ladder.SeasonHigh).I32(ladder.LifeHigh).I32(ladder.Score).I32(LadderRules.OverScore(ladder.Score))
        .Counts(state.Ranked).I32(state.MasterCount).I32(ladder.PastPlace);

    private static FlashBaseRequest Counts(this FlashBaseRequest message, MatchCounts counts) => message.I32(counts.Wins).I32(counts.HeroKills).I32(counts.MinionKills);

    private static T Ranks<T>(this T message, Player player) where T : FlashBaseRequest =>
        message.I32(PlayerRank.GetRank(player.Glance.OneOnOne.Score)).I32(PlayerRank.GetRank(player.Glance.TwoOnTwo.Score));
}
