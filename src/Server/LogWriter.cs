using System.Globalization;
using System.Threading.Channels;

namespace Runemarch.Server;

/// <summary>
/// Writes what a program says, on a thread of its own. A terminal that takes nothing, a full disk or a reader who has gone
/// costs lines; it never stops the game.
/// </summary>
public sealed class LogWriter : IDisposable
{
    private const int MostWaiting = 1000;

    /// <summary>Letters. A fault that comes back every moment fills no disk.</summary>
    private const int MostInMinute = 64 << 10;

    private static readonly TimeSpan lastWords = TimeSpan.FromSeconds(5);

    private readonly TextWriter _to;
    private readonly TimeProvider _time;
    private readonly Channel<(int Missing, string Text)> _lines = Channel.CreateBounded<(int, string)>(MostWaiting);
    private readonly Thread _thread;
    private readonly Lock _lock = new();
    private long _minute;
    private int _roomInMinute = MostInMinute;
    private int _missing;

    public LogWriter(TextWriter to, TimeProvider? time = null)
    {
        (_to, _time) = (to, time ?? TimeProvider.System);
        _minute = _time.GetTimestamp();
        _thread = new Thread(Run) { Name = "Log", IsBackground = true };
        _thread.Start();
    }

    /// <summary>Any thread; returns at once.</summary>
    public void Write(string text)
    {
        lock (_lock)
            _missing = HasRoomFor(text) && _lines.Writer.TryWrite((_missing, text)) ? 0 : _missing + 1;
    }

    /// <summary>Waits for what is still to be written, unless nobody takes it.</summary>
    public void Dispose()
    {
        _lines.Writer.TryComplete();
        _thread.Join(lastWords);
    }

    private bool HasRoomFor(string text)
    {
        if (_time.GetElapsedTime(_minute) >= TimeSpan.FromMinutes(1))
            (_minute, _roomInMinute) = (_time.GetTimestamp(), MostInMinute);
        _roomInMinute = Math.Max(-1, _roomInMinute - text.Length);
        return _roomInMinute >= 0;
    }

    private void Run()
    {
        var refused = 0;
        while (_lines.Reader.WaitToReadAsync().AsTask().GetAwaiter().GetResult())
        {
            while (_lines.Reader.TryRead(out var line))
                refused = TryPut(refused + line.Missing, line.Text) ? 0 : refused + line.Missing + 1;
        }
    }

    private bool TryPut(int missing, string text)
    {
        try
        {
            if (missing > 0)
                _to.WriteLine(string.Create(CultureInfo.InvariantCulture, $"({missing} lines are missing here)"));
            _to.WriteLine(text);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }
}
