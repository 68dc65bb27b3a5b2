using Runemarch.Client.Data;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

/// <summary>Which weapons and runes there are, and how many of each a player can hold.</summary>
public static class ItemRules
{
    public const int FirstFriendPlaces = 50;

    /// <summary>The row behind a weapon record. A unique weapon has nine records, which follow its row's id; the row itself is none.</summary>
    public static WeaponGameData? WeaponOf(int record)
    {
        if (GameData.Instance.GetWeaponsData(record) is { } row)
            return IsUnique(row) ? null : row;
        for (var prefix = 1; prefix <= GameDef.WEAPON_PREFIX_NUM; prefix++)
        {
            if (GameData.Instance.GetWeaponsData(record - prefix) is { } before && IsUnique(before))
                return before;
        }
        return null;
    }

    public static bool IsUnique(WeaponGameData row) => row.Rarity >= GameDef.WEAPON_RARITY_UNIQUE;

    public static IEnumerable<int> RecordsOf(WeaponGameData row) => IsUnique(row) ? Enumerable.Range(row.id + 1, GameDef.WEAPON_PREFIX_NUM) : [row.id];

    /// <summary>How many more the player can hold, over all its prefixes.</summary>
    public static int RoomFor(PlayerState state, WeaponGameData row) => Math.Max(
        0, (IsUnique(row) ? GameDef.WEAPON_UNIQUE_MAX_NUM : GameDef.WEAPON_COMMON_MAX_NUM) - RecordsOf(row).Sum(state.Weapons.GetValueOrDefault));

    public static int RoomFor(PlayerState state, RunesGameData row) => Math.Max(0, MostOf(row) - state.Runes.GetValueOrDefault(row.id));

    /// <summary>Of a single weapon or rune.</summary>
    public static int RoomFor(PlayerState state, Reward item) =>
        item.Type == GameDef.REWARD_TYPE_RUNE ? RoomFor(state, GameData.Instance.GetRunesData(item.Id)!) : RoomFor(state, GameData.Instance.GetWeaponsData(item.Id)!);

    public static int MostOf(RunesGameData row) => row.Rarity >= GameDef.RUNE_RARITY_UNIQUE ? GameDef.MAX_ONE_UNIQUE_RUNE_NUM : GameDef.MAX_ONE_RUNE_NUM;

    /// <summary>What the player's VIP level adds, by a column of the price table.</summary>
    public static int VipExtra(PlayerState state, int column) =>
        state.VipLevel > 0 && GameData.GetUseNumValue(column, state.VipLevel) is var extra and < UseNumGameData.ERROR_GOLD_USE_NUM ? extra : 0;
}
