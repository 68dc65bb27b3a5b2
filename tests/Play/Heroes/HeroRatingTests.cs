using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A hero's page rates its strikes in a word. Whoever buys by it gets what it promises.</summary>
public sealed class HeroRatingTests
{
    /// <summary>So much more in a lower class is felt by nobody.</summary>
    private const double Unfelt = 1.05;

    [Fact]
    public void Whose_strikes_are_rated_higher_strikes_harder()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        var heroes = HeroDataPacket.Instance.DataList.Where(static hero => hero.AttackPower > 0)
            .Select(static hero => (Rating: hero.AttackPower, Unit: GameData.Instance.GetMonsterData(SkinDataPacket.Instance.GetHeroSkin(hero.id, 0)!.MonsterID)!))
            .Select(static hero => (hero.Rating, hero.Unit.name, Blow: BlowOf(hero.Unit, GameData.Instance.GetSkillData(hero.Unit.AttackSkill)!)))
            .ToList();
        Assert.Equal([],
            from low in heroes
            from high in heroes
            where low.Rating < high.Rating && low.Blow > high.Blow * Unfelt
            select $"{low.name}, who strikes for {low.Blow}, is rated below {high.name} with {high.Blow}");
    }

    private static int BlowOf(MonsterGameData unit, SkillGameData strike) =>
        (unit.VAttackDamage * strike.PAttackDamage + unit.VMagicDamage * strike.PMagicDamage) / 100;
}
