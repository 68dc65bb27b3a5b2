using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

// The marks around the unit. Whatever could change them sets a flag; once a frame the unit that has the focus repaints what is
// flagged. The path rules read the move range that is worked out here.
internal sealed partial class Hand
{
    private static readonly GridType[] useMarks = [GridType.B, GridType.BFlash, GridType.MultiStep, GridType.MultiStepFlash];
    private static readonly GridType[] fireMarks = [GridType.Skull, GridType.FriendRange, GridType.RFlash, GridType.ZoomRed, GridType.ZoomBlue];
    private static readonly GridType[] attackMarks = [GridType.R, GridType.ZoomRed, GridType.Skull];

    public void StartFocusThis()
    {
        _focusThis = true;
        if (unit.IsLocalPlayers)
            SceneBattle.Instance.UpdateCurrentPlayer(unit);
        else
            BattlePanels.MarkDirty();
        MarkAll();
    }

    public void EndFocusThis(bool resetSkill)
    {
        if (_focusThis)
        {
            ShowMoveRange(false);
            ShowAttackRange(false);
        }
        if (IsAiming)
            CancelUseSkill(resetSkill);
        else if (_pathRecord.Count > 0)
            CancelMove();
        _focusThis = false;
    }

    public void MarkMoveRangeDirty() => _moveRangeDirty = true;

    public void MarkAttackRangeDirty() => _attackRangeDirty = true;

    public void MarkSkillRangeDirty() => _skillRangeDirty = true;

    public void MarkSkillFireRangeDirty() => _skillFireRangeDirty = true;

    public void MarkAll()
    {
        _moveRangeDirty = true;
        _attackRangeDirty = true;
        _skillRangeDirty = true;
    }

    /// <summary>Something on the board has changed: what is shown around this unit may be wrong.</summary>
    public void MarkRangesDirty()
    {
        _moveRangeDirty = true;
        _attackRangeDirty = true;
        _skillRangeDirty |= activeSkillIndex > 0;
    }

    /// <summary>Repaints what has changed. Once a frame, for the unit that has the focus.</summary>
    public void UpdateGrid()
    {
        if (!_focusThis || unit.isDead)
            return;
        if (IsAiming)
        {
            if (!_skillRangeDirty && !_skillFireRangeDirty)
                return;
            _skillFireRangeDirty = false;
            _moveRangeDirty = false;
            _attackRangeDirty = false;
            UpdateSkillRange(_skillRangeDirty);
            _skillRangeDirty = false;
            return;
        }
        if (_attackRangeDirty)
        {
            UpdateAttackRange();
            _attackRangeDirty = false;
        }
        if (_moveRangeDirty)
        {
            UpdateMoveRange();
            _moveRangeDirty = false;
        }
    }

    public void ShowMoveRange(bool show)
    {
        if (!show)
        {
            mapMoveRange = [];
            Map.Instance.CleanGridAdvanced(GridType.G);
            return;
        }
        mapMoveRange = unit.chessFactory.FindMovePosition(unit, unit.moveSpeed);
        Map.Instance.SetGridAdvanced(mapMoveRange.ConvertAll(node => node.position), GridType.G);
    }

    /// <summary>Shows where the unit can go now. A drawn path that no longer holds is dropped.</summary>
    public void UpdateMoveRange()
    {
        if (!BattleGlobal.Instance.IsMyControl)
            return;
        var canMove = unit.CanActionMove(0);
        ShowMoveRange(canMove);
        if (_pathRecord.Count > 0 && !(canMove && IsPathLeft()))
            CancelMove();
    }

    public void ShowAttackRange(bool show)
    {
        if (!show || unit.attackAction is not { } action)
            Clean(attackMarks);
        else if (_pathRecord.Count == 0)
            action.ShowSkillUseRange(false);
        else
            action.ShowSkillUseRange(_pathRecord[^1], false);
    }

    public void UpdateAttackRange()
    {
        if (BattleGlobal.Instance.IsMyControl)
            ShowAttackRange(unit.CanActionAttack(false));
    }

    public void ShowSkillRange(bool isShowSkillRange, int skillIdx)
    {
        if (!isShowSkillRange)
        {
            CancelUseSkill(true);
            return;
        }
        activeSkillIndex = skillIdx;
        UpdateSkillRange(true);
    }

    public void UpdateSkillRange(bool updateUseRange)
    {
        var step = AimedSlot?.CanUseSkill() == true ? FindAimedStep() : null;
        if (step?.actionData?.After(activeSkillPos) is not { } action)
        {
            CancelUseSkill(true);
            return;
        }
        if (updateUseRange)
        {
            ShowMoveRange(false);
            ShowAttackRange(false);
            action.ShowSkillUseRange(_activeSkillPosList.Count > 0);
            if (unit.IsLocalPlayers)
                BattleScreens.Instance.SetSkillTip(step.GetTip(), false);
        }
        if (checkSkill.Count > 0)
            action.ShowSkillFireRange(checkSkill);
        else
            ClearSkillFireRange();
    }

    public void ClearSkillUseRange()
    {
        checkSkill.Clear();
        // Others may still hold the lists of the cast that was asked for.
        _activeSkillPosList = [];
        mapSkillRange = [];
        mapSkillUseRange = [];
        Clean(useMarks);
        Map.Instance.CleanTransModel(0);
    }

    public void ClearSkillFireRange()
    {
        Clean(fireMarks);
        Map.Instance.CleanDragGrid();
        Map.Instance.CleanTransModel(1);
    }

    public void DoClearSkillUseRangeFunc()
    {
        ClearSkillUseRange();
        ClearSkillFireRange();
    }

    private static void Clean(GridType[] marks)
    {
        foreach (var mark in marks)
            Map.Instance.CleanGridAdvanced(mark);
    }

    private bool IsPathLeft() =>
        (unit.moveSpeed >= _pathRecord.Count - 1 || unit.IsMagicNoMoveLimit())
        && _pathRecord.TrueForAll(cell => FindReachable(cell) is not null);

    // Steps after the first exist only for skills that are cast in steps.
    private SkillSlot? FindAimedStep() =>
        _activeSkillPosList.Count == 0 || AimedSlot!.skillData!.IsSkillType(SkillGameData.FLAG_MULTISTEPS_NEW)
            ? activeSkillState
            : null;
}
