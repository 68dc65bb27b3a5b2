using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server.Matches;
using Runemarch.Server.Replays;
using Runemarch.Server.Social;
using Runemarch.Tests.Players;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

/// <summary>Two friends, each with the whole game, find each other on the lobby's pages.</summary>
public sealed partial class TwoPlayerTests : IDisposable
{
    private readonly TestServer server = new(static options => options with
    {
        SearchTime = (600, 600),
        PrepareNewcomer = static (realm, player) =>
        {
            Seeds.Seasoned(realm, player);
            player.State.Friends.Clear();
            player.State.TwoOnTwo.Score = 1000;
            if (realm.People.FindByName("Ada") is { } first && first != player)
                FriendDesk.Befriend(first, player);
        },
    });

    private readonly Cable adasCable;
    private readonly Cable bobsCable;
    private readonly GameRun ada;
    private readonly GameRun bob;
    private readonly Party both;

    public TwoPlayerTests()
    {
        (adasCable, bobsCable) = (new Cable(server.Game.EndPoint), new Cable(server.Game.EndPoint));
        (ada, bob) = (new GameRun(server, adasCable.Port), new GameRun(server, bobsCable.Port));
        both = new Party(ada, bob);
        ada.In(static () => LobbyHeroScroller.SlideTo(2, 0, false));
        bob.In(static () => LobbyHeroScroller.SlideTo(3, 0, false));
        both.Until(static _ => ManagerFriend.Instance.FriendList.Count == 1);
    }

    public void Dispose()
    {
        ada.Dispose();
        bob.Dispose();
        adasCable.Dispose();
        bobsCable.Dispose();
        server.Dispose();
    }

    [Fact]
    public void A_ranked_duel_by_search_moves_both_ranks_and_can_be_watched_again()
    {
        SearchForDuel();
        both.Fight();
        both.UntilPage(LobbyType.Match);
        Assert.Equal((1025, 975), (Score(ada), Score(bob)));

        var name = bob.In(static () => Assert.Single(ManagerReplay.Instance.PersonalReplay).ReplayID);
        var replay = server.Call(realm => ReplayBlob.Unpack(realm.Desk<ReplayDesk>().Find(name)!.Bytes)!);
        Assert.Equal([("Ada", 2), ("Bob", 3)], replay.Players.Select(static player => (player.PlayerName, player.HeroID[0])));
        bob.In(() =>
        {
            ManagerReplay.Instance.ReplayData = replay.Pack();
            GameGlobal.Instance.SwitchReplay();
        });
        new Party(bob).Until(static _ => SceneBattle.Instance is { isGamePlaying: true });
    }

    /// <summary>Bob's game comes back no more.</summary>
    [Fact]
    public void Who_has_won_waits_for_no_lost_opponent_and_is_paid_at_home()
    {
        SearchForDuel();
        both.Begin();
        var (alone, money) = (new Party(ada), ada.In(static () => PlayerGlobal.Instance.Money));
        bobsCable.Cut();
        Party.Decide(ada, ada.In(static () => BattleGlobal.Instance.MyPlayerTeamID));
        alone.Until(static game => game.Shows(Party.Ok), seconds: 20);
        alone.Click(Party.Ok);
        alone.Finish();
        Assert.Equal((1000, money), (Score(ada), ada.In(static () => PlayerGlobal.Instance.Money)));
        alone.Until(static game => game.Shows("Panel_reward"), seconds: 120);
        alone.TakeRewards();
        Assert.Equal((1025, true), (Score(ada), ada.In(static () => PlayerGlobal.Instance.Money) > money));
    }

    [Fact]
    public void Who_closes_the_game_in_a_duel_keeps_the_other_one_no_longer()
    {
        SearchForDuel();
        both.Begin();
        bob.Close();
        var alone = new Party(ada);
        alone.Until(static game => game.Shows("btnNext") && game.Shows(Party.Ok), seconds: 8);
        alone.Click(Party.Ok);
        alone.Finish();
        Assert.Equal((1025, 975), (Score(ada), server.Call(static realm => realm.People.FindByName("Bob")!.Glance.TwoOnTwo.Score)));
    }

    /// <summary>The longer cut costs that turn, but not also the next one.</summary>
    [Theory]
    [InlineData(12, 2)]
    [InlineData(40, 4)]
    public void Whose_link_is_cut_as_the_own_turn_begins_has_a_whole_one(int seconds, int halfTurn)
    {
        SearchForDuel();
        both.Begin();
        both.Wait(1);
        var (first, second) = ada.In(static () => BattleGlobal.Instance.IsMyTurn) ? (ada, bob) : (bob, ada);
        first.Click("UIBtnTurn");
        both.Wait(2);
        Cut(second, meanwhile: () => new Party(first).Wait(seconds));
        for (var waited = 0; !second.In(() => BattleGlobal.Instance is { IsMyControl: true } battle && battle.CurSubTurnNumber == halfTurn); waited++)
        {
            Assert.True(waited < 100, second.Read());
            if (first.In(static () => BattleGlobal.Instance.IsMyControl))
                first.Click("UIBtnTurn");
            both.Wait(1);
        }
        Assert.True(second.In(static () => SceneBattle.Instance.GetTurnRemainSeconds()) > 50);
    }

    [Fact]
    public void A_duel_for_which_nobody_says_ready_begins_and_no_card_hides_it()
    {
        SearchForDuel();
        both.UntilShown("Btn_start");
        ada.In(static () => PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, true, new ShowWeaponPram { ItemId = 105 }));
        both.Until(static _ => SceneBattle.Instance is { isGamePlaying: true });
        Assert.False(ada.In(static () => PanelManager.Instance.PanelIsActive(ShowWeaponPram.PanelName)));
    }

    [Fact]
    public void Who_surrenders_a_duel_has_lost_it_on_both_screens()
    {
        SearchForDuel();
        both.Begin();
        // Nobody may give up before the third turn.
        for (var halfTurn = 1; halfTurn <= 4; halfTurn++)
        {
            var acting = ada.In(static () => BattleGlobal.Instance.IsMyTurn) ? ada : bob;
            both.Click("UIBtnTurn", acting);
            both.Until(game => game != acting || !BattleGlobal.Instance.IsMyTurn);
            both.Until(static _ => SceneBattle.Instance.isPlayerControl);
        }
        both.Click("btnMenu", bob);
        both.Click("option0", bob);
        both.Click(Party.Yes, bob);
        both.UntilShown("btnNext");
        Assert.Equal((false, true), (ada.Shows("objYouLose"), bob.Shows("objYouLose")));
        Assert.Equal(("The other side has left the field.", "You gave up."), (ada.Text("lbReason"), bob.Text("lbReason")));
        both.Finish();
        both.UntilPage(LobbyType.Match);
        Assert.Equal((1025, 975), (Score(ada), Score(bob)));
    }

    [Fact]
    public void Whose_friend_falls_twice_doesnt_read_it_of_the_own_hero()
    {
        BeginLegend();
        var id = bob.In(static () => PlayerGlobal.Instance.playerID);
        LetFall();
        both.Wait(3);
        both.Click("UIBtnTurn", ada);
        both.Click("UIBtnTurn", bob);
        both.Until(static _ => BattleGlobal.Instance.CurSubTurnNumber == 3 && SceneBattle.Instance.isPlayerControl);
        LetFall();
        both.UntilShown("btnNext");
        Assert.All([ada, bob], static game => Assert.Equal("A hero on your side fell twice.", game.Text("lbReason")));

        void LetFall() => Array.ForEach([ada, bob], game => game.In(() => SceneBattle.Instance.chessFactory.GetHeroByPID(id)[0].Dead(null, 0)));
    }

    [Fact]
    public void Who_comes_back_after_being_given_up_sees_the_defeat()
    {
        SearchForDuel();
        both.Begin();
        var alone = new Party(ada);
        Cut(bob, meanwhile: () =>
        {
            for (var step = 0; !ada.Shows("btnNext"); step++)
            {
                Assert.True(step < 100, ada.Read());
                if (ada.In(static () => BattleGlobal.Instance.IsMyControl))
                    alone.Click("UIBtnTurn");
                server.Pass(TimeSpan.FromSeconds(6));
                alone.Wait(2);
            }
        });
        both.Finish();
        Assert.Equal((1025, 975), (Score(ada), Score(bob)));
    }

    [Fact]
    public void Who_comes_back_after_being_given_up_gets_home_while_the_partner_plays_on()
    {
        BeginLegend();
        Cut(bob, meanwhile: () => server.Pass(TimeSpan.FromSeconds(121)));
        both.Until(game => game != bob || game.Shows("objYouLose"));
        CloseBoxes();
        new Party(bob).Finish();
        Assert.True(ada.In(static () => SceneBattle.Instance.isGamePlaying));
    }

    [Fact]
    public void Whose_opponent_goes_before_the_first_turn_hears_it_at_home()
    {
        SearchForDuel();
        both.UntilShown("Btn_start");
        bob.OnServer(static (_, player) => player.Battle!.GiveUp(player));
        new Party(ada).Until(static _ => SceneLobby.Current is { SubSceneName: LobbyWays.Home });
        new Party(ada).UntilShown("_conformPageTitle");
        Assert.Equal("The other side has surrendered.", ada.Text("_conformPageTitle"));
    }

    [Fact]
    public void A_friendly_match_by_invitation_moves_no_rank()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        Answer(accepts: true);
        both.UntilShown("EnemyInfo");
        Assert.Equal(("Bob", "Ada"), (ada.Text("lbEnemy1"), bob.Text("lbEnemy1")));
        both.Click("btnBattleReady", ada);
        both.Click("btnBattleReady", bob);
        both.UntilShown("Btn_start");
        Assert.Equal("Fell both towers, or have more at turn 21. A fallen hero costs one.", ada.In(() => Party.Find(ada, "Panel_hero_prepare lbGoal")!.Get<Engine.Label>()!.Text));
        both.Fight();
        both.UntilPage(LobbyType.Home);
        Assert.Equal((1000, 1000), (Score(ada), Score(bob)));
    }

    /// <summary>The map lies over the heroes, and straight after a battle they haven't even been there yet.</summary>
    [Fact]
    public void Whoever_follows_an_invitation_from_a_map_can_choose_a_hero()
    {
        bob.In(static () =>
        {
            StageManager.Instance.lastCompleteStage = 4021;
            SceneController.Instance.SwitchScene("lobby", null, showLoading: false);
        });
        new Party(bob).UntilPage(LobbyType.AdventureList);
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        Answer(accepts: true);
        both.Click("btnBattleReady", ada);
        both.Click("btnBattleReady", bob);
        both.Begin();
    }

    [Fact]
    public void Team_mates_need_two_heroes_and_climb_together()
    {
        Invite(ManagerMatch.FIGHT_RANK_2V2);
        Answer(accepts: true);
        both.Click("btnBattleReady", ada);
        bob.In(static () => LobbyHeroScroller.SlideTo(2, 0, false));
        both.Until(static _ => ManagerMatch.Instance.GetMatchPartners().First().HeroID[0] == 2);
        both.Wait(1);
        both.Click("btnBattleReady", bob);
        both.Click(Party.Ok, bob);
        bob.In(static () => LobbyHeroScroller.SlideTo(3, 0, false));
        both.Wait(1);
        both.Click("btnBattleReady", bob);
        both.UntilShown("Panel_showvs");
        server.Pass(TimeSpan.FromSeconds(600));
        both.Fight();
        Assert.Equal((1025, 1025), (Score(ada), Score(bob)));
    }

    [Fact]
    public void A_legend_is_hunted_together()
    {
        both.Click(WayToInvitation(ManagerMatch.FIGHT_FRIEND_WEAPON));
        both.Wait(1);
        Assert.True(ada.Shows("Panel_Msgbox"));
        Answer(accepts: true);
        both.UntilPage(LobbyType.Legend_Friend);
        both.Wait(1);
        Assert.False(ada.Shows("Panel_Msgbox"), "The friend is here, and the box still asks to wait.");
        both.Click("btnBattleStart", ada);
        Assert.Equal(("Hill Gate II", "Ada"), (bob.Text("WeaponHuntTitle"), bob.In(() => Party.Find(bob, "PlayerInfo lbPlayerName")!.Get<Engine.Label>()!.Text)));
        both.Click("btnBattleStart", bob);
        both.Fight();
        both.UntilPage(LobbyType.Home);
        both.Until(static _ => StageManager.Instance.IsStageFinish(2002));
        Assert.True(ada.In(static () => StageManager.Instance.IsSpecialCollect(2002)), "The hunted weapon waits in a chest.");
    }

    [Fact]
    public void What_the_lobby_was_asking_does_not_lie_over_the_battle()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Click("btnBattleStart", ada);
        ada.Press(Engine.Key.Escape);
        both.Until(game => game != ada || game.Shows("_yesnoPageBtnYes"));
        both.Click("btnBattleStart", bob);
        both.UntilShown("Btn_start");
        both.Wait(2);
        Assert.True(ada.CanPress("Btn_start"), ada.Read());
    }

    [Fact]
    public void What_was_asked_in_the_battle_does_not_lie_over_its_result()
    {
        SearchForDuel();
        both.Begin();
        ada.In(static () => SceneGlobal.RequestMsgbox_YesNo("Surrender?"));
        both.Until(game => game != ada || game.Shows(Party.Yes));
        foreach (var game in new[] { ada, bob })
            Party.Decide(game, 1);
        both.Until(static game => game.Shows("btnNext") && !game.Shows(Party.Yes));
        both.Finish();
    }

    /// <summary>Bob's way out is still on the wire when the opponents lose.</summary>
    [Fact]
    public void Who_gives_up_reads_of_a_defeat_though_the_partner_wins_in_the_same_second()
    {
        Invite(ManagerMatch.FIGHT_RANK_2V2);
        Answer(accepts: true);
        both.Click("btnBattleReady", ada);
        both.Click("btnBattleReady", bob);
        both.UntilShown("Panel_showvs");
        server.Pass(TimeSpan.FromSeconds(600));
        both.Begin();
        bob.In(static () => SceneBattle.Instance.SendSurrender(0));
        both.Until(game => game != bob || SceneBattle.Instance.HasLeft);
        foreach (var game in new[] { ada, bob })
            Party.Decide(game, 1);
        both.UntilShown("btnNext");
        Assert.Equal((false, true), (ada.Shows("objYouLose"), bob.Shows("objYouLose")));
        // The battle is over, and with it that Ada leads both heroes.
        both.Until(static game => !game.Shows("Panel_Msgbox"), seconds: 2);
        both.Finish();
        Assert.Equal((1025, 975), (Score(ada), Score(bob)));
    }

    /// <summary>Bob closes the game, and is back with a new one before the time for it is over.</summary>
    [Fact]
    public void What_is_said_of_an_absent_opponent_goes_when_the_match_is_decided_or_the_opponent_is_back()
    {
        SearchForDuel();
        both.Begin();
        var alone = new Party(ada);
        Cut(bob, meanwhile: () => alone.Until(game => game.Shows(Party.Ok)));
        both.Until(game => game != ada || !game.Shows("Panel_Msgbox"));

        Cut(bob, meanwhile: () =>
        {
            alone.Until(game => game.Shows(Party.Ok));
            server.Call(realm =>
            {
                var player = realm.People.FindByName("Bob")!;
                player.Battle!.GiveUp(player);
                return true;
            });
            alone.Until(static game => game.Shows(Party.Ok) && game.Text("_conformPageTitle") == "Your opponent has left the match, so you win.");
        });
    }

    /// <summary>The one who stays leads both heroes, but the result shows everybody with the own one.</summary>
    [Fact]
    public void Results_show_everybody_with_the_own_hero_after_a_team_mate_has_surrendered()
    {
        BeginLegend();
        foreach (var game in new[] { ada, bob })
        {
            game.In(static () => SceneBattle.Instance.SendSurrender(0));
            new Party(game).UntilShown("btnNext");
            Assert.Equal(game == ada ? "Ada" : "Bob", game.In(() => Party.Find(game, "LosePage")!.GetBelow<Hero2DHandler>()!.Name.Text));
        }
        both.Wait(4);
        CloseBoxes();
        foreach (var game in new[] { ada, bob })
        {
            both.Click("btnNext", game);
            new Party(game).UntilShown("btnLeave");
            Assert.Equal([("Ada", 2), ("Bob", 3)], game.In(() => game.Find("Panel_battle_sub").GetAllBelow<BattlePlayerHandler>()
                .Where(static row => row.Object.ActiveInHierarchy && row.GetPlayerID() != 0)
                .Select(static row => (row.lbPlayerName.Text, row.HeroIcon.HeroID)).Order()));
        }
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void However_a_room_ends_both_are_at_home_and_free(int fightType)
    {
        var page = PageOf(fightType);

        Invite(fightType);
        both.Click($"{page} btnCancel");
        Assert.True(IsInRoom(ada), "An invitation can't be taken back at once.");
        CloseBoxes();
        both.Wait(10);
        both.Click($"{page} btnCancel");
        AssertAtHome();

        Invite(fightType);
        Answer(accepts: false);
        AssertAtHome();

        Invite(fightType);
        Answer(accepts: true);
        both.Click($"{page} btnExit", bob);
        AssertAtHome();
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void A_short_cut_keeps_a_room_at_every_step_up_to_the_battle(int fightType)
    {
        Invite(fightType);
        Cut(ada);
        Cut(bob);
        Answer(accepts: true);
        Cut(ada);
        Cut(bob);
        LoseAnswerTo(LockOf(fightType), bob);
        Cut(bob, meanwhile: () => new Party(ada).Click(LockOf(fightType)));
        if (fightType == ManagerMatch.FIGHT_RANK_2V2)
        {
            both.UntilShown("Panel_showvs");
            Cut(ada);
            server.Pass(TimeSpan.FromSeconds(600));
        }
        both.Fight();
    }

    /// <summary>What is told once as a battle is set up and loaded gets lost in the most awkward seconds.</summary>
    [Theory]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, 0.7)]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, 2.8)]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, 3.5)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1, 0)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON, 0)]
    public void A_match_begins_although_a_link_is_cut_just_then(int fightType, double after)
    {
        if (fightType == ManagerMatch.FIGHT_RANK_1V1)
        {
            SearchForDuel();
        }
        else
        {
            Invite(fightType);
            Answer(accepts: true);
            both.Click(LockOf(fightType), bob);
            ada.Click(ada.In(() => GameRun.PlaceOf(ada.Host, Party.Find(ada, LockOf(fightType))!)));
        }
        both.Until(static _ => ManagerMatch.Instance.MapState == ManagerMatch.MAP_STATE_READY);
        both.Wait(after);
        adasCable.Cut();
        both.Begin();
    }

    /// <summary>Bob searches already, so the match begins with the answer that is lost.</summary>
    [Fact]
    public void Who_is_found_as_the_link_breaks_has_a_match_all_the_same()
    {
        foreach (var game in new[] { ada, bob })
        {
            game.In(static () => ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1);
            both.Click("btnHeroPvp", game);
        }
        both.Click("btRankStart", bob);
        LoseAnswerTo("btRankStart", ada);
        both.Begin();
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void Who_has_missed_the_beginning_or_the_end_of_a_room_is_not_kept_in_it(int fightType)
    {
        LoseAnswerTo(WayToInvitation(fightType), ada);
        AssertAtHome();

        Invite(fightType);
        Cut(ada, meanwhile: StayAway);
        AssertAtHome();

        Invite(fightType);
        both.Click("Panel_frame btnInvite", bob);
        LoseAnswerTo("_InvitePageBtnYes", bob);
        AssertAtHome();

        Invite(fightType);
        Answer(accepts: true);
        both.Click(LockOf(fightType), bob);
        Cut(bob, meanwhile: () => new Party(ada).Click($"{PageOf(fightType)} btnExit"));
        AssertAtHome();
    }

    [Fact]
    public void A_search_outlasts_a_short_cut_and_leaves_nothing_behind()
    {
        both.Click("btnHeroPvp");
        LoseAnswerTo("btnFreeStart", ada);
        AssertAtHome();

        both.Click("btnHeroPvp");
        both.Click("btnFreeStart");
        Cut(ada, meanwhile: StayAway);
        Assert.Equal((false, false), (IsInRoom(ada), ada.Shows("Panel_showvs")));

        both.Click("btnFreeStart");
        Cut(ada);
        Assert.True(IsInRoom(ada));
        both.Click("Panel_showvs btnBack");
        Assert.False(Cut(ada), "No match was broken off.");

        ada.TurnTo(LobbyType.Legend_Friend);
        both.Wait(1);
        Assert.Equal("Hill Gate I", ada.Text("WeaponHuntTitle"));
    }

    /// <summary>The server hears both in one round, whoever comes first.</summary>
    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void Two_who_decide_at_the_same_moment_are_both_free_afterwards(int fightType)
    {
        var (exit, cancel) = ($"{PageOf(fightType)} btnExit", $"{PageOf(fightType)} btnCancel");
        foreach (var (first, second) in new[] { (ada, bob), (bob, ada) })
        {
            Invite(fightType);
            both.Click("Panel_frame btnInvite", bob);
            both.Wait(10);
            Together((first, first == ada ? cancel : "_InvitePageBtnYes"), (second, second == ada ? cancel : "_InvitePageBtnYes"));
            AssertAtHome();

            Invite(fightType);
            Answer(accepts: true);
            Together((first, exit), (second, exit));
            AssertAtHome();

            Invite(fightType);
            Answer(accepts: true);
            Together((first, LockOf(fightType)), (second, exit));
            AssertAtHome();
        }
    }

    /// <summary>The page goes before it has done what was pressed, and comes back with the next room.</summary>
    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void What_is_pressed_as_a_room_ends_does_not_count_in_the_next(int fightType)
    {
        foreach (var button in new[] { $"{PageOf(fightType)} btnExit", LockOf(fightType) })
        {
            Invite(fightType);
            Answer(accepts: true);
            both.Until(game => game != ada || Party.Find(ada, button) is not null);
            both.Wait(1);
            var place = ada.In(() => GameRun.PlaceOf(ada.Host, Party.Find(ada, button)!));
            ada.Host.Input.PointerMoved(Engine.Input.LeftButton, place.X, place.Y);
            ada.Host.Input.PointerDown(Engine.Input.LeftButton, place.X, place.Y);
            both.Wait(0.1);
            bob.In(static () => new CallBackSimpleCommand1(Protocol.CSIMP_CMD_CANCEL_BATTLE, 0).Send());
            bob.HearServer();
            ada.Host.Input.PointerUp(Engine.Input.LeftButton, place.X, place.Y);
            AssertAtHome();

            Invite(fightType);
            Answer(accepts: true);
            both.Wait(3);
            Assert.Equal((true, false), (IsInRoom(ada), ada.In(static () => ManagerMatch.Instance.Self!.isLock)));
            both.Click($"{PageOf(fightType)} btnExit", bob);
            AssertAtHome();
        }
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void Invitations_that_cross_lead_both_into_one_room(int fightType)
    {
        foreach (var (first, second) in new[] { (ada, bob), (bob, ada) })
        {
            Together((first, WayToInvitation(fightType, first)), (second, WayToInvitation(fightType, second)));
            both.Until(game => CanPress(game, $"{PageOf(fightType)} {LockOf(fightType)}"));
            both.Click($"{PageOf(fightType)} btnExit", second);
            AssertAtHome();
        }
    }

    /// <summary>The room, its end and the answer to the invitation arrive in one frame.</summary>
    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void Whose_friend_goes_just_as_the_invitation_arrives_is_left_in_no_empty_room(int fightType)
    {
        var (host, guest) = (ada.In(static () => PlayerGlobal.Instance.playerID), bob.In(static () => PlayerGlobal.Instance.playerID));
        var button = WayToInvitation(fightType);
        both.Until(game => game != ada || Party.Find(ada, button) is not null);
        both.Wait(1);
        var place = ada.In(() => GameRun.PlaceOf(ada.Host, Party.Find(ada, button)!));
        ada.Host.Input.PointerMoved(Engine.Input.LeftButton, place.X, place.Y);
        ada.Host.Input.PointerDown(Engine.Input.LeftButton, place.X, place.Y);
        ada.Step();
        ada.Host.Input.PointerUp(Engine.Input.LeftButton, place.X, place.Y);
        for (var frame = 0; server.Call(realm => realm.People.Find(host)!.Room is null); frame++)
        {
            Assert.True(frame < 100, ada.Read());
            ada.Step();
            ada.Settle();
        }
        server.Call(realm => realm.Matches.TurnAway(realm.People.Find(guest)!, RoomNote.GuestLeft));
        AssertAtHome();
    }

    [Fact]
    public void A_friend_who_can_not_be_invited_leaves_nobody_in_an_empty_room()
    {
        bob.OnServer(static (_, player) => player.State.InviteBits = 0);
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        AssertAtHome();
    }

    private void SearchForDuel()
    {
        foreach (var game in new[] { ada, bob })
        {
            game.In(static () => ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1);
            both.Click("btnHeroPvp", game);
            both.Click("btRankStart", game);
        }
    }

    /// <summary>Both fight on one side, against the stage's own heroes.</summary>
    private void BeginLegend()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Click("btnBattleStart", ada);
        both.Click("btnBattleStart", bob);
        both.Begin();
    }

    private static int Score(GameRun game) => game.In(static () => PlayerGlobal.Instance.Rank_Score);

    private static bool IsInRoom(GameRun game) => game.OnServer(static (_, player) => player.Room is not null);

    private static string PageOf(int fightType) => fightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? "Panel_lobby_Legend" : "Panel_lobby_Match";

    private static string LockOf(int fightType) => fightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? "btnBattleStart" : "btnBattleReady";

    private void StayAway() => server.Pass(TimeSpan.FromSeconds(31));

    /// <summary>Returns when the player is back in, and says whether a box was shown.</summary>
    private bool Cut(GameRun game, Action? meanwhile = null) => Interrupt(game, cable =>
    {
        var id = game.In(static () => PlayerGlobal.Instance.playerID);
        cable.Cut();
        Assert.True(SpinWait.SpinUntil(() => !server.Call(realm => realm.People.Find(id)!.IsOnline), TimeSpan.FromMinutes(10)));
        meanwhile?.Invoke();
    });

    /// <summary>Both press within one frame.</summary>
    private void Together((GameRun Game, string Button) first, (GameRun Game, string Button) second)
    {
        both.Until(game => Party.Find(game, game == first.Game ? first.Button : second.Button) is not null);
        both.Wait(1);
        var presses = new[] { first, second }.Select(press => (press.Game, Place: press.Game.In(() => GameRun.PlaceOf(press.Game.Host, Party.Find(press.Game, press.Button)!)))).ToArray();
        foreach (var (game, place) in presses)
        {
            game.Host.Input.PointerMoved(Engine.Input.LeftButton, place.X, place.Y);
            game.Host.Input.PointerDown(Engine.Input.LeftButton, place.X, place.Y);
        }
        both.Wait(0.1);
        foreach (var (game, place) in presses)
            game.Host.Input.PointerUp(Engine.Input.LeftButton, place.X, place.Y);
        both.Wait(1);
    }

    private void LoseAnswerTo(string button, GameRun game)
    {
        both.Until(one => one != game || Party.Find(game, button) is not null);
        both.Wait(1);
        // Just after an echo, so that the answer that is lost is the button's.
        var sent = game.In(static () => NetManager.Instance.Traffic.Sent);
        Assert.True(game.WaitUntil(() => NetManager.Instance.Traffic.Sent != sent, 15));
        game.Step(2);
        Interrupt(game, cable =>
        {
            var place = game.In(() => GameRun.PlaceOf(game.Host, Party.Find(game, button)!));
            cable.LosesNextAnswer = true;
            game.Click(place);
        });
    }

    private bool Interrupt(GameRun game, Action<Cable> how)
    {
        var cable = game == ada ? adasCable : bobsCable;
        var links = cable.Connections;
        how(cable);
        both.Until(_ => cable.Connections > links && SceneGlobal.LoginState == eLoginState.Map_Ok);
        game.HearServer();
        both.Wait(0.5);
        var hasBox = game.Shows("Panel_Msgbox");
        CloseBoxes();
        return hasBox;
    }

    private void Invite(int fightType)
    {
        both.Click(WayToInvitation(fightType));
        CloseBoxes();
    }

    /// <summary>Up to the button that sends it.</summary>
    private string WayToInvitation(int fightType, GameRun? by = null)
    {
        by ??= ada;
        // The server takes only a few invitations a second.
        server.Pass(TimeSpan.FromSeconds(2));
        if (fightType == ManagerMatch.FIGHT_FRIEND_1V1)
        {
            by.Open("friend");
            return "Panel_friend btnFunction";
        }
        if (fightType == ManagerMatch.FIGHT_RANK_2V2)
        {
            both.Click("btnHeroPvp", by);
            both.Click("btnFriendPvp", by);
        }
        else
        {
            both.Click("btnMenuStage", by);
            both.Click("btnWeaponHuntSelect", by);
            both.Wait(1);
            by.Click(by.Pixels(250, 390));
            both.Click("btnSelectFriendWeaponHunt", by);
        }
        return "InviteFriendsv svi00";
    }

    private void Answer(bool accepts)
    {
        both.Click("Panel_frame btnInvite", bob);
        both.Click(accepts ? "_InvitePageBtnYes" : "_InvitePageBtnNo", bob);
    }

    private void CloseBoxes()
    {
        both.Wait(1);
        foreach (var game in new[] { ada, bob })
        {
            for (var tries = 0; game.Shows("Panel_Msgbox"); tries++)
            {
                Assert.True(tries < 5, game.Read());
                game.Click(game.Shows(Party.Ok) ? Party.Ok : "_conformPageClose");
                both.Wait(0.5);
            }
        }
    }

    private void AssertAtHome()
    {
        CloseBoxes();
        both.UntilPage(LobbyType.Home);
        both.Until(static game => game.Shows("btnHeroPvp") && !LobbyHeroScroller.isLockHero && !ManagerMatch.Instance.isMapStateBattle && PanelFrame.bannerTopActive);
        Assert.False(IsInRoom(ada) || IsInRoom(bob));
    }
}
