/*
 * Checks how quests count deeds, pay out, renew with the day and are traded, on a test realm with
 * one player. Deeds and experience go in through InStep, which posts an action to the realm and
 * steps it, so that a test can assert on the next line; GiveUp goes through the client's protocol
 * instead. ComeBack restarts the realm and replaces the client. State and Book look through that
 * field, so they have to be read again after it.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using Runemarch.Server.Quests;
using static Runemarch.Client.Data.GameDef;

namespace Runemarch.Tests.Server;

public sealed class QuestTests : IDisposable
{
    private const int TwoMatches = 102;
    private const int TenWins = 404;
    private const int HundredWins = 402;

    /// <summary>The level of features that open otherwise, or not at all.</summary>
    private const int Never = 99;

    /// <summary>The level that opens the expert quests.</summary>
    private const int WithExperts = 6;

    private readonly TestRealm home = TestRealm.WithContent();
    private TestClient client;

    /// <summary>
    /// xUnit builds the class anew for each case, so every case starts with its own realm and
    /// player.
    /// </summary>
    public QuestTests() => client = home.Enter("a");

    private PlayerState State => client.Player.State;

    private QuestBook Book => State.Quests;

    public void Dispose() => home.Dispose();

    /// <summary>
    /// The rows pair deeds that differ in one respect: 104 counts stage 1001 when it is won as a
    /// daily fight, but not when it is only played, and 308 counts money spent but not energy.
    /// </summary>
    [Theory]
    [InlineData(104, DeedKind.StageWon, 1001, ManagerMatch.FIGHT_DAILY, true)]
    [InlineData(104, DeedKind.StageWon, 4001, ManagerMatch.FIGHT_HERO_ADVENTURE, false)]
    [InlineData(104, DeedKind.StagePlayed, 1001, ManagerMatch.FIGHT_DAILY, false)]
    [InlineData(304, DeedKind.MatchWon, 2, ManagerMatch.FIGHT_RANK_2V2, true)]
    [InlineData(304, DeedKind.MatchWon, 2, ManagerMatch.FIGHT_FREE_1V1, false)]
    [InlineData(302, DeedKind.MatchWon, 2, ManagerMatch.FIGHT_FRIEND_WEAPON, false)]
    [InlineData(302, DeedKind.StageWon, 17001, ManagerMatch.FIGHT_2V2_AI, true)]
    [InlineData(TwoMatches, DeedKind.StagePlayed, 17001, ManagerMatch.FIGHT_2V2_AI, true)]
    [InlineData(TwoMatches, DeedKind.StagePlayed, 4021, ManagerMatch.FIGHT_HERO_ADVENTURE, false)]
    [InlineData(501, DeedKind.MatchWon, 2, ManagerMatch.FIGHT_FRIEND_WEAPON, true)]
    [InlineData(308, DeedKind.Spent, REWARD_TYPE_MONEY, 0, true)]
    [InlineData(308, DeedKind.Spent, REWARD_TYPE_ENERGY, 0, false)]
    [InlineData(TenWins, DeedKind.StageWon, 15001, ManagerMatch.FIGHT_PRACTICE, false)]
    public void A_quest_counts_the_deeds_that_it_names(int quest, DeedKind kind, int id, int detail, bool counts)
    {
        Book.Dealt.Add(quest);
        Do(kind, id, 1, detail);
        Assert.Equal(counts ? 1 : 0, Book.Counts.GetValueOrDefault(quest));
    }

    [Fact]
    public void A_daily_quest_pays_once_and_begins_anew_the_next_day()
    {
        // With one quest dealt, no other can pay, and the exact sum below stays provable.
        Book.Dealt = [TwoMatches];
        Do(DeedKind.MatchPlayed);
        // Read after the first match: the second one brings the count to two and pays, and the
        // report of two more must add nothing.
        var money = State.Money;
        Do(DeedKind.MatchPlayed);
        Do(DeedKind.MatchPlayed, count: 2);
        Assert.Equal(money + GameData.Instance.GetActivityData(TwoMatches)!.reward_count, State.Money);

        ComeBack(days: 1);
        Assert.DoesNotContain(TwoMatches, Book.Done);
        Assert.Equal(QuestDesk.DailyQuests, Held(ACTIVITY_POST_DAY).Count);
    }

    [Fact]
    public void A_daily_quest_that_was_finished_without_the_link_pays_at_the_next_days_login()
    {
        var money = State.Money;
        // Writes the full count straight into the book instead of reporting a deed, so nothing has
        // paid for it yet and only the login can.
        InStep(_ => (client.Player.State.Quests.Dealt, Book.Counts[TwoMatches]) = ([TwoMatches], 2));
        ComeBack(days: 1);
        Assert.Equal(money + GameData.Instance.GetActivityData(TwoMatches)!.reward_count, State.Money);
    }

    [Fact]
    public void An_achievement_comes_by_mail_and_its_successor_keeps_what_was_counted()
    {
        Do(DeedKind.StageWon, 4001, 12, ManagerMatch.FIGHT_HERO_ADVENTURE);
        ComeBack(days: 0);

        Assert.Contains(TenWins, Book.Done);
        // All twelve wins carry over; a successor that started from nothing would show 0.
        Assert.Equal(12, Book.Counts[HundredWins]);
        Assert.Single(home.Realm.Mail.WaitingFor(client.Player), static letter => letter.Reward.Type == REWARD_TYPE_GASHA);
    }

    [Fact]
    public void A_level_opens_features_with_a_notice_and_brings_the_expert_quests()
    {
        Assert.Empty(Held(ACTIVITY_POST_EXPERT));
        // Drops what the login sent, so that the notices below stem from the new level alone.
        client.Clear();
        Reach(WithExperts);

        Assert.All(FunctionDataPacket.Instance.DataList.Where(static row => row.lv < Never), row => Assert.Equal(row.lv <= WithExperts, State.Features.Contains(row.id)));
        var notices = client.Heard.Where(static message => message[0] == Protocol.PRT_SERVER_NOTICE && message[1] == 0).Select(static message => message[3]).ToList();
        Assert.Single(notices, static number => number == 23);
        // The first argument is the superset: these three numbers must be among the notices, and
        // others may be there too.
        Assert.Subset(notices.ToHashSet(), new HashSet<byte> { 129, 130, 133 });
        Assert.Equal(QuestDesk.ExpertQuests, Held(ACTIVITY_POST_EXPERT).Count);
        // Still one hunt: a newcomer holds one without any experience, and the level must not add
        // a second.
        Assert.Single(Held(ACTIVITY_POST_WEAPONHUNT));
    }

    [Fact]
    public void One_open_expert_quest_a_day_can_be_traded_for_another()
    {
        Reach(WithExperts);
        // Held builds a new list, so this one keeps the old ids while the trades change the book.
        var before = Held(ACTIVITY_POST_EXPERT);
        // Neither a daily quest nor an achievement can be traded, and these refusals must not use
        // up the day's trade, which succeeds next.
        Assert.Equal(Ack.BadData, GiveUp(Held(ACTIVITY_POST_DAY)[0]));
        Assert.Equal(Ack.BadData, GiveUp(TenWins));

        Assert.Equal(Ack.Done, GiveUp(before[0]));
        Assert.DoesNotContain(before[0], Book.Dealt);
        Assert.Equal(before.Count, Held(ACTIVITY_POST_EXPERT).Count);
        Assert.Equal(79, GiveUp(before[1]));

        ComeBack(days: 1);
        Assert.Equal(Ack.Done, GiveUp(before[1]));
    }

    [Fact]
    public void Expert_quests_that_are_done_are_replaced_one_a_day()
    {
        Reach(WithExperts);
        // Marks the whole hand as done without playing it; the next login drops those quests and
        // deals a single new one.
        Book.Done.UnionWith(Held(ACTIVITY_POST_EXPERT));
        ComeBack(days: 1);
        Assert.Single(Held(ACTIVITY_POST_EXPERT));
        // The days away count at one login: one quest held and up to five more, cut off at the
        // full hand.
        ComeBack(days: 5);
        Assert.Equal(QuestDesk.ExpertQuests, Held(ACTIVITY_POST_EXPERT).Count);
    }

    /// <summary>The tests' clock begins on a Thursday.</summary>
    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(2, 2, true)]
    [InlineData(3, 2, true)]
    [InlineData(4, 1, false)]
    public void Weekends_pay_double_and_Monday_brings_another_hunt(int days, int factor, bool isSameHunt)
    {
        Reach(WithExperts);
        var hunt = Held(ACTIVITY_POST_WEAPONHUNT)[0];
        // From Thursday, one day leads to Friday with factor 1, two and three to the weekend with
        // factor 2, and four to Monday, when the factor is 1 again and the hunt differs.
        ComeBack(days);
        Assert.Equal((factor, isSameHunt), (home.Realm.Desk<EventDesk>().MatchMoneyFactor, Held(ACTIVITY_POST_WEAPONHUNT).Single() == hunt));
    }

    [Fact]
    public void What_a_newcomer_wins_with_the_guild_counts_in_the_weeks_hunt()
    {
        Do(DeedKind.StageWon, 2001, 1, ManagerMatch.FIGHT_FRIEND_WEAPON);
        Assert.Equal(1, Book.Counts[Held(ACTIVITY_POST_WEAPONHUNT).Single()]);
    }

    /// <summary>
    /// Every dealt id needs a row in the activity data, or this throws.
    /// </summary>
    private List<int> Held(int post) => [.. Book.Dealt.Where(id => GameData.Instance.GetActivityData(id)!.post == post)];

    private void Do(DeedKind kind, int id = 0, int count = 1, int detail = 0) => InStep(realm => realm.Deeds.Report(client.Player, kind, id, count, detail));

    /// <summary>
    /// The table's first entry leads to level 2, hence the offset: level 6 takes entry 4. The sum
    /// is given in one reward on top of what the player has, so it fits a newcomer only, and level
    /// 1 would index below zero.
    /// </summary>
    private void Reach(int level) => InStep(realm => realm.Purse.Give(client.Player, Reward.Exp(LevelExpDataPacket.Instance.DataList[0].exp[level - 2])));

    private void InStep(Action<Realm> act)
    {
        home.Realm.Post(() => act(home.Realm));
        home.Step();
    }

    private int GiveUp(int quest) => client.Ask(Protocol.CMD_RCB_SIMP_CMD1, message => message.U32(Protocol.CSIMP_CMD_GIVEUP_QUEST).I32(quest)).ReadUInt8();

    private void ComeBack(int days)
    {
        // The restart comes first, since the new client has to enter the realm that runs
        // afterwards.
        home.Restart(TimeSpan.FromDays(days));
        client = home.Enter("a");
    }
}
