/*
 * Plays guild life with three full games on one server, so that what one player does has to reach
 * the others' open pages. Guildsman works the pages of one player, while Party moves several games
 * on together. The long test runs its stages in a fixed order, each starting from the members,
 * chat and pages the last one left. The hunting tests skip the founding: they seed a guild on the
 * server, admit Bob, and play from there. Hunt is their shared way from a filled room through the
 * fight and back to the guild.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Guild;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Server.Guilds;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

/// <summary>Three players, each with the whole game, from the founding of a guild to its end. Nobody reopens a page to see a change.</summary>
public sealed class GuildLifeTests : IDisposable
{
    /// <summary>
    /// Runs on the server for a new player. The gold is exactly the price of founding a guild, and
    /// hero 3 is owned because Found picks that hero for the guild's picture.
    /// </summary>
    private readonly TestServer server = new(static options => options with
    {
        PrepareNewcomer = static (realm, player) =>
        {
            Seeds.Seasoned(realm, player);
            player.State.FreeGold = realm.Rules.GetPrice(UseNumGameData.USE_NUM_TYPE_BUILD_GUILD_GOLD, 0);
            player.State.HeroOf(3).IsBought = true;
        },
    });

    private readonly GameRun[] games;
    private readonly Party all;
    private readonly Guildsman ada, bob, cyd;

    public GuildLifeTests()
    {
        // The tests reach Ada both through this first game and by her name on the server, so the
        // order here has to agree with the names the players get.
        games = [new GameRun(server), new GameRun(server), new GameRun(server)];
        all = new Party(games);
        (ada, bob, cyd) = (new Guildsman(games[0], all), new Guildsman(games[1], all), new Guildsman(games[2], all));
    }

    public void Dispose()
    {
        // The games hold links to the server, so they are closed before it.
        Array.ForEach(games, static game => game.Dispose());
        server.Dispose();
    }

    [Fact]
    public void A_guild_is_founded_joined_led_and_left()
    {
        // Each stage leans on the one before: Talk counts lines written by the first two, and
        // ChangeGrades needs Cyd turned down so that he can ask again.
        Found();
        ApplyAndDecide();
        Talk();
        ChangeGrades();
        SurviveRestart();
        Part();
    }

    [Fact]
    public void Mates_hunt_a_legend_by_a_call_and_by_an_invitation()
    {
        server.Call(realm => realm.Desk<GuildDesk>().Admit(Guildsman.Seed(realm, realm.People.FindByName("Ada")!, "Watch"), realm.People.FindByName("Bob")!));
        ada.Game.In(static () => LobbyHeroScroller.SlideTo(2, 0, false));
        bob.Game.In(static () => LobbyHeroScroller.SlideTo(3, 0, false));
        ada.Click("barGuild", "PageChat btnGuildLegend");
        all.Click(() => Legend(ada).btnWeaponHuntLevel[1]);
        // Read before the battle, as both the room's title and the prize are checked against this
        // choice later.
        var (title, stage) = (ada.Game.Text("WeaponHuntTitle"), Legend(ada).btnWeaponHuntLevel[1].StageID);
        ada.Click("btnBattleStart");
        // Bob hasn't opened the guild yet, so the call must have reached him by itself.
        Assert.Equal(1, bob.Game.In(static () => ManagerGuild.Instance.SpChatCount));
        Assert.Equal("Waiting for Watch…", ada.Game.Text("lbAwaited"));

        bob.Click("barGuild");
        bob.Click("inviteHandler btnInvite");
        var weapon = ada.Game.In(() => StageManager.Instance.GetItem(stage)!.SpecialRewardID);
        // Neither may own the prize beforehand, or the check after the hunt would pass without it
        // being won.
        foreach (var one in new[] { ada, bob })
            one.Game.OnServer((_, player) => player.State.Weapons.Remove(weapon));
        Hunt(title);
        foreach (var one in new[] { ada, bob })
        {
            Assert.True(one.Game.OnServer((_, player) => player.State.Weapons.ContainsKey(weapon)));
            // Read from each client's own state, so the collected mark and the 10 points of
            // devotion must have arrived there as well as on the server.
            Assert.Equal((true, 10u), one.Game.In(() => (StageManager.Instance.IsSpecialCollect(stage), ManagerGuild.Instance.Self!.GuildDevote)));
        }

        ada.Click("Panel_guild_Legend btnExit");
        Assert.True(ada.Game.Shows("btnMember"));
        ada.Click("Panel_guild btnHome");
        bob.Click("btnSelectFriendWeaponHunt");
        // Sets Ada's activity on the server alone. Her own screen is in the lobby, so the refusal
        // has to come from what the server holds.
        ada.Game.OnServer(static (_, player) => player.Activity = GameDef.PLAYER_STATE_REPLAY);
        bob.ClickRow("Ada", "btnInvitePVP");
        Assert.Equal("This player is busy. Ask again later.", bob.Game.Text("_conformPageTitle"));
        bob.Click(Party.Ok);
        // With the activity set back, the same button on the same row must now get through, so the
        // refusal may leave nothing behind.
        ada.Game.OnServer(static (_, player) => player.Activity = GameDef.PLAYER_STATE_LOBBY);
        bob.ClickRow("Ada", "btnInvitePVP");
        ada.Click("Panel_frame btnInvite", "_InvitePageBtnYes");
        // The invitation must lead to the same hunt as the call did, so the first title still
        // holds.
        Hunt(title);
    }

    [Fact]
    public void Who_is_too_tired_for_a_call_hears_it_and_follows_when_rested()
    {
        server.Call(realm => realm.Desk<GuildDesk>().Admit(Guildsman.Seed(realm, realm.People.FindByName("Ada")!, "Watch"), realm.People.FindByName("Bob")!));
        // Takes so much energy from Bob on the server that the call is beyond him, until the 20
        // given further down bring him back over its price.
        bob.Game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, 55));
        bob.Click("barGuild");
        ada.Click("barGuild", "PageChat btnGuildLegend", "btnBattleStart");
        bob.Click("inviteHandler btnInvite");
        Assert.Contains("energy", bob.Game.Text("_conformPageTitle"));
        bob.Game.Give(Reward.Energy(20));
        // The same call is answered a second time, so the refusal must not have used it up.
        bob.Click(Party.Ok, "inviteHandler btnInvite");
        new Party(ada.Game, bob.Game).UntilPage(LobbyType.Legend_Friend);
    }

    /// <summary>
    /// Bob either calls the whole guild himself or invites Ada by name. Both ways have to end in
    /// the room where she already waits, and not in a second one.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_wants_the_same_hunt_as_a_mate_who_waits_meets_that_one_although_a_link_breaks(bool callsAll)
    {
        server.Call(realm => realm.Desk<GuildDesk>().Admit(Guildsman.Seed(realm, realm.People.FindByName("Ada")!, "Watch"), realm.People.FindByName("Bob")!));
        foreach (var one in new[] { ada, bob })
            one.Click("barGuild", "PageChat btnGuildLegend");
        ada.Click("btnBattleStart");
        if (callsAll)
        {
            bob.Click("btnBattleStart");
        }
        else
        {
            bob.Click("btnSelectFriendWeaponHunt");
            bob.ClickRow("Ada", "btnInvitePVP");
        }
        // Cut straight after the request, so the answer may be lost and the room has to be found
        // again after the new login.
        bob.Game.CutLink();
        var two = new Party(ada.Game, bob.Game);
        two.Wait(5);
        two.UntilPage(LobbyType.Legend_Friend);
        // Single throws when there is no partner or more than one, so this also checks that the
        // two are alone together.
        static string PartnerOf(Guildsman one) => one.Game.In(static () => ManagerMatch.Instance.GetMatchPartners().Single().PlayerName);
        Assert.Equal(("Bob", "Ada"), (PartnerOf(ada), PartnerOf(bob)));
    }

    private static PanelGuild_Legend Legend(Guildsman one) => one.Game.Find("Panel_guild_Legend").Get<PanelGuild_Legend>()!;

    /// <summary>
    /// Expects both players to be on their way into one room. Returns when both are back on the
    /// legend page and at rest, so the caller can click on at once.
    /// </summary>
    private void Hunt(string title)
    {
        var two = new Party(ada.Game, bob.Game);
        two.UntilPage(LobbyType.Legend_Friend);
        // The row of heroes comes to rest and announces its hero first: while that request is out, Start is deaf.
        two.Wait(2);
        two.Click("btnBattleStart", ada.Game);
        // Compared between the two Starts: the room still waits for Bob, so both titles are on the
        // screen.
        Assert.Equal((title, title), (ada.Game.Text("WeaponHuntTitle"), bob.Game.Text("WeaponHuntTitle")));
        two.Click("btnBattleStart", bob.Game);
        two.Fight();
        two.UntilShown("Panel_guild_Legend");
        // The page can be shown before the frame is ready and while mission notes are still up,
        // and either could swallow the caller's next click.
        two.Until(static _ => PanelFrame.Loaded is { IsActive: true, isPanelInReady: true } && SceneGlobal.Instance.isMissionNoteEmpty());
    }

    private void Found()
    {
        ada.Click("barGuild", "btnMember");
        ada.Write("InputName", "Watch");
        ada.Write("InputMsg", "We keep the bridge.");
        ada.Click("GuildPicBack");
        // Hero 3 is the one the newcomers were given; the choice leads back to the form.
        all.Click(() => ada.Game.Find("Panel_hero").GetAllBelow<HeroHandler>().First(static cell => cell.GetHeroID() == 3));
        all.Wait(1);
        // The lit switch goes off, and without a way in nothing is sent.
        ada.Click(static hall => hall.Group_btnAdd[0]);
        ada.Click("btnDiamonBuild");
        // The form is still open, which shows that the guild wasn't founded.
        Assert.True(ada.Game.Shows("PageConfig"));
        ada.Click(static hall => hall.Group_btnAdd[2]);
        ada.Click("btnDiamonBuild");
        // The guild keeps its picture as a skin, so the skin is looked up to get back to the hero
        // that was picked.
        Assert.Equal(("Watch", "We keep the bridge.", 12u, 3), ada.Game.In(static () => ManagerGuild.Instance.SelfGuild is { } guild
            ? (guild.GuildName, guild.GuildMsg, guild.GuildConfig, GameData.Instance.GetSkinData((int)guild.GuildPicture)!.HeroID)
            : default));

        // Leaves Bob on the guild's page with its closed setting, where ApplyAndDecide finds him.
        bob.SearchFor("Watch");
        bob.ClickRow("Watch");
        bob.Click("btnEnterGuild");
        Assert.Equal("This guild is closed, or asks for a higher rank than yours.", bob.Game.Text("_conformPageTitle"));
        bob.Click("_conformPageClose");

        ada.Click("btnMember", "btnGuildSetting");
        // Opens the guild to requests, which the next stage needs.
        ada.Click(static hall => hall.Group_btnAdd[0]);
        ada.Click("btnSetting");
        Assert.Equal(["Ada: Chief"], ada.Members);
    }

    /// <summary>Bob still looks at the guild as it was when nobody could join.</summary>
    private void ApplyAndDecide()
    {
        cyd.SearchFor("Watch");
        // Bob asks from the guild's own page and Cyd from a row of the search list; both must get
        // the same answer.
        foreach (var (one, ask) in new (Guildsman, Action)[] { (bob, () => bob.Click("btnEnterGuild")), (cyd, () => cyd.ClickRow("Watch", "btnAdd")) })
        {
            ask();
            Assert.Equal("Your request is sent. The guild's officers see it under 'Members'.", one.Game.Text("_conformPageTitle"));
            one.Click(Party.Ok);
        }
        Assert.Equal(("Asked", "Asked"), (LabelOf(bob, "btnEnterGuild"), LabelOf(cyd, "btnAdd")));
        // The latest request stands first and the chief last.
        Assert.Equal(["Cyd: Applicant", "Bob: Applicant", "Ada: Chief"], ada.Members);
        // Two requests wait, yet the list says 1 of 1, so applicants aren't counted as members.
        Assert.Equal(("2", "1 of 1"), (ada.Game.Text("lbJoinCount"), ada.Game.Text("lbOnlineList")));

        ada.ClickRow("Bob", "btnAgree");
        ada.ClickRow("Cyd", "btnDelete");
        Assert.Equal(["Ada: Chief", "Bob: Member"], ada.Members);
        // No request is left for Ada to turn down, and Bob's page has moved to the chat by itself
        // while Cyd's hasn't.
        Assert.Equal((false, true, false), (ada.Game.Shows("btnDelete"), bob.Game.Shows("PageChat"), cyd.Game.Shows("PageChat")));
    }

    private static string LabelOf(Guildsman one, string button) => one.Game.In(() => one.Game.Find(button).GetBelow<Label>(true)!.Text);

    private void Talk()
    {
        bob.Say("Good evening");
        // Ada is still on the member page, so three lines are unread: the changed settings, Bob's
        // admission and his greeting.
        Assert.Equal(3, ada.Game.In(static () => ManagerGuild.Instance.ChatCount));
        ada.Click("btnGuild");
        // The colour code must come out as typed on both screens and not be taken as markup.
        ada.Say("[ff0000]Welcome");
        string[] said = ["Ada changed the settings.", "Ada let Bob in.", "Good evening", "[ff0000]Welcome"];
        Assert.Equal(said, ada.Lines);
        Assert.Equal(said, bob.Lines);
    }

    private void ChangeGrades()
    {
        // This open request gives Bob something to decide on, so the missing button in the loop
        // says something about his grade.
        cyd.ClickRow("Watch", "btnAdd");
        cyd.Click(Party.Ok);
        bob.Click("btnMember");
        ada.Click("btnMember");
        ada.ClickRow("Bob");
        foreach (var (button, grade) in new[] { ("btnGradeUp", "Officer"), ("btnGradeDown", "Member"), ("btnGradeUp", "Officer"), ("btnGradeUp", "Vice-chief") })
        {
            // Looked at before each change, so it covers Bob as Member, Officer, Member and
            // Officer. Only after the last step, as Vice-chief, does he admit Cyd.
            Assert.False(bob.Game.Shows("btnAgree"));
            ada.Click(button, Party.Yes);
            Assert.Equal((grade, $"Bob: {grade}"), (ada.Game.Text("lbMemberGrade"), bob.Members[^1]));
        }
        bob.ClickRow("Cyd", "btnAgree");
        // One step above Vice-chief is the chief's own place: Bob takes it, Ada becomes Vice-chief
        // and loses the button to remove him.
        ada.Click("btnGradeUp", Party.Yes);
        Assert.False(ada.Game.Shows("btnRemove"));
        Assert.Equal(["Bob: Chief", "Ada: Vice-chief", "Cyd: Member"], bob.Members);
    }

    private void SurviveRestart()
    {
        var said = cyd.Lines;
        // Emptied on the clients, so the members and lines seen after the restart must have come
        // from the server again.
        foreach (var game in games)
            game.In(static () => ManagerGuild.Instance.MemberList.Clear());
        cyd.Game.In(static () => ManagerGuild.Instance.ClearGuildChat());
        server.RestartAsIfKilled();
        // Being logged in isn't enough: the lists were emptied, so each game must also see all
        // three members online.
        all.Until(static _ => ManagerGuild.Instance.MemberList.Count(static member => member.isOnline) == 3 && SceneGlobal.LoginState == eLoginState.Map_Ok, 120);
        all.Wait(1);
        Assert.Equal(["Bob: Chief", "Ada: Vice-chief", "Cyd: Member"], bob.Members);
        Assert.Equal((said.Length, "Ada made Bob Chief."), (cyd.Game.In(static () => ManagerGuild.Instance.ChatMap.Count), cyd.Lines[^1]));
    }

    private void Part()
    {
        bob.ClickRow("Cyd");
        bob.Click("btnRemove", Party.Yes);
        Assert.Equal(["Bob: Chief", "Ada: Vice-chief"], bob.Members);
        Assert.True(cyd.Game.Shows("PageCreate"));

        // A chief with a member left gets a box with only an OK and stays. Once Ada has gone, the
        // same button asks and lets him leave.
        bob.Click("btnGuildRetire", Party.Ok);
        ada.Click("btnMember", "btnGuildRetire", Party.Yes);
        Assert.Equal(["Bob: Chief"], bob.Members);
        bob.Click("btnGuildRetire", Party.Yes);
        all.UntilShown("PageCreate");
        Assert.Equal(5, bob.Game.In(static () => ManagerGuild.Instance.GuildList.Count));
        // In Found this button opened the form for a new guild. Here, just after leaving one, it
        // must answer with a message box.
        bob.Click("btnMember");
        Assert.Equal((false, true), (bob.Game.Shows("PageConfig"), bob.Game.Shows("Panel_Msgbox")));
    }
}
