using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The line of news: what the server has to say first, then what friends have found, and in quiet times the game's own notices, each at its pace.</summary>
public sealed class ManagerNotice
{
    public const float FREQ_NOTICE_COUNT_DOWN_TIME = 60;
    public const int NOTICE_TYPE_PLAYER = 1;
    public const int NOTICE_TYPE_SERVER = 2;

    private static readonly WorldValue<ManagerNotice?> _instance = new();

    private readonly Queue<string> ServerNoticeQueue = new();
    private readonly Queue<string> PlayerNoticeQueue = new();
    private readonly Queue<FreqNotice> FreqNoticeQueue = new();
    private readonly PYXTimeCost _countDownTime = new();
    private List<FreqNotice> _itemList = [];
    private double StartTime;

    private ManagerNotice() => Init();

    public static ManagerNotice Instance => _instance.Value ??= new ManagerNotice();

    /// <summary>The next player has other friends, and hears of other features.</summary>
    public static void OnPlayerLogout()
    {
        _instance.Value?.ServerNoticeQueue.Clear();
        _instance.Value?.PlayerNoticeQueue.Clear();
    }

    /// <summary>The tables have been read anew; what the server said still waits to be shown.</summary>
    public void Reload() => Init();

    /// <summary>Each of the game's own notices lines up once more. It keeps its pace.</summary>
    public void ReloadFreqNotice() => _itemList.ForEach(FreqNoticeQueue.Enqueue);

    public void AddServerNotice(string str) => ServerNoticeQueue.Enqueue(str);

    /// <summary>A friend has found something rare. Strangers and unknown things are passed over.</summary>
    /// <param name="kind">One of <see cref="PlayerNotice"/>, which is also the number of its text.</param>
    public void AddPlayerNotice(int kind, uint sender, int item)
    {
        var found = kind switch
        {
            PlayerNotice.NOTICE_TYPE_UNIQUE_RUNE => ManagerRune.Instance.GetItem(item)?.Name,
            PlayerNotice.NOTICE_TYPE_HERO_UNIQUE_WEAPON or PlayerNotice.NOTICE_TYPE_UNIQUE_WEAPON => ManagerWeapon.Instance.GetItem(item)?.Name,
            _ => null,
        };
        if (found is not null && ManagerFriend.Instance.GetMyFriendData(sender) is { } friend)
            PlayerNoticeQueue.Enqueue(GameData.GetUIString(PanelUiDefine.NOTICE_TYPE_PLAYER, kind, friend.szName, found));
    }

    /// <summary>The next text to scroll by; null when there is none now.</summary>
    public string? GetNextNotice()
    {
        if (ServerNoticeQueue.TryDequeue(out var text) || PlayerNoticeQueue.TryDequeue(out text))
            return text;
        if (!_countDownTime.IsTimeUp() || !FreqNoticeQueue.TryDequeue(out var notice))
            return null;
        if (Time.RealNow < Math.Max(StartTime + notice.Start, notice.LastTime + notice.Freq))
        {
            FreqNoticeQueue.Enqueue(notice);
            return null;
        }
        _countDownTime.Start(FREQ_NOTICE_COUNT_DOWN_TIME);
        if (notice.Freq != 0)
        {
            notice.LastTime = Time.RealNow;
            FreqNoticeQueue.Enqueue(notice);
        }
        return notice.Text;
    }

    private void Init()
    {
        StartTime = Time.RealNow;
        _countDownTime.End();
        FreqNoticeQueue.Clear();
        _itemList = [.. NoticeDataPacket.Instance.DataList
            .Where(static row => row.id > 0 && row.text.Length > 0)
            .Select(static row => new FreqNotice(row.text, row.StartTime, row.Frequency))];
        ReloadFreqNotice();
    }

    /// <summary>Times in seconds. A notice without a pace is shown once.</summary>
    private sealed record FreqNotice(string Text, int Start, int Freq)
    {
        public double LastTime { get; set; } = double.NegativeInfinity;
    }
}
