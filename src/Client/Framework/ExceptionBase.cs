using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A failure with a number, and a text that belongs to the number.</summary>
public abstract class ExceptionBase : Exception
{
    private readonly int _no;
    private readonly string _message = "";

    protected ExceptionBase(int no, params object?[] args)
    {
        _no = no;
        try
        {
            _message = ToMessage(no, args);
        }
        catch (Exception failure)
        {
            Log.Error("{0}", failure);
        }
    }

    public int No => _no;

    public override string Message => $"(0x{_no:X4}) {_message}";

    public abstract string ToMessage(int no, params object?[] args);
}
