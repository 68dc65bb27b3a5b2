/*
 * Tests whether a text holds every given word, by case-sensitive ordinal comparison; no words at
 * all count as a match.
 */
namespace Runemarch.Client.Data;

internal static class SearchWords
{
    public static bool AllIn(string text, IEnumerable<string> words) =>
        words.All(word => text.Contains(word, StringComparison.Ordinal));
}
