using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Attacks and skills, up to the command that leaves the unit and from the command that comes back.
/// A request changes nothing: what it asks for happens on every client when the command is received.
/// </summary>
public partial class CharObject
{
    /// <summary>The slot of the step being aimed, or none.</summary>
    public SkillSlot? activeSkillState
    {
        get
        {
            var slot = GetOwnSkill(activeSkillIndex);
            var chosen = _activeSkillPosList.Count;
            return chosen == 0 ? slot : GetStepSkill(slot, chosen);
        }
    }

    /// <summary>Where the aimed step acts from: a step that follows a move starts where that move ends.</summary>
    public MapVector activeChessPos
    {
        get
        {
            var slot = GetOwnSkill(activeSkillIndex);
            for (var step = _activeSkillPosList.Count; step >= 1; step--)
            {
                if (GetStepSkill(slot, step)?.skillData is not { } row)
                    break;
                if (row.IsSkillType(SkillGameData.FLAG_AFTERMOVE))
                    return _activeSkillPosList[step - 1][^1];
            }
            return chessPosition;
        }
    }

    public MapVector activeSkillPos => LastCell(_activeSkillPosList);

    public MapVector simulateSkillPos => LastCell(_simulateSkillPosList);

    public bool IsSkillActived() => activeSkillIndex >= 0;

    public bool CanActionAttack(bool checkTarget) => IsReady(GetAttackSkill(), checkTarget);

    public bool CanActionSkill(bool checkTarget)
    {
        if (isDead || isSoul || IsMagicNoSkill())
            return false;
        for (var i = 0; i < HERO_SKILLS; i++)
        {
            if (IsReady(GetHeroSkill(i), checkTarget))
                return true;
        }
        return false;
    }

    /// <summary>Basic attacks left this turn.</summary>
    public int GetAttackTime() => _remainAttackTime;

    public void AddAttackTime(int n)
    {
        _remainAttackTime = AddClamped(_remainAttackTime, n);
        BattlePanels.MarkDirty();
    }

    public void PreUseSkillByID(int skillID)
    {
        if (GetOwnSkillState(skillID) is { } slot)
            PreUseSkillByIndex(slot.indexInChar);
    }

    /// <summary>Starts to aim a slot. A skill that has only one possible cell chooses it at once.</summary>
    public void PreUseSkillByIndex(int skillIdx)
    {
        if (isDead || GetOwnSkill(skillIdx) is not { } slot || !slot.CanUseSkill())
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
        if (GetOwnSkill(activeSkillIndex) is not { } slot || !slot.CanUseSkill())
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
        if (isMyPlayerControl && _focusThis)
            SceneBattle.Instance.UpdateCurrentPlayer(this);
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
        if (GetOwnSkill(activeSkillIndex) is not { } slot || !slot.CanUseSkill())
            return;
        HandOverSkill(slot.skillID, _activeSkillPosList);
        CancelUseSkill(false);
    }

    public void RequestSkill(int skillID, MapVector cell) => RequestSkill(skillID, [[cell]]);

    public void RequestSkill(int skillID, MapVector[] cells) => RequestSkill(skillID, [cells]);

    public void RequestSkill(int skillID, List<MapVector[]> lists)
    {
        if (!CheckOwnSkillCost(skillID))
            return;
        HandOverSkill(skillID, lists);
        CancelUseSkill(true);
    }

    public void RequestAttack(MapVector target)
    {
        if (!CanActionAttack(false) || attackAction?.IsInCastRange(target) != true)
            return;
        if (isAIControl)
            SceneBattle.Instance.ReceiveAttackResponse(objID, target);
        else
            SceneBattle.Instance.SendAttackRequest(objID, target);
    }

    /// <summary>The basic attack on a cell, paid for. It runs even when nobody stands there any more.</summary>
    public virtual SkillAction? Attack(MapVector pos)
    {
        if (GetAttackSkill() is not { } slot || slot.GetAction(AttackType.Attack) is not { } action)
            return null;
        action.SetPos(pos);
        slot.DeductSkillCost();
        if (!action.IsCastPosition(pos))
            BattleScreens.Instance.AddText(chessPosition, volume, "Miss!!", BattleColors.Cyan, UITextType.Skill);
        _attackRangeDirty = true;
        return action;
    }

    /// <summary>The basic attack on the nearest cell of a unit that is in range.</summary>
    public SkillAction? Attack(CharObject target)
    {
        if (attackAction is not { } prototype)
            return null;
        foreach (var cell in GetCellsByDistance(target))
        {
            if (prototype.IsInCastRange(cell.position))
                return Attack(cell.position);
        }
        return null;
    }

    /// <summary>Aims a skill that this unit casts along the way. Nothing is paid or queued here.</summary>
    public SkillAction UseShiftSkill(SkillAction action, MapVector target, CharObject? shiftTarget, CharObject? trigTarget)
    {
        action.SetActor(this);
        action.SetPos(target);
        action.SetShiftTarget(shiftTarget);
        action.SetTriggerTarget(trigTarget);
        return action;
    }

    /// <summary>Owned by the player of this client, whoever steers it.</summary>
    private bool IsLocalPlayers => _ownPlayer is not null && _ownPlayer == BattleGlobal.Instance.MyPlayer;

    private static bool IsDisplacing(SkillSlot slot) => slot.skillData?.IsSkillType(SkillGameData.FLAG_DISPLACE) == true;

    private static MapVector LastCell(List<MapVector[]> steps) => steps.Count > 0 ? steps[^1][^1] : MapVector.error;

    // Step 1 is the slot itself; the steps after it are its shift skills, counted from 1.
    private SkillSlot? GetStepSkill(SkillSlot? slot, int shift) =>
        slot?.skillData is { } row && shift <= row.ShiftSkill.Length ? GetSkillState(row.ShiftSkill[shift - 1]) : null;

    private bool IsReady(SkillSlot? slot, bool checkTarget) =>
        slot is not null && slot.CanUseSkill()
        && (!checkTarget || slot.actionData?.GetCastRange(chessPosition, false).Count > 0);

    private void HandOverSkill(int skillID, List<MapVector[]> lists)
    {
        if (isAIControl)
            SceneBattle.Instance.ReceiveSkillResponse(objID, skillID, lists);
        else
            SceneBattle.Instance.SendSkillRequest(objID, skillID, lists);
    }

    private List<MapNode> GetCellsByDistance(CharObject target)
    {
        var cells = new List<MapNode>(target.volume * target.volume);
        for (var row = 0; row < target.volume; row++)
        {
            for (var column = 0; column < target.volume; column++)
            {
                var cell = target.chessPosition + new MapVector(column, row);
                cells.Add(new MapNode(cell, GetFinalDistance(cell)));
            }
        }
        Map.Instance.Sort(cells, true);
        return cells;
    }
}
