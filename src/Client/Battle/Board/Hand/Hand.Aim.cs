using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

// How a skill is aimed, step by step, until its order goes out.
internal sealed partial class Hand
{
    private SkillSlot? AimedSlot => unit.GetOwnSkill(activeSkillIndex);

    /// <summary>The slot of the step being aimed, or none.</summary>
    public SkillSlot? activeSkillState
    {
        get
        {
            var slot = AimedSlot;
            var chosen = _activeSkillPosList.Count;
            return chosen == 0 ? slot : GetStepSkill(slot, chosen);
        }
    }

    /// <summary>Where the aimed step acts from: a step that follows a move starts where that move ends.</summary>
    public MapVector activeChessPos
    {
        get
        {
            var slot = AimedSlot;
            for (var step = _activeSkillPosList.Count; step >= 1; step--)
            {
                if (GetStepSkill(slot, step)?.skillData is not { } row)
                    break;
                if (row.IsSkillType(SkillGameData.FLAG_AFTERMOVE))
                    return _activeSkillPosList[step - 1][^1];
            }
            return unit.chessPosition;
        }
    }

    public MapVector activeSkillPos => CharObject.LastCell(_activeSkillPosList);

    public void PreUseSkillByID(int skillID)
    {
        if (unit.GetOwnSkillState(skillID) is { } slot)
            PreUseSkillByIndex(slot.indexInChar);
    }

    /// <summary>Starts to aim a slot. A skill that has only one possible cell chooses it at once.</summary>
    public void PreUseSkillByIndex(int skillIdx)
    {
        if (unit.isDead || unit.GetOwnSkill(skillIdx) is not { } slot || !slot.CanUseSkill())
            return;
        ClearSkillUseRange();
        ClearSkillFireRange();
        CancelMove();
        ForgetPerils();
        activeSkillIndex = skillIdx;
        switch (slot.skillData!.UseRange)
        {
            case -13:
                PreUseSkill2(slot.lastCasterPos);
                break;
            case -12:
                PreUseSkill2(slot.lastTargetPos);
                break;
            case 0 or -3:
                PreUseSkill2(activeChessPos);
                WarnOfCast(slot, activeChessPos);
                break;
        }
        _skillRangeDirty = true;
    }

    /// <summary>Chooses the target of the step being aimed.</summary>
    public void PreUseSkill2(MapVector pos)
    {
        if (AimedSlot is not { } slot || !slot.CanUseSkill())
            return;
        var row = slot.skillData!;
        if (row.IsSkillType(SkillGameData.FLAG_MULTISTEPS_NEW) && _activeSkillPosList.Count < row.ShiftSkill.Length)
        {
            _activeSkillPosList.Add([pos]);
            // Whoever taps a foe twice to choose it doesn't want to throw it back where it stands.
            SetAnswer(Answer.Wait);
            checkSkill.Clear();
            if (activeSkillState is { } next && IsDisplacing(next))
                checkSkill.Add(activeChessPos);
        }
        else if (IsDisplacing(slot) || !ManagerMatch.Instance.isTutorial && (!GameGlobal.Instance.UseFastSkill || FindFatalText(slot, pos) > 0 || HitsNobody(slot, pos)))
        {
            checkSkill.Clear();
            checkSkill.Add(pos);
        }
        else
        {
            _activeSkillPosList.Add([pos]);
            RequestSkill();
        }
        _skillRangeDirty = true;
    }

    /// <summary>Ends aiming, or only drops the choices made so far.</summary>
    public bool CancelUseSkill(bool resetSkill)
    {
        if (unit.isMyPlayerControl && _focusThis)
            SceneBattle.Instance.UpdateCurrentPlayer(unit);
        if (!IsAiming)
            return false;
        if (resetSkill)
        {
            activeSkillIndex = -1;
            _moveRangeDirty = true;
            _attackRangeDirty = true;
        }
        else
        {
            _skillRangeDirty = true;
        }
        ClearSkillUseRange();
        ClearSkillFireRange();
        return true;
    }

    /// <summary>Asks for the aimed skill with the chosen targets.</summary>
    public void RequestSkill()
    {
        if (AimedSlot is not { } slot || !slot.CanUseSkill())
            return;
        // What is laid under heroes is there to be walked into.
        if (slot.skillData is not { DamageLogic: SUMMONS, Target: var under } || (under & TARGET_TYPE.HERO) == 0)
            SetAnswer(Answer.Deed);
        unit.HandOverSkill(slot.skillID, _activeSkillPosList);
        CancelUseSkill(false);
    }

    // Step 1 is the slot itself; the steps after it are its shift skills, counted from 1.
    private SkillSlot? GetStepSkill(SkillSlot? slot, int shift) =>
        slot?.skillData is { } row && shift <= row.ShiftSkill.Length ? unit.GetSkillState(row.ShiftSkill[shift - 1]) : null;

    private static bool IsDisplacing(SkillSlot slot) => slot.skillData?.IsSkillType(SkillGameData.FLAG_DISPLACE) == true;
}
