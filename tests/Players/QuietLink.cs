using System.Diagnostics;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Wires;

namespace Runemarch.Tests.Players;

/// <summary>
/// A client's way to a server of this process. Whoever waits here before each frame goes the same way on every machine, however
/// busy that is: nothing is on its way any more.
/// </summary>
public sealed class QuietLink
{
    private static readonly TimeSpan longestSilence = TimeSpan.FromMinutes(10);

    private (Traffic Here, Session? There)? _link;
    private bool _isMute;

    /// <param name="isAsking">The client still asks the server for something in another way.</param>
    public void Await(GameServer server, NetManager net, Func<bool>? isAsking = null)
    {
        var isLinked = net.State is eNetState.Connected or eNetState.Receiving;
        if (_link is { } old && (!isLinked || old.Here != net.Traffic))
            AwaitHangUp();
        if (isLinked)
            _link ??= (net.Traffic, server.Call(realm => realm.Sessions.FirstOrDefault(session => ((Wire)session.Wire).Traffic.Mark == net.Traffic.Mark)).GetAwaiter().GetResult());
        Spin(() => isAsking?.Invoke() != true && (net.State != eNetState.Connecting || net.HasNews) && IsQuiet(server, net));
    }

    /// <summary>The client has hung up: until the server knows it.</summary>
    public void AwaitHangUp()
    {
        Spin(() => _link?.There is not { IsClosed: false });
        (_link, _isMute) = (null, false);
    }

    /// <summary>The same, but the client itself doesn't know: nobody waits for an answer to what it says.</summary>
    public void GoMute()
    {
        AwaitHangUp();
        _isMute = true;
    }

    /// <summary>Something that the machine does as soon as it can.</summary>
    public static void Spin(Func<bool> isOver)
    {
        var began = Stopwatch.GetTimestamp();
        for (var tries = 0; !isOver(); tries++)
        {
            if (Stopwatch.GetElapsedTime(began) > longestSilence)
                throw new InvalidOperationException("The server doesn't answer.");
            Thread.Sleep(tries < 20 ? 0 : 1);
        }
    }

    /// <summary>In this order: the server has taken all, has done with it, and what it has said is here.</summary>
    private bool IsQuiet(GameServer server, NetManager net)
    {
        if (_link is not var (here, session))
            return server.IsAtRest;
        if (session is not { IsClosed: false })
            return (net.HasNews || _isMute) && server.IsAtRest;
        var wire = (Wire)session.Wire;
        return wire.Traffic.Taken >= here.Sent && server.IsAtRest && !session.IsClosed && (here.Taken >= wire.Traffic.Sent || (net.HasNews && IsWritten(wire)));
    }

    /// <summary>Half of the news would cost the client another frame. More than a socket holds goes only as it is read.</summary>
    private static bool IsWritten(Wire wire) => wire.Unsent is 0 or > Session.MostUnderWay;
}
