/*
 * Numbers the failures of async operations and gives each its text; the base constructor calls
 * ToMessage and keeps the result, so that method must work from its arguments alone.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class AsyncOpExceptionNo
{
    public const int GENERATE_ID_ERROR = 1;
    /// <summary>
    /// Its text takes one argument, the exception that was caught.
    /// </summary>
    public const int EXECUTE_OP_ERROR = 2;
    public const int TOO_MANY_OPS = 3;
    public const int OP_TIMEOUT = 4;
}

public sealed class AsyncOpException(int no, params object?[] args) : ExceptionBase(no, args)
{
    public override string ToMessage(int no, params object?[] args) => no switch
    {
        AsyncOpExceptionNo.GENERATE_ID_ERROR => "Failed to generate an unique ID",
        AsyncOpExceptionNo.EXECUTE_OP_ERROR => Log.Format("Failed to execute async operation: {0}", args),
        AsyncOpExceptionNo.TOO_MANY_OPS => "Too many async operations in managed pool",
        AsyncOpExceptionNo.OP_TIMEOUT => "Async operation timeout",
        _ => "",
    };
}
