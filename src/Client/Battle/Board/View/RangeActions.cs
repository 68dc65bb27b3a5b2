using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

/// <summary>Shows the viewer of a recorded battle where a skill can be aimed and what it will hit, before it is cast.</summary>
public sealed class ShowSkillRangeAction(CharObject sender, SkillSlot state) : QQObjectAction(sender)
{
    private readonly CharObject _curSender = sender;
    private readonly SkillSlot _curState = state;

    private const float _waitTime = 1.25f;
    private const float HALF_TIME = 0.75f * _waitTime;

    // From the last step of the skill to the first.
    private readonly List<SkillAction> _curSkillAction = [];
    private readonly List<MapVector[]> _curPosList = [];

    public void AddPosList(MapVector[] pos) => _curPosList.Add(pos);

    public void AddSkillAction(SkillAction action) => _curSkillAction.Add(action);

    public override IEnumerator Action()
    {
        var count = _curSkillAction.Count;
        for (var step = 0; step < count; step++)
        {
            var index = count - 1 - step;
            var action = _curSkillAction[index];
            var isFollowUp = step > 0;
            var startsAfterMove = isFollowUp && action.SkillData.IsSkillType(SkillGameData.FLAG_AFTERMOVE);
            action.ShowSkillUseRange(startsAfterMove ? _curPosList[index + 1][^1] : _curSender.activeChessPos, isFollowUp);
            if (count > 1 && !isFollowUp)
            {
                yield return new WaitForBattleTime(_waitTime);
                continue;
            }
            yield return new WaitForBattleTime(HALF_TIME);
            action.ShowSkillFireRange(_curPosList[index]);
            yield return new WaitForBattleTime(HALF_TIME);
        }
    }

    public override void V_Complete()
    {
        _curSender.DoClearSkillUseRangeFunc();
        BattleScreens.Instance.AddText(_curSender.chessPosition, _curSender.volume, _curState.SkillName, BattleColors.Yellow, UITextType.Skill);
    }
}

/// <summary>Shows how far the basic attacks of some units reach.</summary>
public sealed class ShowAttackRangeAction(CharObject actor) : QQObjectAction(actor)
{
    private float _waitTime = 0.5f;
    private readonly List<CharObject> otherChar = [];

    public void AddOtherChar(CharObject obj) => otherChar.Add(obj);

    public void SetTime(float time) => _waitTime = time;

    public override IEnumerator Action()
    {
        var cells = new List<MapVector>();
        AddRange(_actor!, cells);
        foreach (var unit in otherChar)
            AddRange(unit, cells);
        Map.Instance.CleanGridAdvanced(GridType.RFlash);
        Map.Instance.CleanGridAdvanced(GridType.R);
        Map.Instance.CleanGridAdvanced(GridType.ZoomRed);
        Map.Instance.CleanGridAdvanced(GridType.Skull);
        Map.Instance.SetGridAdvanced(cells, GridType.EnemyAttack);
        yield return new WaitForBattleTime(_waitTime);
    }

    public override void V_Complete() => _actor!.ShowOtherAttackRange(false);

    private static void AddRange(CharObject unit, List<MapVector> cells)
    {
        if (unit.attackAction is not { } action)
            return;
        foreach (var node in action.GetAttackRange(unit.chessPosition))
            cells.Add(node.position);
    }
}
