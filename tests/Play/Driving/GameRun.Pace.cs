using System.Diagnostics;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Login;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Wires;

namespace Runemarch.Tests.Play;

// Frames run as fast as the machine can, and a server answers when the machine lets it. So that no run depends on how busy that is,
// a run's own server goes by the game's clock, and no frame begins while something is on its way to it or from it.
public sealed partial class GameRun
{
    private const double RealStep = 0.001;
    private const double EchoSeconds = 3;

    private static readonly TimeSpan longestSilence = TimeSpan.FromMinutes(1);

    private (Traffic Here, Session? There)? link;
    private TimeSpan serverTime;

    /// <summary>Returns when nothing is under way; no game time passes.</summary>
    public void Settle()
    {
        Spin(() => Host.Errands.AreDone);
        if (testServer is not null)
            AwaitServer(testServer);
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

    private void AwaitServer(TestServer server)
    {
        var net = In(static () => NetManager.Instance);
        var isLinked = net.State is eNetState.Connected or eNetState.Receiving;
        if (link is { } old && (!isLinked || old.Here != net.Traffic))
            AwaitHangUp();
        if (isLinked)
            link ??= (net.Traffic, server.Call(realm => realm.Sessions.FirstOrDefault(session => ((Wire)session.Wire).Traffic.Mark == net.Traffic.Mark)));
        Spin(() => !door!.IsAsked && (net.State != eNetState.Connecting || net.HasNews) && IsQuiet(server, net));
    }

    private void AwaitHangUp()
    {
        Spin(() => link?.There is not { IsClosed: false });
        link = null;
    }

    /// <summary>In this order: the server has taken all, has done with it, and what it has said is here.</summary>
    private bool IsQuiet(TestServer server, NetManager net)
    {
        if (link is not var (here, session))
            return server.Game.IsAtRest;
        if (session is not { IsClosed: false })
            return net.HasNews && server.Game.IsAtRest;
        var wire = (Wire)session.Wire;
        return wire.Traffic.Taken >= here.Sent && server.Game.IsAtRest && !session.IsClosed && (here.Taken >= wire.Traffic.Sent || (net.HasNews && IsWritten(wire)));
    }

    /// <summary>Half of the news would cost the client another frame. More than a socket holds goes only as it is read.</summary>
    private static bool IsWritten(Wire wire) => wire.Unsent is 0 or > Session.MostUnderWay;

    private static void Spin(Func<bool> isOver)
    {
        var began = Stopwatch.GetTimestamp();
        for (var tries = 0; !isOver(); tries++)
        {
            if (Stopwatch.GetElapsedTime(began) > longestSilence)
                throw new InvalidOperationException("The server doesn't answer.");
            Thread.Sleep(tries < 20 ? 0 : 1);
        }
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
