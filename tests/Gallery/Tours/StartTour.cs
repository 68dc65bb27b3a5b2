/*
 * Follows a new player from the splash to the lobby, then the account screens, then a start that
 * goes wrong. WalkAtHome and WalkElsewhere share one TestServer, the first through a door to the
 * game object and the second through a web port; WalkIntoTrouble starts none. Each walk launches
 * and disposes its own client, so no screen carries over. Show is their common step: wait for a
 * button, click it, wait for the result, take the picture.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.Ui.Login;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Server.Web;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>From the first picture to the lobby, and the screens of the accounts.</summary>
internal sealed class StartTour : Tour
{
    protected override void Walk()
    {
        using var server = new TestServer(static options => GameRun.Newcomer(options) with { PasswordRounds = 1 });
        WalkAtHome(server);
        WalkElsewhere(server);
        WalkIntoTrouble();
    }

    private static void SkipFilm(Host host) => ClientPrefs.IntroAnim = true;

    private void WalkAtHome(TestServer server)
    {
        using var run = GameRun.Launch(Device(), HomeDoor.DoorOf(() => server.Game), SkipFilm);
        run.Wait(1);
        Picture(run, "splash");
        run.Await("btnGameStart");
        run.Wait(3);
        Picture(run, "title");
        Show(run, "btnTutorial", "btnBackTut", "lessons");
        run.Click("btnBackTut");
        run.Click("btnGameStart");
        run.Await("_reNamePageBtnAuto");
        run.Click("_reNamePageBtnAuto");
        run.Wait(2);
        Picture(run, "naming");
        run.AwaitLobby();

        run.In(static () => SceneController.Instance.CurScene!.ShowPanel("Panel_Rename", new RenamePram { title = RenamePram.ForNewcomer().title, name = "Wren" }));
        Show(run, "_reNamePageBtnCheck", "_reNameBtnBack", "rename");
        run.Click("_reNameBtnBack");
        // Single throws unless exactly one player is online, and Tour.Take would report that as a
        // blocked way. HearServer below lets the client learn of the heroes before the faces are
        // opened.
        server.Call(static realm => realm.Purse.Give(realm.Online.Single(), [.. realm.Rules.Heroes.Take(8).Select(static hero => new Reward(GameDef.REWARD_TYPE_HERO, hero, 1))]));
        run.In(static () => SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.NEWS));
        run.HearServer();
        run.Open("head_icon");
        Picture(run, "faces");
        foreach (var (number, name) in new[] { ("2", "news"), ("5", "help") })
        {
            run.In(() => QuorvexPlatform.Instance.StartPYXWeb("", "1", number, "", "", ""));
            run.Wait(1);
            Picture(run, "page_" + name);
        }
        run.Click("btnClosePage");

        run.In(static () => GameGlobal.Instance.SwitchLogin());
        run.Await("btnGameStart");
        Show(run, "btnChangeAccount", "btnNewAccount", "accounts");
    }

    private void WalkElsewhere(TestServer server)
    {
        // Port 0 lets the system choose a free one, so the door has to take its address from port.
        using var port = new WebPort(server.Game, 0);
        using var run = GameRun.Launch(Device(), new ServiceDoor(port.Address), SkipFilm);
        Show(run, "btnGameStart", "btnCreate", "create");
        run.Click("btnToSignIn");
        foreach (var (field, text) in new[] { ("ipID", "123456789012"), ("ipPassword", "secret99") })
        {
            run.Click(field);
            run.Type(text);
        }
        // The same button is clicked and awaited, so the picture needs no new screen to appear.
        Show(run, "btnSignIn", "btnSignIn", "sign_in");
    }

    private void WalkIntoTrouble()
    {
        var trouble = new StartTrouble(SystemText.SettingsDamaged, "/home/ada/.local/share/Runemarch/preferences.json.damaged-1");
        // The door leads to a port of this machine where no server is expected. The question about
        // the damaged settings has to be answered before the failed connection can be seen.
        using var run = GameRun.Launch(Device(), new ServiceDoor(new Uri("http://127.0.0.1:9")), SkipFilm, trouble);
        run.Await("_conformPageBtnYes");
        Picture(run, "damaged");
        run.Click("_conformPageBtnYes");
        run.Wait(3);
        Picture(run, "no_server");
        // The figures are set by hand, with no download behind them, and the second of waiting
        // lets the display pick them up.
        run.In(static () => (PyxAssetManager.Instance.bytesDownloaded, PyxAssetManager.Instance.bytesDownloading, PyxAssetManager.Instance.timesDownloading) = (5_300_000, 8_400_000, 1));
        run.Wait(1);
        Picture(run, "download");
    }

    private void Show(GameRun run, string button, string awaited, string picture)
    {
        run.Await(button);
        run.Click(button);
        run.Await(awaited);
        Picture(run, picture);
    }
}
