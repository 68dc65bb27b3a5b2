/*
 * Checks how a unit's abilities come from its data row, runes and buffs, and what turns, forms,
 * ownership and lessons do to it. Each test builds a battle of its own, fills in the rows it
 * needs, places units and compares several values at once as a tuple. A buff's effect on abilities
 * is read only after battle.Run or ForceUpdateCharAbility has worked it in, so a new test has to
 * do the same.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class AbilityTests
{
    [Fact]
    public void Runes_and_buffs_raise_by_percent_of_the_sum()
    {
        using var battle = new TestBattle();
        // Fixed amounts are added before percentages: 900 from the row and 100 from the first rune
        // make the 1000 that the 10 % is taken of.
        RunesDataPacket.Fill(new RunesGameData { id = 1, vHp = 100, pHp = 10 }, new RunesGameData { id = 2, pAttackDamage = 30 });
        var weak = battle.Buff(new BuffGameData { PAttackDamage = -60, PAttackResistance = 50 });
        var row = battle.Monster(hp: 900);
        row.VAttackDamage = 101;
        row.VAttackResistance = -20;
        var unit = battle.Place(row, 0, 0);
        (unit.equipRune[0], unit.equipRune[5]) = (1, 2);
        unit.ForceUpdateCharAbility();
        // 10 % of 1000; 30 % of 101 is 30.3.
        Assert.Equal((1100, 131), (unit.maxHp, unit.physicalDamage));

        // Percentages of runes and buffs are added up, not applied in turn: 30 − 60 gives −30 %.
        // Taking 60 % off the 131 from before would leave about 52.
        unit.AddBuff(weak.id, unit);
        unit.ForceUpdateCharAbility();
        // −30 % of 101 rounds down to −31; a negative resistance isn't changed by percent.
        Assert.Equal((70, -20), (unit.physicalDamage, unit.physicalResist));
    }

    [Fact]
    public void A_rise_is_given_and_a_fall_takes_only_what_is_over()
    {
        using var battle = new TestBattle();
        var strong = battle.Buff(new BuffGameData { VMaxHp = 200, Speed = 2, Flag = BuffGameData.FLAG_UNIQUE });
        var hurt = battle.Place(battle.Monster(hp: 800), 0, 0);
        var whole = battle.Place(battle.Monster(hp: 800), 1, 0, 2);
        // One unit is hurt and one is whole, because a higher maximum gives both the same 200
        // points (500 to 700, 800 to 1000), while its end treats them differently.
        hurt.hpBase = 500;
        foreach (var unit in new[] { hurt, whole })
            unit.AddBuff(strong.id, unit);
        battle.Run();
        Assert.Equal((700, 1000), (hurt.hpBase, whole.hpBase));
        // Team 1 has its turn: only its unit may use the new steps at once.
        Assert.Equal((5, 3, 5), (hurt.moveSpeed, whole.moveSpeed, whole.moveMax));

        // With the maximum back at 800, the unit at 700 keeps everything and the one at 1000 drops
        // to 800. Steps already handed out aren't taken back, so moveSpeed stays at 5.
        hurt.RemoveBuff(strong.id, 1);
        whole.RemoveBuff(strong.id, 1);
        battle.Run();
        Assert.Equal((700, 800, 5), (hurt.hpBase, whole.hpBase, hurt.moveSpeed));
    }

    /// <summary>
    /// The mana of the turn and of the buff are added and then limited: 9 + 5 = 14 becomes 10, and
    /// 2 − 5 = −3 becomes 0.
    /// </summary>
    [Theory]
    [InlineData(9, 5, 10)]
    [InlineData(2, -5, 0)]
    public void Mana_of_a_turn_stays_between_0_and_10(int ofTurn, int ofBuff, int expected)
    {
        using var battle = new TestBattle();
        battle.Stage.mana = ofTurn;
        var gift = battle.Buff(new BuffGameData { MaxMp = ofBuff });
        var hero = battle.PlaceHero(0, 0);
        hero.AddBuff(gift.id, hero);
        battle.Run();
        Assert.Equal(expected, hero.maxMana);
        hero.DoResetCharTurnAbility(false);
        // Spending more than there is stops at 0 as well.
        hero.AddMana(-100);
        Assert.Equal(0, hero.Mana);
    }

    [Fact]
    public void An_own_turn_brings_mana_money_steps_and_attacks()
    {
        using var battle = new TestBattle();
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.income = 25;
        var hero = battle.PlaceHero(0, 0, row);
        var money = hero.Money;
        hero.AddMana(-2);
        hero.isActionMoved = true;
        // The other team's start changes nothing: mana stays at 1, income isn't paid, and a unit
        // marked as moved still has no steps.
        hero.OnTeamStartTurn(2);
        Assert.Equal((1, 0, money), (hero.Mana, hero.moveSpeed, hero.Money));
        // Its own start adds 3 mana to the 1 that was left, pays the income of 25 and gives the
        // steps back.
        hero.OnTeamStartTurn(1);
        Assert.Equal((4, 3, money + 25, false), (hero.Mana, hero.moveSpeed, hero.Money, hero.isActionAttacked));
        // Nine more turns at 3 mana each would go far beyond the maximum, so this shows that the
        // rise stops there.
        for (var turn = 0; turn < 9; turn++)
            hero.OnTeamStartTurn(1);
        Assert.Equal(battle.Stage.max_mana, hero.Mana);
    }

    [Fact]
    public void A_form_changes_what_the_unit_is_and_not_how_strong()
    {
        using var battle = new TestBattle();
        // The form differs from the hero in kind, volume, weight and collision, and also has 5000
        // hit points, so a wrongly copied maximum would show up.
        var form = battle.Monster(TARGET_TYPE.MINION, 5000, 2, MonsterGameData.FLAG_NO_COLLIDER);
        form.weight = 9;
        var change = battle.Buff(new BuffGameData { TriggerTime = BUFF_TRIGGER.TRANSFORM, TriggerArg = form.id, Duration = 1 });
        var unit = battle.Place(battle.Monster(TARGET_TYPE.HERO, 300), 0, 0);
        unit.AddBuff(change.id, unit);
        battle.Run();
        Assert.Equal((form.id, 2, 9, 300, true, false), (unit.dataID, unit.volume, unit.weight, unit.maxHp, unit.IsStatusNoCollision(), unit.isHero()));
        // The buff lasts for one end of turn. When it goes, transID returns to 0 and the unit has
        // its own volume, weight and kind again.
        unit.OnTeamEndTurn(1);
        battle.Run();
        Assert.Equal((0, 1, 0, true), (unit.transID, unit.volume, unit.weight, unit.isHero()));
    }

    [Fact]
    public void Conversions_read_the_finished_abilities_and_not_each_other()
    {
        using var battle = new TestBattle();
        var toDamage = battle.Buff(Conversion(AbilityType.vAttackDamage, static row => row.VMaxHp = 100));
        var toMagic = battle.Buff(Conversion(AbilityType.vMagicDamage, static row => row.PAttackDamage = 50));
        var row = battle.Monster(hp: 450);
        row.VAttackDamage = 10;
        var unit = battle.Place(row, 0, 0);
        // The second application adds nothing here: 450 hit points give 4 points of damage on top
        // of the row's 10.
        unit.AddBuff(toDamage.id, unit);
        unit.AddBuff(toDamage.id, unit);
        unit.AddBuff(toMagic.id, unit);
        battle.Run();
        // Magic damage is half of the 10 that stood before any conversion; half of the converted
        // 14 would be 7. The 50 isn't applied as an ordinary bonus to physical damage either.
        Assert.Equal((14, 5), (unit.physicalDamage, unit.magicDamage));

        // The rate of a conversion is no shield.
        unit.AddBuff(battle.Buff(Conversion(AbilityType.vAttackDamage, static row => row.VShield = 100)).id, unit);
        battle.Run();
        // The damage object is handed straight to OnBeforeDamage, where a working shield of 100
        // would have lowered the 30.
        var hit = new Damage(AttackType.Attack, 30, 0);
        unit.OnBeforeDamage(hit);
        Assert.Equal(30, hit.damageVal);

        // The trigger argument names the ability that gains; the field set by the callback names
        // the source and holds the rate.
        static BuffGameData Conversion(AbilityType into, Action<BuffGameData> from)
        {
            var row = new BuffGameData { Flag = BuffGameData.FLAG_CONVER_PROPERTY, TriggerTime = BUFF_TRIGGER.CONVER_PROPERTY, TriggerArg = (int)into };
            from(row);
            return row;
        }
    }

    [Fact]
    public void An_immune_unit_keeps_its_attack_and_takes_the_other_states()
    {
        using var battle = new TestBattle();
        // One buff carries two states, so the test shows that immunity strikes out a single flag
        // and doesn't refuse the whole buff.
        var bound = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_NO_ATTACK | BuffGameData.FLAG_NO_MOVE });
        var unit = battle.Place(battle.Monster(flag: MonsterGameData.FLAG_IMMUNE_NO_ATTACK), 0, 0);
        unit.AddBuff(bound.id, unit);
        battle.Run();
        Assert.Equal((false, true), (unit.IsMagicNoAttack(), unit.IsMagicNoMove()));
    }

    [Fact]
    public void Units_belong_to_players_teams_or_nobody()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0, 2);
        Assert.Equal((2, 0u, false), (unit.ownTeamID, unit.ownPlayerID, unit.isMyPlayerControl));
        unit.ownTeamID = CharObject.NEUTRAL_TEAM;
        Assert.Null(unit.GetBattlePlayer());
        Assert.Equal(99, unit.ownTeamID);
        // Tuple items are evaluated from left to right: PlaceHero has to run first, since it puts
        // the hero at index 1 of CharList.
        Assert.Equal((7u, true), (battle.PlaceHero(1, 0).ownPlayerID, battle.Board.CharList[1].isMyPlayerControl));
        // A life of 0 turns ends at once, without waiting for a turn to pass.
        unit.SetLifeTurn(0);
        Assert.True(unit.isDead);
    }

    [Fact]
    public void Lessons_count_nothing()
    {
        using var battle = new TestBattle();
        var hero = battle.PlaceHero(0, 0);
        // The fight becomes a lesson only after the hero is placed. From then on neither the sum
        // nor the maximum moves, and the HP record keeps its 100.
        Runemarch.Client.Net.ManagerMatch.Instance.FightType = Runemarch.Client.Net.ManagerMatch.FIGHT_TUTORIAL;
        hero.AddRecordData(RecordType.TotalMove, 3);
        hero.GreaterRecordData(RecordType.HP, 99999);
        Assert.Equal((0, 100), (hero.Record.GetRecordData(RecordType.TotalMove), hero.Record.GetRecordData(RecordType.HP)));
    }
}
