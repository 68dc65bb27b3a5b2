/*
 * Checks the life of buffs on a unit: how long they last, how applications stack, which one a
 * group keeps, and how shields, blocks and invisibility are used up. Tests add buffs through
 * AddBuff with a row's ID and the unit that gives it, then let turns end or hits land through
 * DamageTests.Hit. Stacks turns what is left into a short text, one number for each entry, which
 * the tables compare.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class BuffTests
{
    [Theory]
    [InlineData(2, 2)]
    [InlineData(1, 1)]
    [InlineData(0, 0)]
    public void A_buff_lasts_so_many_ends_of_team_turns(int duration, int ends)
    {
        using var battle = new TestBattle();
        var row = battle.Buff(new BuffGameData { Duration = duration });
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.AddBuff(row.id, unit);
        // Ends of team 1 and team 2 alternate, and both count towards the duration. A duration of
        // 0 has no end, so the loop stops at its limit of 20.
        var lived = 0;
        for (; unit.ContainBuff(row.id, 1) && lived < 20; lived++)
            unit.OnTeamEndTurn(1 + lived % 2);
        Assert.Equal(ends == 0 ? 20 : ends, lived);
    }

    [Theory]
    // Flags of the row; stacks after three applications in one turn, and after another one a turn later.
    [InlineData(0, 0, "3", "3 1")]
    [InlineData(0, 2, "2", "2 1")]
    [InlineData(BuffGameData.FLAG_INGNORE_STACK, 0, "3", "4")]
    [InlineData(BuffGameData.FLAG_INDEPENDENT, 0, "1 1 1", "1 1 1 1")]
    [InlineData(BuffGameData.FLAG_UNIQUE, 0, "1", "1")]
    public void Applications_stack_or_stand_side_by_side(int flag, int limit, string sameTurn, string laterOn)
    {
        using var battle = new TestBattle();
        // A duration of 5 outlives the single end of turn below, so a changed result comes from
        // stacking and not from a buff running out.
        var row = battle.Buff(new BuffGameData { Duration = 5, Flag = flag, StackLimit = limit });
        var unit = battle.Place(battle.Monster(), 0, 0);
        for (var i = 0; i < 3; i++)
            unit.AddBuff(row.id, unit);
        Assert.Equal(sameTurn, Stacks(unit));
        // After this the first entry has less time left than a new application. A plain buff then
        // starts a second entry, "3 1", while FLAG_INGNORE_STACK joins the old one to make 4. The
        // limit holds for each entry, so "2" becomes "2 1".
        unit.OnTeamEndTurn(1);
        unit.AddBuff(row.id, unit);
        Assert.Equal(laterOn, Stacks(unit));
    }

    [Fact]
    public void A_group_keeps_its_highest_buff()
    {
        using var battle = new TestBattle();
        var low = battle.Buff(new BuffGameData { Group = 2, Level = 5 });
        var high = battle.Buff(new BuffGameData { Group = 2, Level = 6 });
        var other = battle.Buff(new BuffGameData { Group = 2, Level = 6 });
        var unit = battle.Place(battle.Monster(), 0, 0);
        Assert.NotNull(unit.AddBuff(low.id, unit));
        Assert.NotNull(unit.AddBuff(high.id, unit));
        // A lower level is refused with null while a higher one is there, but an equal level
        // replaces it: other takes the place of high.
        Assert.Null(unit.AddBuff(low.id, unit));
        Assert.NotNull(unit.AddBuff(other.id, unit));
        Assert.Equal((1, true), (unit.GetBuffCount(), unit.ContainBuff(other.id, 1)));
        // An ID without a row gives null and no exception.
        Assert.Null(unit.AddBuff(9999, unit));
    }

    /// <summary>
    /// What a shield has absorbed stays counted when a stack goes. Two stacks hold 200: after a hit
    /// of 150, losing one leaves room for 100, which is already used up, so the 40 goes through.
    /// After a hit of only 50 there are 50 left, which stop the 40 and keep the buff with 10.
    /// </summary>
    [Theory]
    // Stacks of 100, hits, hit points that each takes.
    [InlineData(1, "30 90", "0 20", false)]
    [InlineData(1, "100 5", "0 5", false)]
    [InlineData(2, "150 -1 40", "0 0 40", false)]
    [InlineData(2, "100 -1 40", "0 0 40", false)]
    [InlineData(2, "50 -1 40", "0 0 0", true)]
    public void A_shield_holds_what_it_has_left(int stacks, string hits, string expected, bool isLeft)
    {
        // −1 stands for a stack that is taken away.
        using var battle = new TestBattle();
        var row = battle.Buff(new BuffGameData { VShield = 100 });
        var unit = battle.Place(battle.Monster(hp: 1000), 0, 0);
        var attacker = battle.Place(battle.Monster(), 0, 1, 2);
        for (var i = 0; i < stacks; i++)
            unit.AddBuff(row.id, unit);
        battle.Run();

        var taken = new List<int>();
        foreach (var hit in hits.Split(' ').Select(int.Parse))
        {
            // Measured anew for each step, so each number is the loss of that step alone and not a
            // running total.
            var before = unit.hpBase;
            if (hit < 0)
                unit.RemoveBuff(row.id, 1);
            else
                DamageTests.Hit(attacker, unit, hit);
            battle.Run();
            taken.Add(before - unit.hpBase);
        }
        Assert.Equal((expected, isLeft), (string.Join(" ", taken), unit.GetBuffCount() == 1));
    }

    [Fact]
    public void A_block_stops_one_skill_hit_a_stack()
    {
        using var battle = new TestBattle();
        var row = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_BLOCK_SKILL });
        var unit = battle.Place(battle.Monster(), 0, 0);
        var attacker = battle.Place(battle.Monster(), 0, 1, 2);
        unit.AddBuff(row.id, unit);
        unit.AddBuff(row.id, unit);
        // A plain attack passes the block, costs 10 and uses no stack. The next two hits, a skill
        // and an AttackExt, use one stack each and do no harm.
        DamageTests.Hit(attacker, unit, 10, AttackType.Attack);
        DamageTests.Hit(attacker, unit, 10);
        DamageTests.Hit(attacker, unit, 10, AttackType.AttackExt);
        Assert.Equal((90, 0), (unit.hpBase, unit.GetBuffCount()));
        // With both stacks gone, the same skill hit costs 10 again.
        DamageTests.Hit(attacker, unit, 10);
        Assert.Equal(80, unit.hpBase);
    }

    /// <summary>
    /// The unit holds an entry of 3 and a newer one of 1. Removing 2 skips the newer, which has too
    /// few, and leaves "1 1". Nobody has 4, and stacks aren't gathered across entries, so nothing
    /// goes; 0 removes nothing either, and −1 removes all 4.
    /// </summary>
    [Theory]
    [InlineData(2, 2, "1 1")]
    [InlineData(4, 0, "3 1")]
    [InlineData(0, 0, "3 1")]
    [InlineData(-1, 4, "")]
    public void Stacks_go_from_the_newest_that_has_enough(int count, int removed, string left)
    {
        using var battle = new TestBattle();
        var row = battle.Buff(new BuffGameData { Duration = 5 });
        var unit = battle.Place(battle.Monster(), 0, 0);
        for (var i = 0; i < 3; i++)
            unit.AddBuff(row.id, unit);
        unit.OnTeamEndTurn(1);
        unit.AddBuff(row.id, unit);
        Assert.Equal(removed, unit.RemoveBuff(row.id, count));
        Assert.Equal(left, Stacks(unit));
    }

    [Fact]
    public void Damage_and_foes_end_their_buffs()
    {
        using var battle = new TestBattle();
        var hidden = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_INVISIBLE });
        var curse = battle.Buff(new BuffGameData());
        var unit = battle.Place(battle.Monster(), 0, 0);
        var foe = battle.Place(battle.Monster(), 5, 5, 2);
        unit.AddBuff(hidden.id, unit);
        // The foe is named as the giver, which is what RemoveEnemyBuff goes by later on.
        unit.AddBuff(curse.id, foe);
        battle.Run();
        Assert.Equal((true, false), (unit.IsInvisible(foe, false), unit.IsInvisible(unit, false)));
        // One point of damage is enough to end invisibility; the curse stays until it is removed
        // as a foe's buff.
        DamageTests.Hit(foe, unit, 1);
        Assert.False(unit.IsInvisible(foe, false));
        unit.RemoveEnemyBuff(1);
        Assert.Equal(0, unit.GetBuffCount());
    }

    [Fact]
    public void Handlers_of_one_hit_are_those_that_were_there()
    {
        // The shield is used up and leaves; its block still answers the same hit, a buff that comes now doesn't.
        using var battle = new TestBattle();
        var both = battle.Buff(new BuffGameData { VShield = 5, Flag = BuffGameData.FLAG_BLOCK_SKILL });
        var late = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_BLOCK_SKILL });
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.AddBuff(both.id, unit);
        battle.Run();
        // Subscribed after the first buff is at work, so the second block arrives in the middle of
        // the hit. Had it answered too, it would be used up and ContainBuff would be false.
        unit.onBeforeDamage += _ => unit.AddBuff(late.id, unit);
        DamageTests.Hit(battle.Place(battle.Monster(), 0, 1, 2), unit, 20);
        // Without the old block, 15 of the 20 points would get past the shield of 5.
        Assert.Equal((100, true), (unit.hpBase, unit.ContainBuff(late.id, 1)));
    }

    /// <summary>
    /// Entries marked isBuffDie are left out, so the text shows living buffs only, in the order of
    /// GetAllBuff; it is empty when none is left.
    /// </summary>
    private static string Stacks(CharObject unit) =>
        string.Join(" ", unit.GetAllBuff().Where(static buff => !buff.isBuffDie).Select(static buff => buff.stack));
}
