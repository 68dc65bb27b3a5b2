/*
 * Holds a grid of prices and limits, with a row for each number of earlier uses and a column for
 * each kind of price. The data may be sparse: a negative marker stands for the rest of its column.
 * OnInit replaces these markers by real values, one column at a time, so a reader can take
 * value[column] of a row as it is once OnInit has run.
 */
namespace Runemarch.Client.Data;

/// <summary>
/// What the n-th use of every priced action costs, or how many there may be. The id is the number of earlier uses,
/// a column is the kind of price: in money, in gold, or the id that goes with the gold price.
/// </summary>
public class UseNumGameData : DesignDataItem
{
    /// <summary>
    /// One more than the highest column number, 57, because columns count from 0. A new
    /// USE_NUM_TYPE_ value of 58 needs this raised to 59, which also sizes the array and the loop
    /// in OnInit.
    /// </summary>
    public const int MAX_USETYPE_NUM = 58;
    /// <summary>
    /// Rows 0 to 50; markers aren't carried past the last of them.
    /// </summary>
    public const int MAX_USE_NUM = 51;
    /// <summary>The price of what can't be bought any more.</summary>
    public const int ERROR_GOLD_USE_NUM = 999999999;

    /// <summary>
    /// Each USE_NUM_TYPE_ value is an index into the value array: after two earlier uses, the gold
    /// price of energy is value[2] in the row with id 2. Changing a number makes it point at
    /// another column of the data.
    /// </summary>
    public const int USE_NUM_TYPE_ENERGY_MONEY = 1;
    public const int USE_NUM_TYPE_ENERGY_GOLD = 2;
    public const int USE_NUM_TYPE_ENERGY_GOLD_ID = 3;
    public const int USE_NUM_TYPE_WEAPON_SLOT_MONEY = 4;
    public const int USE_NUM_TYPE_WEAPON_SLOT_GOLD = 5;
    public const int USE_NUM_TYPE_WEAPON_SLOT_GOLD_ID = 6;
    public const int USE_NUM_TYPE_WEAPON_PAGE_MONEY = 7;
    public const int USE_NUM_TYPE_WEAPON_PAGE_GOLD = 8;
    public const int USE_NUM_TYPE_WEAPON_PAGE_GOLD_ID = 9;
    public const int USE_NUM_TYPE_RUNE_SLOT_MONEY = 10;
    public const int USE_NUM_TYPE_RUNE_SLOT_GOLD = 11;
    public const int USE_NUM_TYPE_RUNE_SLOT_GOLD_ID = 12;
    public const int USE_NUM_TYPE_RUNE_PAGE_MONEY = 13;
    public const int USE_NUM_TYPE_RUNE_PAGE_GOLD = 14;
    public const int USE_NUM_TYPE_RUNE_PAGE_GOLD_ID = 15;
    public const int USE_NUM_TYPE_LOGIN_BONUS_MONEY = 16;
    public const int USE_NUM_TYPE_LOGIN_BONUS_GOLD = 17;
    public const int USE_NUM_TYPE_LOGIN_BONUS_GOLD_ID = 18;
    public const int USE_NUM_TYPE_ENERGY_REWARD_LIMIT = 19;
    public const int USE_NUM_TYPE_ENERGY_REWARD_GOLD = 20;
    public const int USE_NUM_TYPE_ENERGY_REWARD_GOLD_ID = 21;
    public const int USE_NUM_TYPE_FRIEND_MONEY = 22;
    public const int USE_NUM_TYPE_FRIEND_GOLD = 23;
    public const int USE_NUM_TYPE_FRIEND_GOLD_ID = 24;
    public const int USE_NUM_TYPE_DIE_CONTINUE_MONEY = 25;
    public const int USE_NUM_TYPE_DIE_CONTINUE_GOLD = 26;
    public const int USE_NUM_TYPE_DIE_CONTINUE_GOLD_ID = 27;
    public const int USE_NUM_TYPE_CHANGE_WEAPON_UPGRADE_STONE = 28;
    public const int USE_NUM_TYPE_CHANGE_WEAPON_GOLD = 29;
    public const int USE_NUM_TYPE_CHANGE_WEAPON_GOLD_ID = 30;
    public const int USE_NUM_TYPE_RENAME_MONEY = 31;
    public const int USE_NUM_TYPE_RENAME_GOLD = 32;
    public const int USE_NUM_TYPE_RENAME_GOLD_ID = 33;
    public const int USE_NUM_TYPE_ENERGY_REWARD_ENERGY = 34;
    public const int USE_NUM_TYPE_ENERGY_REWARD_RESET_GOLD = 35;
    public const int USE_NUM_TYPE_ENERGY_REWARD_RESET_GOLD_ID = 36;
    public const int USE_NUM_TYPE_VIP_DAILY_STAGE_MONEY = 37;
    public const int USE_NUM_TYPE_VIP_DAILY_STAGE_GOLD = 38;
    public const int USE_NUM_TYPE_VIP_DAILY_STAGE_GOLD_ID = 39;
    public const int USE_NUM_TYPE_VIP_EXTRA_ENERGY_NUM = 40;
    public const int USE_NUM_TYPE_VIP_EXTRA_FRIEND_NUM = 41;
    public const int USE_NUM_TYPE_VIP_EXTRA_EXPERT_MISSON_NUM = 42;
    public const int USE_NUM_TYPE_THRESHOLD_LOGIN_BONUS = 43;
    public const int USE_NUM_TYPE_THRESHOLD_LOTTERY = 44;
    public const int USE_NUM_TYPE_CHEST_UNLOCK_TIME = 45;
    public const int USE_NUM_TYPE_CHEST_UNLOCK_GOLD = 46;
    public const int USE_NUM_TYPE_CHEST_UNLOCK_GOLD_ID = 47;
    public const int USE_NUM_TYPE_CHEST_UNLOCK_SIZE_GOLD = 48;
    public const int USE_NUM_TYPE_CHEST_UNLOCK_SIZE_GOLD_ID = 49;
    public const int USE_NUM_TYPE_PVP_MAX_DAILY_MONEY = 50;
    public const int USE_NUM_TYPE_PVP_MAX_DAILY_ENERGY = 51;
    public const int USE_NUM_TYPE_BUILD_GUILD_GOLD = 52;
    public const int USE_NUM_TYPE_BUILD_GUILD_MONEY = 53;
    public const int USE_NUM_TYPE_BUILD_GUILD_GOLD_ID = 54;
    public const int USE_NUM_TYPE_UNIQUE_RUNE_SLOT_MONEY = 55;
    public const int USE_NUM_TYPE_UNIQUE_RUNE_SLOT_GOLD = 56;
    public const int USE_NUM_TYPE_UNIQUE_RUNE_SLOT_GOLD_ID = 57;

    public int num;
    /// <summary>
    /// Starts at index 0 so that the column numbers above can be used directly, with no shift by
    /// one.
    /// </summary>
    [DesignDataMapping(arraySize: MAX_USETYPE_NUM, startIndex: 0)] public int[] value = new int[MAX_USETYPE_NUM];
}

public sealed class UseNumDataPacket : DesignDataTable<UseNumDataPacket, UseNumGameData>
{
    /// <summary>
    /// Markers that may stand in the data instead of a price: -1 keeps the last price before it, -2
    /// ends the sale. Real values are 0 or more, so they can't be mistaken for a marker.
    /// </summary>
    private const int RepeatLast = -1;
    private const int EndOfSale = -2;

    public override void OnInit()
    {
        base.OnInit();
        // Columns don't affect each other, so each is completed by itself.
        for (var column = 0; column < UseNumGameData.MAX_USETYPE_NUM; column++)
            CarryDown(column);
    }

    /// <summary>A repeat or an end fills the column to its last row, so designers write only the steps that differ.</summary>
    private void CarryDown(int column)
    {
        // A column that begins with a repeat has no earlier price and is filled with 0.
        var last = 0;
        for (var use = 0; use < DataList.Count; use++)
        {
            // Read anew for each row, so rows just filled count as ordinary prices. A column of
            // 10, 20, -1, 0, 0 becomes 10, 20, 20, 20, 20, while 10, -2, 0 becomes 10, 999999999,
            // 999999999. Anything written below a marker is overwritten.
            var value = DataList[use].value[column];
            if (value >= 0)
                last = value;
            else if (value is RepeatLast or EndOfSale)
                FillFrom(use, column, value == RepeatLast ? last : UseNumGameData.ERROR_GOLD_USE_NUM);
        }
    }

    /// <summary>
    /// Works by position in the list, not by id, so the rows must stand in order of use, starting
    /// with 0.
    /// </summary>
    private void FillFrom(int use, int column, int value)
    {
        // Stops at the shorter of the list and MAX_USE_NUM, so a table with fewer than 51 rows
        // isn't overrun and later rows keep what they have.
        for (var i = use; i < Math.Min(DataList.Count, UseNumGameData.MAX_USE_NUM); i++)
            DataList[i].value[column] = value;
    }
}
