using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>The texts of the screens, by the number of their group. The design data fills this in when it is loaded.</summary>
public static class UiStringSource
{
    private const int CommonGroup = 0;

    private static readonly WorldValue<Func<int, string?[]?>?> getStrings = new();

    /// <summary>All texts of a group, the first one at 0, or null when there is no such group.</summary>
    public static Func<int, string?[]?>? GetStrings
    {
        get => getStrings.Value;
        set => getStrings.Value = value;
    }

    /// <summary>A text that many screens share, counted from 1; empty when it is missing.</summary>
    public static string GetCommonString(int number) => At(GetStrings?.Invoke(CommonGroup), number);

    internal static string At(string?[]? texts, int number) =>
        texts is not null && number >= 1 && number <= texts.Length ? texts[number - 1] ?? "" : "";
}
