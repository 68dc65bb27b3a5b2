using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Login;
using Runemarch.Engine;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Play;

// Frames run as fast as the machine can, and a server answers when the machine lets it. So that no run depends on how busy that is,
// a run's own server goes by the game's clock, and no frame begins while something is on its way to it or from it.
public sealed partial class GameRun
{
    private const double RealStep = 0.001;
    private const double EchoSeconds = 3;

    private readonly QuietLink link = new();
    private TimeSpan serverTime;

    /// <summary>Returns when nothing is under way; no game time passes.</summary>
    public void Settle()
    {
        QuietLink.Spin(() => Host.Errands.AreDone);
        if (testServer is not null)
            link.Await(testServer.Game, In(static () => NetManager.Instance), () => door!.IsAsked);
    }

    /// <summary>Nobody touches it, and a frame takes seconds: as long as the link bears it.</summary>
    public void StayOpen(TimeSpan time)
    {
        const double frame = 5;
        for (var left = time.TotalSeconds; left > 0; left -= frame)
            Host.Step(Pace(frame));
    }

    /// <summary>Waits for the server, and says how much of the frame may pass now.</summary>
    private double Pace(double left)
    {
        var length = left;
        // What can't be waited for gets real time.
        if (door is not null && In(() => IsPatching() || (testServer is null && (door.IsAsked || IsStrangeServerAsked()))))
        {
            Thread.Sleep(1);
            length = Math.Min(left, RealStep);
        }
        if (testServer is not null)
            serverTime = testServer.Follow(serverTime, TimeSpan.FromSeconds(length));
        Settle();
        return length;
    }

    /// <summary>A server that the run knows only by its door lives in real time.</summary>
    private static bool IsStrangeServerAsked() => IsLoggingIn() || NetManager.Instance.IsBlocking || IsEchoLate();

    /// <summary>In the other steps of a login the client is busy with itself, or waits for the player.</summary>
    private static bool IsLoggingIn() => SceneGlobal.LoginState switch
    {
        eLoginState.Login or eLoginState.Map => true,
        eLoginState.Scene => PanelRename.RenameInfo is { arg.Length: > 0, isDone: false },
        _ => false,
    };

    /// <summary>The client gives a connection up whose echo stays away for some seconds, and those pass quickly here.</summary>
    private static bool IsEchoLate() =>
        NetManager.Instance.IsConnected && SceneGlobal.lastPingStamp != 0 && Time.RealNow - SceneGlobal.lastPingStamp > EchoSeconds;

    private bool IsPatching() => device.KeepAwake && SceneController.Instance.CurScene is ScenePrelogin;
}
