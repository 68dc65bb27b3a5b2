using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Tests.Players;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

// What each of the two sees and hears of an invitation, and of the room that it opens.
public sealed partial class TwoPlayerTests
{
    private const string Sign = "Panel_frame btnInvite";
    private const string Said = "_conformPageTitle";

    [Theory]
    [InlineData("friend")]
    [InlineData("itempack")]
    [InlineData("Panel_chat")]
    [InlineData(PanelPvpReward.PanelName)]
    [InlineData(ShowWeaponPram.PanelName)]
    public void An_invitation_is_seen_on_every_screen_and_leads_from_there_into_the_room(string screen)
    {
        object? value = screen switch
        {
            "itempack" => new List<List<GashaBuyData>> { new() { new GashaBuyData(40, GameDef.REWARD_TYPE_RUNE, 1) } },
            "Panel_chat" => new ShowChatParam { p = bob.In(static () => ManagerFriend.Instance.FriendList[0]) },
            ShowWeaponPram.PanelName => new ShowWeaponPram { ItemId = 105 },
            _ => null,
        };
        if (screen.StartsWith("Panel", StringComparison.Ordinal))
            bob.In(() => SceneLobby.Current!.ShowPanel(screen, value));
        else
            bob.Open(screen, value);
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        both.Wait(2);
        Assert.True(CanPress(bob, Sign), bob.Read());
        Answer(accepts: true);
        both.Wait(3);
        Assert.Equal((true, true), (CanPress(ada, "btnBattleReady"), CanPress(bob, "btnBattleReady")));
    }

    [Fact]
    public void Only_who_has_invited_hears_that_nobody_has_answered()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        both.Wait(2);
        server.Pass(TimeSpan.FromSeconds(57));
        both.Wait(3);
        Assert.Equal("Nobody has answered your invitation.", ada.Text(Said));
        Assert.Equal((false, false), (bob.Shows("Panel_Msgbox"), IsShown(bob, Sign)));
        AssertAtHome();
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void The_box_that_asks_to_wait_goes_when_the_friend_comes(int fightType)
    {
        Invite(fightType);
        both.Click($"{PageOf(fightType)} btnCancel");
        Assert.Equal("Your invitation is out. Please wait.", ada.Text(Said));
        Answer(accepts: true);
        both.Wait(3);
        Assert.True(CanPress(ada, $"{PageOf(fightType)} {LockOf(fightType)}"), ada.Read());
    }

    [Fact]
    public void A_withdrawn_invitation_takes_its_sign_along()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        both.Wait(11);
        both.Click("Panel_lobby_Match btnCancel");
        both.Wait(1);
        Assert.False(IsShown(bob, Sign));
        both.Click("btnHeroPvp", bob);
        both.Wait(1);
        Assert.False(bob.Shows("Panel_Msgbox"), bob.Read());
    }

    /// <summary>The page with the question stays open, and must not answer the next one.</summary>
    [Fact]
    public void Who_accepts_what_was_withdrawn_meanwhile_hears_it()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        both.Click(Sign, bob);
        both.Wait(11);
        both.Click("Panel_lobby_Match btnCancel");
        bob.In(static () =>
        {
            var other = new SingleInvite { FightType = ManagerMatch.FIGHT_RANK_1V1, PlayerID = 999, PlayerName = "Cy", HeroID = 2 };
            other.timer.Start(60);
            ManagerMatch.Instance.AddInvite(other);
        });
        both.Wait(2);
        both.Click("_InvitePageBtnYes", bob);
        both.Wait(1);
        Assert.Equal("This invitation no longer stands.", bob.Text(Said));
        Assert.Equal((LobbyType.Home, "Cy"), bob.In(static () => (LobbyShowType, ManagerMatch.Instance.CurInvite?.PlayerName)));
    }

    /// <summary>Bob's machine is so slow that one frame brings the room and its end.</summary>
    [Fact]
    public void Who_accepts_as_the_other_leaves_is_at_home()
    {
        Invite(ManagerMatch.FIGHT_RANK_2V2);
        both.Click(Sign, bob);
        both.Wait(1);
        var yes = bob.PlaceOf("_InvitePageBtnYes");
        bob.Host.Input.PointerMoved(Input.LeftButton, yes.X, yes.Y);
        bob.Host.Input.PointerDown(Input.LeftButton, yes.X, yes.Y);
        bob.Step();
        bob.Host.Input.PointerUp(Input.LeftButton, yes.X, yes.Y);
        for (var frames = 0; server.Call(static realm => realm.People.FindByName("Bob")!.Room is null); frames++)
        {
            Assert.True(frames < 100, bob.Read());
            bob.Step();
            bob.Settle();
        }
        ada.In(static () => new CallBackSimpleCommand1(Protocol.CSIMP_CMD_CANCEL_BATTLE, 0).Send());
        ada.HearServer();
        bob.Settle();
        AssertAtHome();
    }

    [Fact]
    public void An_invitation_that_is_accepted_while_the_link_is_cut_is_answered_once()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        both.Click(Sign, bob);
        both.Wait(1);
        Cut(bob, meanwhile: () => bob.Click("_InvitePageBtnYes"));
        both.Until(static _ => ManagerMatch.Instance.MapState == ManagerMatch.MAP_STATE_CHAR);
        both.Wait(0.5);
        Assert.False(bob.In(static () => ManagerMatch.Instance.IsGetInvite() || ManagerMatch.Instance.CurInvite is not null));
    }

    [Fact]
    public void Nobody_waits_for_a_guest_who_has_closed_the_game()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        both.Wait(2);
        bob.Close();
        var alone = new Party(ada);
        alone.Until(static game => game.Shows(Party.Ok), seconds: 5);
        Assert.Equal("Your friend has left the game.", ada.Text(Said));
        alone.Click(Party.Ok);
        alone.UntilPage(LobbyType.Home);
    }

    [Fact]
    public void An_invitation_ends_with_its_server()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        both.Wait(2);
        server.Restart();
        both.Until(_ => server.Call(static realm => realm.Online.Count()) == 2 && SceneGlobal.LoginState == eLoginState.Map_Ok, 120);
        both.Wait(3);
        Assert.Equal("The connection was lost before the battle could begin.", ada.Text(Said));
        Assert.False(IsShown(bob, Sign));
        AssertAtHome();
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void An_invitation_says_from_whom_it_is_and_a_room_for_whom_it_waits(int fightType)
    {
        Invite(fightType);
        both.Until(game => game == ada ? game.Text("lbAwaited") == "Waiting for Bob…" : game.Shows("btnInvite") && game.Text("lbInviter") == "Ada invites you: ");
        Answer(accepts: true);
        both.Until(static game => game.Text("lbAwaited").Length == 0);
        both.Click(LockOf(fightType), bob);
        both.Until(game => game.Text("lbAwaited") == (game == bob ? "Waiting for Ada…" : "Bob is ready"));
    }

    [Fact]
    public void Who_is_ready_for_a_legend_sees_the_hero_that_will_fight()
    {
        const int corin = 2, pim = 3;
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Click("btnBattleStart", ada);
        both.Click("Panel_lobby_Legend btnHero", ada);
        both.Click(() => ada.Find("Panel_hero").GetAllBelow<HeroHandler>().First(static cell => cell.GetHeroID() == pim), ada);
        both.UntilShown("Panel_lobby_Legend");
        bob.In(static () => LobbyHeroScroller.SlideTo(pim, 0, false));
        both.Wait(2);
        Assert.Equal(corin, ada.In(static () => LobbyHeroScroller.GetCurHeroID()));
        both.Click("btnBattleStart", bob);
        both.Begin();
        var names = new[] { ada, bob }.Select(static game => game.In(static () => string.Join(", ", ManagerMatch.Instance.PlayerList.Take(2).Select(static player => $"{player.PlayerName} {player.HeroID[0]}"))));
        Assert.Equal([$"Ada {corin}, Bob {pim}", $"Ada {corin}, Bob {pim}"], names);
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FRIEND_1V1)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void Who_is_left_in_a_room_hears_why_it_ends(int fightType)
    {
        Invite(fightType);
        Answer(accepts: true);
        both.Click($"{PageOf(fightType)} btnExit", bob);
        both.Wait(1);
        Assert.Equal("The other player has left the room.", ada.Text(Said));
        Assert.False(bob.Shows("Panel_Msgbox"));
        AssertAtHome();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_closes_the_game_or_signs_out_keeps_nobody_waiting_in_a_room(bool signsOut)
    {
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Wait(3);
        if (signsOut)
        {
            bob.Open("config");
            bob.Click("btnLogout");
            bob.Wait(2);
        }
        else
        {
            bob.Close();
        }
        new Party(ada).Until(static game => game.Shows(Said) && game.Text(Said) == "The other player has left the room.", seconds: 4);
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, LobbyType.Home)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, LobbyType.AdventureList)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, LobbyType.None)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON, LobbyType.Home)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON, LobbyType.AdventureList)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON, LobbyType.None)]
    public void Team_mates_see_each_others_heroes_from_the_start_and_who_is_ready(int fightType, LobbyType from)
    {
        if (from == LobbyType.None)
            bob.Open("friend");
        else
            bob.TurnTo(from);
        Invite(fightType);
        Answer(accepts: true);
        both.Wait(4);
        Assert.Equal((HeroOf(bob), HeroOf(ada)), (HeroBeside(ada), HeroBeside(bob)));
        var name = ada.In(() => Party.Find(ada, $"{PageOf(fightType)} {(fightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? "lbPlayerName" : "lbPartner")}")!.Get<Label>()!);
        Assert.Equal(Color.White, name.Color);
        both.Click(LockOf(fightType), bob);
        Assert.NotEqual(Color.White, name.Color);
    }

    [Fact]
    public void A_short_cut_disturbs_nobody_who_chooses_weapons_in_a_room()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Click("btnHero", ada);
        both.Until(game => game != ada || SceneLobby.Current!.SubSceneName != LobbyWays.Home);
        Cut(ada);
        both.Wait(2);
        Assert.NotEqual(LobbyWays.Home, ada.In(static () => SceneLobby.Current!.SubSceneName));
        Assert.True(IsInRoom(ada) && IsInRoom(bob));
    }

    [Fact]
    public void A_hero_that_is_bought_in_the_room_is_seen_by_the_team_mate()
    {
        const int wren = 4;
        bob.OnServer(static (realm, player) =>
        {
            player.State.Heroes.Remove(wren);
            player.State.Money = 20000;
            player.SendHeroes(wren);
        });
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Wait(3);
        bob.In(static () => LobbyHeroScroller.SlideTo(wren, 0, false));
        both.Wait(3);
        Assert.Equal(3, HeroBeside(ada));
        // At its left end, where the way to the heroes is near.
        both.Wait(1);
        bob.Click(bob.PlaceOf("btnBuyHeroGold") - new Vector2(100, 0));
        both.Wait(3);
        Assert.True(HeroBeside(ada) == wren, bob.Read());
    }

    /// <summary>Whoever keeps asking has a busy link, and a tap finds it so.</summary>
    [Fact]
    public void A_partner_without_a_hero_keeps_no_link_busy()
    {
        const int wren = 4;
        bob.OnServer(static (_, player) =>
        {
            player.State.Heroes.Remove(wren);
            player.SendHeroes(wren);
        });
        bob.In(static () => LobbyHeroScroller.SlideTo(wren, 0, false));
        both.Wait(2);
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Wait(3);
        var sent = ada.In(static () => NetManager.Instance.Traffic.Sent);
        both.Wait(10);
        Assert.Equal(0, HeroBeside(ada));
        Assert.InRange(ada.In(static () => NetManager.Instance.Traffic.Sent) - sent, 0, 5);
        both.Click("btnBattleStart", ada);
        Assert.True(ada.In(static () => ManagerMatch.Instance.Self!.isLock));
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void Of_two_who_take_a_hero_at_the_same_moment_one_hears_that_it_is_taken(int fightType)
    {
        Invite(fightType);
        Answer(accepts: true);
        bob.In(static () => LobbyHeroScroller.SlideTo(2, 0, false));
        both.Wait(2);
        Together((ada, LockOf(fightType)), (bob, LockOf(fightType)));
        // Two links: either press may arrive first.
        var told = Assert.Single<GameRun>([ada, bob], static game => game.Shows(Said));
        Assert.StartsWith("Your team-mate has taken this hero.", told.Text(Said), StringComparison.Ordinal);
    }

    [Fact]
    public void Who_has_ended_the_turn_sees_who_still_thinks_and_waits_also_for_a_cut_link()
    {
        BeginLegend();
        both.Wait(1);
        ada.Click("UIBtnTurn");
        both.Until(game => game == bob || Array.Exists(PanelManager.Instance.GetPanel<PanelBattle>("Panel_battle_main")!.ChatList, static bubble =>
                bubble.lbMsgBubbleText.Text == "..." && bubble.charObj?.GetBattlePlayer()?.playerName == "Bob"));

        // Who still thinks doesn't lose the turn with the link, but isn't waited for to its end.
        Cut(bob, meanwhile: () => server.Pass(TimeSpan.FromSeconds(12)));
        both.Wait(2);
        Assert.All([ada, bob], static game => Assert.True(game.In(static () => BattleGlobal.Instance.IsMyTurn)));
        Cut(bob, meanwhile: () =>
        {
            server.Pass(TimeSpan.FromSeconds(31));
            new Party(ada).Until(static _ => !BattleGlobal.Instance.IsMyTurn, seconds: 10);
        });
    }

    /// <summary>The way to the heroes stays open, also for who has chosen already.</summary>
    [Fact]
    public void Who_is_ready_and_looks_at_other_heroes_fights_with_the_chosen_one()
    {
        Invite(ManagerMatch.FIGHT_FRIEND_WEAPON);
        Answer(accepts: true);
        both.Click("btnBattleStart", bob);
        both.Click("Panel_lobby_Legend btnHero", bob);
        both.Wait(2);
        bob.In(static () => ClientPrefs.LastUseHeroID = 5);
        both.Click("btnBack", bob);
        both.Wait(3);
        Assert.Equal((3, true), bob.In(static () => (LobbyHeroScroller.GetCurHeroID(), LobbyHeroScroller.isLockHero)));
        both.Click("btnBattleStart", ada);
        both.Begin();
        Assert.Equal([2, 3], bob.In(static () => ManagerMatch.Instance.GetPlayers().Select(static player => player.HeroID[0])));
        Assert.Equal(3, bob.In(static () => ClientPrefs.LastUseHeroID));
    }

    [Fact]
    public void Who_wants_to_watch_a_friend_whose_match_has_just_ended_hears_it()
    {
        ada.Open("friend");
        ada.In(static () =>
        {
            var friend = ManagerFriend.Instance.FriendList[0];
            (friend.dwPlayerState, friend.nMapID) = (GameDef.PLAYER_STATE_PVP, GameDef.STAGE_LOBBY_MAP + 1);
            ManagerFriend.Instance.FriendListDirty = true;
            PanelManager.Instance.MarkPanelDirty("Panel_friend");
        });
        both.Click("Panel_friend btnFunction");
        Assert.Equal("There is no match to watch any more.", ada.Text(Said));
    }

    /// <summary>The second cut lasts until the match is over: the watcher comes back to its end.</summary>
    [Fact]
    public void A_watcher_whose_link_is_cut_sees_the_whole_match()
    {
        using var evesCable = new Cable(server.Game.EndPoint);
        using var eve = new GameRun(server, evesCable.Port);
        var all = new Party(ada, bob, eve);
        Invite(ManagerMatch.FIGHT_FRIEND_1V1);
        Answer(accepts: true);
        both.Click("btnBattleReady", ada);
        both.Click("btnBattleReady", bob);
        both.Begin();
        var id = ada.In(static () => PlayerGlobal.Instance.playerID);
        eve.In(() =>
        {
            (ManagerMatch.Instance.ViewID, ManagerMatch.Instance.FightType) = ((int)id, ManagerMatch.FIGHT_VIEW);
            new CallBackSimpleCommand1(Protocol.CSIMP_CMD_VIEW_BATTLE, (int)id).Send();
        });
        all.Until(static _ => SceneBattle.Instance is { isGamePlaying: true });
        evesCable.Cut();
        for (var halfTurn = 1; halfTurn <= 3; halfTurn++)
        {
            var acting = ada.In(static () => BattleGlobal.Instance.IsMyTurn) ? ada : bob;
            all.Click("UIBtnTurn", acting);
            all.Until(game => game != acting || !BattleGlobal.Instance.IsMyTurn);
            both.Until(static _ => SceneBattle.Instance.isPlayerControl);
        }
        all.Until(static _ => BattleGlobal.Instance.CurSubTurnNumber == 4);
        evesCable.IsDown = true;
        evesCable.Cut();
        both.Click("UIBtnTurn", ada.In(static () => BattleGlobal.Instance.IsMyTurn) ? ada : bob);
        both.Until(static _ => BattleGlobal.Instance.CurSubTurnNumber == 5 && SceneBattle.Instance.isPlayerControl);
        bob.In(static () => SceneBattle.Instance.SendSurrender(0));
        both.Finish();
        evesCable.IsDown = false;
        all.Until(game => game != eve || game.Shows(Party.Yes), 120);
        Assert.Equal(5, eve.In(static () => BattleGlobal.Instance.CurSubTurnNumber));
    }

    [Fact]
    public void Whose_way_home_was_lost_with_a_link_can_be_invited_after_it()
    {
        ada.OnServer(static (_, player) => player.Activity = GameDef.PLAYER_STATE_PVP);
        Cut(ada);
        Assert.Equal(GameDef.PLAYER_STATE_LOBBY, ada.OnServer(static (_, player) => player.Activity));
    }

    private static int HeroBeside(GameRun game) => game.In(static () => ManagerMatch.Instance.GetMatchPartners().First().HeroID[0]);

    private static int HeroOf(GameRun game) => game.In(static () => LobbyHeroScroller.GetCurHeroID());

    private static bool IsShown(GameRun game, string thing) => game.In(() => Party.Find(game, thing) is not null);

    private static bool CanPress(GameRun game, string thing) => game.In(() =>
        Party.Find(game, thing) is { } found && game.Host.Input.HitTest(GameRun.PlaceOf(game.Host, found)) == found);
}
