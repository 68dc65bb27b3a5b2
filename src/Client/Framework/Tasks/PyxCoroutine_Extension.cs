using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class PyxCoroutine_Extension
{
    /// <summary>A routine that ends when the operation is done. Yielding the operation itself would wait one frame only.</summary>
    public static IEnumerator GetEnumerator(this IOperation operation) => new OperationWait(operation);

    private sealed class OperationWait(IOperation operation) : PyxRoutine
    {
        private bool isAsked;

        /// <summary>What another thread does is looked at from the next frame on: no run depends on how fast it was.</summary>
        public override bool MoveNext()
        {
            var isOver = isAsked && operation.IsDone;
            isAsked = true;
            return !isOver;
        }
    }
}
