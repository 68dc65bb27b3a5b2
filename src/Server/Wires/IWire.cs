namespace Runemarch.Server.Wires;

/// <summary>The server's way to one client. Messages leave with the next flush, when all that they tell is stored.</summary>
public interface IWire
{
    void Send(ReadOnlySpan<byte> message);

    void Flush();

    /// <summary>One message of this client has been dealt with.</summary>
    void Handled();

    /// <summary>Closes when what was sent before has left with the next flush.</summary>
    void Close();

    /// <summary>Closes at once; what hasn't left stays here.</summary>
    void Abort();
}
