using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;
using Runemarch.Server.Social;
using Xunit;

namespace Runemarch.Tests.Play.Social;

/// <summary>One plays, and a friend looks on or stays at home.</summary>
public sealed class WatchingTests : IDisposable
{
    private const string TurnBlock = "EndTurnText";

    private readonly TestServer server = new(static options => options with { SearchTime = (600, 600) });
    private readonly GameRun ada;
    private GameRun bob;
    private Party both;

    public WatchingTests()
    {
        (ada, bob) = (new GameRun(server), new GameRun(server));
        both = new Party(ada, bob);
        ada.OnServer(static (realm, player) => FriendDesk.Befriend(player, realm.People.FindByName("Bob")!));
        both.Wait(1);
    }

    public void Dispose()
    {
        ada.Dispose();
        bob.Dispose();
        server.Dispose();
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_FREE_2V2)]
    [InlineData(ManagerMatch.FIGHT_FRIEND_WEAPON)]
    public void The_computers_players_have_the_same_names_for_a_player_and_a_watcher(int fightType)
    {
        if (fightType == ManagerMatch.FIGHT_FRIEND_WEAPON)
            BeginLegend();
        else
            Search(fightType, ada);
        new Party(ada).Begin();
        Watch();
        Assert.Equal(Names(ada), Names(bob));
    }

    [Fact]
    public void A_watcher_reads_whose_turn_it_is_as_the_player_does()
    {
        Search(ManagerMatch.FIGHT_FREE_1V1, ada);
        new Party(ada).Begin();
        Watch();
        for (var turn = 1; turn <= 3; turn++)
        {
            both.Until(static _ => BattleGlobal.Instance.IsMyTurn && SceneBattle.Instance.isPlayerAction);
            both.Wait(3);
            Assert.Equal(("End turn", "End turn"), (ada.Text(TurnBlock), bob.Text(TurnBlock)));
            both.Click("UIBtnTurn");
            both.Until(static _ => !BattleGlobal.Instance.IsMyTurn);
            both.Wait(3);
            Assert.Equal(("Others' turn", "Others' turn"), (ada.Text(TurnBlock), bob.Text(TurnBlock)));
        }
    }

    [Fact]
    public void Who_left_a_team_may_watch_it_without_leading_its_heroes_or_winning_with_it()
    {
        Search(ManagerMatch.FIGHT_FREE_2V2, ada, bob);
        both.Begin();
        bob = bob.Reopen();
        both = new Party(ada, bob);
        both.Click(Party.Ok, bob);
        both.Until(game => game != ada || game.Text("_conformPageTitle").StartsWith("Your team-mate has left. You lead both", StringComparison.Ordinal));
        both.Click(Party.Ok);

        Watch();
        var farewell = ada.In(static () => BattleGlobal.Instance.PlayerList.Count(static player => player.isLose()));
        both.Until(game => BattleGlobal.Instance.PlayerList.Count(static player => player.isLose()) == farewell);
        both.Wait(1);
        Assert.False(bob.Shows("Panel_Msgbox"), bob.Read());

        var team = ada.In(static () => BattleGlobal.Instance.MyPlayerTeamID);
        Party.Decide(ada, team);
        Party.Decide(bob, team);
        both.Until(game => game == ada || game.Shows("_yesnoPageTitle"));
        Assert.Equal("Won by Ada.\nWatch it again?", bob.Text("_yesnoPageTitle"));
    }

    [Fact]
    public void Friends_who_wrote_during_a_battle_are_announced_after_it()
    {
        ada.EnterSkirmish();
        new Party(ada).Begin();
        WriteToAda("Are you there?", "Hello?");
        Assert.False(ada.Shows("_chatNoti"));

        new Party(ada).Fight();
        Assert.True(ada.WaitUntil(() => ada.CanPress("_chatNoti/background")), ada.Read());
        Assert.Equal(("Bob", "Hello?"), (ada.Text("_chatNoti/lbName"), ada.Text("_chatNoti/lbContent")));
        ada.Wait(5);
        Assert.False(ada.Shows("_chatNoti"));
    }

    [Theory]
    [InlineData(Party.Ok)]
    [InlineData("Panel_friend_Add/btnBack")]
    public void What_a_friend_writes_behind_a_window_is_announced_once_more_when_that_is_closed(string way)
    {
        if (way == Party.Ok)
            ada.In(static () => SceneGlobal.RequestMsgbox_Confirm("A new day!"));
        else
            ada.In(PanelFriendAdd.Show);
        ada.Wait(1);
        WriteToAda("Good morning!");
        ada.Wait(6);
        Assert.False(ada.Shows("_chatNoti"));
        ada.Click(way);
        Assert.True(ada.WaitUntil(() => ada.CanPress("_chatNoti/background"), 3), ada.Read());
        Assert.Equal("Good morning!", ada.Text("_chatNoti/lbContent"));
        ada.Wait(4.5);
        Assert.False(ada.WaitUntil(() => ada.Shows("_chatNoti"), 3));
    }

    [Fact]
    public void A_watcher_reads_at_the_end_who_has_won()
    {
        Search(ManagerMatch.FIGHT_FREE_1V1, ada);
        new Party(ada).Begin();
        Watch();
        var winner = ada.In(static () => ManagerMatch.Instance.PlayerList.Single(static player => player.PlayerID == 0));
        Party.Decide(ada, winner.TeamID);
        Party.Decide(bob, winner.TeamID);
        both.Until(game => game == ada || game.Shows("_yesnoPageTitle"));
        Assert.Equal($"Won by {winner.PlayerName}.\nWatch it again?", bob.Text("_yesnoPageTitle"));
    }

    [Fact]
    public void Who_watches_a_match_that_breaks_off_reads_so()
    {
        Search(ManagerMatch.FIGHT_FREE_1V1, ada);
        new Party(ada).Begin();
        Watch();
        ada.CutLink();
        both.Until(game => game == ada || game.Shows("_yesnoPageTitle"));
        Assert.Equal("The match ended before anybody had won.\nWatch it again?", bob.Text("_yesnoPageTitle"));
    }

    /// <summary>Her row in the other's list.</summary>
    private FriendHandler Ada => bob.Find("svFriends").GetAllBelow<FriendHandler>().Single(static row => row.lbName!.Text == "Ada");

    private static string Names(GameRun game) => game.In(static () => string.Join(", ", ManagerMatch.Instance.PlayerList.Select(static player => player.PlayerName)));

    private void Search(int fightType, params GameRun[] games)
    {
        foreach (var game in games)
            game.EnterMatch(fightType, game == ada ? 2 : 3);
        both.Until(game => !games.Contains(game) || game.Shows("Panel_showvs"));
        server.Pass(TimeSpan.FromSeconds(600));
    }

    /// <summary>With one of the game's own characters, who follows a guild's call.</summary>
    private void BeginLegend()
    {
        const int legend = 2001, hero = 2;
        ada.In(static () => ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FRIEND_WEAPON);
        ada.OnServer(static (realm, player) => realm.Matches.OpenForGuild(player, legend, 0, realm.People.MadeUp[0], 0));
        server.Pass(TimeSpan.FromSeconds(2));
        ada.In(static () =>
        {
            var request = new FlashAsyncRequest(Protocol.CMD_LOCK_HERO);
            request.WriteUInt16(hero);
            request.WriteUInt8(0);
            NetManager.Instance.SendAsync(request);
        });
        ada.HearServer();
        server.Pass(TimeSpan.FromSeconds(6));
    }

    private void Watch()
    {
        bob.HearServer();
        bob.Open("friend");
        both.Click(() => Ada.spFunction!, bob);
        both.Until(static _ => SceneBattle.Instance is { isGamePlaying: true });
    }

    private void WriteToAda(params string[] lines)
    {
        bob.Open("friend");
        both.Click(() => Ada.lbName!, bob);
        foreach (var line in lines)
        {
            bob.Click("_lbInputContent");
            bob.Type(line);
            bob.Press(Key.Return);
            bob.HearServer();
        }
        ada.HearServer();
    }
}
