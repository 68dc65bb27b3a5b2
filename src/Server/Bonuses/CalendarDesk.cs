using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Bonuses;

/// <summary>
/// The bonus calendars, and the VIP levels that they lead to. A calendar goes on by one row on each day on which the
/// player takes it: days away neither count nor pile up.
/// </summary>
public sealed class CalendarDesk
{
    /// <summary>It begins anew when it is through; the newcomers' two end.</summary>
    public const int EveryDay = 5;

    private static readonly int[] groups = [1, 2, EveryDay];

    private readonly Realm _realm;

    public CalendarDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_DAILY_BONUS, Take);
        realm.Events.Entered.Tell += Tell;
        realm.Events.NewDay.Tell += Tell;
    }

    public static IEnumerable<int> Groups => groups.Where(static group => RowsOf(group).Count > 0);

    public static List<DailyBonusData> RowsOf(int group) => DailyBonusDataPacket.Instance.GetDailyBonus(group);

    /// <summary>The row that comes next, and whether it can be taken today.</summary>
    private static (int Next, bool IsDue) StandOf(PlayerState state, int group)
    {
        var calendar = state.Calendars.GetValueOrDefault(group) ?? new BonusCalendar();
        var (rows, isNewDay) = (RowsOf(group).Count, calendar.TakenOn < state.Today.Day);
        var next = group == EveryDay && isNewDay && calendar.Next >= rows ? 0 : Math.Min(calendar.Next, rows);
        return (next, isNewDay && next < rows);
    }

    private static void Tell(Player player)
    {
        var message = new Parts(Protocol.PRT_DAILY_BINUS);
        foreach (var group in Groups)
        {
            var (next, isDue) = StandOf(player.Glance, group);
            message.Add(group).I32(RowsOf(group).ElementAtOrDefault(isDue ? next : next - 1)?.day ?? 0).I32(next);
        }
        player.Send(message);
    }

    private void Take(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, group) = (from.Player!, body.ReadInt32());
        var state = player.State;
        Refusal.Unless(Groups.Contains(group), Ack.BadData);
        var (next, isDue) = StandOf(state, group);
        Refusal.Unless(isDue, Ack.NotNow);
        state.Calendars[group] = new BonusCalendar { Next = next + 1, TakenOn = state.Today.Day };
        var row = RowsOf(group)[next];
        var rewards = Reward.Of(row.rewardtype, row.rewardid, row.rewardnum);
        if (group == EveryDay)
            rewards = rewards.Append(new Reward(GameDef.REWARD_TYPE_VIP, VipLevels.After(++state.BonusDays), 1));
        _realm.Purse.Grant(player, RewardCause.Prize, rewards);
        _realm.Deeds.Report(player, DeedKind.BonusTaken);
        Tell(player);
        question.Reply(Ack.Done);
    }
}
