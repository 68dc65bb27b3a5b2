using System.Runtime.CompilerServices;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>
/// One candidate in a decision, scored by the rows of a rule set: its own ratio times its weight times what its
/// children add up to. Candidates keep the order in which they were added, which decides between equals.
/// </summary>
public sealed class AINode
{
    private readonly AIRuleSet rules;
    private List<AINode>? children;
    private double leafSum;
    private double leafBest;
    private bool hasLeaves;

    /// <summary>Not a number until it is asked for.</summary>
    private double score = double.NaN;

    public AINode(int dataID) : this(AIRuleSet.Load(dataID))
    {
    }

    public AINode(AIRuleSet rules)
    {
        this.rules = rules;
        if (rules.Rows.Count > 0)
            isLeaf = rules.Rows[0].isLeaf;
    }

    public AIRuleSet Rules => rules;
    public int AI_ID => rules.Id;

    /// <summary>The rule this node stands for; -1 for one that only groups others.</summary>
    public int NodeRule { get; private set; } = (int)AIRule.Relay;
    public int DataParm { get; private init; }
    public int DataParm2 { get; private init; }
    public float Value { get; private set; }
    public float Max { get; private set; }
    public int flag { get; private set; }
    public int Parm1 { get; private set; }
    public int Parm2 { get; private set; }
    public int Parm3 { get; private set; }
    public bool isLeaf { get; set; } = true;
    public bool isABS { get; private set; }

    /// <summary>Only the best child counts, not their sum.</summary>
    public bool isHighest { get; set; }
    public bool isRelay { get; private set; }
    public IReadOnlyList<AINode> AISubNode => children ?? [];

    /// <summary>Adds to the child with these keys, making it if there is none. None when no row allows it.</summary>
    public AINode? AddSubNode(int turn, int drule, int if_value, int if_parm, int flag, float value, float max, int parm1 = 0, int parm2 = 0, int parm3 = 0)
    {
        if (rules.Find(turn, drule, if_value, if_parm, value, flag) is not { } row)
            return null;
        var child = GetNode(drule, if_value, if_parm, parm1, parm2, parm3);
        child.Value += value;
        child.Max += max;
        child.flag = flag;
        child.isLeaf = row.isLeaf;
        child.isABS = row.isABS;
        child.isHighest = row.isHighest;
        child.score = double.NaN;
        return child;
    }

    /// <summary>Adds a child that only groups others and needs no row.</summary>
    public AINode AddRelayNode(float value, int parm1, int parm2, int parm3)
    {
        var child = GetNode((int)AIRule.Relay, 0, 0, parm1, parm2, parm3);
        child.Value = value;
        child.Max = 1;
        child.isRelay = true;
        child.isLeaf = isLeaf;
        child.score = double.NaN;
        return child;
    }

    /// <summary>
    /// Makes this node a candidate that may be offered to a parent. One that was turned down can be used again.
    /// </summary>
    public void BecomeRelay(AINode parent, float value, int parm1, int parm2)
    {
        ClearTable();
        (Value, Max, Parm1, Parm2) = (value, 1, parm1, parm2);
        (isRelay, isLeaf) = (true, parent.isLeaf);
    }

    /// <summary>
    /// Keeps a complete candidate if it scores more than the one before. For a node that counts only its best child.
    /// Returns the one that it doesn't need, if any: it may serve for the next candidate.
    /// </summary>
    public AINode? Accept(int turn, AINode candidate)
    {
        if (children is null)
        {
            children = new List<AINode>(1) { candidate };
            return null;
        }
        var best = children[0];
        if (!(candidate.GetNormalValue(turn) > best.GetNormalValue(turn)))
            return candidate;
        children[0] = candidate;
        score = double.NaN;
        return best;
    }

    /// <summary>Adds a rule that holds once and that nobody looks for later: it goes straight into the score.</summary>
    public void AddLeaf(int turn, int drule, int if_value, int if_parm, int flag, float value, float max)
    {
        if (rules.Find(turn, drule, if_value, if_parm, value, flag) is not { } row)
            return;
        var part = row.isLeaf ? Ratio(value, max) * Weight(row) : 0;
        if (part < 0 && row.isABS)
            part = 0;
        leafSum += part;
        leafBest = hasLeaves ? Math.Max(leafBest, part) : part;
        (hasLeaves, score) = (true, double.NaN);
    }

    public AINode GetNode(int drule, int dParm, int dParm2, int parm1, int parm2, int parm3)
    {
        score = double.NaN;
        children ??= [];
        foreach (var child in children)
        {
            if (child.Parm1 == parm1 && child.Parm2 == parm2 && child.Parm3 == parm3 && child.NodeRule == drule
                && child.DataParm == dParm && (dParm2 == 0 || child.DataParm2 == dParm2))
                return child;
        }
        var added = new AINode(rules)
        {
            NodeRule = drule,
            DataParm = dParm,
            DataParm2 = dParm2,
            Parm1 = parm1,
            Parm2 = parm2,
            Parm3 = parm3,
        };
        children.Add(added);
        return added;
    }

    /// <summary>Empties the node for a new decision.</summary>
    public void ClearTable()
    {
        (Value, Max, Parm1, Parm2, Parm3) = (0, 0, 0, 0, 0);
        (children, leafSum, hasLeaves, score) = (null, 0, false, double.NaN);
    }

    /// <summary>The weight of a node in this situation.</summary>
    public float GetDataImp(int turn, int rule, int parm, int parm2, float value, int flag)
    {
        if (rules.Rows.Count == 0)
            return 0;
        if (rule == (int)AIRule.Relay)
            return 1;
        return Weight(rules.Find(turn, rule, parm, parm2, value, flag));
    }

    /// <summary>The score without the node's own weight.</summary>
    public double GetPercentValue(int turn) => Ratio(Value, Max) * PartValue(turn);

    /// <summary>Asked for only when everything below the node is complete.</summary>
    public double GetNormalValue(int turn) => double.IsNaN(score) ? score = CalcNormalValue(turn) : score;

    /// <summary>The best child, of one rule or of any; the first of equals. It may well score nothing.</summary>
    public AINode? GetMaxSubNode(int turn, int select = (int)AIRule.Relay)
    {
        AINode? best = null;
        if (children is null)
            return null;
        foreach (var child in children)
        {
            if (select != (int)AIRule.Relay && child.NodeRule != select)
                continue;
            if (best is null || child.GetNormalValue(turn) > best.GetNormalValue(turn))
                best = child;
        }
        return best;
    }

    private double CalcNormalValue(int turn)
    {
        if (!isLeaf && !HasChildren)
            return 0;
        var value = GetPercentValue(turn) * GetDataImp(turn, NodeRule, DataParm, DataParm2, Value, flag);
        return value < 0 && isABS ? 0 : value;
    }

    private bool HasChildren => hasLeaves || children?.Count > 0;

    private double PartValue(int turn)
    {
        if (!HasChildren)
            return isLeaf ? 1 : 0;
        if (isHighest)
        {
            var best = GetMaxSubNode(turn)?.GetNormalValue(turn);
            return hasLeaves ? Math.Max(leafBest, best ?? leafBest) : best!.Value;
        }
        var sum = 0.0;
        if (children is not null)
        {
            foreach (var child in children)
                sum += child.GetNormalValue(turn);
        }
        return sum + leafSum;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static double Ratio(float value, float max) => max == 0 ? 1 : value / max;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Weight(NodeaiGameData? row) => row is null ? 0 : row.imp / 100f;
}
