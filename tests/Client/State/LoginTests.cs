using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Runemarch.Tests.Client.Net;
using Xunit;

namespace Runemarch.Tests.Client.State;

/// <summary>The way in, and back after a lost connection, against a server whose every word the test says.</summary>
public sealed class LoginTests : IGameFlow, IDisposable
{
    private readonly Host _host = new();
    private readonly World.Scope _scope;
    private readonly LoopbackServer _server = new();
    private readonly List<string> _ways = [];
    private int _boxes;

    public LoginTests()
    {
        _scope = _host.Enter();
        GameGlobal.Instance.Flow = this;
        SceneGlobal.LoginType = eLoginType.PYX_LOGIN;
        Scene.SetLoginInfo("10001", "abc");
        Scene.SetLoginServer("127.0.0.1", _server.Port);
        Log.Written += line => _boxes += line.Text.Contains("There is no box", StringComparison.Ordinal) ? 1 : 0;
        OpenScene("login");
    }

    private static SceneGlobal Scene => SceneGlobal.Instance;

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void The_first_login_leads_through_the_lobby_to_ordinary_traffic()
    {
        // An impatient player asks twice.
        Scene.LoginServer();
        Scene.LoginServer();
        Accept();
        byte[] login = [3, 0, 3, 5, 0, .. "10001"u8, 0, 0, 3, 0, .. "abc"u8, 0xD0, 7];
        Assert.Equal(login, Next());
        NetSenderGlobal.Instance.SendSimpleCommand1(3, 0);
        _server.SendFrame(Self(isNew: true));
        Until(() => SceneGlobal.LoginState == eLoginState.Scene);
        Assert.Equal(["to lobby"], _ways);
        Rest();
        Assert.Null(_server.TakeMessage());

        SceneGlobal.LoginState = eLoginState.Scene_Ok;
        Assert.Equal([4, 0, 0, 0, 0, 0, 0, 0], Next());
        _server.SendFrame(Clock());
        Until(() => SceneGlobal.LoginState == eLoginState.Map_Ok);
        Assert.Equal(326 - 256, Next()[0]);
        Assert.Equal([6, 91], new int[] { Next()[0], Next()[0] }.Order());
        Assert.Equal(new DateTime(2026, 1, 1), VynGlobal.serverUtcTime, TimeSpan.FromSeconds(1));
        Rest();
        Assert.Equal(eLoginState.Map_Ok, SceneGlobal.LoginState);
    }

    [Fact]
    public void In_the_lobby_and_in_a_match_the_player_stays_where_the_player_was()
    {
        LogIn("lobby");
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1;
        ManagerMatch.Instance.MapState = ManagerMatch.MAP_STATE_READY;
        GameGlobal.Instance.StageID = 0x0102;
        _server.Drop();
        Until(() => SceneGlobal.LoginState == eLoginState.Login_Fail);
        Rest();
        Step(3.1);
        Accept();
        Next();
        _server.SendFrame(Self());
        Assert.Equal([4, 0, 2, 1, 0, 0, 0, 0], Next());
        Assert.Empty(_ways);
    }

    [Fact]
    public void The_player_is_asked_only_after_thirty_seconds_of_failures()
    {
        LogIn("lobby");
        _server.Drop();
        Until(() => SceneGlobal.LoginState == eLoginState.Login_Fail);
        for (var attempt = 0; attempt < 3; attempt++)
        {
            Rest();
            Step(3.1);
            Until(() => _server.TryAccept());
            _server.Drop();
            Until(() => SceneGlobal.LoginState == eLoginState.Login_Fail);
        }
        Assert.Equal(0, _boxes);
        for (var i = 0; i < 10; i++)
            Step(3);
        // An attempt may just have run out of time: the next one is some seconds of the game away.
        Patience.Until(() => _server.TryAccept(), () => Step(0.02));
        _server.Drop();
        Until(() => _boxes == 1);
        Rest();
        Step(3.1);
        Until(() => _server.TryAccept());
        Assert.Equal(1, _boxes);
    }

    [Fact]
    public void After_a_logout_nothing_logs_in_again()
    {
        LogIn("lobby");
        _server.Drop();
        Until(() => SceneGlobal.LoginState == eLoginState.Login_Fail);
        Scene.OnLogout();
        NetManager.Instance.Disconnect(true);
        for (var i = 0; i < 100; i++)
            Step(0.2);
        Assert.False(_server.TryAccept());
        Assert.Equal(eLoginState.Account_Fail, SceneGlobal.LoginState);

        Scene.LoginServer();
        Until(() => _server.TryAccept());
    }

    [Fact]
    public void A_ping_without_its_echo_closes_the_connection()
    {
        LogIn("lobby");
        var ping = new[] { Next(), Next() }.Single(static message => message[0] == 6);
        _server.SendFrame(9, 0, (byte)(ping[2] + 1), ping[3]);
        Rest();
        Assert.Equal(-1, SceneGlobal.lastPingTime);
        _server.SendFrame(9, 0, ping[2], ping[3]);
        Until(() => SceneGlobal.lastPingTime >= 0);
        Step(11);
        Rest();
        Assert.Null(_server.TakeMessage());
        Step(2);
        Assert.Equal(6, Next()[0]);
        Assert.True(NetManager.Instance.IsConnected);
        Step(14);
        Rest();
        Assert.NotEqual(eLoginState.Map_Ok, SceneGlobal.LoginState);
    }

    [Theory]
    [InlineData(1, 2, "to login")]
    [InlineData(1, 3, "")]
    [InlineData(1, 0, "")]
    [InlineData(2, 2, "")]
    public void A_refusal_leads_back_to_the_login(byte type, byte ack, string way)
    {
        LogIn("lobby");
        _server.SendFrame(5, 0, type, 0, ack, 0, 0, 0, 0, 0, 0, 0);
        Rest();
        Assert.Equal(way, string.Join(",", _ways));
    }

    void IGameFlow.SwitchLogin(object? reason) => _ways.Add("to login");

    void IGameFlow.SwitchLobby() => _ways.Add("to lobby");

    void IGameFlow.SwitchBattle() => _ways.Add("to battle");

    void IGameFlow.ReBattle() => _ways.Add("again");

    void IGameFlow.SwitchReplay() => _ways.Add("to replay");

    void IGameFlow.EnterBattle() => _ways.Add("enter");

    private void LogIn(string scene)
    {
        OpenScene(scene);
        Scene.LoginServer();
        Accept();
        Next();
        _server.SendFrame(Self());
        Assert.Equal(4, Next()[0]);
        _server.SendFrame(Clock());
        Until(() => SceneGlobal.LoginState == eLoginState.Map_Ok);
        _ways.Clear();
    }

    private static void OpenScene(string name) => new SceneObject(name).Add<MainScene>().SceneName = name;

    private static byte[] Self(bool isNew = false)
    {
        var message = new FlashBaseRequest(Protocol.PRT_SELF);
        message.WriteUInt32(0);
        message.WriteUInt32(isNew ? GameDef.CHAROBJ_FLAG_NEWCHAR : 0);
        message.WriteUInt32(1000);
        return message.GetBuffer(out var length)[..length];
    }

    private static byte[] Clock()
    {
        var message = new FlashBaseRequest(Protocol.PRT_SERVER_TIME_DATA);
        message.WriteInt64(new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds());
        return message.GetBuffer(out var length)[..length];
    }

    private void Accept()
    {
        Until(() => _server.TryAccept());
        _server.SendHandshake(1, 2, 3);
    }

    private byte[] Next()
    {
        byte[]? message = null;
        Until(() => (message = _server.TakeMessage()) is not null);
        return message!;
    }

    private void Until(Func<bool> done) => Patience.Until(done, () => Step(0.001));

    private void Rest()
    {
        for (var i = 0; i < 20; i++)
        {
            Step(0.001);
            Thread.Sleep(1);
        }
    }

    private void Step(double seconds)
    {
        // The game's clock takes long steps in parts.
        for (; seconds > 0.2; seconds -= 0.2)
            _host.Step(0.2);
        _host.Step(seconds);
    }

    private sealed class MainScene : SceneBase
    {
        public MainScene() => SceneType = SceneType.Main;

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
}
