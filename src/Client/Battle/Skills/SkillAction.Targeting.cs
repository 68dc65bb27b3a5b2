using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// Where a skill can be aimed and what it hits. The order of cells and units and the number of random
/// draws are the same on every client, so none of them may change by accident.
/// </summary>
public partial class SkillAction
{
    /// <summary>May this unit be picked as the target?</summary>
    public virtual bool IsCastTarget(CharObject obj, bool isBuffTarget)
    {
        if (obj.isDead || obj.isSoul)
            return false;
        if (!isBuffTarget && obj.IsInvisible(Caster, false))
            return false;
        if (IgnoresTeamless(obj))
            return false;
        if (_hurtType == AttackType.Attack)
            return !obj.IsStatusCantBeAttacked() && !obj.IsInTeam(Caster) && !obj.IsMagicResistAttackDamage();
        if (obj.IsStatusCantBeSkilled())
            return false;
        if (_skillData.IsSkillType(SkillGameData.FLAG_TARGET_CAN_MOVE)
            && (obj.IsStatusCantBeMoved() || obj.IsMagicCantBeMoved()))
            return false;
        return obj.isCharType(_skillData.Target) && IsOnSide(obj, _skillData.Team);
    }

    public bool IsCastTarget(CharObject obj) => IsCastTarget(obj, false);

    /// <summary>Does the cast act on this unit when it stands on an affected cell?</summary>
    public virtual bool IsAffectTarget(CharObject obj)
    {
        if (obj.isDead || obj.isSoul || IgnoresTeamless(obj))
            return false;
        if (_hurtType == AttackType.Attack)
            return !obj.IsStatusCantBeAttacked() && !obj.IsInTeam(Caster);
        return !obj.IsStatusCantBeSkilled()
            && obj.isCharType(_skillData.AffectTarget)
            && IsOnSide(obj, _skillData.AffectTeam)
            && MeetsCondition(obj);
    }

    /// <summary>Can this cell be aimed at? It needs a visible target; for a skill that takes empty cells, it's enough that nobody else stands there.</summary>
    public bool IsCastPosition(MapVector pos)
    {
        var space = TargetsSpace(_skillData.Target);
        foreach (var unit in Units)
        {
            if (unit.isDead || !unit.IsOnPosition(pos) || unit.IsInvisible(Caster, false))
                continue;
            if (IsCastTarget(unit, false) != space)
                return !space;
        }
        return space;
    }

    public bool IsAffectPosition(MapVector pos)
    {
        var space = AffectsCells;
        foreach (var unit in Units)
        {
            if (unit.isDead || !unit.IsOnPosition(pos))
                continue;
            if (space && unit.IsInvisible(Caster, false))
                continue;
            if (IsAffectTarget(unit) != space)
                return !space;
        }
        return space;
    }

    /// <summary>The same test, which with <paramref name="showMode"/> also looks for a unit that the hit would kill.</summary>
    public bool IsAffectPosition(MapVector pos, out bool killable, bool showMode)
    {
        killable = false;
        var space = AffectsCells;
        var found = false;
        foreach (var unit in Units)
        {
            if (unit.isDead || !unit.IsOnPosition(pos))
                continue;
            var visible = !unit.IsInvisible(Caster, false);
            if (space)
            {
                if (!visible)
                    continue;
                if (!IsAffectTarget(unit))
                {
                    killable = false;
                    return false;
                }
                if (showMode && WouldKill(unit))
                    killable = true;
            }
            else if (IsAffectTarget(unit) && (!showMode || visible))
            {
                if (!showMode)
                    return true;
                if (WouldKill(unit))
                {
                    killable = true;
                    return true;
                }
                found = true;
            }
        }
        return found || space;
    }

    public bool IsInCastRange(MapVector pos)
    {
        foreach (var node in V_CalcSkillUseRange(Caster.chessPosition, false))
        {
            if (node.isSkillUseable && node.position == pos)
                return true;
        }
        return false;
    }

    /// <summary>The cells that can be aimed at from a caster cell, each marked usable or not.</summary>
    public virtual List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate)
    {
        var reference = UseReference(chessPos);
        var cells = UseCells(chessPos, reference);
        var castable = FindCastCells();
        var nodes = new List<MapNode>(cells.Count);
        foreach (var cell in cells)
        {
            var node = new MapNode(cell, Caster.GetFinalDistance(cell, reference)) { isSkillUseable = (castable & CellBits.Of(cell)) != 0 };
            if (node.isSkillUseable && _hurtType == AttackType.Attack)
            {
                IsAffectPosition(cell, out var killable, true);
                node.isSkillSkull = killable;
            }
            nodes.Add(node);
        }
        return nodes;
    }

    public List<MapNode> GetAttackRange(MapVector chessPos) => V_CalcSkillUseRange(chessPos, false);

    public List<MapNode> GetCastRange(MapVector chessPos, bool isSimulate)
    {
        var nodes = V_CalcSkillUseRange(chessPos, isSimulate);
        nodes.RemoveAll(static node => !node.isSkillUseable);
        return nodes;
    }

    /// <summary>The cells that a cast from one cell at another would cover.</summary>
    public virtual List<MapNode> V_CalcSkillFireRange(MapVector chessPos, MapVector targetPos)
    {
        var cells = FireCells(chessPos, targetPos);
        var nodes = new List<MapNode>(cells.Count);
        foreach (var cell in cells)
            nodes.Add(new MapNode(cell, Caster.GetFinalDistance(cell, chessPos)));
        return nodes;
    }

    public List<MapNode> GetSkillFireRange(MapVector chessPos, MapVector targetPos) =>
        FollowFireRange().V_CalcSkillFireRange(chessPos, targetPos);

    /// <summary>The main cell of a real cast.</summary>
    public MapVector FindTargetPos()
    {
        switch (_skillData.UseRange)
        {
            case RangeCode.CasterOfSlot when ReferredSlot() is { } slot:
                return slot.lastCasterPos;
            case RangeCode.TargetOfSlot when ReferredSlot() is { } slot:
                return slot.lastTargetPos;
            case RangeCode.Trigger when HasReferred(RangeCode.Trigger):
                return _trigTarget!.chessPosition;
            case RangeCode.Shift when HasReferred(RangeCode.Shift):
                return _shiftTarget!.chessPosition;
            case RangeCode.Tag when indexInChar < 0:
                return BattleGlobal.Instance.GetTagPosition(TagOr(_skillData.Distance), (BattleEventTagMode)_skillData.MiniDistance);
            case RangeCode.Self:
                return Caster.chessPosition;
            default:
                return _targetPos;
        }
    }

    public List<MapNode> FindAffectPos(MapVector pos) =>
        FindAffectPos(pos, _skillData.FireRange, _skillData.DamageDistance, _skillData.DamageMiniDistance);

    /// <summary>The cells of a real cast, nearest first; equal distances in an order drawn by the battle.</summary>
    public List<MapNode> FindAffectPos(MapVector pos, int rangeType, int maxRange, int minRange)
    {
        CharObject measure = Caster;
        if (rangeType is RangeCode.Trigger or RangeCode.Shift)
        {
            if (!HasReferred(rangeType))
                return [];
            measure = Referred(rangeType)!;
        }
        var cells = rangeType switch
        {
            RangeCode.Trigger or RangeCode.Shift or RangeCode.Self => Footprint(measure.chessPosition, measure.volume),
            RangeCode.Tag => TagCells(maxRange, minRange),
            _ => Caster.chessFactory.FindAttackPosition(pos, Caster.chessPosition, Caster.volume, rangeType, maxRange, minRange),
        };
        var nodes = new List<MapNode>(cells.Count);
        foreach (var cell in cells)
            nodes.Add(new MapNode(cell, measure.GetFinalDistance(cell)));
        Map.Instance.Sort(nodes, true);
        return nodes;
    }

    public List<CharObject> FindAffectTarget(List<MapNode> posList) => FindAffectTarget(posList, _skillData.MaxAffectNum);

    /// <summary>The units that the cast acts on; marks in the list which cells are hit.</summary>
    public List<CharObject> FindAffectTarget(List<MapNode> posList, int maxAffectNum)
    {
        var limit = maxAffectNum > 0 ? maxAffectNum : int.MaxValue;
        var found = CollectTargets(posList);
        if (found is null)
            return [];
        if (AffectsCells)
        {
            KeepCells(posList, found, limit);
            return found;
        }
        if (found.Count > limit)
            KeepUnits(posList, found, limit);
        if (found.Count < limit && _skillData.IsSkillType(SkillGameData.FLAG_CHAIN))
            Chain(posList, found, limit);
        return found;
    }

    /// <summary>The units that a cast covering these cells could act on: no limit, no draws, no chain.</summary>
    public List<CharObject> FindCastTarget(List<MapNode> posList)
    {
        var action = FollowFireRange();
        var found = action.CollectTargets(posList);
        if (found is null)
            return [];
        if (action.AffectsCells)
        {
            foreach (var node in posList)
            {
                if (node.isPassOnly)
                    node.isSkillUseable = false;
            }
        }
        return found;
    }

    public List<CharObject> GetCastTarget(MapVector chessPos, MapVector targetPos, bool shuffle)
    {
        var found = FindCastTarget(GetSkillFireRange(chessPos, targetPos));
        FollowFireRange().KeepHits(chessPos, targetPos, found);
        return shuffle ? Shuffle(found) : found;
    }

    public List<CharObject> GetCastTarget(MapVector chessPos, List<MapNode> targetList, bool shuffle)
    {
        var all = new List<CharObject>();
        foreach (var node in targetList)
        {
            foreach (var unit in GetCastTarget(chessPos, node.position, false))
            {
                if (!all.Contains(unit))
                    all.Add(unit);
            }
        }
        return shuffle ? Shuffle(all) : all;
    }

    protected List<CharObject> Units => Caster.chessFactory.CharList;

    protected static PyxRandom Random => SceneBattle.Instance!.RandNum;

    protected bool TargetsSpace(int kinds) => (kinds & SpaceKind) != 0 && _hurtType != AttackType.Attack;

    protected static List<MapVector> Footprint(MapVector origin, int volume)
    {
        var cells = new List<MapVector>(volume * volume);
        for (var y = 0; y < volume; y++)
        {
            for (var x = 0; x < volume; x++)
            {
                var cell = new MapVector(origin.x + x, origin.y + y);
                if (cell.isValid)
                    cells.Add(cell);
            }
        }
        return cells;
    }

    /// <summary>The action whose fire range counts: a skill may borrow the whole targeting of another.</summary>
    internal SkillAction FollowFireRange()
    {
        var action = this;
        while (action._skillData.RefFireRange != 0 && !SkillSimulation.IsCircle(_skillData, action._skillData))
        {
            var next = Caster.GetSkillState(action._skillData.RefFireRange)?.actionData;
            if (next is null)
                break;
            action = next;
        }
        return action;
    }

    /// <summary>Every cell for which <see cref="IsCastPosition"/> holds, as bits: one look at each unit for the whole board.</summary>
    internal ulong FindCastCells()
    {
        var space = TargetsSpace(_skillData.Target);
        var cells = space ? ulong.MaxValue : 0;
        var decided = 0UL;
        foreach (var unit in Units)
        {
            var own = CellBits.Of(unit.chessPosition, unit.volume) & ~decided;
            if (own == 0 || unit.isDead || unit.IsInvisible(Caster, false) || IsCastTarget(unit, false) == space)
                continue;
            decided |= own;
            cells ^= own;
        }
        return cells;
    }

    /// <summary>The units that would be hit on an affected cell, or that shield it, in the order in which a cast looks at them.</summary>
    internal void FindSuspects(List<SkillReach.Suspect> suspects)
    {
        switch (_skillData.FireRange)
        {
            case RangeCode.Trigger or RangeCode.Shift:
                if (Referred(_skillData.FireRange) is { } referred)
                    AddSuspect(referred, suspects);
                break;
            case RangeCode.Self:
                AddSuspect(Caster, suspects);
                break;
            default:
                foreach (var unit in Units)
                    AddSuspect(unit, suspects);
                break;
        }
    }

    private void AddSuspect(CharObject unit, List<SkillReach.Suspect> suspects)
    {
        if (unit.isDead || CellBits.Of(unit.chessPosition, unit.volume) is not (> 0 and var cells))
            return;
        var hit = IsAffectTarget(unit);
        if (hit || AffectsCells && !unit.IsInvisible(Caster, false))
            suspects.Add(new(unit, cells, hit));
    }

    private bool IgnoresTeamless(CharObject obj) =>
        _skillData.IsSkillType(SkillGameData.FLAG_IGNORE_NEUTRAL) && obj.IsStatusNoTeam();

    private bool IsOnSide(CharObject obj, int team) => team switch
    {
        1 => obj.IsInTeam(Caster),
        2 => !obj.IsInTeam(Caster),
        3 => obj.creater == Caster.creater,
        _ => true,
    };

    private bool MeetsCondition(CharObject obj) => _skillData.AffectCondition switch
    {
        1 => LifePercent(obj) >= _skillData.AffectArg1,
        2 => LifePercent(obj) <= _skillData.AffectArg1,
        3 => obj.ContainBuff(_skillData.AffectArg1, _skillData.AffectArg2),
        _ => true,
    };

    private static int LifePercent(CharObject obj) => obj.maxHp == 0 ? 0 : (int)((float)obj.hpBase * 100f / obj.maxHp);

    /// <summary>The hits that this cast would land on a unit, with what the class adds of its own.</summary>
    protected internal virtual int[] FindHits(CharObject unit) => [SkillSimulation.CalcSkillTotalDamage(_skillData, Caster, unit)];

    private bool WouldKill(CharObject unit) => unit.CalLostLife(FindHits(unit), _hurtType) >= unit.hpBase;

    private SkillSlot? ReferredSlot()
    {
        var index = _skillData.Distance == 0 ? indexInChar : _skillData.Distance;
        return index > 0 ? Caster.GetOwnSkill(index) : null;
    }

    private MapVector UseReference(MapVector chessPos) => _skillData.UseRange switch
    {
        RangeCode.CasterOfSlot => ReferredSlot()?.lastCasterPos ?? chessPos,
        RangeCode.TargetOfSlot => ReferredSlot()?.lastTargetPos ?? chessPos,
        _ => chessPos,
    };

    private List<MapVector> UseCells(MapVector chessPos, MapVector reference)
    {
        switch (_skillData.UseRange)
        {
            case var code when RangeCode.IsOwnCell(code) || code == RangeCode.CasterOfSlot:
                return Footprint(reference, Caster.volume);
            case RangeCode.TargetOfSlot:
                return reference.isValid ? [reference] : [];
            case RangeCode.Tag:
                return TagCells(_skillData.Distance, _skillData.MiniDistance);
            default:
                return Caster.chessFactory.FindAttackPosition(chessPos, Caster.volume, _skillData.UseRange, _skillData.Distance, _skillData.MiniDistance);
        }
    }

    private List<MapVector> FireCells(MapVector chessPos, MapVector targetPos)
    {
        switch (_skillData.FireRange)
        {
            case 0:
                return [];
            case RangeCode.Self or RangeCode.Shift or RangeCode.Trigger:
                return Footprint(chessPos, Caster.volume);
            case RangeCode.Tag:
                return TagCells(_skillData.DamageDistance, _skillData.DamageMiniDistance);
            default:
                return Caster.chessFactory.FindAttackPosition(targetPos, chessPos, Caster.volume, _skillData.FireRange, _skillData.DamageDistance, _skillData.DamageMiniDistance);
        }
    }

    private int TagOr(int tag) => tag == 0 ? Caster.chessTag : tag;

    private List<MapVector> TagCells(int tag, int mode) =>
        BattleGlobal.Instance.EventManager?.GetAllTagPosition(TagOr(tag), (BattleEventTagMode)mode) ?? [];

    private CharObject? Referred(int range) => range == RangeCode.Trigger ? _trigTarget : _shiftTarget;

    private bool HasReferred(int range)
    {
        if (Referred(range) is not null)
            return true;
        Log.Error(range == RangeCode.Trigger ? "no trigger targrt. (skill:{0})" : "no shift targrt. (skill:{0})", _skillData.id);
        return false;
    }

    /// <summary>None when the unit that the range refers to is missing.</summary>
    private List<CharObject>? CollectTargets(List<MapNode> posList)
    {
        var found = new List<CharObject>();
        switch (_skillData.FireRange)
        {
            case RangeCode.Trigger or RangeCode.Shift:
                if (!HasReferred(_skillData.FireRange))
                    return null;
                CollectTarget(Referred(_skillData.FireRange)!, posList, found);
                break;
            case RangeCode.Self:
                CollectTarget(Caster, posList, found);
                break;
            default:
                foreach (var unit in Units)
                    CollectTarget(unit, posList, found);
                break;
        }
        return found;
    }

    private void CollectTarget(CharObject unit, List<MapNode> posList, List<CharObject> found)
    {
        if (unit.isDead)
            return;
        var hit = IsAffectTarget(unit);
        if (!hit && !(AffectsCells && !unit.IsInvisible(Caster, false)))
            return;
        var stands = false;
        foreach (var node in posList)
        {
            if (node.isPassOnly || !unit.IsOnPosition(node.position))
                continue;
            if (hit)
                node.isSkillUseable = true;
            else
                node.isPassOnly = true;
            stands = true;
            if (unit.volume < 2)
                break;
        }
        if (hit && stands)
            found.Add(unit);
    }

    /// <summary>Draws once for every unit but the last.</summary>
    internal static List<CharObject> Shuffle(List<CharObject> units)
    {
        if (units.Count < 2)
            return units;
        var shuffled = new List<CharObject>(units.Count);
        while (units.Count > 1)
        {
            var index = Random.Next(units.Count);
            shuffled.Add(units[index]);
            units.RemoveAt(index);
        }
        shuffled.Add(units[0]);
        return shuffled;
    }
}
