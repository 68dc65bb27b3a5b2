using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A failure with a number, and a text that belongs to the number.</summary>
public abstract class ExceptionBase : Exception
{
    private readonly string _message = "";

    protected ExceptionBase(int no, params object?[] args)
    {
        No = no;
        try
        {
            _message = ToMessage(no, args);
        }
        catch (Exception failure)
        {
            Log.Error("{0}", failure);
        }
    }

    public int No { get; }

    public override string Message => $"(0x{No:X4}) {_message}";

    public abstract string ToMessage(int no, params object?[] args);
}
