using System.Runtime.CompilerServices;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Ai;

/// <summary>
/// Fills a rule tree with what a unit could do now: where to step, which slot to use on which cell. What holds for
/// the whole decision (who stands how near to which cell, whom a skill would hit and how hard) is worked out once.
/// </summary>
public sealed partial class AITable
{
    /// <summary>Units farther away than this don't count as near.</summary>
    private const int Near = 14;
    private const int Cells = 64;

    private static readonly int[,] noThreat = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];

    private readonly bool isPlain;
    private readonly int turn;
    private readonly CharObject actor;
    private readonly int life;
    private readonly int mana;
    private readonly AIRuleSet rules;
    private readonly List<CharObject> units;
    private readonly PyxRandom random = SceneBattle.Instance.RandNum;
    private readonly BattleTeam? enemy;
    private readonly BattleTeam? own;
    private readonly List<Slot> slots = [];
    private readonly List<int> usedSlots = [];
    private readonly List<Skill> skills = [];

    // Steps from each cell to the nearest living enemy of a kind, and the cells of living enemy traps.
    private readonly byte[] minionGap = new byte[Cells];
    private readonly byte[] heroGap = new byte[Cells];
    private readonly byte[] towerGap = new byte[Cells];
    private ulong traps;

    /// <param name="isPlain">Every candidate and every rule becomes a node of its own: slower, and the same scores.</param>
    public AITable(AIRuleSet rules, int turn, CharObject actor, bool isPlain = false)
    {
        // Around a large unit some shapes name a cell twice, and what holds there must add up in one node.
        this.isPlain = isPlain || actor.volume > 1;
        this.rules = rules;
        this.turn = turn;
        this.actor = actor;
        life = actor.hpBase;
        mana = actor.Mana;
        units = actor.chessFactory.CharList;
        enemy = BattleGlobal.Instance.GetEnemyTeam(actor.ownTeamID);
        own = BattleGlobal.Instance.GetBattleTeam(actor.ownTeamID);
        MeasureEnemies();
        FindSlots();
    }

    /// <summary>A candidate for every cell that the unit can stop on, with what it could do from there.</summary>
    public void AddMove(AINode moveNode, int flag)
    {
        var cells = actor.chessFactory.FindMoveCells(actor, actor.chessPosition, actor.moveSpeed, false).ToArray();
        for (var i = 0; i < cells.Length; i++)
        {
            if (cells[i].isPassOnly)
                continue;
            var cell = cells[i].position;
            if (moveNode.AddSubNode(turn, (int)AIRule.Move, 0, 0, 0, 1, 1, cell.x, cell.y, i) is not { } step)
                return;
            AddStep(step, cell, flag);
        }
    }

    public void AddStep(AINode stepNode, MapVector pos, int flag)
    {
        if (!pos.isValid)
            return;
        if (flag != 0)
        {
            AddAttack(stepNode, pos, flag);
        }
        else
        {
            flag = pos == actor.chessPosition ? NodeaiGameData.FLAG_BEFORE_MOVE : NodeaiGameData.FLAG_AFTER_MOVE;
            AddAttack(stepNode, pos, flag);
            flag |= stepNode.GetMaxSubNode(turn)?.GetNormalValue(turn) > 0
                ? NodeaiGameData.FLAG_BEFORE_ATTACK
                : NodeaiGameData.FLAG_AFTER_ATTACK;
        }
        AddObjects(stepNode, pos, flag);
        AddGap(stepNode, AIMove.MinionDis, minionGap, pos, flag);
        AddGap(stepNode, AIMove.HeroDis, heroGap, pos, flag);
        AddGap(stepNode, AIMove.TowerDis, towerGap, pos, flag);
        AddNearestObject(stepNode, (int)AIMove.SpaceDis, TARGET_TYPE.SPACE, pos, flag);
        AddNearestObject(stepNode, (int)AIMove.SPADis, TARGET_TYPE.SPA, pos, flag);
        AddThreat(stepNode, AIMove.Damger, AIMove.Die, Threat(enemy?.AttackTable, pos), flag);
        AddThreat(stepNode, AIMove.DamgerNoMove, AIMove.DieNoMove, Threat(enemy?.AttackTableNoMove, pos), flag);
        Add(stepNode, AIMove.TowerDmg, Threat(enemy?.AttackTower, pos), life, flag);
        if (IsTrapped(pos))
            Add(stepNode, AIMove.Trap, 1, 1, flag);
        Add(stepNode, AIMove.Random, random.Next(100), 100, flag);
        AddSpecialCases(stepNode, (int)AIMove.SPC, actor, pos, flag);
    }

    /// <summary>A candidate for every slot that can be used, with the cells that it could be aimed at.</summary>
    public void AddAttack(AINode attackNode, MapVector pos, int flag)
    {
        var hasIdleSlot = false;
        foreach (var slot in slots)
        {
            if (rules.Find(turn, Family, slot.Code, 0, slot.Uses, flag) is not { } row)
                continue;
            // A slot that counts by its aims and has none is worth nothing; the first one stands for all of them.
            var skill = GetSkill(slot.Row, slot.Code);
            var isIdle = !isPlain && !row.isLeaf && (skill is null || skill.Row.UseRange != RangeCode.Self && !skill.Reach.CanAim(pos));
            if (isIdle && hasIdleSlot)
                continue;
            hasIdleSlot |= isIdle;
            if (attackNode.AddSubNode(turn, (int)AIRule.AttackSkill, slot.Code, 0, flag, slot.Uses, 1) is { } node)
                AddSkillList(node, skill, pos, flag);
        }
    }

    private void MeasureEnemies()
    {
        Array.Fill(minionGap, (byte)Near);
        Array.Fill(heroGap, (byte)Near);
        Array.Fill(towerGap, (byte)Near);
        foreach (var unit in units)
        {
            if (unit.isDead || unit.IsInTeam(actor))
                continue;
            if (unit.isTrap())
                traps |= CellBits.Of(unit.chessPosition, unit.volume);
            else if (unit.isNomalUnit())
                Measure(minionGap, unit);
            else if (unit.isHero())
                Measure(heroGap, unit);
            else if (unit.isTower())
                Measure(towerGap, unit);
        }
    }

    private static void Measure(byte[] gaps, CharObject unit)
    {
        for (var y = 0; y < MapVector.MAP_HEIGHT; y++)
        {
            for (var x = 0; x < MapVector.MAP_WIDTH; x++)
            {
                var cell = new MapVector(x, y);
                ref var gap = ref gaps[cell.GetHashCode()];
                gap = (byte)Math.Min(gap, unit.GetFinalDistance(cell));
            }
        }
    }

    /// <summary>Sorts the unit's slots into those that can be used now and those that can't.</summary>
    private void FindSlots()
    {
        if (actor.CanActionAttack(false))
            slots.Add(new Slot((int)AIAttackParm.Attack, actor.GetAttackSkill()!.skillData!, actor.GetAttackTime()));
        for (var i = 0; i < CharObject.HERO_SKILLS; i++)
            SortSlot(actor.GetHeroSkill(i), AIAttackParm.Skill_1 + i);
        if (!actor.CanActionAttack(false))
            usedSlots.Add((int)AIAttackParm.Attack);
        for (var i = 0; i < CharObject.SUMMONER_SKILLS; i++)
            SortSlot(actor.GetSummonerSkill(i), AIAttackParm.Summon_1 + i);
    }

    private void SortSlot(SkillSlot? slot, AIAttackParm code)
    {
        if (slot is null)
            return;
        if (slot.CanUseSkill())
            slots.Add(new Slot((int)code, slot.skillData!, 1));
        else
            usedSlots.Add((int)code);
    }

    private bool IsTrapped(MapVector pos) => (traps >> pos.GetHashCode() & 1) != 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int Threat(int[,]? table, MapVector pos) => (table ?? noThreat)[pos.x, pos.y];

    private void Add(AINode node, AIMove rule, int value, int max, int flag)
    {
        if ((rules.StepRules >> (int)rule & 1) != 0)
            AddOnce(node, (int)rule, 0, 0, flag, value, max);
    }

    /// <summary>A rule that a node gets at most once, or once for each unit that is hit.</summary>
    private void AddOnce(AINode node, int rule, int subject, int parm, int flag, int value, int max, int key = 0)
    {
        if (isPlain)
            node.AddSubNode(turn, rule, subject, parm, flag, value, max, key);
        else
            node.AddLeaf(turn, rule, subject, parm, flag, value, max);
    }

    private void AddThreat(AINode node, AIMove danger, AIMove deadly, int threat, int flag)
    {
        Add(node, danger, threat, life, flag);
        if (threat >= life)
            Add(node, deadly, 1, 1, flag);
    }

    private void AddGap(AINode node, AIMove rule, byte[] gaps, MapVector pos, int flag)
    {
        var gap = gaps[pos.GetHashCode()];
        if (gap < Near)
            Add(node, rule, Near - gap, Near, flag);
    }

    /// <summary>Own markers and scenery on the cell.</summary>
    private void AddObjects(AINode node, MapVector pos, int flag)
    {
        if (!rules.Has((int)AIMove.Space) && !rules.Has((int)AIMove.SPA))
            return;
        foreach (var unit in units)
        {
            var isOwn = unit.IsInTeam(actor);
            if (!unit.IsOnPosition(pos) || unit.isDead && !isOwn)
                continue;
            if (unit.isSpace() && isOwn)
                node.AddSubNode(turn, (int)AIMove.Space, unit.dataID, 0, flag, 1, 1);
            if (unit.isScape())
                node.AddSubNode(turn, (int)AIMove.SPA, unit.dataID, 0, flag, 1, 1);
        }
    }

    private void AddNearestObject(AINode node, int rule, int kind, MapVector pos, int flag)
    {
        if (rules.Has(rule) && FindNearestObject(kind, pos, false) is { } near)
            AddOnce(node, rule, near.dataID, 0, flag, Near - near.GetFinalDistance(pos), Near);
    }

    /// <summary>The nearest own marker, or the nearest scenery of any side.</summary>
    private CharObject? FindNearestObject(int kind, MapVector pos, bool aliveOnly)
    {
        CharObject? near = null;
        var gap = Near;
        foreach (var unit in units)
        {
            if (!unit.isCharType(kind) || unit.GetFinalDistance(pos) >= gap)
                continue;
            var isOwn = unit.IsInTeam(actor);
            if (unit.isDead && (aliveOnly || !isOwn) || kind == TARGET_TYPE.SPACE && !isOwn)
                continue;
            near = unit;
            gap = unit.GetFinalDistance(pos);
        }
        return near;
    }

    private void AddSpecialCases(AINode node, int rule, CharObject unit, MapVector pos, int flag)
    {
        foreach (var row in rules.Of(rule))
        {
            if (row.if_parm > 0 && AIRuleSet.Applies(row, turn, flag) && SpecialCase.CheckSpecialCase(unit, pos, row.if_parm))
                node.AddSubNode(turn, rule, 0, row.if_parm, flag, 1, 1);
        }
    }

    /// <summary>The rows about buffs that the unit carries.</summary>
    private void AddOwnBuffs(AINode node, int rule, int subject, int flag)
    {
        var rows = rules.Of(rule);
        for (var i = rows.Length - 1; i >= 0; i--)
        {
            if (AIRuleSet.Applies(rows[i], turn, flag) && actor.ContainBuff(rows[i].if_parm, 0))
                node.AddSubNode(turn, rule, subject, rows[i].if_parm, flag, 1, 1);
        }
    }

    /// <summary>A slot that can be used now.</summary>
    private readonly record struct Slot(int Code, SkillGameData Row, int Uses);
}
