using System.Text.Json.Nodes;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Server.Accounts;
using Runemarch.Server.Web;
using Xunit;

namespace Runemarch.Tests.Play.Start;

/// <summary>The rarer ways from the title screen, and what stands before it on other devices.</summary>
public sealed class TitleTests : IDisposable
{
    private readonly TestServer server = new(static options => options with { AllowsTypedLogin = true });
    private readonly Machine machine = new();

    public void Dispose()
    {
        machine.Dispose();
        server.Dispose();
    }

    [Theory]
    [InlineData("""{"ack":"no","code":150,"ret":7}""", "The sign-in failed: no (7, code 150)")]
    [InlineData("""{"ack":"no","func":"LoginAccountByPXN","code":6}""", "The ID or the password is wrong.")]
    [InlineData("""{"ack":"no","func":"LoginAccountByPXN","code":4}""", "no(LoginAccountByPXN) : code [4]")]
    [InlineData("""{"ack":"ok","szLoginWebUID":"ada"}""", "The sign-in data is missing. Please sign in again.")]
    [InlineData("""{"ack":"update"}""", "The game and the server have different versions. Please update the older one.")]
    public void The_binders_no_is_read_and_leads_back_to_the_title_or_out(string reply, string text)
    {
        var home = HomeDoor.DoorOf(() => server.Game);
        var game = machine.Start(new ServiceDoor(new Uri(home.Address)) { Home = home.Home, Way = new Binder(reply) });
        game.Await("btnGameStart");
        game.Click("btnGameStart");

        Assert.Equal(text, game.AnswerBox());

        Assert.Equal(reply.Contains("update"), game.Host.QuitRequested);
        Assert.True(game.Host.QuitRequested || game.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Title_Ok));
    }

    [Fact]
    public void A_developer_types_a_name_that_was_bound_and_is_that_player()
    {
        var game = machine.Start(HomeDoor.DoorOf(() => server.Game));
        game.Await("btnGameStart");
        Assert.False(game.Shows("btnAccount"));
        game.SignIn();
        var (id, request) = game.In(static () => (PlayerGlobal.Instance.playerID, PlayerGlobal.Instance.GetBindTokenRequest()));
        game.HearServer();
        foreach (var (name, token) in new[] { ("forged", request.BindToken + 1), ("marcher", request.BindToken), ("second", request.BindToken) })
        {
            game.In(() => PYXPlugin.Instance.BindGameIDToCustomAccount(id, name, "0", token));
            game.Step(2);
        }
        Assert.Equal("marcher", server.Call(realm => realm.Desk<AccountDesk>().KeysOf(realm.People.Find(id)!).BoundName));

        game = machine.Start(HomeDoor.DoorOf(() => server.Game), static _ => VynGlobal.Instance.IsDeveloper = true);
        game.Await("btnAccount");
        game.Click("btnAccount");
        game.Fill("lbAccount", "marcher");
        game.Click("lbServerName");
        game.AwaitLobby();

        Assert.Equal((id, eLoginType.INPUT_LOGIN), game.In(static () => (PlayerGlobal.Instance.playerID, SceneGlobal.LoginType)));
    }

    [Fact]
    public void A_developers_battle_without_a_server_ends_at_the_title()
    {
        var game = machine.Start(HomeDoor.DoorOf(() => server.Game), static _ => VynGlobal.Instance.IsDeveloper = true);
        game.Await("btnFight");
        game.Click("btnFight");
        game.Await(Party.Yes);
        game.Click("_yesnoPageBtnNo");
        for (var tries = 0; tries < 60 && !game.In(static () => SceneBattle.Instance is { isPlayerControl: true }); tries++)
        {
            game.Wait(2);
            if (game.Shows("Btn_start"))
                game.Click("Btn_start");
        }

        game.In(static () => SceneBattle.Instance.SendSurrender(0));
        game.Await("btnNext");
        game.Wait(3);
        game.Click("btnNext");
        game.Await("btnFight");
    }

    [Fact]
    public void A_lesson_is_played_without_any_login()
    {
        var game = machine.Start(HomeDoor.DoorOf(() => server.Game));
        game.Await("btnTutorial");
        game.Click("btnTutorial");
        game.Click("btnLevel1");

        Assert.True(game.WaitUntil(static () => SceneController.Instance is { isLoading: false, CurScene.SceneName: "battle" }, 60), game.Read());
    }

    [Theory]
    [InlineData("1", "btnAccept")]
    [InlineData("0", "btnAccept btnRefuse btnRefuse")]
    [InlineData("2", "btnAccept btnRefuse btnAccept")]
    public void Whatever_is_said_to_the_question_for_storage_the_game_goes_on(string answer, string clicks)
    {
        var game = machine.Start(HomeDoor.DoorOf(() => server.Game), _ => Sdk<IPermissionSdk>.Current = new Guard(answer));

        foreach (var button in clicks.Split(' '))
        {
            game.Await(button);
            game.Click(button);
        }

        game.Await("btnGameStart");
    }

    private sealed class Guard(string answer) : IPermissionSdk
    {
        public bool CheckPermission(string permission) => false;

        public void RequestPermission(string permission) => Zelk.Answer(Zelk.PERMISSIONMANARGER_AGENT, answer, permission);

        public void RequestPermissions(string[] permissions) => throw new NotSupportedException();

        public void OpenPermissionSetting()
        {
        }
    }

    private sealed class Binder(string toLogin) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            var reply = request.Content is null ? new JsonObject { ["ack"] = "ok" } : JsonMembers.Parse(toLogin)!;
            reply["replyID"] = request.Content is null ? 11 : 9;
            return Task.FromResult(new HttpResponseMessage { Content = new StringContent(reply.ToJsonString()) });
        }
    }
}
