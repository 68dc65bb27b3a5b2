namespace Runemarch.Server.Wires;

/// <summary>The server's way to one client. It is given only what is stored already.</summary>
public interface IWire
{
    /// <summary>Bytes that the client hasn't taken yet. When they get fewer, the wire wakes the realm for its session.</summary>
    int Unsent { get; }

    void Send(ReadOnlySpan<byte> message);

    void Flush();

    /// <summary>A message of this client, of that length, has been dealt with.</summary>
    void Handled(int length);

    /// <summary>Closes when what was sent before has left with the next flush.</summary>
    void Close();

    /// <summary>Closes at once; what hasn't left stays here.</summary>
    void Abort();
}
