using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Goods;
using Runemarch.Server.Mail;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using static Runemarch.Client.Data.GameDef;

namespace Runemarch.Server.Quests;

/// <summary>Deals quests, counts what players do towards them, and rewards each once, in the step in which it is done.</summary>
public sealed class QuestDesk
{
    public const int DailyQuests = 4;
    public const int ExpertQuests = 3;

    private const int NoneLeftToGiveUp = 79;

    private readonly Realm _realm;

    public QuestDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_GIVEUP_QUEST, GiveUp);
        realm.Events.NewDay.Change += Renew;
        realm.Events.NewDay.Tell += TellAll;
        realm.Events.Entered.Change += Renew;
        realm.Events.Entered.Tell += TellAll;
        realm.Deeds.Done += Follow;
    }

    private static List<ActivityGameData> Rows => ActivityDataPacket.Instance.DataList;

    private static bool IsOffered(ActivityGameData row, PlayerState state) =>
        (row.feature == 0 || state.Features.Contains(row.feature)) && (row.after == 0 || state.Quests.Done.Contains(row.after));

    private static bool Has(PlayerState state, ActivityGameData row) =>
        row.post == ACTIVITY_POST_ACHIEVEMENT ? IsOffered(row, state) || state.Quests.Done.Contains(row.id) : state.Quests.Dealt.Contains(row.id);

    private static List<ActivityGameData> Held(PlayerState state, int post) => Rows.FindAll(row => row.post == post && state.Quests.Dealt.Contains(row.id));

    private void Renew(Player player)
    {
        // A day that begins with the login is dealt when the player is in.
        if (player.Session is not { IsInside: true })
            return;
        // What was finished after the link had gone is paid before the new deal takes it away.
        Settle(player);
        Deal(player.State);
        Settle(player);
    }

    private void TellAll(Player player)
    {
        Tell(player, Rows.Where(static row => row.post != 0));
        player.Send(QuestPushes.GivenUp(player.State.Today));
    }

    /// <summary>Achievements count from the first day on, also those that aren't shown yet.</summary>
    private void Follow(Player player, Deed deed)
    {
        if (player.IsMadeUp)
            return;
        var book = player.State.Quests;
        var counting = Rows.FindAll(row => (row.post == ACTIVITY_POST_ACHIEVEMENT || book.Dealt.Contains(row.id))
            && !book.Done.Contains(row.id) && QuestGoals.Counts(row, deed));
        foreach (var row in counting)
            book.Counts[row.id] = (int)Math.Min(row.goal_num, (long)book.Counts.GetValueOrDefault(row.id) + deed.Count);
        Tell(player, counting.Union(Settle(player)));
        if (deed.Kind != DeedKind.FeaturesOpened)
            return;
        Renew(player);
        TellAll(player);
    }

    /// <summary>Brings the counts up to what the player has, and rewards what is done. Gives the quests that have changed.</summary>
    private List<ActivityGameData> Settle(Player player)
    {
        var (state, changed) = (player.State, new List<ActivityGameData>());
        var book = state.Quests;
        foreach (var row in Rows.Where(row => !book.Done.Contains(row.id) && Has(state, row)))
        {
            if (QuestGoals.Standing(row, state, _realm.Rules) is { } standing && standing != book.Counts.GetValueOrDefault(row.id))
            {
                book.Counts[row.id] = standing;
                changed.Add(row);
            }
            // Who isn't there gets it at the next login, with its note.
            if (book.Counts.GetValueOrDefault(row.id) < row.goal_num || player.Session is not { IsInside: true })
                continue;
            Reward(player, row);
            changed.AddRange(Rows.Where(other => other == row || other.after == row.id));
        }
        return changed;
    }

    private void Reward(Player player, ActivityGameData row)
    {
        player.State.Quests.Done.Add(row.id);
        player.State.Quests.Counts.Remove(row.id);
        var reward = new Reward(row.reward_type, row.reward_id, row.reward_count);
        if (row.mail != 0)
            _realm.Mail.Send(player, new Letter { Row = row.mail, Reward = reward });
        else
            _realm.Purse.Give(player, reward);
        player.Send(QuestPushes.DoneNote(row));
    }

    private void Tell(Player player, IEnumerable<ActivityGameData> rows)
    {
        var (state, message, isNews) = (player.State, new Parts(Protocol.PRT_ACTIVITY_EVENT), false);
        foreach (var row in rows)
        {
            var isDone = state.Quests.Done.Contains(row.id);
            if (Has(state, row))
                message.Activity(row, isDone ? row.goal_num : state.Quests.Counts.GetValueOrDefault(row.id), isDone, SecondsLeft(row));
            else
                message.Add(row.id, isRemoved: true);
            isNews = true;
        }
        if (isNews)
            player.Send(message);
    }

    private int SecondsLeft(ActivityGameData row) => row.post switch
    {
        ACTIVITY_POST_DAY => (int)_realm.Agenda.SecondsOfDayLeft,
        ACTIVITY_POST_WEAPONHUNT => (int)_realm.Agenda.SecondsOfWeekLeft,
        _ => 0,
    };

    /// <summary>Each list once a day, from the moment at which it is open to the player.</summary>
    private void Deal(PlayerState state)
    {
        var (today, dealtOn) = (state.Today.Day, state.Quests.DealtOn);
        DealIfDue(ACTIVITY_POST_DAY, FunctionStateManager.FUNCTION_TYPE_DAILY_MISSION, _ => DealDailies(state));
        DealIfDue(ACTIVITY_POST_EXPERT, FunctionStateManager.FUNCTION_TYPE_EXPERT_MISSION, last => DealExperts(state, today - last));
        // A guild takes newcomers into legends before they find them among their stages.
        DealIfDue(ACTIVITY_POST_WEAPONHUNT, FunctionStateManager.FUNCTION_TYPE_NONE, last => DealHunt(state, Agenda.WeekOf(last), Agenda.WeekOf(today)));

        void DealIfDue(int post, int feature, Action<int> deal)
        {
            var last = dealtOn.GetValueOrDefault(post);
            if (last >= today || (feature != FunctionStateManager.FUNCTION_TYPE_NONE && !state.Features.Contains(feature)))
                return;
            dealtOn[post] = today;
            deal(last);
        }
    }

    private void DealDailies(PlayerState state)
    {
        Held(state, ACTIVITY_POST_DAY).ForEach(row => state.Quests.Drop(row.id));
        Draw(state, ACTIVITY_POST_DAY, DailyQuests);
    }

    /// <summary>One for each day that has passed, as far as there is room. What was done leaves, and doesn't come straight back.</summary>
    private void DealExperts(PlayerState state, int days)
    {
        var held = Held(state, ACTIVITY_POST_EXPERT).ToLookup(row => state.Quests.Done.Contains(row.id));
        var places = ExpertQuests + ItemRules.VipExtra(state, UseNumGameData.USE_NUM_TYPE_VIP_EXTRA_EXPERT_MISSON_NUM);
        Draw(state, ACTIVITY_POST_EXPERT, Math.Min(days, places - held[false].Count()));
        foreach (var row in held[true])
            state.Quests.Drop(row.id);
    }

    private static void DealHunt(PlayerState state, int lastWeek, int week)
    {
        var hunts = Rows.FindAll(static row => row.post == ACTIVITY_POST_WEAPONHUNT);
        if (week == lastWeek || hunts.Count == 0)
            return;
        hunts.ForEach(row => state.Quests.Drop(row.id));
        state.Quests.Dealt.Add(hunts[week % hunts.Count].id);
    }

    /// <summary>Deals quests that the player could do and doesn't hold, as far as there are any.</summary>
    private List<ActivityGameData> Draw(PlayerState state, int post, int count)
    {
        List<ActivityGameData> drawn = [.. Rows.Where(row => row.post == post && IsOffered(row, state) && !Has(state, row)).OrderBy(_ => _realm.Chance.Next()).Take(count)];
        state.Quests.Dealt.UnionWith(drawn.Select(static row => row.id));
        return drawn;
    }

    private void GiveUp(Session from, FlashAsyncResponse body, Question question)
    {
        var (id, player) = (body.ReadInt32(), from.Player!);
        var state = player.State;
        Refusal.If(state.Today.QuestsGivenUp >= ManagerQuest.MAX_DELETE_NUM, NoneLeftToGiveUp);
        var row = Held(state, ACTIVITY_POST_EXPERT).Find(row => row.id == id && !state.Quests.Done.Contains(id)) ?? throw new Refusal(Ack.BadData);
        var replacement = Draw(state, ACTIVITY_POST_EXPERT, 1);
        state.Quests.Drop(id);
        state.Today.QuestsGivenUp++;
        player.Send(QuestPushes.GivenUp(state.Today));
        Tell(player, [row, .. replacement]);
        question.Reply(Ack.Done);
    }
}
