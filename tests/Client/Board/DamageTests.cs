/*
 * Pins down how a DamageGroup adds up and what DealDamage makes of it. Tests that need units open
 * a TestBattle, prepare a monster's data row, place units from it, and compare the number returned
 * with the health left, as a shield or a death makes the two differ. Hit builds the simple
 * one-part packets, for the death tests too.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class DamageTests
{
    /// <summary>
    /// Positive results round at the half: 0.49 gives 0, 0.5 gives 1, 30.3 gives 30. Negative ones
    /// aren't the mirror image, as -30.3 gives -31 and not the nearer -30.
    /// </summary>
    [Theory]
    [InlineData(7, 50, 4)]
    [InlineData(-7, 50, -4)]
    [InlineData(1, 49, 0)]
    [InlineData(1, 50, 1)]
    [InlineData(101, 30, 30)]
    // A negative result that needs no rounding moves down all the same.
    [InlineData(100, -30, -31)]
    [InlineData(101, -30, -31)]
    public void Percentages_round_away_from_zero(int value, int percent, int expected) =>
        Assert.Equal(expected, DamageGroup.GetPercentValue(value, percent));

    /// <summary>
    /// C# integer division cuts towards zero and would give -3 for -7 / 2, so the negative case is
    /// the telling one.
    /// </summary>
    [Fact]
    public void Division_rounds_down() => Assert.Equal((-4, 3), (DamageGroup.GetDivideValue(-7, 2), DamageGroup.GetDivideValue(7, 2)));

    [Fact]
    public void A_packet_sums_up_by_type_and_keeps_its_limit()
    {
        using var battle = new TestBattle();
        var packet = new DamageGroup(battle.Place(battle.Monster(), 0, 0));
        packet.AddInfo(10, DamageType.Physical);
        packet.AddInfo(20, DamageType.Magic);
        // Joins the first Physical part, 10 + 20 = 30; the list keeps the order in which the types
        // first came.
        packet.AddInfo(20, DamageType.Physical);
        Assert.Equal([new DamageInfo(30, DamageType.Physical), new DamageInfo(20, DamageType.Magic)], packet.dGroup);
        // Counts in the total, 30 + 20 + 10 = 60, but not in the physical sum, which stays 30.
        packet.trueDamage = 10;
        Assert.Equal((60, 30), (packet.GetBaseTotalDamage(), packet.GetTotalTypeDamage(DamageType.Physical)));
        packet.damageLimit = 40;
        Assert.Equal(40, packet.GetBaseTotalDamage());
        packet.damageLimit = 0;
        packet.AddInfo(-100, DamageType.Real);
        Assert.Equal(0, packet.GetBaseTotalDamage());
    }

    /// <summary>
    /// With PMaxHp at 100 percent the result is the whole health of the unit it was taken from, 100
    /// for the attacker, 200 for the target. SkillParam1 picks the unit when DamageLogic is 1; with
    /// DamageLogic 0 it is the target even at SkillParam1 0.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 200)]
    [InlineData(1, 0, 100)]
    [InlineData(0, 0, 200)]
    public void A_skill_takes_its_share_of_the_right_unit(int damageLogic, int param, int expected)
    {
        using var battle = new TestBattle();
        var attacker = battle.Place(battle.Monster(hp: 100), 0, 0);
        var target = battle.Place(battle.Monster(hp: 200), 0, 1, 2);
        var row = new SkillGameData { DamageLogic = damageLogic, SkillParam1 = param, PMaxHp = 100 };
        Assert.Equal([new DamageInfo(expected, DamageType.Real)], DamageGroup.CreateSkillDamageGroup(row, attacker, target).dGroup);
    }

    /// <summary>
    /// First row: 20 percent off a resistance of 50 leaves 40, the flat 10 leaves 30, and 100 - 30
    /// = 70. Flat before percent would give 68. A resistance that is negative from the start stays
    /// so and adds damage, 100 + 20 = 120.
    /// </summary>
    [Theory]
    // Physical part, target's resistance, penetration in percent and flat, damage.
    [InlineData(100, 50, 20, 10, 70)]
    [InlineData(100, 20, 0, 30, 100)]
    [InlineData(100, -20, 50, 30, 120)]
    [InlineData(30, 50, 0, 0, 0)]
    public void Penetration_lowers_a_resistance_but_not_below_zero(int value, int resist, int percent, int flat, int expected)
    {
        using var battle = new TestBattle();
        var row = battle.Monster();
        row.VAttackResistance = resist;
        var target = battle.Place(row, 0, 0);
        var packet = new DamageGroup(target) { physicPenPer = percent * 0.01f, physicPen = flat };
        packet.AddInfo(value, DamageType.Physical);
        Assert.Equal(expected, target.CalTotalDamage(null, packet));

        // Parts that come to nothing don't eat up the others, and a limit holds for the sum.
        packet.AddInfo(40, DamageType.Magic);
        // In the last row the physical 30 - 50 counts as 0, so 45 remain; carrying the -20 over
        // would leave 25.
        packet.trueDamage = 5;
        Assert.Equal(expected + 45, target.CalTotalDamage(null, packet));
        packet.damageLimit = 10;
        Assert.Equal(10, target.CalTotalDamage(null, packet));
    }

    /// <summary>
    /// Of a hit of 50 the shield of 30 absorbs 30 and health loses 20, yet DealDamage returns the
    /// whole 50.
    /// </summary>
    [Theory]
    [InlineData(20, 20, 0, 10)]
    [InlineData(50, 50, 20, 0)]
    public void The_turns_own_shield_takes_the_first_hits(int hit, int returned, int lost, int left)
    {
        using var battle = new TestBattle();
        var rune = new RunesGameData { id = 1, vShield = 30 };
        RunesDataPacket.Fill(rune);
        var target = battle.Place(battle.Monster(), 0, 0);
        // The slot holds only an id, so the row is filled into RunesDataPacket first.
        target.equipRune[0] = rune.id;
        target.ForceUpdateCharAbility();
        Assert.Equal(30, target.shield);
        Assert.Equal(returned, Hit(battle.Place(battle.Monster(), 0, 1, 2), target, hit));
        Assert.Equal((100 - lost, left), (target.hpBase, target.shield));
    }

    [Fact]
    public void A_basic_attack_feeds_the_attacker_and_is_answered()
    {
        using var battle = new TestBattle();
        var thief = battle.Monster(hp: 1000);
        thief.LifeSteal = 7;
        var thorny = battle.Monster(hp: 1000);
        thorny.AttackReflect = 30;
        var attacker = battle.Place(thief, 0, 0);
        var target = battle.Place(thorny, 0, 1, 2);
        attacker.hpBase = 900;

        var packet = new DamageGroup(attacker) { attackType = AttackType.Attack, trueDamage = 10 };
        packet.AddInfo(100, DamageType.Physical);
        packet.AddInfo(50, DamageType.Magic);
        Assert.Equal(160, attacker.DealDamage(target, packet));
        // The 7 gained matches 7 percent of the physical 100, not of the whole 160. The 48 sent
        // back is 30 percent of all 160, true damage included.
        Assert.Equal((900 + 7 - 48, 840), (attacker.hpBase, target.hpBase));

        // Skills and towers do neither.
        Hit(attacker, target, 100);
        thorny.chartype = TARGET_TYPE.TOWER;
        var tower = battle.Place(thorny, 0, 2, 2);
        // The packet is still a basic attack and the row still has its AttackReflect, so only the
        // tower type can keep the health unchanged.
        attacker.DealDamage(tower, packet);
        Assert.Equal(900 + 7 - 48, attacker.hpBase);
    }

    [Fact]
    public void An_immune_unit_hears_nothing_of_the_hit()
    {
        using var battle = new TestBattle();
        var guard = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_RESIST_SKILL_DAMAGE });
        var target = battle.Place(battle.Monster(), 0, 0);
        var attacker = battle.Place(battle.Monster(), 0, 1, 2);
        target.AddBuff(guard.id, target);
        battle.Run();
        // Shows that the 0 comes from a refusal before the event, not from a hit reduced to 0.
        target.onBeforeDamage += static _ => Assert.Fail("nothing lands");
        Assert.Equal(0, Hit(attacker, target, 50));
        Assert.Equal(0, Hit(attacker, target, 50, AttackType.AttackExt));
    }

    /// <summary>
    /// Friend and foe stand far off, at x = 5, and hear of the kill all the same. The target has
    /// only 10 health, yet the last event tells the full 50.
    /// </summary>
    [Fact]
    public void A_deadly_basic_attack_is_told_in_one_order()
    {
        using var battle = new TestBattle();
        var attacker = battle.Place(battle.Monster(), 0, 0);
        var friend = battle.Place(battle.Monster(), 5, 0);
        var foe = battle.Place(battle.Monster(), 5, 1, 2);
        var target = battle.Place(battle.Monster(hp: 10), 0, 1, 2);
        var heard = new List<string>();
        attacker.onAttackBefore += () => heard.Add("before");
        target.onBeforeDamage += _ => heard.Add("hit");
        target.onDieBefore += () => heard.Add("dying");
        attacker.onKillChar += (_, _) => heard.Add("kill");
        friend.onAllyKillChar += _ => heard.Add("ally");
        foe.onEnemyKillChar += _ => heard.Add("enemy");
        target.onDieAfter += _ => heard.Add("dead");
        attacker.onAttack += _ => heard.Add("attack");
        attacker.onAttackAfter += damage => heard.Add($"after {damage.damageVal}");
        Hit(attacker, target, 50, AttackType.Attack);
        Assert.Equal("before hit dying kill ally enemy dead attack after 50", string.Join(" ", heard));
        Assert.Equal((0, true), (target.hpBase, target.isDead));
        Assert.Equal(0, Hit(attacker, target, 50));
    }

    /// <summary>
    /// Heal returns what was really gained, 1000 - 980 = 20, not the 50 asked for.
    /// </summary>
    [Fact]
    public void Healing_stops_at_the_maximum()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(hp: 1000), 0, 0);
        unit.hpBase = 980;
        Assert.Equal((20, 1000), (unit.Heal(50), unit.hpBase));
    }

    /// <summary>
    /// The summoned unit's 30 is booked on the hero that made it. The player's AttackPoint gets
    /// just the hero's own 70, and 30 + 70 uses up the minion's 100 health, hence one kill.
    /// </summary>
    [Fact]
    public void Statistics_name_who_hit_whom()
    {
        using var battle = new TestBattle();
        var hero = battle.PlaceHero(0, 0);
        var summoned = battle.Place(battle.Monster(), 1, 0, 1, hero);
        var minion = battle.Place(battle.Monster(), 0, 1, 2);
        Hit(summoned, minion, 30);
        Assert.Equal((30, 0), (hero.Record.GetRecordData(RecordType.AttackPointMinion), hero.Record.GetRecordData(RecordType.AttackPoint)));
        Hit(hero, minion, 70);
        Assert.Equal((100, 70, 1), (hero.Record.GetRecordData(RecordType.AttackPointMinion),
            battle.Player.Record.GetRecordData(RecordType.AttackPoint), battle.Player.Record.GetRecordData(RecordType.KillMinion)));
    }

    /// <summary>
    /// The default type is Skill, so effects of a basic attack need AttackType.Attack to be passed.
    /// The result includes what a shield absorbed and is 0 for an immune or dead target.
    /// </summary>
    internal static int Hit(CharObject attacker, CharObject target, int value, AttackType type = AttackType.Skill)
    {
        var packet = new DamageGroup(attacker) { attackType = type };
        packet.AddInfo(value, DamageType.Real);
        return attacker.DealDamage(target, packet);
    }
}
