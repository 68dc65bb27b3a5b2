using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Runemarch.Tests.Client.BoardActions;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>Every hero skill of the game does what its text says.</summary>
public class FirstSetTests
{
    private const int Bellward = 601, Corin = 602, Pim = 603, Wren = 604, Ansa = 605, Tevin = 606, Gorm = 607, Nix = 608;
    private const int Bettany = 621, Hob = 622, Saffi = 623;
    private const int Wall = 1003, Pikeling = 1113, Bellwether = 2913, Tower = 2101, Brambles = 2131, Keg = 3001, InTheDen = 559, Pike = 7002;

    [Theory]
    // Hero, skill, cells aimed at, foes, who loses life, where all stand afterwards (the hero first).
    [InlineData(Corin, 201, "2,3", "2,3 3,3", "y n", "2,2 2,3 3,3")]
    [InlineData(Corin, 221, "2,4", "2,4 2,3", "y n", "2,2 2,4 2,3")]
    [InlineData(Corin, 631, "3,3", "3,3 2,3", "y n", "2,2 3,3 2,3")]
    [InlineData(Bellward, 310, "2,4", "2,4 2,5", "y n", "2,2 2,6 2,5")]
    [InlineData(Bellward, 311, "4,4", "4,4 2,3", "y n", "2,2 4,4 2,3")]
    [InlineData(Pim, 2231, "2,5", "2,6 0,0", "y n", "2,5 2,6 0,0")]
    [InlineData(Wren, 931, "2,3", "2,3 3,2 5,5", "y y n", "2,2 2,3 3,2 5,5")]
    [InlineData(Wren, 1711, "2,4", "2,4 2,5 5,5", "y y n", "2,2 2,4 2,5 5,5")]
    [InlineData(Wren, 10001, "2,4", "2,4 3,4 5,4 2,6", "y y n n", "2,2 2,4 3,4 5,4 2,6")]
    [InlineData(Ansa, 2221, "2,4", "2,4 2,3", "y n", "2,2 2,4 2,3")]
    [InlineData(Tevin, 2031, "2,4", "2,3 2,4 2,5 0,4", "y y y n", "2,2 2,3 2,4 2,5 0,4")]
    [InlineData(Tevin, 2032, "2,4", "2,3 2,4 3,5 0,4", "y y y n", "2,2 2,3 2,4 3,5 0,4")]
    [InlineData(Tevin, 1911, "2,3", "2,3 3,3", "y n", "2,4 2,3 3,3")]
    [InlineData(Gorm, 711, "2,3", "2,3 3,3", "y n", "2,2 2,3 3,3")]
    [InlineData(Gorm, 731, "2,3 / 4,4", "2,3 3,3", "y n", "2,2 4,4 3,3")]
    [InlineData(Gorm, 735, "2,3 / 2,5", "2,3 3,5", "y y", "2,2 2,5 3,5")]
    [InlineData(Nix, 2411, "2,4", "2,4 2,3", "y n", "2,2 2,4 2,3")]
    [InlineData(Nix, 2412, "2,4", "2,5 2,3 0,0", "y y n", "2,4 2,5 2,3 0,0")]
    [InlineData(Bettany, 3102, "2,5", "2,5 5,5", "y n", "2,2 2,4 5,5")]
    [InlineData(Bettany, 3104, "2,4", "2,5 3,4 5,5", "y y n", "2,2 2,5 3,4 5,5")]
    [InlineData(Hob, 3201, "2,3", "1,3 2,3 3,3 2,4", "y y y n", "2,2 1,3 2,3 3,3 2,4")]
    [InlineData(Hob, 3203, "2,5", "2,5 3,6 2,3", "y y n", "2,2 2,5 3,6 2,3")]
    [InlineData(Saffi, 3301, "2,4", "2,4 3,4", "n n", "2,4 2,2 3,4")]
    [InlineData(Saffi, 3302, "2,3", "2,3 1,4 5,5", "y y n", "2,2 2,3 1,4 5,5")]
    public void Who_is_struck_and_where_all_end(int hero, int skill, string steps, string foes, string hurt, string places)
    {
        using var set = new FirstSet();
        var caster = set.Place(hero, "2,2", 1);
        var units = foes.Split(' ').Select(cell => set.Place(Ansa, cell, 2)).ToList();
        set.Cast(caster, skill, steps.Split(" / "));
        Assert.Equal(hurt, string.Join(' ', units.Select(unit => unit.hpBase < unit.maxHp ? 'y' : 'n')));
        Assert.Equal(places, string.Join(' ', units.Prepend(caster).Select(CastField.At)));
    }

    [Theory]
    [InlineData(931)]
    [InlineData(1711)]
    public void A_large_foe_takes_nobody_elses_place(int skill)
    {
        for (var seed = 1; seed <= 20; seed++)
        {
            using var set = new FirstSet(seed);
            var wren = set.Place(Wren, "2,2", 1);
            var large = set.Place(Bellwether, "2,3", 2);
            var others = "1,2 1,3 3,2".Split(' ').Select(cell => set.Place(Ansa, cell, 2)).ToList();
            set.Cast(wren, skill, "2,3");
            Assert.Equal((true, 2), (large.hpBase < large.maxHp, others.Count(static unit => unit.hpBase < unit.maxHp)));
        }
    }

    [Theory]
    [InlineData(Corin, 24, "2,3", true)]
    // Beside the tower's reach, and with enough life.
    [InlineData(Corin, 24, "1,2", false)]
    [InlineData(Corin, 1000, "2,3", false)]
    // Out of her den: after the first step she is seen.
    [InlineData(Nix, 24, "2,3", false)]
    [InlineData(Nix, 24, "2,4", true)]
    public void A_tower_fells_on_the_way_whom_it_sees(int hero, int life, string end, bool falls)
    {
        using var set = new FirstSet();
        var walker = set.Place(hero, "2,2", 1);
        set.Place(Tower, "2,6", 2);
        walker.DoResetCharTurnAbility(true);
        if (hero == Nix)
            walker.AddBuff(InTheDen, walker);
        walker.ForceUpdateCharAbility();
        walker.hpBase = life;
        walker.ShowMoveRange(true);
        walker.SetPathToNode(Cells.Parse(end));
        SceneBattle.Instance.ReceiveMoveResponse(walker.objID, [.. walker._pathRecord.Skip(1)]);
        set.Run();
        Assert.Equal(falls, walker.isDead);
    }

    [Theory]
    [InlineData(Wren, 931)]
    [InlineData(Wren, 1711)]
    [InlineData(Wren, 10001)]
    [InlineData(Tevin, 2031)]
    public void Who_falls_in_the_middle_of_a_cast_leaves_the_rest_undone_even_where_a_revival_is_for_sale(int hero, int skill)
    {
        using var set = new FirstSet();
        var caster = PlaceForPlayer(hero, "2,2");
        caster.hpBase = 5;
        set.Place(Keg, "2,3", 2);
        var foes = "2,4 2,5 3,3 1,3".Split(' ').Select(cell => set.Place(Ansa, cell, 2)).ToList();
        set.Cast(caster, skill, "2,3");
        Assert.Equal((true, 0), (caster.isDead, foes.Count(static unit => unit.hpBase < unit.maxHp)));
    }

    [Fact]
    public void Who_falls_on_a_run_claws_no_more_even_where_a_revival_is_for_sale()
    {
        using var set = new FirstSet();
        var nix = PlaceForPlayer(Nix, "2,1");
        set.Place(Ansa, "2,2", 2);
        set.Cast(nix, 2411, "2,2");
        set.Place(Tower, "1,4", 2);
        var ahead = set.Place(Ansa, "1,2", 2);
        nix.ForceUpdateCharAbility();
        nix.hpBase = 5;
        set.Cast(nix, 611, "1,1 1,0");
        Assert.Equal((true, ahead.maxHp), (nix.isDead, ahead.hpBase));
    }

    [Theory]
    // Whoever stands nearer takes the crook.
    [InlineData("2,5", "2,4", false)]
    [InlineData("2,5", "3,3", true)]
    public void Who_stands_behind_another_is_out_of_the_crooks_reach(string cell, string other, bool isAimedAt)
    {
        using var set = new FirstSet();
        var bettany = set.Place(Bettany, "2,2", 1);
        set.Place(Corin, cell, 2);
        set.Foe(other);
        bettany.PreUseSkillByID(3102);
        bettany.UpdateSkillRange(true);
        bettany.OnClick(Cells.Parse(cell));
        Assert.Equal(isAimedAt, bettany.AwaitedTap == Cells.Parse(cell));
    }

    [Fact]
    public void Needle_and_thread_needs_a_foe_with_company()
    {
        using var set = new FirstSet();
        var spy = new Spy();
        BattleScreens.Instance = spy;
        var wren = set.Place(Wren, "2,2", 1);
        set.Foe("2,5");
        wren.PreUseSkillByID(10001);
        wren.UpdateSkillRange(true);
        wren.OnClick(new(2, 5));
        Assert.Equal(("12/131", wren.GetOwnSkillState(10001)!.GetTip()), (Assert.Single(spy.Told), Assert.Single(spy.Reminders)));
    }

    [Fact]
    public void The_way_back_stays_lit_for_two_more_taps()
    {
        using var set = new FirstSet();
        var pim = set.Place(Pim, "2,4", 1);
        pim.isAIControl = true;
        pim.StartFocusThis();
        pim.PreUseSkillByID(2231);
        foreach (var tap in (MapVector[])[new(2, 1), new(2, 1), new(2, 1), new(2, 1)])
        {
            pim.UpdateGrid();
            pim.OnClick(tap);
            set.Run();
        }
        Assert.Equal(new MapVector(2, 4), pim.chessPosition);
    }

    /// <summary>Onto its old cell is what comes out when nobody weighs where it lands.</summary>
    [Fact]
    public void A_computers_Gorm_takes_whom_it_swallows_elsewhere()
    {
        var moved = 0;
        for (var seed = 1; seed <= 10; seed++)
        {
            using var set = new FirstSet(seed);
            var (gorm, foe) = (set.Place(Gorm, "2,3", 1), set.Place(Corin, "2,4", 2));
            set.Place(Tower, "2,0", 1);
            gorm.isActionMoved = true;
            for (var slot = 1; slot < CharObject.SKILL_SLOTS; slot++)
            {
                if (gorm.GetOwnSkill(slot) is { skillID: > 0 and not 731 } other)
                    other.cooldownTurns = 2;
            }
            gorm.isAIControl = true;
            for (var i = 0; i < 8 && gorm.Think(); i++)
                set.Run();
            moved += foe.chessPosition == new MapVector(2, 4) ? 0 : 1;
        }
        Assert.True(moved >= 5, $"{moved} of 10");
    }

    [Theory]
    // A danger and its cell, the way, and whether she falls there.
    [InlineData(Tower, "3,6", 24, "2,1 3,1 3,2 3,3", true)]
    [InlineData(Tower, "3,6", 1000, "2,1 3,1 3,2 3,3", false)]
    // Her cast ends her hiding before she takes a step.
    [InlineData(Tower, "5,2", 24, "2,1 3,1 3,0", true)]
    // Where she stands already she steps on nothing, be it that she only claws there.
    [InlineData(Tower, "2,4", 24, "2,1 1,1 1,0", false)]
    [InlineData(Tower, "2,4", 24, "2,1", false)]
    [InlineData(Brambles, "2,1", 24, "2,1 1,1 1,0", false)]
    [InlineData(Brambles, "2,1", 24, "2,1", false)]
    [InlineData(Brambles, "1,1", 24, "2,1 1,1 1,0", true)]
    // Her claws break it, and it bursts.
    [InlineData(Keg, "1,2", 40, "2,1 1,1", true)]
    public void A_run_leads_through_every_danger_but_those_where_it_begins(int danger, string at, int life, string way, bool falls)
    {
        using var set = new FirstSet();
        var nix = set.Place(Nix, "2,1", 1);
        var foe = set.Place(Ansa, "2,2", 2);
        set.Place(danger, at, 2);
        set.Cast(nix, 2411, "2,2");
        nix.DoResetCharTurnAbility(true);
        nix.SetMana(9);
        // A burst finds nobody who is hidden.
        if (danger != Keg)
            nix.AddBuff(InTheDen, nix);
        nix.ForceUpdateCharAbility();
        nix.hpBase = life;
        var cells = way.Split(' ').Select(Cells.Parse).ToList();
        var (before, steps) = (foe.hpBase, nix.Record.GetRecordData(RecordType.TotalMove));
        set.Cast(nix, 611, way);
        Assert.Equal((falls, true), (nix.isDead, foe.hpBase < before));
        if (!falls)
            Assert.Equal((cells[^1], cells.Count - 1), (nix.chessPosition, nix.Record.GetRecordData(RecordType.TotalMove) - steps));
    }

    [Theory]
    [InlineData(Nix, 2412, "", 100, true)]
    [InlineData(Nix, 2412, "", 1000, false)]
    [InlineData(Pim, 2231, "", 100, true)]
    [InlineData(Corin, 21, "", 100, true)]
    [InlineData(Saffi, 3301, "2,4", 100, true)]
    [InlineData(Saffi, 3301, "2,4", 1000, false)]
    [InlineData(Tevin, 1911, "2,3", 100, true)]
    [InlineData(Ansa, 911, "2,4", 90, true)]
    [InlineData(Ansa, 911, "2,4", 110, false)]
    [InlineData(Wren, 931, "2,3", 100, true)]
    [InlineData(Wren, 1711, "2,4", 100, true)]
    [InlineData(Wren, 1711, "2,4", 1000, false)]
    public void A_cast_that_ends_under_a_tower_or_invites_blows_may_be_the_last(int hero, int skill, string foe, int life, bool falls)
    {
        using var set = new FirstSet();
        if (skill == 21)
            FirstSet.Teach(hero, skill);
        var unit = set.Place(hero, "2,2", 1);
        set.Place(Tower, "2,6", 2);
        if (foe != "")
            set.Place(hero == Wren ? Pikeling : Corin, foe, 2);
        // A cast ends her hiding before she leaps.
        if (hero == Nix)
            unit.AddBuff(InTheDen, unit);
        unit.ForceUpdateCharAbility();
        unit.hpBase = life;
        set.Cast(unit, skill, foe == "" ? "2,4" : foe);
        Assert.Equal(falls, unit.isDead);
    }

    [Fact]
    public void Armour_is_glazed_onto_friends_and_towers()
    {
        using var set = new FirstSet();
        var (ansa, tower) = (set.Place(Ansa, "2,2", 1), set.Place(Tower, "2,3", 1));
        var before = tower.physicalResist;
        set.Cast(ansa, 521, "2,3");
        tower.ForceUpdateCharAbility();
        Assert.Equal(before + GameData.Instance.GetBuffData(110)!.VAttackResistance * (ansa.physicalDamage / 20), tower.physicalResist);
    }

    [Fact]
    public void Foes_lash_out_at_whoever_asks_for_the_pot()
    {
        using var set = new FirstSet();
        var (ansa, near, far) = (set.Place(Ansa, "2,2", 1), set.Place(Corin, "2,3", 2), set.Place(Corin, "2,5", 2));
        set.Cast(ansa, 911, "2,4");
        Assert.True(ansa.hpBase < ansa.maxHp);
        Assert.True(near.IsMagicNoMove() && far.IsMagicNoMove());
        Assert.Equal((0, 1), (near.GetAttackTime(), far.GetAttackTime()));
    }

    [Fact]
    public void The_great_peal_rolls_over_nine_cells()
    {
        using var set = new FirstSet();
        var odra = set.Place(Bellward, "2,0", 1);
        CharObject[] inside = [set.Place(Ansa, "1,3", 2), set.Place(Ansa, "2,3", 2), set.Place(Ansa, "3,2", 2)];
        var outside = set.Place(Ansa, "5,7", 2);
        set.Cast(odra, 1031, "2,3");
        Assert.All(inside, unit => Assert.True(unit.hpBase < unit.maxHp));
        Assert.All(inside, unit => Assert.NotEqual("1,3 2,3 3,2", CastField.At(unit)));
        Assert.Equal(outside.maxHp, outside.hpBase);
    }

    [Fact]
    public void Two_kegs_stand_at_most_and_a_broken_one_bursts()
    {
        using var set = new FirstSet();
        var pim = set.Place(Pim, "2,2", 1);
        var slot = pim.GetOwnSkillState(1331)!;
        foreach (var cell in (string[])["2,4", "4,2", "0,2"])
        {
            set.Cast(pim, 1331, cell);
            slot.ClearCD();
        }
        var kegs = FirstSet.Board.CharList.FindAll(static unit => unit.dataID == 3001);
        Assert.Equal(["2,4", "4,2"], kegs.Select(CastField.At));
        Assert.Empty(slot.actionData!.GetAttackRange(pim.chessPosition));

        var foe = set.Place(Ansa, "2,5", 2);
        kegs[0].Dead(foe, 0);
        set.Run();
        Assert.True(foe.hpBase < foe.maxHp);
        Assert.NotEmpty(slot.actionData.GetAttackRange(pim.chessPosition));
    }

    [Fact]
    public void A_trap_waits_for_somebody_and_pulls_a_hero_in()
    {
        using var set = new FirstSet();
        var pim = set.Place(Pim, "2,2", 1);
        set.Cast(pim, 2211, "2,5");
        var (minion, hero) = (set.Foe("0,7"), set.Place(Corin, "5,7", 2));
        minion.SetPos(new MapVector(1, 6));
        set.Run();
        Assert.True(minion.isDead || minion.hpBase < minion.maxHp);
        set.Cast(pim, 2211, "2,5");
        Assert.DoesNotContain(FirstSet.Board.CharList, static unit => unit.dataID == 3002 && !unit.isDead && CastField.At(unit) != "2,5");
        Assert.Equal("5,7", CastField.At(hero));
    }

    [Fact]
    public void Who_comes_back_beside_a_trap_has_its_whole_life_to_lose()
    {
        const int home = 77;
        using var set = new FirstSet();
        var pim = set.Place(Pim, "2,2", 1);
        var hero = set.Place(Corin, "5,7", 2);
        BattleGlobal.Instance.EventManager!.AddTagPosition(home, new MapVector(2, 6), 0);
        hero.chessTag = home;
        // Who has no towers left doesn't come back.
        set.Place(2101, "0,7", 2).chessTag = 2001;
        set.Place(2101, "4,7", 2).chessTag = 2002;
        hero.hpBase = 0;
        hero.Dead(null, 0);
        set.Run();
        set.Cast(pim, 2211, "2,5");
        SceneBattle.Instance.OnRebornTurn(2);
        set.Run();
        Assert.False(hero.isDead);
        Assert.InRange(hero.hpBase, hero.maxHp / 2, hero.maxHp - 1);
    }

    /// <summary>The cast's own line was written turns before.</summary>
    [Fact]
    public void Whoever_walks_into_a_trap_reads_in_the_history_what_it_was()
    {
        using var set = new FirstSet();
        var log = SceneBattle.Instance.recordManager;
        set.Cast(set.Place(Pim, "2,2", 1), 2211, "2,5");
        log.ArrangeRecord();
        var hero = set.Place(Corin, "5,7", 2);
        hero.SetPos(new MapVector(3, 5));
        set.Run();
        log.ArrangeRecord();
        var line = log.GetRecordList()[0];
        Assert.Equal((2211, Corin, hero.maxHp - hero.hpBase), (line.param, line.dataID, line.val));
    }

    [Fact]
    public void The_spring_snaps_back_to_where_it_is_hooked()
    {
        using var set = new FirstSet();
        var spy = new Spy();
        BattleScreens.Instance = spy;
        var pim = set.Place(Pim, "2,2", 1);
        set.Cast(pim, 2231, "2,5");
        pim.ForceUpdateCharAbility();
        set.Cast(pim, 2232, "2,5");
        Assert.DoesNotContain("Miss!!", spy.Texts);
        Assert.Equal("2,2", CastField.At(pim));
        pim.ForceUpdateCharAbility();
        Assert.NotNull(pim.GetOwnSkillState(2231));
        Assert.DoesNotContain(FirstSet.Board.CharList, static unit => unit.dataID == 3003 && !unit.isDead);
    }

    [Fact]
    public void A_spring_that_lets_go_in_another_shape_is_ready_in_the_own_one()
    {
        using var set = new FirstSet();
        FirstSet.Teach(Pim, 27);
        var pim = set.Place(Pim, "2,2", 1);
        // The second time, the own shape brings back the slot from which the spring was thrown.
        foreach (var cell in (string[])["2,4", "2,2"])
        {
            set.Cast(pim, 2231, cell);
            pim.ForceUpdateCharAbility();
            set.Cast(pim, 27, cell);
            pim.ForceUpdateCharAbility();
            SceneBattle.Instance.OnTeamEndTurn(1);
            pim.RemoveBuff(114, -1);
            pim.ForceUpdateCharAbility();
            pim.GetSummonerSkill(0)!.ClearCD();
            pim.SetMana(10);
            SceneBattle.Instance.OnTeamStartTurn(1);
            Assert.Equal((Pim, 2231), (pim.dataID, pim.GetHeroSkill(2)!.skillID));
            pim.GetHeroSkill(2)!.ClearCD();
            pim.SetMana(10);
        }
    }

    /// <summary>A keg bursts under the blow of a hero who isn't well.</summary>
    [Fact]
    public void Whom_the_fallen_wanted_to_push_is_free_to_go()
    {
        using var set = new FirstSet();
        var gorm = Splasher(set, "0,2", 1);
        gorm.hpBase = 50;
        set.Place(Keg, "3,2", 2);
        var foe = set.Place(Ansa, "2,1", 2);
        set.Cast(gorm, 712, "2,2");
        Assert.Equal((true, true, null), (gorm.isDead, foe.hpBase < foe.maxHp, foe.curMoveAction));
    }

    [Fact]
    public void A_push_against_a_wall_leaves_nobody_on_a_shared_cell()
    {
        using var set = new FirstSet();
        set.Cast(set.Place(Pim, "3,0", 1), 2211, "3,3");
        BattleGlobal.Instance.SwitchToNextTeam();
        var foe = set.Place(Ansa, "3,3", 1);
        set.Place(Wall, "4,2", 1);
        var gorm = Splasher(set, "2,6", 2);
        set.Cast(gorm, 712, "2,4");
        Assert.Equal("3,3", CastField.At(gorm));
        Assert.NotEqual("3,3", CastField.At(foe));
    }

    [Fact]
    public void A_ram_comes_when_it_is_called()
    {
        using var set = new FirstSet();
        set.Cast(set.Place(Bettany, "2,2", 1), 3101, "2,3");
        var ram = Assert.Single(FirstSet.Board.CharList, static unit => unit.dataID == 4010);
        Assert.Equal(("2,3", 1, true), (CastField.At(ram), ram.ownTeamID, ram.isAIControl));
    }

    [Fact]
    public void Straw_heals_and_glass_holds_blows_off()
    {
        using var set = new FirstSet();
        var (hob, saffi) = (set.Place(Hob, "2,2", 1), set.Place(Saffi, "2,3", 1));
        hob.hpBase = 500;
        set.Cast(hob, 3202, "2,2");
        Assert.Equal(500 + Math.Round(hob.maxHp * GameData.Instance.GetSkillData(3202)!.PMaxHp / 100.0), hob.hpBase);

        set.Cast(saffi, 3303, "2,2");
        hob.ForceUpdateCharAbility();
        var before = hob.hpBase;
        BattleGlobal.Instance.SwitchToNextTeam();
        set.Cast(set.Place(Tevin, "2,0", 2), 2031, "2,2");
        // Two blows for each of them; the glass holds one and a half.
        Assert.InRange(before - hob.hpBase, 0, (saffi.maxHp - saffi.hpBase) / 2);
    }

    [Fact]
    public void Whoever_lies_in_the_den_is_out_of_sight()
    {
        using var set = new FirstSet();
        var (nix, foe) = (set.Place(Nix, "2,2", 1), set.Place(Corin, "2,6", 2));
        set.Cast(nix, 814, "2,3");
        Assert.Single(FirstSet.Board.CharList, static unit => unit.dataID == 4001 && CastField.At(unit) == "2,3");
        nix.SetPos(new MapVector(2, 3));
        set.Run();
        nix.ForceUpdateCharAbility();
        Assert.True(nix.IsInvisible(foe.ownTeamID, true));
    }

    [Theory]
    [InlineData(121, "712:2,4", "2,5 3,4 5,5", "y y n", "2,4 2,6 4,4 5,5")]
    [InlineData(131, "734:2,3 733:2,5", "2,3 3,4 5,5", "y n n", "2,2 2,5 3,4 5,5")]
    public void Weapons_teach_other_skills(int weapon, string casts, string foes, string hurt, string places)
    {
        using var set = new FirstSet();
        var gorm = set.Place(Gorm, "2,2", 1);
        gorm.SetEquipWeapon(weapon, -1);
        gorm.ForceUpdateCharAbility();
        var units = foes.Split(' ').Select(cell => set.Place(Ansa, cell, 2)).ToList();
        foreach (var cast in casts.Split(' '))
        {
            set.Cast(gorm, int.Parse(cast[..3]), cast[4..]);
            gorm.ForceUpdateCharAbility();
        }
        Assert.Equal(hurt, string.Join(' ', units.Select(unit => unit.hpBase < unit.maxHp ? 'y' : 'n')));
        Assert.Equal(places, string.Join(' ', units.Prepend(gorm).Select(CastField.At)));
    }

    [Theory]
    // Swallowed; then let go, thrown, or kept to the end of the turn.
    [InlineData("734:2,3 733:2,5", 1)]
    [InlineData("734:2,3 735:2,3/2,5", 1)]
    [InlineData("734:2,3", 0)]
    public void Nobody_stays_out_of_sight(string casts, float size)
    {
        using var set = new FirstSet();
        var sizes = new Sizes();
        SkillEffects.Current = sizes;
        var (gorm, foe) = (set.Place(Gorm, "2,2", 1), set.Place(Ansa, "2,3", 2));
        gorm.SetEquipWeapon(131, -1);
        gorm.ForceUpdateCharAbility();
        foreach (var cast in casts.Split(' '))
        {
            set.Cast(gorm, int.Parse(cast[..3]), cast[4..].Split('/'));
            gorm.ForceUpdateCharAbility();
        }
        Assert.Equal(size, sizes.Of[foe]);
        SceneBattle.Instance.OnTeamEndTurn(1);
        Assert.Equal(1, sizes.Of[foe]);
    }

    [Fact]
    public void The_fox_runs_on_and_claws_ahead_at_every_step()
    {
        using var set = new FirstSet();
        var nix = set.Place(Nix, "0,0", 1);
        var (first, ahead) = (set.Place(Ansa, "0,2", 2), set.Place(Ansa, "1,3", 2));
        set.Cast(nix, 2411, "0,2");
        nix.ForceUpdateCharAbility();
        var before = first.hpBase;
        set.Cast(nix, 611, "1,0 1,1 1,2");
        nix.ForceUpdateCharAbility();
        Assert.Equal("1,2", CastField.At(nix));
        Assert.Equal(before, first.hpBase);
        Assert.True(ahead.hpBase < ahead.maxHp);
        Assert.Null(nix.GetOwnSkillState(611));
    }

    [Theory]
    // Summoner skills: aimed at, then what has changed.
    [InlineData(9, "3,3", "moved")]
    [InlineData(15, "2,3", "wall")]
    [InlineData(16, "2,2", "moved")]
    [InlineData(18, "2,2", "healed")]
    [InlineData(20, "3,2", "healed")]
    [InlineData(21, "3,3", "moved hurt")]
    [InlineData(22, "2,2", "stronger reforged")]
    [InlineData(23, "1,2", "friend")]
    [InlineData(24, "2,2", "stronger ready")]
    [InlineData(25, "1,1", "gone")]
    [InlineData(27, "2,2", "stag ready")]
    public void Summoner_skills_do_what_they_say(int skill, string cell, string changes)
    {
        using var set = new FirstSet();
        FirstSet.Teach(Corin, skill);
        var hero = set.Place(Corin, "2,2", 1);
        hero.hpBase = 500;
        hero.chessTag = 11;
        BattleGlobal.Instance.EventManager!.AddTagPosition(11, new MapVector(3, 0), 1);
        hero.SetEquipWeapon(Pike, 0);
        var (foe, friend, minion) = (set.Place(Ansa, "3,2", 2), set.Place(Ansa, "1,2", 1), set.Foe("1,1"));
        friend.hpBase = 500;
        hero.GetHeroSkill(0)!.DeductSkillCost();
        hero.ForceUpdateCharAbility();
        var strength = hero.physicalDamage;
        set.Cast(hero, skill, cell);
        hero.ForceUpdateCharAbility();
        var seen = new List<string>();
        if (CastField.At(hero) != "2,2")
            seen.Add("moved");
        if (FirstSet.Board.CharList.Exists(static unit => unit.dataID == Wall))
            seen.Add("wall");
        if (hero.hpBase > 500)
            seen.Add("healed");
        if (foe.hpBase < foe.maxHp)
            seen.Add("hurt");
        if (minion.isDead)
            seen.Add("gone");
        if (hero.dataID == 609)
            seen.Add("stag");
        if (friend.hpBase > 500)
            seen.Add("friend");
        if (hero.physicalDamage > strength)
            seen.Add("stronger");
        if (hero.GetHeroSkill(0)!.CanUseSkill())
            seen.Add("ready");
        if (hero.equipWeapon[0] != Pike)
            seen.Add("reforged");
        Assert.Equal(changes, string.Join(' ', seen));
    }

    [Fact]
    public void A_candle_in_the_window_lights_the_way_back()
    {
        using var set = new FirstSet();
        FirstSet.Teach(Corin, 26);
        var hero = set.Place(Corin, "2,2", 1);
        set.Cast(hero, 26, "2,2");
        hero.hpBase = 1;
        BattleGlobal.Instance.SwitchToNextTeam();
        set.Cast(set.Place(Corin, "2,3", 2), 201, "2,2");
        Assert.True(hero.isSoul);
        SceneBattle.Instance.OnRebornTurn(1);
        set.Run();
        Assert.Equal((false, (hero.maxHp + 5) / 10, "2,2"), (hero.isSoul, hero.hpBase, CastField.At(hero)));
        Assert.Contains("where you fell, with a tenth of your life", GameData.Instance.GetSkillData(26)!.Description);
    }

    /// <summary>A hero of the player who sits here: when it falls, its revival is for sale.</summary>
    private static CharObject PlaceForPlayer(int hero, string cell)
    {
        BattleScreens.Instance = new Spy();
        var player = new BattlePlayer(7, 0, "Ina", 0);
        BattleGlobal.Instance.AddPlayer(player, 1, true);
        var unit = FirstSet.Board.CreatePlayerObject(hero, Cells.Parse(cell), player, null)!;
        unit.isAIControl = false;
        unit.ForceUpdateCharAbility();
        unit.DoResetCharTurnAbility(false);
        unit.SetMana(10);
        return unit;
    }

    /// <summary>Gorm in his bathing cap leaps, strikes and pushes in one.</summary>
    private static CharObject Splasher(FirstSet set, string cell, int team)
    {
        var gorm = set.Place(Gorm, cell, team);
        gorm.SetEquipWeapon(121, -1);
        gorm.ForceUpdateCharAbility();
        return gorm;
    }

    /// <summary>Remembers how large everybody was made last.</summary>
    private sealed class Sizes : ISkillFx
    {
        public readonly Dictionary<CharObject, float> Of = [];

        void ISkillFx.Scale(CharObject unit, float scale, float seconds) => Of[unit] = scale;
    }
}
