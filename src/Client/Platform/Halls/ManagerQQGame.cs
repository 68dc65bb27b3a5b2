using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The player's membership of the game hall, and its nine gifts.</summary>
public sealed class ManagerQQGame
{
    public enum eSubUpdateType
    {
        SUB_TYPE_BLUE_VIP = 1,
        SUB_TYPE_BLUE_VIP_GIFT = 2,
    }

    public const int ALL_BLUE_GIFT_NUM = 9;
    public const int HighestLevel = 7;

    public const int NewbieSlot = 0;
    public const int DailySlot = 1;
    public const int SuperSlot = 2;

    /// <summary>Those of the five grades follow.</summary>
    public const int YearSlot = 3;

    /// <summary>A gift is the mail reward of this row plus its reward index.</summary>
    public const int FirstGiftRow = 401;

    private static readonly WorldValue<ManagerQQGame> instance = new(static () => new ManagerQQGame());

    public static ManagerQQGame Instance => instance.Value;

    /// <summary>Ready to be collected, as the server says.</summary>
    public bool[] BGReceivedArray { get; } = new bool[ALL_BLUE_GIFT_NUM];

    /// <summary>Open to this player.</summary>
    public bool[] BGEnabledArray { get; } = new bool[ALL_BLUE_GIFT_NUM];

    public bool IsAllBGCollected { get; set; } = true;

    /// <summary>0 for who isn't a member.</summary>
    public int BlueVipLevel { get; set; }

    public bool IsYearVip { get; set; }

    public bool IsSuperVip { get; set; }

    /// <summary>The next player may be no member, and then the server says nothing.</summary>
    public static void Clear() => instance.Value = new ManagerQQGame();

    /// <summary>The daily gifts of all levels share one slot.</summary>
    public static int GetBGArrayIndex(int rewardIndex) => rewardIndex switch
    {
        < 0 => -1,
        0 => NewbieSlot,
        <= HighestLevel => DailySlot,
        _ => rewardIndex - HighestLevel + DailySlot,
    };

    /// <summary>The rule for client and server.</summary>
    public static bool IsOpen(int slot, int level, bool isYear, bool isSuper, int grade, int bestGrade) => slot switch
    {
        NewbieSlot or DailySlot => level != 0,
        SuperSlot => isSuper,
        YearSlot => isYear,
        _ => level != 0 && slot == YearSlot + grade && grade <= bestGrade,
    };

    public void UpdateBGEnabledArray()
    {
        var player = PlayerGlobal.Instance;
        for (var slot = 0; slot < ALL_BLUE_GIFT_NUM; slot++)
            BGEnabledArray[slot] = IsOpen(slot, BlueVipLevel, IsYearVip, IsSuperVip, player.Rank_Grade, player.RankLifeHigh.Grade);
    }

    public void UpdateBGCollected() => IsAllBGCollected = !BGReceivedArray.Zip(BGEnabledArray).Contains((true, true));
}
