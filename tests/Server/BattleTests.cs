using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>Whole matches with the game's own battle on every client: the server lets through all that they do, and keeps them in step.</summary>
public sealed class BattleTests : IDisposable
{
    private readonly string _content = ContentFolder.Find();
    private readonly List<Cable> _cables = [];
    private readonly Table _table = new(static options => options);

    public void Dispose()
    {
        _table.Dispose();
        _cables.ForEach(static cable => cable.Dispose());
    }

    /// <summary>Where clients are missing, the computer plays. Somebody watches from the second half-turn on.</summary>
    [Theory]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, 2, 1)]
    [InlineData(ManagerMatch.FIGHT_RANK_1V1, 1, 2)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, 4, 3)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, 2, 5)]
    [InlineData(ManagerMatch.FIGHT_RANK_2V2, 1, 4)]
    public void All_clients_see_the_same_battle_although_links_break(int fightType, int clients, int seed)
    {
        for (var i = 0; i < clients; i++)
        {
            _cables.Add(new Cable(_table.Server.EndPoint));
            _table.Players.Add(new FightingPlayer("127.0.0.1", _cables[i].Port, $"P{i}", seed * 10 + i, _content) { FightType = fightType });
        }
        var first = (FightingPlayer)_table.Players[0];
        _table.PlayUntil(() => first.HalfTurn == 2);
        _table.Players.Add(new FightingPlayer("127.0.0.1", _table.Server.EndPoint.Port, "Eve", 0, _content) { Watched = (int)first.Id });

        var chance = new Random(seed);
        while (!HaveAllFinished())
        {
            var nextCut = first.HalfTurn + chance.Next(3, 8);
            _table.PlayUntil(() => first.HalfTurn >= nextCut || HaveAllFinished());
            var cable = _cables[chance.Next(clients)];
            // Half of the time it is long enough for the server to end a half-turn for the player.
            cable.IsDown = chance.Next(2) == 0;
            cable.Cut();
            var backAt = _table.Seconds + 8;
            _table.PlayUntil(() => _table.Seconds > backAt || HaveAllFinished());
            cable.IsDown = false;
        }
        Assert.Contains("has won", first.Outcome, StringComparison.Ordinal);
        Assert.All(_table.Players, player => Assert.Equal(first.Outcome, ((FightingPlayer)player).Outcome));

        bool HaveAllFinished() => _table.Players.TrueForAll(static player => player.IsFinished);
    }
}
