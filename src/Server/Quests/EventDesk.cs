using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Quests;

/// <summary>Events that run for everybody on some days of the week.</summary>
public sealed class EventDesk
{
    private readonly Realm _realm;

    public EventDesk(Realm realm)
    {
        _realm = realm;
        realm.Events.Entered.Tell += Tell;
        realm.Events.NewDay.Tell += Tell;
    }

    /// <summary>By how much the money of a match is multiplied today.</summary>
    public int MatchMoneyFactor => GameData.Instance.GetActivityData(ManagerActivity.ACTIVITY_PVP_REWARD_GOLD_DOUBLE) is { } row && Runs(row) ? 2 : 1;

    private bool Runs(ActivityGameData row) => (row.weekdays >> (int)Agenda.WeekdayOf(_realm.Agenda.Day) & 1) != 0;

    private void Tell(Player player)
    {
        foreach (var row in ActivityDataPacket.Instance.DataList.Where(static row => row.weekdays != 0))
        {
            var message = new Parts(Protocol.PRT_ACTIVITY_EVENT);
            if (Runs(row))
            {
                message.Activity(row, 0, isMet: true, (int)_realm.Agenda.SecondsOfDayLeft);
                player.Announce(row.id);
            }
            else
            {
                message.Add(row.id, isRemoved: true);
            }
            player.Send(message);
        }
    }
}
