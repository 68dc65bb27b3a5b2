using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Moves, attacks, uses every skill, buys weapons and talks.</summary>
public class ComAI_0009 : RuleTreeAI
{
    /// <summary>Chat lines that the unit has said this turn.</summary>
    private int _emoteUse;

    public ComAI_0009(CharObject unit, int aiIndex) : base(unit)
    {
        if (FindRow(unit) is { SimAI.Length: > 0 } row)
            PickRules(row, aiIndex);
    }

    /// <summary>For kinds that pick their rules themselves.</summary>
    protected ComAI_0009(CharObject unit) : base(unit)
    {
    }

    public override void Reset() => _emoteUse = 0;

    public override bool Think()
    {
        if (AI is null)
            return false;
        var turn = CurTurn;
        var table = new AITable(AI.Rules, turn, Char);
        AI.ClearTable();
        var context = Char.IsInTeam(BattleGlobal.Instance.CurTeamID) ? NodeaiGameData.FLAG_MY_PHASE : NodeaiGameData.FLAG_OTHER_PHASE;
        if (Char.CanActionMove(0))
        {
            table.AddMove(AI, 0);
            context |= NodeaiGameData.FLAG_BEFORE_MOVE;
        }
        else
        {
            context |= NodeaiGameData.FLAG_AFTER_MOVE;
            table.AddAttack(AI, Char.chessPosition, context);
        }
        context |= IsAttackReady(AI, turn) ? NodeaiGameData.FLAG_BEFORE_ATTACK : NodeaiGameData.FLAG_AFTER_ATTACK;
        table.AddBuyWeapon(AI, context);
        table.AddUseEmote(AI, _emoteUse, context);
        return AI.GetMaxSubNode(turn) is { } best && CarryOut(best, turn);
    }

    private void PickRules(MonsterGameData row, int aiIndex)
    {
        var index = 0;
        if ((uint)aiIndex < (uint)row.SimAI.Length)
        {
            index = aiIndex;
        }
        else
        {
            var others = 0;
            for (var i = 1; i < row.SimAI.Length; i++)
            {
                if (row.SimAI[i] > 0)
                    others++;
            }
            // The draw never reaches the last one. That is meant.
            var drawn = Draw(others);
            if (drawn >= 1 && row.SimAI[drawn] > 0)
                index = drawn;
        }
        Title = TitleAt(row, index);
        UseRules(row.SimAI[index]);
    }

    private static bool IsAttackReady(AINode root, int turn)
    {
        if (root.GetMaxSubNode(turn) is not { } best || best.GetNormalValue(turn) <= 0)
            return false;
        if (best.NodeRule == (int)AIRule.AttackSkill)
            return true;
        if (best.NodeRule != (int)AIRule.Move)
            return false;
        return best.GetMaxSubNode(turn, (int)AIRule.AttackSkill)?.GetNormalValue(turn) > 0;
    }

    private bool CarryOut(AINode best, int turn)
    {
        switch ((AIRule)best.NodeRule)
        {
            case AIRule.Move when IsHere(best):
                return best.GetMaxSubNode(turn, (int)AIRule.AttackSkill) is { } slot && UseSlot(slot, turn);
            case AIRule.Move:
                return MoveTo(best, turn);
            case AIRule.AttackSkill:
                return UseSlot(best, turn);
            case AIRule.BuyWeapon:
                Char.BuyWeapon(best.DataParm, 0, best.Parm1 - 1);
                return true;
            case AIRule.UseEmote:
                _emoteUse |= 1 << (best.DataParm & 31);
                SceneBattle.Instance.ReceiveChat(Char.ownPlayerID, best.DataParm - 1, Char.objID);
                return true;
            default:
                return false;
        }
    }

    private bool UseSlot(AINode slot, int turn) =>
        slot.GetNormalValue(turn) > 0 && slot.GetMaxSubNode(turn) is { } cell && Act(slot, cell, true);

    /// <summary>Goes by way of the cells that it likes best.</summary>
    private bool MoveTo(AINode step, int turn)
    {
        if (FindMoves(step) is not { } moves)
            return false;
        foreach (var place in AI!.AISubNode)
        {
            if (place.NodeRule != (int)AIRule.Move)
                continue;
            if (!IsAtPlace(place, moves))
                return false;
            moves[place.Parm3].Attackvalue = (int)Math.Clamp(place.GetNormalValue(turn) * 1000, int.MinValue, int.MaxValue);
        }
        if (Char.GetFinalScorePath(moves, step.Parm3, true) is not { } path)
            return false;
        Char.RequestMove(path);
        return true;
    }
}
