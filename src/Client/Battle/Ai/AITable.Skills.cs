using System.Runtime.InteropServices;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>What using a slot is worth: the cells that it could be aimed at, and whom it would hit there.</summary>
public sealed partial class AITable
{
    private const int Family = (int)AIRule.AttackSkill;

    private readonly List<MapVector> aimed = [];
    private readonly List<CharObject> hit = [];

    /// <summary>A cell that was weighed and turned down; its node serves the next one.</summary>
    private AINode? candidate;

    /// <summary>A node for every cell that the skill could be aimed at from a cell.</summary>
    private void AddSkillList(AINode skillNode, Skill? skill, MapVector pos, int slot, int flag)
    {
        if (skill is null || !pos.isValid || enemy is null)
            return;
        var next = SkillDataPacket.Instance.GetNextStepSkill(skill.Row.id);
        // Cells that hit nobody all score the same. Where they are added up, that must be nothing.
        var idleOnesAreAlike = !isPlain && next is null && !skill.HasRulesForPlaces && (skillNode.isHighest || !skillNode.isLeaf);
        var hasIdleCell = false;
        var cells = FindAims(skill, pos, next is not null);
        for (var i = 0; i < cells.Length; i++)
        {
            var cell = cells[i];
            FindHits(skill, pos, cell);
            var isIdle = idleOnesAreAlike && hit.Count == 0;
            if (isIdle && hasIdleCell)
            {
                // The first one stands for them; the draw counts all the same.
                random.Next(100);
                continue;
            }
            hasIdleCell |= isIdle;
            if (!isPlain && next is null && skillNode.isHighest)
            {
                candidate ??= new AINode(rules);
                candidate.BecomeRelay(skillNode, 1, cell.x, cell.y);
                AddAim(candidate, skill, pos, cell, cells.Length, slot, flag);
                if (skillNode.Accept(turn, candidate))
                    candidate = null;
                continue;
            }
            var node = skillNode.AddRelayNode(1, cell.x, cell.y, 0);
            if (next is not null)
            {
                if (AddNextStep(node, next, pos, cell, slot, flag) is not { } step)
                    return;
                node = step;
                FindHits(skill, pos, cell);
            }
            AddAim(node, skill, pos, cell, cells.Length, slot, flag);
        }
    }

    /// <summary>A blow may fall on somebody hidden, but nobody aims it there for that.</summary>
    private void FindHits(Skill skill, MapVector pos, MapVector cell)
    {
        skill.Reach.FindHits(pos, cell, hit);
        for (var i = hit.Count - 1; i >= 0; i--)
        {
            if (hit[i].IsInvisible(actor, false))
                hit.RemoveAt(i);
        }
    }

    /// <summary>The cells in a list of their own when others are looked for in between.</summary>
    private ReadOnlySpan<MapVector> FindAims(Skill skill, MapVector pos, bool keep)
    {
        if (skill.Row.UseRange == RangeCode.Self)
            return new[] { pos };
        skill.Reach.FindCastCells(pos, aimed);
        return keep ? aimed.ToArray() : CollectionsMarshal.AsSpan(aimed);
    }

    /// <summary>A skill of several steps: beside its own worth stands the best that the next step could do.</summary>
    private AINode? AddNextStep(AINode node, SkillGameData next, MapVector pos, MapVector cell, int slot, int flag)
    {
        actor._simulateSkillPosList.Clear();
        actor._simulateSkillPosList.Add([cell]);
        flag |= NodeaiGameData.FLAG_ATK_MULTI_STEP;
        var step = node.AddSubNode(turn, Family, slot, 0, flag, 1, 1);
        var follow = node.AddRelayNode(1, 0, 0, 0);
        follow.isHighest = true;
        AddSkillList(follow, GetSkill(next, slot), next.IsSkillType(SkillGameData.FLAG_AFTERMOVE) ? cell : pos, slot, flag);
        return step;
    }

    private void AddAim(AINode node, Skill skill, MapVector pos, MapVector cell, int aims, int slot, int flag)
    {
        Add(node, AIAttack.CostMana, slot, skill.Row.NeedMp, mana, flag);
        AddDanger(node, AIAttack.Damger, AIAttack.Die, slot, Threat(enemy!.AttackTable, pos), flag);
        AddDanger(node, AIAttack.DamgerNoMove, AIAttack.DisNoMove, slot, Threat(enemy.AttackTableNoMove, pos), flag);
        Add(node, AIAttack.AtkHurt, slot, Threat(enemy.AttackTable, cell), life, flag);
        Add(node, AIAttack.TowerHurt, slot, Threat(enemy.AttackTower, cell), life, flag);
        Add(node, AIAttack.AtkHurtDoMove, slot, Threat(enemy.AttackTableNoMove, cell), life, flag);
        AddGap(node, AIAttack.MinionDis, minionGap, slot, cell, flag);
        AddGap(node, AIAttack.HeroDis, heroGap, slot, cell, flag);
        AddGap(node, AIAttack.TowerDis, towerGap, slot, cell, flag);
        AddNearestObject(node, AIAttack.SpaceDis, TARGET_TYPE.SPACE, slot, cell, flag);
        AddNearestObject(node, AIAttack.SPADis, TARGET_TYPE.SPA, slot, cell, flag);
        foreach (var unit in hit)
        {
            AddHurtList(node, skill, unit, slot, flag);
            AddSpecialCases(node, Family + (int)AIAttack.SPC, unit, unit.chessPosition, flag);
        }
        if (IsTrapped(pos))
            Add(node, AIAttack.Trap, slot, 1, 1, flag);
        Add(node, AIAttack.SelectNum, slot, aims, units.Count, flag);
        Add(node, AIAttack.HitNum, slot, hit.Count, units.Count, flag);
        Add(node, AIAttack.Random, slot, random.Next(100), 100, flag);
        if ((flag & NodeaiGameData.FLAG_AFTER_MOVE) != 0)
            Add(node, AIAttack.AfterMove, slot, 1, 1, flag);
        else if ((flag & NodeaiGameData.FLAG_BEFORE_MOVE) != 0)
            Add(node, AIAttack.BeforeMove, slot, 1, 1, flag);
        AddSkillStatusList(node, slot, flag);
        Add(node, AIAttack.SelfMana, slot, mana, actor.maxMana, flag);
        AddOwnBuffs(node, Family + (int)AIAttack.SelfBuff, slot, flag);
    }

    /// <summary>What the skill, the unit's own threat and its side's threat would do to one unit that it hits.</summary>
    private void AddHurtList(AINode node, Skill skill, CharObject target, int slot, int flag)
    {
        var cell = target.chessPosition;
        if (!cell.isValid)
            return;
        var hp = target.hpBase;
        var damage = skill.GetDamage(target);
        if (target.IsInTeam(actor))
        {
            if (KindOf(target, AIAttack.MyMinionDmg, AIAttack.MyTowerDmg, AIAttack.MyHeroDmg) is { } rule)
                Add(node, rule, slot, Math.Min(damage, hp), hp, flag, target.objID);
            return;
        }
        if (target.IsStatusNoTeam())
        {
            AddHurt(node, AIAttack.NeutralDmg, AIAttack.NeutralKill, slot, damage, target, flag);
            return;
        }
        if (KindOf(target, 0, 1, 2) is not { } kind)
            return;
        var self = Threat(actor.AttackTable, cell);
        var team = Threat(own?.AttackTable, cell);
        AddHurt(node, AIAttack.MinionDmg + kind, AIAttack.MinionKill + kind, slot, damage, target, flag);
        AddHurt(node, AIAttack.SelfMinionDmg + kind, AIAttack.SelfMinionKill + kind, slot, self, target, flag);
        AddHurt(node, AIAttack.TeamMinionDmg + kind, AIAttack.TeamMinionKill + kind, slot, team, target, flag);
        AddHurt(node, AIAttack.EtcMinionDmg + kind, AIAttack.EtcMinionKill + kind, slot, team - self, target, flag);
    }

    private static T? KindOf<T>(CharObject unit, T minion, T tower, T hero) where T : struct =>
        unit.isNomalUnit() ? minion : unit.isTower() ? tower : unit.isHero() ? hero : null;

    private void AddHurt(AINode node, AIAttack hurt, AIAttack kill, int slot, int damage, CharObject target, int flag)
    {
        var hp = target.hpBase;
        Add(node, hurt, slot, Math.Min(damage, hp), hp, flag, target.objID);
        if (damage >= hp)
            Add(node, kill, slot, 1, 1, flag, target.objID);
    }

    private void AddDanger(AINode node, AIAttack danger, AIAttack deadly, int slot, int threat, int flag)
    {
        Add(node, danger, slot, threat, life, flag);
        if (threat >= life)
            Add(node, deadly, slot, 1, 1, flag);
    }

    private void AddGap(AINode node, AIAttack rule, byte[] gaps, int slot, MapVector cell, int flag)
    {
        var gap = gaps[cell.GetHashCode()];
        if (gap < Near)
            Add(node, rule, slot, Near - gap, Near, flag);
    }

    private void AddNearestObject(AINode node, AIAttack rule, int kind, int slot, MapVector cell, int flag)
    {
        if (rules.Has(Family + (int)rule) && FindNearestObject(kind, cell, true) is { } near)
            AddOnce(node, Family + (int)rule, slot, near.dataID, flag, Near - near.GetFinalDistance(cell), Near);
    }

    /// <summary>The slots that are there but can't be used now.</summary>
    private void AddSkillStatusList(AINode node, int slot, int flag)
    {
        if (!rules.Has(Family + (int)AIAttack.AttackUsed))
            return;
        foreach (var used in usedSlots)
            AddOnce(node, Family + (int)AIAttack.AttackUsed, slot, used, flag, 1, 1);
    }

    private void Add(AINode node, AIAttack rule, int slot, int value, int max, int flag, int key = 0)
    {
        if ((rules.SlotRules >> (int)rule & 1) != 0)
            AddOnce(node, Family + (int)rule, slot, 0, flag, value, max, key);
    }

    private Skill? GetSkill(SkillGameData row, int slot)
    {
        foreach (var known in skills)
        {
            if (known.Row == row && known.Code == slot)
                return known;
        }
        if (SkillSimulation.FillActionData(ChessFactory._CreateSkillObj(row.SkillLogic, actor), actor, actor.chessPosition, null, null) is not { } action)
            return null;
        action.SetHurtType(slot == (int)AIAttackParm.Attack ? AttackType.Attack : AttackType.Skill);
        action.SetSkillData(row);
        action.indexInChar = IndexOf((AIAttackParm)slot);
        var skill = new Skill(row, slot, action, actor) { HasRulesForPlaces = HasRulesForPlaces(slot) };
        skills.Add(skill);
        return skill;
    }

    /// <summary>Skills look at what earlier casts of their own slot have left: kegs, a direction.</summary>
    private static int IndexOf(AIAttackParm slot) => slot switch
    {
        AIAttackParm.Attack => 0,
        >= AIAttackParm.Summon_1 => (int)slot - 1,
        _ => (int)slot,
    };

    /// <summary>Do any rules look at more than the units that are hit?</summary>
    private bool HasRulesForPlaces(int slot)
    {
        for (var rule = AIAttack.CostMana; rule < AIAttack.Max; rule++)
        {
            if (IsAboutUnits(rule))
                continue;
            foreach (var row in rules.Of(Family + (int)rule))
            {
                if (row.if_value == slot)
                    return true;
            }
        }
        return false;
    }

    private static bool IsAboutUnits(AIAttack rule) => rule
        is >= AIAttack.MinionDmg and <= AIAttack.HeroKill
        or >= AIAttack.TeamMinionDmg and <= AIAttack.TeamHeroKill
        or >= AIAttack.SelfMinionDmg and <= AIAttack.EtcHeroKill
        or >= AIAttack.MyMinionDmg and <= AIAttack.MyHeroDmg
        or AIAttack.NeutralDmg or AIAttack.NeutralKill or AIAttack.SPC;

    /// <summary>A skill in this decision: its reach and what it would do to whom.</summary>
    private sealed class Skill(SkillGameData row, int code, SkillAction action, CharObject actor)
    {
        private readonly Dictionary<int, int> damage = [];

        public SkillGameData Row { get; } = row;
        public int Code { get; } = code;
        public SkillReach Reach { get; } = new(action);
        public bool HasRulesForPlaces { get; init; }

        public int GetDamage(CharObject target)
        {
            if (!damage.TryGetValue(target.objID, out var points))
                damage[target.objID] = points = SkillSimulation.CalcSkillTotalDamage(Row, actor, target);
            return points;
        }
    }
}
