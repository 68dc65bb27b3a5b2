using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// Walks a drawn path and casts its follow-up at every step, in the direction of the slot's previous cast.
/// </summary>
public sealed class Skill_0611(CharObject actor) : SkillAction(actor)
{
    protected internal override bool HasOwnUseCells => true;
    protected internal override bool HasOwnFireRange => OwnSlot is not null;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate)
    {
        var extra = _skillData.SkillParam1;
        var points = Caster.CanActionMove(extra) ? Caster.moveSpeed + extra : 0;
        var nodes = Caster.chessFactory.FindMovePosition(
            Caster,
            chessPos,
            points,
            _skillData.IsSkillType(SkillGameData.FLAG_CANPASSENEMY),
            _skillData.IsSkillType(SkillGameData.FLAG_NOLENGTHLIMIT));
        // A person draws the way across cells that can only be passed. A computer names its end, and there it must be able to stay.
        foreach (var node in nodes)
            node.isSkillUseable = !isSimulate || !node.isPassOnly;
        return nodes;
    }

    /// <summary>The cells that the last step's claw reaches. Without a slot there is no earlier cast, and so no direction.</summary>
    public override List<MapNode> V_CalcSkillFireRange(MapVector chessPos, MapVector targetPos) =>
        OwnSlot is null ? base.V_CalcSkillFireRange(chessPos, targetPos) : base.V_CalcSkillFireRange(targetPos, targetPos + Direction);

    public override void V_CalcAttackPos()
    {
        _targetPos = FindTargetPos();
        _affectPos = FindAffectPos(_targetPos, RangeCode.Self, _skillData.DamageDistance, _skillData.DamageMiniDistance);
        TakeTargets();
        _hurtList = [.. _affectObj];
    }

    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        if (_skillData.ShiftSkill.Length == 0)
            yield break;
        var move = (MoveCastSkillAction)MoveActionBase.GetMoveAction(MoveType.CastSkill, Caster);
        move.SetRecordID(_recordID);
        move.SetMoveTime(0.1f);
        move.SetCastSkill(_skillData.ShiftSkill[0]);
        move.SetPath(_targetPosList);
        move.SetDir(Direction);
        move.executor = executor;
        yield return move.Start();
    }

    private MapVector Direction => OwnSlot is { } slot ? MapVector.LineDirection(slot.lastCasterPos, slot.lastTargetPos) : MapVector.zero;
}
