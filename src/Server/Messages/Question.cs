using Runemarch.Client.Net;

namespace Runemarch.Server.Messages;

/// <summary>An awaited request. It gets exactly one answer, whatever happens: the client's buttons are dead until then.</summary>
public sealed class Question(Session from, ushort id)
{
    public const int Done = 0;
    public const int Failed = 1;

    public Session From { get; } = from;

    public bool IsAnswered { get; private set; }

    /// <summary>An empty answer to fill in.</summary>
    public static FlashBaseRequest Answer(int result) => new FlashBaseRequest(0).U8(result);

    public void Reply(int result) => Reply(Answer(result));

    public void Reply(FlashBaseRequest answer)
    {
        if (IsAnswered)
            return;
        IsAnswered = true;
        answer.SetInt16(0, id);
        From.Send(answer);
    }
}
