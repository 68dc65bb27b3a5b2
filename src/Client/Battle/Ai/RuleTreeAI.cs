using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Heroes and bosses of the computer: they weigh everything they could do by the rows of a rule set.</summary>
public abstract class RuleTreeAI(CharObject unit) : BaseAI(unit)
{
    private const int LastRuleSet = 4;

    protected static int CurTurn => BattleGlobal.Instance.CurSubTurnNumber;

    /// <summary>Changes to the last of the unit's rule sets up to this place in its list. The title stays.</summary>
    public void ResetAIIndex(int index)
    {
        var sets = FindRow(Char)?.SimAI ?? [];
        if (sets.Take(Math.Min(index, LastRuleSet) + 1).LastOrDefault(static id => id > 0) is > 0 and var id)
            UseRules(id);
    }

    protected static MonsterGameData? FindRow(CharObject unit) => GameData.Instance.GetMonsterData(unit.dataID);

    protected static int Draw(int count) => SceneBattle.Instance.RandNum.Next(count);

    protected static string TitleAt(MonsterGameData row, int index) =>
        (uint)index < (uint)row.SimAI_Title.Length ? row.SimAI_Title[index] : "";

    /// <summary>Takes the rules of a set; 0 is none.</summary>
    protected void UseRules(int id)
    {
        AIID = id;
        if (id == 0)
            return;
        AI = new AINode(id);
        Char.MarkUpdateCharAbility();
    }

    /// <summary>Uses a slot on the cell that a candidate stands for. False when the board refused.</summary>
    protected bool Act(AINode slot, AINode cell, bool allSteps)
    {
        var pos = new MapVector(cell.Parm1, cell.Parm2);
        switch ((AIAttackParm)slot.DataParm)
        {
            case AIAttackParm.Attack:
                Char.RequestAttack(pos);
                break;
            case >= AIAttackParm.Skill_1 and <= AIAttackParm.Skill_3 when Char.GetHeroSkill(slot.DataParm - 1) is { } skill:
                if (allSteps)
                    Char.RequestSkill(skill.skillID, GetSteps(skill, cell, pos));
                else
                    Char.RequestSkill(skill.skillID, pos);
                break;
            case AIAttackParm.Summon_1 or AIAttackParm.Summon_2 when Char.GetSummonerSkill(slot.DataParm - (int)AIAttackParm.Summon_1) is { } skill:
                Char.RequestSkill(skill.skillID, pos);
                break;
        }
        // Saying yes to nothing would make it try the same thing for ever.
        return !Char.IsActionDone;
    }

    /// <summary>The move list, when it still has the candidate's cell at its place.</summary>
    protected List<MapNode>? FindMoves(AINode step)
    {
        var moves = Char.chessFactory.FindMovePosition(Char, Char.moveSpeed);
        return IsAtPlace(step, moves) ? moves : null;
    }

    protected static bool IsAtPlace(AINode step, List<MapNode> moves) =>
        (uint)step.Parm3 < (uint)moves.Count && moves[step.Parm3].position == new MapVector(step.Parm1, step.Parm2);

    protected bool IsHere(AINode step) => Char.chessPosition == new MapVector(step.Parm1, step.Parm2);

    /// <summary>The aimed cell, and the best one for the next step of a skill that has several.</summary>
    private List<MapVector[]> GetSteps(SkillSlot skill, AINode cell, MapVector pos)
    {
        var steps = new List<MapVector[]> { GetWay(skill, pos) };
        foreach (var follow in cell.AISubNode)
        {
            if (!follow.isRelay || follow.GetMaxSubNode(CurTurn) is not { } next)
                continue;
            steps.Add([new MapVector(next.Parm1, next.Parm2)]);
            break;
        }
        return steps;
    }

    /// <summary>The aimed cell, and for a skill that runs there all cells on the way.</summary>
    private MapVector[] GetWay(SkillSlot skill, MapVector pos)
    {
        if (skill.skillData?.IsSkillType(SkillGameData.FLAG_DISPLACE) != true)
            return [pos];
        var cells = skill.actionData!.GetAttackRange(Char.chessPosition);
        return Char.GetFinalPath(cells, cells.FindIndex(node => node.position == pos), false) is { Count: > 1 } way
            ? [.. way.Skip(1).Select(static node => node.position)]
            : [pos];
    }
}
