using Runemarch.Client.DevTools;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>What few meet: the console, a member's gifts, the telephone check, and the test screens.</summary>
internal sealed class EditionsTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login", static options => options with { IsEverybodyGameMaster = true, ChecksTelephones = true });
        WalkConsole(run);
        WalkGifts(run);
        WalkTelephone(run);
        WalkTestScreens();
    }

    private void WalkConsole(GameRun run)
    {
        run.Shake();
        run.Click("consoleLine");
        foreach (var line in new[] { "hello", "qqvip 4 0 1" })
        {
            run.Type(line);
            run.Press(Key.Return);
        }
        run.Type("add");
        run.HearServer();
        Picture(run, "console");
        run.Click("consoleGround");
        run.Shake();
    }

    private void WalkGifts(GameRun run)
    {
        Picture(run, "member");
        run.Click("btnQQvip");
        run.Await("btnCollect");
        run.Click("btnCollect");
        run.Wait(3);
        Picture(run, "gift");
        for (var tries = 0; run.Shows("Panel_reward") && tries < 5; tries++)
        {
            run.Click(run.Pixels(0, -610));
            run.Wait(1);
        }
        Picture(run, "gifts");
        run.Click("PANEL_QQvip/btnBack");
    }

    private void WalkTelephone(GameRun run)
    {
        run.Open("config", PanelConfig.eConfigMode.Bind);
        run.Click("inputCellPhoneNum");
        run.Type("0912345678");
        run.Click("btnGetBindNum");
        run.Await("_conformPageBtnYes");
        Picture(run, "outbox");
        run.Click("_conformPageBtnYes");
        run.Wait(1);
        Picture(run, "telephone");
    }

    private void WalkTestScreens()
    {
        using var server = new TestServer(static options => options with { AllowsTypedLogin = true });
        (string Scene, string Picture, string[] Rows)[] screens =
        [
            (SceneTest.Sdk, "sdk", ["One-click trial account", "Facebook"]),
            (SceneTest.Sdk, "mail", ["MobileMail", "Mail modify panel"]),
            (SceneTest.Hall, "hall", ["InitPlugin", "SendLoginRequest "]),
            (SceneTest.Notifications, "notifications", ["Create 5 sec Notification"]),
        ];
        foreach (var (scene, picture, rows) in screens)
        {
            using var run = GameRun.AtTestScreen(scene, server, Device());
            Array.ForEach(rows, run.ClickRow);
            Picture(run, picture);
        }
    }
}
