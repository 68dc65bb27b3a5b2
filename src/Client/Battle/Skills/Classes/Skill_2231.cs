using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// Dashes to the aimed cell and leaves a mark behind; the slot turns into the skill that brings the caster back to it.
/// </summary>
public sealed class Skill_2231(CharObject actor) : SkillAction(actor)
{
    private CharObject? mark;
    /// <summary>The slot that it was cast from. In another shape the caster has others.</summary>
    private SkillSlot? slot;
    private int _maxlife;
    private int _life;

    public override IEnumerator Action()
    {
        slot = OwnSlot;
        yield return V_ProcessEffect();
        _maxlife = _skillData.SkillParam2;
        yield return new WaitForBattleTime(0.5f);
        var start = Caster.chessPosition;
        DashTo(_targetPos);
        for (var i = _hurtList.Count - 1; i >= 0; i--)
        {
            HitDirectly(_hurtList[i]);
            yield return new WaitForBattleTime(0.02f);
        }
        mark = Caster.chessFactory.CreateComObject(_skillData.SkillParam1, start, Caster.ownTeamID, Caster);
        if (mark is not null)
        {
            Caster.onUseSkill += DisplaceBack;
            mark.onCollideChar += CharStand;
            mark.onTurnEnd += OnTurnEnd;
            mark.onDieAfter += ObjDestory;
        }
        yield return new WaitForBattleTime(0.01f);
    }

    public override void V_OnSkillComplete() => Caster.ChangeOwnSkill(indexInChar, 0, true, false);

    private void DisplaceBack(int skillID)
    {
        if (_skillData.ChangeSkill.Length == 0 || skillID != _skillData.ChangeSkill[0])
            return;
        _targetPos = mark!.chessPosition;
        DashTo(_targetPos);
    }

    /// <summary>Any unit that steps onto the mark ends it, the returning caster too.</summary>
    private void CharStand(CharObject obj)
    {
        mark!.Dead(null, 0);
        slot?.ClearCD();
        TurnBack();
    }

    private void OnTurnEnd()
    {
        _life++;
        if (_maxlife <= 0 || _life < _maxlife)
            return;
        mark!.Dead(null, 0);
        TurnBack();
    }

    private void TurnBack()
    {
        slot?.ResetChangeSkill();
        Caster.MarkUpdateCharAbility();
    }

    private void ObjDestory(CharObject? killer)
    {
        Caster.onUseSkill -= DisplaceBack;
        mark!.onCollideChar -= CharStand;
        mark.onTurnEnd -= OnTurnEnd;
        mark.onDieAfter -= ObjDestory;
    }

    private void DashTo(MapVector cell)
    {
        SkillEffects.Current.Glide(Caster, cell, 0.5f);
        Caster.SetPos(cell);
    }
}
