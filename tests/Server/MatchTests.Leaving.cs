using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Tests.Server;

// Players who go, for a moment or for good, and what becomes of those who stay.
public sealed partial class MatchTests
{
    private const int AwayNote = 7;
    private const int AwayBeforeBattleNote = 15;
    private const int GoneNote = 9;
    private const int FledNote = 16;
    private const int ResultLaterNote = 17;
    private const int ResultVoidNote = 21;
    private const int ServerEndedNote = 18;
    private const int WonNote = 19;
    private const int OneAwayNote = 13;
    private const int MateAwayNote = 8;
    private const int BusyNote = 10;
    private const int LeftNote = 4;
    private const int PartnerAwayNote = 12;

    [Theory]
    [InlineData("comes back", 600, true)]
    [InlineData("starts anew", 575, false)]
    [InlineData("stays away", 575, false)]
    public void Who_flees_from_the_computer_has_lost_and_a_cut_link_is_no_flight(string how, int score, bool isSameGame)
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var ada = new Fighter(home, "ada");
        ada.Search(Ranked);
        home.Pass(21);
        Fighter.PlayOn(home, () => ada.Script.Total >= 8, ada);
        var player = ada.Client.Player;
        ada.Client.Drop();
        home.Pass(how == "stays away" ? 130 : 3);
        if (how != "stays away")
        {
            var again = home.Connect();
            again.LogIn("ada", code: isSameGame ? "TryLogin" : "another sign-in");
            again.EnterMap();
            // The last record that the client hears is the one that stands.
            Assert.Equal(score, BitConverter.ToInt32(again.Heard.Last(static message => message[0] == Protocol.PRT_MATCH_MODULE).AsSpan()[^24..]));
        }
        Assert.Equal((score, 0), (player.State.TwoOnTwo.Score, home.Realm.Matches.BattleCount));
    }

    /// <summary>One has set up the hero and goes; the other hasn't, and would never get to the first turn.</summary>
    [Fact]
    public void Who_goes_while_another_still_prepares_ends_the_match()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 0);
        Fighter.PlayOn(home, () => ada.Script.Total == 1, ada);
        ada.Client.Drop();
        home.Enter("ada");
        bob.Listen();
        Assert.Equal((ManagerMatch.LEAVE_BATTLE_SURRENDER, 0), (bob.LeaveReason, home.Realm.Matches.BattleCount));
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(19, true)]
    [InlineData(200, false)]
    public void A_search_waits_for_a_cut_link_and_ends_without_the_player(double seconds, bool goesOn)
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        ada.Search(Ranked);
        var player = ada.Client.Player;
        ada.Client.Drop();
        home.Pass(seconds);
        Assert.Null(player.Battle);
        Assert.Equal(goesOn, player.Room is not null);
        if (!goesOn)
            return;
        bob.Search(Ranked);
        Assert.Null(bob.Client.Player.Battle);
        ada.Reconnect();
        Assert.NotNull(player.Battle);
        Assert.Same(player.Battle, bob.Client.Player.Battle);
    }

    [Fact]
    public void A_room_in_which_all_are_ready_waits_for_a_cut_link_and_tells_when_it_was_in_vain()
    {
        using var home = new TestRealm();
        var (ada, bob) = MeetInRoom(home);
        Assert.Equal(0, ada.Client.Ask(59, static message => message.U16(2).U8(0)).ReadUInt8());
        ada.Client.Drop();
        Assert.Equal(0, bob.Client.Ask(59, static message => message.U16(2).U8(0)).ReadUInt8());
        Assert.Null(bob.Client.Player.Battle);
        home.Pass(6);
        Assert.Equal((true, false), (HasHeard(bob, PartnerAwayNote), HasHeard(bob, LeftNote)));
        home.Pass(25);
        Assert.True(HasHeard(bob, LeftNote));
        Assert.Null(bob.Client.Player.Room);
    }

    /// <summary>The first host would wait a minute for somebody who plays with another.</summary>
    [Theory]
    [InlineData("follows another")]
    [InlineData("searches")]
    [InlineData("enters a stage")]
    public void Who_waits_for_a_friend_who_does_something_else_hears_it_at_once(string what)
    {
        using var home = new TestRealm();
        var (ada, bob, eve) = (new Fighter(home, "ada"), new Fighter(home, "bob"), new Fighter(home, "eve"));
        Invite(ada, bob);
        if (what == "follows another")
        {
            Invite(eve, bob);
            Assert.Equal(0, Accept(bob, eve));
        }
        else if (what == "searches")
        {
            bob.Search(Ranked);
        }
        else
        {
            bob.Client.Tell(Protocol.CMD_SIMP_CMD1, static message => message.U8(0).U32(Protocol.CSIMP_CMD_PLAYER_STATE).I32(GameDef.PLAYER_STATE_PVE));
        }
        Assert.True(HasHeard(ada, BusyNote));
        Assert.Equal((true, what != "follows another"), (ada.Client.Player.Room is null, eve.Client.Player.Room is null));
    }

    [Theory]
    [InlineData(3, 0)]
    [InlineData(20, 1)]
    public void Only_a_long_absence_is_told_to_those_who_wait(double seconds, int notes)
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        bob.Client.Clear();
        ada.Client.Drop();
        home.Pass(seconds);
        Assert.Equal(notes, bob.Client.Heard.Count(static message => IsNote(message, AwayNote)));
    }

    /// <summary>By the commands that have passed: both still prepare, the battle is about to begin, Ada's half-turn, Bob's.</summary>
    [Theory]
    [InlineData("closes", 1, AwayBeforeBattleNote)]
    [InlineData("closes", 2, AwayNote)]
    [InlineData("closes", 5, AwayNote)]
    [InlineData("closes", 11, AwayNote)]
    [InlineData("hangs", 2, AwayNote)]
    [InlineData("hangs", 5, AwayNote)]
    [InlineData("hangs", 11, AwayNote)]
    public void Whose_opponent_has_gone_reads_so_soon_and_wins_after_two_minutes(string how, uint passes, int note)
    {
        const int silence = 35;
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (ada, bob) = (new Fighter(home, "ada", halfTurns: 20), new Fighter(home, "bob", halfTurns: 20));
        ada.Search(Ranked);
        bob.Search(Ranked);
        Fighter.PlayOn(home, () => bob.Script.Total >= passes, passes == 1 ? [bob] : [ada, bob]);
        ada.Client.Tell(Protocol.CMD_PING, static message => message.U16(1));
        if (how == "closes")
            ada.Client.Drop();
        Fighter.PlayFor(home, how == "closes" ? 6 : silence + 6, bob);
        Assert.Equal(note, bob.LastNote);
        // Bob thinks: his victory doesn't wait for that.
        bob.Script.IsIdle = true;
        Fighter.PlayFor(home, 116, bob);
        Assert.Equal((625, 575), (bob.Client.Player.State.TwoOnTwo.Score, ada.Client.Player.State.TwoOnTwo.Score));
        Assert.Equal(note == AwayNote ? (GoneNote, 0) : (note, ManagerMatch.LEAVE_BATTLE_SURRENDER), (bob.LastNote, bob.LeaveReason));
        Assert.True(HasHeard(new Fighter(home, "ada", isFresh: true), FledNote));
    }

    /// <summary>The opponent's patience ends between the login and the map.</summary>
    [Theory]
    [InlineData("TryLogin", 600, 600)]
    [InlineData("another sign-in", 575, 625)]
    public void Who_is_on_the_way_back_as_the_battle_begins_breaks_off_no_match(string code, int ada, int bob)
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (goes, stays) = Fighter.Meet(home, passes: 0);
        Fighter.PlayOn(home, () => goes.Script.NextSerial == 2, goes);
        goes.Client.Drop();
        Fighter.PlayFor(home, 4, stays);
        var again = home.Connect();
        again.LogIn("ada", code: code);
        Fighter.PlayFor(home, 3, stays);
        again.EnterMap(code == "TryLogin" ? 1 : 0, goes.Script.Total);
        stays.Listen();
        Assert.Equal((0, ada, bob), (stays.LeaveReason, goes.Client.Player.State.TwoOnTwo.Score, stays.Client.Player.State.TwoOnTwo.Score));
    }

    [Fact]
    public void Who_has_closed_the_game_in_a_match_reads_that_it_is_lost_and_the_other_why_it_is_won()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        ada.Client.Drop();
        var again = new Fighter(home, "ada", isFresh: true);
        bob.Listen();
        Assert.Equal((true, GoneNote, 0), (HasHeard(again, FledNote), bob.LastNote, again.LeaveReason));
        Assert.False(HasHeard(new Fighter(home, "ada", isFresh: true), FledNote));
    }

    /// <summary>What the box says is what the books have.</summary>
    [Theory]
    [InlineData("goes before", false, WonNote, 625, 1)]
    [InlineData("gives up", false, WonNote, 625, 1)]
    [InlineData("gives up", true, WonNote, 625, 1)]
    [InlineData("wins", false, FledNote, 575, 0)]
    [InlineData("wins", true, FledNote, 575, 0)]
    public void Who_comes_back_when_all_is_over_reads_how_it_ended(string opponent, bool startsAnew, int note, int score, int pays)
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        if (opponent == "goes before")
            ada.Client.Drop();
        home.Pass(1);
        bob.Client.Drop();
        if (opponent != "goes before")
        {
            if (opponent == "wins")
                ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
            else
                ada.Pass(ProtocolFight.FIGHT_PASS_SURRENDER, ada.Script.SyncTurn, new byte[5]);
            ada.EndMatch();
        }
        home.Pass(300);
        if (startsAnew)
        {
            bob = new Fighter(home, "bob", isFresh: true);
            bob.Listen();
        }
        else
        {
            bob.Reconnect();
        }
        var state = bob.Client.Player.State;
        Assert.Equal((note, startsAnew ? 0 : ManagerMatch.LEAVE_BATTLE_DONE, score, pays), (bob.LastNote, bob.LeaveReason, state.TwoOnTwo.Score, state.OpenPays.Count));
    }

    /// <summary>The battle that she has missed takes her longer than the server waits for anybody.</summary>
    [Fact]
    public void Who_comes_back_to_a_decided_match_has_time_for_the_rest_of_it_and_is_not_left_there()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        ada.Client.Drop();
        bob.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [2, 2]);
        home.Pass(100);
        ada.Reconnect();
        for (var serial = ada.Script.NextSerial; serial < ada.Script.NextSerial + 5; serial++)
        {
            home.Pass(100);
            ada.Client.Tell(13, message => message.U16(serial).U16(9).U16((int)ProtocolFight.FIGHT_PASS_SWITCH).U16(9).U16(0));
        }
        Assert.Equal(1, home.Realm.Matches.BattleCount);
        home.Pass(121);
        ada.Listen();
        Assert.Equal((ManagerMatch.LEAVE_BATTLE_DONE, 0), (ada.LeaveReason, home.Realm.Matches.BattleCount));
    }

    /// <summary>The other one may still object: until then nothing is paid.</summary>
    [Theory]
    [InlineData("comes back and agrees", 1)]
    [InlineData("comes back and objects", 0)]
    [InlineData("stays away", 1)]
    public void Who_has_ended_a_match_waits_for_no_cut_link_and_is_paid_later(string what, int wins)
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        var money = ada.Client.Player.State.Money;
        bob.Client.Drop();
        home.Pass(1);
        ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        var result = ada.AskResult();
        home.Pass(5);
        Assert.Equal(0, ada.Client.AnswerTo(result)!.ReadUInt8());
        Assert.Equal((true, money, 0), (HasHeard(ada, ResultLaterNote), ada.Client.Player.State.Money, ada.Search(ManagerMatch.FIGHT_FREE_1V1)));
        ada.Client.Ask(329, static message => message.U32(Protocol.CSIMP_CMD_CANCEL_BATTLE).I32(0));
        if (what != "stays away")
        {
            bob.Reconnect();
            if (what.EndsWith("agrees", StringComparison.Ordinal))
                bob.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 2]);
            else
                bob.Client.Ask(329, static message => message.U32(Protocol.CSIMP_CMD_BATTLE_NG).I32(ManagerMatch.NG_CLIENT_EVENET));
        }
        home.Pass(what == "stays away" ? 120 : 1);
        Assert.Equal((money + 500 * wins, wins), (ada.Client.Player.State.Money, ada.Client.Player.State.Ranked.Wins));
        Assert.Equal(wins == 0, HasHeard(ada, ResultVoidNote));
    }

    /// <summary>The one who is away may still object, and then the cup's run is another one.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_promised_win_comes_before_the_next_match_of_a_cup_and_outlives_the_server(bool isKilled, int losses)
    {
        const int notFinished = 95;
        using var home = TestRealm.WithContent(Prepare);
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        ada.Search(ManagerMatch.FIGHT_CHALLENGE_1V1);
        bob.Search(ManagerMatch.FIGHT_CHALLENGE_1V1);
        Fighter.PlayOn(home, () => ada.Script.Total >= 8, ada, bob);
        bob.Client.Drop();
        ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        ada.EndMatch();
        Assert.Equal((0, notFinished), (ada.Client.Player.State.Run!.Wins, ada.Search(ManagerMatch.FIGHT_CHALLENGE_1V1)));
        if (isKilled)
        {
            home.Kill();
            (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        }
        else
        {
            home.Pass(120);
        }
        ReportLobby(ada);
        Assert.Equal((1, 0, 0), (ada.Client.Player.State.Run!.Wins, ada.Client.Player.State.OpenPays.Count, ada.Search(ManagerMatch.FIGHT_CHALLENGE_1V1)));
        Assert.Equal(losses, bob.Client.Player.State.Run!.Losses);
    }

    /// <summary>The first answer went into a link that was dead by then, though the server didn't know.</summary>
    [Fact]
    public void Whose_result_is_lost_on_the_way_is_told_the_new_score_again()
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        bob.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 2]);
        ada.EndMatch();
        ada.Client.Drop();
        ada.Reconnect();
        Assert.Equal((625, 0), (ada.EndMatch(), ada.LeaveReason));
    }

    /// <summary>The first answer went into a link that was dead by then.</summary>
    [Fact]
    public void Whose_link_is_cut_while_the_result_is_awaited_is_shown_all_of_it()
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        var money = ada.Client.Player.State.Money;
        ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        ada.AskResult();
        ada.Client.Drop();
        bob.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 2]);
        home.Pass(2);
        Assert.Equal(money, ada.Client.Player.State.Money);
        ada.Reconnect();
        Assert.Equal((625, money + 500), (ada.EndMatch(), ada.Client.Player.State.Money));
    }

    [Fact]
    public void Who_looks_at_the_result_when_the_server_ends_has_not_been_away()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        bob.Client.Drop();
        ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        ada.EndMatch();
        home.Kill();
        ada.Reconnect();
        Assert.Equal((0, 0), (ada.LastNote, ada.LeaveReason));
        ReportLobby(ada);
        Assert.Equal((1, 0), (ada.Client.Player.State.Ranked.Wins, ada.Client.Player.State.OpenPays.Count));
    }

    [Fact]
    public void A_result_page_shows_the_points_of_its_own_match()
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        bob.Client.Drop();
        ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        Assert.Equal(600, ada.EndMatch());
        (ada, var cy) = (new Fighter(home, "ada", halfTurns: 2000), new Fighter(home, "cy", halfTurns: 2000));
        ada.Search(Ranked);
        cy.Search(Ranked);
        Fighter.PlayFor(home, 120, ada, cy);
        var before = ada.Client.Player.State.TwoOnTwo.Score;
        Assert.Equal(625, before);
        ada.Pass(ProtocolFight.FIGHT_PASS_SURRENDER, ada.Script.SyncTurn, new byte[5]);
        Assert.Equal(ada.Client.Player.State.TwoOnTwo.Score - before, ada.EndMatch() - 600);
    }

    /// <summary>A server inside the game ends only with that: to kill it is no better way out than to close it.</summary>
    [Theory]
    [InlineData(true, 575, 54)]
    [InlineData(false, 600, 60)]
    public void Who_kills_the_game_at_home_has_left_the_match(bool isGuest, int score, int energy)
    {
        using var home = new TestRealm(options => options with { IsGuest = isGuest, PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var ada = new Fighter(home, "ada");
        ada.Search(Ranked);
        home.Pass(21);
        Fighter.PlayOn(home, () => ada.Script.Total >= 8, ada);
        home.Kill();
        ada = new Fighter(home, "ada", isFresh: true);
        Assert.Equal((score, isGuest), (ada.Client.Player.State.TwoOnTwo.Score, HasHeard(ada, FledNote)));

        BeginLegend(ada, new Fighter(home, "bob"));
        home.Kill();
        ada = new Fighter(home, "ada");
        ReportLobby(ada);
        Assert.Equal(energy, ada.Client.Player.State.Energy);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_match_at_home_outlasts_a_night_with_a_closed_lid(bool isGuest)
    {
        using var home = new TestRealm(options => options with { IsGuest = isGuest });
        var ada = new Fighter(home, "ada");
        ada.Search(Ranked);
        home.Pass(21);
        Fighter.PlayOn(home, () => ada.Script.Total >= 8, ada);
        home.Pass(8 * 3600);
        Assert.Equal(isGuest, ada.Client.Player.Battle is not null);
    }

    /// <summary>When a house loses its network, the first who is back would look at a board that stands still.</summary>
    [Fact]
    public void Who_comes_back_hears_who_is_still_away()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        bob.Client.Drop();
        ada.Client.Drop();
        home.Pass(20);
        ada.Reconnect();
        Assert.Equal(AwayNote, ada.LastNote);
        bob.Reconnect();
        Assert.Equal(0, bob.LastNote);
    }

    /// <summary>Nobody wins because one of two is away.</summary>
    [Fact]
    public void Whose_opponent_in_a_pair_is_away_is_promised_no_win()
    {
        using var home = new TestRealm();
        Fighter[] four = [new(home, "ada"), new(home, "bob"), new(home, "cy"), new(home, "eve")];
        Array.ForEach(four, static one => one.Search(ManagerMatch.FIGHT_RANK_2V2));
        Fighter.PlayOn(home, () => four[0].Script.Total >= 12, four);
        four[3].Client.Drop();
        home.Pass(6);
        Array.ForEach(four, static one => one.Listen());
        Assert.Equal([OneAwayNote, OneAwayNote, MateAwayNote], four[..3].Select(static one => one.LastNote));

        // What is said of one goes when the other is back, so it is said again.
        four[2].Client.Drop();
        home.Pass(6);
        four[0].Client.Clear();
        four[2].Reconnect();
        Assert.True(HasHeard(four[0], OneAwayNote));
    }

    /// <summary>A changed client could name itself the winner while the other's link is cut.</summary>
    [Theory]
    [InlineData(16, 600, 600)]
    [InlineData(130, 625, 575)]
    public void Whose_link_is_cut_has_two_minutes_to_object(double seconds, int ada, int bob)
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (cheat, other) = Fighter.Meet(home, passes: 8);
        var (first, second) = (cheat.Client.Player, other.Client.Player);
        other.Client.Drop();
        home.Pass(1);
        cheat.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        home.Pass(seconds);
        if (seconds < 120)
        {
            other.Reconnect();
            other.Client.Ask(329, static message => message.U32(Protocol.CSIMP_CMD_BATTLE_NG).I32(ManagerMatch.NG_CLIENT_EVENET));
        }
        Assert.Equal((ada, bob), (first.State.TwoOnTwo.Score, second.State.TwoOnTwo.Score));
    }

    [Fact]
    public void Who_watches_a_match_that_is_broken_off_hears_one_end_of_it()
    {
        using var home = new TestRealm();
        var (ada, _) = Fighter.Meet(home, passes: 8);
        var eve = new Fighter(home, "eve");
        eve.Client.Ask(329, message => message.U32(Protocol.CSIMP_CMD_VIEW_BATTLE).U32(ada.Client.Id));
        eve.Client.Clear();
        ada.Client.Ask(329, static message => message.U32(Protocol.CSIMP_CMD_BATTLE_NG).I32(ManagerMatch.NG_CLIENT_SYNCSEED));
        Assert.Equal([(int)Protocol.PRT_BATTLE_LEAVE], eve.Client.HeardIds);
    }

    private static (Fighter Ada, Fighter Bob) MeetInRoom(TestRealm home)
    {
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        Invite(ada, bob);
        Assert.Equal(0, Accept(bob, ada));
        return (ada, bob);
    }

    /// <param name="legend">The stage to fight side by side, instead of a duel.</param>
    private static void Invite(Fighter host, Fighter guest, int legend = 0)
    {
        host.Client.Player.State.Friends.Add(guest.Client.Id);
        Assert.Equal(0, (legend > 0
            ? host.Client.Ask(49, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(legend).U32(guest.Client.Id))
            : host.Client.Ask(55, message => message.U8(ManagerMatch.FIGHT_FRIEND_1V1).U32(guest.Client.Id))).ReadUInt8());
    }

    private static int Accept(Fighter guest, Fighter host, int legend = 0) => guest.Client.Ask(
        50, message => message.U8(legend > 0 ? ManagerMatch.FIGHT_FRIEND_WEAPON : ManagerMatch.FIGHT_FRIEND_1V1).I32(legend > 0 ? legend : 3).U32(host.Client.Id)).ReadUInt8();

    private static void ReportLobby(Fighter fighter) =>
        fighter.Client.Tell(Protocol.CMD_SIMP_CMD1, static message => message.U8(0).U32(Protocol.CSIMP_CMD_PLAYER_STATE).I32(GameDef.PLAYER_STATE_LOBBY));

    private static bool HasHeard(Fighter fighter, int note) => fighter.Client.Heard.Exists(message => IsNote(message, note));

    private static bool IsNote(byte[] message, int note) => message is [(byte)Protocol.PRT_SERVER_NOTICE, 0, 2, var number, 0] && number == note;
}
