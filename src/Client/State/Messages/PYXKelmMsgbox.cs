using System.Collections;

namespace Runemarch.Client.State;

/// <summary>A question to the player. A task that yields it goes on when it is answered, and then reads the answer.</summary>
public class PYXKelmMsgbox : MsgboxPram, IEnumerator
{
    public PYXKelmMsgbox(MsgboxType type) => msgType = type;

    /// <summary>Valid when <see cref="isDone"/> is set.</summary>
    public MsgboxAck ack;

    /// <summary>A text closes itself as soon as this says that it is no longer true.</summary>
    public Func<bool> isOutdated = static () => false;

    /// <summary>What the player wrote.</summary>
    public string arg = "";

    /// <summary>Answered, and no longer on the screen.</summary>
    public bool isDone;

    object? IEnumerator.Current => null;

    bool IEnumerator.MoveNext() => !isDone;

    void IEnumerator.Reset()
    {
    }
}

/// <summary>Asks whether something may be taken apart that heroes carry.</summary>
public sealed class DisassemblePram(MsgboxType type) : PYXKelmMsgbox(type)
{
    public int[] heroList = [];
}
