using Runemarch.Client.Data;
using Runemarch.Server;
using Runemarch.Server.Bonuses;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

/// <summary>Players as tests, gallery and bench want to find them at their first login.</summary>
public static class Seeds
{
    private static readonly string[] names = ["Ada", "Bob", "Cyd", "Dee"];

    /// <summary>Named, with every tutorial done and every feature open, all heroes to play and a full collection. Nothing pops up.</summary>
    public static void Seasoned(Realm realm, Player player)
    {
        var state = player.State;
        state.Name = names.FirstOrDefault(name => realm.People.FindByName(name) is null) ?? $"Guest{player.Id}";
        FirstSteps.GiveEverything(state, realm.Rules);
        state.FeatureTutorials.UnionWith(Enumerable.Range(1, FunctionStateManager.FUNCTION_GUIDE_1V1_RANK));
        state.ScreenTutorials.UnionWith(Enumerable.Range(1, FunctionStateManager.TUTORIAL_TYPE_FRAME_TIP));
        state.Quests = WithoutQuests();
        state.KnowsGuilds = true;
        // No bonus is ever due, however far a test moves the clock.
        foreach (var group in CalendarDesk.Groups)
            state.Calendars[group] = new BonusCalendar { Next = group == CalendarDesk.EveryDay ? 1 : CalendarDesk.RowsOf(group).Count, TakenOn = int.MaxValue };
    }

    /// <summary>A seasoned player of the ninth level in the middle of their quests.</summary>
    public static void Busy(Realm realm, Player player)
    {
        Seasoned(realm, player);
        var today = realm.Agenda.Day;
        player.State.Exp = 700;
        player.State.Quests = new QuestBook
        {
            Dealt = [101, 102, 103, 107, 301, 302, 303],
            Counts = { [102] = 1, [301] = 5, [302] = 2, [404] = 6, [405] = 9 },
            Done = [51, 52, 53, 54, 85, 86, 88, 89, 103, 401, 403, 407],
            DealtOn = { [GameDef.ACTIVITY_POST_DAY] = today, [GameDef.ACTIVITY_POST_EXPERT] = today },
        };
    }

    /// <summary>Everything is achieved and nothing is ever dealt, so that no reward comes between. A new book brings the quests back.</summary>
    public static QuestBook WithoutQuests() => new()
    {
        Done = [.. ActivityDataPacket.Instance.DataList.Where(static row => row.post == GameDef.ACTIVITY_POST_ACHIEVEMENT).Select(static row => row.id)],
        DealtOn = { [GameDef.ACTIVITY_POST_DAY] = int.MaxValue, [GameDef.ACTIVITY_POST_EXPERT] = int.MaxValue },
    };
}
