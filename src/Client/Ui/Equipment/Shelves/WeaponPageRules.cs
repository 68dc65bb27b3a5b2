using Runemarch.Client.Data;
using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>What becomes of a weapon that is dropped on a page.</summary>
public static class WeaponPageRules
{
    /// <summary>A refusal has the number of the text that explains it.</summary>
    public enum Outcome
    {
        Ignored = 0,
        Placed = 1,
        SecondUnique = 30,
        SecondShoes = 31,
    }

    /// <param name="slot">Below 0 for anywhere on the page.</param>
    public static Outcome Drop(SingleEquipWeapon page, SingleWeapon weapon, int slot)
    {
        var list = page.EquipList;
        var copies = page.GetEquippedCount(weapon.ID);
        var isFull = list.Count >= page.SlotLimit;
        var isOnWeapon = slot >= 0 && slot < list.Count;
        if (copies >= Math.Min(GameDef.WEAPON_COMMON_MAX_NUM, weapon.Count) || (isFull && (!isOnWeapon || list[slot] == weapon.ID)))
            return Outcome.Ignored;

        var there = isOnWeapon ? ManagerWeapon.Instance.GetItem(list[slot]) : null;
        var isVariant = weapon.IsUnique && there?.GetOrignalID() == weapon.GetOrignalID();
        var replaces = isFull || isVariant;
        if (weapon.IsShoes && copies > 0 && !(replaces && there is { IsShoes: true }))
            return Outcome.SecondShoes;
        if (weapon is { IsShoes: false, IsUnique: true } && !isVariant && page.GetEquippedUniqueCount(weapon.GetOrignalID()) > 0)
            return Outcome.SecondUnique;

        if (replaces)
            list[slot] = weapon.ID;
        else
            list.Insert(isOnWeapon ? slot : list.Count, weapon.ID);
        return Outcome.Placed;
    }
}
