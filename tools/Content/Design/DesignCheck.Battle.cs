using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

public sealed partial class DesignCheck
{
    private const int Bomb = 1331, Trap = 2211, Mark = 2231, AlsoTargetsOf = 521, DrawnPath = 611, Line = 2031, LineAtOnce = 2032;
    private const int Summon = 14, CountedBuff = 18, SwapWeapon = 21;
    private const int EmptyCell = TARGET_TYPE.SPACE;
    private const int AreaOfCells = 1;

    /// <summary>Skill classes that strike the units they hit themselves. A row that hits cells gives them none.</summary>
    private static readonly int[] hitsByList = [18, 211, 221, 311, 631, 711, 731, 735, 2221, 2231, 2631, 3511];

    /// <summary>Skill classes that show an effect of their own and can't do without one.</summary>
    private static readonly int[] needsEffect = [221, 311, 3511];

    private static readonly int[] needsHitTime = [731, 732, 733, 735, 736, 2411, 2412];
    private static readonly int[] needsMaxAffectNum = [931, 1711];
    private static readonly int[] buffTriggers = [0, .. typeof(BUFF_TRIGGER).GetFields().Select(static trigger => (int)trigger.GetRawConstantValue()!)];

    private static readonly Dictionary<int, string> areas = new()
    {
        [2] = "plus",
        [3] = "rays",
        [4] = "ring",
        [5] = "fan",
        [6] = "board",
        [7] = "cross",
        [8] = "diamond",
        [9] = "disc",
        [11] = "beam",
        [13] = "wall",
    };

    /// <summary>The name of the picture that tells the truth about a skill: where it aims, and what it hits around there.</summary>
    private static string RangePictureOf(SkillGameData skill)
    {
        if (skill.IsSkillType(SkillGameData.FLAG_DISPLACE))
            return "path";
        var aim = areas.TryGetValue(skill.UseRange, out var aimed) ? $"{aimed}{skill.MiniDistance}-{skill.Distance}" : "self";
        return areas.TryGetValue(skill.FireRange, out var hit) ? $"{aim}_{hit}{skill.DamageMiniDistance}-{skill.DamageDistance}" : aim;
    }

    private void CheckBattle()
    {
        foreach (var (row, skill) in LoadedRowsOf<SkillGameData>(SkillDataPacket.Instance))
            CheckSkill(row, skill);
        foreach (var (row, buff) in RowsOf<BuffGameData>(typeof(BuffDataPacket)))
            CheckBuff(row, buff);
        foreach (var (row, unit) in RowsOf<MonsterGameData>(typeof(MonsterDataPacket)))
            CheckUnit(row, unit);
        foreach (var (row, weapon) in RowsOf<WeaponGameData>(typeof(WeaponDataPacket)))
            CheckWeapon(row, weapon);
        foreach (var (row, rune) in RowsOf<RunesGameData>(typeof(RunesDataPacket)))
            Rule(rune.Type is >= 0 and <= 4 && rune.Cost > 0, row, "A rune costs at least 1 point and has a Type from 0 to 4.");
        CheckStages();
        CheckComputerPlayers();
    }

    private void CheckSkill(DesignRow row, SkillGameData skill)
    {
        Rule(ChessClasses.Skills.Find(skill.SkillLogic) is not null, row, $"There is no skill class {skill.SkillLogic}.");
        // A kind that nobody knows has the class of 0, which does nothing to whom it hits. No class asks for its caster before it strikes.
        Rule(skill.DamageLogic == 0 || SkillAction.GetDamageLogic(skill.DamageLogic, null!).GetType() != typeof(DamageLogicBase), row, $"There is no damage kind {skill.DamageLogic}.");
        Rule(skill.refID < skill.id, row, $"refID {skill.refID} must be smaller than the row's own id, or its empty fields are copied too.");
        Rule(skill.UseRange is not (1 or 5 or 11 or 13), row, $"UseRange {skill.UseRange} needs a direction, which aiming doesn't have.");
        Rule(!IsLoop(skill.id, static next => next.RefFireRange > 0 ? [next.RefFireRange] : []), row, "RefFireRange leads back to this skill.");
        Rule(!IsLoop(skill.id, static next => next.ShiftSkill), row, "ShiftSkill leads back to this skill.");
        if (skill.DescriptionIcon > 0 && GameData.Instance.GetIconDefine(IconDefineGameData.ICON_DEF_SKILL_RANGE, skill.DescriptionIcon) is { } picture)
            Rule(picture.sprite == RangePictureOf(skill), row, $"DescriptionIcon shows \"{picture.sprite}\", but the skill's ranges are \"{RangePictureOf(skill)}\".");

        if (hitsByList.Contains(skill.SkillLogic))
            Rule((skill.AffectTarget & EmptyCell) == 0 && skill.AffectTarget != 0, row, $"Class {skill.SkillLogic} strikes units: set AffectTarget, without empty cells.");
        if (needsEffect.Contains(skill.SkillLogic))
            Rule(skill.SkillEffect > 0, row, $"Class {skill.SkillLogic} needs a SkillEffect.");
        if (needsHitTime.Contains(skill.SkillLogic))
            Rule(skill.HitTime > 0, row, $"Class {skill.SkillLogic} needs a HitTime.");
        if (needsMaxAffectNum.Contains(skill.SkillLogic))
            Rule(skill.MaxAffectNum > 0, row, $"Class {skill.SkillLogic} needs MaxAffectNum.");
        if (skill.SkillLogic is DrawnPath or Line or LineAtOnce)
            Rule(skill.ShiftSkill.Length > 0, row, $"Class {skill.SkillLogic} needs a ShiftSkill.");
        if (skill.SkillLogic == Mark)
            Rule(skill.ChangeSkill.Length > 0, row, "The way back from the mark is missing: ChangeSkill.");
        if (skill.IsSkillType(SkillGameData.FLAG_MULTISTEPS_NEW))
            Rule(skill.ShiftSkill.Length > 0, row, "A skill of several steps names the next one in ShiftSkill.");

        if (skill.SkillLogic is Bomb or Trap or Mark || skill.DamageLogic == Summon)
            NeedSet(row, nameof(skill.SkillParam1), typeof(MonsterDataPacket), skill.SkillParam1);
        if (skill.SkillLogic == AlsoTargetsOf)
            NeedSet(row, nameof(skill.SkillParam1), typeof(SkillDataPacket), skill.SkillParam1);
        if (skill.DamageLogic == CountedBuff)
            NeedSet(row, nameof(skill.SkillParam2), typeof(BuffDataPacket), skill.SkillParam2);
        if (skill.DamageLogic == SwapWeapon)
        {
            NeedSet(row, nameof(skill.SkillParam1), typeof(WeaponDataPacket), skill.SkillParam1);
            NeedSet(row, nameof(skill.SkillParam2), typeof(WeaponDataPacket), skill.SkillParam2);
        }
    }

    private static bool IsLoop(int start, Func<SkillGameData, int[]> next)
    {
        var seen = new HashSet<int>();
        var open = new Stack<int>([start]);
        while (open.TryPop(out var id))
        {
            if (SkillDataPacket.Instance.GetData(id) is not { } skill)
                continue;
            foreach (var follower in next(skill))
            {
                if (follower == start)
                    return true;
                if (seen.Add(follower))
                    open.Push(follower);
            }
        }
        return false;
    }

    private void CheckBuff(DesignRow row, BuffGameData buff)
    {
        Rule(buffTriggers.Contains(buff.TriggerTime), row, $"There is no trigger {buff.TriggerTime}.");
        var castsNothing = buff.TriggerTime is 0 or 29 or 34;
        Rule(castsNothing || buff.TriggerSkill > 0, row, "The trigger has no TriggerSkill to cast.");
        if (buff.TriggerTime == 34)
            NeedSet(row, nameof(buff.TriggerArg), typeof(MonsterDataPacket), buff.TriggerArg);
        if (buff.IsReBornBuff)
            Rule(buff.Duration == 0 && buff.TriggerTime == 30, row, "A second life has no end of its own (Duration 0) and comes back in the revival phase (trigger 30).");
    }

    private void CheckUnit(DesignRow row, MonsterGameData unit)
    {
        Rule(unit.logicid == 0 || ChessClasses.Chars.Find(unit.logicid) is not null, row, $"There is no unit class {unit.logicid}.");
        Rule(unit.aimode == 0 || ChessClasses.AIs.Find(unit.aimode) is not null, row, $"There is no computer player {unit.aimode}.");
        Rule(int.IsPow2(unit.chartype) && unit.chartype <= TARGET_TYPE.TRAP, row, $"A unit has exactly one kind; {unit.chartype} is none.");
        Rule(unit.volume is 1 or 2, row, "volume is 1 or 2.");
        Rule(unit.Hp > 0, row, "A unit needs life: Hp.");
        var needsRules = unit.aimode is 9 or 10 or 11;
        Rule(!needsRules || unit.SimAI[0] > 0, row, $"aimode {unit.aimode} needs a rule set in SimAI.");
        if ((unit.flag & MonsterGameData.FLAG_TEAM_COLOR) != 0)
        {
            NeedSet(row, "modelid2d + 1 (the enemy colour)", typeof(ModelDataPacket), unit.modelid2d + 1);
            NeedIcon(row, "headIcon + 1 (the enemy colour)", IconDefineGameData.ICON_DEF_HERO_SKIN, unit.headIcon + 1);
        }
        if (unit.chartype != TARGET_TYPE.HERO)
        {
            foreach (var id in unit.Skill.Append(unit.AttackSkill))
                Rule(GameData.Instance.GetSkillData(id) is not { NeedMp: > 0 }, row, $"Skill {id} costs mana, which only heroes have.");
        }
    }

    private void CheckWeapon(DesignRow row, WeaponGameData weapon)
    {
        Rule(weapon.Price > 0, row, "A weapon without a Price can't be bought in battle.");
        Rule(weapon.Rarity is >= GameDef.WEAPON_RARITY_COMMON and <= GameDef.WEAPON_RARITY_UNIQUE, row, "Rarity goes from 1 to 4.");
        Rule(weapon.InsteadSkill > 0 == weapon.InsteadSpot > 0, row, "Set both InsteadSkill and InsteadSpot, or neither.");
        foreach (var id in (weapon.Flag & WeaponGameData.FLAG_CONSUMABLE) == 0 ? weapon.Buff : [])
            Rule(GameData.Instance.GetBuffData(id) is null or { Duration: > 0 } or { NotClearOnDead: true }, row, $"Buff {id} would end when its hero falls: it needs the flag NOT_CLEAR_ON_DEAD.");
        if (weapon.Rarity != GameDef.WEAPON_RARITY_UNIQUE)
            return;
        for (var id = weapon.id + 1; id <= weapon.id + GameDef.WEAPON_PREFIX_NUM; id++)
            Rule(!Exists(typeof(WeaponDataPacket), id), row, $"Id {id} belongs to this unique weapon's prefixes: leave it free.");
    }

    private void CheckStages()
    {
        var groups = RowsOf<MapEventGameData>(typeof(MapEventDataPacket)).Select(static entry => entry.Data.group_id).ToHashSet();
        var scriptIncludes = RowsOf<MapEventGameData>(typeof(MapEventDataPacket))
            .Where(static entry => entry.Data.event_type == MapEventGameData.EVENT_TYPE_INCLUDE)
            .ToLookup(static entry => entry.Data.group_id, static entry => entry.Data.event_arg[0]);
        var places = new HashSet<(int Map, int Hero, int Place)>();
        foreach (var (row, stage) in RowsOf<StageGameData>(typeof(StageDataPacket)))
        {
            Rule(stage.turn > 0, row, "turn 0 ends the battle at once.");
            Rule(stage.map.Length > 0, row, "A stage needs a map.");
            Rule(stage.showboss[0] > 0, row, "showboss names at least one skin.");
            Rule(groups.Contains(stage.event_group), row, $"There is no stage script {stage.event_group}.");
            if (MapOf(stage.id) is { } map)
            {
                foreach (var hero in stage.needhero)
                    Rule(places.Add((map, hero, stage.sortid)), row, $"sortid {stage.sortid} is taken by another stage on the same map of hero {hero}.");
            }
        }
        foreach (var (row, line) in RowsOf<MapEventGameData>(typeof(MapEventDataPacket)))
            CheckScriptLine(row, line, groups, scriptIncludes);
        CheckWaysTo(
            RowsOf<MapEventGameData>(typeof(MapEventDataPacket)).Select(static entry => (entry.Row, entry.Data.group_id)),
            RowsOf<StageGameData>(typeof(StageDataPacket)).Select(static entry => entry.Data.event_group), scriptIncludes);
    }

    /// <summary>The first id of a hero's map on which the stage stands; null for stages of no hero.</summary>
    private static int? MapOf(int stage) => stage switch
    {
        >= GameDef.BATTLE_HERO_NORMAL_STAGEID and < GameDef.BATTLE_HERO_END => GameDef.BATTLE_HERO_NORMAL_STAGEID,
        >= GameDef.BATTLE_HERO_PRACTICE_STAGEID_START and < GameDef.BATTLE_HERO_CHALLENGE_STAGEID_START => GameDef.BATTLE_HERO_PRACTICE_STAGEID_START,
        >= GameDef.BATTLE_HERO_CHALLENGE_STAGEID_START and < GameDef.BATTLE_HERO_CHALLENGE_STAGEID_END => GameDef.BATTLE_HERO_CHALLENGE_STAGEID_START,
        _ => null,
    };

    private static bool IsOnBoard(int x, int y) => x is >= 0 and < MapVector.MAP_WIDTH && y is >= 0 and < MapVector.MAP_HEIGHT;

    private void CheckScriptLine(DesignRow row, MapEventGameData line, HashSet<int> groups, ILookup<int, int> includes)
    {
        if (line.event_type == MapEventGameData.EVENT_TYPE_INCLUDE)
        {
            Rule(groups.Contains(line.event_arg[0]), row, $"There is no stage script {line.event_arg[0]} to include.");
            Rule(!Reaches(line.event_arg[0], line.group_id, includes), row, $"Script {line.group_id} includes itself.");
            return;
        }
        Rule(line.event_type is >= 1 and <= 7, row, $"There is no event {line.event_type}.");
        Rule(line.action_type is 1 or (>= 3 and <= 12), row, $"There is no action {line.action_type}.");
        var cells = line.pos_arg;
        Rule(
            line.pos_type != AreaOfCells || (IsOnBoard(cells[0], cells[1]) && IsOnBoard(cells[2], cells[3])), row,
            $"The cells {string.Join(", ", cells)} aren't all on the board, which goes from 0, 0 to {MapVector.MAP_WIDTH - 1}, {MapVector.MAP_HEIGHT - 1}.");
        var isSetUp = line.event_type == 1 && line.event_arg is [0, 0, 0];
        Rule(!isSetUp || line.action_type != 12, row, "A tutorial in the set-up turn would wait for ever.");
        if (line.action_type == 1)
            Need(row, "The unit to spawn", typeof(MonsterDataPacket), line.action_arg[0]);
    }

    /// <summary>Whoever reads a group of rows believes that it counts.</summary>
    private void CheckWaysTo(IEnumerable<(DesignRow Row, int Group)> rows, IEnumerable<int> named, ILookup<int, int> includes)
    {
        var found = new HashSet<int>();
        var open = new Stack<int>(named);
        while (open.TryPop(out var group))
        {
            foreach (var included in found.Add(group) ? includes[group] : [])
                open.Push(included);
        }
        foreach (var (row, group) in rows.DistinctBy(static entry => entry.Group))
            Rule(found.Contains(group), row, $"Nothing leads to group {group}.");
    }

    private void CheckComputerPlayers()
    {
        var rules = RowsOf<NodeaiGameData>(typeof(NodeaiDataPacket)).ToList();
        var includes = rules.Where(static entry => entry.Data.type == NodeaiGameData.TYPE_INCLUDE)
            .ToLookup(static entry => entry.Data.group, static entry => entry.Data.if_value);
        foreach (var (row, rule) in rules)
        {
            Rule(rule.turn_s <= rule.turn_e, row, "turn_e lies before turn_s.");
            if (rule.type == NodeaiGameData.TYPE_INCLUDE)
                Rule(!Reaches(rule.if_value, rule.group, includes), row, $"Rule set {rule.group} includes itself.");
            else
                Rule(rule.type is (>= 0 and <= 15) or (>= 100 and <= 110) or (>= 200 and <= 252) or (>= 300 and <= 313), row, $"There is no rule {rule.type}.");
            Rule(rule.type is not (0 or 200) || !rule.isLeaf, row, "Steps (0) and slots (200) have rules below them: they need the flag ROOT.");
            if (rule.type == 100)
                Need(row, "The weapon to buy", typeof(WeaponDataPacket), rule.if_value);
        }

        var sets = rules.Select(static entry => entry.Data.group).ToHashSet();
        var states = RowsOf<AIStateGameData>(typeof(AIStateDataPacket)).ToList();
        foreach (var (row, state) in states)
            Rule(state.actionValue == 0 || sets.Contains(state.actionValue), row, $"There is no rule set {state.actionValue}.");
        var stateGroups = states.Select(static entry => entry.Data.group).ToHashSet();
        foreach (var (row, unit) in RowsOf<MonsterGameData>(typeof(MonsterDataPacket)))
        {
            foreach (var group in unit.SimAI.Where(static group => group > 0))
                Rule((unit.aimode == 11 ? stateGroups : sets).Contains(group), row, $"SimAI names {group}, which isn't there.");
        }
        var units = RowsOf<MonsterGameData>(typeof(MonsterDataPacket)).Select(static entry => entry.Data);
        CheckWaysTo(
            rules.Select(static entry => (entry.Row, entry.Data.group)),
            [.. units.Where(static unit => unit.aimode != 11).SelectMany(static unit => unit.SimAI), .. states.Select(static entry => entry.Data.actionValue)], includes);
    }

    private static bool Reaches(int from, int wanted, ILookup<int, int> includes)
    {
        var seen = new HashSet<int>();
        var open = new Stack<int>([from]);
        while (open.TryPop(out var group))
        {
            if (group == wanted)
                return true;
            if (seen.Add(group))
            {
                foreach (var included in includes[group])
                    open.Push(included);
            }
        }
        return false;
    }
}
