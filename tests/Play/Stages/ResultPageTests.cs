/*
 * Drives whole game clients against a test server and checks what players see and own once a
 * battle ends or breaks off. GameRun holds a client and gives access to its state through In and
 * to the server's through OnServer, while Party clicks and waits on behalf of one or more clients.
 * The usual path is to enter a stage or match, begin it, decide the winner, and then read the
 * result page, the message box or the stored player. Some tests cut the link, restart the server
 * or damage a replay on the way.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Replays;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>What follows a battle, while the server still has something to say.</summary>
public sealed class ResultPageTests
{
    private const int FirstStage = 4011;

    // How the server's notes begin.
    private const string forgiven = "The connection was lost, and with it your battle";
    private const string lost = "The connection was lost more than three times today.";
    private const string serverEnded = "The server was started anew, so your match is over.";

    /// <summary>
    /// Looked up anew at each use, and read only inside In. The lookup is taken to succeed, so the
    /// page must have been opened before.
    /// </summary>
    private static PanelBattleSub Page => PanelManager.Instance.GetPanel<PanelBattleSub>("Panel_battle_sub")!;

    [Theory]
    [InlineData(ManagerMatch.FIGHT_HERO_ADVENTURE, "cut")]
    [InlineData(ManagerMatch.FIGHT_HERO_ADVENTURE, "cut as it ends")]
    [InlineData(ManagerMatch.FIGHT_HERO_ADVENTURE, "restart")]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, "cut")]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, "cut as it ends")]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, "restart")]
    public void What_was_won_against_the_computer_is_paid_and_shown_whatever_the_link_does(int fightType, string trouble)
    {
        using var game = new GameRun(server: static options => options with { SearchTime = (1, 1) });
        if (fightType == ManagerMatch.FIGHT_RANK_1V1)
            game.EnterMatch(fightType, hero: 2);
        else
            game.EnterStage(FirstStage, fightType, hero: 1);
        new Party(game).Begin();
        // Taken after the battle has begun, so a price paid on entering can't pass for the reward
        // that is checked at the end.
        var money = game.OnServer(static (_, player) => player.State.Money);
        Party.Decide(game, game.In(static () => BattleGlobal.Instance.MyPlayerTeamID));
        Assert.True(game.WaitUntil(static () => SceneBattle.Instance.isGameResult));
        // In the third kind of trouble the page isn't waited for, so the link breaks between the
        // result and its display. Otherwise the page already stands when the trouble comes.
        if (trouble != "cut as it ends")
        {
            new Party(game).UntilShown("Panel_battle_sub");
            game.Wait(4);
        }
        if (trouble == "restart")
        {
            game.RestartServer();
        }
        else
        {
            game.CutLink();
            // The state has to leave Map_Ok first. Without this wait the next one could be met by
            // the old connection, before the cut was even noticed.
            Assert.True(game.WaitUntil(static () => SceneGlobal.LoginState != eLoginState.Map_Ok));
            Assert.True(game.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Map_Ok, 60));
            game.HearServer();
        }
        game.Wait(6);
        // The client must still be in the battle scene with no message box over it, and the cards
        // and the changed money must be there despite the break.
        Assert.Equal(("battle", false), (game.In(static () => SceneController.Instance.CurScene!.SceneName), game.Shows("Panel_Msgbox")));
        Assert.NotEqual(0, game.In(static () => Page.rewardItems.Count(static card => card.Object.Active)));
        Assert.NotEqual(money, game.OnServer(static (_, player) => player.State.Money));
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_HERO_ADVENTURE, 0, forgiven)]
    [InlineData(ManagerMatch.FIGHT_HERO_ADVENTURE, 3, lost)]
    [InlineData(ManagerMatch.FIGHT_HERO_ADVENTURE, 3, serverEnded)]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, 0, forgiven)]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, 3, lost)]
    public void Who_is_cut_off_in_a_battle_against_the_computer_reads_whether_that_costs_anything(int fightType, int cutsBefore, string note)
    {
        using var game = new GameRun(server: static options => options with { SearchTime = (1, 1) });
        // Set before the match is entered, so that this cut is the first or the fourth of the day.
        // The case of the restarted server also starts from 3 and must still show the server's own
        // note instead of the one about lost connections.
        game.OnServer((_, player) => player.State.Today.CutMatches = cutsBefore);
        if (fightType == ManagerMatch.FIGHT_RANK_1V1)
            game.EnterMatch(fightType, hero: 2);
        else
            game.EnterStage(FirstStage, fightType, hero: 1);
        var party = new Party(game);
        party.Begin();
        // The expected note also chooses the trouble: serverEnded means a restart, both others a
        // cut link.
        if (note == serverEnded)
            game.RestartServer();
        else
            game.CutLink();
        // Two boxes follow one another. The first is clicked away, the note is read from the
        // second, and after that is closed no third may appear.
        party.Click(Party.Ok);
        party.UntilShown(Party.Ok);
        Assert.StartsWith(note, game.Text("_conformPageTitle"), StringComparison.Ordinal);
        party.Click(Party.Ok);
        party.Wait(1);
        Assert.False(game.Shows("Panel_Msgbox"), game.Read());
    }

    /// <summary>
    /// Winner 1 is the player's side, 2 the foe's, and 0 neither, which reads like a defeat. An
    /// empty line is an expected result too: the label is waited for in that case as well.
    /// </summary>
    [Theory]
    [InlineData(FirstStage, ManagerMatch.FIGHT_HERO_ADVENTURE, 1, "")]
    [InlineData(FirstStage, ManagerMatch.FIGHT_HERO_ADVENTURE, 2, "Experience +20. Only a win brings more.")]
    [InlineData(FirstStage, ManagerMatch.FIGHT_HERO_ADVENTURE, 0, "Experience +20. Only a win brings more.")]
    [InlineData(16011, ManagerMatch.FIGHT_HERO_CHALLENGE, 1, "")]
    [InlineData(16031, ManagerMatch.FIGHT_HERO_CHALLENGE, 1, "This task pays once, and you have its prize.")]
    public void A_result_without_a_card_says_what_there_was_or_why_there_is_nothing(int stage, int fightType, int winner, string line)
    {
        // Stage 16031 starts with its first star already won, so another win there has no prize
        // left. Stage 16011 isn't seeded and gives no such line.
        using var game = GameRun.Seeded(static (_, player) => player.State.Stages[16031] = new StageProgress { IsOpen = true, Stars = [true, false, false] });
        game.EnterStage(stage, fightType, hero: 1);
        var party = new Party(game);
        party.Begin();
        Party.Decide(game, winner);
        party.UntilShown("lbExpOnly");
        Assert.Equal(line, game.Text("lbExpOnly"));
    }

    /// <summary>The server inside a game ends with it, when its player closes it. Any other one ends for reasons of its own.</summary>
    [Theory]
    [InlineData(true, 975)]
    [InlineData(false, 1000)]
    public void A_match_that_ends_with_the_server_is_lost_only_where_the_player_has_ended_that(bool isGuest, int score)
    {
        using var game = new GameRun(server: options => options with
        {
            SearchTime = (1, 1),
            IsGuest = isGuest,
            PrepareNewcomer = static (realm, player) =>
            {
                // The score is written after Seasoned has run, so 1000 stands whatever that sets.
                // The match is a ranked one against one, yet its points are kept in TwoOnTwo: a
                // guest loses 25 of them, anyone else none.
                Seeds.Seasoned(realm, player);
                player.State.TwoOnTwo.Score = 1000;
            },
        });
        game.EnterMatch(ManagerMatch.FIGHT_RANK_1V1, hero: 2);
        new Party(game).Begin();
        game.RestartServer();
        Assert.Equal(score, game.OnServer(static (_, player) => player.State.TwoOnTwo.Score));
    }

    /// <summary>
    /// Both halves matter: the lobby must open on its match page, and the kind of fight selected
    /// there must be the one just played.
    /// </summary>
    [Theory]
    [InlineData(ManagerMatch.FIGHT_FREE_1V1)]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1)]
    public void Whoever_comes_from_a_match_finds_one_of_the_same_kind_under_the_button(int fightType)
    {
        using var game = new GameRun(server: static options => options with { SearchTime = (1, 1) });
        game.EnterMatch(fightType, hero: 2);
        new Party(game).Fight();
        game.WaitForLobby();
        Assert.Equal((SubSceneHome.LobbyType.Match, fightType), game.In(static () => (SubSceneHome.LobbyShowType, ManagerMatch.Instance.FightType)));
    }

    [Fact]
    public void A_new_rank_stays_when_everything_is_redrawn()
    {
        // Both clients share this server. It is declared first and therefore disposed last, after
        // the clients that depend on it.
        using var server = new TestServer();
        using var ada = new GameRun(server);
        using var bob = new GameRun(server);
        var party = new Party(ada, bob);
        ada.EnterMatch(ManagerMatch.FIGHT_RANK_1V1, 2);
        bob.EnterMatch(ManagerMatch.FIGHT_RANK_1V1, 3);
        party.Begin();
        // One team number is used for both clients. Asking each for its own team would let both
        // sides win.
        var winner = ada.In(static () => BattleGlobal.Instance.MyPlayerTeamID);
        Party.Decide(ada, winner);
        Party.Decide(bob, winner);
        party.UntilShown("RankPage");
        party.Wait(8);
        var before = Symbols();
        // If no symbol were shown at all, the comparison after the redraw would hold without
        // proving anything.
        Assert.NotEqual((0, 0), before);

        // The server pushes the player's features again, which sets off the redraw while the rank
        // page is open.
        ada.OnServer(static (_, player) => player.Send(PlayerPushes.Features(player.State)));
        party.Wait(2);
        Assert.Equal(before, Symbols());

        (int, int) Symbols() => ada.In(static () =>
            (Page.symbol_default.Count(static symbol => symbol.ActiveInHierarchy), Page.symbol_old.Count(static symbol => symbol.ActiveInHierarchy)));
    }

    /// <summary>
    /// The replay is started from the player's page, so a failed start could leave that page behind
    /// as the place to return to. The battle won afterwards must lead to the home page instead.
    /// </summary>
    [Fact]
    public void After_a_damaged_replay_the_next_battle_leads_back_to_its_own_page()
    {
        using var game = new GameRun();
        var party = new Party(game);
        Win(game);
        party.Finish();
        game.WaitForLobby();
        game.Open("playerinfo");
        party.Click("btn05");
        var name = game.In(static () => ManagerReplay.Instance.PersonalReplay[0].ReplayID);
        // Half the bytes are dropped on the server after the id is known and before the replay is
        // clicked, so the list still offers it: 1001 bytes become 500.
        game.OnServer((realm, _) =>
        {
            var replay = realm.Desk<ReplayDesk>().Find(name)!;
            replay.Bytes = replay.Bytes[..(replay.Bytes.Length / 2)];
        });
        party.Click("btnReplay");
        game.PassServerTime(TimeSpan.FromSeconds(1));
        party.Click(Party.Ok);
        game.WaitForLobby();

        Win(game);
        party.Finish();
        game.Wait(1);
        Assert.Equal(LobbyWays.Home, game.In(static () => SceneLobby.Current!.SubSceneName));
    }

    /// <summary>
    /// Stops with the result page open; the caller has to finish it before going on. The winner is
    /// asked from the client, so it is the player's team whatever its number.
    /// </summary>
    private static void Win(GameRun game)
    {
        game.EnterStage(FirstStage, ManagerMatch.FIGHT_HERO_ADVENTURE, hero: 1);
        var party = new Party(game);
        party.Begin();
        Party.Decide(game, game.In(static () => BattleGlobal.Instance.MyPlayerTeamID));
        party.UntilShown("Panel_battle_sub");
    }
}
