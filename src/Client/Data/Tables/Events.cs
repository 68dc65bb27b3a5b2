namespace Runemarch.Client.Data;

/// <summary>A quest, achievement or activity.</summary>
public class ActivityGameData : DesignDataItem
{
    public const int SHOW_FLAG_HIDE_PROGRESS = 1;
    public const int SHOW_FLAG_TOP = 2;

    // What a quest asks for. The server's QuestGoals says how each is counted.
    public const int GOAL_LESSON = 101, GOAL_LESSONS = 102, GOAL_DAYS = 103, GOAL_LEVEL = 104;
    public const int GOAL_BATTLES = 110, GOAL_WINS = 111, GOAL_STAGE_WINS = 112, GOAL_STARS = 113, GOAL_ROAD = 114, GOAL_LEGEND_WINS = 115;
    public const int GOAL_MATCHES = 120, GOAL_MATCH_WINS = 121, GOAL_RANKED_WINS = 122, GOAL_CHESTS = 123;
    public const int GOAL_HEROES = 130, GOAL_RUNES = 131, GOAL_CRAFTED = 132, GOAL_BROKEN = 133, GOAL_REFINED = 134;
    public const int GOAL_PACKS = 140, GOAL_WHEEL = 141, GOAL_SPENT = 142;
    public const int GOAL_FRIENDS = 150, GOAL_BORROWED = 151, GOAL_GUILD = 152;

    [DesignText(IsRequired = true)] public string name = "";
    [DesignText] public string comment = "";
    public int showflag;
    public int gopanel, gohero;
    public int ificon;

    /// <summary>Its list, an ACTIVITY_POST; 0 for an event.</summary>
    public int post;
    /// <summary>A GOAL, what narrows it (a fight type, a currency, a lesson's bit), and how much of it.</summary>
    public int goal, goal_id, goal_num;
    public int reward_type, reward_id, reward_count;
    /// <summary>The row of the mail rewards under whose title the reward is sent; 0 gives it at once.</summary>
    public int mail;
    /// <summary>The feature that must be open, and the quest that must be done, before it is offered.</summary>
    public int feature, after;
    /// <summary>The home page suggests the lowest of these; 0 never.</summary>
    public int adv;
    /// <summary>The days on which an event runs, as bits from Sunday on.</summary>
    public int weekdays;
}

public sealed class ActivityDataPacket : DesignDataTable<ActivityDataPacket, ActivityGameData>;

/// <summary>A line that scrolls over the lobby.</summary>
public class NoticeGameData : DesignDataItem
{
    [DesignText] public string text = "";
    public int StartTime;
    /// <summary>0: shown once.</summary>
    public int Frequency;
}

public sealed class NoticeDataPacket : DesignDataTable<NoticeDataPacket, NoticeGameData>;

/// <summary>A match event, or one of its stages: the first row of a group is the event itself.</summary>
public class ChallengeGameData : DesignDataItem
{
    public const int CHALLENGE_FLAG_FIRST_FREE = 1;
    public const int CHALLENGE_FLAG_ACTIVITY = 2;

    [DesignDataMapping(isRequired: true)] public int group;
    public int type;
    [DesignText(IsRequired = true)] public string name = "";
    [DesignText] public string comment = "";
    public int heros;
    public int max_fail;

    /// <summary>A timed event begins every week on this day, 0 for Monday, and lasts so many days.</summary>
    public int weekday, days;
    public int flag;
    [DesignDataMapping(arraySize: 2)] public int[] CostType = new int[2];
    [DesignDataMapping(arraySize: 2)] public int[] CostID = new int[2];
    [DesignDataMapping(arraySize: 2)] public int[] CostCount = new int[2];
    [DesignDataMapping(arraySize: 5)] public int[] r_type = new int[5];
    [DesignDataMapping(arraySize: 5)] public int[] r_id = new int[5];
    [DesignDataMapping(arraySize: 5)] public int[] r_num = new int[5];
    public int spr_type, spr_id, spr_num;
}

public sealed class ChallengeDataPacket : GroupTable<ChallengeDataPacket, ChallengeGameData>
{
    public const int MAX_CHALLENGEDATA_GROUP = 101;

    private readonly int[] _maxId = new int[MAX_CHALLENGEDATA_GROUP];
    private int _maxGroupID;

    protected override int GroupOf(ChallengeGameData row) => row.group;

    public override void OnInit()
    {
        Array.Clear(_maxId);
        _maxGroupID = 0;
        base.OnInit();
    }

    protected override void AddToGroup(ChallengeGameData row)
    {
        if (FindGroup(row.group) is null)
            _maxGroupID = row.group;
        _maxId[row.group]++;
        base.AddToGroup(row);
    }

    public List<ChallengeGameData> GetChallengeGroupData(int groupID) => FindGroup(groupID) ?? [];

    public ChallengeGameData? GetChallengeData(int groupID, int index) =>
        FindGroup(groupID) is { } rows && index >= 0 && index < rows.Count ? rows[index] : null;

    public int GetMaxGroupID() => _maxGroupID;

    public int GetMaxID(int group) => group is >= 0 and < MAX_CHALLENGEDATA_GROUP ? _maxId[group] : 0;
}
