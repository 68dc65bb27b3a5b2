/*
 * Keeps the entered lines for browsing and finds the commands that fit a typed beginning. All
 * state is in Kept. The history position counts from 1 and is null while nobody browses;
 * AddHistory resets it, and the two history getters move it through Browse. The match members
 * answer for the latest CollectMatchCommand, until ResetMatchedCommands empties them.
 */
namespace Runemarch.Client.Framework.VardoConsole;

// What saves typing: the lines that were entered, and the commands that begin alike.
public sealed partial class Console
{
    public static IEnumerable<string> CommandNames => Kept.Commands.Keys;

    public static int commandHistoryCount => Kept.History.Count;

    public static bool isCommandHistoryEmpty => commandHistoryCount == 0;

    /// <summary>How much of the line matched; 0 when nothing did.</summary>
    public static int maxMatchedCommandLength => Kept.MatchedLength;

    public static string firstMatchedCommand => Kept.Matched is [var first, ..] ? first.Key : "";

    public static void AddHistory(string? cmd)
    {
        if (string.IsNullOrEmpty(cmd))
            return;
        // Only a direct repetition is dropped; the same line may stand in the history again
        // further back.
        if (Kept.History.LastOrDefault() != cmd)
            Kept.History.Add(cmd);
        resetHistoryPosition();
    }

    /// <summary>
    /// A comparison with null is false, so browsing starts at the newest line; from the oldest it
    /// wraps there too. Three lines give 3, 2, 1, 3.
    /// </summary>
    public static string GetPreviousHistory() => Browse(Kept.HistoryPosition > 1 ? Kept.HistoryPosition.Value - 1 : commandHistoryCount);

    /// <summary>
    /// Without a position, or at the newest line, it goes to the oldest: 1, 2, 3, 1.
    /// </summary>
    public static string GetNextHistory() => Browse(Kept.HistoryPosition < commandHistoryCount ? Kept.HistoryPosition.Value + 1 : 1);

    public static void resetHistoryPosition() => Kept.HistoryPosition = null;

    /// <summary>The longest beginning of the line with which any command begins decides.</summary>
    public static void CollectMatchCommand(string cmd)
    {
        ResetMatchedCommands();
        // With the commands "help" and "heal", the line "hex" shares two characters with both, so
        // both match with length 2. DefaultIfEmpty gives Max a 0 when there are no commands.
        var length = Kept.Commands.Keys.Select(name => name.AsSpan().CommonPrefixLength(cmd)).DefaultIfEmpty().Max();
        if (length > 0)
            (Kept.Matched, Kept.MatchedLength) = ([.. Kept.Commands.Where(command => command.Key.StartsWith(cmd[..length], StringComparison.Ordinal))], length);
    }

    public static string GetMatchedCommandsAsText() => string.Concat(Kept.Matched.Select(static command => $"{command.Key} {command.Value.description}\n"));

    public static void ResetMatchedCommands() => (Kept.Matched, Kept.MatchedLength) = ([], 0);

    private static string Browse(int position)
    {
        // Must come before the indexing, as the getters pass a position even when there are no
        // lines.
        if (isCommandHistoryEmpty)
            return "";
        Kept.HistoryPosition = position;
        return Kept.History[position - 1];
    }
}
