using System.Diagnostics;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>Whole matches with the game's own battle on every client: the server lets through all that they do, and keeps them in step.</summary>
public sealed class BattleTests : IDisposable
{
    private const double Frame = 1 / 30.0;

    private readonly string _content = ContentFolder.Find();
    private readonly List<Cable> _cables = [];
    private readonly List<FightingPlayer> _players = [];
    private readonly GameServer _server;

    // The clients' clocks run fast, and so does what the server waits for.
    public BattleTests() => _server = GameServer.Start(new ServerOptions
    {
        AllowsTypedLogin = true,
        ContentFolder = _content,
        SearchTime = (0.5, 0.6),
        ThinkingPace = 0.02,
        AbsentTime = 0.1,
        SlowTime = 1,
        ShortestWin = 0,
        PrepareNewcomer = Play.Seeds.Seasoned,
    });

    public void Dispose()
    {
        _players.ForEach(static player => player.Dispose());
        _cables.ForEach(static cable => cable.Dispose());
        _server.Dispose();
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
            _cables.Add(new Cable(_server.EndPoint));
            _players.Add(new FightingPlayer("127.0.0.1", _cables[i].Port, $"P{i}", seed * 10 + i, _content) { FightType = fightType });
        }
        var chance = new Random(seed);
        var nextCut = chance.Next(3, 8);
        var backAt = double.PositiveInfinity;
        var clock = Stopwatch.StartNew();
        while (!_players.TrueForAll(static player => player.IsFinished))
        {
            var now = clock.Elapsed.TotalSeconds;
            Assert.True(now < 60, $"the match stands still at half-turns {string.Join(' ', _players.Select(static player => player.HalfTurn))}");
            if (now > backAt)
            {
                _cables.ForEach(static cable => cable.IsDown = false);
                backAt = double.PositiveInfinity;
            }
            if (_players[0].HalfTurn >= nextCut)
            {
                nextCut += chance.Next(3, 8);
                var cable = _cables[chance.Next(clients)];
                if (chance.Next(2) == 0)
                {
                    // Long enough for the server to end a half-turn for the player.
                    cable.IsDown = true;
                    backAt = now + 0.4;
                }
                cable.Cut();
            }
            if (_players.Count == clients && _players[0].HalfTurn == 2)
                _players.Add(new FightingPlayer("127.0.0.1", _server.EndPoint.Port, "Eve", 0, _content) { Watched = (int)_players[0].Id });
            _players.ForEach(static player => player.Step(Frame));
            if (!_players.Exists(static player => player.IsBusy))
                Thread.Sleep(1);
        }
        Assert.Equal(clients + 1, _players.Count);
        Assert.All(_players, player => Assert.Equal(_players[0].Outcome, player.Outcome));
    }
}
