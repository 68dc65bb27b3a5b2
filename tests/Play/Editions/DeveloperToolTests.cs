/*
 * Plays a client through the tools of developers: the console that a shake opens, the platform's
 * volume and the test screens with their buttons. Code given to In runs in the client and code
 * given to OnServer in the server, so a test can act on one side and read the outcome on the
 * other. Between the two it calls HearServer, or it would look before the answer is there. The
 * test of the buttons gathers log lines, shown text and secrets over all its presses and judges
 * them together at the end.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.DevTools;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;
using Xunit;
using Console = Runemarch.Client.Framework.VardoConsole.Console;

namespace Runemarch.Tests.Play.Editions;

public sealed class DeveloperToolTests
{
    [Fact]
    public void The_console_opens_completes_remembers_and_runs_the_servers_commands()
    {
        using var run = new GameRun(server: static options => options with { IsEverybodyGameMaster = true });
        // This command is known to the client alone. ExtractParameters takes the name off the
        // line, so "echo hi" comes back as "hi!".
        run.In(static () => Console.AddCommand("echo", "says it", static line => Console.ExtractParameters(line, "echo") + "!", ""));
        Assert.False(run.Shows("consoleLine"));
        run.Shake();
        Assert.Contains("addexp", run.Text("matchedCommands"));
        run.Click("consoleLine");

        var hint = run.Find("suggestion").Get<ConsoleSuggestionView>()!;
        run.In(() => hint.ShowSuggestion(null));
        Assert.False(run.Shows("consoleHint"));
        run.In(() => hint.ShowSuggestion("try qqvip"));
        Assert.Equal((true, "try qqvip"), (run.Shows("consoleHint"), run.Text("consoleHint")));

        // Tab completes "qq" to "qqvip" without a space behind it, hence the space in " 3": the
        // line that is run reads "qqvip 3".
        run.Type("qq");
        Assert.StartsWith("qqvip ", run.Text("matchedCommands"));
        run.Press(Key.Tab);
        run.Type(" 3");
        run.Press(Key.Return);
        run.Type("echo hi");
        run.Press(Key.KeypadEnter);
        run.HearServer();
        Assert.Equal(3, run.In(static () => ManagerQQGame.Instance.BlueVipLevel));
        Assert.EndsWith("qqvip 3\n> [AADDFF]echo hi[-]\nhi!", run.Text("consoleText"));

        // The history runs backwards: the first press brings "echo hi", the second "qqvip 3".
        run.Press(Key.Up);
        run.Press(Key.Up);
        Assert.Equal("qqvip 3", run.Find("consoleLine").Get<TextInput>()!.Text);
        // A second shake leaves the console open. It is gone only after the click on the ground
        // and the motion set by hand, which needs some frames to be noticed.
        run.Shake();
        Assert.True(run.Shows("consoleLine"));
        run.Click("consoleGround");
        ((HeadlessDevice)run.Host.Device).Motion = new DeviceMotion(-Vector3.UnitY, 2 * Vector3.UnitX);
        run.Step(10);
        Assert.False(run.Shows("consoleLine"));
    }

    [Fact]
    public void The_console_explains_its_commands_and_leads_to_any_level()
    {
        using var run = new GameRun(server: static options => options with { IsEverybodyGameMaster = true });
        // The level at the end is reckoned from nothing: 0 and 300 experience make level 7. Any
        // experience from the start would shift it.
        run.OnServer(static (_, player) => player.State.Exp = 0);
        run.Shake();
        run.Click("consoleLine");
        foreach (var line in new[] { "help", "addexp 300" })
        {
            run.Type(line);
            run.Press(Key.Return);
            run.HearServer();
        }
        Assert.Contains("addexp N: that much experience", run.Text("consoleText"));
        Assert.Equal(7, run.In(static () => PlayerGlobal.Instance.level));
    }

    [Fact]
    public void The_volume_that_a_test_screen_sets_is_heard()
    {
        using var run = new GameRun();
        run.In(static () => ZelkPlatform.Instance.SetVolume(0));
        // One setting must reach three places: the platform's own whole number and the audio
        // manager's two fractions, for music and for effects.
        Assert.Equal((0, 0f, 0f), run.In(static () =>
            (ZelkPlatform.Instance.GetVolume(), AudioManager.Instance.GetVolume(AudioSourceType.Bgm), AudioManager.Instance.GetVolume(AudioSourceType.Sfx))));
    }

    [Fact]
    public void An_ordinary_player_meets_none_of_it_and_commands_nothing()
    {
        using var run = new GameRun();
        // Written out as text on the server, so that it stays as it was and a change in any
        // serialized field shows in the comparison.
        var before = run.OnServer(static (_, player) => System.Text.Json.JsonSerializer.Serialize(player.State));

        run.Shake();
        // Sent past the console, which this player doesn't have. So it is the server that has to
        // turn them down.
        run.In(static () => Array.ForEach(["addgold 500", "powerkvq", "qqvip 7 1 1"], NetSenderGlobal.Instance.SendStrCommand));
        run.HearServer();

        Assert.Equal(before, run.OnServer(static (_, player) => System.Text.Json.JsonSerializer.Serialize(player.State)));
        Assert.Null(run.In(static () => Console.instance));
        Assert.False(run.Shows("btnQQvip"));
        Assert.False(run.In(static () => PYXPlugin.Instance.LAN!.Show_MobileVerifty));
    }

    /// <summary>
    /// The number is the least count of different presses, so that a screen that lost its buttons
    /// can't pass by having nothing to press.
    /// </summary>
    [Theory]
    [InlineData(SceneTest.Sdk, 55)]
    [InlineData(SceneTest.Hall, 4)]
    [InlineData(SceneTest.Notifications, 8)]
    public void Every_button_of_a_test_screen_answers_and_no_secret_is_told(string scene, int atLeast)
    {
        using var server = new TestServer(static options => options with { AllowsTypedLogin = true });
        using var run = GameRun.AtTestScreen(scene, server);
        var (lines, pressed, secrets) = (new List<LogLine>(), new HashSet<string>(), new HashSet<string>());
        run.In(() => Log.Written += lines.Add);
        // The hall's key comes with an event and not through LoginMgr, so it is caught here.
        run.In(() => QQGameMobileAgent.Instance.OnResponseJsonEvent += data => secrets.Add(data!.openkey));
        var (shown, common) = ("", new List<string>());

        // The Sdk screen shows other buttons in each mode. The other screens have no modes and go
        // round once, with an empty name.
        foreach (var mode in scene == SceneTest.Sdk ? Enum.GetNames<Demo.ApiMode>() : [""])
        {
            if (mode.Length > 0)
                run.ClickRow(mode);
            var buttons = ButtonsOf(run);
            // The buttons from "Set the nickname" onwards come again in the next mode. They are
            // pressed in the first one and left out after it.
            foreach (var button in buttons.Except(common))
            {
                var before = Rest();
                run.ClickRow(button);
                shown += run.Read();
                // An answer is a new line in the log or a change in what can be read on the
                // screen; one of them is enough.
                Assert.True((lines.Count, run.Read()) != before, $"{mode}: {button} does not answer");
                pressed.Add(mode + button);
                // Read again after each press, since a press may log in and bring new ones.
                secrets.UnionWith(run.In(static () => new[] { LoginMgr.GetAccessToken(), LoginMgr.GetLoginSession() }));
                ClearTheWay(run);
            }
            common = [.. buttons.SkipWhile(static button => button != "Set the nickname")];
        }

        Assert.InRange(pressed.Count, atLeast, 100);
        Assert.DoesNotContain(lines, static line => line.Type == LogType.Exception || line.Text.Contains("Delegate not implemented"));
        // Without a secret the last check would hold for nothing. The notifications are let off.
        Assert.True(scene == SceneTest.Notifications || secrets.Any(static secret => secret.Length > 0));
        var told = shown + string.Concat(lines.Select(static line => line.Text));
        // The last eight characters are sought, so a secret that is told in part, by its end, is
        // found too. Empty ones are passed over, as every text contains them; the others must have
        // eight characters or more.
        Assert.DoesNotContain(secrets, secret => secret.Length > 0 && told.Contains(secret[^8..]));

        // Whatever comes without a press is no answer to the next one.
        (int Lines, string Shown) Rest()
        {
            (int, string) now;
            // Looks twice, a second apart, until neither the count of lines nor the text has
            // changed in between.
            do
            {
                now = (lines.Count, run.Read());
                run.Wait(1);
            }
            while ((lines.Count, run.Read()) != now);
            return now;
        }
    }

    /// <summary>
    /// The buttons that switch the mode are left out, as the test presses them itself. The list is
    /// made up within the client, before anything can change the form.
    /// </summary>
    private static List<string> ButtonsOf(GameRun run) => run.In(() =>
        run.Find("formView").GetAllBelow<Button>().Select(static button => button.Name).Except(Enum.GetNames<Demo.ApiMode>()).ToList());

    /// <summary>
    /// Boxes come before the pages and panels in the list, and each gets half a second to go before
    /// the next is looked for. The toast is switched off directly.
    /// </summary>
    private static void ClearTheWay(GameRun run)
    {
        foreach (var closer in new[] { "_conformPageBtnYes", "_yesnoPageBtnYes", "btnClosePage", "btnCloseAccount", "btnCloseMailAccount", "btnComeAgain" })
        {
            if (!run.Shows(closer))
                continue;
            run.Click(closer);
            run.Wait(0.5);
        }
        run.In(static () => PanelManager.Instance.SetPanelActive("Panel_toast", false));
        run.Step(2);
    }
}
