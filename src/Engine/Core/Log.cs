using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Runemarch.Engine;

public enum LogType
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}

public readonly record struct LogLine(LogType Type, string Text, string Trace, bool IsFromOtherThread = false)
{
    private string Level => Type switch
    {
        LogType.Log => "info ",
        LogType.Warning => "warn ",
        _ => "ERROR",
    };

    /// <summary>As it stands in a log.</summary>
    public override string ToString() => $"{Level} {Text}{(Trace.Length > 0 ? "\n" + Trace : "")}";
}

/// <summary>
/// The log: three levels, numbered placeholders, in development builds the name of the method that logged.
/// Text from outside is always a value, never the format. Secrets never come here.
/// </summary>
public static partial class Log
{
    private static readonly WorldValue<Feed> feed = new(() => new Feed());

    /// <summary>Where lines go besides the feed. The standard error stream unless a program sets its own.</summary>
    public static Action<LogLine> Output { get; set; } = static line => Console.Error.WriteLine(line);

#if DEBUG
    public static bool debug { get; set; } = true;
#else
    public static bool debug { get; set; }
#endif

    /// <summary>Every line of this world, on its main thread; lines of other threads arrive with the next frame.</summary>
    public static event Action<LogLine> Written
    {
        add => feed.Value.Written += value;
        remove => feed.Value.Written -= value;
    }

    public static void Info(string fmt, params object?[] args) => Write(LogType.Log, Compose(fmt, args));

    public static void Warn(string fmt, params object?[] args) => Write(LogType.Warning, Compose(fmt, args));

    public static void Error(string fmt, params object?[] args) => Write(LogType.Error, Compose(fmt, args));

    public static void Exception(Exception exception) =>
        Write(new LogLine(LogType.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.StackTrace ?? ""));

    /// <summary>Fills {0}, {1} …; a placeholder without a value stays as text.</summary>
    public static string Format(string fmt, params object?[] args)
    {
        if (args.Length == 0)
            return fmt;
        try
        {
            return string.Format(CultureInfo.InvariantCulture, fmt, args);
        }
        catch (FormatException)
        {
            return FormatWhatFits(fmt, args);
        }
    }

    internal static void DeliverFromOtherThreads() => feed.Value.Deliver();

    private static string Compose(string fmt, object?[] args)
    {
        var message = Format(fmt, args);
        if (!debug)
            return message;
        var method = new StackFrame(2, false).GetMethod();
        return method is null ? message : $"[{method.DeclaringType?.Name}] {method.Name}: {message}";
    }

    private static void Write(LogType type, string text) => Write(new LogLine(type, text, ""));

    private static void Write(LogLine line)
    {
        Output(line);
        if (World.CurrentOrNull is not null)
            feed.Value.Raise(line);
        else
            Feed.Elsewhere.Enqueue(line with { IsFromOtherThread = true });
    }

    private static string FormatWhatFits(string fmt, object?[] args) => FormatPiece().Replace(fmt, piece =>
    {
        var index = piece.Groups["index"];
        var fits = !index.Success || int.Parse(index.ValueSpan, CultureInfo.InvariantCulture) < args.Length;
        try
        {
            return fits ? string.Format(CultureInfo.InvariantCulture, piece.Value, args) : piece.Value;
        }
        catch (FormatException)
        {
            return piece.Value;
        }
    });

    /// <summary>A doubled brace, or a placeholder with its alignment and format.</summary>
    [GeneratedRegex(@"\{\{|\}\}|\{(?<index>[0-9]{1,6})[^{}]*\}")]
    private static partial Regex FormatPiece();

    private sealed class Feed
    {
        public static readonly ConcurrentQueue<LogLine> Elsewhere = new();

        private bool raising;

        public event Action<LogLine>? Written;

        public void Raise(LogLine line)
        {
            // A listener that logs must not hear itself for ever.
            if (raising)
                return;
            raising = true;
            try
            {
                Written?.Invoke(line);
            }
            finally
            {
                raising = false;
            }
        }

        public void Deliver()
        {
            if (Elsewhere.IsEmpty)
                return;
            while (Elsewhere.TryDequeue(out var line))
                Raise(line);
        }
    }
}
