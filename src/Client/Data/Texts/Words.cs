/*
 * Holds two tables: halves of names, from which a random name is put together, and banned words,
 * against which a text is checked. OnInit sorts the name rows by language mode, and GetRandomName
 * needs that index to find the half that goes behind. The filter goes through its rows in table
 * order and answers with the first that matches, so the order of rows decides which kind is
 * reported.
 */
using Runemarch.Client.Framework;

namespace Runemarch.Client.Data;

/// <summary>Half of a name that the game can propose.</summary>
public class RandomNameGameData : DesignDataItem
{
    public const int FRONT = 0;
    public const int BEHIND = 1;

    /// <summary>The language mode that the part belongs to.</summary>
    [DesignDataMapping(isRequired: true), DesignLanguage] public int group;
    public int type;
    public string name = "";

    /// <summary>
    /// A row with an empty name counts as neither half.
    /// </summary>
    public bool IsPart(int kind) => type == kind && name.Length > 0;
}

public sealed class RandomNameDataPacket : DesignDataTable<RandomNameDataPacket, RandomNameGameData>
{
    /// <summary>
    /// Lets the front half come from any language; the behind half then follows the language of
    /// that front.
    /// </summary>
    public const int ANY_GROUP = -1;

    private readonly Dictionary<int, List<RandomNameGameData>> _RandomNameList = [];

    public override void OnInit()
    {
        _RandomNameList.Clear();
        // Removed from DataList itself and not just left out of the index, because a draw with
        // ANY_GROUP reads DataList directly.
        DataList.RemoveAll(row => !GameLanguages.CanUse(row.group));
        foreach (var row in DataList)
        {
            if (!_RandomNameList.TryGetValue(row.group, out var parts))
                _RandomNameList[row.group] = parts = [];
            parts.Add(row);
        }
        MaxDataId = -1;
    }

    /// <summary>Positions are drawn, not rows: every list holds its front parts before its behind parts.</summary>
    public string GetRandomName(int seed, int group)
    {
        var random = new PyxRandom(seed);
        var name = "";
        if (group == ANY_GROUP)
        {
            var fronts = CountParts(DataList, RandomNameGameData.FRONT);
            if (fronts == 0)
                return name;
            // The number of fronts serves as the range of positions, which works only while the
            // fronts stand first in the list.
            var front = DataList[random.Next(fronts)];
            name = front.name;
            // From here on the draw stays in one language, so the two halves match.
            group = front.group;
        }
        else if (_RandomNameList.TryGetValue(group, out var own) && CountParts(own, RandomNameGameData.FRONT) is > 0 and var fronts)
        {
            name = own[random.Next(fronts)].name;
        }

        // A group without rows gives an empty name.
        if (!_RandomNameList.TryGetValue(group, out var parts))
            return name;
        var frontNum = CountParts(parts, RandomNameGameData.FRONT);
        var behindNum = CountParts(parts, RandomNameGameData.BEHIND);
        // Behind parts start where the fronts end: with 3 fronts and 2 behinds the draw is between
        // positions 3 and 4. Without any, the front alone is the name.
        return behindNum > 0 ? name + parts[random.Next(frontNum, frontNum + behindNum)].name : name;
    }

    private static int CountParts(List<RandomNameGameData> rows, int kind)
    {
        var count = 0;
        foreach (var row in rows)
        {
            if (row.IsPart(kind))
                count++;
        }
        return count;
    }
}

/// <summary>A word that names and chat may not hold.</summary>
public class StrFilterGameData : DesignDataItem
{
    public const int FILTER_TYPE_PUNCTUATION = 1;
    public const int FILTER_TYPE_SYMBOL = 2;
    public const int FILTER_TYPE_INDECENT = 3;
    public const int FILTER_FLAG_COMPLETE = 1;

    public string text = "";
    public int type;
    public int flag;
}

public sealed class StrFilterDataPacket : DesignDataTable<StrFilterDataPacket, StrFilterGameData>
{
    public bool CheckFilter(string str) => FindBanned(str) is not null;

    /// <summary>The kind of the first banned word in the text, or -1.</summary>
    public int CheckFilterType(string str) => FindBanned(str)?.type ?? -1;

    private StrFilterGameData? FindBanned(string str)
    {
        var words = WordsOf(str);
        foreach (var row in DataList)
        {
            // A row with the COMPLETE bit must equal a whole word: "cat" is found in "a cat!" but
            // not in "concat". Other rows match anywhere in the text. Both comparisons respect
            // case.
            var found = (row.flag & StrFilterGameData.FILTER_FLAG_COMPLETE) != 0
                ? Array.IndexOf(words, row.text) >= 0
                : str.Contains(row.text, StringComparison.Ordinal);
            if (found)
                return row;
        }
        return null;
    }

    /// <summary>
    /// Replaces separators by blanks of the same length before splitting, so "cat,dog" becomes
    /// "cat" and "dog".
    /// </summary>
    private static string[] WordsOf(string str) => string
        .Create(str.Length, str, (letters, source) =>
        {
            for (var i = 0; i < letters.Length; i++)
                letters[i] = source[i] is (>= 'a' and <= 'z') or (>= 'A' and <= 'Z') or (>= '1' and <= '9') ? source[i] : ' ';
        })
        .Split(' ');
}
