using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Skills;
using Xunit;

namespace Runemarch.Tests.Client.Ai;

/// <summary>What computers do with their skills, and leave alone.</summary>
public sealed class ComputerSkillTests
{
    private const int Corin = 602, Ansa = 605, Hob = 622, Wall = 15;

    [Fact]
    public void A_computer_drops_no_third_keg()
    {
        using var set = new FirstSet();
        var pim = set.Place(603, "2,2", 1);
        var slot = pim.GetOwnSkill(1)!;
        set.Place(Ansa, "2,5", 2);
        foreach (var cell in (string[])["2,4", "4,2"])
        {
            slot.ClearCD();
            set.Cast(pim, slot.skillID, cell);
        }
        slot.ClearCD();
        pim.SetMana(10);
        pim.isAIControl = true;
        for (var i = 0; i < 8 && pim.Think(); i++)
            set.Run();
        Assert.True(slot.CanUseSkill());
        Assert.Empty(slot.actionData!.GetAttackRange(pim.chessPosition));
    }

    [Theory]
    [InlineData("1,1", "1,7", "3,4", "4,2")]
    [InlineData("2,5", "0,0", "0,7", "2,7")]
    [InlineData("3,7", "5,4", "1,4", "0,6")]
    [InlineData("0,1", "5,0", "1,5", "2,2")]
    public void A_computer_in_danger_sends_no_friend_there(string own, string friend, string foe, string otherFoe)
    {
        const int saffi = 623;
        using var set = new FirstSet();
        FirstSet.Change(saffi, static row => row.SSkill = [0, 0]);
        var (unit, ally) = (set.Place(saffi, own, 1), set.Place(Ansa, friend, 1));
        CharObject[] foes = [set.Place(Hob, foe, 2), set.Place(607, otherFoe, 2)];
        unit.hpBase = 150;
        unit.SetMana(1);
        unit.isAIControl = true;
        Array.ForEach(foes, static one => one.ForceUpdateCharAbility());
        for (var i = 0; i < 8 && unit.Think(); i++)
            set.Run();
        Assert.Equal(friend, CastField.At(ally));
    }

    [Theory]
    [InlineData(601)]
    [InlineData(Corin)]
    [InlineData(Ansa)]
    [InlineData(606)]
    [InlineData(682)]
    public void A_computer_strikes_before_it_leaps_away(int hero)
    {
        const int tower = 2101, leap = 9;
        using var set = new FirstSet();
        var (unit, foe) = (set.Place(hero, "2,3", 1), set.Foe("2,4"));
        set.Place(tower, "2,6", 2).ForceUpdateCharAbility();
        unit.hpBase = 100;
        // It has walked there, and can't walk back.
        unit.isActionMoved = true;
        unit.isAIControl = true;
        var (whole, left) = (foe.hpBase, -1);
        unit.onUseSkill += skill => left = skill == leap ? foe.hpBase : left;
        for (var i = 0; i < 8 && unit.Think(); i++)
            set.Run();
        Assert.InRange(left, 0, whole - 1);
    }

    [Theory]
    [InlineData(Ansa)]
    [InlineData(655)]
    [InlineData(685)]
    public void A_computer_invites_no_blow_that_fells_it(int ansa)
    {
        const int taunt = 911;
        using var set = new FirstSet();
        var unit = set.Place(ansa, "2,2", 1);
        // Friends could strike those foes too, which makes them worth holding.
        CharObject[] others = [set.Place(607, "1,4", 1), set.Place(Corin, "2,3", 2), set.Place(Corin, "3,3", 2)];
        Array.ForEach(others, static one => one.ForceUpdateCharAbility());
        unit.hpBase = 80;
        // Nothing else is left to do, and no way to go.
        unit.isActionMoved = true;
        unit.AddAttackTime(-1);
        for (var i = 1; i < CharObject.SKILL_SLOTS; i++)
        {
            if (unit.GetOwnSkill(i) is { } slot && slot.skillID != taunt)
                slot.cooldownTurns = 2;
        }
        Assert.True(unit.GetOwnSkillState(taunt)!.CanUseSkill());
        unit.isAIControl = true;
        for (var i = 0; i < 8 && unit.Think(); i++)
            set.Run();
        Assert.False(unit.isDead);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    [InlineData(80)]
    public void A_computer_in_danger_still_strikes_back(int strength)
    {
        var idle = new List<string>();
        foreach (var hero in (int[])[601, Corin, 603, 604, Ansa, 606, 607, 608, 621, Hob, 623])
        {
            for (var number = 1; number <= 3; number++)
            {
                using var set = new FirstSet();
                var (unit, foe) = (set.Place(hero + strength, "2,3", 1), set.Place(Hob, "2,4", 2));
                var slot = unit.GetOwnSkill(number)!;
                var row = slot.skillData!;
                // Who leaps has a reason not to, and a taunt is answered.
                if (row.PMagicDamage + row.PAttackDamage == 0 || row.IsSkillType(SkillGameData.FLAG_NEED_MOVE))
                    continue;
                set.Place(Corin, "3,4", 2).ForceUpdateCharAbility();
                (unit.hpBase, foe.hpBase) = (60, 400);
                if (!slot.actionData!.GetCastRange(unit.chessPosition, true).Any(aim => slot.actionData.GetCastTarget(unit.chessPosition, aim.position, false).Contains(foe)))
                    continue;
                // In a battle's first turn nobody goes near.
                BattleGlobal.Instance.OnEventNextSubTurn();
                BattleGlobal.Instance.OnEventNextSubTurn();
                // Nothing else is left to do, and no way to go.
                unit.isActionMoved = true;
                unit.AddAttackTime(-1);
                for (var i = 1; i < CharObject.SKILL_SLOTS; i++)
                {
                    if (i != number && unit.GetOwnSkill(i) is { skillID: > 0 } other)
                        other.cooldownTurns = 2;
                }
                var mana = unit.Mana;
                unit.isAIControl = true;
                for (var i = 0; i < 8 && unit.Think(); i++)
                    set.Run();
                if (unit.Mana == mana)
                    idle.Add($"{unit.name}: {row.Name}");
            }
        }
        Assert.Empty(idle);
    }

    [Theory]
    [InlineData(652)]
    [InlineData(654)]
    [InlineData(657)]
    public void A_beginner_who_saves_mana_still_strikes_whom_it_stands_beside(int hero)
    {
        using var set = new FirstSet();
        var (unit, foe) = (set.Place(hero, "2,3", 1), set.Place(Hob, "3,3", 2));
        foe.ForceUpdateCharAbility();
        unit.hpBase = unit.maxHp * 2 / 3;
        unit.SetMana(4);
        unit.isAIControl = true;
        for (var i = 0; i < 12 && unit.Think(); i++)
            set.Run();
        Assert.True(CastField.Lost(foe) > 0);
    }

    [Fact]
    public void No_beginner_breaks_the_keg_at_its_own_feet()
    {
        const int powderKeg = 3001, pim = 603;
        var broken = new List<string>();
        // Gorm isn't among them: he swallows it and spits it where it harms nobody.
        foreach (var hero in (int[])[651, 652, 654, 655, 656, 658, 671, 672, 673])
        {
            using var set = new FirstSet();
            var unit = set.Place(hero, "2,3", 1);
            var keg = set.Place(powderKeg, "3,3", 2);
            set.Place(pim, "5,7", 2);
            unit.SetMana(10);
            unit.isAIControl = true;
            for (var i = 0; i < 12 && unit.Think(); i++)
                set.Run();
            if (keg.isDead)
                broken.Add($"{hero}");
        }
        Assert.Empty(broken);
    }

    [Theory]
    [InlineData(623, 3301)]
    [InlineData(673, 3301)]
    [InlineData(703, 3301)]
    [InlineData(Corin, Wall)]
    [InlineData(601, Wall)]
    public void A_computer_walks_into_no_danger_to_use_a_skill_there(int hero, int skill)
    {
        foreach (var (own, foe, other) in ((string, string, string)[])[("2,1", "2,6", "4,5"), ("0,0", "3,4", "5,6"), ("4,2", "1,5", "2,7"), ("5,3", "0,3", "3,7")])
        {
            // Where cells are nearly equal luck decides, so what counts is how dangerous they are on average.
            Assert.InRange(FindDanger(true), 0, FindDanger(false) * 1.1);

            double FindDanger(bool isReady) => Enumerable.Range(0, 15).Average(draws =>
            {
                using var set = new FirstSet();
                var unit = set.Place(hero, own, 1);
                CharObject[] foes = [set.Place(Hob, foe, 2), set.Place(Corin, other, 2)];
                Array.ForEach(foes, static one => one.ForceUpdateCharAbility());
                unit.hpBase = 250;
                if (!isReady)
                    unit.GetOwnSkillState(skill)!.cooldownTurns = 2;
                unit.isAIControl = true;
                for (var i = 0; i < draws; i++)
                    SceneBattle.Instance.RandNum.Next(100);
                for (var i = 0; i < 12 && unit.Think(); i++)
                    set.Run();
                return foes.Sum(one => one.AttackTable[unit.chessPosition.x, unit.chessPosition.y]);
            });
        }
    }

    [Theory]
    [InlineData("0,3")]
    [InlineData("2,2")]
    [InlineData("4,2")]
    [InlineData("5,3")]
    public void A_computer_does_not_know_where_a_den_hides_its_foe(string den)
    {
        const int inTheDen = 559;
        using var set = new FirstSet();
        var (corin, nix) = (set.Place(Corin, "2,6", 1), set.Place(608, den, 2));
        nix.AddBuff(inTheDen, nix);
        nix.ForceUpdateCharAbility();
        // An easy prey, if only he knew.
        nix.hpBase = 150;
        corin.isAIControl = true;
        for (var i = 0; i < 8 && corin.Think(); i++)
            set.Run();
        Assert.Equal((true, 150), (nix.IsMagicInvisible(), nix.hpBase));
    }

    [Theory]
    [InlineData(250, true)]
    [InlineData(1000, false)]
    public void A_computer_drinks_when_it_is_hurt(int life, bool drinks)
    {
        const int cordial = 102;
        using var set = new FirstSet();
        while (BattleGlobal.Instance.CurSubTurnNumber < 9)
            BattleGlobal.Instance.OnEventNextTurn();
        var corin = set.Place(Corin, "2,1", 1);
        set.Place(Ansa, "2,6", 2);
        corin.isAIControl = true;
        corin.Money = 200;
        corin.hpBase = life;
        for (var i = 0; i < 8 && corin.Think(); i++)
            set.Run();
        Assert.Equal(drinks, corin.BuyWeaponList.Contains(cordial));
    }
}
