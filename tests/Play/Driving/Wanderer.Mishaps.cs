using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

// What happens to a player without their doing.
public sealed partial class Wanderer
{
    private const int ActsBetweenMishaps = 120;

    private bool losesNextAnswer;

    private void MeetMishap()
    {
        switch (chance.Next(15))
        {
            case < 3:
                Note("the server hangs up");
                game.Server.Call(static realm => realm.Sessions.ToList().ForEach(realm.Close));
                break;
            case < 6:
                losesNextAnswer = true;
                break;
            case < 8:
                Restart(TimeSpan.FromDays(chance.Next(3) == 0 ? chance.Next(1, 40) : 0));
                break;
            case < 10:
                SleepUntilMidnight();
                break;
            case < 12:
                ChangePlayers();
                break;
            default:
                if (chance.Next(3) == 0)
                    Restart(TimeSpan.Zero);
                StartAnew(chance.Next(2) == 0 ? null : "the window is closed");
                break;
        }
    }

    /// <param name="reason">Null when the program is killed.</param>
    private void StartAnew(string? reason)
    {
        Note($"{reason ?? "the program is killed"}, and started anew");
        timeBefore += game.Host.Clock.Now;
        Use(game.StartAnew(isKilled: reason is null, () => Log.Written += Hear));
    }

    /// <summary>Whatever is going on, the player is sent away, and somebody else goes on in the same program.</summary>
    private void ChangePlayers()
    {
        const double patience = 60;
        // Company would miss them, and nobody can leave who hasn't come in.
        if (turn is not null || !game.In(static () => SceneController.Instance is { isLoading: false, CurScene.SceneName: "lobby" or "battle" }))
            return;
        Note("another player takes over");
        game.In(static () => GameGlobal.Instance.SwitchLogin());
        for (var end = Now + patience; Now < end && !game.In(IsAtTitle); game.Wait(0.5))
        {
            if (Targets().Find(static target => target.Name.StartsWith("Panel_Msgbox", StringComparison.Ordinal) && WaysOut().IsMatch(target.Name)) is { } answer)
                Click(answer);
        }
        if (chance.Next(3) > 0)
            game.In(static () => DeskAccounts.Instance.CreateAccount(""));
    }

    private static bool IsAtTitle() =>
        SceneGlobal.LoginState == eLoginState.Title_Ok && PanelManager.Instance.PanelIsActive("Panel_login") && !PanelManager.Instance.PanelIsActive("Panel_Msgbox");

    /// <summary>The link breaks while a request is under way: the server may have done it or not.</summary>
    private void LoseAnswer()
    {
        if (!losesNextAnswer || !game.In(static () => NetManager.Instance is { IsBlocking: true, IsConnected: true }) || chance.Next(2) == 0)
            return;
        losesNextAnswer = false;
        Note("the link breaks under a request");
        game.In(static () => NetManager.Instance.Disconnect());
    }

    private void Restart(TimeSpan offFor)
    {
        Note($"the server starts anew, {offFor.Days} days later");
        game.Settle();
        game.Server.Restart(offFor);
        ListenToServer();
    }

    /// <summary>The machine sleeps, now and then for weeks, and wakes a few seconds before the new day.</summary>
    private void SleepUntilMidnight()
    {
        // Company has a clock of its own.
        if (turn is not null || game.In(static () => SceneGlobal.LoginState != eLoginState.Map_Ok))
            return;
        var days = chance.Next(4) == 0 ? chance.Next(1, 40) : 0;
        Note($"sleep until midnight, {days} days later");
        var seconds = Math.Max(0, game.Server.Call(static realm => realm.Agenda.SecondsOfDayLeft) - chance.Next(1, 10)) + TimeSpan.FromDays(days).TotalSeconds;
        game.Server.Pass(TimeSpan.FromSeconds(seconds));
        game.Host.Step(seconds);
    }
}
