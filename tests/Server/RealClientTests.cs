/*
 * Runs real players against the server and cuts the link on the way, to show that they recover. A
 * Cable stands between one player and the server's end point, and Table.PlayUntil drives the game
 * until a condition holds, first to reach the moment of the cut and then to reach the end.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>The game's own connection, login and relay against the server, over real sockets.</summary>
public sealed class RealClientTests : IDisposable
{
    // Six half-turns with three moves and six reports each, two heroes and two ends.
    private const int CommandsOfMatch = 6 * 9 + 4;

    private readonly Table _table = new();

    public void Dispose() => _table.Dispose();

    [Fact]
    public void Nothing_is_lost_or_doubled_wherever_the_link_is_cut()
    {
        // Cuts after 1, 9, 17 and so on up to 57 of the 58 commands, one match each.
        for (var cut = 1; cut < CommandsOfMatch; cut += 8)
        {
            using var cable = new Cable(_table.Server.EndPoint);
            var (ada, bob) = (_table.Seat($"A{cut}", cable.Port), _table.Seat($"B{cut}"));
            _table.PlayUntil(() => ada.Commands >= cut);
            cable.Cut();
            _table.PlayUntil(() => ada.IsFinished && bob.IsFinished);
            // The cut stands on both sides only so that a failure names it.
            Assert.Equal((cut, CommandsOfMatch, ada.Order), (cut, bob.Commands, bob.Order));
            Assert.Equal(CommandsOfMatch, ada.Commands);
            _table.Clear();
        }
    }

    [Theory]
    [InlineData(eLoginState.Login)]
    [InlineData(eLoginState.Scene)]
    [InlineData(eLoginState.Map)]
    [InlineData(eLoginState.Map_Ok)]
    public void A_new_player_gets_in_although_the_link_is_cut_on_the_way(eLoginState step)
    {
        using var cable = new Cable(_table.Server.EndPoint);
        var ada = new Visitor("127.0.0.1", cable.Port, $"In{step}");
        _table.Players.Add(ada);
        _table.PlayUntil(() => cable.Connections > 0 && ada.State == step);
        cable.Cut();
        // The second connection has to be asked for: in the Map_Ok case the state alone would
        // already hold before she reconnects.
        _table.PlayUntil(() => cable.Connections > 1 && ada.State == eLoginState.Map_Ok && ada.HasEverything);
    }

    private sealed class Visitor(string address, int port, string account) : OnlinePlayer(address, port, account)
    {
        protected override IEnumerator Play()
        {
            yield break;
        }
    }
}
