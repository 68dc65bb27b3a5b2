using System.Runtime.InteropServices;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>What using a slot is worth: the cells that it could be aimed at, and whom it would hit there.</summary>
public sealed partial class AITable
{
    private const int Family = (int)AIRule.AttackSkill;

    /// <summary>Rules that look at the units that are hit.</summary>
    private static readonly ulong RulesForUnits = Between(AIAttack.MinionDmg, AIAttack.HeroKill) | Between(AIAttack.TeamMinionDmg, AIAttack.TeamHeroKill)
        | Between(AIAttack.SelfMinionDmg, AIAttack.EtcHeroKill) | Between(AIAttack.MyMinionDmg, AIAttack.MyHeroDmg)
        | Between(AIAttack.NeutralDmg, AIAttack.SPC);

    /// <summary>Rules that look at the aimed cell itself, and the draw for each of them.</summary>
    private static readonly ulong RulesForCells = Between(AIAttack.MinionDis, AIAttack.TowerDis) | Between(AIAttack.Random, AIAttack.Random)
        | Between(AIAttack.AtkHurt, AIAttack.TowerHurt) | Between(AIAttack.AtkHurtDoMove, AIAttack.AtkHurtDoMove)
        | Between(AIAttack.SpaceDis, AIAttack.SPADis);

    private readonly List<MapVector> aimed = [];
    private readonly List<CharObject> hit = [];

    /// <summary>The node of a cell that was weighed and turned down; it serves the next one.</summary>
    private AINode? candidate;

    /// <summary>A node for every cell that the skill could be aimed at from a cell.</summary>
    private void AddSkillList(AINode skillNode, Skill? skill, MapVector pos, int flag)
    {
        if (skill is null || !pos.isValid || enemy is null)
            return;
        var next = SkillDataPacket.Instance.GetNextStepSkill(skill.Row.id);
        // Cells that hit nobody all score the same if no rule looks at them. Where they are added up, that must be nothing.
        var idleOnesAreAlike = !isPlain && next is null
            && (skillNode.isHighest ? !skill.HasAny(RulesForCells) : !skillNode.isLeaf && !skill.HasAny(~RulesForUnits));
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
                AddAim(candidate, skill, pos, cell, cells.Length, flag);
                candidate = skillNode.Accept(turn, candidate);
                continue;
            }
            var node = skillNode.AddRelayNode(1, cell.x, cell.y, 0);
            if (next is not null)
            {
                if (AddNextStep(node, next, pos, cell, skill.Code, flag) is not { } step)
                    return;
                node = step;
                FindHits(skill, pos, cell);
            }
            AddAim(node, skill, pos, cell, cells.Length, flag);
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
        AddSkillList(follow, GetSkill(next, slot), next.IsSkillType(SkillGameData.FLAG_AFTERMOVE) ? cell : pos, flag);
        return step;
    }

    private void AddAim(AINode node, Skill skill, MapVector pos, MapVector cell, int aims, int flag)
    {
        Add(node, AIAttack.CostMana, skill, skill.Row.NeedMp, mana, flag);
        AddDanger(node, AIAttack.Damger, AIAttack.Die, skill, enemy!.AttackTable, pos, flag);
        AddDanger(node, AIAttack.DamgerNoMove, AIAttack.DisNoMove, skill, enemy.AttackTableNoMove, pos, flag);
        if (skill.HasAny(RulesForCells))
            AddCell(node, skill, cell, flag);
        foreach (var unit in hit)
        {
            AddHurtList(node, skill, unit, flag);
            AddSpecialCases(node, Family + (int)AIAttack.SPC, unit, unit.chessPosition, flag);
        }
        if (IsTrapped(pos))
            Add(node, AIAttack.Trap, skill, 1, 1, flag);
        Add(node, AIAttack.SelectNum, skill, aims, units.Count, flag);
        Add(node, AIAttack.HitNum, skill, hit.Count, units.Count, flag);
        Add(node, AIAttack.Random, skill, random.Next(100), 100, flag);
        if ((flag & NodeaiGameData.FLAG_AFTER_MOVE) != 0)
            Add(node, AIAttack.AfterMove, skill, 1, 1, flag);
        else if ((flag & NodeaiGameData.FLAG_BEFORE_MOVE) != 0)
            Add(node, AIAttack.BeforeMove, skill, 1, 1, flag);
        AddSkillStatusList(node, skill, flag);
        Add(node, AIAttack.SelfMana, skill, mana, actor.maxMana, flag);
        AddOwnBuffs(node, Family + (int)AIAttack.SelfBuff, skill.Code, flag);
    }

    /// <summary>What the aimed cell itself is like, whoever is hit.</summary>
    private void AddCell(AINode node, Skill skill, MapVector cell, int flag)
    {
        AddThreat(node, AIAttack.AtkHurt, skill, enemy!.AttackTable, cell, flag);
        AddThreat(node, AIAttack.TowerHurt, skill, enemy.AttackTower, cell, flag);
        AddThreat(node, AIAttack.AtkHurtDoMove, skill, enemy.AttackTableNoMove, cell, flag);
        AddGap(node, AIAttack.MinionDis, minionGap, skill, cell, flag);
        AddGap(node, AIAttack.HeroDis, heroGap, skill, cell, flag);
        AddGap(node, AIAttack.TowerDis, towerGap, skill, cell, flag);
        AddNearestObject(node, AIAttack.SpaceDis, TARGET_TYPE.SPACE, skill, cell, flag);
        AddNearestObject(node, AIAttack.SPADis, TARGET_TYPE.SPA, skill, cell, flag);
    }

    /// <summary>What the skill, the unit's own threat and its side's threat would do to one unit that it hits.</summary>
    private void AddHurtList(AINode node, Skill skill, CharObject target, int flag)
    {
        var cell = target.chessPosition;
        if (!cell.isValid)
            return;
        var hp = target.hpBase;
        var damage = skill.GetDamage(target);
        if (target.IsInTeam(actor))
        {
            if (KindOf(target, AIAttack.MyMinionDmg, AIAttack.MyTowerDmg, AIAttack.MyHeroDmg) is { } rule)
                Add(node, rule, skill, Math.Min(damage, hp), hp, flag, target.objID);
            return;
        }
        if (target.IsStatusNoTeam())
        {
            AddHurt(node, AIAttack.NeutralDmg, AIAttack.NeutralKill, skill, damage, target, flag);
            return;
        }
        if (KindOf(target, 0, 1, 2) is not { } kind)
            return;
        var self = Threat(actor.AttackTable, cell);
        var team = Threat(own?.AttackTable, cell);
        AddHurt(node, AIAttack.MinionDmg + kind, AIAttack.MinionKill + kind, skill, damage, target, flag);
        AddHurt(node, AIAttack.SelfMinionDmg + kind, AIAttack.SelfMinionKill + kind, skill, self, target, flag);
        AddHurt(node, AIAttack.TeamMinionDmg + kind, AIAttack.TeamMinionKill + kind, skill, team, target, flag);
        AddHurt(node, AIAttack.EtcMinionDmg + kind, AIAttack.EtcMinionKill + kind, skill, team - self, target, flag);
    }

    private static T? KindOf<T>(CharObject unit, T minion, T tower, T hero) where T : struct =>
        unit.isNomalUnit() ? minion : unit.isTower() ? tower : unit.isHero() ? hero : null;

    private void AddHurt(AINode node, AIAttack hurt, AIAttack kill, Skill skill, int damage, CharObject target, int flag)
    {
        var hp = target.hpBase;
        Add(node, hurt, skill, Math.Min(damage, hp), hp, flag, target.objID);
        if (damage >= hp)
            Add(node, kill, skill, 1, 1, flag, target.objID);
    }

    private void AddDanger(AINode node, AIAttack danger, AIAttack deadly, Skill skill, int[,] threats, MapVector pos, int flag)
    {
        AddThreat(node, danger, skill, threats, pos, flag);
        if (skill.Has(deadly) && Threat(threats, pos) >= life)
            Add(node, deadly, skill, 1, 1, flag);
    }

    private void AddThreat(AINode node, AIAttack rule, Skill skill, int[,] threats, MapVector cell, int flag)
    {
        if (skill.Has(rule))
            Add(node, rule, skill, Threat(threats, cell), life, flag);
    }

    private void AddGap(AINode node, AIAttack rule, byte[] gaps, Skill skill, MapVector cell, int flag)
    {
        if (skill.Has(rule) && gaps[cell.GetHashCode()] is < Near and var gap)
            Add(node, rule, skill, Near - gap, Near, flag);
    }

    private void AddNearestObject(AINode node, AIAttack rule, int kind, Skill skill, MapVector cell, int flag)
    {
        if (skill.Has(rule) && FindNearestObject(kind, cell, true) is { } near)
            AddOnce(node, Family + (int)rule, skill.Code, near.dataID, flag, Near - near.GetFinalDistance(cell), Near);
    }

    /// <summary>The slots that are there but can't be used now.</summary>
    private void AddSkillStatusList(AINode node, Skill skill, int flag)
    {
        if (!skill.Has(AIAttack.AttackUsed))
            return;
        foreach (var used in usedSlots)
            AddOnce(node, Family + (int)AIAttack.AttackUsed, skill.Code, used, flag, 1, 1);
    }

    private void Add(AINode node, AIAttack rule, Skill skill, int value, int max, int flag, int key = 0)
    {
        if (skill.Has(rule))
            AddOnce(node, Family + (int)rule, skill.Code, 0, flag, value, max, key);
    }

    private static ulong Between(AIAttack first, AIAttack last) => (2UL << (int)last) - (1UL << (int)first);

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
        var skill = new Skill(row, slot, rules.FindSlotRules(slot, turn), action, actor);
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

    /// <summary>A skill in this decision: its reach and what it would do to whom.</summary>
    private sealed class Skill(SkillGameData row, int code, ulong rules, SkillAction action, CharObject actor)
    {
        private readonly Dictionary<int, int> damage = [];

        public SkillGameData Row { get; } = row;
        public int Code { get; } = code;
        public SkillReach Reach { get; } = new(action);

        /// <summary>Has the slot rows for this rule now? Most have few, and builders ask very often.</summary>
        public bool Has(AIAttack rule) => (rules >> (int)rule & 1) != 0;

        public bool HasAny(ulong some) => (rules & some) != 0;

        public int GetDamage(CharObject target)
        {
            if (!damage.TryGetValue(target.objID, out var points))
                damage[target.objID] = points = SkillSimulation.CalcSkillTotalDamage(Row, actor, target);
            return points;
        }
    }
}
