using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Board;

// How a skill is aimed, step by step, until its order goes out. One that moves its hero has its path drawn like a walk.
internal sealed partial class Hand
{
    private const int NO_TARGET_TEXT = 131;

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

    /// <summary>Where the drawn path ends, or where the aimed skill acts from.</summary>
    public MapVector activePathPos => _pathRecord.Count > 0 ? _pathRecord[^1] : activeChessPos;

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
            checkSkill.Clear();
            if (activeSkillState is { } next && IsDisplacing(next))
                checkSkill.Add(activeChessPos);
        }
        else if (IsDisplacing(slot) || !GameGlobal.Instance.UseFastSkill && !ManagerMatch.Instance.isTutorial)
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
        unit.HandOverSkill(slot.skillID, _activeSkillPosList);
        CancelUseSkill(false);
    }

    private void TapWhileAiming(MapVector pos, bool isUnitThere)
    {
        if (ManagerMatch.Instance.isTutorial && !SceneBattle.TutorialBattleInput(pos))
            return;
        pos = FindAimedCell(pos);
        if (mapSkillRange.Contains(pos))
        {
            if (checkSkill.Contains(pos))
            {
                _activeSkillPosList.Add([.. checkSkill]);
                RequestSkill();
                return;
            }
            if (activeSkillState is not { } step)
            {
                CancelUseSkill(true);
                return;
            }
            if (IsDisplacing(step) && pos != activeChessPos)
                return;
            PreUseSkill2(pos);
        }
        else if (mapSkillUseRange.Contains(pos))
        {
            BattleScreens.Instance.SetBigTip(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, NO_TARGET_TEXT));
            BattleScreens.Instance.SetSkillTip(activeSkillState?.GetTip() ?? "", true);
        }
        else
        {
            CancelUseSkill(true);
        }
        if (!isUnitThere)
            PlayTapEffect();
    }

    // A tap on a large unit means all of it, not the one cell; a second tap means what the first one has marked.
    private MapVector FindAimedCell(MapVector tapped)
    {
        if (mapSkillRange.Contains(tapped) || activeSkillState?.actionData is not { } action)
            return tapped;
        var aimed = unit.chessFactory.GetCharObjsByPos(tapped).Find(other => action.IsCastTarget(other, false) && !other.IsInvisible(unit, false));
        return mapSkillRange.Where(cell => aimed?.IsOnPosition(cell) == true)
            .OrderBy(cell => checkSkill.Contains(cell) ? -1 : MapVector.MoveDistance(cell, tapped))
            .FirstOrDefault(tapped);
    }

    private void StartSkillPath(MapVector pos)
    {
        if (ManagerMatch.Instance.isTutorial || !IsAimingPath())
            return;
        var at = checkSkill.IndexOf(pos);
        if (pos == activeChessPos)
        {
            checkSkill.Clear();
            checkSkill.Add(pos);
        }
        else if (at >= 1 && at < checkSkill.Count - 1)
        {
            checkSkill.RemoveRange(at + 1, checkSkill.Count - at - 1);
        }
        else
        {
            return;
        }
        _skillFireRangeDirty = true;
    }

    private void DrawSkillPath(MapVector pos)
    {
        if (mapSkillRange.Contains(pos) && IsAimingPath() && ExtendSkillPath(pos))
            _skillFireRangeDirty = true;
    }

    private bool ExtendSkillPath(MapVector pos)
    {
        var count = checkSkill.Count;
        if (count > 1 && checkSkill[^2] == pos)
        {
            checkSkill.RemoveAt(count - 1);
            return true;
        }
        var row = activeSkillState!.skillData!;
        if (!CheckMovePath(checkSkill, pos)
            || !(row.IsSkillType(SkillGameData.FLAG_NOLENGTHLIMIT) || count <= unit.moveSpeed + row.SkillParam1)
            || count == 0
            || MapVector.MoveDistance(checkSkill[^1], pos) != 1)
        {
            return false;
        }
        checkSkill.Add(pos);
        return true;
    }

    private void EndSkillPath()
    {
        if (ManagerMatch.Instance.isTutorial || !IsAimingPath())
            return;
        if (checkSkill.Count > 0 && !CheckMoveEnd(checkSkill))
            CalLastPath(checkSkill);
        if (checkSkill.Count == 0)
            CancelUseSkill(false);
        else
            _skillFireRangeDirty = true;
    }

    // Without a step to aim, aiming ends.
    private bool IsAimingPath()
    {
        if (activeSkillState is { } step)
            return IsDisplacing(step);
        CancelUseSkill(true);
        return false;
    }

    // Step 1 is the slot itself; the steps after it are its shift skills, counted from 1.
    private SkillSlot? GetStepSkill(SkillSlot? slot, int shift) =>
        slot?.skillData is { } row && shift <= row.ShiftSkill.Length ? unit.GetSkillState(row.ShiftSkill[shift - 1]) : null;

    private static bool IsDisplacing(SkillSlot slot) => slot.skillData?.IsSkillType(SkillGameData.FLAG_DISPLACE) == true;
}
