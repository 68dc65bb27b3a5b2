using System.Numerics;

namespace Runemarch.Client.Data;

/// <summary>How the closed slots of the rune pages are bought. A mask has a bit for each open slot.</summary>
public static class RuneSlots
{
    public static bool IsOpen(int mask, int slot) => (mask >> slot & 1) != 0;

    /// <summary>The second and the third golden slot each lie between two others, which must be open first.</summary>
    public static bool HasNeighbours(int mask, int slot) => slot switch
    {
        1 => IsOpen(mask, 9) && IsOpen(mask, 10),
        2 => IsOpen(mask, 11) && IsOpen(mask, 12),
        _ => true,
    };

    /// <summary>The cell of the price table: golden slots have one price, the others grow dearer with each slot bought.</summary>
    public static (int Column, int Row) PriceOf(int mask, int slot) => slot <= GameDef.UNIQUE_RUNE_EQUIP_POS
        ? (UseNumGameData.USE_NUM_TYPE_UNIQUE_RUNE_SLOT_MONEY, 0)
        : (UseNumGameData.USE_NUM_TYPE_RUNE_SLOT_MONEY, BitOperations.PopCount((uint)Math.Max(0, mask - GameDef.MIN_HERO_RUNE_SLOT)));
}
