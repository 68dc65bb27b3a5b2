using Runemarch.Client.Framework;

namespace Runemarch.Client.Data;

/// <summary>Waits for the token with which the player's account is bound.</summary>
public sealed class BindAccRequest(ulong id, float timeout) : AsyncOpBase(id, timeout)
{
    private BindAccException? _ex;

    public ulong BindToken { get; set; }

    public override ExceptionBase? Error => (ExceptionBase?)_ex ?? InternalError;

    public void Done(ulong token)
    {
        BindToken = token;
        Done();
    }

    public void Done(BindAccException ex)
    {
        _ex = ex;
        Done();
    }
}

/// <summary>The server refused the token; the number is its reason.</summary>
public sealed class BindAccException(int no, params object?[] args) : ExceptionBase(no, args)
{
    public override string ToMessage(int no, params object?[] args) => "Failed";
}
