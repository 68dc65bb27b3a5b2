/*
 * Routes an SDK message to a handler from a table, and lends handlers the means to read arguments
 * and call the game. A subclass fills Messages, and DoMessageProcess finds and runs the handler.
 * TextAt and NumberAt throw FormatException on damaged arguments, which ends the handler and is
 * logged by DoMessageProcess.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

public interface ISdkPlatform
{
    void DoMessageProcess(string msg, string[] args);
}

/// <summary>The game's end of one platform of the SDK: a table from message to handler, and slots that the game fills.</summary>
public abstract class SdkPlatform<T> : ISdkPlatform where T : SdkPlatform<T>, new()
{
    public delegate void dMsgProcess(string[] args);

    public delegate void dEventProcess();

    /// <summary>
    /// A static field of a generic class exists once per T, so each platform class has an instance
    /// of its own.
    /// </summary>
    private static readonly WorldValue<T> instance = new(static () => new T());

    public static T Instance => instance.Value;

    protected Dictionary<string, dMsgProcess> Messages { get; } = [];

    /// <summary>An answer that is unknown, or whose arguments are damaged, is logged and dropped.</summary>
    public virtual void DoMessageProcess(string msg, string[] args)
    {
        if (!Messages.TryGetValue(msg, out var handler))
        {
            Log.Error("{0} knows no message {1}", typeof(T).Name, msg);
            return;
        }
        // Exceptions other than FormatException, such as those of the game's delegates, go on to
        // the caller.
        try
        {
            handler(args);
        }
        catch (FormatException exception)
        {
            Log.Error("{0} can't read message {1}: {2}", typeof(T).Name, msg, exception.Message);
        }
    }

    protected static void Raise(dMsgProcess? slot, string[] args, [CallerArgumentExpression(nameof(slot))] string name = "")
    {
        // The name is passed on by hand; left out, the compiler would fill in "slot" instead of
        // the caller's own expression, such as "doEventBindFailed".
        if (IsFilled(slot, name))
            slot!(args);
    }

    protected static void Raise(dEventProcess? slot, [CallerArgumentExpression(nameof(slot))] string name = "")
    {
        if (IsFilled(slot, name))
            slot!();
    }

    /// <summary>A failure comes with a number, though nobody hears which.</summary>
    protected static void RaiseFailure(dEventProcess? slot, string name, string[] args)
    {
        if (!IsFilled(slot, name))
            return;
        // Called for its check alone: a missing or unreadable number throws, and the slot isn't
        // called.
        NumberAt(args, 0);
        slot!();
    }

    protected static bool IsFilled(Delegate? slot, [CallerArgumentExpression(nameof(slot))] string name = "")
    {
        if (slot is null)
            Log.Warn("[Delegate not implemented warning] missed : {0}.{1}", typeof(T).Name, name);
        return slot is not null;
    }

    protected static string TextAt(string[] args, int index) =>
        index < args.Length ? args[index] : throw new FormatException($"argument {index} is missing");

    /// <summary>
    /// "12" gives 12; "1.5", "" and numbers too large for an int throw.
    /// </summary>
    protected static int NumberAt(string[] args, int index) =>
        int.TryParse(TextAt(args, index), CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"argument {index} is no number");
}
