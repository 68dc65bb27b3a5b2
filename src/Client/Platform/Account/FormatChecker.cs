/*
 * Tests by pattern alone whether an address, a password or a player id has the right form; each
 * test turns null away before its pattern runs, and a true result lets the compiler treat the
 * argument as not null.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text.RegularExpressions;

namespace Runemarch.Client.Platform;

/// <summary>The forms that the account service accepts.</summary>
public static partial class FormatChecker
{
    public const string MatchEmailPattern =
        @"^(([\w-]+\.)+[\w-]+|([a-zA-Z]{1}|[\w-]{2,}))@((([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])\.([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])\."
        + @"([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])\.([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])){1}|([a-zA-Z]+[\w-]+\.)+[a-zA-Z]{2,4})$";

    public const string MatchPasswordPattern = "^[a-zA-Z0-9]{6,16}$";
    public const string MatchPlayerIdPattern = "^[0-9]{9,16}$";

    // With backtracking, a long address that is nearly right would take for ever.
    private static readonly Lazy<Regex> email = new(static () => new Regex(MatchEmailPattern, RegexOptions.NonBacktracking));

    [GeneratedRegex(MatchPasswordPattern)]
    private static partial Regex Password { get; }

    [GeneratedRegex(MatchPlayerIdPattern)]
    private static partial Regex PlayerId { get; }

    public static bool IsEmail([NotNullWhen(true)] string? address) => address is not null && email.Value.IsMatch(address);

    public static bool IsPassword([NotNullWhen(true)] string? pwd) => pwd is not null && Password.IsMatch(pwd);

    public static bool IsPlayerId([NotNullWhen(true)] string? pid) => pid is not null && PlayerId.IsMatch(pid);
}
