using System.Globalization;
using System.Reflection;
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

/// <summary>
/// Reads numbers as designers write them: plain, or as names joined by "|". A name is a constant of the row's class
/// (with or without "FLAG_"), one of the game's constants or text groups, or a word of the words file.
/// </summary>
public sealed class DesignNumbers
{
    private readonly Dictionary<string, int> words = new(ConstantsOf(typeof(GameDef)).Concat(ConstantsOf(typeof(IconDefineGameData))));

    public DesignNumbers()
    {
        foreach (var group in Enum.GetValues<PanelUiDefine>())
            words[group.ToString()] = (int)group;
    }

    public void AddWord(string name, int value) => words[name] = value;

    public bool TryRead(Type rowType, string text, out int value)
    {
        value = 0;
        foreach (var term in text.Split('|', StringSplitOptions.TrimEntries))
        {
            if (!TryReadTerm(rowType, term, out var number))
                return false;
            value |= number;
        }
        return true;
    }

    private bool TryReadTerm(Type rowType, string term, out int value) =>
        int.TryParse(term, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value)
        || TryReadConstant(rowType, term, out value)
        || TryReadConstant(rowType, "FLAG_" + term, out value)
        || words.TryGetValue(term, out value);

    private static bool TryReadConstant(Type type, string name, out int value)
    {
        var constant = type.GetField(name, BindingFlags.Public | BindingFlags.Static) is { IsLiteral: true } field
            ? field.GetRawConstantValue()
            : null;
        value = constant is int number ? number : 0;
        return constant is int;
    }

    private static Dictionary<string, int> ConstantsOf(Type type) => type
        .GetFields(BindingFlags.Public | BindingFlags.Static)
        .Where(static field => field.IsLiteral && field.FieldType == typeof(int))
        .ToDictionary(static field => field.Name, static field => (int)field.GetRawConstantValue()!);
}
