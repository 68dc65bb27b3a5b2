using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Social;

/// <summary>The ranking, and any player's profile.</summary>
public sealed class RankingDesk
{
    private const int MostRanked = 100;
    private const int Ladders = 2;

    private readonly Realm _realm;

    public RankingDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_REQUEST_UPDATE_RANK, ShowRanking);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_GET_PLAYER_INFO, ShowProfile);
        realm.Events.Entered += player => TellPlace(player, player);
    }

    private void ShowRanking(Session from, FlashAsyncResponse body)
    {
        if (!from.IsInside || !from.MayDo("ranking", 3))
            return;
        from.Send(PeoplePushes.Ranking(ManagerRank.RankType.TopRank1v1, _realm.People.Best(Standings.Shown, MostRanked)));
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

    /// <summary>Who has never won a point has no place.</summary>
    private void TellPlace(Player to, Player of)
    {
        if (Standings.LadderOf(of).Standing is null)
            return;
        var place = _realm.People.PlaceOf(of, Standings.Shown);
        for (var ladder = 1; ladder <= Ladders; ladder++)
            to.Send(PeoplePushes.Place(ladder, of, place));
    }
}
