using System.Diagnostics;
using Runemarch.Server;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>The game's own connection, login and relay against the server, over real sockets.</summary>
public sealed class RealClientTests : IDisposable
{
    // Six half-turns with three moves and six reports each, two heroes and two ends.
    private const int CommandsOfMatch = 6 * 9 + 4;

    private readonly GameServer _server = GameServer.Start(new ServerOptions { AllowsTypedLogin = true });

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Nothing_is_lost_or_doubled_wherever_the_link_is_cut()
    {
        for (var cut = 1; cut < CommandsOfMatch; cut += 8)
        {
            using var cable = new Cable(_server.EndPoint);
            using var ada = new ScriptedPlayer("127.0.0.1", cable.Port, $"A{cut}");
            using var bob = new ScriptedPlayer("127.0.0.1", _server.EndPoint.Port, $"B{cut}");
            PlayOn(() => ada.Commands >= cut, ada, bob);
            cable.Cut();
            PlayOn(() => ada.IsFinished && bob.IsFinished, ada, bob);
            Assert.Equal((cut, CommandsOfMatch, ada.Order), (cut, bob.Commands, bob.Order));
            Assert.Equal(CommandsOfMatch, ada.Commands);
        }
    }

    /// <summary>The clients' clocks run fast, so that their pauses cost the test little.</summary>
    private static void PlayOn(Func<bool> until, params ScriptedPlayer[] players)
    {
        var clock = Stopwatch.StartNew();
        while (!until())
        {
            Assert.True(clock.Elapsed.TotalSeconds < 20, "the match stands still");
            foreach (var player in players)
                player.Step(0.02);
            Thread.Sleep(1);
        }
    }
}
