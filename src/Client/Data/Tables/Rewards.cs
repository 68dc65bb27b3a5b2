namespace Runemarch.Client.Data;

/// <summary>The name of a kind of reward. The id is the reward type.</summary>
public class RewardTypeGameData : DesignDataItem
{
    [DesignText(IsRequired = true)] public string name = "";
    public int max;
}

public sealed class RewardTypeDataPacket : DesignDataTable<RewardTypeDataPacket, RewardTypeGameData>;

/// <summary>A bundle of rewards, given whole or offered to choose one from.</summary>
public class DropGameData : DesignDataItem
{
    public const int MAX_ITEM_NUM = 20;

    [DesignText(IsRequired = true)] public string name = "";
    public int icontype, iconid;
    [DesignDataMapping(arraySize: MAX_ITEM_NUM)] public int[] itemtype = new int[MAX_ITEM_NUM];
    [DesignDataMapping(arraySize: MAX_ITEM_NUM)] public int[] itemid = new int[MAX_ITEM_NUM];
    [DesignDataMapping(arraySize: MAX_ITEM_NUM)] public int[] itemcount = new int[MAX_ITEM_NUM];

    /// <summary>Where one item is drawn, for a pack or a game of chance: how often each comes, against the others.</summary>
    [DesignDataMapping(arraySize: MAX_ITEM_NUM)] public int[] itemrate = new int[MAX_ITEM_NUM];

    public int GetItemCount()
    {
        var end = Array.IndexOf(itemtype, GameDef.REWARD_TYPE_NONE);
        return end < 0 ? itemtype.Length : end;
    }
}

public sealed class DropDataPacket : DesignDataTable<DropDataPacket, DropGameData>;

/// <summary>A chest that opens after a time. The id is the chest type.</summary>
public class ChestGameData : DesignDataItem
{
    [DesignIcon(IconDefineGameData.ICON_DEF_CHEST)] public int ShapeClose;
    [DesignIcon(IconDefineGameData.ICON_DEF_CHEST)] public int ShapeOpen;
    [DesignText(IsRequired = true)] public string Name = "";
    /// <summary>In seconds.</summary>
    public int Time;

    /// <summary>What is in it, and how often a match brings it, against the others.</summary>
    [DesignReference(typeof(DropDataPacket))] public int Drop;
    public int Weight;
}

public sealed class ChestDataPacket : DesignDataTable<ChestDataPacket, ChestGameData>;

/// <summary>The reward that comes with a mail of this kind.</summary>
public class MailRewardDataGameData : DesignDataItem
{
    [DesignText(IsRequired = true, Values = 3)] public string title = "";
    public int reward_type, reward_id, reward_count;
}

public sealed class MailRewardDataPacket : DesignDataTable<MailRewardDataPacket, MailRewardDataGameData>;

/// <summary>A day of a bonus calendar.</summary>
public class DailyBonusData : DesignDataItem
{
    public const int MAX_DAILY_BONUS_NUM = 5;

    [DesignDataMapping(isRequired: true)] public int group;
    [DesignText] public string title = "";
    public int icontpye, iconid;
    public int day;
    [DesignDataMapping(arraySize: MAX_DAILY_BONUS_NUM)] public int[] rewardtype = new int[MAX_DAILY_BONUS_NUM];
    [DesignDataMapping(arraySize: MAX_DAILY_BONUS_NUM)] public int[] rewardid = new int[MAX_DAILY_BONUS_NUM];
    [DesignDataMapping(arraySize: MAX_DAILY_BONUS_NUM)] public int[] rewardnum = new int[MAX_DAILY_BONUS_NUM];
}

public sealed class DailyBonusDataPacket : GroupTable<DailyBonusDataPacket, DailyBonusData>
{
    protected override int GroupOf(DailyBonusData row) => row.group;

    public List<DailyBonusData> GetDailyBonus(int id) => FindGroup(id) ?? [];
}
