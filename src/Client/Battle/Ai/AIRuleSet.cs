using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>The rows of one rule set, by the rule that they score. Every node of a tree shares it.</summary>
public sealed class AIRuleSet
{
    private const int SlotRules = (int)AIAttack.Max;

    private readonly NodeaiGameData[]?[] byRule;

    // The rows about each slot alone: builders ask for them very often.
    private readonly NodeaiGameData[]?[] bySlot = new NodeaiGameData[(int)AIAttackParm.Max * SlotRules][];

    public AIRuleSet(int id, List<NodeaiGameData> rows)
    {
        Id = id;
        Rows = rows;
        var last = -1;
        foreach (var row in rows)
            last = Math.Max(last, row.type);
        byRule = new NodeaiGameData[last + 1][];
        foreach (var row in rows)
        {
            if (row.type < 0)
                continue;
            byRule[row.type] = [.. byRule[row.type] ?? [], row];
            if (IsAboutSlot(row.type, row.if_value))
                bySlot[SlotIndex(row.type, row.if_value)] = [.. bySlot[SlotIndex(row.type, row.if_value)] ?? [], row];
        }
        for (var rule = 0; rule < 64; rule++)
        {
            if (Has(rule))
                StepRules |= 1UL << rule;
        }
    }

    public int Id { get; }
    public IReadOnlyList<NodeaiGameData> Rows { get; }

    /// <summary>A bit for each <see cref="AIMove"/> that has rows: most have none, and builders ask very often.</summary>
    public ulong StepRules { get; }

    public static AIRuleSet Load(int id) => new(id, NodeaiDataPacket.Instance.GetAITable(id));

    /// <summary>The rows of a rule in the order of the table; most rules of a set have none.</summary>
    public ReadOnlySpan<NodeaiGameData> Of(int rule) => (uint)rule < (uint)byRule.Length ? byRule[rule] : default;

    public bool Has(int rule) => (uint)rule < (uint)byRule.Length && byRule[rule] is not null;

    /// <summary>A bit for each <see cref="AIAttack"/> that has rows about a slot in this turn, but for the row of the slot itself.</summary>
    public ulong FindSlotRules(int slot, int turn)
    {
        var found = 0UL;
        for (var rule = AIAttack.CostMana; rule < AIAttack.Max; rule++)
        {
            foreach (var row in Of((int)AIRule.AttackSkill + (int)rule, slot))
            {
                if (Applies(row, turn, 0))
                    found |= 1UL << (int)rule;
            }
        }
        return found;
    }

    /// <summary>The first row that scores this query. A context bit on a row leaves it out in that situation.</summary>
    public NodeaiGameData? Find(int turn, int rule, int value, int parm, float score, int context)
    {
        foreach (var row in Of(rule, value))
        {
            if (row.if_parm == parm && (value == 0 || row.if_value == value) && (row.flag & context) == 0
                && row.turn_s <= turn && turn <= row.turn_e && (row.parm == 0 || row.parm == score))
                return row;
        }
        return null;
    }

    /// <summary>Does the row count in this turn and situation?</summary>
    public static bool Applies(NodeaiGameData row, int turn, int context) =>
        (row.flag & context) == 0 && row.turn_s <= turn && turn <= row.turn_e;

    /// <summary>At least the rows of a rule that have this value.</summary>
    private ReadOnlySpan<NodeaiGameData> Of(int rule, int value) => IsAboutSlot(rule, value) ? bySlot[SlotIndex(rule, value)] : Of(rule);

    private static bool IsAboutSlot(int rule, int value) =>
        rule is >= (int)AIRule.AttackSkill and < (int)AIRule.AttackSkill + SlotRules && value is > 0 and < (int)AIAttackParm.Max;

    private static int SlotIndex(int rule, int slot) => slot * SlotRules + rule - (int)AIRule.AttackSkill;
}
