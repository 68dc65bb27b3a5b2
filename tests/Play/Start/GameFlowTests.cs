using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class GameFlowTests : IDisposable
{
    private readonly GameRun game = new(firstScene: "gallery");

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_battle_is_built_from_the_match_and_forgotten_on_the_way_to_the_login()
    {
        game.Step();
        game.In(() =>
        {
            var match = ManagerMatch.Instance;
            match.Self = new MatchPlayer { PlayerID = 7, PlayerName = "Maren", TeamID = 2 };
            match.PlayerList.Add(new MatchPlayer { PlayerID = 8, TeamID = 1 });
            match.PlayerList.Add(match.Self);
            match.MapState = ManagerMatch.MAP_STATE_READY;
            GameGlobal.Instance.StageID = StageDataPacket.Instance.DataList[0].id;

            GameGlobal.Instance.SwitchBattle();

            Assert.Equal((2, 2, "Maren"), (BattleGlobal.Instance.TeamList.Count, BattleGlobal.Instance.MyPlayerTeamID, BattleGlobal.Instance.MyPlayer!.playerName));
            Assert.True(BattleTime.IsRunning());

            Time.Scale = 1.5;
            GameGlobal.Instance.SwitchLogin(new LoginReason(LoginReasonType.Maintenance));

            Assert.Equal((0, 1.0, eLoginState.Account_Fail), (GameGlobal.Instance.StageID, Time.Scale, SceneGlobal.LoginState));
            Assert.False(BattleGlobal.IsTouched() || ManagerMatch.IsTouched() || PlayerGlobal.IsTouched());
        });
    }

    [Fact]
    public void An_unknown_stage_leads_to_the_lobby()
    {
        game.Step();
        var switches = new List<string>();
        game.In(() =>
        {
            game.Host.Scenes.Source = name =>
            {
                switches.Add(name);
                return null;
            };
            ManagerMatch.Instance.MapState = ManagerMatch.MAP_STATE_READY;
            GameGlobal.Instance.StageID = 99999;
            GameGlobal.Instance.SwitchBattle();
        });
        game.Wait(0.5);

        Assert.Equal(["lobby"], switches);
    }

    /// <summary>Players share battles, and may have written anything into them.</summary>
    [Fact]
    public void A_replay_that_calls_itself_a_lesson_and_never_begins_can_be_left()
    {
        using var viewer = new GameRun();
        var forged = new ReplayBlob { FightType = ManagerMatch.FIGHT_TUTORIAL, StageID = 4011 };
        forged.Players.Add(new MatchPlayer { PlayerID = 1, TeamID = 1, HeroID = { [0] = 1 } });
        viewer.In(() =>
        {
            ManagerReplay.Instance.ReplayData = forged.Pack();
            GameGlobal.Instance.SwitchReplay();
        });
        Assert.True(viewer.WaitUntil(() => viewer.CanPress("btnView"), 30));
    }

    [Fact]
    public void The_device_decides_the_first_language_and_one_without_texts_becomes_English()
    {
        game.In(() =>
        {
            Assert.Equal(["id", "ko", "cn", "big5", "en", "en"], new[] { "Indonesian", "Korean", "ChineseSimplified", "Chinese", "Thai", "Japanese" }.Select(VynGlobal.GetSystemLanguage));

            ClientPrefs.GameLanguage = "ko";
            VynGlobal.Instance.SetupLanguage();
            Assert.Equal((VynGlobal.eLanguageMode.ENG, "en"), (VynGlobal.Instance.languageMode, ClientPrefs.GameLanguage));
            ClientPrefs.GameLanguage = "cn";
            VynGlobal.Instance.SetupLanguage();
            Assert.Equal(VynGlobal.eLanguageMode.CHS, VynGlobal.Instance.languageMode);
        });
    }

    [Fact]
    public void After_a_change_of_language_the_player_is_back_with_everything_in_the_new_one()
    {
        using var player = new GameRun();
        var start = player.Text("lbMenuStage");
        var heroes = player.In(static () => ManagerHero.Instance.GetItems().Count(static hero => hero.isBought));

        player.In(static () => VynGlobal.Instance.ChangeLanguage(VynGlobal.eLanguageMode.CHS));
        player.SignIn();

        Assert.NotEqual(start, player.Text("lbMenuStage"));
        Assert.Equal(heroes, player.In(static () => ManagerHero.Instance.GetItems().Count(static hero => hero.isBought)));
    }

    [Fact]
    public void The_servers_clock_runs_on_from_the_time_that_it_sent()
    {
        game.In(() => VynGlobal.serverTimeAdjustment = VynGlobal.utcTime1970.AddHours(1));
        game.Wait(2);

        Assert.Equal(3602, game.In(() => (VynGlobal.serverUtcTime - VynGlobal.utcTime1970).TotalSeconds), 0.1);
    }
}
