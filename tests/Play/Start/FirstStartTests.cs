using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server.Web;
using Xunit;

namespace Runemarch.Tests.Play.Start;

/// <summary>The game with its own server, on a machine without a keyring.</summary>
public sealed class FirstStartTests : IDisposable
{
    private readonly TestServer server = new(GameRun.Newcomer);
    private readonly Machine machine = new();

    public void Dispose()
    {
        machine.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Three_clicks_and_one_for_the_film_lead_in_and_one_the_next_time()
    {
        using var fresh = new Machine { HasSeenFilm = false };
        var complaints = new List<string>();
        var game = fresh.Start(HomeDoor.DoorOf(() => server.Game), _ => Log.Written += line =>
        {
            if (line.Type is LogType.Error or LogType.Exception)
                complaints.Add(line.Text);
        });
        game.Stepping = () => Assert.False(game.Shows("comfirmMsgbox"));
        foreach (var button in new[] { "btnIntroAnimClose", "btnGameStart", "_reNamePageBtnAuto", "_reNamePageBtnCheck" })
        {
            game.Await(button);
            game.Click(button);
        }
        Assert.True(game.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Map_Ok, 60), game.Read());
        Assert.False(game.Host.Input.TooltipsOn);
        var first = WhoPlays(game);

        game = fresh.Start(HomeDoor.DoorOf(() => server.Game));
        game.SignIn();

        Assert.Equal(first, WhoPlays(game));
        Assert.Empty(complaints);
    }

    [Fact]
    public void The_servers_news_come_before_the_camp_until_they_are_put_off_for_the_day()
    {
        using var herald = new TestServer(static options => options with { News = ["news", "game"] });
        var game = machine.Start(HomeDoor.DoorOf(() => herald.Game));
        Press("btnGameStart", "Panel_news/btnBack");
        game.AwaitLobby();

        game = machine.Start(HomeDoor.DoorOf(() => herald.Game));
        Press("btnGameStart", "usDontShowBanner");
        Assert.Equal(("1/2", false), (game.Text("lbPageCount"), game.Shows("btnHeroPvp")));
        Press("btnMail");
        Assert.True(game.WaitUntil(static () => SceneLobby.Current is { SubSceneName: "mail" }), game.Read());

        game = machine.Start(HomeDoor.DoorOf(() => herald.Game));
        game.SignIn();
        Assert.False(game.Shows("usDontShowBanner"));

        void Press(params string[] buttons)
        {
            foreach (var button in buttons)
            {
                game.Await(button);
                game.Click(button);
            }
        }
    }

    [Fact]
    public void The_guest_of_an_earlier_version_goes_on_as_the_same_player()
    {
        const string guest = "0123456789abcdef0123456789abcdef";
        server.Call(static realm => realm.People.FindOrMake(guest).State.Name = "Oldtimer");
        var game = Start(static _ => ClientPrefs.LoginGuestAcc = guest);

        game.SignIn();

        Assert.Equal("Oldtimer", WhoPlays(game).Name);
    }

    [Fact]
    public void With_cut_settings_the_player_is_offered_the_old_account_and_no_new_one_is_made()
    {
        var game = Start();
        game.SignIn();
        var first = WhoPlays(game);
        machine.Quit();
        var settings = Path.Combine(machine.Folder, "preferences.json");
        var cut = File.ReadAllText(settings)[..40];
        File.WriteAllText(settings, cut);

        game = Start();
        game.Await("btnGameStart");
        game.Click("btnGameStart");
        game.Await("btnNewAccount");
        Assert.Contains(first.Name, game.Read());
        game.Click("number");
        game.AwaitLobby();

        Assert.Equal(first, WhoPlays(game));
        Assert.Equal(cut, File.ReadAllText(settings + ".damaged-1"));
    }

    [Fact]
    public void Start_pressed_again_and_again_makes_one_account_and_one_login()
    {
        var game = Start();
        game.Await("btnGameStart");
        var (start, connections) = (game.PlaceOf("btnGameStart"), 0);
        server.Call(realm => realm.Events.Connected += _ => connections++);

        game.Stepping = () =>
        {
            game.Host.Input.PointerDown(Input.LeftButton, start.X, start.Y);
            game.Host.Input.PointerUp(Input.LeftButton, start.X, start.Y);
        };
        Assert.True(game.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Scene));

        Assert.Equal((1, 1), server.Call(realm => (realm.People.First(10).Count, connections)));
    }

    [Fact]
    public void A_second_login_ends_the_first_which_reads_why_and_stays_out()
    {
        var first = Start();
        first.SignIn();
        using var other = new Machine();
        var second = other.Start(HomeDoor.DoorOf(() => server.Game));
        second.Await("btnGameStart");
        second.Click("btnGameStart");
        second.Await("number");
        second.Click("number");
        second.AwaitLobby();

        Assert.Contains("signed in somewhere else", first.AnswerBox());
        first.Await("btnGameStart");
        first.Wait(60);

        Assert.Equal(eLoginState.Title_Ok, first.In(static () => SceneGlobal.LoginState));
        second.HearServer();
        Assert.Equal(eLoginState.Map_Ok, second.In(static () => SceneGlobal.LoginState));
    }

    [Fact]
    public void In_maintenance_the_player_reads_so_and_gets_in_later_without_a_new_start()
    {
        using var closed = new TestServer(static options => options with { IsInMaintenance = true });
        var current = closed;
        var game = machine.Start(HomeDoor.DoorOf(() => current.Game));
        game.Await("btnGameStart");
        game.Click("btnGameStart");

        Assert.Contains("closed for repairs", game.AnswerBox());

        current = server;
        game.SignIn();
    }

    [Fact]
    public void Another_language_reaches_the_texts_before_and_after_the_content()
    {
        var game = Start();
        game.SignIn();

        game.In(static () => VynGlobal.Instance.ChangeLanguage(VynGlobal.eLanguageMode.BIG5));
        game.Await("btnGameStart");

        Assert.Equal(("開始遊戲", "啟動中……"), (game.Text("btnGameStart"), game.In(static () => SystemText.Starting.Read())));
        game.SignIn();
    }

    [Fact]
    public void The_film_ends_by_itself()
    {
        using var fresh = new Machine { HasSeenFilm = false };
        var game = fresh.Start(HomeDoor.DoorOf(() => server.Game));
        game.Await("btnIntroAnimClose");

        game.Wait(36);
        game.Click("btnGameStart");
        Assert.Equal(eLoginState.Title_Ok, game.In(static () => SceneGlobal.LoginState));
        game.Wait(2);

        Assert.False(game.Shows("film"));
        game.SignIn();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_in_the_programs_way_is_read_in_the_window(bool isFinal)
    {
        var game = machine.Start(HomeDoor.DoorOf(() => server.Game), null, new StartTrouble(SystemText.NothingIsKept, "/a/[ff0000]", isFinal));

        Assert.Contains("nothing will be saved", game.AnswerBox());
        game.Wait(3);

        Assert.Equal((isFinal, !isFinal), (game.Host.QuitRequested, game.Shows("btnGameStart")));
    }

    private static (uint ID, string Name) WhoPlays(GameRun game) => game.In(static () => (PlayerGlobal.Instance.playerID, PlayerGlobal.Instance.Name));

    private GameRun Start(Action<Host>? prepare = null) => machine.Start(HomeDoor.DoorOf(() => server.Game), prepare);
}
