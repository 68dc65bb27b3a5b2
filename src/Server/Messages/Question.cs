using Runemarch.Client.Net;

namespace Runemarch.Server.Messages;

/// <summary>An awaited request. It gets exactly one answer, whatever happens: the client's buttons are dead until then.</summary>
public sealed class Question(Realm realm, Session from, ushort id, bool isZeroRefusal)
{
    public const int Done = Ack.Done;
    public const int Failed = Ack.Failed;

    /// <summary>A client of this game waits for one answer at a time.</summary>
    private const int MostHeld = 4;

    private Appointment? _limit;

    public Session From { get; } = from;

    public bool IsAnswered { get; private set; }

    public bool IsHeld => _limit is { IsCancelled: false };

    /// <summary>An empty answer to fill in.</summary>
    public static FlashBaseRequest Answer(int result) => new FlashBaseRequest(0).U8(result);

    public void Reply(int result) => Reply(Answer(result));

    /// <summary>A second answer is dropped. One that no frame holds undoes the step, and the request is refused.</summary>
    public void Reply(FlashBaseRequest answer)
    {
        if (IsAnswered)
            return;
        answer.GetBuffer(out var length);
        if (length > FlashSocketImp.MaxPayload)
            throw new InvalidOperationException($"An answer of {length} bytes is too long for a frame.");
        IsAnswered = true;
        realm.Ledger.OnUndo(() => IsAnswered = false);
        _limit?.Cancel();
        answer.SetInt16(0, id);
        From.Send(answer);
    }

    /// <summary>The answer comes in a later step. If it hasn't within that time, <paramref name="whenLate"/> may give it; else it is a refusal.</summary>
    public void Hold(double seconds, Action? whenLate = null)
    {
        From.Held.RemoveAll(static held => !held.IsHeld);
        Refusal.If(From.Held.Count >= MostHeld);
        From.Held.Add(this);
        _limit = realm.Agenda.In(seconds, () =>
        {
            realm.Then(whenLate ?? (static () => { }));
            realm.Then(() => Refuse(null));
        });
    }

    internal void Refuse(Refusal? refusal) => Reply(refusal?.Answer ?? Answer(isZeroRefusal ? 0 : refusal?.Code ?? Failed));
}
