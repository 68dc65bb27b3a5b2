using Runemarch.Client.Framework;

namespace Runemarch.Client.Data;

/// <summary>A quest or event as the server runs it, with its texts.</summary>
public sealed class SingleActivity(int id)
{
    public const int THENTYPE_MAIL = 4;
    public const int THENTYPE_REWARD = 8;
    public const int THENTYPE_STORE_SALE = 13;
    public const int THENTYPE_GASHA_SALE = 14;

    public const int TIPBOX_GROUP_GUIDE = 1;
    public const int TIPBOX_GROUP_DAILY = 2;
    public const int TIPBOX_GROUP_EVENT = 3;
    public const int TIPBOX_GROUP_OTHER = 4;

    private int _endTime;

    public int ID { get; } = id;

    public int Post;
    public int IfType, Ifv1, Ifv2, Ifv3;
    public int ThenType, ThenID, Thenv1, Thenv2, Thenv3;
    public int Then2Type, Then2ID, Then2v1, Then2v2, Then2v3;
    public int Then3Type, Then3ID, Then3v1, Then3v2, Then3v3;
    /// <summary>What the condition asks for, and how much of it is done.</summary>
    public int IfNum, MatchNum;
    public bool InActivityTime;
    public bool Impact;
    /// <summary>Order among the promoted ones; 0 isn't promoted.</summary>
    public int Adv;

    public string Title { get; set; } = "";
    public string Comment { get; set; } = "";
    public int ShowFlag { get; set; }
    public int GoPanel { get; set; }
    public int GoHero { get; set; }
    public int IfIcon { get; set; }

    public PYXTimeCost EndTimeCost { get; set; } = new();

    /// <summary>In seconds from now on; setting it starts the countdown anew.</summary>
    public int EndTime
    {
        get => _endTime;
        set
        {
            _endTime = value;
            EndTimeCost = new PYXTimeCost();
            EndTimeCost.Start(value);
        }
    }

    public bool isHideProgress() => (ShowFlag & ActivityGameData.SHOW_FLAG_HIDE_PROGRESS) != 0;

    public bool isTop() => (ShowFlag & ActivityGameData.SHOW_FLAG_TOP) != 0;

    public void Reload()
    {
        if (GameData.Instance.GetActivityData(ID) is not { } row)
            return;
        Title = row.name;
        Comment = row.comment;
        GoPanel = row.gopanel;
        GoHero = row.gohero;
        IfIcon = row.ificon;
        ShowFlag = row.showflag;
    }
}
