using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// One cast of a skill: it fixes target, cells, units and damage, plays its effect, hits, and hands the
/// rest to the damage kind of its row. Each slot keeps a prototype; every cast runs on a clone of it.
/// </summary>
public partial class SkillAction : QQObjectAction
{
    protected SkillGameData _skillData = null!;
    /// <summary>The caster's own slot that the cast comes from; -1 for follow-ups and triggers.</summary>
    public int indexInChar = -1;
    protected CharObject? _trigTarget;
    protected CharObject? _shiftTarget;
    protected MapVector _targetPos = MapVector.down;
    /// <summary>The cells a displacing cast walks; else empty.</summary>
    protected MapVector[] _targetPosList = [];
    protected List<MapNode> _affectPos = [];
    protected List<CharObject> _affectObj = [];
    protected AttackType _hurtType = AttackType.Skill;
    protected List<CharObject> _hurtList = [];
    protected List<MapVector> _hurtPos = [];
    protected DamageGroup? _hurtDmg;
    /// <summary>Leading follow-ups that the class casts itself.</summary>
    protected int _reservedShiftSkill;

    public SkillAction(CharObject actor) : base(actor)
    {
    }

    public SkillGameData SkillData => _skillData;
    public List<CharObject> HurtList => _hurtList;

    protected CharObject Caster => _actor!;

    /// <summary>The cast is about cells; units on them are struck only by what follows.</summary>
    protected bool AffectsCells => TargetsSpace(_skillData.AffectTarget);

    public void SetSkillData(SkillGameData row) => _skillData = row;

    public void SetPos(MapVector pos) => _targetPos = pos;

    public void SetPosList(MapVector[] cells)
    {
        _targetPos = cells[0];
        _targetPosList = cells;
    }

    public void SetTriggerTarget(CharObject? unit) => _trigTarget = unit;

    public void SetShiftTarget(CharObject? unit) => _shiftTarget = unit;

    public void SetHurtType(AttackType type) => _hurtType = type;

    public SkillAction CloneForCast() => (SkillAction)Clone();

    /// <summary>Lists are let go, never emptied: a slot may still hold the units of this cast.</summary>
    public void ResetAction()
    {
        _targetPos = MapVector.down;
        _targetPosList = [];
        _trigTarget = null;
        _shiftTarget = null;
        _affectPos = [];
        _affectObj = [];
        _hurtList = [];
        _hurtPos = [];
        _hurtDmg = null;
    }

    public override void V_Start()
    {
        if (indexInChar >= 0)
            Caster.RemoveInvisibleBuff();
        var record = OpenRecord();
        V_CalcAttackDamage();
        V_CalcAttackPos();
        if (OwnSlot is { } slot)
        {
            slot.curTargetPos = _targetPos;
            slot.curCasterPos = Caster.chessPosition;
        }
        foreach (var unit in _affectObj)
        {
            unit.AddReferenceAction(this);
            if (!AffectsCells)
                record?.AddEvent(unit, HistoryCType.Nothing, 0);
        }
        V_OnSkillStart();
    }

    public override void V_Complete()
    {
        base.V_Complete();
        V_OnSkillComplete();
        CountUse();
        if (OwnSlot is { } slot)
        {
            slot.lastTargetPos = slot.curTargetPos;
            slot.lastCasterPos = slot.curCasterPos;
        }
        ResetAction();
    }

    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        yield return ProcessDamageLogic();
    }

    /// <summary>Runs with damage and targets fixed.</summary>
    public virtual void V_OnSkillStart()
    {
    }

    /// <summary>Turns the slot to its next skill, or back to the first one.</summary>
    public virtual void V_OnSkillComplete()
    {
        if (OwnSlot is not { } slot)
            return;
        if (_skillData.ChangeSkill.Length == 0)
            Caster.ChangeOwnSkill(indexInChar, -1, false, false);
        else
            Caster.ChangeOwnSkill(indexInChar, slot.changeSkill + 1, true, true);
    }

    public virtual void V_CalcAttackPos()
    {
        _targetPos = FindTargetPos();
        _affectPos = FindAffectPos(_targetPos);
        TakeTargets();
    }

    public virtual void V_CalcAttackDamage()
    {
        _hurtDmg = DamageGroup.CreateSkillDamageGroup(_skillData, Caster, Caster);
        _hurtDmg.attackType = _hurtType;
    }

    public virtual IEnumerator V_ProcessEffect()
    {
        var prepare = PrepareEffect();
        PlayEffect(ConditionType.Start, prepare);
        yield return WaitForSkillAnimComplete();
        PlayEffect(ConditionType.Hit, prepare);
    }

    /// <summary>Waits for the moment of the hit.</summary>
    public IEnumerator WaitForSkillAnimComplete()
    {
        var wait = _skillData.HitTime;
        var speed = _hurtType == AttackType.Attack && Caster.isNomalUnit() && Caster.isAIControl ? 3f : 1f;
        if (_skillData.Action != 0)
        {
            Caster.SetRotate(_targetPos - Caster.chessPosition);
            Caster.SetAnim(_skillData.Action, false, speed, false);
            if (wait == 0f)
                wait = 0.3f;
        }
        yield return new WaitForBattleTime(wait / speed);
    }

    /// <summary>The waits that the damage kind needs are appended to the cast's lane and run after its completion.</summary>
    public IEnumerator ProcessDamageLogic()
    {
        var logic = GetDamageLogic(_skillData.DamageLogic, Caster);
        logic.executor = executor;
        logic.SetSkillData(_skillData);
        logic.SetTrigTarget(_trigTarget);
        logic.SetShiftTarget(_shiftTarget);
        logic.SetTargetPos(_targetPos);
        logic.SetReservedShiftSkill(_reservedShiftSkill);
        logic.SetRecordID(_recordID);
        logic.SetHurtType(_hurtType);
        yield return logic.ProcessLogic(_affectPos.FindAll(static node => node.isSkillUseable), _affectObj);
    }

    public static DamageLogicBase GetDamageLogic(int damageLogic, CharObject caster) => damageLogic switch
    {
        1 => new DamageLogic0001(caster),
        2 => new DamageLogic0002(caster),
        3 => new DamageLogic0003(caster),
        6 => new DamageLogic0006(caster),
        14 => new DamageLogic0014(caster),
        15 => new DamageLogic0015(caster),
        16 => new DamageLogic0016(caster),
        18 => new DamageLogic0018(caster),
        20 => new DamageLogic0020(caster),
        21 => new DamageLogic0021(caster),
        _ => new DamageLogicBase(caster),
    };

    /// <summary>What the effect player needs of this cast.</summary>
    public SkillCastView GetPrepareData() => new(Caster, _targetPos, _affectPos, _affectObj);

    protected SkillSlot? OwnSlot => indexInChar >= 0 ? Caster.GetOwnSkill(indexInChar) : null;

    protected BattleRecord? Record => SceneBattle.Instance?.recordManager.GetRecord(_recordID);

    /// <summary>None for a row without an effect, and when nobody watches.</summary>
    protected SkillCastView? PrepareEffect() =>
        _skillData.SkillEffect >= 1 && SkillEffects.Current.IsWatched ? GetPrepareData() : null;

    protected int PlayEffect(ConditionType part, SkillCastView? prepare) =>
        prepare is null ? -1 : SkillEffects.Current.Play(_skillData.SkillEffect, part, prepare);

    protected void PlayCastAnim() => Caster.SetAnim(_skillData.Action, false, 1f, false);

    /// <summary>Finds the units on the affected cells. A cast that is about cells hurts nobody by itself.</summary>
    protected void TakeTargets()
    {
        _affectObj = FindAffectTarget(_affectPos);
        _hurtPos = UsableCells(_affectPos);
        _hurtList = (_skillData.AffectTarget & SpaceKind) != 0 ? [] : [.. _affectObj];
    }

    /// <summary>Strikes a unit with the cast's own damage, outside the damage kind.</summary>
    protected void HitDirectly(CharObject unit) => HitDirectly(unit, _hurtDmg!);

    protected void HitDirectly(CharObject unit, DamageGroup packet)
    {
        var damage = Caster.DealDamage(unit, packet);
        Record?.AddEvent(unit, HistoryCType.Damage, damage);
    }

    /// <summary>A move of the caster inside this cast; when the board stops it, the cast ends too.</summary>
    protected IEnumerator MoveCaster(MoveType type, MapVector cell)
    {
        var move = MoveActionBase.GetMoveAction(type, Caster);
        move.SetPath(cell);
        move.SetAnimType(0);
        move.executor = executor;
        return move.Start();
    }

    protected static List<MapVector> UsableCells(List<MapNode> nodes)
    {
        var cells = new List<MapVector>(nodes.Count);
        foreach (var node in nodes)
        {
            if (node.isSkillUseable)
                cells.Add(node.position);
        }
        return cells;
    }

    /// <summary>For effects that a cast has left on the board. They act when the cast's own line of the history is already written, and need a new one.</summary>
    protected void OpenLaterRecord()
    {
        if (_recordID > SceneBattle.Instance.recordManager.arrangedID)
            return;
        _recordID = -1;
        OpenRecord();
    }

    private BattleRecord? OpenRecord()
    {
        if (_recordID >= 1)
            return Record;
        if (indexInChar < 0)
            return null;
        var record = SceneBattle.Instance?.recordManager.GetNewRecord(Caster);
        if (record is null)
            return null;
        record.hType = HistoryHType.Skill;
        record.param = _skillData.id;
        _recordID = record.id;
        return record;
    }

    private void CountUse()
    {
        RecordType? counter = indexInChar switch
        {
            0 => RecordType.BasicAttack,
            1 => RecordType.Skill1,
            2 => RecordType.Skill2,
            3 => RecordType.Skill3,
            4 => RecordType.SSkill1,
            5 => RecordType.SSkill2,
            _ => null,
        };
        if (counter is { } type)
            Caster.AddRecordData(type, 1);
        if (_skillData.id != HealPotion)
            return;
        foreach (var unit in _hurtList)
            unit.AddRecordData(RecordType.HealPotion, 1);
    }

    private const int HealPotion = 50046;
    private const int SpaceKind = 1;
}
