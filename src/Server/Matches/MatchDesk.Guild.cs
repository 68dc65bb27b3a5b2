using Runemarch.Client.Net;
using Runemarch.Server.Guilds;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

// A room for a legend whose invitation goes to a whole guild: the first who follows the call takes the seat.
public sealed partial class MatchDesk
{
    public void RequireMayCall(Player host, int fightType, int stage)
    {
        Refusal.Unless(fightType == ManagerMatch.FIGHT_FRIEND_WEAPON && StageKinds.Fits(stage, fightType), Ack.WrongFightType);
        Refusal.If(IsBusy(host), Ack.InBattle);
        var row = _realm.Rules.GetStage(stage);
        Refusal.Unless(row is not null && StageDesk.IsOpen(host.State, row) && host.Session!.MayDo("invite"), Ack.NotNow);
        Refusal.Unless(_realm.Stages.HasEnergyFor(host, row), Ack.NotEnoughEnergy);
    }

    /// <param name="call">The entry of the guild's chat.</param>
    /// <param name="helper">A made-up member, who comes when nobody else has after that many seconds.</param>
    public void OpenForGuild(Player host, int stage, uint call, Player? helper, double helperWaits)
    {
        var room = OpenRoom(ManagerMatch.FIGHT_FRIEND_WEAPON, stage, host);
        room.Call = call;
        host.Send(Describe(room));
        if (helper is null)
            AwaitAnswer(room);
        else
            room.Limit = _realm.Agenda.In(helperWaits, () => AwaitMadeUp(room, helper));
    }

    public void LetIn(Room room, Player guest)
    {
        (guest.Room, guest.State.FinishedStage) = (room, 0);
        Admit(room, guest);
        TurnAway(guest, RoomNote.GuestBusy);
    }

    private void EndCall(Room room)
    {
        if (room.Call != 0)
            _realm.Desk<HallDesk>().EraseCall(room.Call);
        room.Call = 0;
    }
}
