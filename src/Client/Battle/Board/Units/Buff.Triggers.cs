using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

// When a buff casts its skill, and at what.
public sealed partial class Buff
{
    private const int BUFF_OWNER = 1;

    private bool IsOwnerCaster => buffData!.TrigSkillCaster == BUFF_OWNER;

    private void Subscribe(int trigger, bool isOn)
    {
        switch (trigger)
        {
            case BUFF_TRIGGER.EVERYMOVE:
                if (isOn)
                    owner.onSelfMove += TrigSkillOnMove;
                else
                    owner.onSelfMove -= TrigSkillOnMove;
                break;
            case BUFF_TRIGGER.MOVEEND:
                if (isOn)
                    owner.onSelfMoveEnd += TrigSkillOnMove;
                else
                    owner.onSelfMoveEnd -= TrigSkillOnMove;
                break;
            case BUFF_TRIGGER.MY_TURN_START or BUFF_TRIGGER.ENEMY_TURN_START:
                if (isOn)
                    owner.onBuffTurnStart += TrigWhenTeamEvent;
                else
                    owner.onBuffTurnStart -= TrigWhenTeamEvent;
                break;
            case BUFF_TRIGGER.MY_TURN_END or BUFF_TRIGGER.ENEMY_TURN_END:
                if (isOn)
                    owner.onBuffTurnEnd += TrigWhenTeamEvent;
                else
                    owner.onBuffTurnEnd -= TrigWhenTeamEvent;
                break;
            case BUFF_TRIGGER.MY_REBORN_TURN:
                if (isOn)
                    owner.onBuffRebornTurn += TrigWhenTeamEvent;
                else
                    owner.onBuffRebornTurn -= TrigWhenTeamEvent;
                break;
            case BUFF_TRIGGER.ANY_TURN_START:
                if (isOn)
                    owner.onTurnStart += TrigSkillBySelf;
                else
                    owner.onTurnStart -= TrigSkillBySelf;
                break;
            case BUFF_TRIGGER.ANY_TURN_END:
                if (isOn)
                    owner.onTurnEnd += TrigSkillBySelf;
                else
                    owner.onTurnEnd -= TrigSkillBySelf;
                break;
            case BUFF_TRIGGER.SELF_DIE_BEFORE:
                if (isOn)
                    owner.onDieBefore += TrigSkillBySelf;
                else
                    owner.onDieBefore -= TrigSkillBySelf;
                break;
            case BUFF_TRIGGER.NORMAL_ATTACK:
                if (isOn)
                    owner.onAttack += TrigSkillOnAttack;
                else
                    owner.onAttack -= TrigSkillOnAttack;
                break;
            case BUFF_TRIGGER.SELF_DIE:
                if (isOn)
                    owner.onDieAfter += TrigSkillOnAttack;
                else
                    owner.onDieAfter -= TrigSkillOnAttack;
                break;
            case BUFF_TRIGGER.ON_ATTACKED:
                if (isOn)
                    owner.onAfterDamage += TrigSkillOnDamageWithChar;
                else
                    owner.onAfterDamage -= TrigSkillOnDamageWithChar;
                break;
            case BUFF_TRIGGER.TARGET_DIE or BUFF_TRIGGER.KILL_BY_ATTACK or BUFF_TRIGGER.KILL_BY_SKILL:
                if (isOn)
                    owner.onKillChar += TrigSkillOnKill;
                else
                    owner.onKillChar -= TrigSkillOnKill;
                break;
            case BUFF_TRIGGER.USE_SKILL:
                if (isOn)
                    owner.onUseSkill += TrigSkillOnUseSkill;
                else
                    owner.onUseSkill -= TrigSkillOnUseSkill;
                break;
            case BUFF_TRIGGER.AFTER_DAMAGE:
                if (isOn)
                    owner.onAttackAfter += TrigSkillOnDamage;
                else
                    owner.onAttackAfter -= TrigSkillOnDamage;
                break;
            case BUFF_TRIGGER.COLLIDE_SKILL:
                if (isOn)
                    owner.onCollideChar += TrigSkillOnCollide;
                else
                    owner.onCollideChar -= TrigSkillOnCollide;
                break;
            case BUFF_TRIGGER.ON_ALLY_KILL:
                if (isOn)
                    owner.onAllyKillChar += TrigSkillOnOtherKill;
                else
                    owner.onAllyKillChar -= TrigSkillOnOtherKill;
                break;
            case BUFF_TRIGGER.ON_ENEMY_KILL:
                if (isOn)
                    owner.onEnemyKillChar += TrigSkillOnOtherKill;
                else
                    owner.onEnemyKillChar -= TrigSkillOnOtherKill;
                break;
        }
    }

    private void TrigWhenBuffSet()
    {
        if (buffData!.TriggerTime == BUFF_TRIGGER.INSTANT)
            TrigSkillBySelf();
    }

    private void TrigWhenBuffDie()
    {
        if (buffData!.TriggerTime == BUFF_TRIGGER.WHEN_BUFF_DIE)
            TrigSkillBySelf();
    }

    private void TrigSkillBySelf() => InnerTrigSkill(owner.chessPosition, owner, AttackType.Skill);

    private void TrigWhenTeamEvent(int teamID)
    {
        var wantsOwnTurn = buffData!.TriggerTime is BUFF_TRIGGER.MY_TURN_START or BUFF_TRIGGER.MY_TURN_END or BUFF_TRIGGER.MY_REBORN_TURN;
        if (IsOwnersTurn(teamID) == wantsOwnTurn)
            TrigSkillBySelf();
    }

    private void TrigSkillOnMove(MapVector from)
    {
        if (buffData!.TriggerTime == BUFF_TRIGGER.MOVEEND)
            TrigSkillOnMoveEnd();
        else
            InnerTrigSkill(from, owner, AttackType.Skill);
    }

    private void TrigSkillOnAttack(CharObject? obj)
    {
        if (buffData!.TriggerTime == BUFF_TRIGGER.NORMAL_ATTACK)
            InnerTrigSkill(owner.chessPosition, obj!, AttackType.AttackExt);
        else
            InnerTrigSkill((obj ?? owner).chessPosition, owner, AttackType.Skill);
    }

    private void TrigSkillOnDamageWithChar(CharObject obj, Damage dmg)
    {
        if (IsWantedSkill(dmg.skillID))
            InnerTrigSkill(owner.chessPosition, obj, AttackType.Skill);
    }

    private void TrigSkillOnKill(CharObject obj, Damage dmg)
    {
        var isWanted = buffData!.TriggerTime switch
        {
            BUFF_TRIGGER.KILL_BY_ATTACK => dmg.attackType != AttackType.Skill,
            BUFF_TRIGGER.KILL_BY_SKILL => dmg.attackType == AttackType.Skill && IsWantedSkill(dmg.skillID),
            _ => true,
        };
        if (isWanted)
            InnerTrigSkill(obj.chessPosition, owner, AttackType.Skill);
    }

    private void TrigSkillOnUseSkill(int skillID)
    {
        if (IsWantedSkill(skillID))
            TrigSkillBySelf();
    }

    private void TrigSkillOnDamage(Damage dmg)
    {
        if (dmg.damageVal > 0 && IsWantedSkill(dmg.skillID))
            TrigSkillBySelf();
    }

    private void TrigSkillOnOtherKill(CharObject obj) => TrigSkillBySelf();

    private void TrigSkillOnCollide(CharObject obj)
    {
        if (_trigSkillSlot is not { } slot || !slot.CanUseSkill())
            return;
        var actor = IsOwnerCaster ? owner : caster;
        if (actor.GetSkillState(slot.skillID)?.actionData?.IsCastTarget(obj, true) != true)
            return;
        slot.DeductSkillCost();
        if (slot.GetAction() is not { } action)
            return;
        owner.AddExclusiveAction(actor.UseTrigSkill(action, owner.chessPosition, obj, owner));
        obj.AddReferenceAction(action);
    }

    // Asks only whether the cell is right: the skill may still be cooling down.
    private void TrigSkillOnMoveEnd()
    {
        if (_trigSkillSlot is not { } slot)
            return;
        var actor = IsOwnerCaster ? owner : caster;
        if (actor.GetSkillState(slot.skillID)?.actionData?.IsCastPosition(owner.chessPosition) != true)
            return;
        slot.DeductSkillCost();
        if (slot.GetAction() is { } action)
            owner.AddExclusiveAction(actor.UseTrigSkill(action, owner.chessPosition, owner, owner));
    }

    /// <summary>Pays for the skill and casts it: everything else that the owner does waits, and so does the target.</summary>
    private void InnerTrigSkill(MapVector trigPos, CharObject trigTarget, AttackType aType)
    {
        if (_trigSkillSlot is not { } slot || !slot.CanUseSkill())
            return;
        var actor = IsOwnerCaster ? owner : caster;
        slot.DeductSkillCost();
        if (slot.GetAction(aType) is not { } action)
            return;
        owner.AddExclusiveAction(actor.UseTrigSkill(action, trigPos, trigTarget, owner));
        trigTarget.AddReferenceAction(action);
    }

    // The turns of a neutral unit are those of the enemies of the buff's caster.
    private bool IsOwnersTurn(int teamID) => owner.IsStatusNoTeam() && !caster.IsStatusNoTeam()
        ? !caster.IsInTeam(teamID)
        : owner.IsInTeam(teamID);

    private bool IsWantedSkill(int skillID)
    {
        var wanted = buffData!.TriggerArg;
        return wanted == 0 || wanted == skillID || GameData.Instance.GetSkillData(skillID)?.refID == wanted;
    }
}
