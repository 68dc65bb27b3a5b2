using System.Text;
using System.Text.RegularExpressions;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>Every skill that a player can have: what is paid does something, and is ready again when the card says.</summary>
public class CardWordTests
{
    private const int Corin = 602, Ansa = 605, Hob = 622, Pikeling = 1113, Wyrm = 2911, Pike = 7002, Axe = 9021, Rooted = 102, Silenced = 103, Wall = 15;
    private const int Entrance = 11;

    public enum Situation
    {
        Free,
        Unhurt,
        Rooted,
        AtHob,
        Walled,
        AtEntrance,
    }

    public static TheoryData<int, int, int> Skills()
    {
        using var set = new FirstSet();
        var all = new TheoryData<int, int, int>();
        foreach (var skin in SkinDataPacket.Instance.DataList.Where(static skin => skin is { HeroID: > 0, IndexInHero: 0 }))
        {
            var skills = GameData.Instance.GetMonsterData(skin.MonsterID)!.Skill;
            for (var spot = 1; spot <= skills.Length && skills[spot - 1] > 0; spot++)
            {
                var weapon = spot > CharObject.HERO_SKILLS ? WeaponDataPacket.Instance.DataList.First(row => row.Hero == skin.HeroID && row.InsteadSpot == spot).id : 0;
                all.Add(skin.MonsterID, skills[spot - 1], weapon);
            }
        }
        foreach (var row in SkillDataPacket.Instance.DataList.Where(static row => row.Diamond != 0))
            all.Add(Corin, row.id, 0);
        return all;
    }

    /// <summary>The hero with the skill: its own, one that a weapon brings, or one that a summoner lends.</summary>
    private static CharObject PlaceWith(FirstSet set, int hero, int skill, int weapon, string cell)
    {
        if (GameData.Instance.GetSkillData(skill)!.Diamond != 0)
            FirstSet.Teach(hero, skill);
        var unit = set.Place(hero, cell, 1);
        unit.SetEquipWeapon(weapon, 0);
        unit.ForceUpdateCharAbility();
        return unit;
    }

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

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_skill_is_ready_when_its_card_says(int hero, int skill, int weapon)
    {
        var cooldown = 0;
        // With and without the skill that it turns into.
        foreach (var goesOn in (bool[])[false, true])
        {
            using var field = new Field(hero, skill, weapon, Situation.Free);
            cooldown = field.Slot.skillData!.ColdDown;
            field.Cast(field.FindAims()[0]);
            if (goesOn && field.Slot.skillID != skill && field.FindAims() is [var next, ..])
                field.Cast(next);
            var turns = 0;
            for (; turns < 40 && !(field.Slot.skillID == skill && field.Slot.FindRefusal() is SkillRefusal.None or SkillRefusal.NoNeed or SkillRefusal.NoWeapon); turns++)
                field.PassTurn();
            Assert.Equal((goesOn, cooldown), (goesOn, turns));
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

    [Fact]
    public void A_card_tells_the_life_of_whom_it_brings()
    {
        using var set = new FirstSet();
        var brought = SkillDataPacket.Instance.DataList.Where(static row => row is { DamageLogic: 14, Description.Length: > 0 })
            .Select(static row => (row.Description, Unit: GameData.Instance.GetMonsterData(row.SkillParam1)!))
            .Where(static entry => (entry.Unit.flag & MonsterGameData.FLAG_CANT_BE_ATTACKED) == 0).ToList();
        Assert.NotEmpty(brought);
        Assert.All(brought, static entry => Assert.Contains($" {entry.Unit.Hp} life", entry.Description));
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void Whoever_a_skill_brings_under_a_tower_is_warned(int hero, int skill, int weapon)
    {
        const int tower = 2101, keg = 1;
        var isShot = false;
        foreach (var cell in (string[])["2,3", "2,4"])
        {
            for (var aim = 0; !isShot; aim++)
            {
                using var field = new FirstSet();
                // Some go where a foe falls.
                FirstSet.Change(Pikeling, static row => row.Hp = 1);
                var unit = PlaceWith(field, hero, skill, weapon, "2,2");
                var shooter = field.Place(tower, "2,6", 2);
                field.Foe(cell);
                var aims = unit.GetOwnSkillState(skill)!.actionData!.GetCastRange(unit.chessPosition, true);
                if (aim >= aims.Count)
                    break;
                field.Cast(unit, skill, $"{aims[aim].position.x},{aims[aim].position.y}");
                isShot = shooter.Record.GetRecordData(RecordType.AttackPoint) > keg;
            }
        }
        using var set = new FirstSet();
        Assert.Equal(isShot, Regex.IsMatch(GameData.Instance.GetSkillData(skill)!.Tip, "mind the towers|towers strike"));
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_card_says_when_a_boss_is_no_target_or_stays_put(int hero, int skill, int weapon)
    {
        const int guard = 2132;
        (bool IsAim, bool IsMoved) Try(int foe, string cell)
        {
            var found = (IsAim: false, IsMoved: false);
            for (var aim = 0; ; aim++)
            {
                using var set = new FirstSet();
                FirstSet.Change(Pikeling, static row => row.Hp = 900);
                var unit = PlaceWith(set, hero, skill, weapon, "2,2");
                var target = set.Place(foe, cell, 2);
                var aims = unit.GetOwnSkillState(skill)!.actionData!.GetCastRange(unit.chessPosition, true);
                found.IsAim |= aims.Exists(node => target.IsOnPosition(node.position));
                if (aim >= aims.Count)
                    return found;
                set.Cast(unit, skill, $"{aims[aim].position.x},{aims[aim].position.y}");
                found.IsMoved |= CastField.At(target) != cell;
            }
        }

        if (Array.TrueForAll((string[])["2,3", "2,4"], cell => Try(Pikeling, cell) == Try(guard, cell) && Try(Pikeling, cell).IsAim == Try(Wyrm, cell).IsAim))
            return;
        using var texts = new FirstSet();
        Assert.Contains("boss", GameData.Instance.GetSkillData(skill)!.Description, StringComparison.OrdinalIgnoreCase);
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void What_a_skill_leaves_lasts_as_many_turns_as_its_card_says(int hero, int skill, int weapon)
    {
        var promised = 0;
        using (new FirstSet())
        {
            if (!int.TryParse(Regex.Match(GameData.Instance.GetSkillData(skill)!.Description, @"(?<!next )(\d+) turns").Groups[1].Value, out promised))
                return;
        }
        for (var aim = 0; ; aim++)
        {
            using var set = new FirstSet();
            var unit = PlaceWith(set, hero, skill, weapon, "2,2");
            set.Place(Ansa, "2,3", 2);
            set.Run();
            // States without an end belong to no card.
            List<string> See() => [.. FirstSet.Board.CharList.Where(static other => !other.isDead).SelectMany(static other => other.GetAllBuff()
                .Where(static buff => buff is { isBuffDie: false, duration: > 0 }).Select(buff => $"{other.objID} {buff.buffID}").Append($"{other.objID}"))];
            var before = See();
            var aims = unit.GetOwnSkillState(skill)!.actionData!.GetCastRange(unit.chessPosition, true);
            set.Cast(unit, skill, $"{aims[aim].position.x},{aims[aim].position.y}");
            if (!See().Except(before).Any())
                continue;
            var turns = 0;
            for (; turns < 20 && See().Except(before).Any(); turns++)
                Field.PassTurn(set);
            Assert.Equal(promised, turns);
            return;
        }
    }

    [Theory]
    [InlineData(606, 2031, 2)]
    [InlineData(623, 3302, 2)]
    [InlineData(Corin, 23, 1)]
    public void What_heals_or_hurts_each_turn_does_so_as_often_as_its_card_says(int hero, int skill, int team)
    {
        int promised;
        using (new FirstSet())
            promised = int.Parse(Regex.Match(GameData.Instance.GetSkillData(skill)!.Description, @"next (\d) turns").Groups[1].Value, null);
        // In the own turn, and in the other team's where that is allowed.
        foreach (var isOwnTurn in (bool[])[true, team == 2])
        {
            using var set = new FirstSet();
            var unit = PlaceWith(set, hero, skill, 0, "2,2");
            var target = set.Place(604, "2,3", team);
            if (!isOwnTurn)
                Field.PassTurn(set);
            target.hpBase = 500;
            set.Cast(unit, skill, "2,3");
            var (count, life) = (0, target.hpBase);
            for (var turn = 0; turn < 12; turn++, life = target.hpBase)
            {
                Field.PassTurn(set);
                count += Math.Abs(target.hpBase - life) / 30;
            }
            Assert.Equal((isOwnTurn, promised), (isOwnTurn, count));
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_card_says_when_a_skill_helps_others_alone(int hero, int skill, int weapon)
    {
        bool IsAim(int team, string cell)
        {
            using var set = new FirstSet();
            var unit = PlaceWith(set, hero, skill, weapon, "2,2");
            var target = cell == "2,2" ? unit : set.Place(Pikeling, cell, team);
            (unit.hpBase, target.hpBase) = (unit.maxHp / 2, target.maxHp / 2);
            return unit.GetOwnSkillState(skill)!.actionData!.GetCastRange(unit.chessPosition, true).Exists(node => target.IsOnPosition(node.position));
        }

        if (!IsAim(1, "2,3") || IsAim(2, "2,3") || IsAim(1, "2,2"))
            return;
        using var texts = new FirstSet();
        Assert.Contains("not yourself", GameData.Instance.GetSkillData(skill)!.Description, StringComparison.Ordinal);
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_card_that_lifts_silence_says_that_its_caster_must_be_free_of_it(int hero, int skill, int weapon)
    {
        using var set = new FirstSet();
        var unit = PlaceWith(set, hero, skill, weapon, "2,2");
        var ally = set.Place(Pikeling, "2,3", 1);
        ally.AddBuff(Silenced, set.Place(Pikeling, "5,7", 2));
        var slot = unit.GetOwnSkillState(skill)!;
        if ((slot.skillData!.Target & TARGET_TYPE.SPACE) != 0 || !slot.actionData!.GetCastRange(unit.chessPosition, true).Exists(node => ally.IsOnPosition(node.position)))
            return;
        set.Cast(unit, skill, "2,3");
        if (ally.IsMagicNoSkill())
            return;
        Assert.Contains("not while you are [link=5]silenced", slot.skillData.Description, StringComparison.Ordinal);
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_card_says_until_when_one_can_go_on_and_what_has_no_count_of_turns(int hero, int skill, int weapon)
    {
        using var field = new Field(hero, skill, weapon, Situation.Free);
        var card = field.Slot.skillData!.Description;
        var before = field.FindLasting();
        field.Cast(field.FindAims()[0]);
        if (field.FindLasting().Except(before).Any())
            Assert.Contains("until", card, StringComparison.Ordinal);
        if (field.Slot.skillID == skill)
            return;
        field.PassTurn();
        if (field.Slot.skillID == skill)
            Assert.Contains("turn ends", card, StringComparison.Ordinal);
    }

    [Fact]
    public void What_changes_a_heros_skill_tells_what_the_other_one_does()
    {
        using var set = new FirstSet();
        MonsterGameData Unit(int hero) => GameData.Instance.GetMonsterData(SkinDataPacket.Instance.DataList.First(skin => skin.HeroID == hero && skin.IndexInHero == 0).MonsterID)!;
        var cards = WeaponDataPacket.Instance.DataList.Where(static row => row.InsteadSpot > 0).Select(row => (row.Description, Skill: Unit(row.Hero).Skill[row.InsteadSpot - 1]))
            .Concat(RunesDataPacket.Instance.DataList.Where(static row => row.InsteadSpot > 0).Select(row => (row.Description, Skill: Unit(row.HeroID).PSkill[row.InsteadSpot - 1]))).ToList();
        Assert.NotEmpty(cards);
        Assert.All(cards, static card => Assert.Contains($"becomes {GameData.Instance.GetSkillData(card.Skill)!.Name}: ", card.Description));
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void Whoever_is_aimed_at_is_struck_or_the_card_speaks_of_chance(int hero, int skill, int weapon)
    {
        foreach (var aim in (string[])["2,3", "2,4"])
        {
            var outcomes = new HashSet<bool>();
            for (var seed = 1; seed <= 12; seed++)
            {
                using var set = new FirstSet(seed);
                FirstSet.Change(Pikeling, static row => row.Hp = 900);
                var unit = PlaceWith(set, hero, skill, weapon, "2,2");
                var target = set.Place(Ansa, aim, 2);
                foreach (var cell in (string[])["1,3", "3,3", "1,4", "3,4"])
                    set.Foe(cell);
                if (!unit.GetOwnSkillState(skill)!.actionData!.GetCastRange(unit.chessPosition, true).Exists(node => target.IsOnPosition(node.position)))
                    break;
                set.Cast(unit, skill, aim);
                outcomes.Add(CastField.Lost(target) > 0);
            }
            if (outcomes.Count < 2)
                continue;
            using var texts = new FirstSet();
            Assert.Contains("chance", GameData.Instance.GetSkillData(skill)!.Description, StringComparison.Ordinal);
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_card_says_that_something_lies_until_it_is_broken(int hero, int skill, int weapon)
    {
        using var set = new FirstSet();
        var unit = PlaceWith(set, hero, skill, weapon, "2,2");
        var before = FirstSet.Board.CharList.ToList();
        if (unit.GetOwnSkillState(skill)!.actionData!.GetCastRange(unit.chessPosition, true) is not [var aim, ..])
            return;
        set.Cast(unit, skill, $"{aim.position.x},{aim.position.y}");
        for (var turn = 0; turn < 20; turn++)
            Field.PassTurn(set);
        if (FirstSet.Board.CharList.Exists(thing => !thing.isDead && !before.Contains(thing)))
            Assert.Contains("until", GameData.Instance.GetSkillData(skill)!.Description, StringComparison.Ordinal);
    }

    [Fact]
    public void Moss_that_drinks_hurts_nobody_and_says_so()
    {
        const int moss = 20;
        using var set = new FirstSet();
        var unit = PlaceWith(set, Corin, moss, 0, "2,2");
        var foe = set.Place(Ansa, "2,3", 2);
        unit.hpBase = 500;
        set.Cast(unit, moss, "2,3");
        Assert.Equal((true, 0), (unit.hpBase > 500, CastField.Lost(foe)));
        Assert.Contains("without hurting it", GameData.Instance.GetSkillData(moss)!.Description, StringComparison.Ordinal);
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_card_says_when_a_skill_takes_the_walk(int hero, int skill, int weapon)
    {
        using var set = new FirstSet();
        var unit = PlaceWith(set, hero, skill, weapon, "2,2");
        set.Place(Ansa, "2,3", 2);
        set.Run();
        var slot = unit.GetOwnSkillState(skill)!;
        // Then the one that it turns into.
        for (var i = 0; i < 2 && (i == 0 || slot.skillID != skill); i++)
        {
            var row = slot.skillData!;
            if (slot.actionData!.GetCastRange(unit.chessPosition, true).MinBy(node => MapVector.MoveDistance(unit.chessPosition, node.position))?.position is not { } cell)
                return;
            set.Cast(unit, row.id, $"{cell.x},{cell.y}");
            unit.ForceUpdateCharAbility();
            if (unit.CanActionMove(0))
                continue;
            Assert.Contains("can't walk", row.Description, StringComparison.Ordinal);
            return;
        }
    }

    [Theory]
    [MemberData(nameof(Skills))]
    public void A_card_says_when_towers_are_spared(int hero, int skill, int weapon)
    {
        const int tower = 2101;
        bool Strikes(int foe, string cell)
        {
            using var set = new FirstSet();
            var unit = PlaceWith(set, hero, skill, weapon, "2,2");
            var target = set.Place(foe, cell, 2);
            var action = unit.GetOwnSkillState(skill)!.actionData!;
            return action.GetCastRange(unit.chessPosition, true).Exists(node => action.GetCastTarget(unit.chessPosition, node.position, false).Contains(target));
        }

        if (!Array.Exists((string[])["2,3", "2,4"], cell => Strikes(Pikeling, cell) && !Strikes(tower, cell)))
            return;
        using var texts = new FirstSet();
        Assert.Matches("[Tt]ower|enemy minion", GameData.Instance.GetSkillData(skill)!.Description);
    }

    [Fact]
    public void A_card_tells_how_hard_its_second_step_strikes()
    {
        using var set = new FirstSet();
        const int gulp = 731, keepItDown = 734, toss = 735, arrow = 2031, hook = 2032;
        foreach (var row in ((int[])[gulp, keepItDown, toss, arrow, hook]).Select(static id => GameData.Instance.GetSkillData(id)!))
        {
            var second = GameData.Instance.GetSkillData(row.ShiftSkill.Concat(row.ChangeSkill).First())!;
            Assert.Contains($" {second.PAttackDamage}% ", row.Description);
        }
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
            Field.PassTurn(set);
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

    [Fact]
    public void A_borrowed_shape_has_a_thicker_hide()
    {
        using var set = new FirstSet();
        const int antlers = 27, shape = 114;
        FirstSet.Teach(Corin, antlers);
        var corin = set.Place(Corin, "2,2", 1);
        var before = corin.physicalResist;
        set.Cast(corin, antlers, "2,2");
        corin.ForceUpdateCharAbility();
        var more = corin.physicalResist - before;
        Assert.True(more > 0);
        Assert.Contains($" {more} ", GameData.Instance.GetSkillData(antlers)!.Description);
        Assert.Contains("three physical skills", GameData.Instance.GetSkillData(antlers)!.Description);
        Assert.Contains($" {more} ", GameData.Instance.GetBuffData(shape)!.Description);

        // The hide wears through, the shape stays.
        var (life, hide) = (corin.hpBase, corin.shield);
        Assert.Contains($" {hide} damage", GameData.Instance.GetSkillData(antlers)!.Description);
        var blow = new DamageGroup(corin) { attackType = AttackType.Skill };
        blow.AddInfo(hide + 30, DamageType.Real);
        corin.Hurt(corin, blow);
        corin.ForceUpdateCharAbility();
        Assert.Equal((life - 30, 0, true), (corin.hpBase, corin.shield, corin.ContainBuff(shape, 1)));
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
    public void Two_glazes_in_a_turn_are_as_thick_as_the_card_says()
    {
        const int glaze = 521, glazed = 110;
        using var set = new FirstSet();
        var ansa = set.Place(Ansa, "2,2", 1);
        for (var i = 0; i < 2; i++)
        {
            ansa.GetOwnSkillState(glaze)!.ClearCD();
            set.Cast(ansa, glaze, "2,2");
        }
        var layers = ansa.GetAllBuff().Where(static buff => buff.buffID == glazed).Sum(static buff => (int)buff.stack);
        Assert.Contains($"up to {layers} layers a turn", GameData.Instance.GetSkillData(glaze)!.Description, StringComparison.Ordinal);
    }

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

    [Fact]
    public void Rot_of_two_hurts_twice()
    {
        using var set = new FirstSet();
        var foe = set.Place(Ansa, "2,4", 2);
        set.Cast(set.Place(606, "2,2", 1), 2031, "2,4");
        set.Cast(set.Place(623, "2,3", 1), 3302, "2,4");
        var before = foe.hpBase;
        Field.PassTurn(set);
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
        Field.PassTurn(set);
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

    /// <summary>A hero among friends and foes, who has learned the skill.</summary>
    private sealed class Field : IDisposable
    {
        private readonly FirstSet set;
        private readonly CharObject hero;
        private readonly int index;

        public Field(int monster, int skill, int weapon, Situation situation, int soldierLife = 110)
        {
            set = new FirstSet();
            FirstSet.Change(Pikeling, row => row.Hp = soldierLife);
            if (GameData.Instance.GetSkillData(skill)!.Diamond != 0)
                FirstSet.Teach(monster, skill);
            hero = set.Place(monster, "2,2", 1);
            hero.SetEquipWeapon(weapon != 0 ? weapon : situation == Situation.Unhurt ? 0 : Pike, 0);
            hero.chessTag = Entrance;
            BattleGlobal.Instance.EventManager!.AddTagPosition(Entrance, situation == Situation.AtEntrance ? hero.chessPosition : new MapVector(3, 0), 1);
            var friend = set.Place(Ansa, "1,2", 1);
            var foe = situation == Situation.AtHob ? Hob : Ansa;
            CharObject[] foes = [set.Place(foe, "2,4", 2), set.Place(foe, "1,3", 2), set.Place(foe, "4,2", 2), set.Place(foe, "4,3", 2)];
            set.Place(Pikeling, "3,1", 2);
            if (situation == Situation.Walled)
            {
                foreach (var cell in "2,3 3,3 3,4 3,5 2,5 1,5 1,4".Split(' '))
                    set.Place(Pikeling, cell, 2);
            }
            if (situation != Situation.Unhurt)
            {
                foreach (var unit in FirstSet.Board.CharList)
                    unit.hpBase -= unit.hpBase / 4;
            }
            if (situation == Situation.Rooted)
                hero.AddBuff(Rooted, foes[0]);
            hero.ForceUpdateCharAbility();
            index = hero.GetOwnSkillState(skill)!.indexInChar;
        }

        public SkillSlot Slot => hero.GetOwnSkill(index)!;

        /// <summary>All units that can be aimed at. Of cells those at which the cast finds somebody, or all that are open when it never does.</summary>
        public List<string> FindAims()
        {
            var action = Slot.actionData!;
            var cells = action.GetCastRange(hero.chessPosition, true).ConvertAll(static node => node.position);
            // Whoever can be aimed at must be worth it. A cell may be empty, and a player sees that it is.
            if ((Slot.skillData!.Target & TARGET_TYPE.SPACE) == 0)
                return cells.ConvertAll(static cell => $"{cell.x},{cell.y}");
            var good = cells.FindAll(cell => action.GetCastTarget(hero.chessPosition, cell, false).Count > 0);
            return (good.Count > 0 ? good : cells).ConvertAll(static cell => $"{cell.x},{cell.y}");
        }

        public void Cast(string aim)
        {
            var steps = new List<string> { aim };
            if (SkillDataPacket.Instance.GetNextStepSkill(Slot.skillID) is { } next)
            {
                hero._simulateSkillPosList.Clear();
                hero._simulateSkillPosList.Add([Cells.Parse(aim)]);
                var cell = hero.GetSkillState(next.id)!.actionData!.GetCastRange(hero.chessPosition, true)[0].position;
                steps.Add($"{cell.x},{cell.y}");
            }
            set.Cast(hero, Slot.skillID, [.. steps]);
            hero.ForceUpdateCharAbility();
        }

        /// <summary>The signs on units that no turn takes away.</summary>
        public List<string> FindLasting() => [.. FirstSet.Board.CharList.SelectMany(static unit => unit.GetAllBuff()
            .Where(static buff => buff is { isBuffDie: false, duration: < 1, buffData.Name.Length: > 0 }).Select(buff => $"{unit.objID} {buff.buffID}"))];

        public void PassTurn()
        {
            PassTurn(set);
            hero.SetMana(10);
            hero.ForceUpdateCharAbility();
        }

        public static void PassTurn(FirstSet set)
        {
            var battle = BattleGlobal.Instance;
            SceneBattle.Instance.OnTeamEndTurn(battle.CurTeamID);
            battle.SwitchToNextTeam();
            SceneBattle.Instance.OnTeamStartTurn(battle.CurTeamID);
            set.Run();
        }

        /// <summary>All that a cast could change, except its price.</summary>
        public string Describe()
        {
            var text = new StringBuilder();
            foreach (var unit in FirstSet.Board.CharList)
            {
                text.Append($"{unit.objID} {unit.dataID} {unit.chessPosition} {unit.hpBase} {unit.isDead} {string.Join(',', unit.equipWeapon)}");
                foreach (var buff in unit.GetAllBuff().Where(static buff => !buff.isBuffDie))
                    text.Append($" {buff.buffID}x{buff.stack}:{buff.duration}");
                text.AppendLine();
            }
            for (var i = 0; i < CharObject.HERO_SKILLS; i++)
            {
                if (i + 1 != index)
                    text.Append($"{hero.GetHeroSkill(i)?.cooldownTurns} ");
            }
            return text.ToString();
        }

        public void Dispose() => set.Dispose();
    }
}
