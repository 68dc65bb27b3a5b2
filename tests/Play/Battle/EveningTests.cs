using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class EveningTests : IDisposable
{
    private readonly GameRun game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Battles_leave_nothing_behind()
    {
        var stage = game.In(static () => PracticeRun.FindStages()[0]);
        var things = new List<int>();
        for (var round = 0; round < 3; round++)
        {
            new PracticeRun(game, stage).Cast(0);
            game.In(static () => GameGlobal.Instance.SwitchLobby());
            game.WaitForLobby();
            game.Wait(3);
            Assert.Null(game.In(static () => SceneBattle.Instance));
            things.Add(game.In(() => game.Host.Roots.Sum(Count)));
        }
        Assert.Equal([things[0], things[0], things[0]], things);
    }

    private static int Count(SceneObject thing) => 1 + thing.Children.Sum(Count);
}
