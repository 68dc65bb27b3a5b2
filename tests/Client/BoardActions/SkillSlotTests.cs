using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class SkillSlotTests : IDisposable
{
    private readonly TestBattle battle = new();

    public void Dispose() => battle.Dispose();

    [Fact]
    public void A_row_fills_the_slots_that_it_has_skills_for()
    {
        var (first, third, attack) = (Skill(), Skill(), Skill());
        var row = battle.Monster(TARGET_TYPE.HERO);
        (row.Skill[0], row.Skill[2], row.AttackSkill) = (first, third, attack);
        var hero = battle.PlaceHero(0, 0, row);

        Assert.Equal([attack, first, null, third, null, null], Enumerable.Range(0, 6).Select(i => hero.GetOwnSkill(i)?.skillID));
        Assert.Equal(3, hero.GetOwnSkillState(third)!.indexInChar);
        Assert.Null(hero.GetOwnSkill(6));
        Assert.Null(hero.GetSummonerSkill(0));
    }

    [Fact]
    public void Runes_and_weapons_put_other_skills_in_place()
    {
        var (plain, better) = (battle.Buff(new BuffGameData()).id, battle.Buff(new BuffGameData()).id);
        var runeBuff = battle.Buff(new BuffGameData()).id;
        var row = battle.Monster(TARGET_TYPE.HERO);
        (row.PSkill[0], row.PSkill[1]) = (Skill(plain), Skill(better));
        (row.Skill[2], row.Skill[3]) = (Skill(), Skill());
        RunesDataPacket.Fill(new RunesGameData { id = 1, InsteadSpot = 2, Buff = [runeBuff] }, new RunesGameData { id = 2, InsteadSpot = 9 });
        Records.Current = new Armoury(new WeaponGameData { id = 1, InsteadSkill = 3, InsteadSpot = 4 });

        var hero = battle.Board.CreateCharObj(row.id, MapVector.zero)!;
        hero.SetEquipRune(2, -1);
        hero.SetEquipRune(1, -1);
        hero.equipWeapon[0] = 1;
        hero.ForceUpdateCharAbility();

        Assert.Equal(row.PSkill[1], hero.passiveSkillID);
        Assert.Equal([better, runeBuff], hero.GetAllBuff().Select(buff => buff.buffID));
        Assert.Equal(row.Skill[3], hero.GetHeroSkill(2)!.skillID);
        Assert.Equal(7, hero.ReplaceWeaponSkill(2, 7));
    }

    [Fact]
    public void The_passive_skill_comes_back_after_a_death()
    {
        var aura = battle.Buff(new BuffGameData());
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.PSkill[0] = Skill(aura.id);
        var hero = battle.PlaceHero(0, 0, row);
        Assert.True(hero.ContainBuff(aura.id, 1));

        hero.DisablePassiveSkill();
        Assert.Equal((0, false), (hero.passiveSkillID, hero.ContainBuff(aura.id, 1)));
        hero.ForceUpdateCharAbility();
        Assert.True(hero.ContainBuff(aura.id, 1));
    }

    [Fact]
    public void A_form_keeps_its_slots_while_the_unit_wears_another()
    {
        var (own, wild, attack) = (Skill(), Skill(), Skill());
        var beast = battle.Monster(TARGET_TYPE.HERO);
        (beast.Skill[0], beast.AttackSkill) = (wild, attack);
        var row = battle.Monster(TARGET_TYPE.HERO);
        (row.Skill[0], row.AttackSkill) = (own, attack);
        var change = battle.Buff(new BuffGameData { TriggerTime = BUFF_TRIGGER.TRANSFORM, TriggerArg = beast.id });
        var hero = battle.PlaceHero(0, 0, row);

        hero.AddBuff(change.id, hero);
        hero.ForceUpdateCharAbility();
        var wildSlot = hero.GetHeroSkill(0)!;
        Assert.Equal((beast.id, wild), (hero.dataID, wildSlot.skillID));

        hero.RemoveBuff(change.id, -1);
        hero.ForceUpdateCharAbility();
        var ownSlot = hero.GetHeroSkill(0)!;
        Assert.Equal((row.id, own), (hero.dataID, ownSlot.skillID));

        // The slot stands among the unit's own and among those of the form: it is counted twice.
        ownSlot.cooldownTurns = 5;
        hero.OnTeamStartTurn(2);
        Assert.Equal(3, (int)ownSlot.cooldownTurns);
    }

    private int Skill(params int[] buffs) => battle.Skill(new SkillGameData { Buff = buffs }).id;
}
