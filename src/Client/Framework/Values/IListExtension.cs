/*
 * Copies a list into a new array, with either the same elements or a clone of each.
 */
namespace Runemarch.Client.Framework;

public static class IListExtension
{
    public static T[] ToArray<T>(this IList<T> source)
    {
        var copy = new T[source.Count];
        source.CopyTo(copy, 0);
        return copy;
    }

    /// <summary>A copy of each element, in order.</summary>
    public static T[] ToCloneArray<T>(this IList<T> source) where T : ICloneable
    {
        var copy = new T[source.Count];
        // A null element throws here, and so does a Clone that returns something other than a T.
        for (var i = 0; i < copy.Length; i++)
            copy[i] = (T)source[i].Clone();
        return copy;
    }
}
