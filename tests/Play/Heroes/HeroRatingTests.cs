using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A hero's page rates life, attack and magic in words. Whoever buys by them gets what they promise.</summary>
public sealed class HeroRatingTests
{
    /// <summary>So much more in a lower class is felt by nobody.</summary>
    private const double Unfelt = 1.05;

    [Fact]
    public void Who_is_rated_higher_has_more_of_it()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        var heroes = HeroDataPacket.Instance.DataList.Where(static hero => hero.AttackPower > 0).Select(static hero => (Hero: hero, Unit: UnitOf(hero.id))).ToList();
        Assert.Equal([], Liars("life", static hero => hero.Health, static unit => unit.Hp)
            .Concat(Liars("attack", static hero => hero.AttackPower, static unit => unit.VAttackDamage * GameData.Instance.GetSkillData(unit.AttackSkill)!.PAttackDamage / 100))
            .Concat(Liars("magic", static hero => hero.AbilityPower, static unit => unit.VMagicDamage)));

        IEnumerable<string> Liars(string what, Func<HeroGameData, int> rating, Func<MonsterGameData, int> number) =>
            from low in heroes
            from high in heroes
            where rating(low.Hero) < rating(high.Hero) && number(low.Unit) > number(high.Unit) * Unfelt
            select $"{low.Unit.name}'s {what}, {number(low.Unit)}, is rated below {high.Unit.name}'s {number(high.Unit)}";
    }

    private static MonsterGameData UnitOf(int hero) => GameData.Instance.GetMonsterData(SkinDataPacket.Instance.GetHeroSkin(hero, 0)!.MonsterID)!;
}
