using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The line of news: what the server has to say first, and in quiet times the game's own notices, each at its pace.</summary>
public sealed class ManagerNotice
{
    public const float FREQ_NOTICE_COUNT_DOWN_TIME = 60;

    private static readonly WorldValue<ManagerNotice?> _instance = new();

    private readonly Queue<string> ServerNoticeQueue = new();
    private readonly Queue<FreqNotice> FreqNoticeQueue = new();
    private readonly PYXTimeCost _countDownTime = new();
    private double StartTime;

    private ManagerNotice() => Init();

    public static ManagerNotice Instance => _instance.Value ??= new ManagerNotice();

    /// <summary>The tables have been read anew; what the server said still waits to be shown.</summary>
    public void Reload() => Init();

    public void AddServerNotice(string str) => ServerNoticeQueue.Enqueue(str);

    /// <summary>The next text to scroll by; null when there is none now.</summary>
    public string? GetNextNotice()
    {
        if (ServerNoticeQueue.TryDequeue(out var text))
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
            FreqNoticeQueue.Enqueue(notice with { LastTime = Time.RealNow });
        return notice.Text;
    }

    private void Init()
    {
        StartTime = Time.RealNow;
        _countDownTime.End();
        FreqNoticeQueue.Clear();
        foreach (var row in NoticeDataPacket.Instance.DataList)
        {
            if (row.id > 0 && row.text.Length > 0)
                FreqNoticeQueue.Enqueue(new FreqNotice(row.text, row.StartTime, row.Frequency, double.NegativeInfinity));
        }
    }

    /// <summary>Times in seconds. A notice without a pace is shown once.</summary>
    private sealed record FreqNotice(string Text, int Start, int Freq, double LastTime);
}
