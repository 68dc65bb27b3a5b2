using System.Text.RegularExpressions;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>What the cards of skills say is what they do.</summary>
public sealed class CardWordTests : EverySkill
{
    private const int Wyrm = 2911, Silenced = 103;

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
                set.PassTurn();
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
                set.PassTurn();
            target.hpBase = 500;
            set.Cast(unit, skill, "2,3");
            var (count, life) = (0, target.hpBase);
            for (var turn = 0; turn < 12; turn++, life = target.hpBase)
            {
                set.PassTurn();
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
            set.PassTurn();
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
}
