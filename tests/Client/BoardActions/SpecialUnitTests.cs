using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class SpecialUnitTests : IDisposable
{
    private readonly TestBattle battle = new();

    public void Dispose() => battle.Dispose();

    [Theory]
    [InlineData(2101, false, 80)]
    [InlineData(2111, false, 80)]
    // While a lesson steers the towers only the other kind strikes.
    [InlineData(2101, true, 100)]
    [InlineData(2111, true, 80)]
    public void A_tower_strikes_at_every_step_of_a_passer_by_who_waits_for_it(int kind, bool isLesson, int hp)
    {
        SceneBattle.isTutorialTowerControl = isLesson;
        var row = battle.Monster(TARGET_TYPE.TOWER);
        row.logicid = kind;
        row.AttackSkill = battle.Skill(new SkillGameData
        {
            VAttackDamage = 10,
            UseRange = 9,
            MiniDistance = 1,
            Distance = 2,
            FireRange = 1,
            DamageLogic = 1,
            HitTime = 0.5f,
            Type = SkillGameData.FLAG_NORMALATTACK,
        }).id;
        var tower = battle.Place(row, 2, 4, 2);
        // Two blows are left for three steps in reach.
        tower.AddAttackTime(1);
        var walker = battle.Place(battle.Monster(), 0, 3);
        walker.isAIControl = false;

        var walk = walker.ResiveMoveInstruction([new(1, 3), new(2, 3), new(3, 3)]);
        walker.AddExclusiveAction(walk);
        var frames = battle.RunToEnd();

        Assert.Equal(hp, walker.hpBase);
        Assert.Equal(new MapVector(3, 3), walker.chessPosition);
        var blows = (100 - hp) / 10;
        Assert.InRange(frames, 12 + blows * 8, 14 + blows * 9);
    }

    [Fact]
    public void A_pick_up_waits_for_the_unit_that_made_it()
    {
        var gifts = new[] { battle.Buff(new BuffGameData()).id, battle.Buff(new BuffGameData()).id };
        var heroRow = battle.Monster(TARGET_TYPE.HERO);
        heroRow.PSkill[0] = battle.Skill(new SkillGameData { Dollor = 25 }).id;
        var maker = battle.PlaceHero(0, 0, heroRow);
        GameData.Instance.GetSkillData(heroRow.PSkill[0])!.Buff = gifts;
        var row = battle.Monster(TARGET_TYPE.SPA, flag: MonsterGameData.FLAG_NO_COLLIDER);
        row.logicid = 6607;
        var coin = battle.Place(row, 2, 2, 1, maker);
        var money = maker.Money;

        battle.Place(battle.Monster(), 2, 2, 2).SetPos(new(2, 2));
        Assert.False(coin.isDead);
        maker.SetPos(new(2, 2));
        Assert.True(coin.isDead);
        Assert.Equal(money + 25, maker.Money);
        Assert.Equal(gifts, maker.GetAllBuff().Select(buff => buff.buffID));
    }

    [Fact]
    public void A_hero_hides_only_on_its_own_hiding_place()
    {
        battle.Buff(new BuffGameData { id = 559 });
        var heroRow = battle.Monster(TARGET_TYPE.HERO);
        heroRow.logicid = 10;
        var hero = battle.PlaceHero(0, 0, heroRow);
        var bush = battle.Monster(TARGET_TYPE.SPA, flag: MonsterGameData.FLAG_NO_COLLIDER);
        bush.id = 4001;
        MonsterDataPacket.Fill([.. MonsterDataPacket.Instance.DataList]);
        battle.Place(bush, 1, 0, 1, hero);
        battle.Place(bush, 2, 0, 1, battle.Place(battle.Monster(), 5, 5));

        var hidden = new List<bool>();
        for (var x = 1; x <= 3; x++)
        {
            hero.SetPos(new(x, 0));
            hidden.Add(hero.ContainBuff(559, 1));
        }
        Assert.Equal([true, false, false], hidden);
    }
}
