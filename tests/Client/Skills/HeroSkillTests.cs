using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>What single skills do to those around them.</summary>
public sealed class HeroSkillTests
{
    private const int Corin = 602, Ansa = 605, Hob = 622, Pikeling = 1113, Wyrm = 2911, Axe = 9021, Rooted = 102, Entrance = 11;

    [Fact]
    public void What_ails_a_unit_is_seen_on_it_and_not_on_the_cell_where_it_began()
    {
        using var set = new FirstSet();
        Assert.Empty(BuffDataPacket.Instance.DataList.Where(static row => row is { Name.Length: > 0, BuffEffect: > 0, isGroundEffect: true }).Select(static row => row.Name));
    }

    [Fact]
    public void Who_can_still_strike_looks_stunned_to_nobody()
    {
        using var set = new FirstSet();
        var signs = BuffDataPacket.Instance.DataList.Where(static row => row.BuffEffect > 0)
            .ToLookup(static row => (row.Flag & BuffGameData.FLAG_NO_ATTACK) != 0, static row => row.BuffEffect);
        Assert.NotEmpty(signs[true]);
        Assert.Empty(signs[true].Intersect(signs[false]));
    }

    [Theory]
    [InlineData(931)]
    [InlineData(1711)]
    public void Wren_ends_where_the_first_has_fallen(int skill)
    {
        using var set = new FirstSet();
        var wren = set.Place(604, "2,2", 1);
        set.Place(Ansa, "2,3", 2);
        set.Foe("3,3");
        set.Cast(wren, skill, "2,3");
        Assert.Equal("3,3", CastField.At(wren));
    }

    [Fact]
    public void The_spring_is_used_up_however_one_comes_back()
    {
        using var set = new FirstSet();
        var pim = set.Place(603, "2,2", 1);
        set.Cast(pim, 2231, "2,4");
        pim.ForceUpdateCharAbility();
        Assert.False(pim.CanActionMove(0));
        set.Cast(pim, 2232, "2,4");
        pim.ForceUpdateCharAbility();
        Assert.Equal(("2,2", SkillRefusal.NoMove), (CastField.At(pim), pim.GetOwnSkill(3)!.FindRefusal()));
    }

    [Theory]
    // Hidden while the den lasts, wherever it was laid: under her, or beside her and entered.
    [InlineData("2,2")]
    [InlineData("2,3")]
    public void A_den_hides_for_six_turns(string cell)
    {
        using var set = new FirstSet();
        var nix = set.Place(608, "2,2", 1);
        set.Cast(nix, 814, cell);
        nix.SetPos(Cells.Parse(cell));
        set.Run();
        var turns = 0;
        for (nix.ForceUpdateCharAbility(); nix.IsMagicInvisible() && turns < 20; turns++)
        {
            set.PassTurn();
            nix.ForceUpdateCharAbility();
        }
        Assert.Equal(6, turns);
    }

    [Theory]
    [InlineData(601, 310, 0, "2,3")]
    [InlineData(607, 731, 0, "2,3", "4,2")]
    [InlineData(607, 734, 131, "2,3", "4,2")]
    [InlineData(607, 735, 0, "2,3", "4,2")]
    [InlineData(607, 712, 121, "3,3")]
    [InlineData(621, 3102, 0, "2,5")]
    [InlineData(623, 3301, 0, "2,3")]
    public void Who_can_not_move_is_moved_by_others(int hero, int skill, int weapon, params string[] aims)
    {
        const int stunned = 101;
        var places = new List<string>();
        foreach (var state in (int[])[0, Rooted, stunned])
        {
            using var set = new FirstSet();
            var (unit, foe) = (set.Place(hero, "2,2", 1), set.Place(Ansa, skill == 3102 ? "2,5" : "2,3", 2));
            unit.SetEquipWeapon(weapon, 0);
            unit.ForceUpdateCharAbility();
            if (state != 0)
                foe.AddBuff(state, unit);
            set.Cast(unit, skill, skill == 734 ? aims[..1] : aims);
            unit.ForceUpdateCharAbility();
            if (skill == 734)
                set.Cast(unit, unit.GetOwnSkill(2)!.skillID, aims[1]);
            Assert.NotEqual(aims[0], CastField.At(foe));
            places.Add(CastField.At(foe));
        }
        Assert.Single(places.Distinct());
    }

    [Fact]
    public void A_den_is_raked_over_no_ally()
    {
        using var set = new FirstSet();
        var nix = set.Place(608, "2,2", 1);
        set.Place(Ansa, "2,3", 1);
        var aims = nix.GetOwnSkillState(814)!.actionData!.GetCastRange(nix.chessPosition, false).ConvertAll(static node => node.position);
        Assert.Equal((true, true, false), (aims.Contains(nix.chessPosition), aims.Contains(new MapVector(3, 2)), aims.Contains(new MapVector(2, 3))));
    }

    [Theory]
    // Nobody behind them; somebody where the push would end; the one who falls is a hero; three waves instead of one blow.
    [InlineData(310, Pikeling, "2,6")]
    [InlineData(310, Pikeling, "2,5")]
    [InlineData(310, Corin, "2,5")]
    [InlineData(1031, Corin, "2,5")]
    public void Whoever_is_felled_by_a_push_leaves_an_offering(int push, int victim, string other)
    {
        const int odra = 601, offering = 6607;
        using var set = new FirstSet();
        var unit = set.Place(odra, "2,2", 1);
        set.Place(victim, "2,3", 2).hpBase = 1;
        set.Foe(other);
        set.Cast(unit, push, "2,3");
        Assert.Single(FirstSet.Board.CharList, static thing => thing.dataID == offering && CastField.At(thing) == "2,3");
    }

    [Fact]
    public void A_trap_pulls_nobody_who_stands_firm()
    {
        using var set = new FirstSet();
        set.Cast(set.Place(603, "2,1", 1), 2211, "2,4");
        CharObject[] firm = [set.Place(Hob, "1,7", 2), set.Place(Wyrm, "4,6", 2)];
        firm[0].SetPos(new MapVector(2, 5));
        set.Run();
        Assert.True(firm[0].hpBase < firm[0].maxHp);
        Assert.Equal(["2,5", "4,6"], firm.Select(CastField.At));
    }

    [Theory]
    // The trap on 2,4 snaps as she comes to 2,5: the last step of her way, or one in its middle.
    [InlineData("2,6 2,5")]
    [InlineData("2,6 2,5 3,5")]
    public void A_trap_stops_who_walks_by(string way)
    {
        using var set = new FirstSet();
        set.Cast(set.Place(603, "2,1", 1), 2211, "2,4");
        var ansa = set.Place(Ansa, "2,7", 2);
        SceneBattle.Instance.ReceiveMoveResponse(ansa.objID, [.. way.Split(' ').Select(Cells.Parse)]);
        set.Run();
        Assert.Equal(("2,4", true), (CastField.At(ansa), ansa.hpBase < ansa.maxHp));
    }

    [Fact]
    public void Who_is_pushed_into_a_trap_takes_both_blows()
    {
        var losses = new List<int>();
        foreach (var (isTrapped, isPushed) in ((bool, bool)[])[(true, false), (false, true), (true, true)])
        {
            using var set = new FirstSet();
            const int toll = 310, trap = 2211;
            var foe = set.Place(Ansa, "2,3", 2);
            if (isTrapped)
                set.Cast(set.Place(603, "0,3", 1), trap, isPushed ? "3,5" : "3,4");
            if (isPushed)
                set.Cast(set.Place(601, "2,2", 1), toll, "2,3");
            losses.Add(CastField.Lost(foe));
        }
        Assert.DoesNotContain(0, losses);
        Assert.Equal(losses[0] + losses[1], losses[2]);
    }

    [Theory]
    [InlineData("1,1", SkillRefusal.None)]
    [InlineData("3,0", SkillRefusal.NoNeed)]
    public void Nobody_is_called_home_onto_another(string stranger, SkillRefusal refusal)
    {
        using var set = new FirstSet();
        const int call = 16;
        FirstSet.Teach(Corin, call);
        var corin = set.Place(Corin, "2,2", 1);
        corin.chessTag = Entrance;
        BattleGlobal.Instance.EventManager!.AddTagPosition(Entrance, new MapVector(3, 0), 1);
        set.Place(Ansa, stranger, 2);
        corin.AddMana(corin.maxMana);
        corin.ForceUpdateCharAbility();
        Assert.Equal(refusal, corin.GetOwnSkillState(call)!.FindRefusal());
    }

    [Fact]
    public void Second_Wind_readies_Glint_although_Foxtrot_waits_in_its_place()
    {
        using var set = new FirstSet();
        const int nixRow = 608, glint = 2411, wind = 24;
        FirstSet.Teach(nixRow, wind);
        var nix = set.Place(nixRow, "2,2", 1);
        set.Place(Corin, "2,3", 2);
        nix.AddMana(nix.maxMana);
        set.Cast(nix, glint, "2,3");
        nix.ForceUpdateCharAbility();
        Assert.NotEqual(glint, nix.GetHeroSkill(0)!.skillID);
        set.Cast(nix, wind, "2,2");
        nix.ForceUpdateCharAbility();
        Assert.Equal((glint, true), (nix.GetHeroSkill(0)!.skillID, nix.GetHeroSkill(0)!.CanUseSkill()));
    }

    [Fact]
    public void Spring_Water_washes_off_all_that_a_foe_gave()
    {
        using var set = new FirstSet();
        const int water = 18, slowed = 106, tumbling = 141;
        FirstSet.Teach(Corin, water);
        var (corin, foe) = (set.Place(Corin, "2,2", 1), set.Place(Ansa, "2,4", 2));
        corin.AddBuff(slowed, foe);
        corin.AddBuff(tumbling, foe);
        set.Cast(corin, water, "2,2");
        corin.ForceUpdateCharAbility();
        Assert.Equal((false, false), (corin.ContainBuff(slowed, 1), corin.ContainBuff(tumbling, 1)));
    }

    /// <summary>And hears so before saving any mana for it.</summary>
    [Theory]
    [InlineData(Corin, 27, SkillRefusal.None)]
    [InlineData(Hob, 27, SkillRefusal.Planted)]
    [InlineData(Corin, 22, SkillRefusal.NoWeapon)]
    public void Whoever_cant_use_a_skill_hears_why(int hero, int skill, SkillRefusal refusal)
    {
        using var set = new FirstSet();
        FirstSet.Teach(hero, skill);
        var unit = set.Place(hero, "2,2", 1);
        unit.ForceUpdateCharAbility();
        if (refusal == SkillRefusal.None)
            unit.AddMana(unit.maxMana);
        Assert.Equal(refusal, unit.GetOwnSkillState(skill)!.FindRefusal());
    }

    [Fact]
    public void Whom_Gorm_throws_no_tower_and_no_strike_hurts_before_its_turn_is_over()
    {
        const int gorm = 607, gulp = 731, tower = 2101;
        using var set = new FirstSet();
        var (unit, foe) = (set.Place(gorm, "2,2", 1), set.Place(Corin, "2,3", 2));
        set.Place(tower, "4,1", 1);
        set.Cast(unit, gulp, "2,3", "3,3");
        var left = foe.hpBase;
        Assert.InRange(CastField.Lost(foe), 1, 150);

        // His computer knows that.
        unit.isAIControl = true;
        unit.SetMana(0);
        for (var i = 0; i < 12 && unit.Think(); i++)
            set.Run();
        Assert.Equal((left, 0), (foe.hpBase, unit.Record.GetRecordData(RecordType.BasicAttack)));
    }

    [Theory]
    [InlineData(Corin, 2, true)]
    [InlineData(Corin, 1, false)]
    public void Only_a_foe_tumbles_by_a_swap(int other, int team, bool tumbles)
    {
        using var set = new FirstSet();
        var (saffi, moved) = (set.Place(623, "2,2", 1), set.Place(other, "2,5", team));
        set.Cast(saffi, 3301, "2,5");
        Assert.Equal((tumbles, false, "2,2"), (moved.IsMagicResistAttackDamage(), saffi.IsMagicResistAttackDamage(), CastField.At(moved)));
    }

    /// <summary>What the swapping hero lands on acts in the same moment, and mustn't let the foe tumble before it is shot.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2120)]
    [InlineData(2131)]
    public void A_swap_into_the_own_towers_light_is_a_shot(int beneath)
    {
        using var set = new FirstSet();
        var (saffi, foe) = (set.Place(623, "2,2", 1), set.Place(Corin, "2,5", 2));
        set.Place(2101, "2,0", 1);
        if (beneath > 0)
            set.Place(beneath, "2,5", 2);
        saffi.hpBase = saffi.maxHp / 2;
        set.Cast(saffi, 3301, "2,5");
        Assert.Equal((true, true), (CastField.Lost(foe) > 0, foe.IsMagicResistAttackDamage()));
    }

    [Fact]
    public void Rot_of_two_hurts_twice()
    {
        using var set = new FirstSet();
        var foe = set.Place(Ansa, "2,4", 2);
        set.Cast(set.Place(606, "2,2", 1), 2031, "2,4");
        set.Cast(set.Place(623, "2,3", 1), 3302, "2,4");
        var before = foe.hpBase;
        set.PassTurn();
        Assert.Equal(60, before - foe.hpBase);
    }

    [Fact]
    public void A_thread_begins_at_a_foe_near_others_in_a_row()
    {
        using var set = new FirstSet();
        var wren = set.Place(604, "2,2", 1);
        // From the first, who stands alone, the thread reaches the row of the others. From the last it reaches nobody.
        foreach (var cell in (string[])["1,4", "3,4", "4,4", "0,1"])
            set.Foe(cell);
        var aims = wren.GetOwnSkillState(10001)!.actionData!.GetCastRange(wren.chessPosition, true);
        Assert.Equal(["1,4", "3,4"], aims.ConvertAll(static node => $"{node.position.x},{node.position.y}").Order());
    }

    [Fact]
    public void Whoever_gave_the_rot_is_paid_for_whom_it_fells()
    {
        using var set = new FirstSet();
        var (tevin, foe) = (set.Place(606, "2,2", 1), set.Place(Ansa, "2,4", 2));
        set.Cast(tevin, 2031, "2,4");
        foe.hpBase = 1;
        var before = tevin.Money;
        set.PassTurn();
        Assert.True(foe.isDead);
        Assert.True(tevin.Money > before);
    }

    [Fact]
    public void True_damage_comes_with_every_strike()
    {
        using var set = new FirstSet();
        var (corin, foe) = (set.Place(Corin, "2,2", 1), set.Place(Ansa, "2,3", 2));
        var before = SkillSimulation.CalcSkillTotalDamage(corin.GetAttackSkill()!.skillData, corin, foe);
        corin.SetEquipWeapon(Axe, 0);
        corin.ForceUpdateCharAbility();
        var row = WeaponDataPacket.Instance.GetData(Axe)!;
        Assert.Equal(before + row.vAttackDamage + row.vRealHurt, SkillSimulation.CalcSkillTotalDamage(corin.GetAttackSkill()!.skillData, corin, foe));
    }
}
