using System.Diagnostics.CodeAnalysis;
using Runemarch.Client.Net;

namespace Runemarch.Server.Messages;

/// <summary>Thrown to say no: all that the handler has changed or sent is undone, and the request gets this code as its answer.</summary>
public sealed class Refusal(int code = Ack.Failed) : Exception($"refused with {code}")
{
    public int Code { get; } = code;

    /// <summary>The whole answer, where the client reads more than the code.</summary>
    public FlashBaseRequest? Answer { get; init; }

    public static void If([DoesNotReturnIf(true)] bool isWrong, int code = Ack.Failed)
    {
        if (isWrong)
            throw new Refusal(code);
    }

    public static void Unless([DoesNotReturnIf(false)] bool isRight, int code = Ack.Failed) => If(!isRight, code);
}
