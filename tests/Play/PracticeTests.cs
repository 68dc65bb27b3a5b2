using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class PracticeTests
{
    public static TheoryData<int> Stages()
    {
        using var game = new GameRun();
        return new TheoryData<int>(game.In(static () => PracticeRun.FindStages().ConvertAll(static row => row.id)));
    }

    [Theory]
    [MemberData(nameof(Stages))]
    public void Every_skill_can_be_practised_with_taps_alone(int id)
    {
        using var game = new GameRun();
        game.Step(3);
        var stage = game.In(() => GameData.Instance.GetStageData(id)!);
        var practice = new PracticeRun(game, stage);
        var index = stage.sortid - 1;
        var hero = game.In(static () => SceneBattle.Instance.CurrentPlayer!);
        var (mana, price) = game.In(() => (hero.Mana, hero.GetHeroSkill(index)!.skillData!.NeedMp));
        Assert.True(practice.Cast(index), $"{hero.name} finds nothing to use it on");
        Assert.Equal(mana - price, game.In(() => hero.Mana));
    }
}
