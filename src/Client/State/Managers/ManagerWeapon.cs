/*
 * Loads one record for each ordinary weapon and one per prefix for each unique weapon, into a list
 * that the lookups search by id. Login clears the player's part of the records; logout drops the
 * records themselves, so the game data must load again before GetItem can succeed. The big card
 * fields stand apart from the list and are not touched by login or logout.
 */
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Every weapon of the game, with how many of it the player has. A unique one has a record for each prefix.</summary>
public sealed class ManagerWeapon : ManagerBase<ManagerWeapon>
{
    private readonly List<SingleWeapon> _itemList = [];
    private int _bigCardWeaponID;
    private bool _isBigCardShow;

    /// <summary>The weapon that friends may borrow.</summary>
    public int SupportWeaponID { get; set; }

    public override void OnGameDataLoad()
    {
        _itemList.Clear();
        foreach (var row in WeaponDataPacket.Instance.DataList.Where(static row => row.id > 0).OrderBy(static row => row.id))
        {
            if (row.Rarity != GameDef.WEAPON_RARITY_UNIQUE)
            {
                _itemList.Add(new SingleWeapon(row, null));
                continue;
            }
            // The search needs ascending ids across the whole list, so the variants of one row
            // must all end below the id of the next row.
            for (var prefix = 1; prefix <= GameDef.WEAPON_PREFIX_NUM; prefix++)
                _itemList.Add(new SingleWeapon(row, GameData.Instance.GetHeadWeaponsData(prefix)));
        }
    }

    public override void OnPlayerLogin() => _itemList.ForEach(static weapon => weapon.Clear());

    public override void OnPlayerLogout() => _itemList.Clear();

    public List<SingleWeapon> GetItems() => _itemList;

    public SingleWeapon? GetItem(int id)
    {
        var weapon = RecordList.Find(_itemList, id, static weapon => weapon.ID);
        if (weapon is null && id != 0)
            Log.Warn("SingleWeapon GetItem null : {0}", id);
        return weapon;
    }

    /// <summary>
    /// Hero 0 on a weapon lets every hero use it. An unknown weapon is useful to nobody.
    /// </summary>
    public bool isWeaponUseful(int weaponID, int HeroID) => GetItem(weaponID) is { } weapon && (weapon.Hero == 0 || weapon.Hero == HeroID);

    public bool isUniqueUseful(int weaponID, int HeroID) =>
        GetItem(weaponID) is { Rarity: GameDef.WEAPON_RARITY_UNIQUE } && isWeaponUseful(weaponID, HeroID);

    /// <summary>The first variant of a unique weapon that the player has; 0 for none.</summary>
    public int GetUniqueWeaponID(int OrignalID)
    {
        // Variants are sought right after the base id: for 100 the first one tried is 101, and the
        // lowest id with a count wins. It asks RecordList directly because GetItem would log a
        // warning for each missing id.
        for (var id = OrignalID + 1; id <= OrignalID + GameDef.WEAPON_PREFIX_NUM; id++)
        {
            if (RecordList.Find(_itemList, id, static weapon => weapon.ID) is { Count: not 0 })
                return id;
        }
        return 0;
    }

    public void WeaponNotice(int weaponID)
    {
        if (GetItem(weaponID) is { Rarity: GameDef.WEAPON_RARITY_UNIQUE } weapon)
            PlayerNotice.Send(weapon.Hero != 0 ? PlayerNotice.NOTICE_TYPE_HERO_UNIQUE_WEAPON : PlayerNotice.NOTICE_TYPE_UNIQUE_WEAPON, weaponID);
    }

    public List<SingleWeapon> GetSelectWeaponList() => _itemList.FindAll(static weapon => weapon.IsSelected && weapon.Count > 0);

    public void ClearSelectWeapon() => GetSelectWeaponList().ForEach(static weapon => weapon.IsSelected = false);

    public void SetBigCardWeaponID(int ID) => _bigCardWeaponID = ID;

    public int GetBigCardWeaponID() => _bigCardWeaponID;

    public void SetIsBigCardShow(bool State) => _isBigCardShow = State;

    public bool GetIsBigCardShow() => _isBigCardShow;
}
