using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Social;

/// <summary>The ranking, and any player's profile.</summary>
public sealed class RankingDesk
{
    private const int MostRanked = 100;

    private readonly Realm _realm;

    public RankingDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_REQUEST_UPDATE_RANK, ShowRanking);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_GET_PLAYER_INFO, ShowProfile);
        realm.Events.Entered.Tell += player => TellPlace(player, player);
        realm.Deeds.Done += (player, deed) =>
        {
            if (deed.Kind == DeedKind.RankHeld)
                TellPlace(player, player);
        };
    }

    private void ShowRanking(Session from, FlashAsyncResponse body)
    {
        if (!from.IsInside || !from.MayDo("ranking", 3))
            return;
        var now = _realm.People.Best(LadderRules.Shown, MostRanked).ConvertAll(static player => (player, LadderRules.ShownOf(player.Glance).Score));
        var before = _realm.Desk<SeasonDesk>().LastBest.Take(MostRanked).Select(place => (_realm.People.Find(place.Player)!, place.Score));
        from.Send(PeoplePushes.Ranking(ManagerRank.RankType.TopRank1v1, now));
        from.Send(PeoplePushes.Ranking(ManagerRank.RankType.LastTopRank1v1, [.. before]));
        TellPlace(from.Player!, from.Player!);
    }

    private void ShowProfile(Session from, FlashAsyncResponse body, Question question)
    {
        Refusal.Unless(from.MayDo("profile", 10), Ack.NotNow);
        var other = _realm.People.Find(body.ReadUInt32());
        Refusal.If(other is not { HasName: true }, Ack.UnknownPlayer);
        from.Send(PeoplePushes.Profile(other));
        TellPlace(from.Player!, other);
        question.Reply(Ack.Done);
    }

    /// <summary>A player who has never won a point has no place.</summary>
    public void TellPlace(Player to, Player of)
    {
        foreach (var board in Enum.GetValues<Board>().Where(board => of.Glance.LadderOf(board).Standing is not null))
            to.Send(PeoplePushes.Place(board, of, _realm.People.PlaceOf(of, board)));
    }
}
