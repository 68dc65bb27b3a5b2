namespace Runemarch.Client.Data;

/// <summary>
/// People whom the computer plays, and their guilds, say so behind their names. The server has one mark for it, and each player reads
/// that in the own language.
/// </summary>
public static class MadeUpNames
{
    private const string Mark = " (NPC)";
    private const int ComputerText = 90;

    /// <summary>As the server knows it. No player's name can hold a blank.</summary>
    public static string Sign(string name) => name + Mark;

    public static string Read(string name) =>
        name.EndsWith(Mark, StringComparison.Ordinal) ? GameData.GetCommonString(ComputerText, name[..^Mark.Length]) : name;

    /// <summary>The name in front of a mark of any language: players write what they have read.</summary>
    public static string WithoutMark(string typed) => typed[..(typed.IndexOfAny(['(', '\uFF08']) is >= 0 and var at ? at : typed.Length)].Trim();
}
