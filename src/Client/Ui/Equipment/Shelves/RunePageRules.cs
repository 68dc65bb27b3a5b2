using Runemarch.Client.Data;
using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>What becomes of a rune that is dropped on a page.</summary>
public static class RunePageRules
{
    /// <summary>A refusal has the number of the text that explains it.</summary>
    public enum Outcome
    {
        Ignored = 0,
        Placed = 1,
        TooFewPoints = 5,
        AgainstTheRules = 6,
        OtherHero = 7,
        NoFreeSlot = 8,
        SlotLocked = 9,
    }

    /// <param name="slot">Below 0 for anywhere on the page.</param>
    /// <param name="origin">The slot that the rune was dragged out of, which takes the one it displaces; below 0 for none.</param>
    public static Outcome Drop(SingleEquipRune page, int heroID, SingleRune rune, int slot, int origin)
    {
        if (rune is { IsUnique: true, UniqueHeroID: not 0 })
        {
            if (rune.UniqueHeroID != heroID)
                return Outcome.OtherHero;
            slot = GameDef.HERO_RUNE_EQUIP_POS;
        }
        // A copy that the player doesn't have would throw out the rune below it, and then another one of its own kind.
        if ((rune.IsUnique && slot > GameDef.UNIQUE_RUNE_EQUIP_POS) || !HasCopyLeft(page, rune))
            return Outcome.Ignored;
        if (slot < 0 && (slot = page.GetEmptySlot()) < 0)
            return Outcome.NoFreeSlot;
        if (!page.CheckPosVaild(slot))
            return Outcome.SlotLocked;
        if (!page.CheckCost(rune.ID, slot))
            return Outcome.TooFewPoints;
        if (!page.IsVaildEquip(rune.ID, slot))
            return Outcome.AgainstTheRules;

        var displaced = rune.IsUnique ? 0 : page.GetRuneID(slot);
        // The hero's own rune has one slot only: the dragged one goes back.
        if (origin >= 0 && origin != slot && ManagerRune.Instance.GetItem(displaced) is { UniqueHeroID: > 0 })
            slot = origin;
        page.RemoveRune(slot);
        page.SetRuneID(slot, rune.ID);
        if (origin >= 0 && origin != slot)
            page.SetRuneID(origin, displaced);
        return Outcome.Placed;
    }

    private static bool HasCopyLeft(SingleEquipRune page, SingleRune rune) =>
        page.GetEquipCountByRuneID(rune.ID, GameDef.MAX_HERO_RUNE_EQUIP_NUM) < rune.Count;
}
