using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class SkillEffectTests
{
    /// <summary>A bell that pushes, a rope, a swallowed unit, a bomb: what moves most.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(1, 1)]
    [InlineData(7, 1)]
    [InlineData(7, 2)]
    [InlineData(3, 0)]
    public void What_is_seen_changes_nothing(int hero, int skill)
    {
        var (seen, shown) = Cast(hero, skill, quality: 2);
        var (unseen, hidden) = Cast(hero, skill, quality: 0);
        Assert.Equal(seen, unseen);
        Assert.False(hidden);
        Assert.True(shown);
    }

    [Fact]
    public void Whoever_is_held_drops_when_the_holder_falls()
    {
        const int practiceOfTheToss = 15073;
        using var game = new GameRun();
        game.Step(3);
        _ = new PracticeRun(game, game.In(static () => GameData.Instance.GetStageData(practiceOfTheToss)!));
        var (hero, held) = game.In(static () => (SceneBattle.Instance.CurrentPlayer!, SceneBattle.Instance.chessFactory.CharList.Find(static unit => unit.isNomalUnit() && !unit.IsInTeam(1))!));
        var home = game.In(() => held.GetRoot()!.Position);
        game.In(() => SkillEffects.Current.HoldInHand(hero, [held]));
        game.Wait(0.2);
        Assert.True(Vector3.Distance(home, game.In(() => held.GetRoot()!.Position)) > 0.5f);
        game.In(() => hero.Dead(null, 1));
        game.Wait(1);
        Assert.Equal(home, game.In(() => held.GetRoot()!.Position));
    }

    private static (string Battle, bool Shown) Cast(int hero, int skill, int quality)
    {
        using var game = new GameRun();
        game.Step(3);
        game.In(() => ClientPrefs.ScreenQuality = quality);
        var stage = game.In(() => PracticeRun.FindStages().Find(row => row.needhero[0] == hero && row.sortid == skill + 1)!);
        var practice = new PracticeRun(game, stage);
        Assert.True(practice.Cast(skill));
        Assert.NotNull(game.Host.Drawing.CameraOf(Layers.Overlay));
        return (game.In(Describe), game.In(static () => Enumerable.Range(1, 5).Any(static cast => SkillFx.FindControlledTransform(cast, static _ => true) is not null)));
    }

    private static string Describe() => string.Join('\n', SceneBattle.Instance.chessFactory.CharList
        .Select(static unit => $"{unit.objID} {unit.dataID} at {unit.chessPosition} with {unit.hpBase}, {unit.Mana}")
        .Append(SceneBattle.Instance.RandNum.Next(1_000_000).ToString()));
}
