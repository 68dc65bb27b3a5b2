using System.Net;
using System.Net.Sockets;
using Runemarch.Server.Accounts;
using Runemarch.Server.Storage;
using Runemarch.Server.Web;
using Runemarch.Server.Wires;

namespace Runemarch.Server;

/// <summary>The game server: a program of its own, or a guest in the game's process.</summary>
public sealed class GameServer : IDisposable
{
    /// <summary>New connections that one address may open in <see cref="newcomersTime"/>; more would keep the others waiting.</summary>
    private const int MostNewcomers = 300;

    private static readonly TimeSpan newcomersTime = TimeSpan.FromSeconds(10);

    private readonly ServerOptions _options;
    private readonly Allowance _newcomers;
    private readonly Store _store;
    private readonly RuleBook _rules;
    private readonly Realm _realm;
    private readonly Thread _realmThread;
    private readonly Socket _listener;
    private int _connections;

    private GameServer(ServerOptions options)
    {
        _options = options;
        _newcomers = new Allowance(newcomersTime, options.Time);
        _rules = new RuleBook(options.ContentFolder);
        _listener = new Socket(options.Address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        // Every long address stands for the short ones too, as on the web port.
        if (options.Address.Equals(IPAddress.IPv6Any))
            _listener.DualMode = true;
        try
        {
            _store = new Store(options.DataFile);
            Listen();
            _realm = new Realm(options, _store, _rules);
        }
        catch
        {
            Release();
            throw;
        }
        _realmThread = new Thread(_realm.Run) { Name = "Game server", IsBackground = true };
    }

    public IPEndPoint EndPoint => (IPEndPoint)_listener.LocalEndPoint!;

    public WebDesk Web => _realm.Web;

    /// <summary>Connections that are open now.</summary>
    public int Connections => _connections;

    /// <summary>Nothing waits and nothing is due: all that it had to say is on its way.</summary>
    public bool IsAtRest => _realm.IsAtRest;

    /// <exception cref="StartException">Something is in the way that whoever starts it can mend.</exception>
    public static GameServer Start(ServerOptions options)
    {
        if (options.AllowsTypedLogin && !IPAddress.IsLoopback(options.Address))
            throw new StartException($"--developer opens every account to whoever can connect, so it doesn't go with the address {options.Address}: leave out --developer or --address.");
        var server = new GameServer(options);
        server._realmThread.Start();
        _ = server.AcceptAsync();
        return server;
    }

    /// <summary>Any thread: a step on the server's own thread, whose result comes when it is stored.</summary>
    public Task<T> Call<T>(Func<Realm, T> step) => _realm.Call(() => step(_realm));

    public Task Call(Action<Realm> step) => Call(realm =>
    {
        step(realm);
        return true;
    });

    /// <summary>For whoever moves <see cref="ServerOptions.Time"/>.</summary>
    public void LookAtClock() => _realm.LookAtClock();

    public void Dispose()
    {
        _listener.Dispose();
        _realm.Stop();
        _realmThread.Join();
        Release();
    }

    private void Listen()
    {
        try
        {
            _listener.Bind(new IPEndPoint(_options.Address, _options.Port));
            _listener.Listen();
        }
        catch (SocketException fault)
        {
            throw new StartException($"Port {_options.Port} of {_options.Address} can't be had ({fault.Message}): end what uses it, or name another with --port.", fault);
        }
    }

    private void Release()
    {
        _listener.Dispose();
        // A file that couldn't be opened has left none.
        _store?.Dispose();
        _rules.Dispose();
    }

    private async Task AcceptAsync()
    {
        while (true)
        {
            Socket client;
            try
            {
                client = await _listener.AcceptAsync().ConfigureAwait(false);
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                if (_listener.SafeHandle.IsClosed)
                    return;
                // Out of sockets, say: asking again at once would only burn the processor.
                await Task.Delay(10).ConfigureAwait(false);
                continue;
            }
            if (MayCome(client) && await HasRoom().ConfigureAwait(false))
                _ = ServeAsync(client);
            else
                client.Dispose();
        }
    }

    /// <summary>Of a crowd of strangers most are being shown out: their places are free in a moment.</summary>
    private async Task<bool> HasRoom()
    {
        for (var tries = 0; _connections >= _options.MostConnections; tries++)
        {
            if (tries == 100)
                return false;
            await Task.Delay(10).ConfigureAwait(false);
        }
        return true;
    }

    private bool MayCome(Socket client) =>
        client.RemoteEndPoint is IPEndPoint from && _newcomers.TryTake(Limit.Of(from.Address, MostNewcomers, timesInWider: 2));

    private async Task ServeAsync(Socket client)
    {
        Interlocked.Increment(ref _connections);
        try
        {
            await new Wire(client, _realm).RunAsync().ConfigureAwait(false);
        }
        catch (SocketException)
        {
            // Gone before it could be greeted.
        }
        finally
        {
            client.Dispose();
            Interlocked.Decrement(ref _connections);
        }
    }
}
