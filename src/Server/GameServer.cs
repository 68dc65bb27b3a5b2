using System.Net;
using System.Net.Sockets;
using Runemarch.Engine;
using Runemarch.Server.People;
using Runemarch.Server.Wires;

namespace Runemarch.Server;

/// <summary>The game server: a program of its own, or a guest in the game's process.</summary>
public sealed class GameServer : IDisposable
{
    private static readonly TimeSpan tidyEvery = TimeSpan.FromSeconds(30);

    private readonly ServerOptions _options;
    private readonly Store _store;
    private readonly RuleBook _rules;
    private readonly Realm _realm;
    private readonly Thread _realmThread;
    private readonly Socket _listener;
    private readonly Timer _tidier;
    private int _connections;

    private GameServer(ServerOptions options)
    {
        _options = options;
        _listener = new Socket(options.Address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        _listener.Bind(new IPEndPoint(options.Address, options.Port));
        _listener.Listen();
        _store = new Store(options.DataFile);
        _rules = new RuleBook(options.ContentFolder);
        _realm = new Realm(options, _store, _rules);
        _realmThread = new Thread(_realm.Run) { Name = "Game server", IsBackground = true };
        _tidier = new Timer(_ => TidyUp(), null, tidyEvery, tidyEvery);
    }

    public IPEndPoint EndPoint => (IPEndPoint)_listener.LocalEndPoint!;

    /// <summary>Connections that are open now.</summary>
    public int Connections => _connections;

    public static GameServer Start(ServerOptions options)
    {
        var server = new GameServer(options);
        server._realmThread.Start();
        _ = server.AcceptAsync();
        return server;
    }

    /// <summary>The sign-in has let this account in: the code opens the server's door until another one is issued.</summary>
    public Task IssueAuthCode(string account, string code)
    {
        var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        _realm.Post(() =>
        {
            var player = _realm.People.FindOrMake(account);
            player.AuthCode = code;
            _realm.People.Touch(player);
            done.SetResult();
        });
        return done.Task;
    }

    public void Dispose()
    {
        _listener.Dispose();
        _realm.Stop();
        _realmThread.Join();
        using (var tidied = new ManualResetEvent(false))
        {
            _tidier.Dispose(tidied);
            tidied.WaitOne();
        }
        _store.Dispose();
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
                continue;
            }
            if (_connections >= _options.MostConnections)
                client.Dispose();
            else
                _ = ServeAsync(client);
        }
    }

    private async Task ServeAsync(Socket client)
    {
        Interlocked.Increment(ref _connections);
        try
        {
            await new Wire(client, _realm).RunAsync().ConfigureAwait(false);
        }
        finally
        {
            Interlocked.Decrement(ref _connections);
        }
    }

    private void TidyUp()
    {
        try
        {
            _store.TidyUp();
        }
        catch (Microsoft.Data.Sqlite.SqliteException exception)
        {
            Log.Exception(exception);
        }
    }
}
