/*
 * Moves the clock of a test realm over midnights, week ends and season ends, then checks which
 * stages are open, what daily counters and countdowns say, what ladders pay and which replays are
 * kept. Most steps go through Restart with a time span, which starts the server again at a later
 * date; Sleep and Pass let time go by without that call. The date and zone are set before the
 * restart that is to begin with them. Clients from before a restart are replaced by entering
 * again, and results are read from the answers, the player's state or the messages heard.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Matches;
using Runemarch.Server.People;
using Runemarch.Server.Quests;
using Runemarch.Server.Replays;
using Runemarch.Server.Stages;
using Runemarch.Server.Tournaments;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server;

/// <summary>What days, weeks and seasons do to stages, ladders and replays.</summary>
public sealed class CalendarTests : IDisposable
{
    private readonly TestRealm home = TestRealm.WithContent(Seeds.Seasoned);

    public void Dispose() => home.Dispose();

    /// <summary>
    /// Day 0 is a Thursday, so day 3 is Sunday and day 4 Monday: between them the hunt moves from
    /// 2002 to 2012, which shows the weekly turn, while the daily stages differ on each of days 0,
    /// 1 and 2.
    /// </summary>
    [Theory]
    [InlineData(0, 1001, 1011, ManagerMatch.FIGHT_DAILY)]
    [InlineData(1, 1013, 1003, ManagerMatch.FIGHT_DAILY)]
    [InlineData(2, 1022, 1012, ManagerMatch.FIGHT_DAILY)]
    [InlineData(3, 2002, 2011, ManagerMatch.FIGHT_WEAPON_HUNT)]
    [InlineData(4, 2012, 2001, ManagerMatch.FIGHT_WEAPON_HUNT)]
    [InlineData(7, 3011, 3001, ManagerMatch.FIGHT_EVENT_CHALLENGE)]
    public void Places_take_turns(int days, int open, int closed, int fightType)
    {
        home.Restart(TimeSpan.FromDays(days));
        var ada = home.Enter("ada");
        // The closed stage is asked for first and refused with 7. That refusal must not hinder the
        // open one, which answers 0.
        Assert.Equal([7, 0], [Enter(ada, closed, fightType), Enter(ada, open, fightType)]);
    }

    /// <summary>An evening of play isn't cut in two, and a weekend is the player's own. It is nine on Thursday in Greenwich.</summary>
    [Theory]
    [InlineData(0, 15, 39)]
    [InlineData(-8, 23, 47)]
    [InlineData(8, 7, 31)]
    public void A_day_begins_at_midnight_where_the_server_is(int hoursAhead, int hoursToFriday, int hoursToSaturday)
    {
        // Nine in Greenwich is one in the morning at -8 and five in the afternoon at 8, so 23 and
        // 7 hours are left until Friday.
        home.SetZone(hoursAhead);
        home.Restart();
        var ada = home.Enter("ada").Player;
        ada.State.Today.DailyRuns = 2;
        // Stops ten seconds short of midnight. The 20 seconds passed below end ten seconds after
        // it, so the counter has to fall to 0 within that short span.
        home.Sleep(TimeSpan.FromHours(hoursToFriday) - TimeSpan.FromSeconds(10));
        Assert.Equal(2, ada.Glance.Today.DailyRuns);
        home.Pass(20);
        Assert.Equal(0, ada.Glance.Today.DailyRuns);

        // From ten seconds after Friday began, a day less 20 seconds leads to ten seconds before
        // Saturday. Money still counts once there, and twice after the next 20 seconds.
        home.Sleep(TimeSpan.FromHours(hoursToSaturday - hoursToFriday) - TimeSpan.FromSeconds(20));
        Assert.Equal(1, home.Realm.Desk<EventDesk>().MatchMoneyFactor);
        home.Sleep(TimeSpan.FromSeconds(20));
        Assert.Equal(2, home.Realm.Desk<EventDesk>().MatchMoneyFactor);
    }

    /// <summary>Games hear at midnight what has begun and ended: a countdown that ran out at another hour would leave its page wrong until then.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-8)]
    [InlineData(8)]
    public void Every_countdown_of_days_runs_out_at_midnight_where_the_server_is(int hoursAhead)
    {
        home.SetZone(hoursAhead);
        home.Restart();
        var agenda = home.Realm.Agenda;
        // Tournaments without an end carry long.MaxValue and have no countdown to check.
        var rounds = Tournament.All(agenda).Where(static one => one.Ends < long.MaxValue).ToList();
        // Guards the test itself: with running rounds alone, no wait for a start would be checked.
        Assert.Contains(rounds, static round => !round.IsRunning);
        // All entries are seconds from now. Ends is a point in time, so the present is taken off
        // it; StartsIn is a wait already, and those not above zero are left out.
        long[] left = [agenda.SecondsOfWeekLeft, LadderRules.SecondsOfSeasonLeft(agenda), .. rounds.Select(static round => (long)round.StartsIn).Where(static wait => wait > 0), .. rounds.Select(round => round.Ends - agenda.Seconds)];
        // Now plus the wait is the moment of the end, and the zone's offset turns it into local
        // time. At 8 hours ahead, local midnight is 16:00 in Greenwich: 57600 + 28800 = 86400,
        // which leaves 0.
        Assert.All(left, seconds => Assert.Equal(0, (agenda.Seconds + seconds + hoursAhead * 3600) % Agenda.SecondsOfDay));
    }

    /// <summary>The legend page shows both: the place, and the chest of the week with its weapon.</summary>
    [Fact]
    public void The_weapon_of_the_weekly_hunt_is_the_one_of_the_open_legend()
    {
        var places = new HashSet<int>();
        // Fifteen days in a row cross at least two week ends, whatever day the first one is.
        for (var day = 0; day < 15; day++)
        {
            var state = home.Enter("ada").Player.State;
            var open = home.Realm.Rules.Stages.First(row => StageKinds.IsHunt(row.id) && StageDesk.IsOpen(state, row)).spr_id;
            var hunts = ActivityDataPacket.Instance.DataList.Where(row => row.post == GameDef.ACTIVITY_POST_WEAPONHUNT && state.Quests.Dealt.Contains(row.id));
            // Comparing whole lists also demands that exactly one hunt is dealt, not merely that
            // one of several fits.
            Assert.Equal([open], hunts.Select(static row => row.reward_id));
            places.Add(open);
            home.Restart(TimeSpan.FromDays(1));
        }
        // Without a change of weapon the daily comparison could pass on a constant, so two
        // different ones must have been seen.
        Assert.Equal(2, places.Count);
    }

    /// <summary>Also where the machine's date was wrong before, and the ladders were in a season that is still to come.</summary>
    [Theory]
    [InlineData(3100, true, 5, 6)]
    [InlineData(600, true, 0, 0)]
    [InlineData(500, true, 0, 0)]
    [InlineData(3100, false, -1, 0)]
    [InlineData(3100, true, 5, 6, 900)]
    public void A_season_pays_those_who_played_once_and_all_fall_halfway_back(int score, bool hasPlayed, int grade, int bonus, int daysAhead = 0)
    {
        // With 900 days ahead the ladder is first stored under a later season. The date then goes
        // back, and the season's end 30 days on must still pay once.
        home.SetDateAhead(TimeSpan.FromDays(daysAhead));
        home.Restart();
        var ladder = LadderRules.ShownOf(home.Enter("ada").Player.State);
        (ladder.Score, ladder.LifeHigh, ladder.WasPlayed) = (score, score, hasPlayed);
        home.SetDateAhead(TimeSpan.Zero);
        home.Restart();

        home.Restart(TimeSpan.FromDays(30));
        var ada = home.Arrive("ada");
        // A grade of -1 marks the row of a player who has not played and so hears of no result.
        // The score is halved towards 500 all the same.
        Assert.Equal(grade < 0 ? [] : [(grade, bonus)], SeasonResults(ada));
        // The new score lies midway between 500 and the old one: 3100 gives 1800, 600 gives 550,
        // and 500 stays. Grade 5 also adds one to MasterCount.
        Assert.Equal(((500 + score) / 2, grade == 5 ? 1 : 0), (LadderRules.ShownOf(ada.Player.State).Score, ada.Player.State.MasterCount));
        var letters = home.Realm.Mail.WaitingFor(ada.Player).Count;

        // A day later nothing may be repeated: no result is heard, the score isn't halved again
        // and no further letter waits.
        home.Restart(TimeSpan.FromDays(1));
        ada = home.Arrive("ada");
        Assert.Empty(SeasonResults(ada));
        Assert.Equal(((500 + score) / 2, letters), (LadderRules.ShownOf(ada.Player.State).Score, home.Realm.Mail.WaitingFor(ada.Player).Count));
    }

    /// <summary>As a small machine's is after each start, until the network sets it right.</summary>
    [Theory]
    [InlineData(40)]
    [InlineData(20_000)]
    public void A_clock_that_is_behind_at_a_start_ends_no_season_and_throws_no_replay_away(int days)
    {
        const int score = 3100;
        var ada = home.Enter("ada");
        var ladder = LadderRules.ShownOf(ada.Player.State);
        (ladder.Score, ladder.LifeHigh, ladder.WasPlayed) = (score, score, true);
        Enter(ada, 17001, ManagerMatch.FIGHT_2V2_AI);
        Upload(ada, 30);
        // Written straight into the store with the present time, so that a clean-up that trusts a
        // wrong clock would show by the loss of this row.
        home.Store.Write("INSERT INTO thing (shelf, id, owner, score, body) VALUES ('master fight', 1, 0, 0, CAST(json_object('Id', 1, 'Time', $1) AS BLOB))", home.Realm.Agenda.Seconds);

        for (var start = 0; start < 3; start++)
        {
            // Each round starts the server with a date too early, lets Ada in, then sets the date
            // right while it runs. Three rounds take about three days, well within the week that
            // replays are kept.
            home.SetDateAhead(TimeSpan.FromDays(-days));
            home.Restart(TimeSpan.FromDays(1));
            home.Enter("ada");
            home.SetDateAhead(TimeSpan.Zero);
            home.Pass(601);
            ada = home.Arrive("ada");
            Assert.Empty(SeasonResults(ada));
            Assert.Equal((score, 1), (LadderRules.ShownOf(ada.Player.State).Score, Kept(ada.Player).Count));
            Assert.Single(home.Stored(), static line => line.StartsWith("master fight", StringComparison.Ordinal));
        }

        // The season's end was not lost through the wrong clocks: once the date is truly past it,
        // the result comes as usual.
        home.Restart(TimeSpan.FromDays(30));
        Assert.Equal([(5, 6)], SeasonResults(home.Arrive("ada")));
    }

    /// <summary>Many are closed a few at a time: meanwhile the server restarts, one comes back, and one plays.</summary>
    [Fact]
    public void A_season_of_many_ends_once_for_each_whatever_happens_meanwhile()
    {
        const int many = 60;
        var players = Enumerable.Range(0, many).Select(i => home.Enter($"{i}").Player.Id).ToArray();
        for (var i = 0; i < many; i++)
        {
            // Scores fall by 10 from player to player, from 3100 down to 2510, so each has a place
            // of its own: player i comes in at i + 1.
            var ladder = LadderRules.ShownOf(PlayerAt(i).State);
            (ladder.Score, ladder.LifeHigh, ladder.WasPlayed) = (3100 - 10 * i, 3100, true);
        }

        home.Restart(TimeSpan.FromDays(30));
        for (var share = 0; share < 7; share++)
            home.Pass(0.02);
        // Proves that the restart below interrupts the work: at least one ladder is closed by now
        // and at least one isn't.
        Assert.InRange(players.Count(id => LadderRules.ShownOf(home.Realm.People.Find(id)!.Glance).PastPlace > 0), 1, many - 1);
        home.Enter("5");
        home.Restart();
        // As a match does that began in the old season.
        home.Realm.Desk<SeasonDesk>().Close(PlayerAt(7));
        // Won after the closing, so these points belong to the new season. Closing player 7 a
        // second time would halve them too, and the expected 1800 - 35 + 100 = 1865 would not come
        // out.
        LadderRules.ShownOf(PlayerAt(7).State).Score += 100;
        home.Pass(2);

        for (var i = 0; i < many; i++)
        {
            var ladder = LadderRules.ShownOf(PlayerAt(i).Glance);
            var letters = home.Realm.Mail.WaitingFor(PlayerAt(i)).Count(static letter => letter.Reward.Type != 0);
            // The index stands on both sides so that a failure names the player. The first ten get
            // one letter with a reward more than the others.
            Assert.Equal((i, 1800 - 5 * i + (i == 7 ? 100 : 0), i + 1, i < 10 ? 3 : 2), (i, ladder.Score, ladder.PastPlace, letters));
        }

        Player PlayerAt(int i) => home.Realm.People.Find(players[i])!;
    }

    /// <summary>
    /// Without a battle an upload is dropped. Of each battle's three uploads, the 1025 bytes come
    /// back as the recording and the 30 as its header; the 40 sent afterwards replace neither. Of
    /// twelve battles the first two go, header and recording alike.
    /// </summary>
    [Fact]
    public void The_last_ten_battles_are_kept_for_a_week_and_nothing_that_belongs_to_none()
    {
        var ada = home.Enter("ada");
        Upload(ada, 1024);
        Assert.Empty(Kept(ada.Player));
        var names = new List<string>();
        for (var battle = 0; battle < 12; battle++)
        {
            home.Pass(1);
            Enter(ada, 17001, ManagerMatch.FIGHT_2V2_AI);
            names.Add(ada.Player.State.Battle!.Name);
            Upload(ada, 1025);
            Upload(ada, 30);
            Upload(ada, 40);
        }
        Assert.Equal(names[2..].Select(static name => (name, 30)), Kept(ada.Player).Select(static header => (header.Name, header.Bytes.Length)));
        Assert.Equal((null, 1025), (Desk.Find(names[1]), Desk.Find(names[2])!.Bytes.Length));

        // After six days the replays are still announced; two more make eight, which is beyond the
        // week.
        home.Restart(TimeSpan.FromDays(6));
        Assert.Contains((int)Protocol.PRT_REPLAY, home.Arrive("ada").HeardIds);
        home.Restart(TimeSpan.FromDays(2));
        Assert.DoesNotContain((int)Protocol.PRT_REPLAY, home.Arrive("ada").HeardIds);
        // They go with the next day: at a start the clock may be wrong.
        home.Sleep(TimeSpan.FromDays(1));
        Assert.Empty(Kept(home.Enter("ada").Player));
        Assert.Null(Desk.Find(names[^1]));
    }

    private ReplayDesk Desk => home.Realm.Desk<ReplayDesk>();

    private List<Recording> Kept(Player player) => Desk.HeadersOf(player);

    /// <summary>
    /// Sends the same number of zero bytes by both commands. The second puts the length in front as
    /// 16 bits, so it has to stay below 65536.
    /// </summary>
    private static void Upload(TestClient client, int length)
    {
        client.Tell(Protocol.CMD_BATTLE_UPLOAD_LOG, message => message.Write(new byte[length]));
        client.Tell(Protocol.CMD_REPLAY_DATA, message => message.U16(length).Write(new byte[length]));
    }

    /// <summary>
    /// Returns the first byte of the answer: 0 lets the player in, 7 means that the stage is
    /// closed.
    /// </summary>
    private static int Enter(TestClient client, int stage, int fightType) => client.Ask(341, message => message.I32(stage).I32(fightType)).ReadUInt8();

    /// <summary>
    /// Picks the season messages out of the raw bytes heard and reads grade and bonus from offsets
    /// 8 and 12. The pattern assures eight bytes only, so a matching message under 16 would throw.
    /// </summary>
    private static List<(int, int)> SeasonResults(TestClient client) =>
        [.. client.Heard.Where(static message => message is [2, 0, _, _, _, _, 1, 83, ..]).Select(static message => (BitConverter.ToInt32(message, 8), BitConverter.ToInt32(message, 12)))];
}
