/*
 * Holds a stage's design data for display and tells from the stage's id which kind it is. The
 * constructor sets nothing but the id; Reload then looks up the row in GameData and fills the
 * other base fields, so it has to run before they are read. The range checks of SingleStage need
 * no row, as they compare the id with boundaries in GameDef. NextOpenStage is set from outside;
 * Reload leaves it alone and Clear resets it without touching the design data.
 */
namespace Runemarch.Client.Data;

/// <summary>What the stage screens show of a stage. The player's progress is kept by the stage manager.</summary>
public class SingleStageBase(int stageID)
{
    /// <summary>
    /// Rank 0 gives a score of 500 and each further rank adds 25, so rank 4 shows 4 * 25 + 500 =
    /// 600.
    /// </summary>
    private const int ScoreOfRankZero = 500;
    private const int ScorePerRank = 25;

    public int ID { get; } = stageID;
    public int Group { get; set; }
    public string Name { get; set; } = "";
    public int[] Description { get; set; } = [];
    public int EventDiffculty { get; set; }
    public int CostAP { get; set; }
    public int CostType { get; set; }
    public int CostNum { get; set; }
    public int SortID { get; set; }
    public int[] needHero { get; set; } = [];
    public int[] defaultHero { get; set; } = [];
    public int[] ShowBoss { get; set; } = [];
    public int ShowBossRank { get; set; }
    public int ShowBossScore { get; set; }
    public int IfOpen { get; set; }
    public int OpenValue { get; set; }
    public int WinMoney { get; set; }
    public int WinExp { get; set; }
    public int[] WinRewardType { get; set; } = [];
    public int[] WinRewardID { get; set; } = [];
    public int[] WinRewardNum { get; set; } = [];
    public int FirstRewardType { get; set; }
    public int FirstRewardID { get; set; }
    public int FirstRewardNum { get; set; }
    public int SpecialRewardType { get; set; }
    public int SpecialRewardID { get; set; }
    public int SpecialRewardNum { get; set; }
    public int LoseMoney { get; set; }
    public int LoseExp { get; set; }

    /// <summary>
    /// Without a row for the id it returns early and the fields keep what they held, which after
    /// construction is zeros, empty strings and empty arrays. The arrays are assigned and not
    /// copied here, so code that gets them from this record must not write to their elements.
    /// </summary>
    public void Reload()
    {
        if (GameData.Instance.GetStageData(ID) is not { } row)
            return;
        Group = row.group;
        Name = row.name;
        Description = row.comment;
        EventDiffculty = row.event_difficulty;
        CostAP = row.ap;
        CostType = row.costType;
        CostNum = row.cost;
        SortID = row.sortid;
        needHero = row.needhero;
        defaultHero = row.default_hero;
        ShowBoss = row.showboss;
        ShowBossRank = row.showboss_rank;
        ShowBossScore = row.showboss_rank * ScorePerRank + ScoreOfRankZero;
        IfOpen = row.ifopen;
        OpenValue = row.openvalue;
        WinMoney = row.r_money;
        WinExp = row.r_exp;
        WinRewardType = row.r_type;
        WinRewardID = row.r_id;
        WinRewardNum = row.r_num;
        FirstRewardType = row.fr_type;
        FirstRewardID = row.fr_id;
        FirstRewardNum = row.fr_num;
        SpecialRewardType = row.spr_type;
        SpecialRewardID = row.spr_id;
        SpecialRewardNum = row.spr_num;
        LoseMoney = row.r_lose_money;
        LoseExp = row.r_lose_exp;
    }
}

public sealed class SingleStage(int id) : SingleStageBase(id)
{
    /// <summary>The stage that opens when this one is finished; 0 none.</summary>
    public int NextOpenStage { get; set; }

    /// <summary>
    /// The upper end counts here, unlike in the ranges below: with a boundary of 100, ids 101 to
    /// 115 match.
    /// </summary>
    public bool IsPVPTutorialStage => ID is > GameDef.BATTLE_PVP_TUTORIAL_STAGEID and <= GameDef.BATTLE_PVP_TUTORIAL_STAGEID + 15;
    public bool IsDailyStage => IsBetween(GameDef.BATTLE_DAILY_STAGEID, GameDef.BATTLE_WEAPON_STAGEID);
    public bool IsWeaponHuntStage => IsBetween(GameDef.BATTLE_WEAPON_STAGEID, GameDef.BATTLE_EVENT_STAGEID);
    public bool IsEventStage => IsBetween(GameDef.BATTLE_EVENT_STAGEID, GameDef.BATTLE_HERO_NORMAL_STAGEID);
    public bool IsPracticeStage => IsBetween(GameDef.BATTLE_HERO_PRACTICE_STAGEID_START, GameDef.BATTLE_HERO_CHALLENGE_STAGEID_START);
    public bool IsChallengeStage => IsBetween(GameDef.BATTLE_HERO_CHALLENGE_STAGEID_START, GameDef.BATTLE_HERO_CHALLENGE_STAGEID_END);

    /// <summary>1 normal, 2 expert, 3 hell, -1 any.</summary>
    public bool IsAdventureStage(int difficulty) => difficulty switch
    {
        1 => IsBetween(GameDef.BATTLE_HERO_NORMAL_STAGEID, GameDef.BATTLE_HERO_EXPERT_STAGEID),
        2 => IsBetween(GameDef.BATTLE_HERO_EXPERT_STAGEID, GameDef.BATTLE_HERO_HELL_STAGEID),
        3 => IsBetween(GameDef.BATTLE_HERO_HELL_STAGEID, GameDef.BATTLE_HERO_END),
        -1 => IsBetween(GameDef.BATTLE_HERO_NORMAL_STAGEID, GameDef.BATTLE_HERO_END),
        _ => false,
    };

    /// <summary>
    /// Relies on Reload; until a row is read the difficulty is 0 unless it was set by hand.
    /// </summary>
    public bool IsEventDifficulty(int difficulty) => EventDiffculty == difficulty;

    public void Clear() => NextOpenStage = 0;

    /// <summary>
    /// Both ends are left out, so a boundary id belongs to neither of two ranges that meet there:
    /// with 100 and 200, ids 101 to 199 match.
    /// </summary>
    private bool IsBetween(int first, int next) => ID > first && ID < next;
}
