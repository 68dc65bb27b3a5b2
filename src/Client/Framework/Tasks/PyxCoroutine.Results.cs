using System.Collections;

namespace Runemarch.Client.Framework;

public partial class PyxCoroutine
{
    /// <summary>Ends when all the routines have ended. One that fails fails the waiting chain.</summary>
    public static PyxParallelCoroutine WhenAll(params IEnumerator[] routines) => new(routines, waitAll: true);

    /// <summary>Ends with the first routine that ends, and stops the others. Its result is that routine.</summary>
    public static PyxParallelCoroutine WhenAny(params IEnumerator[] routines) => new(routines, waitAll: false);

    /// <summary>Yielded as the last word of a routine: its result.</summary>
    public static PyxReturnCoroutine Return<T>(T value) => new(value);

    /// <summary>The result that a routine ended with, or the default of its type.</summary>
    public static T? GetResult<T>(IEnumerator routine) => GetResult<T>(routine, default);

    public static T? GetResult<T>(IEnumerator routine, T? defValue)
    {
        if (routine.Current is not PyxReturnCoroutine result)
            return defValue;
        if (result.Value is T value)
            return value;
        return result.Value is null && !typeof(T).IsValueType ? default : defValue;
    }

    /// <summary>Hands on the result of another routine.</summary>
    public static PyxReturnCoroutine ReturnResult<T>(IEnumerator routine) =>
        routine.Current is PyxReturnCoroutine { Value: null or T } result ? result : new PyxReturnCoroutine(default(T));
}
