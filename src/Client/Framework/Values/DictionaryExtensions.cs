/*
 * Fills dictionaries in ways that differ in what an existing key means: AddIfNotExists keeps the
 * old value, AddOrReplace overwrites it, and AddRange leaves the decision to the dictionary's own
 * Add.
 */
namespace Runemarch.Client.Framework;

public static class DictionaryExtensions
{
    /// <summary>True when the key was new.</summary>
    public static bool AddIfNotExists<TKey, TValue>(this IDictionary<TKey, TValue> dict, TKey key, TValue value)
    {
        if (dict.ContainsKey(key))
            return false;
        dict.Add(key, value);
        return true;
    }

    public static void AddOrReplace<TKey, TValue>(this IDictionary<TKey, TValue> dict, TKey key, TValue value) => dict[key] = value;

    /// <summary>
    /// Pairs go in one at a time: when Add throws on a duplicate key, the pairs before it have
    /// already been added.
    /// </summary>
    public static void AddRange<TKey, TValue>(this IDictionary<TKey, TValue> dict, IEnumerable<KeyValuePair<TKey, TValue>> kvpList)
    {
        foreach (var (key, value) in kvpList)
            dict.Add(key, value);
    }

    /// <summary>From each group's key to its elements.</summary>
    public static Dictionary<TKey, List<TValue>> ToDictionary<TKey, TValue>(this IEnumerable<IGrouping<TKey, TValue>> groupings)
        where TKey : notnull =>
        groupings.ToDictionary(static group => group.Key, static group => group.ToList());
}
