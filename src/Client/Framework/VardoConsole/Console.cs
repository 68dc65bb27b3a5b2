/*
 * Runs typed lines as named commands and sends their output, together with engine log lines, to
 * whoever listens. Eval finds a command by the first word of the line and runs it, HandleEngineLog
 * tags log lines by their type, and both end in Print. Commands, listeners and the instance share
 * one Tables object, so commands can be added before OnCreated stores the instance, but running
 * one needs the settings on it.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Framework.VardoConsole;

public delegate void ConsoleListener(string line);

/// <param name="method">Gets the whole line, and gives what is printed.</param>
public sealed record ConsoleCommand(string description, Func<string, string> method, string helpText);

/// <summary>The developers' console without its face: named commands, and the log. Commands can be added before it exists.</summary>
public sealed partial class Console : Component
{
    private const string NoteColor = "58ACFA";
    private const string EchoColor = "AADDFF";

    public static readonly string INVALID_COMMAND_STRING = Color("Invalid command", NoteColor);
    public static readonly string COMMAND_NOT_FOUND_STRING = Color("Command not found", NoteColor);

    private static readonly WorldValue<Tables> tables = new(static () => new Tables());

    public bool defaultHide = true;
    public bool includeThreadedLogs;
    public Color logDebugColor = Engine.Color.FromBytes(41, 255, 87);
    public Color logWarningColor = Engine.Color.FromBytes(255, 222, 36);
    public Color logErrorColor = Engine.Color.FromBytes(248, 15, 251);
    public Color logAssertColor = Engine.Color.FromBytes(255, 0, 0);
    public Color logExceptionColor = Engine.Color.FromBytes(255, 77, 24);

    /// <summary>In spite of its name: with it, empty texts are dropped.</summary>
    public bool allowEmptyOutput;
    public bool newlineAfterCommandOutput;

    public static event ConsoleListener OnOutput
    {
        add => Kept.Listeners += value;
        remove => Kept.Listeners -= value;
    }

    /// <summary>
    /// Null until OnCreated has run. Printing text that is not empty works without it, but empty
    /// text and a found command read its settings.
    /// </summary>
    public static Console? instance => Kept.Instance;

    private static Tables Kept => tables.Value;

    public static bool AddCommand(string? command, string description, Func<string, string> method, string helpText)
    {
        if (string.IsNullOrEmpty(command))
        {
            Log.Warn("command is empty, ignored");
            return false;
        }
        // Adding a name again replaces the command and keeps its place in the order. Eval looks up
        // only what stands before the first space, so a name with a space in it is not found.
        Kept.Commands[command] = new ConsoleCommand(description, method, helpText);
        return true;
    }

    public static bool RemoveCommand(string command) => Kept.Commands.Remove(command);

    /// <summary>Runs a typed line, and gives what that printed.</summary>
    public static string Eval(string? command)
    {
        Print("> " + Color(Label.Literally(command ?? ""), EchoColor));
        if (string.IsNullOrEmpty(command))
            return Print(INVALID_COMMAND_STRING);
        // For "give sword 2" the key is "give", matched by case, and the method still gets the
        // whole line. A leading space makes the key empty, which AddCommand doesn't let in.
        if (!Kept.Commands.TryGetValue(command.Split(' ')[0], out var known))
            return Print(COMMAND_NOT_FOUND_STRING);
        // The joining turns a null from the command into empty text. With the newline switched on,
        // even empty output becomes "\n" and so passes the check for empty text in Print.
        return Print(Run(known, command) + (instance!.newlineAfterCommandOutput ? "\n" : ""));
    }

    public static string Print(string? text) => text is null || (text.Length == 0 && instance!.allowEmptyOutput) ? "" : SendOutputToListeners(text);

    public static string print(string? text) => Print(text);

    public static string SendOutputToListeners(string output)
    {
        Kept.Listeners?.Invoke(output);
        return output;
    }

    public static string Color(string text, string colorCode) => $"[{colorCode}]{text}[-]";

    /// <summary>
    /// The lowest byte of Bits comes first and the highest is dropped: 0x00FF8040 gives "4080FF".
    /// </summary>
    public static string Color2Hex(Color color) => $"{(byte)color.Bits:X2}{(byte)(color.Bits >> 8):X2}{(byte)(color.Bits >> 16):X2}";

    /// <summary>
    /// Skips the root and one separator by length alone, without comparing them: "give sword 2"
    /// with root "give" leaves "sword 2".
    /// </summary>
    public static string ExtractParameters(string command, string root) => root.Length >= command.Length ? "" : command[(root.Length + 1)..].Trim();

    /// <summary>It listens from now on, but sleeps until somebody may use it.</summary>
    protected override void OnCreated()
    {
        Kept.Instance = this;
        Object.Survives = true;
        Log.Written += HandleEngineLog;
        Object.Active = false;
    }

    private static string Run(ConsoleCommand command, string line)
    {
        try
        {
            return command.method(line);
        }
        catch (Exception exception)
        {
            // A command that throws does not break Eval: the message becomes its output, with the
            // exception tag in front.
            return instance!.TagOf(LogType.Exception) + Label.Literally(exception.Message);
        }
    }

    private string? TagOf(LogType type) => type switch
    {
        LogType.Error => Color("ERROR ", Color2Hex(logErrorColor)),
        LogType.Assert => Color("ASSERT ", Color2Hex(logAssertColor)),
        LogType.Warning => Color("WARN  ", Color2Hex(logWarningColor)),
        LogType.Log => Color("DEBUG ", Color2Hex(logDebugColor)),
        LogType.Exception => Color("EXCEPTION ", Color2Hex(logExceptionColor)),
        _ => null,
    };

    private void HandleEngineLog(LogLine line)
    {
        // A type without a tag is dropped, and so are lines from other threads unless
        // includeThreadedLogs is set.
        if ((includeThreadedLogs || !line.IsFromOtherThread) && TagOf(line.Type) is { } tag)
            Print(tag + Label.Literally(line.Text));
    }

    private sealed class Tables
    {
        public readonly OrderedDictionary<string, ConsoleCommand> Commands = [];
        public readonly List<string> History = [];

        public Console? Instance;
        public ConsoleListener? Listeners;

        /// <summary>From 1; none while nobody browses.</summary>
        public int? HistoryPosition;
        public KeyValuePair<string, ConsoleCommand>[] Matched = [];
        public int MatchedLength;
    }
}
