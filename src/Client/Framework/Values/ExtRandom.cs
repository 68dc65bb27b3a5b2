namespace Runemarch.Client.Framework;

/// <summary>Chance and choice from the shared generator.</summary>
public static class ExtRandom<T>
{
    public static bool SplitChance() => PyxRandom.Randrange(0, 2) == 0;

    public static bool Chance(int nProbabilityFactor, int nProbabilitySpace) =>
        PyxRandom.Randrange(0, nProbabilitySpace) < nProbabilityFactor;

    /// <summary>One element of an array or a list.</summary>
    public static T Choice(IReadOnlyList<T> source) => source[PyxRandom.Randrange(0, source.Count)];

    /// <summary>One element, each as likely as its weight says.</summary>
    public static T WeightedChoice(IReadOnlyList<T> source, int[] nWeights)
    {
        var sum = 0;
        for (var i = 0; i < source.Count; i++)
            sum += nWeights[i];

        var draw = PyxRandom.Randrange(0, sum);
        for (var i = 0; i < source.Count; i++)
        {
            if (nWeights[i] > draw)
                return source[i];
            draw -= nWeights[i];
        }
        return source[0];
    }

    /// <summary>A shuffled copy.</summary>
    public static T[] Shuffle(T[] source) => [.. Shuffle(new List<T>(source))];

    /// <summary>Moves the elements of the list into a new one, in a drawn order.</summary>
    public static List<T> Shuffle(List<T> source)
    {
        var shuffled = new List<T>(source.Count);
        while (source.Count > 0)
        {
            var position = PyxRandom.Randrange(0, source.Count);
            shuffled.Add(source[position]);
            source.RemoveAt(position);
        }
        return shuffled;
    }
}
