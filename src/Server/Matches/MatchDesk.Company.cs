using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.People;

namespace Runemarch.Server.Matches;

// Made-up friends take every invitation. They sit in the room as anybody does; in the battle the computer plays in their place.
public sealed partial class MatchDesk
{
    private const double TimeToCome = 1.5;

    private void AwaitMadeUp(Room room, Player guest) => room.Limit = _realm.Agenda.In(TimeToCome, () =>
    {
        var seat = Admit(room, guest);
        room.Limit = _realm.Agenda.In(2 + 3 * _realm.Chance.NextDouble(), () =>
        {
            var taken = room.Seats[0].Hero;
            Lock(room, seat, guest.Glance.Heroes.Keys.Concat(_realm.Rules.PlayableHeroes).FirstOrDefault(hero => hero != taken), 0);
        });
    });

    /// <summary>For a room in which one player and a made-up friend have locked their heroes.</summary>
    private void BeginWithComputer(Room room)
    {
        var friend = room.Seats[1];
        room.Seats.RemoveAt(1);
        room.HasComputerPartner = true;
        if (searchTypes.Contains(room.FightType))
        {
            BeginSearch(room);
            return;
        }
        Begin([room], SharedStageOf(room.FightType, room.Stage) is { } legend ? WithPartner(NewSetUp(room), legend, friend) : NewSetUp(room) with
        {
            TeamMode = MatchSetUp.ComputerInSecondTeam,
            AIId = ComputersFor([room]),
            AICount = 1,
            AIScore = LadderRules.ShownOf(friend.Player.Glance).Score,
        }, isOneTeam: true);
    }

    /// <summary>
    /// Clients draw the computer's players from the stage's row of them by the seed, and put the first beside the player. So the
    /// seed is one that draws the partner's hero and then the boss. Without such a row the player meets the boss alone.
    /// </summary>
    private MatchSetUp WithPartner(MatchSetUp setUp, StageGameData legend, Seat partner)
    {
        const int mostTries = 5000;
        for (var tries = 0; tries < mostTries && GameData.Instance.GetAIs(legend.id, 2, setUp.Seed) is [var first, var second]; tries++)
        {
            if (second == legend.showboss[0] && SkinDataPacket.Instance.GetData(first)?.HeroID == partner.Hero)
                return setUp with { TeamMode = MatchSetUp.ComputerInBothTeams, AIId = legend.id, AICount = 2, AIScore = PlayerRank.GetScore(legend.showboss_rank) };
            setUp = setUp with { Seed = _realm.Chance.Next() };
        }
        return setUp;
    }
}
