/*
 * Keeps a hero's weapon page as an ordered list of record ids and can fill it from what the player
 * has. SetWeapon only appends; the limit and the number of copies are enforced when CheckSlotLimit
 * and CheckEquippedList run. AutoEquip empties the list and hands the page to a Filling, whose
 * steps append to that same list, the most wanted weapons first. Its picks rest on scores where
 * lower is better and EquipScore.Unsuitable or more means no use.
 */
using System.Globalization;

namespace Runemarch.Client.Data;

/// <summary>A weapon page of a hero: the weapons that its battle store offers, in order.</summary>
public sealed class SingleEquipWeapon(int idx, int equipHeroID)
{
    private const int PageNameText = 1;
    private const int SameWeapons = GameDef.WEAPON_COMMON_MAX_NUM;
    private const int FreeUniqueWeapons = 3;
    private const int DefenceWeapons = 2;

    private int _slotLimit = GameDef.MAX_HERO_WEAPON_NUM;

    /// <summary>What the player has called it; empty until then.</summary>
    public string GivenName { get; private set; } = "";

    /// <summary>A page without a name of its own has its number, in the language of the day.</summary>
    public string PageName
    {
        get => GivenName.Length > 0 ? GivenName : GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, PageNameText, idx.ToString(CultureInfo.InvariantCulture));
        set => GivenName = value;
    }

    /// <summary>Weapon record ids; an id may stand more than once.</summary>
    public List<int> EquipList { get; } = [];

    public int SlotLimit
    {
        get => _slotLimit;
        set
        {
            // Capped above only: a negative value is stored as it is, and CheckSlotLimit reads it
            // as 0. Lowering the limit cuts the list at once, and raising it again brings nothing
            // back.
            _slotLimit = Math.Min(value, GameDef.MAX_HERO_WEAPON_NUM);
            CheckSlotLimit();
        }
    }

    public void CheckSlotLimit()
    {
        var limit = Math.Max(0, SlotLimit);
        if (EquipList.Count > limit)
            EquipList.RemoveRange(limit, EquipList.Count - limit);
    }

    public int GetEquippedCount(int id) => CountBefore(id, EquipList.Count);

    public int GetEquippedShoesCount() => EquipList.Count(id => Records.Current.GetWeapon(id) is { IsShoes: true });

    /// <summary>How often the unique weapon is there, with whatever prefix.</summary>
    public int GetEquippedUniqueCount(int id) =>
        EquipList.Count(entry => Records.Current.GetWeapon(entry)?.GetOrignalID() == id);

    public void SetWeapon(int id) => EquipList.Add(id);

    public List<SingleWeapon> GetWeaponList() => [.. Records.Current.Weapons.Where(weapon => weapon.Count > 0)];

    /// <summary>Takes off what the player no longer has, the last copies first.</summary>
    public void CheckEquippedList()
    {
        // Runs backwards so that RemoveAt doesn't shift entries still to be visited. The copy
        // number counts equal ids before this one: with the same shoes at 0 and 1, the entry at 1
        // is copy 2, above the limit of 1, and goes; the entry at 0 is copy 1 and stays if the
        // player has it.
        for (var i = EquipList.Count - 1; i >= 0; i--)
        {
            var copy = 1 + CountBefore(EquipList[i], i);
            if (Records.Current.GetWeapon(EquipList[i]) is not { } weapon || copy > Math.Min(LimitOf(weapon), weapon.Count))
                EquipList.RemoveAt(i);
        }
    }

    /// <summary>Fills the page from the player's weapons for one of the hero's equip cases.</summary>
    public bool AutoEquip(int idx)
    {
        // An unknown hero leaves the page untouched, as this comes before the clearing.
        if (GameData.Instance.GetHeroData(equipHeroID) is not { } hero)
            return false;
        // This idx picks the equip case and hides the page number from the constructor. Out of
        // range, it falls back to case 0 and the page is still filled.
        var equipCase = idx >= 0 && idx < hero.EquipCase.Length ? hero.EquipCase[idx] : 0;
        EquipList.Clear();
        new Filling(this, equipCase, GetWeaponList()).Run();
        return true;
    }

    private int CountBefore(int id, int end)
    {
        var count = 0;
        for (var i = 0; i < end; i++)
        {
            if (EquipList[i] == id)
                count++;
        }
        return count;
    }

    private static int LimitOf(SingleWeapon weapon) => weapon.IsShoes || weapon.IsUnique ? 1 : SameWeapons;

    /// <summary>One automatic filling. Its steps don't watch the page's limit; the cut at the end drops the least wanted.</summary>
    private sealed class Filling(SingleEquipWeapon page, int equipCase, List<SingleWeapon> candidates)
    {
        /// <summary>
        /// Counts what Add has put in, by rarity. A step that writes to EquipList directly doesn't
        /// change it.
        /// </summary>
        private readonly int[] countOfRarity = new int[GameDef.MAX_WEAPON_RARITY_NUM + 1];

        public void Run()
        {
            Add(Best(SingleWeapon.ATTACK_LIST, weapon => weapon.IsShoes, shoes: true));
            AddOwnUniques();
            AddSuggestions();
            // Weapons of unique rarity that Add has already counted use up the same allowance:
            // after two of them, one free unique may follow. The loop also ends when Best finds
            // none.
            while (countOfRarity[GameDef.WEAPON_RARITY_UNIQUE] < FreeUniqueWeapons
                && Add(Best(SingleWeapon.ATTACK_LIST, weapon => weapon.IsUnique && weapon.Hero == 0 && IsNew(weapon))))
            {
            }
            AddDefence();
            FillUp();

            // The cut must come before the sorting. It drops the end of the list, where the last
            // steps have put their picks; after sorting, the highest rarities would stand there.
            page.CheckSlotLimit();
            // ToList is needed because OrderBy is lazy and would otherwise read the list after
            // Clear. The sorting is stable, so equal rarities stay in the order they were picked.
            var sorted = page.EquipList.OrderBy(id => Records.Current.GetWeapon(id)?.Rarity ?? 0).ToList();
            page.EquipList.Clear();
            page.EquipList.AddRange(sorted);
        }

        /// <summary>A page with room at the start of this step takes them all.</summary>
        private void AddOwnUniques()
        {
            if (page.EquipList.Count >= page.SlotLimit)
                return;
            foreach (var weapon in candidates)
            {
                // IsNew is asked anew after each Add, so the same unique weapon with another
                // prefix is passed over.
                if (weapon.IsUnique && weapon.Hero == page.HeroID && IsNew(weapon))
                    Add(weapon);
            }
        }

        private void AddSuggestions()
        {
            if (GameData.Instance.GetAutoWeaponData(equipCase) is not { } row)
                return;
            foreach (var id in row.Equip)
            {
                var isUnique = GameData.Instance.GetWeaponsData(id)?.Rarity == GameDef.WEAPON_RARITY_UNIQUE;
                // A unique weapon is looked up under the player's own record id, others under the
                // id in the row; 0 is skipped.
                var record = isUnique ? Records.Current.GetUniqueWeaponID(id) : id;
                if (record != 0 && Records.Current.GetWeapon(record) is { Count: > 0 } weapon && HasCopyLeft(weapon))
                    page.EquipList.Add(record);
            }
        }

        private void AddDefence()
        {
            // Counted from the present length, so up to two are added even to a page that is
            // already full. Rarities take turns from epic downwards, one weapon each.
            var target = page.EquipList.Count + DefenceWeapons;
            var isExhausted = new bool[GameDef.WEAPON_RARITY_UNIQUE];
            for (var rarity = GameDef.WEAPON_RARITY_EPIC; page.EquipList.Count < target; rarity = Next(rarity))
            {
                if (Add(BestOf(rarity, SingleWeapon.DEFENCE_LIST)))
                    continue;
                // The page only grows during this step, so a rarity that has failed once can't
                // succeed later. When all three have failed the loop must stop, as the target is
                // then out of reach.
                isExhausted[rarity] = true;
                if (AreAll(isExhausted))
                    return;
            }
        }

        /// <summary>The better a rarity, the fewer: one is added only while there aren't more than of the one below.</summary>
        private void FillUp()
        {
            var isExhausted = new bool[GameDef.WEAPON_RARITY_UNIQUE];
            for (var rarity = GameDef.WEAPON_RARITY_EPIC; page.EquipList.Count < page.SlotLimit; rarity = Next(rarity))
            {
                // With counts of epic 2, rare 1, common 0, the first round adds only a common one.
                // In the second, epic still waits (2 > 1), then a rare and a common one follow,
                // and in the third epic is level at 2 and gets its turn. A rarity whose lower
                // neighbour has run out no longer waits for it.
                var isTurn = rarity == GameDef.WEAPON_RARITY_COMMON
                    || countOfRarity[rarity] <= countOfRarity[rarity - 1]
                    || isExhausted[rarity - 1];
                // Waiting isn't failing: a rarity is marked as exhausted only when its search
                // finds nothing. Common always has its turn, so the marks spread upwards from it
                // and the loop ends.
                if (!isTurn || Add(BestOf(rarity, SingleWeapon.ATTACK_LIST)))
                    continue;
                isExhausted[rarity] = true;
                if (AreAll(isExhausted))
                    return;
            }
        }

        private static int Next(int rarity) =>
            rarity == GameDef.WEAPON_RARITY_COMMON ? GameDef.WEAPON_RARITY_EPIC : rarity - 1;

        private static bool AreAll(bool[] isExhausted) =>
            isExhausted[GameDef.WEAPON_RARITY_COMMON]
            && isExhausted[GameDef.WEAPON_RARITY_RARE]
            && isExhausted[GameDef.WEAPON_RARITY_EPIC];

        private SingleWeapon? BestOf(int rarity, int list) =>
            Best(list, weapon => weapon.Rarity == rarity && HasCopyLeft(weapon));

        private bool HasCopyLeft(SingleWeapon weapon) =>
            page.GetEquippedCount(weapon.ID) < Math.Min(SameWeapons, weapon.Count);

        private bool IsNew(SingleWeapon weapon) => page.GetEquippedUniqueCount(weapon.GetOrignalID()) == 0;

        private bool Add(SingleWeapon? weapon)
        {
            // A search without a result ends here, and the false tells the calling loop to stop or
            // to mark the rarity.
            if (weapon is null)
                return false;
            page.EquipList.Add(weapon.ID);
            if (weapon.Rarity >= 0 && weapon.Rarity < countOfRarity.Length)
                countOfRarity[weapon.Rarity]++;
            return true;
        }

        /// <summary>The lowest score, then the lowest rank, then the highest price, then the last in the list.</summary>
        private SingleWeapon? Best(int list, Func<SingleWeapon, bool> isCandidate, bool shoes = false)
        {
            SingleWeapon? best = null;
            var bestScore = EquipScore.Unsuitable;
            var bestRank = int.MaxValue;
            foreach (var weapon in candidates)
            {
                if (!isCandidate(weapon))
                    continue;
                var score = weapon.CalWeaponScore(equipCase, list, shoes);
                // Worse scores are gone after this line, so the rank and the price below decide
                // only between equal scores. With scores 3, 3 and ranks 2, 1 the second weapon
                // wins even if it is cheaper; a third with score 2 beats both whatever its rank.
                if (score >= EquipScore.Unsuitable || score > bestScore)
                    continue;
                var rank = weapon.GetAbRank(equipCase, list);
                var isBetter = best is null || score < bestScore || rank < bestRank
                    || (rank == bestRank && weapon.Price >= best.Price);
                if (!isBetter)
                    continue;
                (best, bestScore, bestRank) = (weapon, score, rank);
            }
            return best;
        }
    }

    /// <summary>
    /// Filling can't reach the constructor's parameter through its page, so it reads the hero here.
    /// </summary>
    private int HeroID => equipHeroID;
}
