using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Platform;
using Runemarch.Engine;
using Runemarch.Server.Web;
using Xunit;

namespace Runemarch.Tests.Play.Start;

/// <summary>The game at a server that runs alone, over real HTTP.</summary>
public sealed class OtherServerTests : IDisposable
{
    private const string Password = "secret99";

    private readonly TestServer server = new(static options => options with { PasswordRounds = 2 });
    private readonly Machine machine = new();
    private WebPort port;

    public OtherServerTests() => port = new WebPort(server.Game, 0);

    public void Dispose()
    {
        machine.Dispose();
        port.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Without_a_keyring_the_password_is_asked_for_again_and_stands_in_no_file_or_log()
    {
        var lines = new List<string>();
        var id = SignUp(machine.Start(Door(), _ => Log.Written += line => lines.Add(line.Text)));

        var game = machine.Start(Door(), _ => Log.Written += line => lines.Add(line.Text));
        PressStart(game, "ipPassword");
        Assert.Equal((id, ""), (game.Text("ipID"), game.Text("lbProblem")));
        game.Fill("ipPassword", "wrong123");
        game.Click("btnSignIn");
        Assert.True(game.WaitUntil(() => game.Text("lbProblem") == "The password is wrong."), game.Read());
        game.Wait(0.3);
        game.Fill("ipPassword", Password);
        game.Press(Key.Return);
        game.AwaitLobby();

        Assert.Equal(id, game.In(static () => $"{PlayerGlobal.Instance.nPlayerPXN}"));
        var code = game.In(static () => SceneGlobal.UserAuthCode);
        machine.Quit();
        Assert.DoesNotContain(
            lines.Concat(Directory.GetFiles(machine.Folder, "*", SearchOption.AllDirectories).Select(File.ReadAllText)),
            text => text.Contains(Password) || text.Contains(code));
    }

    [Fact]
    public void With_a_keyring_one_click_is_enough_also_after_a_change_of_the_password_but_no_other_server_hears_it()
    {
        using var own = new Machine { Keyring = new CredentialsInMemory() };
        var game = own.Start(Door());
        var id = SignUp(game);
        game.In(static () => ZelkPlatform.Instance.OpenModifyPasswordPanel());
        game.Await("ipOld");
        foreach (var (field, text) in new[] { ("ipOld", Password), ("ipNew", "another1"), ("ipNewAgain", "another1") })
            game.Fill(field, text);
        game.Click("btnModify");
        game.Await("Panel_toast");

        game = own.Start(Door());
        game.SignIn();

        using var second = new WebPort(server.Game, 0);
        PressStart(game = own.Start(new ServiceDoor(second.Address)), "btnCreate");
        Assert.Equal("", game.Text("lbPlayerPXN"));
        game = own.Start(Door());
        game.Await("btnGameStart");
        Assert.Equal("PXN: " + id, game.Text("lbPlayerPXN"));
    }

    [Fact]
    public void A_server_that_is_not_there_is_said_so_at_each_step_and_there_is_a_way_on()
    {
        var address = port.Address;
        port.Dispose();
        var game = machine.Start(new ServiceDoor(address));
        game.Wait(5);
        Assert.Equal(("The server doesn't answer. ", "Tap here to try again"), (game.Text("lbTip"), game.Text("lbWayOn")));

        port = new WebPort(server.Game, address.Port);
        game.Click("lbTip");
        PressStart(game, "ipChosen");
        port.Dispose();
        ChoosePassword(game);
        Assert.True(game.WaitUntil(() => game.Text("lbProblem").Contains("doesn't answer")), game.Read());

        port = new WebPort(server.Game, address.Port);
        game.Wait(0.3);
        game.Click("btnCreate");
        game.Await("_conformPageBtnYes");
        port.Dispose();
        game.AnswerBox();
        Assert.StartsWith("Login failed : ", game.AnswerBox());

        port = new WebPort(server.Game, address.Port);
        game.SignIn();
    }

    private static void PressStart(GameRun game, string awaited)
    {
        game.Await("btnGameStart");
        game.Click("btnGameStart");
        game.Await(awaited);
    }

    private static void ChoosePassword(GameRun game)
    {
        game.Fill("ipChosen", Password);
        game.Fill("ipChosenAgain", Password);
        game.Click("btnCreate");
    }

    /// <summary>Gives the id that the player was told.</summary>
    private static string SignUp(GameRun game)
    {
        PressStart(game, "ipChosen");
        ChoosePassword(game);
        var id = string.Concat(game.AnswerBox().Where(char.IsAsciiDigit));
        game.AwaitLobby();
        return id;
    }

    private ServiceDoor Door() => new(port.Address);
}
