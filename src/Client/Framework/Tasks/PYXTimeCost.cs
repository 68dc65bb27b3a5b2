using System.Globalization;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A countdown on the real clock: it runs on while the game's clock stands.</summary>
public sealed class PYXTimeCost
{
    private const int DayWord = 9;

    private bool _isEnd = true;
    private double _endTime;

    /// <summary>The time as a text, in one of the six forms that the screens show.</summary>
    public static string GetTimeString(int Seconds, uint nType)
    {
        var span = TimeSpan.FromSeconds(Seconds);
        return nType switch
        {
            1 when span.Days >= 1 => Text($"{span.Days}") + UiStringSource.GetCommonString(DayWord),
            1 => Text($"{(int)span.TotalHours:00}:{span.Minutes:00}:{span.Seconds:00}"),
            2 => Text($"{(int)span.TotalHours:00}:{span.Minutes:00}"),
            3 => Text($"{Seconds}"),
            4 => Text($"{(int)span.TotalMinutes:00}:{span.Seconds:00}"),
            5 => Text($"{span.Days + 1}"),
            _ => Text($"{span.Hours:00}:{span.Minutes:00}:{span.Seconds:00}"),
        };
    }

    public void Start(float sec)
    {
        _isEnd = false;
        _endTime = Time.RealNow + sec;
    }

    /// <summary>Ends the countdown and returns the seconds that were left.</summary>
    public float End()
    {
        var left = GetLifeSeconds();
        _isEnd = true;
        return left;
    }

    /// <summary>The countdown was ended. Doesn't look at the clock.</summary>
    public bool IsEnd() => _isEnd;

    public bool IsTimeUp()
    {
        GetLifeSeconds();
        return _isEnd;
    }

    /// <summary>The seconds left. The countdown ends when there are none.</summary>
    public float GetLifeSeconds()
    {
        if (_isEnd)
            return 0;
        var left = (float)(_endTime - Time.RealNow);
        if (left > 0)
            return left;
        _isEnd = true;
        return 0;
    }

    public string GetTimeString(uint nType) => GetTimeString((int)GetLifeSeconds(), nType);

    private static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
