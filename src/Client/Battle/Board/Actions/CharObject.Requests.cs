using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Attacks and skills, up to the command that leaves the unit and from the command that comes back.
/// A request changes nothing: what it asks for happens on every client when the command is received.
/// </summary>
public partial class CharObject
{
    public MapVector simulateSkillPos => LastCell(_simulateSkillPosList);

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
        MarkAttackRangeDirty();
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

    internal static MapVector LastCell(List<MapVector[]> steps) => steps.Count > 0 ? steps[^1][^1] : MapVector.error;

    private bool IsReady(SkillSlot? slot, bool checkTarget) =>
        slot is not null && slot.CanUseSkill()
        && (!checkTarget || slot.actionData?.GetCastRange(chessPosition, false).Count > 0);

    /// <summary>A person's order comes back before anything happens; a computer's counts at once.</summary>
    internal void HandOverSkill(int skillID, List<MapVector[]> lists)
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
