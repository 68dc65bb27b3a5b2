namespace Runemarch.Client.Data;

/// <summary>Rates equipment by a list of wanted stats, best first. An entry v stands for the ability bit v + 3.</summary>
internal static class EquipScore
{
    public const float Unsuitable = 2147483648f;

    private const int FirstStatBit = 3;

    /// <summary>
    /// The mean place of the abilities in the list; unsuitable when none is wanted or one is neither wanted nor always allowed.
    /// </summary>
    public static float Rate(int abilities, int[] wanted, int alwaysAllowed, int allowedEntries)
    {
        var allowed = alwaysAllowed;
        for (var i = 0; i < Math.Min(allowedEntries, wanted.Length); i++)
        {
            if (wanted[i] >= 1)
                allowed |= Bit(wanted[i]);
        }
        if ((abilities & ~allowed) != 0)
            return Unsuitable;

        int places = 0, matches = 0;
        for (var i = 0; i < wanted.Length; i++)
        {
            if (wanted[i] < 1 || (abilities & Bit(wanted[i])) == 0)
                continue;
            places += i + 1;
            matches++;
        }
        return matches == 0 ? Unsuitable : (float)places / matches;
    }

    /// <summary>The place, from 0, of the most wanted ability.</summary>
    public static int Rank(int abilities, int[] wanted)
    {
        for (var i = 0; i < wanted.Length; i++)
        {
            if (wanted[i] > 0 && (abilities & Bit(wanted[i])) != 0)
                return i;
        }
        return int.MaxValue;
    }

    private static int Bit(int entry) => 1 << (entry + FirstStatBit);
}
