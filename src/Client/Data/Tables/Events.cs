namespace Runemarch.Client.Data;

/// <summary>A quest, achievement or activity.</summary>
public class ActivityGameData : DesignDataItem
{
    public const int SHOW_FLAG_HIDE_PROGRESS = 1;
    public const int SHOW_FLAG_TOP = 2;

    [DesignText(IsRequired = true)] public string name = "";
    [DesignText] public string comment = "";
    public int showflag;
    public int gopanel, gohero;
    public int ificon;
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
