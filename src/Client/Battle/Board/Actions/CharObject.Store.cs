using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// The weapon store that a hero carries through a battle: twelve offers and a rented one, six equipment slots.
/// A crafted weapon takes its components from the equipment, or buys them from the store on the spot.
/// </summary>
public partial class CharObject
{
    /// <summary>Buy index of the rented offer, behind the twelve of the store.</summary>
    public const int RENT_INDEX = 12;

    private const int NO_MONEY_TEXT = 9;
    private const int SECOND_SHOES_TEXT = 10;
    private const int SECOND_UNIQUE_TEXT = 11;
    private const int SAME_SKILL_TEXT = 12;
    private const int WRONG_OFFER_TEXT = 13;

    public bool CheckWeaponMoney(int weaponID) => FindWeapon(weaponID) is { Price: >= 1 } weapon && Money >= weapon.Price;

    /// <summary>One pair of shoes at most, unless the new one replaces it.</summary>
    public bool CheckShoesEquip(int equipIndex) => !IsEquippedBeside(equipIndex, weapon => weapon.IsShoes);

    public bool CheckUniqeEquip(int originID, int equipIndex) =>
        !IsEquippedBeside(equipIndex, weapon => weapon.GetOrignalID() == originID);

    /// <summary>Two weapons may not replace the same skill.</summary>
    public bool CheckInsteadSkill(int insteadIndex, int equipIndex) =>
        !IsEquippedBeside(equipIndex, weapon => weapon.InsteadSkill == insteadIndex);

    public bool CheckEquipable(int weaponID, int equipIndex) =>
        FindWeapon(weaponID) is { } weapon && FindEquipConflict(weapon, equipIndex) == 0;

    /// <summary>Every component is at hand or on offer, and the money covers what has to be bought.</summary>
    public bool CheckCraftWeapon(int weaponID)
    {
        if (FindWeapon(weaponID) is not { IsCrafting: true } weapon)
            return true;
        var total = weapon.Price;
        int[] owned = [.. equipWeapon];
        var offered = Array.ConvertAll(storeWeapon, offer => offer is { isBuy: false } ? offer.weaponID : 0);
        foreach (var unit in weapon.Units)
        {
            if (IndexOfOriginal(owned, unit) is >= 0 and var slot)
            {
                owned[slot] = 0;
            }
            else if (IndexOfOriginal(offered, unit) is >= 0 and var index)
            {
                total += FindWeapon(offered[index])!.Price;
                offered[index] = 0;
            }
            else
            {
                return false;
            }
        }
        return Money >= total;
    }

    public bool CheckBuyWeapon(int weaponID, int equipIndex) =>
        CheckWeaponMoney(weaponID) && CheckEquipable(weaponID, equipIndex) && CheckCraftWeapon(weaponID);

    public int GetEquipWeapon(int weaponID) => Array.IndexOf(equipWeapon, weaponID);

    /// <summary>The first empty slot, or -1.</summary>
    public int CanBuyEquipWeapon() => Array.IndexOf(equipWeapon, 0);

    /// <summary>The cheapest weapon of a full equipment, or -1.</summary>
    public int GetCheapWeapon()
    {
        SingleWeapon? cheapest = null;
        foreach (var weaponID in equipWeapon)
        {
            if (FindWeapon(weaponID) is not { } weapon)
                return -1;
            if (cheapest is null || weapon.Price < cheapest.Price)
                cheapest = weapon;
        }
        return cheapest?.ID ?? -1;
    }

    public bool CheckAlreadyBuy(int weaponID) => BuyWeaponList.Contains(weaponID);

    /// <summary>Sends a purchase, or says why it can't be.</summary>
    public void RequestBuyWeapon(int weaponID, int buyIndex, int equipIndex)
    {
        var refusal = FindRefusal(weaponID, buyIndex, equipIndex);
        if (refusal != 0)
            BattleScreens.Instance.Tell(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE_STORE, refusal));
        else if (CheckCraftWeapon(weaponID))
            SceneBattle.Instance.SendBuyWeapon(objID, weaponID, buyIndex, equipIndex);
    }

    public void RequestThrowWeapon(int equipIndex)
    {
        if ((uint)equipIndex < (uint)equipWeapon.Length && equipWeapon[equipIndex] != 0)
            SceneBattle.Instance.SendThrowWeapon(objID, equipIndex);
    }

    /// <summary>A purchase as every client carries it out. Returns the slot that the weapon went to, or -1.</summary>
    public int BuyWeapon(int weaponID, int buyIndex, int equipIndex)
    {
        if (!CheckWeaponMoney(weaponID) || FindWeapon(weaponID) is not { } weapon)
            return -1;
        // The computer names no offer.
        if (!isAIControl && !TakeOffer(weaponID, buyIndex))
            return -1;

        if (SceneBattle.Instance.recordManager.GetNewRecord(this) is { } record)
        {
            record.hType = HistoryHType.BuyWeapon;
            record.param = weaponID;
        }
        AddMoney(-weapon.Price, false);
        BuyWeaponList.Add(weaponID);
        foreach (var unit in weapon.Units)
            ConsumeComponent(unit);
        var slot = SetEquipWeapon(weaponID, equipIndex);
        if (!IsHiddenFromPlayer)
            BattleScreens.Instance.AddWeaponIcon(chessPosition, volume, weaponID);
        MarkUpdateCharAbility();
        return slot;
    }

    /// <summary>Puts a weapon into a slot; -1 asks for the first empty one. A consumable only gives its buffs.</summary>
    public int SetEquipWeapon(int weaponID, int pos)
    {
        if (FindWeapon(weaponID)?.IsConsumable == true)
        {
            AddWeaponBuff(weaponID);
            return -1;
        }
        if (pos == -1)
            pos = CanBuyEquipWeapon();
        if (!RemoveEquipWeapon(pos))
            return -1;
        equipWeapon[pos] = weaponID;
        ReloadWeaponBuff(pos);
        return pos;
    }

    public bool RemoveEquipWeapon(int pos)
    {
        if ((uint)pos >= (uint)equipWeapon.Length)
            return false;
        if (equipWeapon[pos] == 0)
            return true;
        foreach (var buff in FindWeapon(equipWeapon[pos])?.Buff ?? [])
            RemoveBuff(buff, 1);
        equipWeapon[pos] = 0;
        ForceUpdateCharAbility();
        return true;
    }

    public void AddWeaponBuff(int weaponID)
    {
        if (FindWeapon(weaponID) is not { } weapon)
            return;
        foreach (var buff in weapon.Buff)
        {
            if (buff > 0)
                AddBuff(buff, this);
        }
    }

    public void ReloadWeaponBuff(int index)
    {
        if ((uint)index < (uint)equipWeapon.Length)
            AddWeaponBuff(equipWeapon[index]);
    }

    /// <summary>A rune gives its buffs together with the passive skill, not here.</summary>
    public bool SetEquipRune(int runeID, int pos)
    {
        if (pos == -1)
            pos = Array.IndexOf(equipRune, 0);
        if (!RemoveEquipRune(pos))
            return false;
        equipRune[pos] = runeID;
        return true;
    }

    public bool RemoveEquipRune(int pos)
    {
        if ((uint)pos >= (uint)equipRune.Length)
            return false;
        equipRune[pos] = 0;
        return true;
    }

    private BattleStoreItem? GetOffer(int buyIndex) => buyIndex == RENT_INDEX ? rentWeapon
        : (uint)buyIndex < (uint)storeWeapon.Length ? storeWeapon[buyIndex] : null;

    private static int IndexOfOriginal(int[] weapons, int originID)
    {
        for (var i = 0; i < weapons.Length; i++)
        {
            if (FindWeapon(weapons[i])?.GetOrignalID() == originID)
                return i;
        }
        return -1;
    }

    private bool IsEquippedBeside(int equipIndex, Predicate<SingleWeapon> isSuch)
    {
        for (var i = 0; i < equipWeapon.Length; i++)
        {
            if (i != equipIndex && FindWeapon(equipWeapon[i]) is { } weapon && isSuch(weapon))
                return true;
        }
        return false;
    }

    // The number of the text that names the conflict, or 0.
    private int FindEquipConflict(SingleWeapon weapon, int equipIndex)
    {
        if (weapon.IsShoes && !CheckShoesEquip(equipIndex))
            return SECOND_SHOES_TEXT;
        if (weapon.IsUnique && !CheckUniqeEquip(weapon.GetOrignalID(), equipIndex))
            return SECOND_UNIQUE_TEXT;
        return weapon.InsteadSkill >= 1 && !CheckInsteadSkill(weapon.InsteadSkill, equipIndex) ? SAME_SKILL_TEXT : 0;
    }

    private int FindRefusal(int weaponID, int buyIndex, int equipIndex)
    {
        if (buyIndex is < 0 or > RENT_INDEX)
            return WRONG_OFFER_TEXT;
        if (!CheckWeaponMoney(weaponID))
            return NO_MONEY_TEXT;
        if (GetOffer(buyIndex) is not { isBuy: false } offer || offer.weaponID != weaponID)
            return WRONG_OFFER_TEXT;
        return FindEquipConflict(FindWeapon(weaponID)!, equipIndex);
    }

    // Every client follows every player's offers: they decide whether a purchase counts, and what a crafted weapon costs.
    private bool TakeOffer(int weaponID, int buyIndex)
    {
        if (GetOffer(buyIndex) is { } offer)
        {
            if (offer.weaponID != weaponID)
                return false;
            offer.isBuy = true;
        }
        if (IsLocalPlayers)
            BattlePanels.MarkStoreDirty();
        return true;
    }

    private void ConsumeComponent(int originID)
    {
        if (IndexOfOriginal(equipWeapon, originID) is >= 0 and var slot)
        {
            RemoveEquipWeapon(slot);
            return;
        }
        foreach (var offer in storeWeapon)
        {
            if (offer is not { isBuy: false } || FindWeapon(offer.weaponID) is not { } component || component.GetOrignalID() != originID)
                continue;
            offer.isBuy = true;
            AddMoney(-component.Price, false);
            return;
        }
    }
}
