/*
 * Holds one entry of a match event, found in the design table by its group and index. Constructing
 * an entry loads nothing: its fields keep their defaults until Reload finds the row and takes its
 * values over. The derived class adds the running event's state and turns its two countdowns into
 * text. Prices written over the row's own last until the next Reload that finds a row.
 */
using Runemarch.Client.Framework;

namespace Runemarch.Client.Data;

/// <summary>An entry of a match event as the design table has it.</summary>
public class SingleChallengeBase(int group, int index)
{
    public int nID { get; set; }
    public int nGroup { get; set; } = group;
    public int nGroupIndex { get; set; } = index;
    public int nType { get; set; }
    public string szName { get; set; } = "";
    public string szComment { get; set; } = "";
    public int nFlag { get; set; }
    public int nMaxFail { get; set; }
    public int nLimitHero { get; set; }
    public int[] WinRewardType { get; set; } = [];
    public int[] WinRewardID { get; set; } = [];
    public int[] WinRewardNum { get; set; } = [];
    public int SpecialRewardType { get; set; }
    public int SpecialRewardID { get; set; }
    public int SpecialRewardNum { get; set; }
    public int[] PriceType { get; set; } = new int[2];
    public int[] PriceID { get; set; } = new int[2];
    public int[] Price { get; set; } = new int[2];

    public bool bIsFirstFree => (nFlag & ChallengeGameData.CHALLENGE_FLAG_FIRST_FREE) != 0;

    public bool IsActivityOpen() => (nFlag & ChallengeGameData.CHALLENGE_FLAG_ACTIVITY) != 0;

    public void Reload(int index)
    {
        // -1 keeps the present index. Another value is stored before the lookup, so when no row is
        // found, nGroupIndex is already the new one while the other fields keep what they had.
        if (index != -1)
            nGroupIndex = index;
        if (GameData.Instance.GetChallengeData(nGroup, nGroupIndex) is not { } row)
            return;
        nID = row.id;
        nType = row.type;
        szName = row.name;
        szComment = row.comment;
        nFlag = row.flag;
        nMaxFail = row.max_fail;
        nLimitHero = row.heros;
        // The reward arrays are assigned without a copy, unlike the prices below, so treat them as
        // read-only.
        WinRewardType = row.r_type;
        WinRewardID = row.r_id;
        WinRewardNum = row.r_num;
        SpecialRewardType = row.spr_type;
        SpecialRewardID = row.spr_id;
        SpecialRewardNum = row.spr_num;
        // Copies: the server's prices are written over these, and rows stay as they are.
        PriceType = [.. row.CostType];
        PriceID = [.. row.CostID];
        Price = [.. row.CostCount];
    }
}

/// <summary>With what the server says about the running event; only a group's first entry carries it.</summary>
public sealed class SingleChallenge(int group, int index) : SingleChallengeBase(group, index)
{
    public bool bStatus { get; set; }
    public int nBuyCount { get; set; }
    public PYXTimeCost StartTime { get; set; } = new();
    public PYXTimeCost EndTime { get; set; } = new();

    public string szStartTimeTimeString => TimeText(StartTime);
    public string szEndTimeTimeString => TimeText(EndTime);
    /// <summary>
    /// Counts 0 and 1 both pass; 2 no longer does.
    /// </summary>
    public bool IsFirstJoin => nBuyCount < 2;

    /// <summary>
    /// Empty once the countdown has run out, and for an entry without the activity flag whatever
    /// its countdown says.
    /// </summary>
    private string TimeText(PYXTimeCost countdown) =>
        IsActivityOpen() && countdown.GetLifeSeconds() > 0 ? countdown.GetTimeString(1) : "";
}
