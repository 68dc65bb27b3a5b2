using System.Text;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>What holds for every skill that a player can have.</summary>
public sealed class SkillRuleTests : EverySkill
{
    [Theory]
    [MemberData(nameof(Skills))]
    public void Nothing_is_paid_for_nothing(int hero, int skill, int weapon)
    {
        var wasted = new StringBuilder();
        var casts = 0;
        foreach (var situation in Enum.GetValues<Situation>())
        {
            for (var aim = 0; ; aim++)
            {
                using var field = new Field(hero, skill, weapon, situation);
                if (!field.Slot.CanUseSkill() || field.FindAims() is not { Count: > 0 } aims || aim >= aims.Count)
                    break;
                casts++;
                var before = field.Describe();
                field.Cast(aims[aim]);
                // Who was swallowed is only seen to have gone; what follows throws it.
                if (before == field.Describe() && field.Slot.skillID != skill)
                    field.Cast(field.FindAims()[0]);
                if (before == field.Describe())
                    wasted.Append($"{situation} at {aims[aim]}; ");
            }
        }
        Assert.Equal("", wasted.ToString());
        Assert.NotEqual(0, casts);
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void What_helps_allies_is_not_for_kegs(int hero, int skill, int weapon)
    {
        const int keg = 3001;
        using var set = new FirstSet();
        var slot = PlaceWith(set, hero, skill, weapon, "2,2").GetOwnSkillState(skill)!;
        var cast = slot.actionData!;
        var isForOthers = slot.skillData!.UseRange is not (0 or -3) && cast.IsCastTarget(set.Place(Pikeling, "2,3", 1), false) && !cast.IsCastTarget(set.Foe("3,3"), false);
        Assert.False(isForOthers && cast.IsCastTarget(set.Place(keg, "1,2", 1), false));
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void Two_taps_on_a_foe_whose_cell_is_lit_hit_it(int hero, int skill, int weapon)
    {
        foreach (var cell in (string[])["2,3", "2,4", "2,5", "3,4", "4,2", "4,4"])
        {
            using var set = new FirstSet();
            var unit = PlaceWith(set, hero, skill, weapon, "2,2");
            var foe = set.Place(Ansa, cell, 2);
            unit.isAIControl = true;
            unit.PreUseSkillByID(skill);
            unit.UpdateSkillRange(true);
            if (unit.GetOwnSkillState(skill) is not { skillData: { DamageLogic: 1 } row, actionData: { } blow } || row.IsSkillType(SkillGameData.FLAG_NEED_MOVE | SkillGameData.FLAG_DISPLACE | SkillGameData.FLAG_MULTISTEPS_NEW)
                || !unit.mapSkillRange.Contains(foe.chessPosition) || !blow.GetCastTarget(unit.chessPosition, foe.chessPosition, false).Contains(foe))
            {
                continue;
            }
            var cast = 0;
            unit.onUseSkill += id => cast = id;
            unit.OnClick(foe.chessPosition);
            unit.OnClick(foe.chessPosition);
            set.Run();
            Assert.Equal((cell, skill, true), (cell, cast, foe.hpBase < foe.maxHp));
        }
    }

    /// <summary>Leaves alone are raked over clean ground only.</summary>
    [Theory]
    [MemberData(nameof(Skills))]
    public void What_lies_on_the_ground_is_in_no_skills_way(int hero, int skill, int weapon)
    {
        const int nothing = 0, den = 814;
        if (skill == den)
            return;
        List<int> things;
        using (new FirstSet())
            things = [.. MonsterDataPacket.Instance.DataList.Where(static row => (row.flag & MonsterGameData.FLAG_NO_COLLIDER) != 0 && row.modelid2d != 0).Select(static row => row.id)];
        Assert.NotEmpty(things);
        // Beside the hero, in a line with it and under it, with and without a foe above the thing.
        foreach (var cell in (string[])["2,3", "3,2", "2,4", "2,2"])
        {
            foreach (var isTaken in (bool[])[false, true])
            {
                string? open = null;
                foreach (var thing in things.Prepend(nothing))
                {
                    foreach (var team in (int[])[1, 2])
                    {
                        using var set = new FirstSet();
                        var unit = PlaceWith(set, hero, skill, weapon, "2,2");
                        if (isTaken && cell != "2,2")
                            set.Place(Ansa, cell, 2);
                        if (thing != nothing)
                            set.Place(thing, cell, team);
                        var action = unit.GetOwnSkillState(skill)!.actionData!;
                        var aims = action.GetCastRange(unit.chessPosition, true).ConvertAll(static node => node.position);
                        var seen = string.Join("; ", aims.Select(aim => $"{aim}: {string.Join(' ', action.GetCastTarget(unit.chessPosition, aim, false).Where(static struck => !struck.IsStatusNoCollision()).Select(static struck => struck.dataID))}"));
                        open ??= seen;
                        Assert.Equal($"{cell} {isTaken} {thing} {team} {open}", $"{cell} {isTaken} {thing} {team} {seen}");
                    }
                }
            }
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void Foes_beside_a_falling_soldier_are_struck_no_harder(int hero, int skill, int weapon)
    {
        for (var aim = 0; ; aim++)
        {
            var losses = new List<string>();
            foreach (var life in (int[])[9999, 1])
            {
                using var field = new Field(hero, skill, weapon, Situation.Walled, life);
                if (!field.Slot.CanUseSkill() || field.FindAims() is not { Count: > 0 } aims || aim >= aims.Count)
                    return;
                field.Cast(aims[aim]);
                losses.Add($"{aims[aim]}: {string.Join(' ', FirstSet.Board.CharList.Where(static unit => unit.isHero() && unit.IsInTeam(2)).Select(CastField.Lost))}");
            }
            Assert.Equal(losses[0], losses[1]);
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void The_log_tells_all_that_a_skill_took(int hero, int skill, int weapon)
    {
        for (var aim = 0; ; aim++)
        {
            using var field = new Field(hero, skill, weapon, Situation.Walled, 9999);
            if (!field.Slot.CanUseSkill() || field.FindAims() is not { Count: > 0 } aims || aim >= aims.Count)
                return;
            var foes = FirstSet.Board.CharList.FindAll(static unit => unit.IsInTeam(2));
            var life = foes.Sum(static foe => foe.hpBase);
            field.Cast(aims[aim]);
            var log = SceneBattle.Instance.recordManager;
            log.ArrangeRecord();
            var told = log.GetRecordList().Where(line => line.actor.objID == field.Slot.owner.objID && line is { isSelf: false, type: HistoryCType.Damage }).Sum(static line => line.num * line.val);
            Assert.Equal($"{aims[aim]}: {life - foes.Sum(static foe => foe.hpBase)}", $"{aims[aim]}: {told}");
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void Cast_again_and_again_it_weakens_no_more_than_once(int hero, int skill, int weapon)
    {
        using var field = new Field(hero, skill, weapon, Situation.Free);
        var foes = FirstSet.Board.CharList.FindAll(static unit => unit.isHero() && unit.IsInTeam(2));
        (int Speed, int Armour, int Resist)? first = null;
        for (var round = 0; round < 4; round++)
        {
            foes.ForEach(static foe => foe.DoFullHP());
            if (field.Slot.CanUseSkill() && field.FindAims() is [var aim, ..])
                field.Cast(aim);
            field.PassTurn();
            foes.ForEach(static foe => foe.ForceUpdateCharAbility());
            var weakest = (foes.Min(static foe => foe.moveSpeed), foes.Min(static foe => foe.physicalResist), foes.Min(static foe => foe.magicResist));
            Assert.Equal(first ??= weakest, weakest);
            field.PassTurn();
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void Who_wears_a_skull_falls_and_nobody_else(int hero, int skill, int weapon)
    {
        const int ward = 104, bubble = 126, bottle = 2120;
        // Whoever is moved onto a bottle drinks it.
        foreach (var (guard, second, hasBottles) in ((int, string, bool)[])[(0, "2,4", false), (ward, "2,4", false), (bubble, "2,4", false), (0, "3,3", false), (0, "2,4", true)])
        {
            for (var life = 60; life <= 400; life += 20)
            {
                using var set = new FirstSet();
                if (GameData.Instance.GetSkillData(skill) is not { } row || SkillSimulation.FindRefSkillData(row) is not { DamageLogic: 1 } || row.IsSkillType(SkillGameData.FLAG_DISPLACE))
                    return;
                var unit = PlaceWith(set, hero, skill, weapon, "2,2");
                CharObject[] foes = [set.Place(Ansa, "2,3", 2), set.Place(Ansa, second, 2)];
                if (guard != 0)
                    Array.ForEach(foes, foe => foe.AddBuff(guard, foe));
                for (var cell = 0; hasBottles && cell < MapVector.MAP_WIDTH * MapVector.MAP_HEIGHT; cell++)
                {
                    var at = new MapVector(cell % MapVector.MAP_WIDTH, cell / MapVector.MAP_WIDTH);
                    if (!FirstSet.Board.CharList.Exists(other => other.IsOnPosition(at)))
                        set.Place(bottle, $"{at.x},{at.y}", 1);
                }
                set.Run();
                Array.ForEach(foes, foe => foe.hpBase = life);

                var action = unit.GetOwnSkillState(skill)!.GetAction()!;
                if (action.GetCastRange(unit.chessPosition, false).Find(node => action.GetCastTarget(unit.chessPosition, node.position, false).Count > 0)?.position is not { } aim)
                    continue;
                action.SetPos(aim);
                var struck = action.GetCastTarget(unit.chessPosition, aim, false);
                var shown = row.RefFireRange == 0 ? action : unit.GetSkillState(row.RefFireRange)!.GetAction()!;
                var doomed = struck.FindAll(foe => shown.IsAffectPosition(foe.chessPosition, out var isKilled, true) && isKilled);
                set.Cast(unit, skill, $"{aim.x},{aim.y}");
                Assert.Equal($"{guard} {life} {string.Join(' ', doomed.ConvertAll(static foe => foe.objID))}", $"{guard} {life} {string.Join(' ', struck.FindAll(static foe => foe.isDead).ConvertAll(static foe => foe.objID))}");
            }
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void Nobody_shoves_a_tower_or_a_guard(int hero, int skill, int weapon)
    {
        const int tower = 2101, guard = 2132;
        for (var aim = 0; ; aim++)
        {
            using var set = new FirstSet();
            if (GameData.Instance.GetSkillData(skill)!.Diamond != 0)
            {
                // Whoever can't be moved himself pushes hardest.
                hero = Hob;
                FirstSet.Teach(hero, skill);
            }
            var unit = set.Place(hero, "2,2", 1);
            unit.SetEquipWeapon(weapon, 0);
            unit.ForceUpdateCharAbility();
            CharObject[] firm = [set.Place(tower, "2,4", 2), set.Place(guard, "3,3", 2), set.Place(tower, "1,2", 1)];
            var aims = unit.GetOwnSkillState(skill)!.actionData!.GetCastRange(unit.chessPosition, true);
            if (aim >= aims.Count)
                return;
            set.Cast(unit, skill, $"{aims[aim].position.x},{aims[aim].position.y}");
            Assert.Equal(["2,4", "3,3", "1,2"], firm.Select(CastField.At));
        }
    }
}
