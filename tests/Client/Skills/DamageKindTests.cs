using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

public class DamageKindTests
{
    private const int WholeBoard = 6;

    [Fact]
    public void Damage_reaches_near_units_first()
    {
        using var field = new CastField();
        CharObject[] enemies = [field.Enemy("2,4"), field.Enemy("2,6"), field.Enemy("5,6")];
        var row = field.Skill(row => (row.DamageLogic, row.PAttackDamage, row.DistanceDelay, row.FireRange) = (1, 100, 0.1f, WholeBoard));
        field.Learn(row);
        SceneBattle.Instance.ReceiveSkillResponse(field.Caster.objID, row.id, [[new MapVector(2, 4)]]);
        var frames = enemies.Select(_ => -1).ToArray();
        for (var frame = 0; frame < 20; frame++)
        {
            field.Battle.Run();
            for (var i = 0; i < enemies.Length; i++)
            {
                if (frames[i] < 0 && CastField.Lost(enemies[i]) > 0)
                    frames[i] = frame;
            }
        }
        // At once, and after 0.2 and 0.5 seconds.
        Assert.Equal([0, 4, 8], frames);
        Assert.Equal([100, 100, 100], enemies.Select(CastField.Lost));
    }

    [Fact]
    public void Healing_counts_the_targets_stats_when_the_row_says_so()
    {
        using var field = new CastField();
        var friend = field.Friend("2,4");
        friend.hpBase = 100;
        field.Cast(field.Skill(row => (row.Team, row.AffectTeam, row.DamageLogic, row.SkillParam1, row.PMaxHp) = (1, 1, 2, 1, 20)), "2,4");
        Assert.Equal(300, friend.hpBase);
    }

    [Theory]
    // 10 % of 1234 hit points; a seventh of 1234; the caster's 100 attack instead of the target's life.
    [InlineData(1, 0, 10, 0, 123)]
    [InlineData(1, 7, 0, 0, 176)]
    [InlineData(0, 0, 0, 50, 50)]
    public void A_buffs_stacks_are_counted_from_stats(int ofTarget, int divisor, int percent, int attackPercent, int stacks)
    {
        using var field = new CastField();
        var buff = field.Battle.Buff(new BuffGameData());
        var enemy = field.Place(field.Battle.Monster(hp: 1234), "2,4", 2);
        var row = field.Skill(row =>
        {
            (row.DamageLogic, row.SkillParam1, row.SkillParam2) = (18, ofTarget, buff.id);
            (row.VMaxHp, row.PMaxHp, row.PAttackDamage) = (divisor, percent, attackPercent);
        });
        field.Cast(row, "2,4");
        Assert.True(enemy.ContainBuff(buff.id, stacks));
        Assert.False(enemy.ContainBuff(buff.id, stacks + 1));
        field.Cast(row, "2,4");
        Assert.True(enemy.ContainBuff(buff.id, 2 * stacks));
    }

    [Fact]
    public void A_taunted_unit_strikes_the_caster_if_it_can_reach_it()
    {
        using var field = new CastField();
        var blow = field.Skill(row => (row.UseRange, row.MiniDistance, row.Distance, row.DamageLogic, row.PAttackDamage) = (2, 1, 1, 1, 100));
        var brute = field.Battle.Monster();
        (brute.AttackSkill, brute.VAttackDamage) = (blow.id, 30);
        field.Place(brute, "2,3", 2);
        field.Place(brute, "5,5", 2);
        field.Cast(field.Skill(row => (row.DamageLogic, row.FireRange) = (6, WholeBoard)), "0,0");
        Assert.Equal(30, CastField.Lost(field.Caster));
    }

    [Fact]
    public void Summons_stand_on_every_hit_cell_for_some_turns()
    {
        using var field = new CastField();
        var wolf = field.Battle.Monster();
        field.Enemy("1,5");
        field.Cast(field.Skill(row =>
        {
            (row.Target, row.AffectTarget, row.FireRange, row.DamageDistance) = (1, 1, 2, 1);
            (row.DamageLogic, row.SkillParam1, row.SkillParam2, row.SkillParam3) = (14, wolf.id, 2, 1);
        }), "2,5");
        var wolves = field.Battle.Board.CharList.FindAll(unit => unit.dataID == wolf.id);
        Assert.Equal(["2,4", "2,5", "2,6", "3,5"], wolves.Select(CastField.At).Order());
        Assert.All(wolves, unit => Assert.Equal(2, unit.ownTeamID));
        wolves[0].OnTeamEndTurn(1);
        Assert.False(wolves[0].isDead);
        wolves[0].OnTeamEndTurn(2);
        Assert.True(wolves[0].isDead);
    }

    [Fact]
    public void Follow_ups_run_one_after_another_behind_the_hit()
    {
        using var field = new CastField();
        var enemy = field.Enemy("2,4");
        var heavy = field.Skill(row => (row.DamageLogic, row.PAttackDamage, row.HitTime) = (1, 300, 0.5f));
        var light = field.Skill(row => (row.DamageLogic, row.PAttackDamage, row.HitTime) = (1, 10, 0.25f));
        var frames = field.Cast(field.Skill(row => (row.DamageLogic, row.PAttackDamage, row.ShiftSkill) = (1, 100, [0, heavy.id, light.id])), "2,4");
        Assert.Equal(410, CastField.Lost(enemy));
        Assert.InRange(frames, 12, 14);
    }

    [Theory]
    [InlineData(5, 2, 3)]
    [InlineData(1, 2, 0)]
    [InlineData(5, 0, 0)]
    public void A_cooldown_is_cut(int before, int cut, int after)
    {
        using var field = new CastField();
        var slot = field.Learn(field.Skill(), 2);
        slot.cooldownTurns = before;
        field.Cast(field.Skill(row => (row.Team, row.AffectTeam, row.DamageLogic, row.SkillParam1, row.SkillParam2) = (1, 1, 20, 2, cut)), "2,2");
        Assert.Equal(after, (int)slot.cooldownTurns);
    }

    [Theory]
    // Jump, slide, teleport, up to, past, dash: where the caster from 2,2 ends when it aims at a cell.
    [InlineData(1, 0, "4,5", "4,5")]
    [InlineData(2, 0, "4,5", "4,4")]
    [InlineData(3, 0, "0,7", "0,7")]
    [InlineData(4, 0, "2,6", "2,5")]
    [InlineData(5, 0, "2,6", "2,7")]
    [InlineData(5, 0, "2,7", "2,2")]
    [InlineData(6, 3, "2,4", "2,5")]
    [InlineData(6, -3, "2,4", "2,0")]
    [InlineData(6, 0, "2,4", "2,2")]
    public void The_caster_moves_in_its_own_way(int way, int distance, string aim, string end)
    {
        using var field = new CastField();
        var row = field.Skill(row =>
        {
            (row.Target, row.AffectTarget) = (1, 1);
            (row.DamageLogic, row.SkillParam1, row.SkillParam2) = (15, way, distance);
        });
        field.Cast(row, aim);
        Assert.Equal(end, CastField.At(field.Caster));
    }

    [Fact]
    public void A_dash_stops_in_front_of_a_unit_and_a_blocked_one_ends_the_cast()
    {
        using var field = new CastField();
        var buff = field.Battle.Buff(new BuffGameData());
        var enemy = field.Enemy("2,5");
        var dash = field.Skill(row => (row.DamageLogic, row.SkillParam1, row.SkillParam2, row.Buff) = (15, 6, 5, [buff.id]));
        field.Cast(dash, "2,5");
        Assert.Equal("2,4", CastField.At(field.Caster));
        Assert.Equal(1, enemy.RemoveBuff(buff.id, 1));
        field.Cast(dash, "2,5");
        Assert.False(enemy.ContainBuff(buff.id, 1));
    }

    [Fact]
    public void Two_units_swap_places_unless_one_cant_be_moved()
    {
        using var field = new CastField();
        var swap = field.Skill(row => (row.DamageLogic, row.SkillParam1) = (15, 7));
        var enemy = field.Enemy("4,6");
        field.Cast(swap, "4,6");
        Assert.Equal(("4,6", "2,2"), (CastField.At(field.Caster), CastField.At(enemy)));
        var rock = field.Place(field.Battle.Monster(flag: MonsterGameData.FLAG_CANT_BE_MOVED), "0,0", 2);
        field.Cast(swap, "0,0");
        Assert.Equal(("4,6", "0,0"), (CastField.At(field.Caster), CastField.At(rock)));
    }

    [Theory]
    // The aimed cell is 2,3, the pushed unit stands on 2,4 and another one on 2,6.
    [InlineData(1, 1, "2,5")]
    [InlineData(1, -2, "2,2")]
    [InlineData(1, 9, "2,7")]
    [InlineData(2, 3, "2,7")]
    [InlineData(2, -1, "2,4")]
    [InlineData(4, 3, "2,5")]
    [InlineData(4, 0, "2,4")]
    public void Units_are_pushed_away_from_the_aimed_cell(int way, int distance, string end)
    {
        using var field = new CastField("5,0");
        var enemy = field.Enemy("2,4");
        field.Enemy("2,6");
        field.Cast(field.Skill(row =>
        {
            (row.Target, row.FireRange, row.DamageMiniDistance, row.DamageDistance) = (47, 2, 1, 1);
            (row.DamageLogic, row.SkillParam1, row.SkillParam2) = (16, way, distance);
        }), "2,3");
        Assert.Equal(end, CastField.At(enemy));
    }

    [Fact]
    public void A_bounced_unit_lands_beside_its_place()
    {
        for (var seed = 0; seed < 20; seed++)
        {
            using var field = new CastField("5,0");
            SceneBattle.Instance.RandNum = new(seed);
            var enemy = field.Enemy("2,4");
            field.Enemy("1,4");
            field.Cast(field.Skill(row =>
            {
                (row.Target, row.FireRange, row.DamageMiniDistance, row.DamageDistance) = (47, 7, 1, 1);
                (row.DamageLogic, row.SkillParam1) = (16, 3);
            }), "1,3");
            // Away from 1,3 is up and right: the free corners beside that line come first.
            Assert.Contains(CastField.At(enemy), (string[])["1,5", "3,3"]);
        }
    }
}
