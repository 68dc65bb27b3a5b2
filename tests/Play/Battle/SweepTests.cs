using System.Runtime.CompilerServices;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class SweepTests
{
    [Theory]
    [InlineData("gui/panels/Panel_battle_store")]
    [InlineData("asset/model/corin")]
    public void What_nobody_has_used_for_its_time_leaves_the_memory_and_comes_back_when_asked_for(string path)
    {
        using var game = new GameRun(firstScene: "gallery");
        var loaded = Load(game, path);
        Sweep(game);
        Assert.True(loaded.IsAlive);

        game.Host.Step(301);
        var held = game.In(static () => Host.Current.Assets.Load<Atlas>("atlas/weapon"));
        Sweep(game);
        Assert.False(loaded.IsAlive);
        Assert.Same(held, game.In(static () => Host.Current.Assets.Load<Atlas>("atlas/weapon")));
        Assert.True(Load(game, path).IsAlive);
    }

    [Fact]
    public void A_battle_that_is_over_leaves_the_memory_with_its_ground()
    {
        using var game = new GameRun();
        var party = new Party(game);
        game.EnterSkirmish();
        party.Begin();
        var (battle, ground) = LookAround(game);
        Party.Decide(game, game.In(static () => BattleGlobal.Instance.MyPlayerTeamID));
        party.Finish();
        game.WaitForLobby();

        game.Host.Step(301);
        game.Wait(1);
        Sweep(game);
        Assert.False(battle.IsAlive);
        Assert.False(ground.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static (WeakReference Battle, WeakReference Ground) LookAround(GameRun game) => game.In(static () =>
        (new WeakReference(SceneBattle.Instance), new WeakReference(Host.Current.FindObject("scenery")!.Find("board")!.GetBelow<FigurePart>()!.Atlas!.Texture)));

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Load(GameRun game, string path) => new(game.In(() => PyxAssetManager.Instance.LoadObject<SceneObject>(path)));

    private static void Sweep(GameRun game) => game.In(static () => PyxUtils.MemFree(eMemFree.all));
}
