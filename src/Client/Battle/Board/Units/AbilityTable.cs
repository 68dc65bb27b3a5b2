using System.Runtime.CompilerServices;

namespace Runemarch.Client.Battle.Board;

/// <summary>A unit's abilities while they are put together, one number for each <see cref="AbilityType"/>.</summary>
internal struct AbilityTable
{
    public const int Count = (int)AbilityType.vJumpDollor + 1;

    private Values values;

    public int this[AbilityType type]
    {
        readonly get => values[(int)type];
        set => values[(int)type] = value;
    }

    /// <summary>Adds what buffs give, cut to whole numbers.</summary>
    public void Add(ReadOnlySpan<float> additions)
    {
        for (var i = 0; i < Count; i++)
        {
            if (additions[i] != 0)
                values[i] = unchecked(values[i] + (int)additions[i]);
        }
    }

    /// <summary>Raises an amount by its percentage.</summary>
    public void Raise(AbilityType amount, AbilityType percent) =>
        this[amount] = unchecked(this[amount] + DamageGroup.GetPercentValue(this[amount], this[percent]));

    [InlineArray(Count)]
    private struct Values
    {
        private int first;
    }
}
