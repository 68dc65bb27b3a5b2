using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;
using Runemarch.Server.Accounts;
using Runemarch.Server.Goods;
using Runemarch.Server.Mail;
using Runemarch.Server.People;
using Runemarch.Server.Web;
using Runemarch.Tests.Play.Start;
using Xunit;

namespace Runemarch.Tests.Play.Social;

/// <summary>Mail, friends, profile and settings of a player who is alone on the server.</summary>
public sealed class LonePlayerTests
{
    private static int Money => PlayerGlobal.Instance.Money;

    private static int Mails => ManagerMail.Instance.GetCount();

    [Fact]
    public void A_mail_is_taken_once_singly_or_two_hundred_at_a_time()
    {
        using var run = GameRun.Seeded(static (realm, player) =>
        {
            realm.Mail.WaitingFor(player).ForEach(realm.Mail.Letters.Remove);
            Company.GiveMails(realm, player, 251);
        });
        var party = new Party(run);
        var before = run.In(static () => Money);
        run.Open("mail");

        // While another request is on its way the mail stays.
        run.In(() =>
        {
            NetManager.Instance.SendAsync(new FlashAsyncRequest(Protocol.CMD_PING));
            Input.SendClick(run.Find("svMails/svi00"));
            PanelManager.Instance.GetPanel("Panel_mail")!.CoroutineWorker.Update();
        });
        party.Click(Party.Ok);
        Assert.Equal((251, before), run.In(static () => (Mails, Money)));

        party.Click("svMails/svi00");
        party.TakeRewards();
        Assert.Equal((250, before + 10, 0), run.In(static () => (Mails, Money, SceneGlobal.Instance.nLockMissionNote)));
        party.Click("btnReciveAll");
        party.Click(Party.Ok);
        party.TakeRewards();
        Assert.Equal((50, before + 2010), run.In(static () => (Mails, Money)));
        party.Click("btnReciveAll");
        party.TakeRewards();
        Assert.True(run.Shows("emptyTip") && !run.Shows("btnReciveAll"));

        run.OnServer(static (realm, player) => realm.Mail.Send(player, new Letter { Reward = Reward.Money(1), Ends = realm.Agenda.Seconds + 5 }));
        Assert.Equal(1, run.In(static () => Mails));
        run.Wait(6);
        run.PassServerTime(TimeSpan.FromSeconds(6));
        run.RestartServer();
        Assert.Equal((0, before + 2510), run.In(static () => (Mails, Money)));
    }

    [Fact]
    public void The_page_about_a_friends_hero_leads_back_to_that_friend()
    {
        using var run = GameRun.Seeded(static (_, _) => { });
        run.Open("friend");
        var name = run.In(static () =>
        {
            var friend = ManagerFriend.Instance.FriendList[0];
            SceneController.Instance.CurScene!.CoroutineWorker.AddParalleledTask(Profiles.coOpen(friend, ManagerRank.PlayerInfoType.Friend));
            return friend.szName;
        });
        run.Await("HeroHandler");
        run.Wait(1);
        run.Click("HeroHandler");
        run.Await("Panel_hero_status");
        run.Wait(1);
        run.Click("btnGoBack");
        run.Await("txtPlayerName");
        Assert.Equal(name, run.Text("txtPlayerName"));
        run.Wait(1);
        run.Click("Panel_Playerinfo/FirstPart/topAnchor/btnBack");
        run.Await("Panel_friend");
    }

    [Fact]
    public void A_conversation_that_is_opened_again_stands_where_it_stood()
    {
        using var run = GameRun.Seeded(static (_, _) => { });
        var party = new Party(run);
        run.Open("friend");
        party.Click("svFriends/svi00/lbName");
        party.Click("_lbInputContent");
        run.Type("Hello");
        party.Click("btnSend");
        var before = Place();
        party.Click("Panel_chat btnBack");
        party.Click("svFriends/svi00/lbName");
        Assert.Equal(before, Place());

        float Place() => run.In(() => MathF.Round(run.Find("chat00/backgroundR").Position.Y, 3));
    }

    [Fact]
    public void Made_up_people_answer_become_friends_and_fill_the_ranking()
    {
        using var run = GameRun.Seeded(static (realm, player) => realm.Purse.Give(player, Reward.Gold(50)));
        var party = new Party(run);
        run.Open("friend");
        party.Click("btnOfficial");
        party.Click(Party.Yes);
        Assert.Equal("3 of 60", run.Text("lbFriendCount"));
        party.Click("svFriends/svi00/lbName");
        party.Click("_lbInputContent");
        run.Type("Hello");
        party.Click("btnSend");
        run.PassServerTime(TimeSpan.FromSeconds(3));
        Assert.True(run.Shows("chat01/backgroundL"));
        party.Click("btnProfile");
        Assert.Contains("(computer)", run.Text("txtPlayerName"));
        Assert.False(run.Shows("btn01") || run.Shows("btnInfoPage") || run.Shows("noHeroesTip"));
        party.Click("Panel_Playerinfo btnBack");

        party.Click("btnAddFriend");
        party.Click("svPlayers/svi00/lbName");
        party.Click("Panel_Playerinfo btnBack");
        party.Click("svPlayers btnInvite");
        party.Click(Party.Ok);
        party.Click("btnRefresh");
        Assert.Matches("^(29|30)$", run.Text("btnRefresh"));
        Assert.True(run.Shows("svPlayers/svi04"));
        party.Click("Panel_friend_Add/btnBack");
        Assert.Equal("4 of 60", run.Text("lbFriendCount"));

        run.Open("playerinfo");
        party.Click("btn01");
        party.Click("svi00/btnRankBonus");
        party.Click("Panel_Rank_Bonus btnClose");
        party.Click("svRankList/svi03");
        Assert.Equal("4", run.Text("Label_1v1RankNum"));
        party.Click("Panel_Playerinfo btnBack");
        Assert.True(run.Shows("PageInfo") && run.Shows("btn05"));

        // The next visit doesn't begin at the player who was looked at last.
        run.In(() => run.Find("svRankList").Get<PyxScrollView>()!.SetDragAmount(0, 0.5f, false));
        run.Step(2);
        run.Click(run.Pixels(-60, -200));
        run.Await("PageWPCT");
        run.Open("friend");
        run.Open("playerinfo");
        party.Click("btn01");
        Assert.Contains(run.In(static () => ManagerRank.Instance.TopRank1v1list[0].szName), run.Read());
    }

    [Fact]
    public void The_player_stands_among_friends_by_rank_and_every_page_has_its_way_back()
    {
        using var run = GameRun.Seeded(static (_, player) => player.State.TwoOnTwo = new Ladder { Score = 3500 });
        var party = new Party(run);
        run.Open("friend");
        var panel = run.Find("Panel_friend").Get<PanelFriend>()!;
        party.Click("btnSort");
        party.Click("btnDeleteMode");
        Assert.Equal(("Ada", true, false, true), (run.Text("svi00/lbName"), run.Shows("playerHandler"), run.Shows("svi00/gridButtons/btnDelete"), run.Shows("svi01/gridButtons/btnDelete")));
        run.In(panel.UpdateOther);
        Assert.False(run.Shows("playerHandler"));

        Assert.Equal((true, false), (AsksAgain(), AsksAgain()));
        run.In(() => panel.SetActive(true, (int)PanelFriend.eFriendMode.Line));
        run.Step(2);
        Assert.True(run.Shows("pageLine") && !run.Shows("svi00") && !run.Shows("emptyTip"));
        party.Click("Panel_friend btnBack");
        party.Click("btnAddFriend");
        run.In(() => run.Find("Panel_friend_Add").Get<PanelFriendAdd>()!.btnLine.Active = true);
        party.Click("btnLine");
        Assert.False(run.Shows("svPlayers"));
        party.Click("Panel_friend_Add btnOfficial");
        Assert.True(run.Shows("svPlayers/svi00"));
        party.Click("Panel_friend_Add btnBack");

        // While a search goes on behind the page, nobody can be challenged.
        run.In(static () => ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_LOOK));
        run.Open("friend");
        party.Click("svi01/btnFunction");
        Assert.Equal(("Searching…", true), (run.Text("svi01/btnFunction/lbFunction"), run.Shows("Panel_friend")));
        run.In(static () => ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_NONE));
        run.Step(2);
        Assert.Equal("Friend match", run.Text("svi01/btnFunction/lbFunction"));

        party.Click("btnGuildTab");
        Assert.Equal((true, false), (run.Shows("Panel_guild"), run.Shows("Panel_friend")));
        party.Click("Panel_guild btnBack");
        party.Click("btnGuildTab");
        party.Click("Panel_guild btnHome");
        Assert.Equal((false, false), (run.Shows("Panel_guild"), run.Shows("Panel_friend")));

        bool AsksAgain()
        {
            run.In(panel.RequestReCommend);
            var wasEmptied = run.In(static () => ManagerFriend.Instance.ReCommendList.Count == 0);
            party.Wait(1);
            Assert.NotEmpty(run.In(static () => ManagerFriend.Instance.ReCommendList));
            return wasEmptied;
        }
    }

    [Fact]
    public void A_guest_changes_face_and_name_and_binds_the_account_in_the_settings()
    {
        using var server = new TestServer();
        using var machine = new Machine();
        var run = machine.Start(HomeDoor.DoorOf(() => server.Game));
        run.SignIn();
        var id = run.In(static () => PlayerGlobal.Instance.playerID);
        server.Call(realm => realm.Purse.Give(realm.People.Find(id)!, Reward.Gold(500), new Reward(GameDef.REWARD_TYPE_HERO, 3, 1)));
        var party = new Party(run);
        run.In(static () => SceneGlobal.LoginType = eLoginType.GUEST_LOGIN);
        run.Open("config");

        party.Click("heroIcon");
        party.Click("scvICONList/svi01");
        var face = run.In(static () => PlayerGlobal.Instance.myShowSkin);
        party.Click("btnChangeName");
        run.Fill("_reNamePagelbName", "Adelheid");
        party.Click("_reNamePageBtnCheck");
        Assert.Equal("Adelheid", Config(run).lbPlayerName.Text);
        foreach (var (name, answer) in new[] { ("1st", run.In(static () => GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, 45))), ("adelheid_1", "Your account is bound.") })
        {
            party.Click("gpBind");
            run.Fill("_inputPageInpbox", name);
            party.Click("_inputPageBtnCheck");
            Assert.Contains(answer, run.Read());
            party.Click(run.Shows(Party.Ok) ? Party.Ok : "_conformPageClose");
        }
        party.Click("Panel_config btnBack");

        Assert.Equal("Adelheid", run.Text("lbPlayerName"));
        Assert.NotEqual(run.In(static () => ManagerGuild.DefaultSkin), face);
        Assert.Equal((face, "Adelheid", "adelheid_1"), server.Call(realm => realm.People.Find(id)! is var player
            ? (player.Glance.ShownSkin, player.Name, realm.Desk<AccountDesk>().KeysOf(player).BoundName)
            : default));
    }

    [Fact]
    public void A_page_that_is_left_over_a_cut_link_keeps_its_choices_and_drops_its_questions()
    {
        using var run = new GameRun();
        var party = new Party(run);
        run.Open("config");
        party.Click(() => Menu(run, PanelConfig.eConfigMode.Settings));
        party.Click(() => Config(run).btnInvite[2]);
        LeaveWithoutLink("btnBack");
        Assert.Equal(59u, run.OnServer(static (_, player) => player.Glance.InviteBits));

        run.Open("playerinfo");
        party.Click("btn01");
        LeaveWithoutLink("svRankList/svi01", "btnBack");
        run.Open("playerinfo");
        party.Wait(1);
        Assert.Equal("Ada", run.Text("txtPlayerName"));

        void LeaveWithoutLink(params string[] clicks)
        {
            run.CutLink();
            party.Until(static _ => SceneGlobal.LoginState != eLoginState.Map_Ok);
            Array.ForEach(clicks, run.Click);
            Assert.NotEqual(eLoginState.Map_Ok, run.In(static () => SceneGlobal.LoginState));
            party.Until(static _ => SceneGlobal.LoginState == eLoginState.Map_Ok);
            run.HearServer();
        }
    }

    [Fact]
    public void An_empty_or_forbidden_motto_gives_way_to_the_last_good_one()
    {
        using var run = new GameRun();
        run.Open("config");
        var motto = Config(run).inputMyWord;
        run.In(() => motto.Object.Parent!.Active = true);
        foreach (var (typed, kept) in new[] { ("you bastard", ""), ("Onward", "Onward"), ("", "Onward"), (new string('o', 70), new string('o', 60)) })
        {
            run.In(() => motto.Text = typed);
            Assert.Equal((kept, kept.Length == 0), (motto.Text, run.Shows("inputMyWordBlankTip")));
        }
    }

    [Theory]
    [InlineData(1, 1, 0)]
    [InlineData(5, 5, 0)]
    [InlineData(6, 1, 0)]
    [InlineData(6, 6, 1)]
    [InlineData(150, 51, 49 / 145f)]
    public void The_ranking_scrolls_to_the_player_who_was_looked_at(int rows, int place, float share) => Assert.Equal(
        share,
        PanelPlayerInfo.ScrollShare([.. Enumerable.Range(1, rows).Select(static number => new SinglePlayer { MyRank = { Ranking = number } })], place));

    [Theory]
    [InlineData("Ada_01", true)]
    [InlineData("1ada_01", false)]
    [InlineData("ada", false)]
    [InlineData("ada-01", false)]
    public void A_name_to_bind_to_is_checked(string name, bool passes) => Assert.Equal(passes, PanelConfig.checkBindAccount(name));

    [Fact]
    public void Settings_take_effect_and_outlast_the_program()
    {
        using var run = new GameRun();
        var party = new Party(run);
        run.Open("config");
        party.Click(() => Menu(run, PanelConfig.eConfigMode.Settings));
        party.Click("btnMusic");
        party.Click("sliderSe");
        run.Click(run.PlaceOf("_sliderQuality") + new System.Numerics.Vector2(110, 0));
        party.Click(() => Config(run).btnInvite[2]);
        Assert.Equal((0, 0.5f, Quality.Good), Effects(run));

        // Straight from here to another language, without closing the panel.
        party.Click(() => Menu(run, PanelConfig.eConfigMode.Language));
        party.Click(() => Config(run).btnLangs[(int)VynGlobal.eLanguageMode.CHS]);
        run.Await(Party.Yes);
        run.Click(Party.Yes);
        run.Wait(1);
        run.SignIn();
        run.Open("friend");
        Assert.Equal("加好友", run.Text("btnAddFriend"));

        using var again = run.StartAnew();
        again.SignIn();
        again.Open("config");
        Assert.Equal((0, 0.5f, Quality.Good), Effects(again));
        Assert.Equal((59u, "返回标题"), (again.In(static () => PlayerGlobal.Instance.myInviteConfig), again.Text("btnLogout")));
        again.Click("btnLogout");
        again.Await("btnGameStart");
    }

    private static PanelConfig Config(GameRun run) => run.Find("Panel_config").Get<PanelConfig>()!;

    private static Widget Menu(GameRun run, PanelConfig.eConfigMode page) => Config(run).menu.Single(entry => entry.mode == page).button.Get<Widget>()!;

    private static (float Music, float Sounds, Quality Pictures) Effects(GameRun run) => run.In(() =>
        (AudioManager.Instance.GetVolume(AudioSourceType.Bgm), MathF.Round(AudioManager.Instance.GetVolume(AudioSourceType.Sfx), 2), run.Host.Drawing.Quality));
}
