using System.Globalization;
using System.Text;
using Runemarch.Client.Net;

namespace Runemarch.Server.Messages;

/// <summary>Texts that players type, before others get to see them.</summary>
public static class Typed
{
    /// <summary>Thai and Vietnamese need that many on one letter; more only smear the lines around.</summary>
    private const int MostMarks = 2;

    /// <summary>No key is longer; one letter can become eighteen.</summary>
    private const int MostKeyBytes = 1024;

    /// <summary>Count as letters or marks, but show nothing.</summary>
    private static readonly (int From, int To)[] blanks =
    [
        (0x034F, 0x034F), (0x115F, 0x1160), (0x17B4, 0x17B5), (0x180B, 0x180F), (0x2800, 0x2800), (0x3164, 0x3164),
        (0xFE00, 0xFE0F), (0xFFA0, 0xFFA0), (0xFFFC, 0xFFFD), (0x1D159, 0x1D159), (0xE0000, 0xE0FFF),
    ];

    /// <summary>One to that many letters, each plain to see, no space, and no bracket that could begin a mark in a text.</summary>
    public static bool IsName(string text, int mostLetters) =>
        text.Length <= mostLetters * 2 * (1 + MostMarks)
        && text.EnumerateRunes().Count(static letter => !IsMark(letter)) is var letters and > 0 && letters <= mostLetters
        && !text.Any(static letter => char.IsWhiteSpace(letter) || letter is '[' or ']' or '<' or '>' or '{' or '}')
        && Clean(text, ushort.MaxValue) == text;

    /// <summary>A line of chat or a motto without control letters, unseen ones and piles of marks, cut between two letters.</summary>
    public static string Clean(string text, int mostBytes)
    {
        var clean = new StringBuilder();
        var marks = MostMarks;
        foreach (var letter in WireText.Fit(text, mostBytes).ToString().EnumerateRunes())
        {
            if (IsUnseen(letter))
                continue;
            marks = IsMark(letter) ? marks + 1 : 0;
            if (marks <= MostMarks)
                clean.Append(letter.ToString());
        }
        return clean.ToString();
    }

    /// <summary>The same for names that differ only in case, width or the way their accents are written.</summary>
    public static string KeyOf(string name) => Clean(name, MostKeyBytes).Normalize(NormalizationForm.FormKC).ToUpperInvariant();

    private static bool IsMark(Rune letter) => Rune.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;

    private static bool IsUnseen(Rune letter) =>
        Rune.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator
            or UnicodeCategory.ParagraphSeparator or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned
        || Array.Exists(blanks, range => letter.Value >= range.From && letter.Value <= range.To);
}
