using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Social;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Xunit;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

public sealed class LobbyTests
{
    [Fact]
    public void Every_button_of_camp_and_frame_leads_to_its_screen_and_the_back_key_leads_home()
    {
        (string Button, string Panel)[] ways =
        [
            ("barHero", "Panel_hero"), ("btnHero", "Panel_hero"), ("barWeapon", "Panel_weapon"), ("barRune", "Panel_rune"), ("barMail", "Panel_mail"),
            ("barShop", "Panel_shop"), ("barGuild", "Panel_guild"), ("btnFriend", "Panel_friend"), ("btnConfig", "Panel_config"),
            ("btnPlayerName", "Panel_config"), ("btnPlayerInfo", "Panel_Playerinfo"), ("btnShopCash", "Panel_shop_cash"), ("btnPopEnergy", "Panel_lottery"),
        ];
        using var game = new GameRun();
        foreach (var (button, panel) in ways)
        {
            game.Click(button);
            game.Await(panel);
            game.Press(Key.Escape);
            game.Await("btnHeroPvp");
            game.WaitForLobby();
            Assert.Equal((panel, false, eFrameMode.Home, true), game.In(() => (panel, game.Shows(panel), PanelFrame.panelFrameMode, PanelFrame.bannerTopActive)));
        }
    }

    [Fact]
    public void The_back_key_closes_what_lies_over_a_screen_before_the_screen()
    {
        const string profile = "Panel_Playerinfo";
        using var game = new GameRun();
        game.Click("btnPlayerInfo");
        game.Await(profile);
        var help = game.In(static () => PanelManager.Instance.GetPanel<PanelPlayerInfo>(profile)!.infoPage);
        game.In(() =>
        {
            help.Show();
            PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true);
            PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam { rewardType = GameDef.REWARD_TYPE_GOLD, rewardCount = 5 });
        });
        game.Wait(1);
        List<string> open = [];
        for (var presses = 0; presses < 4; presses++)
        {
            game.Press(Key.Escape);
            game.Wait(1);
            open.Add(game.In(() => string.Join(' ', new[] { ShowRewardParam.PanelName, PanelReward.PanelName, profile }.Where(PanelManager.Instance.PanelIsActive).Concat(help.Object.ActiveInHierarchy ? ["help"] : []))));
        }
        Assert.Equal([$"{PanelReward.PanelName} {profile} help", $"{profile} help", profile, ""], open);
    }

    [Fact]
    public void The_back_key_closes_what_lies_over_the_camp_before_it_offers_to_quit()
    {
        using var game = new GameRun();
        game.Click("btnHeroPvp");
        game.WaitForLobby();
        var friends = game.In(static () => PanelManager.Instance.GetPanel<PanelLobby_Match>("Panel_lobby_Match")!.PopFriendPage);
        game.In(() =>
        {
            friends.Show(ManagerMatch.FIGHT_FREE_2V2);
            PanelManager.Instance.SetPanelActive(PanelPvpReward.PanelName, true);
        });
        game.Wait(2);
        List<(bool Chests, bool Friends, bool Question)> open = [];
        for (var presses = 0; presses < 3; presses++)
        {
            game.Press(Key.Escape);
            game.Wait(1);
            open.Add((game.Shows(PanelPvpReward.PanelName), friends.Object.ActiveInHierarchy, game.Shows("Panel_Msgbox")));
        }
        Assert.Equal([(false, true, false), (false, false, false), (false, false, true)], open);
        game.Click("_yesnoPageBtnNo");
        game.Wait(1);

        foreach (var page in new[]
        {
            SceneLobby.TutorialListPanel, PanelFriendAdd.PanelName, PanelWebView.PanelName, PanelRankBonus.PanelName, PanelClearResult.PanelName, PanelRankResult.PanelName,
            PanelNews.PanelName,
        })
        {
            game.Open("config");
            game.In(() => { SceneLobby.Current!.ShowPanel(page); });
            game.Wait(1);
            Assert.True(game.Shows(page), page);
            game.Press(Key.Escape);
            game.Wait(1);
            Assert.Equal((page, false, true), (page, game.Shows(page), game.Shows("Panel_config")));
        }
    }

    [Theory]
    [InlineData("barGuild", "Panel_guild", "btnMagnifier", "PageSearch")]
    [InlineData("Hero02", "Panel_hero_equip", "btnAutoWear", "PopAutoEquip")]
    [InlineData("Hero02", "Panel_hero_equip", "btnHeroStory btnModelBackGround BtnPopInfo btnAbility", "AbilityPage TutorialPage")]
    public void The_back_key_closes_forms_and_help_before_their_page(string way, string page, string buttons, string windows)
    {
        using var game = new GameRun();
        game.Click(way);
        foreach (var button in buttons.Split(' '))
        {
            Assert.True(game.WaitUntil(() => game.CanPress(button)), button);
            game.Wait(1);
            game.Click(button);
        }
        foreach (var window in windows.Split(' '))
        {
            game.Await(window);
            game.Press(Key.Escape);
            game.Wait(1);
            Assert.Equal((window, false, true), (window, game.Shows(window), game.Shows(page)));
        }
        game.Press(Key.Escape);
        game.Wait(1);
        Assert.False(game.Shows(page));
    }

    [Fact]
    public void What_is_closed_says_what_opens_it_and_changes_nothing()
    {
        (string Button, int Feature)[] gates =
            [("btnMenuPvpEvent", FUNCTION_TYPE_CHALLENGE), ("btnPopEnergy", FUNCTION_TYPE_LOTTERY), ("btnFriend", FUNCTION_TYPE_FRIEND), ("barRune", FUNCTION_TYPE_RUNE_1), ("btnHeroPvp", FUNCTION_TYPE_PVP)];
        using var game = new GameRun();
        game.Await("btnHeroPvp");
        game.In(static () => FunctionStateManager.Instance.SetFunctionStateData(new ServerBitArray()));
        foreach (var (button, feature) in gates)
        {
            game.Click(button);
            game.Wait(0.5);
            Assert.Contains(game.In(() => GetFunctionComment(feature)), game.Read());
            game.Click(Party.Ok);
            game.Wait(0.5);
            Assert.Equal((LobbyType.Home, eFrameMode.Home, "home"), game.In(static () => (LobbyShowType, PanelFrame.panelFrameMode, SceneLobby.Current!.SubSceneName)));
        }
    }

    [Fact]
    public void After_a_battle_the_lobby_opens_where_that_began()
    {
        (Action Leave, LobbyType Page, string SubScene)[] returns =
        [
            (static () => Played(static stage => stage.IsAdventureStage(-1)), LobbyType.AdventureList, "home"),
            (static () => Played(static stage => stage.IsEventStage), LobbyType.Event, "home"),
            (static () => Played(static stage => stage.IsPracticeStage), LobbyType.Home, "home"),
            (static () => Played(static stage => stage.IsDailyStage), LobbyType.Daily, "home"),
            (static () => LobbyState.Instance.BackToPvpLobby = true, LobbyType.Match, "home"),
            (static () => ManagerMatch.Instance.lastFightType = ManagerMatch.FIGHT_CHALLENGE_2V2, LobbyType.PvpEventList, "home"),
            (static () => ManagerReplay.Instance.returnToHeroStatus = 2, LobbyType.Home, "heroequip"),
            (static () => ManagerReplay.Instance.returnToMasterFight = true, LobbyType.Home, "playerinfo"),
            (static () => { }, LobbyType.Home, "home"),
        ];
        using var game = new GameRun();
        foreach (var (leave, page, subScene) in returns)
        {
            game.In(leave);
            game.LeaveAndReturn();
            Assert.Equal((page, subScene), game.In(static () => (LobbyShowType, SceneLobby.Current!.SubSceneName)));
            Assert.Equal(subScene == "home" && page is not (LobbyType.AdventureList or LobbyType.PvpEventList), game.Shows("Panel_lobby"));
        }

        static void Played(Func<SingleStage, bool> isKind) =>
            StageManager.Instance.lastCompleteStage = StageDataPacket.Instance.DataList.Select(static row => StageManager.Instance.GetItem(row.id)!).First(isKind).ID;
    }

    [Fact]
    public void A_redraw_changes_neither_the_bar_below_the_legends_nor_whose_stages_are_ticked_off()
    {
        using var game = GameRun.Seeded(Seeds.Busy);
        game.TurnTo(LobbyType.Adventure);
        new Party(game).Click("btnWeaponHuntSelect");
        game.Wait(2);
        var place = game.Find("barHero").Position;
        Redraw();
        Assert.Equal(place, game.Find("barHero").Position);

        game.TurnTo(LobbyType.Daily);
        foreach (var hero in (int[])[12, 2])
        {
            game.In(() => LobbyHeroScroller.SlideTo(hero, 0, false));
            game.Wait(3);
            var shown = Ticks();
            Redraw();
            Assert.Equal(Ticks(), shown);
        }

        string Ticks() => game.In(static () => string.Join(' ', PanelManager.Instance.GetPanel<PanelLobby>(PanelLobby.PanelName)!.btnAdventureCmd.Select(static row => row.clearNotice!.Active)));

        void Redraw()
        {
            game.OnServer(static (_, player) => player.Send(Server.Messages.PlayerPushes.Features(player.State)));
            game.Wait(2);
        }
    }

    /// <summary>An invitation or a replay can take the player away from any screen.</summary>
    [Fact]
    public void The_lobby_can_be_left_from_any_screen()
    {
        using var game = new GameRun();
        var errors = new List<string>();
        game.In(() => Log.Written += line => errors.AddRange(line.Type == LogType.Exception ? [line.Text + line.Trace] : []));
        foreach (var screen in "config friend hero lottery login_bonus mail playerinfo rune shop weapon".Split(' '))
        {
            game.Open(screen);
            game.LeaveAndReturn();
        }
        Assert.Empty(errors);
    }

    [Fact]
    public void The_board_offers_the_bonus_cards_to_members_of_a_guild_only()
    {
        using var game = new GameRun();
        game.TurnTo(LobbyType.System);
        Assert.False(game.Shows("btnLoginBonus"));

        using var member = GameRun.Seeded(static (realm, player) => Guildsman.Seed(realm, player, "Wardens"));
        member.TurnTo(LobbyType.System);
        member.Click("btnLoginBonus");
        member.Wait(2);
        Assert.True(member.Shows("Panel_login_bonus"));
    }

    [Fact]
    public void The_menu_leads_to_the_search_for_a_ranked_match()
    {
        using var game = new GameRun();
        foreach (var button in new[] { "btnHeroPvp", "btnFree1v1Select", "btnLadder2v2Select", "btnFreeStart" })
        {
            game.Wait(1.5);
            game.Click(button);
        }
        game.Await("Panel_showvs");
        Assert.Equal(ManagerMatch.FIGHT_RANK_2V2, game.In(static () => ManagerMatch.Instance.FightType));
    }

    [Fact]
    public void A_player_is_first_offered_a_match_whose_kind_is_open()
    {
        using var game = new GameRun(server: static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                player.State.Features.Remove(FUNCTION_TYPE_LEGEND_4);
            },
        });
        game.Click("btnHeroPvp");
        game.Await("btnFreeStart");
        Assert.Equal(ManagerMatch.FIGHT_FREE_1V1, game.In(static () => ManagerMatch.Instance.FightType));
    }

    [Fact]
    public void A_page_that_changes_while_the_menu_slides_gets_its_own_menu()
    {
        using var game = new GameRun();
        game.Click("btnMenuStage");
        game.Step(3);
        game.In(static () => SetLobbyShowType(LobbyType.System));
        game.Wait(2);
        Assert.Equal((true, false), (game.Shows("btnMissionExpert"), game.Shows("btnEventSelect")));
    }

    [Fact]
    public void A_page_that_is_turned_to_behind_another_screen_waits_for_home()
    {
        using var game = new GameRun();
        game.Open("mail");
        game.In(static () => SetLobbyShowType(LobbyType.Adventure));
        game.Wait(0.5);
        Assert.Equal("", game.In(Wanderer.Strays));
        game.In(LobbyWays.BackOrHome);
        game.Await(AdventurePanel);
    }

    [Fact]
    public void Pages_to_read_open_where_a_player_looks_for_them_and_lead_back()
    {
        using var game = GameRun.Seeded(Outfitter.WellOff);
        (string Screen, string[] Buttons, string Page)[] ways =
        [
            ("config", ["menu[3].button", "btnJourney"], "Panel_journey"),
            ("playerinfo", ["HeroHandler"], "Panel_hero_status"),
            ("heroequip", ["tabOwnSkills", "btnAllSkills"], "Panel_skill"),
        ];
        foreach (var (screen, buttons, page) in ways)
        {
            game.Open(screen, screen == "heroequip" ? new HeroEquipPram { HeroID = Outfitter.Corin } : null);
            foreach (var button in buttons)
            {
                game.Wait(1);
                game.Click(button);
            }
            game.Await(page);
            game.Wait(0.5);
            game.In(LobbyWays.BackOrHome);
            game.Wait(0.5);
            // The screen stands where it was left.
            Assert.Equal((false, screen, true), (game.Shows(page), game.In(static () => SceneLobby.Current!.SubSceneName), game.Shows(buttons[^1])));
        }
    }

    [Fact]
    public void A_tutorial_takes_the_player_to_what_it_explains()
    {
        (int Command, LobbyType Page, string Row)[] commands =
        [
            (1, LobbyType.Adventure, "btnAdventure"), (6, LobbyType.Match, "btnPvpTutorialSelect"), (13, LobbyType.System, "btnMissionDaily"),
            (16, LobbyType.Match, "btnFree1v1Select"), (8, LobbyType.Daily, "btnDailySelect"), (18, LobbyType.System, "btnMissionAchievement"),
            (21, LobbyType.Match, "btnLadder2v2Select"), (3, LobbyType.Match, "btnLadder2v2Select"),
        ];
        using var game = new GameRun();
        foreach (var (command, page, row) in commands)
        {
            game.In(() => PanelManager.Instance.GetPanel(PanelLobby.PanelName)!.onPanelTutorial([command]));
            game.Wait(1.5);
            Assert.Equal((command, page, row), game.In(() => (command, LobbyShowType, game.Find("Panel_lobby").Get<PanelLobby>()!.selectIndicator.Parent!.Name)));
        }
    }

    [Fact]
    public void A_new_tournament_is_marked_until_it_was_seen_and_a_new_level_is_told_in_the_notice_line()
    {
        using var game = GameRun.Seeded(static (_, player) => player.State.Features.Remove(FUNCTION_TYPE_DAILY_STAGE));
        game.Await("pvpEventNotice");
        game.Click("btnMenuPvpEvent");
        game.Wait(1.5);
        game.Click("btnBattleExit");
        game.Wait(1);
        Assert.False(game.Shows("pvpEventNotice"));

        game.Give(Reward.Exp(100));
        Assert.True(game.WaitUntil(() => game.Read().Contains("Daily stages are open"), 30));
    }

    [Fact]
    public void No_to_a_short_weapon_page_leaves_no_match_to_come_back_to()
    {
        using var game = new GameRun();
        game.In(static () => ManagerHero.Instance.GetItem(2)!.GetWeaponPage(0)!.EquipList.RemoveAt(0));
        game.EnterMatch(ManagerMatch.FIGHT_FREE_1V1, 2);
        game.Await("_yesnoPageBtnNo");
        game.Click("_yesnoPageBtnNo");
        game.Wait(1);
        Assert.Equal((false, false, false), game.In(static () => (LobbyState.Instance.BackToPvpLobby, LobbyHeroScroller.isLockHero, ManagerMatch.Instance.isMapStateBattle)));
    }

    [Fact]
    public void A_season_without_a_reward_row_doesnt_stop_the_events()
    {
        using var game = new GameRun();
        game.In(static () => (PlayerGlobal.Instance.Rank_Result, PlayerGlobal.Instance.Rank_Bonus_Result) = (1, 90));
        for (var page = 0; page < 2; page++)
        {
            game.Wait(3);
            game.Click("btnClose");
        }
        game.In(static () => SceneLobby.Current!.GMTutorialID = 9999);
        Assert.True(game.WaitUntil(static () => SceneLobby.Current!.GMTutorialID == 0), game.Read());
    }

    [Fact]
    public void News_are_leafed_through_put_off_for_the_day_and_replaced_by_an_address()
    {
        using var game = new GameRun();
        game.Open("news", new PanelNews.aNewsData(PanelNews.eNewsType.Banner, ["/pages/news", "/pages/game"]));
        game.Click("btnNextPage");
        game.Click("usDontShowBanner");
        Assert.Equal(("2/2", false, true), (game.Text("lbPageCount"), game.Shows("btnNextPage"), game.In(static () => PanelNews.AreBannersPutOff)));
        game.Click("Panel_news/btnBack");
        game.Await("btnHeroPvp");

        game.Open("news", "/pages/help");
        Assert.Equal(("1/1", false), (game.Text("lbPageCount"), game.Shows("usDontShowBanner")));
    }

    [Fact]
    public void News_are_left_for_the_screen_that_was_asked_for()
    {
        (string Button, string SubScene, eFrameMode Mode)[] ways =
            [("Panel_news/btnBack", "weapon", eFrameMode.Weapon), ("btnMail", "mail", eFrameMode.Mail)];
        using var game = new GameRun();
        foreach (var (button, subScene, mode) in ways)
        {
            game.Open("weapon");
            game.Open("news", "/pages/news");
            game.Click(button);
            game.Wait(1);
            Assert.Equal((subScene, mode, false), game.In(() => (SceneLobby.Current!.SubSceneName, PanelFrame.panelFrameMode, game.Shows("sheet"))));
        }
    }

    [Fact]
    public void A_web_page_and_the_journey_with_its_letter_open_and_close()
    {
        using var game = new GameRun();
        game.In(static () => SceneGlobal.Show_Webview("/pages/help"));
        game.Await("sheet");
        game.Wait(1);
        game.Click("Panel_webview/btnBack");
        Assert.Equal((false, false), (game.Shows("Panel_webview"), game.Shows("sheet")));

        game.In(PanelLobby.OnJourneySelect);
        foreach (var (button, shown) in new[] { ("btnNews", "pageNews"), ("btnFold", "Panel_journey"), ("headline/btnBack", "btnHeroPvp") })
        {
            game.Wait(1);
            game.Click(button);
            game.Await(shown);
        }
    }

    [Fact]
    public void The_settings_tell_once_how_a_binding_has_ended()
    {
        const int bound = 48;
        using var game = new GameRun();
        game.Open("config");
        game.Open("config");
        var (id, request) = game.In(static () => (PlayerGlobal.Instance.playerID, PlayerGlobal.Instance.GetBindTokenRequest()));
        game.HearServer();
        foreach (var token in new[] { request.BindToken + 1, request.BindToken })
        {
            game.In(() => PYXPlugin.Instance.BindGameIDToCustomAccount(id, "marcher", "0", token));
            game.Await(Party.Ok);
            game.Wait(0.5);
            Assert.Equal(token == request.BindToken, game.Read().Contains(game.In(static () => GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, bound))));
            game.Click(Party.Ok);
            game.Wait(1);
            Assert.False(game.Shows("Panel_Msgbox"));
        }
    }
}
