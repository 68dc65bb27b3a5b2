/*
 * Halves the range until the id is met, so an unsorted list can hide an existing record; an empty
 * list starts with high at -1 and gives null.
 */
namespace Runemarch.Client.State;

/// <summary>Records by ascending id.</summary>
internal static class RecordList
{
    public static T? Find<T>(List<T> items, int id, Func<T, int> idOf) where T : class
    {
        var (low, high) = (0, items.Count - 1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var found = idOf(items[middle]);
            if (found == id)
                return items[middle];
            if (found < id)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return null;
    }
}
