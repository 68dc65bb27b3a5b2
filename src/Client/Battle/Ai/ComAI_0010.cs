using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Only moves, attacks and uses hero skills.</summary>
public sealed class ComAI_0010 : RuleTreeAI
{
    private int _moveCooldown = 2;

    public ComAI_0010(CharObject unit, int aiIndex) : base(unit)
    {
        if (FindRow(unit) is not { SimAI.Length: > 0 } row)
            return;
        if ((uint)aiIndex < (uint)row.SimAI.Length)
        {
            UseRules(row.SimAI[aiIndex]);
            return;
        }
        var index = Array.FindLastIndex(row.SimAI, Draw(row.SimAI.Length), static id => id > 0);
        if (index < 0)
            return;
        Title = TitleAt(row, index);
        UseRules(row.SimAI[index]);
    }

    public override void Reset() => _moveCooldown--;

    public override bool Think()
    {
        if (AI is null)
            return false;
        var turn = CurTurn;
        var table = new AITable(AI.Rules, turn, Char);
        AI.ClearTable();
        if (_moveCooldown <= 0 && Char.CanActionMove(0))
            table.AddMove(AI, 0);
        else
            table.AddAttack(AI, Char.chessPosition, NodeaiGameData.FLAG_AFTER_MOVE);
        if (AI.GetMaxSubNode(turn) is not { } best)
            return false;
        return (AIRule)best.NodeRule switch
        {
            AIRule.AttackSkill => UseSlot(best, turn),
            AIRule.Move when IsHere(best) => best.GetMaxSubNode(turn, (int)AIRule.AttackSkill) is { } slot
                && slot.GetNormalValue(turn) > 0 && UseSlot(slot, turn),
            AIRule.Move => MoveTo(best),
            _ => false,
        };
    }

    /// <summary>Once it has thought about a strike, it stays where it is for this turn.</summary>
    private bool UseSlot(AINode slot, int turn)
    {
        if (slot.GetMaxSubNode(turn) is not { } cell)
            return false;
        _moveCooldown = 1;
        return slot.GetNormalValue(turn) > 0 && slot.DataParm <= (int)AIAttackParm.Attack && Act(slot, cell, false);
    }

    private bool MoveTo(AINode step)
    {
        if (FindMoves(step) is not { } moves || Char.GetFinalPath(moves, step.Parm3, true) is not { } path)
            return false;
        Char.RequestMove(path.ConvertAll(static node => node.position));
        return true;
    }
}
