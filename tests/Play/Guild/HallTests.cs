/*
 * Walks one player through the guild's pages, with a game and a server of its own for each test.
 * Guildsman clicks and reads, Party waits for pages and fights, and the rest of the world is
 * played by code run on the server. Where a guild is needed, Enter or a direct seed creates it
 * there before the page is opened. Tests that cut the link or hold the server first wait for the
 * loss, or let the server go, and then hear its answers before they check the page.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Guild;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server.Guilds;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>One player on the guild's screens.</summary>
public sealed class HallTests : IDisposable
{
    private readonly GameRun game = new();
    private readonly Party party;
    private readonly Guildsman ada;

    /// <summary>
    /// The party is assigned while the argument is evaluated, so it exists before the Guildsman
    /// that uses it is made.
    /// </summary>
    public HallTests() => ada = new Guildsman(game, party = new Party(game));

    /// <summary>
    /// The three counts are read in one call into the game, so they belong to the same moment.
    /// </summary>
    private (int Lines, int Unread, int Calls) Chat => game.In(static () => (ManagerGuild.Instance.ChatMap.Count, ManagerGuild.Instance.ChatCount, ManagerGuild.Instance.SpChatCount));

    public void Dispose() => game.Dispose();

    [Fact]
    public void An_invited_player_joins_made_up_people_and_hunts_with_one()
    {
        game.OnServer(static (realm, player) => player.Send(GuildPushes.Invitation(realm.Desk<GuildDesk>().Find(2)!)));
        ada.Click(Party.Yes);
        Assert.Equal("Lanterns (computer)", game.Text("lbListName"));
        ada.Click("btnEnterGuild");
        Assert.Equal("You're in. Welcome to the guild!", ada.Game.Text("_conformPageTitle"));
        ada.Click(Party.Ok, "PageChat btnGuildLegend", "btnBattleStart");

        // The made-up mate has no client, so server time is moved on for it: 4 + 2 = 6 seconds
        // until the room fills, and 6 more after Ada's Start.
        game.PassServerTime(TimeSpan.FromSeconds(4));
        game.PassServerTime(TimeSpan.FromSeconds(2));
        party.UntilPage(SubSceneHome.LobbyType.Legend_Friend);
        ada.Click("btnBattleStart");
        game.PassServerTime(TimeSpan.FromSeconds(6));
        party.Begin();
        var (boss, players) = game.In(static () => (StageManager.Instance.GetItem(GameGlobal.Instance.StageID)!.ShowBoss[0], ManagerMatch.Instance.PlayerList));
        // Two hunters share team 1, and the boss is a player too, last in the list and alone on
        // team 2.
        Assert.Equal([1, 1, 2], players.Select(static player => player.TeamID));
        // The stage names its boss by skin while a player carries heroes, so the skin is turned
        // into its hero first.
        Assert.Equal(game.In(() => GameData.Instance.GetSkinData(boss)!.HeroID), players[^1].HeroID[0]);
        party.Fight();
        party.UntilShown("Panel_guild_Legend");
    }

    [Fact]
    public void One_who_came_by_invitation_can_ask_for_the_first_lesson()
    {
        game.OnServer(static (realm, player) => player.Send(GuildPushes.Invitation(realm.Desk<GuildDesk>().Find(2)!)));
        ada.Click(Party.Yes, "Panel_guild btnBack");
        Assert.Contains("Wildgeese (computer)", game.Read());
        ada.Click("btnFirstTutorial");
        party.Wait(2);
        Assert.Contains("a chat of your own", game.Read());
        // The button has to go once the lesson is asked for.
        Assert.False(game.Shows("btnFirstTutorial"));
    }

    [Fact]
    public void The_form_for_a_new_guild_outlives_a_cut_link()
    {
        ada.Click("barGuild", "btnMember");
        ada.Write("InputName", "Moths");
        game.CutLink();
        // The loss must be noticed first, or the next wait would be met at once by the old login.
        party.Until(static _ => SceneGlobal.LoginState != eLoginState.Map_Ok);
        party.Until(static _ => SceneGlobal.LoginState == eLoginState.Map_Ok);
        game.HearServer();
        party.Wait(0.2);
        Assert.Equal((true, "Moths"), (game.Shows("PageConfig"), ada.Hall.InputName.Text));
    }

    [Fact]
    public void A_replay_is_shared_from_the_profile_and_watched_from_the_chat()
    {
        // The guild has to exist before the replay is shared, as its chat is where the replay
        // goes.
        game.OnServer(static (realm, player) => Guildsman.Seed(realm, player, "Watch"));
        game.EnterMatch(ManagerMatch.FIGHT_FREE_1V1, 2);
        party.Fight();
        game.WaitForLobby();
        game.Open("playerinfo");
        ada.Click("btn05", "btnShare", Party.Ok);

        game.Open("guild");
        ada.Click("replayHandler btnReplay");
        party.Until(static _ => ManagerReplay.Instance.ReplayMode && Client.Battle.Flow.SceneBattle.Instance is { isGamePlaying: true });
    }

    [Fact]
    public void A_call_can_be_taken_back_after_ten_seconds()
    {
        Enter();
        ada.Click("PageChat btnGuildLegend", "btnBattleStart", "inviteHandler btnInvite");
        // Pressed too early, the button changes nothing: the call is still the one line in the
        // chat and the tabs stay hidden.
        Assert.Equal((false, 1), (game.Shows("btnMember"), Chat.Lines));

        party.Wait(10);
        ada.Click("Panel_guild btnHome");
        // Taking the call back must clear three things together: the hidden tab, the line in the
        // chat and the state that counts as being in battle.
        Assert.Equal((true, 0, false), (game.Shows("btnMember"), Chat.Lines, game.In(static () => ManagerMatch.Instance.isMapStateBattle)));
        ada.Click("barHome");
        party.UntilShown("btnHeroPvp");
    }

    [Fact]
    public void A_mate_who_comes_while_the_link_is_cut_is_met_in_the_room()
    {
        Enter();
        ada.Click("PageChat btnGuildLegend", "btnBattleStart");
        game.CutLink();
        // Done on the server while the link is down, so the client can learn of the mate only from
        // what it is told after logging in again.
        game.Server.Call(static realm => realm.Matches.LetIn(realm.People.FindByName("Ada")!.Room!, realm.People.MadeUp.First()));
        party.UntilPage(SubSceneHome.LobbyType.Legend_Friend);
        party.Click("Panel_lobby_Legend btnExit");
        party.UntilShown("btnHeroPvp");
    }

    /// <summary>
    /// In one case the client knows it has no energy; in the other it still believes it has some,
    /// and the refusal must come from the server.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_call_without_energy_opens_no_room_and_hides_no_tab(bool clientKnows)
    {
        Enter();
        ada.Click("PageChat btnGuildLegend");
        game.OnServer(static (_, player) => player.State.Energy = 0);
        if (clientKnows)
            game.In(static () => PlayerGlobal.Instance.Energy = 0);
        ada.Click("btnBattleStart");
        // Which boxes come up depends on the case, so up to three are closed with whichever of the
        // known buttons is showing.
        for (var tries = 0; tries < 3 && game.Shows("Panel_Msgbox"); tries++)
            ada.Click(new[] { "_yesnoPageBtnNo", Party.Ok, "_conformPageClose" }.First(game.Shows));

        ada.Click("Panel_guild_Legend btnExit");
        Assert.Equal((true, 0), (game.Shows("btnMember"), Chat.Lines));
    }

    [Fact]
    public void Who_comes_from_the_legends_can_found_a_guild_and_go_to_the_camp()
    {
        // Puts the lobby on the legends' page first, so the guild is entered from there and not
        // from the camp.
        game.TurnTo(SubSceneHome.LobbyType.Legend_Friend);
        ada.Click("barGuild");
        Assert.True(game.Shows("btnMember"));

        ada.Click("Panel_guild btnHome");
        party.UntilPage(SubSceneHome.LobbyType.Home);
    }

    [Fact]
    public void The_lair_shows_the_boss_of_the_chosen_level()
    {
        Enter();
        // Stored before the page opens, because the page picks its level on opening; with 4 stored
        // it must have the first button selected.
        game.In(static () => Client.Framework.ClientPrefs.weaponHuntLevel = 4);
        ada.Click("PageChat btnGuildLegend");
        var page = game.Find("Panel_guild_Legend").Get<PanelGuild_Legend>()!;
        Assert.True(page.btnWeaponHuntLevel[0].isSelect);
        var first = page.HeroIcon.SpriteName;
        // Gives the second level a boss of another hero, so that the icon has to change when that
        // level is chosen.
        game.In(() => { StageManager.Instance.GetItem(page.btnWeaponHuntLevel[1].StageID)!.ShowBoss = [SkinDataPacket.Instance.GetHeroSkin(3, 0)!.id]; });

        party.Click(() => page.btnWeaponHuntLevel[1]);
        Assert.NotEqual(first, page.HeroIcon.SpriteName);
    }

    [Fact]
    public void The_lairs_bar_says_its_share_and_a_poster_goes_under_a_bubble()
    {
        game.OnServer(static (realm, player) =>
        {
            Guildsman.Seed(realm, player, "Watch");
            realm.Desk<HallDesk>().Say(player, "Hello");
        });
        ada.Click("barGuild");
        game.In(() =>
        {
            var row = game.Find("vhiChat").GetBelow<GuildChatHandler>()!;
            row.inviteHandler.SetPos(row.charHandler.PrePosWidget);
            // Y grows upwards, so the lower edge of the bubble is its top less its height: a top
            // at -10 and a height of 30 put the poster at -40.
            Assert.Equal(row.charHandler.lbContent.Object.LocalPosition.Y - row.charHandler.lbContent.Height, row.inviteHandler.Object.LocalPosition.Y);
        });
        ada.Click("PageChat btnGuildLegend");
        var bar = game.Find("Panel_guild_Legend").Get<PanelGuild_Legend>()!.Percent;
        // The bar is switched on as well as filled, since its text can be read only while it
        // shows; 0.42 must read 42%.
        game.In(() => (bar.Object.Active, bar.Value) = (true, 0.42f));
        Assert.Equal("42%", game.Text("Percent"));
    }

    [Fact]
    public void A_line_stays_in_the_field_while_another_request_waits()
    {
        Enter();
        ada.Write("InputChat", "Still here");
        var field = ada.Hall.InputChat;
        using (var held = new ManualResetEventSlim())
        {
            // The server stands still, so no answer can come.
            _ = game.Server.Game.Call(_ => held.Wait());
            // This ping stays unanswered while the server is held, so the line submitted next
            // finds another request in the way.
            game.In(static () => NetManager.Instance.SendAsync(new FlashAsyncRequest(Protocol.CMD_PING)));
            game.In(field.Submit);
            game.Host.Step(0.01);
            game.Host.Step(0.01);
            // The server has to be let go before it is listened to, and both happen before the
            // event is disposed.
            held.Set();
            game.HearServer();
        }
        // The text is still in the field and no line was added, so it wasn't sent late either.
        Assert.Equal(("Still here", 0), (field.Text, Chat.Lines));

        game.Click("InputChat");
        game.Press(Key.Return);
        game.HearServer();
        Assert.Equal(("", "Still here"), (field.Text, Assert.Single(ada.Lines)));
    }

    [Fact]
    public void A_long_chat_keeps_its_newest_lines_and_shows_the_last()
    {
        Enter();
        // Ten rounds of 20 lines with running numbers: the last is 20 * 9 + 20 = 200.
        for (var round = 0; round < 10; round++)
        {
            game.OnServer((realm, player) =>
            {
                for (var line = 1; line <= 20; line++)
                    realm.Desk<HallDesk>().Say(player, $"Line {20 * round + line}");
            });
        }
        party.Wait(0.5);

        var rows = game.In(() => ada.Hall.vhiChat.Object.GetAllBelow<GuildChatHandler>(true));
        // The oldest lines are dropped to keep the limit, and there is one row object more than
        // there are lines.
        Assert.Equal(("Line 200", HallDesk.MostLines, HallDesk.MostLines + 1), (ada.Lines[^1], Chat.Lines, rows.Count));
        Assert.True(ShowsLast());
        // Dragging down by 400 brings older lines into view and pushes the newest one out.
        game.Drag(game.Pixels(0, 100), game.Pixels(0, -300));
        Assert.False(ShowsLast());

        bool ShowsLast() => game.In(() => ada.Hall.chatView.Panel.IsVisible(rows[^1].charHandler.lbContent.WorldCenter));
    }

    [Fact]
    public void Entries_count_as_unread_until_they_go_or_the_chat_is_seen()
    {
        game.OnServer(static (realm, player) => Guildsman.Seed(realm, player, "Watch"));
        Push(SingleGuildChat.Added, Line(1, GuildChatType.GUILDCHAT_TYPE_TEXT, "Hi"), Line(2, GuildChatType.GUILDCHAT_TYPE_INVITE, "no call"), Line(3, GuildChatType.GUILDCHAT_TYPE_REPLAY, "torn"));
        Push(SingleGuildChat.Changed, Line(4, GuildChatType.GUILDCHAT_TYPE_TEXT, "Old"));
        // Four entries came and three are kept, with one unread and one call. "Old" came as a
        // change to a line the client didn't have, yet it is shown further down.
        Assert.Equal((3, 1, 1), Chat);

        // Two unknown entries go while one is unread, so the count must stop at 0 and not fall
        // below it; the lines stay as they are.
        Push(SingleGuildChat.Removed, new GuildLine { Id = 99 }, new GuildLine { Id = 98 });
        Assert.Equal((3, 0, 1), Chat);

        ada.Click("barGuild", "inviteHandler btnInvite");
        Push(SingleGuildChat.Added, Line(5, GuildChatType.GUILDCHAT_TYPE_TEXT, "New"));
        // The chat is open now, so a new line adds to the lines but not to the unread ones.
        Assert.Equal((4, 0, 0), Chat);
        // Only the texts are read as lines, so there are three here although four entries are
        // kept.
        Assert.Equal(["Hi", "Old", "New"], ada.Lines);

        game.In(GameRuntime.OnPlayerLogout);
        Assert.Equal((0, false), (Chat.Lines, game.In(static () => ManagerGuild.Instance.HasGuild())));

        static GuildLine Line(uint id, GuildChatType type, string text) => new() { Id = id, Type = type, Speaker = 7, Body = System.Text.Encoding.UTF8.GetBytes(text) };

        void Push(int operation, params List<GuildLine> lines) => game.OnServer((_, player) => player.Send(GuildPushes.Chat(operation, lines)));
    }

    [Fact]
    public void A_chief_has_no_buttons_for_the_members_of_another_guild_and_back_leads_out_step_by_step()
    {
        Enter();
        ada.Click("btnRanking");
        ada.ClickRow("Lanterns (computer)");
        ada.ClickRow("Jory (computer)");
        // Being chief at home must not carry over to a member of another guild.
        Assert.Equal(("Member", false), (game.Text("lbMemberGrade"), game.Shows("btnRemove")));

        // Each press goes back one page, so the next one may come only after the page before it is
        // up.
        foreach (var page in new[] { "PageList", "PageCreate", "PageChat", "btnHeroPvp" })
        {
            ada.Click("Panel_guild btnBack");
            party.UntilShown(page);
        }
    }

    [Fact]
    public void Who_has_changed_the_guilds_picture_finds_the_hall_the_next_time()
    {
        Enter();
        ada.Click("btnMember", "btnGuildSetting", "GuildPicBack");
        party.UntilShown("Panel_hero");
        party.Click(() => game.Find("Panel_hero").Get<PanelHero>()!.btnHeroChoice[1]);
        party.UntilShown("btnSetting");
        // Leaves from the settings that the picture brought back; the hall must then open on the
        // chat and not return there.
        ada.Click("barHome", "barGuild");
        party.UntilShown("PageChat");
    }

    [Fact]
    public void Neighbours_are_called_and_found_in_the_players_language()
    {
        // The language is changed before the guild is opened, so the names that arrive are written
        // in it from the start.
        game.In(static () => GameData.Instance.LoadDesignDataFromBundle("big5"));
        ada.Click("barGuild", "btnMagnifier");
        ada.Write("InputName_Search", "提燈會");
        ada.Click("btnSearch");
        ada.ClickRow("提燈會（電腦）");
        Assert.All(game.In(static () => ManagerGuild.Instance.MemberList.Select(static member => member.szName)), name =>
        {
            Assert.DoesNotMatch("[A-Za-z]", name);
            // Write must turn a shown name into something else, so the name is one it knows and
            // not merely text without Latin letters.
            Assert.DoesNotContain(name, game.In(() => MadeUpNames.Write(name)), StringComparison.Ordinal);
        });
        // Names that aren't made up, and the empty one, must pass through unchanged.
        Assert.All(["Watch", "守望", ""], name => Assert.Equal(name, game.In(() => MadeUpNames.WriteGuild(name))));
    }

    [Theory]
    [InlineData("svGuild")]
    [InlineData("svMember")]
    public void Who_leaves_the_hall_before_the_next_page_has_come_finds_the_chat_again(string list)
    {
        Enter();
        ada.Click("btnRanking");
        if (list == "svMember")
            ada.ClickRow("Lanterns (computer)");
        game.CutLink();
        party.Until(static _ => SceneGlobal.LoginState != eLoginState.Map_Ok);
        // Asks for the next page while the link is down; its answer can come only after the player
        // has left for home.
        game.Click($"{list}/svi01");
        game.Click("barHome");
        party.Until(static _ => SceneGlobal.LoginState == eLoginState.Map_Ok);
        // Takes in the late answers before the hall is opened, so that a page they might bring up
        // would be seen.
        game.HearServer();
        ada.Click("barGuild");
        party.Wait(0.5);
        Assert.True(game.Shows("PageChat"));
    }

    [Fact]
    public void A_guild_that_has_gone_doesnt_show_the_members_of_another()
    {
        Enter();
        ada.Click("btnRanking");
        // Fills the member list with another guild's people first, as these are what might wrongly
        // be shown afterwards.
        ada.ClickRow("Lanterns (computer)");
        ada.Click("Panel_guild btnBack");
        // Changed on the client only: the row stays in the list, but its number is one the server
        // is expected not to know.
        game.In(static () => ManagerGuild.Instance.GuildList.Find(static guild => guild.GuildName == "Wildgeese (computer)")!.GuildID = 9999);
        ada.ClickRow("Wildgeese (computer)");
        Assert.True(game.Shows("PageCreate"));
    }

    [Fact]
    public void The_map_of_the_war_marks_one_land_and_has_a_way_back_from_its_search()
    {
        Enter();
        ada.Click("btnGuildWar");
        var lands = game.Find(PanelGuildWar.PanelName).Get<PanelGuildWar>()!.MapHandler;
        party.Click(() => lands[2].btnLand.Get<Widget>()!);
        party.Click(() => lands[0].btnLand.Get<Widget>()!);
        // Two lands were clicked in turn, so choosing the second must have cleared the mark on the
        // first.
        Assert.Same(lands[0], Assert.Single(lands, static land => land._goSelect.Active));

        ada.Click("btnMagnifier", "btnSearchBack", "Panel_guild_war btnBack");
        Assert.True(game.Shows("PageChat"));
    }

    private void Enter()
    {
        // The guild is made before the hall is opened, so the hall comes up on the chat page, from
        // which the callers go on.
        game.OnServer(static (realm, player) => Guildsman.Seed(realm, player, "Watch"));
        ada.Click("barGuild");
    }
}
