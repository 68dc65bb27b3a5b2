using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Client.Net;

/// <summary>Where a change of the room's state leads the player.</summary>
public sealed class MatchStateTests : IGameFlow, IDisposable
{
    private readonly Host _host = new();
    private readonly World.Scope _scope;
    private readonly List<string> _seen = [];

    public MatchStateTests()
    {
        _scope = _host.Enter();
        GameGlobal.Instance.Flow = this;
        ManagerMatch.Pages = new MatchPages();
    }

    public static readonly TheoryData<string, int, int, int, string> Changes = new()
    {
        { "lobby", ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.MAP_STATE_LOOK, ManagerMatch.MAP_STATE_NONE, "Match" },
        { "lobby", ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.MAP_STATE_CHAR, ManagerMatch.MAP_STATE_NONE, "home, Home, forgotten" },
        { "battle", ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.MAP_STATE_READY, ManagerMatch.MAP_STATE_NONE, "to lobby" },
        { "lobby", ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.MAP_STATE_NONE, ManagerMatch.MAP_STATE_LOOK, "showvs" },
        { "lobby", ManagerMatch.FIGHT_FRIEND_1V1, ManagerMatch.MAP_STATE_NONE, ManagerMatch.MAP_STATE_LOOK, "" },
        { "lobby", ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.MAP_STATE_NONE, ManagerMatch.MAP_STATE_READY, "showvs" },
        { "lobby", ManagerMatch.FIGHT_FRIEND_WEAPON, ManagerMatch.MAP_STATE_CHAR, ManagerMatch.MAP_STATE_READY, "to battle" },
        { "battle", ManagerMatch.FIGHT_FRIEND_1V1, ManagerMatch.MAP_STATE_DONE, ManagerMatch.MAP_STATE_READY, "" },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void A_change_of_state_leads_somewhere(string scene, int fightType, int before, int after, string expected)
    {
        OpenScene(scene);
        var match = ManagerMatch.Instance;
        match.FightType = fightType;
        match.MapState = before;
        match.PlayerHeroSetting.Add(5);
        SetLobbyShowType(LobbyType.Match_Friend);
        match.SwitchMapState(after);
        _host.Step(0.1);
        if (LobbyShowType != LobbyType.Match_Friend)
            _seen.Add(LobbyShowType.ToString());
        if (match.FightType == ManagerMatch.FIGHT_NONE)
            _seen.Add("forgotten");
        Assert.Equal(expected, string.Join(", ", _seen));
        Assert.Equal(after == ManagerMatch.MAP_STATE_READY || _seen.Contains("forgotten"), match.PlayerHeroSetting.Count == 0);
    }

    /// <summary>A guide may lead the player home from the legend, and the way back to its page stay open.</summary>
    [Fact]
    public void A_match_after_a_guild_legend_does_not_lead_back_to_it()
    {
        OpenScene("lobby");
        ManagerGuild.Instance.returnToGuildLegend = true;
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FRIEND_1V1;
        new BattleDesk().OnBattleDone(0);
        Assert.False(ManagerGuild.Instance.returnToGuildLegend);
    }

    [Fact]
    public void The_next_stage_begins_straight_from_the_result()
    {
        OpenScene("battle");
        ManagerMatch.Instance.GoNextStage = 4002;
        ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_READY);
        Assert.Equal(["again"], _seen);
        Assert.Equal(0, ManagerMatch.Instance.GoNextStage);
    }

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    void IGameFlow.SwitchLogin(object? reason) => _seen.Add("to login");

    void IGameFlow.SwitchLobby() => _seen.Add("to lobby");

    void IGameFlow.SwitchBattle() => _seen.Add("to battle");

    void IGameFlow.ReBattle() => _seen.Add("again");

    void IGameFlow.SwitchReplay() => _seen.Add("to replay");

    void IGameFlow.EnterBattle() => _seen.Add("enter");

    private void OpenScene(string name)
    {
        var scene = new SceneObject(name).Add<Scene>();
        scene.SceneName = name;
        foreach (var sub in new[] { "home", "showvs", "mail" })
            new SceneObject(sub, scene.Object).Add<Page>().Seen = _seen;
        scene.SwitchSubScene("mail", null, showLoading: false, setLast: false);
        _host.Step(0.1);
        _seen.Clear();
    }

    private class Scene : SceneBase
    {
        public Scene() => SceneType = SceneType.Main;

        protected override void OnSceneAwake()
        {
        }

        protected override void OnSceneStart()
        {
        }

        protected override void OnSceneUpdate()
        {
        }

        protected override void OnSceneEnabled()
        {
        }

        protected override void OnSceneDisabled()
        {
        }

        protected override void OnSceneDestroy()
        {
        }
    }

    private sealed class Page : Scene
    {
        public List<string>? Seen;

        public Page() => SceneType = SceneType.Sub;

        protected override void OnSceneAwake() => SceneName = Object.Name;

        protected override void OnSceneEnabled() => Seen?.Add(SceneName);
    }
}
