using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A hero's page rates its strikes and its life in a word. Whoever buys by it gets what it promises.</summary>
public sealed class HeroRatingTests
{
    /// <summary>So much more in a lower class is felt by nobody.</summary>
    private const double Unfelt = 1.05;

    [Fact]
    public void Whose_strikes_are_rated_higher_strikes_harder() =>
        Compare(static hero => hero.AttackPower, static unit => BlowOf(unit, GameData.Instance.GetSkillData(unit.AttackSkill)!));

    [Fact]
    public void Whose_life_is_rated_higher_has_more() => Compare(static hero => hero.Health, static unit => unit.Hp);

    private static void Compare(Func<HeroGameData, int> rate, Func<MonsterGameData, int> measure)
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        var heroes = HeroDataPacket.Instance.DataList.Where(hero => rate(hero) > 0)
            .Select(hero => (Rating: rate(hero), Unit: GameData.Instance.GetMonsterData(SkinDataPacket.Instance.GetHeroSkin(hero.id, 0)!.MonsterID)!))
            .Select(hero => (hero.Rating, hero.Unit.name, Worth: measure(hero.Unit)))
            .ToList();
        Assert.Equal([],
            from low in heroes
            from high in heroes
            where low.Rating < high.Rating && low.Worth > high.Worth * Unfelt
            select $"{low.name} with {low.Worth} is rated below {high.name} with {high.Worth}");
    }

    private static int BlowOf(MonsterGameData unit, SkillGameData strike) =>
        (unit.VAttackDamage * strike.PAttackDamage + unit.VMagicDamage * strike.PMagicDamage) / 100;
}
