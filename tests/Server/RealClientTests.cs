using System.Collections;
using System.Diagnostics;
using Runemarch.Client.Boot;
using Runemarch.Server;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>The game's own connection, login and relay against the server, over real sockets.</summary>
public sealed class RealClientTests : IDisposable
{
    // Six half-turns with three moves and six reports each, two heroes and two ends.
    private const int CommandsOfMatch = 6 * 9 + 4;

    private readonly GameServer _server = GameServer.Start(new ServerOptions { AllowsTypedLogin = true, ShortestWin = 0 });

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

    [Theory]
    [InlineData(eLoginState.Login)]
    [InlineData(eLoginState.Scene)]
    [InlineData(eLoginState.Map)]
    [InlineData(eLoginState.Map_Ok)]
    public void A_new_player_gets_in_although_the_link_is_cut_on_the_way(eLoginState step)
    {
        using var cable = new Cable(_server.EndPoint);
        using var ada = new Visitor("127.0.0.1", cable.Port, $"In{step}");
        PlayOn(() => cable.Connections > 0 && ada.State == step, ada);
        cable.Cut();
        PlayOn(() => cable.Connections > 1 && ada.State == eLoginState.Map_Ok && ada.HasEverything, ada);
    }

    /// <summary>The clients' clocks run fast, so that their pauses cost the test little.</summary>
    private static void PlayOn(Func<bool> until, params OnlinePlayer[] players)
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

    private sealed class Visitor(string address, int port, string account) : OnlinePlayer(address, port, account)
    {
        protected override IEnumerator Play()
        {
            yield break;
        }
    }
}
