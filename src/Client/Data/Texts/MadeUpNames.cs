namespace Runemarch.Client.Data;

/// <summary>
/// People whom the computer plays, and their guilds, say so behind their names. The server has one name and one mark for each, and
/// players read both in their own language.
/// </summary>
public static class MadeUpNames
{
    private const string Mark = " (NPC)";
    private const int ComputerText = 90;
    private const int FirstPersonText = 101;
    private const int FirstGuildText = 151;

    public static readonly string[] People =
    [
        "Aldith", "Brannock", "Cressida", "Dunstan", "Elspeth", "Fennick", "Gudrun", "Hamish", "Isolde", "Jory",
        "Kestrel", "Lorcan", "Maud", "Nolly", "Osric", "Perrin", "Quill", "Rowena", "Sedge", "Tansy",
        "Ulric", "Verity", "Wystan", "Yarrow", "Zinnia", "Bracken", "Clover", "Dobbin", "Ebba", "Fitch",
        "Gorse", "Hazel", "Inga", "Juniper", "Kit", "Linnet", "Mungo", "Nettle", "Orla", "Puddock",
    ];

    public static readonly string[] Guilds = ["Greybeards", "Lanterns", "Millwheel", "Reedcutters", "Wildgeese"];

    /// <summary>As the server knows it. No player's name can hold a blank.</summary>
    public static string Sign(string name) => name + Mark;

    public static string Read(string name) =>
        name.EndsWith(Mark, StringComparison.Ordinal) ? GameData.GetCommonString(ComputerText, InOwnLanguage(name[..^Mark.Length])) : name;

    /// <summary>The name in front of a mark of any language: players write what they have read.</summary>
    public static string WithoutMark(string typed) => typed[..(typed.IndexOfAny(['(', '\uFF08']) is >= 0 and var at ? at : typed.Length)].Trim();

    /// <summary>What a player has typed, in the server's words. Without a mark it may be a player's name, and stays.</summary>
    public static string Write(string typed) =>
        WithoutMark(typed) is { Length: > 0 } name && name != typed.Trim() && Array.Find([.. People, .. Guilds], one => InOwnLanguage(one) == name) is { } found
            ? Sign(found)
            : typed;

    /// <summary>What a player looks for among the guilds, with the server's word for a made-up one.</summary>
    public static string WriteGuild(string typed) =>
        WithoutMark(typed) is var name && Array.Find(Guilds, one => InOwnLanguage(one) == name) is { } found ? found : typed;

    private static string InOwnLanguage(string name)
    {
        var text = Array.IndexOf(People, name) is >= 0 and var person ? FirstPersonText + person
            : Array.IndexOf(Guilds, name) is >= 0 and var guild ? FirstGuildText + guild
            : 0;
        return text != 0 && GameData.GetCommonString(text) is { Length: > 0 } own ? own : name;
    }
}
