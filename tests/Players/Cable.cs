/*
 * Relays TCP bytes between clients and one server, so that a test can break the link at a chosen
 * moment. AcceptAsync opens a server socket for each accepted client and starts two PassOnAsync
 * loops, one for each direction. Both sockets are also kept in a list, through which Cut closes
 * them. A loop that ends closes both of its sockets, which ends its counterpart as well.
 */
using System.Net;
using System.Net.Sockets;

namespace Runemarch.Tests.Players;

/// <summary>Stands between a client and its server, and can be cut.</summary>
public sealed class Cable : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port, which Port reports once the listener has started.
    /// </summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly IPEndPoint _server;
    private readonly Lock _lock = new();
    private List<Socket> _ends = [];

    public Cable(IPEndPoint server)
    {
        _server = server;
        _listener.Start();
        _ = AcceptAsync();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Connections that were made through it.</summary>
    public int Connections { get; private set; }

    /// <summary>As long as it is down, new connections end at once.</summary>
    public bool IsDown { get; set; }

    /// <summary>What the server sends next is lost, and the link with it.</summary>
    public bool LosesNextAnswer { get; set; }

    public void Cut()
    {
        List<Socket> ends;
        // Takes the whole list and leaves an empty one under the lock, then closes the sockets
        // outside it, so accepting isn't held up.
        lock (_lock)
            (ends, _ends) = (_ends, []);
        ends.ForEach(static end => end.Dispose());
    }

    public void Dispose()
    {
        // Stopping first ends the pending accept with an exception that AcceptAsync catches.
        _listener.Stop();
        Cut();
    }

    private async Task AcceptAsync()
    {
        try
        {
            while (true)
            {
                var client = await _listener.AcceptSocketAsync();
                if (IsDown)
                {
                    client.Dispose();
                    continue;
                }
                var server = new Socket(_server.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
                client.NoDelay = true;
                await server.ConnectAsync(_server);
                lock (_lock)
                    _ends.AddRange([client, server]);
                Connections++;
                _ = PassOnAsync(client, server, isAnswer: false);
                _ = PassOnAsync(server, client, isAnswer: true);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or InvalidOperationException)
        {
            // The cable is gone.
        }
    }

    private async Task PassOnAsync(Socket from, Socket to, bool isAnswer)
    {
        var buffer = new byte[65536];
        try
        {
            // Zero bytes mean that the sender has closed its side.
            while (await from.ReceiveAsync(buffer) is > 0 and var count)
            {
                if (isAnswer && LosesNextAnswer)
                {
                    // The flag resets itself, so one received block is lost; leaving the loop then
                    // closes the link.
                    LosesNextAnswer = false;
                    break;
                }
                // A send may take only part of the block: of 1000 bytes with 600 sent, the next
                // round offers the remaining 400.
                for (var sent = 0; sent < count;)
                    sent += await to.SendAsync(buffer.AsMemory(sent, count - sent));
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // Cut, or one end has closed.
        }
        from.Dispose();
        to.Dispose();
    }
}
