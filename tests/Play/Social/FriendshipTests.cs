using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;
using Runemarch.Server.Social;
using Xunit;

namespace Runemarch.Tests.Play.Social;

/// <summary>Whole clients of one server, and all that they do as friends.</summary>
public sealed class FriendshipTests : IDisposable
{
    private const int Sabre = 101;

    private readonly TestServer server = new();
    private readonly GameRun ada;
    private readonly GameRun bob;
    private readonly Party party;

    public FriendshipTests()
    {
        (ada, bob) = (new GameRun(server), new GameRun(server));
        party = new Party(ada, bob);
    }

    public void Dispose()
    {
        ada.Dispose();
        bob.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Two_find_each_other_talk_and_part()
    {
        // The request waits for one who is away.
        bob.In(static () => GameGlobal.Instance.SwitchLogin(new LoginReason(LoginReasonType.None)));
        var alone = new Party(ada);
        ada.Open("friend");
        alone.Click("btnAddFriend");
        alone.Click("inputName");
        ada.Type("bOB");
        alone.Click("btnSearch");
        Assert.Equal("Bob", ada.Text("_friendPageHandler/lbName"));
        alone.Click("_friendPageBtnYes");
        alone.Click(Party.Ok);
        alone.Click("Panel_friend_Add/btnBack");
        bob.SignIn();
        bob.Open("friend");
        party.Click(() => RowOf(bob, "Ada").btnAgree!.Get<Widget>()!, bob);
        party.Click(Party.Ok, bob);
        Assert.Equal(("4 of 50", "4 of 50"), (ada.Text("lbFriendCount"), bob.Text("lbFriendCount")));
        // Above the characters that are every newcomer's friends.
        Assert.Equal("Bob", ada.In(static () => ManagerFriend.Instance.FriendList[0].szName));

        string[] lines = ["你好，世界 😄", @"[ff0000]red[-]\n[link=x]", "<3 {0}", " "];
        party.Click(() => RowOf(ada, "Bob").lbName!);
        foreach (var line in lines.Append("you bastard"))
            Write(ada, line);
        Assert.Equal(" ", bob.Text("_chatNoti/lbContent"));
        party.Click("_chatNoti/background", bob);
        Write(bob, "Hello");
        Assert.Equal([.. lines, "Hello"], Bubbles(bob));
        Assert.Equal([.. lines, "The message has a word or a sign that can't be used.", "Hello"], Bubbles(ada));
        Assert.False(ada.Shows("_chatNoti"));

        bob.Click("_lbInputContent");
        bob.Type("Bye");
        bob.In(static () =>
        {
            var chat = PanelManager.Instance.GetPanel<PanelChat>(PanelChat.PanelName)!;
            chat.SubmitText();
            chat.CloseChat();
        });
        bob.HearServer();
        party.Wait(0.2);
        Assert.False(bob.Shows("Panel_chat"));
        party.Click("btnDeleteMode", bob);
        party.Click(() => RowOf(bob, "Ada").btnDelete!.Get<Widget>()!, bob);
        party.Click(Party.Yes, bob);
        Write(ada, "Bob?");
        Assert.Equal("Only friends who are online get messages. Not sent: Bob?", Bubbles(ada)[^1]);
        Assert.Equal(("3 of 50", "3 of 50"), (ada.Text("lbFriendCount"), bob.Text("lbFriendCount")));
        ada.Press(Key.Escape);
        Assert.Equal((false, true), (ada.Shows("Panel_chat"), ada.Shows("lbFriendCount")));
    }

    [Fact]
    public void The_camp_counts_requests_and_says_who_has_written()
    {
        const string badge = "btnFriend/lbFriendNotice";
        var bobID = bob.In(static () => PlayerGlobal.Instance.playerID);
        bob.TurnTo(SubSceneHome.LobbyType.Match);
        ada.In(() => SceneLobby.Current!.CoroutineWorker.AddParalleledTask(ManagerFriend.Instance.coInvite(bobID)));
        party.Click(Party.Ok);
        bob.HearServer();
        bob.TurnTo(SubSceneHome.LobbyType.Home);
        Assert.Equal("1", bob.Text(badge));

        ada.OnServer((realm, player) => FriendDesk.Befriend(player, realm.People.Find(bobID)!));
        ada.HearServer();
        bob.HearServer();
        party.Wait(0.2);
        Assert.False(bob.Shows(badge));

        ada.Open("friend");
        party.Click(() => RowOf(ada, "Bob").lbName!);
        Write(ada, "A duel?");
        party.Wait(1);
        Assert.Equal(("Ada", "A duel?", true), (bob.Text("_chatNoti/lbName"), bob.Text("_chatNoti/lbContent"), bob.CanPress("_chatNoti/background")));
        party.Wait(4);
        Assert.False(bob.Shows("_chatNoti"));

        bob.In(static () => GameGlobal.Instance.SwitchLogin(new LoginReason(LoginReasonType.None)));
        party.Until(game => game != ada || ManagerFriend.Instance.FriendList.TrueForAll(static friend => friend.szName != "Bob" || !friend.isOnline));
        Write(ada, "{0} more?");
        Assert.Equal("Only friends who are online get messages. Not sent: {0} more?", Bubbles(ada)[^1]);
    }

    [Fact]
    public void Friends_and_mails_that_went_while_the_link_was_cut_are_gone_afterwards()
    {
        var (before, id) = ada.In(static () => (ManagerFriend.Instance.FriendList.Count, PlayerGlobal.Instance.playerID));
        Assert.Equal(1, ada.In(static () => ManagerMail.Instance.GetCount()));

        server.Call(realm =>
        {
            var player = realm.People.Find(id)!;
            realm.Close(player.Session!);
            player.State.Friends.Remove(player.State.Friends.Min);
            realm.Mail.Letters.OfOwner(id).ForEach(realm.Mail.Letters.Remove);
        });
        party.Until(game => game != ada || SceneGlobal.LoginState != eLoginState.Map_Ok);
        party.Until(static _ => SceneGlobal.LoginState == eLoginState.Map_Ok);
        ada.HearServer();

        Assert.Equal((before - 1, 0), ada.In(static () => (ManagerFriend.Instance.FriendList.Count, ManagerMail.Instance.GetCount())));
    }

    [Fact]
    public void A_friends_profile_is_whole_though_the_link_was_cut_behind_the_open_chat()
    {
        bob.OnServer(static (realm, player) =>
        {
            player.State.HeroWins[3] = 7;
            FriendDesk.Befriend(player, realm.People.FindByName("Ada")!);
        });
        ada.HearServer();
        ada.Open("friend");
        party.Click(() => RowOf(ada, "Bob").lbName!);
        ada.CutLink();
        party.Until(game => game != ada || SceneGlobal.LoginState != eLoginState.Map_Ok);
        party.Until(static _ => SceneGlobal.LoginState == eLoginState.Map_Ok);
        ada.HearServer();

        party.Click("btnProfile");
        party.Until(game => game != ada || game.Shows("PageWPCT"));
        Assert.Contains("\"7\"", ada.Read());
    }

    [Fact]
    public void Word_of_a_rare_find_runs_over_a_friends_lobby()
    {
        var rune = ada.OnServer(static (realm, player) =>
        {
            var found = RunesDataPacket.Instance.DataList.Find(static row => row.Rarity == GameDef.RUNE_RARITY_UNIQUE)!.id;
            player.State.Runes[found] = 1;
            FriendDesk.Befriend(player, realm.People.FindByName("Bob")!);
            return found;
        });
        bob.HearServer();

        ada.In(() => ManagerRune.Instance.RuneNotice(rune));

        party.Until(game => game != bob || game.Text("flowwriter").StartsWith("Ada has won the rune ", StringComparison.Ordinal));
    }

    [Fact]
    public void A_duel_with_a_lent_weapon_is_watched_by_a_third_and_seen_again()
    {
        using var cyd = new GameRun(server);
        var all = new Party(ada, bob, cyd);
        ada.OnServer(static (realm, player) =>
        {
            player.State.Friends.Clear();
            realm.People.FindByName("Bob")!.State.LentWeapon = Sabre;
            FriendDesk.Befriend(player, realm.People.FindByName("Bob")!);
            FriendDesk.Befriend(player, realm.People.FindByName("Cyd")!);
        });
        ada.In(static () => ManagerFriend.Instance.FriendList.RemoveAll(static friend => friend.szName.Contains(' ')));
        ada.Open("friend");
        party.Click(() => RowOf(ada, "Bob").spFunction!);
        party.Click("_conformPageClose");
        party.Click("btnInvite", bob);
        party.Click("_InvitePageBtnYes", bob);
        party.Click("btnBattleReady");
        party.Click("btnBattleReady", bob);
        party.Begin();
        Assert.Contains(Sabre, bob.In(static () => SceneBattle.Instance.chessFactory.CharList.Where(static unit => unit.isHero()).Select(static unit => unit.rentWeapon.weaponID).ToList()));
        Assert.False(ada.In(static () => ManagerFriend.Instance.FriendList.Find(static friend => friend.szName == "Bob")!.bWeaponCanUse));

        cyd.HearServer();
        cyd.Open("friend");
        Assert.Equal("Watch", cyd.In(() => RowOf(cyd, "Ada").lbFunction!.Text));
        all.Click(() => RowOf(cyd, "Ada").spFunction!, cyd);
        all.Until(static _ => SceneBattle.Instance is { isGamePlaying: true });
        all.Click("btnView", cyd);
        all.Click(Party.Yes, cyd);
        all.Until(game => game != cyd || SceneLobby.Current is { Progress: 1 });

        party.Fight();
        ada.WaitForLobby();
        var alone = new Party(ada);
        ada.Open("playerinfo");
        alone.Click("btn05");
        Assert.Contains("\"Bob\"", ada.Read());
        alone.Click("btnReplay");
        ada.PassServerTime(TimeSpan.FromSeconds(1));
        alone.Until(static _ => ManagerReplay.Instance.ReplayMode && SceneBattle.Instance is { isGamePlaying: true });
        alone.Click("btnView");
        alone.Click(Party.Yes);
        alone.UntilShown("PageREPLAY");
        Assert.Equal("My replays", ada.Text("Label_Title"));
    }

    [Fact]
    public void A_stranger_who_lent_a_weapon_is_offered_as_a_friend_and_the_match_stands_among_the_best()
    {
        ada.In(static () => ManagerFriend.Instance.FriendList.Clear());
        ada.EnterMatch(ManagerMatch.FIGHT_RANK_1V1, 2);
        bob.EnterMatch(ManagerMatch.FIGHT_RANK_1V1, 3);
        party.Begin();
        var lender = ada.In(static () => ManagerFriend.Instance.InvitePlayer!);
        Assert.False(lender.bWeaponCanUse);
        var offered = "";
        ada.Stepping = () => offered = ada.Shows("_friendPageHandler") ? ada.Text("_friendPageHandler/lbName") : offered;
        party.Fight();
        Assert.Equal((lender.szName, null), (offered, ada.In(static () => ManagerFriend.Instance.InvitePlayer)));

        bob.WaitForLobby();
        // The winner has a place now.
        Assert.Contains([ada, bob], static game => game.In(static () => PlayerGlobal.Instance.Rank_Ranking) > 0);
        bob.Open("playerinfo");
        bob.HearServer();
        party.Click("btn04", bob);
        Assert.Equal(["Ada", "Bob"], bob.In(static () => ManagerReplay.Instance.MasterFight.Single().PlayerList.Select(static player => player.PlayerName).Order().ToArray()));
        Assert.True(bob.Shows("group1v1"));
    }

    private static FriendHandler RowOf(GameRun game, string name) => game.Find("svFriends").GetAllBelow<FriendHandler>().Single(row => row.lbName!.Text == name);

    /// <summary>As they are printed: a mark that was obeyed would be missing.</summary>
    private static string[] Bubbles(GameRun game) => game.In(() => game.Find("Panel_chat").GetAllBelow<ChatHandler>()
        .Select(static bubble => bubble.lbContent.UsesMarkup ? "markup" : bubble.lbContent.Text).ToArray());

    private void Write(GameRun game, string line)
    {
        game.Type(line);
        game.Press(Key.Return);
        game.HearServer();
        ada.HearServer();
        bob.HearServer();
        party.Wait(0.2);
    }
}
