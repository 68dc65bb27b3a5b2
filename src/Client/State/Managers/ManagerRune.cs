/*
 * Builds one record per table row with a positive id when the game data loads, in ascending id
 * because GetItem searches by halves. Login clears the records but keeps them, while logout
 * empties the list, so lookups find nothing until OnGameDataLoad has run again. The equip, notice
 * and selection methods all change or read these same shared records.
 */
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Every rune of the game, with how many of it the player has and which heroes carry it.</summary>
public sealed class ManagerRune : ManagerBase<ManagerRune>
{
    private readonly List<SingleRune> _itemList = [];

    public override void OnGameDataLoad()
    {
        _itemList.Clear();
        _itemList.AddRange(RunesDataPacket.Instance.DataList
            .Where(static row => row.id > 0)
            .OrderBy(static row => row.id)
            .Select(static row => new SingleRune(row)));
    }

    public override void OnPlayerLogin() => _itemList.ForEach(static rune => rune.Clear());

    public override void OnPlayerLogout() => _itemList.Clear();

    /// <summary>
    /// Hands out the live list, not a copy; adding or reordering entries would break the search in
    /// GetItem.
    /// </summary>
    public List<SingleRune> GetItems() => _itemList;

    public SingleRune? GetItem(int id)
    {
        var rune = RecordList.Find(_itemList, id, static rune => rune.ID);
        // Rows start above 0, so id 0 means no rune and gives null silently.
        if (rune is null && id != 0)
            Log.Warn("SingleRune GetItem null : {0}", id);
        return rune;
    }

    public bool AddEquipHero(int heroID, int runeID)
    {
        if (GetItem(runeID) is not { } rune)
            return false;
        rune.AddEquipList(heroID);
        return true;
    }

    public bool RemoveEquipHero(int heroID, int runeID)
    {
        if (GetItem(runeID) is not { } rune)
            return false;
        rune.RemoveEquipList(heroID);
        return true;
    }

    public List<int> GetEquipHeroList(int runeID) => GetItem(runeID)?.GetEquipList() ?? [];

    public void RuneNotice(int runeID)
    {
        if (GetItem(runeID) is { IsUnique: true })
            PlayerNotice.Send(PlayerNotice.NOTICE_TYPE_UNIQUE_RUNE, runeID);
    }

    public List<SingleRune> GetSelectRuneList() => _itemList.FindAll(static rune => rune.IsSelected && rune.Count > 0);

    public void ClearSelectRune() => GetSelectRuneList().ForEach(static rune => rune.IsSelected = false);
}
