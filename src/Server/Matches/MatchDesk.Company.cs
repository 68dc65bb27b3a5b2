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
            Lock(room, seat, guest.Glance.Heroes.Keys.Concat(_realm.Rules.Heroes).FirstOrDefault(hero => hero != taken), 0);
        });
    });

    /// <summary>For a room in which one player and a made-up friend have locked their heroes.</summary>
    private void BeginWithComputer(Room room)
    {
        var friend = room.Seats[1].Player;
        room.Seats.RemoveAt(1);
        room.HasComputerPartner = true;
        if (searchTypes.Contains(room.FightType))
        {
            BeginSearch(room);
            return;
        }
        var isDuel = room.FightType == ManagerMatch.FIGHT_FRIEND_1V1;
        Begin([room], NewSetUp(room) with
        {
            TeamMode = isDuel ? MatchSetUp.ComputerInSecondTeam : MatchSetUp.ComputerInBothTeams,
            AIId = isDuel ? _realm.Rules.ComputerGroup : 0,
            AICount = isDuel ? 1 : 3,
            AIScore = LadderRules.ShownOf(friend.Glance).Score,
        }, isOneTeam: true);
    }
}
