using System.Reflection;
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

/// <summary>A row, where it stands, and its texts by field and language.</summary>
public sealed class DesignRow(DesignDataItem data, string file, int line)
{
    public DesignDataItem Data { get; } = data;
    public string File { get; } = file;
    public int Line { get; } = line;

    /// <summary>One text a field; several for a list of texts.</summary>
    public Dictionary<FieldInfo, List<LocalText>> Texts { get; } = [];

    public void Speak(string language)
    {
        foreach (var (field, texts) in Texts)
            field.SetValue(Data, field.FieldType.IsArray
                ? Padded([.. texts.Select(text => text.In(language))], ((string[])field.GetValue(Data)!).Length)
                : texts[0].In(language));
    }

    private static string[] Padded(string[] texts, int length)
    {
        var from = texts.Length;
        if (length > from)
            Array.Resize(ref texts, length);
        Array.Fill(texts, "", from, texts.Length - from);
        return texts;
    }
}

/// <summary>A text in every language that its source gives, by language code.</summary>
public sealed class LocalText(Dictionary<string, string> byLanguage, int line)
{
    public int Line { get; } = line;

    public IReadOnlyDictionary<string, string> ByLanguage => byLanguage;

    public string In(string language) => byLanguage.GetValueOrDefault(language) ?? byLanguage.GetValueOrDefault("en") ?? "";
}
