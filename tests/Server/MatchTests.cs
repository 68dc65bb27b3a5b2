using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.People;
using Runemarch.Server.Social;
using Runemarch.Server.Stages;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

public sealed partial class MatchTests
{
    private const int Ranked = ManagerMatch.FIGHT_RANK_1V1;

    [Fact]
    public void Two_players_search_play_and_see_the_same_match()
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        Assert.Equal(0, ada.Search(Ranked));
        Assert.False(ada.Script.IsEntered);
        Assert.Equal(0, bob.Search(Ranked));
        Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob);

        Assert.Equal(ada.Script.Order, bob.Script.Order);
        Assert.True(ada.EndMatch() > 500);
        Assert.Equal(500, bob.EndMatch());
        Assert.Equal(0, home.Realm.Matches.BattleCount);
        Assert.Equal(0, ada.LeaveReason);
        Assert.Equal(0, ada.Search(Ranked));
    }

    [Fact]
    public void A_cut_link_costs_nothing_wherever_it_happens()
    {
        for (var cut = 0u; cut < 26; cut++)
        {
            using var home = new TestRealm();
            var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
            ada.Search(Ranked);
            bob.Search(Ranked);
            Fighter.PlayOn(home, () => ada.Script.Total >= cut, ada, bob);
            ada.Client.Drop();
            Fighter.PlayFor(home, 2, bob);
            ada.Reconnect();
            Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob);
            Assert.Equal(ada.Script.Order, bob.Script.Order);
        }
    }

    [Fact]
    public void Nobody_waits_for_ever_for_a_player_who_has_gone()
    {
        foreach (var goneAt in new[] { 3u, 8u, 12u })
        {
            using var home = new TestRealm();
            var (ada, bob) = (new Fighter(home, "ada", halfTurns: 8), new Fighter(home, "bob", halfTurns: 8));
            ada.Search(Ranked);
            bob.Search(Ranked);
            Fighter.PlayOn(home, () => ada.Script.Total >= goneAt, ada, bob);
            ada.Client.Drop();
            Fighter.PlayOn(home, () => bob.Script.IsFinished, bob);
            Assert.Contains("0000000", bob.Script.Order);
            bob.EndMatch();
            home.Pass(200);
            Assert.Equal(0, home.Realm.Matches.BattleCount);
        }
    }

    [Fact]
    public void A_player_who_never_chooses_a_hero_ends_the_match_for_all()
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        ada.Search(Ranked);
        bob.Search(Ranked);
        bob.Script.IsIdle = true;
        Fighter.PlayFor(home, 130, ada, bob);
        Assert.Equal(ManagerMatch.LEAVE_BATTLE_BREAK, ada.LeaveReason);
        Assert.Equal(0, home.Realm.Matches.BattleCount);
        Assert.Equal(0, ada.Search(Ranked));
    }

    [Theory]
    [InlineData("starts anew", 1)]
    [InlineData("pulls the plug", 120)]
    public void Who_flees_before_the_first_turn_has_lost_and_nobody_waits(string how, double seconds)
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (ada, bob) = Fighter.Meet(home, passes: 0);
        var money = ada.Client.Player.State.Money;
        Fighter.PlayOn(home, () => ada.Script.Total == 1, ada);
        ada.Script.IsIdle = true;
        bob.Client.Drop();
        if (how == "starts anew")
            home.Enter("bob", "another sign-in");
        Fighter.PlayFor(home, seconds, ada);
        Assert.Equal((ManagerMatch.LEAVE_BATTLE_SURRENDER, 0), (ada.LeaveReason, home.Realm.Matches.BattleCount));
        Assert.Equal((625, 575), (ada.Client.Player.State.TwoOnTwo.Score, bob.Client.Player.State.TwoOnTwo.Score));
        Assert.Equal((500, 0), (ada.Client.Player.State.Money - money, ada.Client.Player.State.OpenPays.Count));
        // A replay of it would stand still.
        Assert.Empty(ada.Client.Player.State.KeptMatches);
    }

    [Fact]
    public void Without_others_the_computer_plays_and_is_told_when()
    {
        using var home = new TestRealm();
        var ada = new Fighter(home, "ada", halfTurns: 2);
        ada.Search(ManagerMatch.FIGHT_FREE_2V2);
        home.Pass(21);
        Fighter.PlayOn(home, () => ada.Script.SyncTurn == 17 || ada.Script.IsFinished, ada);
        Assert.InRange(ada.Script.Think, 0, 1);
        ada.Script.IsIdle = true;
        Fighter.PlayFor(home, 12, ada);
        Assert.InRange(ada.Script.Think, 3, 8);
        ada.Script.IsIdle = false;
        Fighter.PlayOn(home, () => ada.Script.IsFinished, ada);
        Assert.True(ada.EndMatch() >= 500);
    }

    [Fact]
    public void Against_the_computer_a_slow_machine_has_all_the_time_it_needs_to_the_first_turn()
    {
        using var home = new TestRealm();
        var ada = new Fighter(home, "ada");
        ada.Search(ManagerMatch.FIGHT_FREE_2V2);
        home.Pass(21);
        Fighter.PlayOn(home, () => ada.Script.NextSerial == 2, ada);
        ada.Script.IsIdle = true;
        Fighter.PlayFor(home, 300, ada);
        ada.Script.IsIdle = false;
        Fighter.PlayOn(home, () => ada.Script.IsFinished, ada);
        Assert.True(ada.EndMatch() >= 500);
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FREE_1V1, "", 2)]
    [InlineData(ManagerMatch.FIGHT_FREE_1V1, "www", 1)]
    [InlineData(ManagerMatch.FIGHT_FREE_1V1, "wwwwww", 3)]
    [InlineData(ManagerMatch.FIGHT_FREE_1V1, "wwwwwwl", 1)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, "wwlw", 2)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, "wwwwwwwlll", 2)]
    public void Computers_play_as_well_as_the_player_has_of_late(int fightType, string past, int group)
    {
        using var home = TestRealm.WithContent();
        var ada = new Fighter(home, "ada");
        foreach (var result in past)
            home.Realm.Results.Book(ada.Client.Player, new MatchOutcome { FightType = ManagerMatch.FIGHT_FREE_1V1, IsPaid = false, WinType = result == 'w' ? StageDesk.Win : StageDesk.Lose });
        ada.Search(fightType);
        home.Pass(40);
        Assert.Equal(group, ada.Client.Player.Battle!.SetUp.AIId);
    }

    [Fact]
    public void Two_who_search_alone_in_vain_fight_the_computer_together()
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        ada.Search(ManagerMatch.FIGHT_FREE_2V2);
        bob.Search(ManagerMatch.FIGHT_FREE_2V2);
        // 3600 divided by them are the seconds to expect: 20, after which the computer plays.
        var demand = bob.Client.Take(Protocol.PRT_UPDATE_ONLINE_DATE);
        Assert.Equal((180, 180), (demand.ReadInt32(), demand.ReadInt32()));
        home.Pass(21);
        Assert.Equal((1, 2, 2), (home.Realm.Matches.BattleCount, ada.Client.Player.Battle!.SetUp.TeamMode, ada.Client.Player.Battle.SetUp.AICount));
        Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob);
        Assert.Equal(ada.Script.Order, bob.Script.Order);
    }

    [Fact]
    public void A_client_that_was_started_anew_has_lost_its_match()
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        foreach (var fighter in new[] { ada, bob })
            fighter.Client.Player.State.TwoOnTwo.Score = 600;
        ada.Search(Ranked);
        bob.Search(Ranked);
        Fighter.PlayOn(home, () => ada.Script.Total >= 6, ada, bob);
        ada.Client.Drop();
        var again = home.Enter("ada");
        Assert.Null(again.Player.Battle);
        Assert.Equal((600 - 25, 600 + 25), (again.Player.State.TwoOnTwo.Score, bob.Client.Player.State.TwoOnTwo.Score));
        // The other one hears of it in the order of the commands.
        Assert.Contains(bob.Client.Heard, message => message[0] == 7 && message[10] == ProtocolFight.FIGHT_PASS_SURRENDER);
    }

    [Fact]
    public void Two_friends_pay_for_a_stage_and_win_it_together()
    {
        const int stage = 2001;
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        bob.Client.Player.State.Energy = 5;
        ada.Client.Player.State.Friends.Add(bob.Client.Id);
        Assert.Equal((3, 2009), Invite(2009));
        Assert.Equal((3, 4001), Invite(4001));
        Assert.Equal((0, stage), Invite(stage));
        Assert.Equal(42, Accept());
        Assert.Contains(ada.Client.Heard, static message => message is [(byte)Protocol.PRT_SERVER_NOTICE, 0, 2, 11, 0]);
        bob.Client.Player.State.Energy = 60;
        Assert.Equal((0, stage), Invite(stage));
        Assert.Equal(0, Accept());
        ada.Client.Player.State.HeroOf(1).IsBought = true;
        foreach (var (fighter, hero) in new[] { (ada, 1), (bob, 2) })
            Assert.Equal(0, fighter.Client.Ask(59, message => message.U16(hero).U8(0)).ReadUInt8());
        Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob);
        ada.EndMatch();
        var state = ada.Client.Player.State;
        Assert.Equal((54, 103, 500, true), (state.Energy, state.FreeGold, state.TwoOnTwo.Score, state.Stages[stage].Stars[0]));

        (int, int) Invite(int to)
        {
            var answer = ada.Client.Ask(49, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(to).U32(bob.Client.Id));
            return (answer.ReadUInt8(), answer.ReadInt32());
        }

        int Accept() => bob.Client.Ask(50, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(stage).U32(ada.Client.Id)).ReadUInt8();
    }

    [Fact]
    public void Who_was_left_alone_before_a_shared_stage_began_gets_the_energy_back()
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        BeginLegend(ada, bob);
        bob.Client.Drop();
        home.Enter("bob", "another sign-in");
        Assert.Equal(0, home.Realm.Matches.BattleCount);
        Assert.Equal((60, 54), (ada.Client.Player.State.Energy, bob.Client.Player.State.Energy));
    }

    [Theory]
    [InlineData(false, 60, 100)]
    [InlineData(true, 54, 103)]
    public void When_the_server_ends_first_a_shared_stage_costs_nothing_and_one_that_is_over_is_paid_at_the_next_login(bool isOver, int energy, int gold)
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        BeginLegend(ada, bob);
        Fighter.PlayOn(home, () => isOver ? ada.Script.IsFinished && bob.Script.IsFinished : ada.Script.Total > 8, ada, bob);
        home.Restart();
        var back = home.Connect();
        back.LogIn("ada");
        back.EnterMap(2001, ada.Script.Total);
        Assert.Equal(!isOver, back.Heard.Exists(static message => IsNote(message, ServerEndedNote)));
        foreach (var account in new[] { "ada", "bob" })
        {
            var client = home.Enter(account);
            client.Tell(Protocol.CMD_SIMP_CMD1, static message => message.U8(0).U32(Protocol.CSIMP_CMD_PLAYER_STATE).I32(GameDef.PLAYER_STATE_LOBBY));
            Assert.Equal((energy, gold), (client.Player.State.Energy, client.Player.State.FreeGold));
        }
    }

    private static void BeginLegend(Fighter ada, Fighter bob)
    {
        const int stage = 2001;
        ada.Client.Player.State.Friends.Add(bob.Client.Id);
        ada.Client.Ask(49, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(stage).U32(bob.Client.Id));
        bob.Client.Ask(50, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(stage).U32(ada.Client.Id));
        ada.Client.Player.State.HeroOf(1).IsBought = true;
        foreach (var (fighter, hero) in new[] { (ada, 1), (bob, 2) })
            fighter.Client.Ask(59, message => message.U16(hero).U8(0));
        Assert.Equal((54, 54), (ada.Client.Player.State.Energy, bob.Client.Player.State.Energy));
    }

    [Fact]
    public void A_watcher_sees_the_whole_match()
    {
        using var home = new TestRealm();
        var (ada, bob, eve) = (new Fighter(home, "ada"), new Fighter(home, "bob"), new Fighter(home, "eve"));
        ada.Search(Ranked);
        bob.Search(Ranked);
        Fighter.PlayOn(home, () => ada.Script.Total >= 8, ada, bob);
        Assert.Equal(0, eve.Client.Ask(329, message => message.U32(16).U32(ada.Client.Id)).ReadUInt8());
        eve.Script.IsIdle = true;
        Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob, eve);
        Assert.Equal(ada.Script.Order, eve.Script.Order);
        ada.EndMatch();
        bob.EndMatch();
        eve.Listen();
        Assert.Equal(ManagerMatch.MAP_STATE_DONE, eve.LastState);
    }

    [Fact]
    public void A_watcher_who_has_gone_home_hears_no_more_of_the_match()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 8);
        var eve = new Fighter(home, "eve");
        Assert.Equal(0, eve.Client.Ask(329, message => message.U32(16).U32(ada.Client.Id)).ReadUInt8());
        eve.Client.Tell(Protocol.CMD_SIMP_CMD1, static message => message.U8(0).U32(Protocol.CSIMP_CMD_PLAYER_STATE).I32(GameDef.PLAYER_STATE_LOBBY));
        eve.Client.Clear();
        Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob);
        ada.EndMatch();
        bob.EndMatch();
        Assert.DoesNotContain(eve.Client.Heard, static message => message[0] == Protocol.PRT_FIGHT_PASS || (message is [(byte)Protocol.PRT_MATCH_ACTIVITY, .., ManagerMatch.MAP_STATE_DONE] && message.Length == 16));
    }

    [Fact]
    public void Friends_meet_by_invitation()
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        Assert.Equal(Ack.UnknownPlayer, ada.Client.Ask(55, message => message.U8(ManagerMatch.FIGHT_FRIEND_1V1).U32(bob.Client.Id)).ReadUInt8());
        ada.Client.Player.State.Friends.Add(bob.Client.Id);
        Report(GameDef.PLAYER_STATE_PVE);
        Assert.Equal(Ack.PlayerBusy, ada.Client.Ask(55, message => message.U8(ManagerMatch.FIGHT_FRIEND_1V1).U32(bob.Client.Id)).ReadUInt8());
        Report(GameDef.PLAYER_STATE_LOBBY);
        var invited = ada.Client.Ask(55, message => message.U8(ManagerMatch.FIGHT_FRIEND_1V1).U32(bob.Client.Id));
        Assert.Equal(0, invited.ReadUInt8());
        var invitation = bob.Client.Take(Protocol.PRT_MATCH_INVITE);
        Assert.Equal(ManagerMatch.FIGHT_FRIEND_1V1, invitation.ReadUInt8());
        invitation.ReadInt32();
        Assert.Equal(ada.Client.Id, invitation.ReadUInt32());
        ada.Client.Clear();
        Assert.Equal(0, bob.Client.Ask(50, message => message.U8(ManagerMatch.FIGHT_FRIEND_1V1).I32(3).U32(ada.Client.Id)).ReadUInt8());
        Assert.Equal([74, 73], ada.Client.HeardIds);
        foreach (var fighter in new[] { ada, bob })
            Assert.Equal(0, fighter.Client.Ask(59, message => message.U16(2).U8(0)).ReadUInt8());
        Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob);
        Assert.Equal(ada.Script.Order, bob.Script.Order);

        void Report(int activity) => bob.Client.Tell(Protocol.CMD_SIMP_CMD1, message => message.U8(0).U32(Protocol.CSIMP_CMD_PLAYER_STATE).I32(activity));
    }

    [Fact]
    public void Two_players_who_disagree_about_the_winner_win_nothing()
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob", winner: 2));
        ada.Search(Ranked);
        bob.Search(Ranked);
        Fighter.PlayOn(home, () => ada.Script.IsFinished && bob.Script.IsFinished, ada, bob);
        Assert.Equal((500, 500), (ada.EndMatch(), bob.EndMatch()));
    }

    [Fact]
    public void One_side_alone_names_no_winner()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 4);
        var before = (ada.Client.Stored(), bob.Client.Stored());
        ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
        var request = ada.AskResult();
        home.Pass(20);
        Assert.Null(ada.Client.AnswerTo(request));
        home.Pass(11);
        Assert.Equal(0, ada.Client.AnswerTo(request)!.ReadUInt8());
        ada.Client.Player.State.FinishedStage = 0;
        Assert.Equal(before, (ada.Client.Stored(), bob.Client.Stored()));
    }

    [Fact]
    public void Who_has_come_back_from_a_short_cut_is_asked_again_who_has_won()
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (ada, bob) = Fighter.Meet(home, passes: 4);
        ada.Client.Drop();
        Fighter.PlayFor(home, 8, bob);
        ada.Reconnect();
        Fighter.PlayOn(home, () => ada.Script.SyncTurn >= 17 && bob.Script.SyncTurn >= 17, ada, bob);
        home.Pass(1);
        bob.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [2, 2]);
        Assert.Equal((600, 600), (bob.EndMatch(), ada.Client.Player.State.TwoOnTwo.Score));
    }

    [Theory]
    [InlineData("reports a fault")]
    [InlineData("sends nonsense")]
    [InlineData("pulls the plug")]
    [InlineData("starts anew")]
    public void The_loser_escapes_no_result(string how)
    {
        foreach (var hasAgreed in how.StartsWith("pulls", StringComparison.Ordinal) || how.StartsWith("starts", StringComparison.Ordinal) ? new[] { true, false } : [true])
        {
            using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
            var (ada, bob) = Fighter.Meet(home, passes: 4);
            var loser = bob.Client.Player;
            if (hasAgreed)
                bob.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 2]);
            else
                ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
            if (how == "reports a fault")
                bob.Client.Ask(329, message => message.U32(45).I32(101));
            else if (how == "sends nonsense")
                bob.Client.Tell(13, message => message.U16(999).U16(9).U16(3));
            else
                bob.Client.Drop();
            if (how == "starts anew")
                home.Enter("bob");
            if (hasAgreed)
                ada.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 1]);
            ada.EndMatch();
            home.Pass(130);
            Assert.Equal((625, 575), (ada.Client.Player.State.TwoOnTwo.Score, loser.State.TwoOnTwo.Score));
        }
    }

    /// <summary>Bob's clock has run out, and his client says so. Ada, who is behind, gives up without knowing it.</summary>
    [Theory]
    [InlineData("gives up, names winner", 575, 625)]
    [InlineData("names winner, gives up", 625, 575)]
    [InlineData("gives up, gives up too", 575, 625)]
    [InlineData("gives up, pulls the plug", 575, 625)]
    public void One_wins_and_one_loses_whatever_crosses_a_farewell(string order, int ada, int bob)
    {
        using var home = new TestRealm(static options => options with { PrepareNewcomer = static (_, player) => player.State.TwoOnTwo.Score = 600 });
        var (first, second) = Fighter.Meet(home, passes: 4);
        foreach (var step in order.Split(", "))
        {
            if (step == "gives up")
                first.Pass(ProtocolFight.FIGHT_PASS_SURRENDER, 9, new byte[5]);
            else if (step == "gives up too")
                second.Pass(ProtocolFight.FIGHT_PASS_SURRENDER, 9, new byte[5]);
            else if (step == "names winner")
                second.Pass(ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, [1, 2]);
            else
                second.Client.Drop();
        }
        Assert.Equal(ada, first.EndMatch());
        if (second.Client.Player.IsOnline)
            second.EndMatch();
        home.Pass(200);
        Assert.Equal((bob, 0), (second.Client.Player.State.TwoOnTwo.Score, home.Realm.Matches.BattleCount));
    }

    [Fact]
    public void A_farewell_from_behind_comes_where_the_others_wait()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 4);
        ada.Script.IsIdle = true;
        Fighter.PlayOn(home, () => bob.Script.SyncTurn >= 25, ada, bob);
        ada.Pass(ProtocolFight.FIGHT_PASS_SURRENDER, 9, new byte[5]);
        var farewell = Assert.Single(bob.Client.Heard, static message => message[0] == Protocol.PRT_FIGHT_PASS && message[10] == ProtocolFight.FIGHT_PASS_SURRENDER);
        Assert.Equal(25, BitConverter.ToUInt16(farewell, 8));
    }

    [Fact]
    public void The_replay_of_a_match_goes_when_all_its_players_have_ten_newer_ones()
    {
        using var home = new TestRealm();
        var first = Play("ada", "bob");
        var later = Enumerable.Range(0, 11).Select(_ => Play("ada", "cyd")).ToArray();
        var replays = home.Realm.Desk<Runemarch.Server.Replays.ReplayDesk>();
        Assert.Equal([true, false, true], new[] { first, later[0], later[1] }.Select(name => replays.Find(name) is not null));

        string Play(params string[] accounts)
        {
            var fighters = Array.ConvertAll(accounts, account => new Fighter(home, account, halfTurns: 1));
            Array.ForEach(fighters, static fighter => fighter.Search(ManagerMatch.FIGHT_FREE_1V1));
            var name = fighters[0].Client.Player.Battle!.SetUp.Name;
            Fighter.PlayOn(home, () => fighters.All(static fighter => fighter.Script.IsFinished), fighters);
            Array.ForEach(fighters, static fighter => fighter.EndMatch());
            return name;
        }
    }

    [Fact]
    public void A_match_keeps_only_so_many_commands()
    {
        using var home = new TestRealm();
        var (ada, _) = Fighter.Meet(home, passes: 4);
        byte[] longWay = [0xE8, 0x03, 255, .. new byte[510]];
        for (var serial = ada.Script.NextSerial; serial < 1000 && home.Realm.Matches.BattleCount > 0; serial++)
            ada.Client.Tell(13, message => message.U16(serial).U16(9).U16((int)ProtocolFight.FIGHT_PASS_MOVE).Write(longWay));
        Assert.Equal(0, home.Realm.Matches.BattleCount);
    }

    /// <summary>The other's client may have set up a hero that there isn't: everybody waits for the real one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_there_and_can_not_begin_has_not_lost(bool hasOneBegun)
    {
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        ada.Search(Ranked);
        bob.Search(Ranked);
        ada.Pass(ProtocolFight.FIGHT_PASS_HERO_SET, 0, Convert.FromHexString("E8030000000000000000000000"));
        Fighter.PlayOn(home, () => bob.Script.NextSerial == 2, bob);
        bob.Script.IsIdle = !hasOneBegun;
        Fighter.PlayFor(home, 200, bob);
        ada.Listen();
        Assert.Equal((ManagerMatch.LEAVE_BATTLE_NG, ManagerMatch.LEAVE_BATTLE_NG), (ada.LeaveReason, bob.LeaveReason));
    }

    /// <summary>The others would be busy with them for minutes, late, and beaten by whoever then names a winner.</summary>
    [Fact]
    public void Nobody_buries_the_others_under_commands()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 4);
        for (var serial = ada.Script.NextSerial; serial < 500 && home.Realm.Matches.BattleCount > 0; serial++)
            ada.Client.Tell(13, message => message.U16(serial).U16(10).U16((int)ProtocolFight.FIGHT_PASS_THROW_WEAPON).U16(1000).U8(5));
        var before = bob.Script.Total;
        bob.Listen();
        Assert.InRange(bob.Script.Total - before, 50u, 150u);
        Assert.Equal(ManagerMatch.LEAVE_BATTLE_NG, bob.LeaveReason);
    }

    /// <summary>
    /// Newcomers have skills 9 and 15, two of weapon 103, four of rune 1, and rune slots 0 and 3 to 8. Weapon 122 is the player's, but
    /// another hero's own.
    /// </summary>
    [Theory]
    [InlineData("9 15", "103 103", "1 0 0 1 1 1")]
    [InlineData("9 18", "", "", "9")]
    [InlineData("9 9", "", "", "9")]
    [InlineData("", "221 103 122 103 103 104", "", "", "103 103 104")]
    [InlineData("", "", "1 1 0 1 1 1 1", "", "", "1 0 0 1 1 1")]
    [InlineData("", "", "303 0 0 2 0 0 0 0 0 1", "", "", "0 0 0 2")]
    public void A_hero_carries_only_what_its_player_has(string skills, string weapons, string runes, string? takenSkills = null, string? takenWeapons = null, string? takenRunes = null)
    {
        using var home = TestRealm.WithContent(static (_, player) => player.State.Weapons[122] = 1);
        var (ada, bob) = Fighter.Meet(home, passes: 0);
        ada.Pass(ProtocolFight.FIGHT_PASS_HERO_SET, 0, SetUp(skills, weapons, runes));
        Assert.Equal(SetUp(takenSkills ?? skills, takenWeapons ?? weapons, takenRunes ?? runes), bob.Client.Take(Protocol.PRT_FIGHT_PASS).Whole[12..].ToArray());

        static byte[] SetUp(string skills, string weapons, string runes) => [5, 0, .. List(skills, 2), .. List(weapons, 12), .. new byte[8], .. List(runes, 13)];

        static byte[] List(string ids, int length) =>
        [
            (byte)length,
            .. ids.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ushort.Parse).Concat(new ushort[length]).Take(length).SelectMany(BitConverter.GetBytes),
        ];
    }

    [Theory]
    [InlineData(0, false, true)]
    [InlineData(1, false, false)]
    [InlineData(0, true, false)]
    public void A_weapon_that_is_not_lent_stays_at_home(int otherWeapon, bool wasBorrowedToday, bool comesAlong)
    {
        using var home = TestRealm.WithContent();
        var (ada, bob) = Fighter.Meet(home, passes: 0);
        var lender = home.Realm.People.MadeUp[0];
        if (wasBorrowedToday)
            ada.Client.Player.State.Today.Lenders.Add(lender.Id);
        byte[] loan = [.. BitConverter.GetBytes(lender.State.LentWeapon + otherWeapon), .. BitConverter.GetBytes(lender.Id)];
        ada.Pass(ProtocolFight.FIGHT_PASS_HERO_SET, 0, [5, 0, 0, 0, .. loan, 0]);
        Assert.Equal(comesAlong ? loan : new byte[8], bob.Client.Take(Protocol.PRT_FIGHT_PASS).Whole[16..24].ToArray());
    }

    /// <summary>A friend lends once a day. The opponent never sets up a hero.</summary>
    [Fact]
    public void A_weapon_is_lent_again_when_the_match_never_began()
    {
        using var home = TestRealm.WithContent();
        var (ada, _) = Fighter.Meet(home, passes: 0);
        var player = ada.Client.Player;
        var lender = home.Realm.People.Find(player.State.Friends.Min)!;
        ada.Pass(ProtocolFight.FIGHT_PASS_HERO_SET, 0, [5, 0, 0, 0, .. BitConverter.GetBytes(lender.State.LentWeapon), .. BitConverter.GetBytes(lender.Id), 0]);
        Assert.False(PeoplePushes.Lends(lender, player));
        home.Pass(home.Realm.Options.LoadingTime + home.Realm.Options.HeroSetUpTime + 1);
        Assert.Equal((true, 0), (PeoplePushes.Lends(lender, player), home.Realm.Matches.BattleCount));
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1, 2, 1)]
    [InlineData(ManagerMatch.FIGHT_FREE_2V2, 3, 3)]
    public void A_made_up_friend_comes_when_invited_and_the_computer_plays_for_it(int fightType, int teamMode, int computers)
    {
        using var home = TestRealm.WithContent();
        var ada = new Fighter(home, "ada");
        Assert.Equal(0, ada.Client.Ask(55, message => message.U8(fightType).U32(ada.Client.Player.State.Friends.Min)).ReadUInt8());
        home.Pass(2);
        Assert.Equal([73, 74, 73], ada.Client.HeardIds);
        Assert.Equal(0, ada.Client.Ask(59, message => message.U16(2).U8(0)).ReadUInt8());
        home.Pass(26);
        var battle = ada.Client.Player.Battle!;
        Assert.Equal((false, teamMode, computers), (battle.IsShared, battle.SetUp.TeamMode, battle.SetUp.AICount));
    }

    [Fact]
    public void A_made_up_friend_meets_the_legend_with_the_hero_of_its_choice()
    {
        using var home = TestRealm.WithContent();
        var ada = new Fighter(home, "ada");
        var player = ada.Client.Player;
        var legend = home.Realm.Rules.Stages.First(row => StageKinds.Fits(row.id, ManagerMatch.FIGHT_FRIEND_WEAPON) && StageDesk.IsOpen(player.State, row));
        Assert.Equal(0, ada.Client.Ask(49, message => message.U8(ManagerMatch.FIGHT_FRIEND_WEAPON).I32(legend.id).U32(player.State.Friends.Min)).ReadUInt8());
        home.Pass(2);
        var room = player.Room!;
        Assert.Equal(0, ada.Client.Ask(59, message => message.U16(2).U8(0)).ReadUInt8());
        var friend = room.Seats[1];
        home.Pass(26);
        var setUp = player.Battle!.SetUp;
        var skins = GameData.Instance.GetAIs(setUp.AIId, setUp.AICount, setUp.Seed)!;
        Assert.Equal((friend.Hero, legend.showboss[0]), (GameData.Instance.GetSkinData(skins[0])!.HeroID, skins[1]));
    }

    /// <summary>What a client may not send into a match. Each ends it, and nobody else ever sees the command.</summary>
    [Theory]
    [InlineData("a think pass", ProtocolFight.FIGHT_PASS_AI_THINK, 9, "")]
    [InlineData("a player state", ProtocolFight.FIGHT_PASS_PLAYER_STATE, 9, "E80300000100010000")]
    [InlineData("a void pass", ProtocolFight.FIGHT_PASS_VOID, 9, "")]
    [InlineData("a skill in the form that is only read", 16u, 9, "E803010000")]
    [InlineData("a later turn", ProtocolFight.FIGHT_PASS_ATTACK_NEW, 99, "E8030101")]
    [InlineData("the end's turn", ProtocolFight.FIGHT_PASS_ATTACK_NEW, 0xFFFF, "E8030101")]
    [InlineData("a short body", ProtocolFight.FIGHT_PASS_ATTACK_NEW, 9, "E803")]
    [InlineData("a lying count", ProtocolFight.FIGHT_PASS_MOVE, 9, "E803FF0101")]
    [InlineData("the other's unit", ProtocolFight.FIGHT_PASS_ATTACK_NEW, 9, "E9030101")]
    [InlineData("a second set-up", ProtocolFight.FIGHT_PASS_HERO_SET, 9, "E8030000000000000000000000")]
    [InlineData("a second hero", ProtocolFight.FIGHT_PASS_HERO_SET, 9, "05000000000000000000000000")]
    [InlineData("a sync for a later turn", ProtocolFight.FIGHT_PASS_SWITCH, 9, "99000000")]
    [InlineData("a sync behind the step that she has still to end", ProtocolFight.FIGHT_PASS_SWITCH, 11, "0B000000")]
    [InlineData("a third team's win", ProtocolFight.FIGHT_PASS_BATTLE_END, 0xFFFF, "0301")]
    public void Forbidden_commands_end_the_match(string what, uint type, int turn, string body)
    {
        Assert.NotEmpty(what);
        using var home = new TestRealm();
        var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
        ada.Search(Ranked);
        bob.Search(Ranked);
        Fighter.PlayOn(home, () => ada.Script.Total >= 4, ada, bob);
        ada.Listen();
        bob.Listen();
        var before = bob.Script.Total;
        ada.Client.Tell(13, message => message.U16(ada.Script.NextSerial).U16(turn).U16((int)type).Write(Convert.FromHexString(body)));
        Assert.Equal(0, home.Realm.Matches.BattleCount);
        bob.Listen();
        Assert.Equal(before, bob.Script.Total);
        Assert.Equal(ManagerMatch.LEAVE_BATTLE_NG, bob.LeaveReason);
    }

    [Fact]
    public void A_command_that_skips_a_number_ends_the_match()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 4);
        ada.Client.Tell(13, message => message.U16(ada.Script.NextSerial + 1).U16(9).U16((int)ProtocolFight.FIGHT_PASS_ATTACK_NEW).U16(1000).U8(1).U8(1));
        bob.Listen();
        Assert.Equal(ManagerMatch.LEAVE_BATTLE_NG, bob.LeaveReason);
    }

    [Fact]
    public void Loading_phrases_and_pings_come_under_the_true_name_and_flood_nobody()
    {
        using var home = new TestRealm();
        var (ada, bob) = Fighter.Meet(home, passes: 0);
        bob.Client.Clear();
        foreach (var percent in new[] { -5, 40, 40, 30, 1000, int.MaxValue })
            ada.Client.Tell(326, message => message.U8(0).U32(55).I32(percent));
        Assert.Equal([40, 100], bob.Client.Heard.Select(static message => (int)message[^1]));

        ada.Client.Tell(14, static message => message.U16((int)Protocol.PASS_TYPE_LOADING_PROGRESS).U8(100));
        ada.Client.Tell(14, static message => message.U16((int)Protocol.PASS_TYPE_BATTLE_CHAT).Write(new byte[9000]));
        Assert.Equal(2, bob.Client.Heard.Count);
        for (var i = 0; i < 50; i++)
        {
            ada.Client.Tell(14, static message => message.U16((int)Protocol.PASS_TYPE_BATTLE_CHAT).I32(1).I32(1000));
            ada.Client.Tell(14, static message => message.U16((int)Protocol.PASS_TYPE_BATTLE_PINGSPOT).I32(1).I32(1000).I32(3).I32(3));
        }
        Assert.Equal(Enumerable.Repeat(ada.Client.Id, 2 + 5), bob.Client.Heard.Select(static message => BitConverter.ToUInt32(message, 2)));
    }

    /// <summary>A client with a script.</summary>
    private sealed class Fighter
    {
        private readonly TestRealm _home;
        private readonly string _account;
        private int _stage;

        /// <param name="isFresh">What the login says is still to be read.</param>
        public Fighter(TestRealm home, string account, int halfTurns = 4, int winner = 1, bool isFresh = false)
        {
            _home = home;
            _account = account;
            Client = isFresh ? home.Arrive(account) : home.Enter(account);
            home.Pass(4);
            if (!isFresh)
                Client.Clear();
            Script = new MatchScript(Client.Id, message => Client.Send(message)) { HalfTurns = halfTurns, Winner = winner };
        }

        public TestClient Client { get; private set; }

        public MatchScript Script { get; }

        public int LastState { get; private set; }

        public int LeaveReason { get; private set; }

        /// <summary>Number of the last text that a box has shown.</summary>
        public int LastNote { get; private set; }

        /// <summary>Ada in the first team and Bob in the second, that far into a ranked match.</summary>
        public static (Fighter Ada, Fighter Bob) Meet(TestRealm home, int passes)
        {
            var (ada, bob) = (new Fighter(home, "ada"), new Fighter(home, "bob"));
            ada.Search(Ranked);
            bob.Search(Ranked);
            PlayOn(home, () => ada.Script.Total >= passes, ada, bob);
            return (ada, bob);
        }

        /// <summary>The next command, but not the script's.</summary>
        public void Pass(uint type, int turn, byte[] body) => Client.Tell(13, message => message.U16(Script.NextSerial).U16(turn).U16((int)type).Write(body));

        public ushort AskResult() => Client.Request(351, message => message.I32(3).I32(2).I32(1).I32(9));

        public static void PlayOn(TestRealm home, Func<bool> until, params Fighter[] fighters)
        {
            for (var i = 0; !until(); i++)
            {
                Assert.True(i < 20000, "the match stands still");
                Play(home, fighters);
            }
        }

        public static void PlayFor(TestRealm home, double seconds, params Fighter[] fighters)
        {
            for (var passed = 0.0; passed < seconds; passed += 0.1)
                Play(home, fighters);
        }

        private static void Play(TestRealm home, Fighter[] fighters)
        {
            home.Pass(0.1);
            foreach (var fighter in fighters)
            {
                fighter.Listen();
                fighter.Script.Go();
            }
        }

        public int Search(int fightType)
        {
            var answer = Client.Ask(57, message => message.U8(fightType).U16(2).U8(0).U8(0));
            var result = answer.ReadUInt8();
            _stage = answer.ReadInt32();
            return result;
        }

        public void Listen()
        {
            foreach (var message in Client.Heard.ToArray())
            {
                Client.Heard.Remove(message);
                if (message[0] == Protocol.PRT_BATTLE_LEAVE)
                    LeaveReason = message[3];
                if (message is [(byte)Protocol.PRT_SERVER_NOTICE, 0, 2, var note, 0])
                    LastNote = note;
                if (message[0] == Protocol.PRT_MATCH_ACTIVITY && message.Length == 16)
                    LastState = message[^1];
                Script.Hear(message);
            }
        }

        /// <param name="isWhole">False comes back no further than the login.</param>
        public void Reconnect(bool isWhole = true)
        {
            Client = _home.Connect();
            Client.LogIn(_account);
            if (!isWhole)
                return;
            Client.EnterMap(_stage, Script.Total);
            Listen();
            Script.Repeat();
        }

        /// <summary>Asks for the result and returns the new score.</summary>
        public int EndMatch()
        {
            var request = AskResult();
            FlashAsyncResponse? answer;
            for (var waited = 0; (answer = Client.AnswerTo(request)) is null; waited++)
            {
                Assert.True(waited < 140, "the result doesn't come");
                _home.Pass(1);
            }
            Assert.Equal(0, answer.ReadUInt8());
            answer.ReadInt32();
            return answer.ReadInt32();
        }
    }
}
