using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Runemarch.Server.Accounts;

namespace Runemarch.Server.Web;

/// <summary>Opens a server's HTTP side to the network.</summary>
public sealed class WebPort : IHttpApplication<HttpContext>, IDisposable
{
    private const int LongestRequest = 16 * 1024;
    private const int MostConnections = 1000;
    private const int MostOfOneCaller = 100;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    private readonly GameServer _game;
    private readonly KestrelServer _listener;
    private readonly ConcurrentDictionary<string, int> _open = [];
    private ListenOptions? _listening;

    /// <exception cref="StartException">The port is taken.</exception>
    public WebPort(GameServer game, int port)
    {
        _game = game;
        var options = new KestrelServerOptions { AddServerHeader = false };
        (options.Limits.MaxRequestBodySize, options.Limits.MaxConcurrentConnections) = (LongestRequest, MostConnections);
        options.Limits.KeepAliveTimeout = options.Limits.RequestHeadersTimeout = patience;
        options.Listen(game.EndPoint.Address, port, listening => (_listening = listening).Use(LimitCaller));
        var silence = NullLoggerFactory.Instance;
        _listener = new KestrelServer(Options.Create(options), new SocketTransportFactory(Options.Create(new SocketTransportOptions()), silence), silence);
        try
        {
            _listener.StartAsync(this, CancellationToken.None).GetAwaiter().GetResult();
        }
        catch (Exception fault) when (fault is IOException or SocketException)
        {
            throw new StartException($"Port {port} of {game.EndPoint.Address} can't be had: end what uses it, or name another with --web-port.", fault);
        }
    }

    public Uri Address => new($"http://{_listening!.IPEndPoint}");

    public void Dispose() => _listener.Dispose();

    /// <summary>Whoever takes connections and says nothing keeps nobody else from signing in.</summary>
    private ConnectionDelegate LimitCaller(ConnectionDelegate next) => async connection =>
    {
        var caller = PasswordDesk.CallerOf(((IPEndPoint)connection.RemoteEndPoint!).Address);
        try
        {
            if (_open.AddOrUpdate(caller, 1, static (_, open) => open + 1) <= MostOfOneCaller)
                await next(connection).ConfigureAwait(false);
        }
        finally
        {
            if (_open.AddOrUpdate(caller, 0, static (_, open) => open - 1) == 0)
                _open.TryRemove(new KeyValuePair<string, int>(caller, 0));
        }
    };

    /// <summary>A proxy on this machine says for whom it asks, else one caller's wrong passwords would count against all. Nobody else is believed.</summary>
    private static IPAddress CallerOf(HttpContext context)
    {
        var from = context.Connection.RemoteIpAddress ?? IPAddress.None;
        return IPAddress.IsLoopback(from) && IPAddress.TryParse(context.Request.Headers["X-Forwarded-For"].ToString().Split(',')[^1].Trim(), out var caller) ? caller : from;
    }

    HttpContext IHttpApplication<HttpContext>.CreateContext(IFeatureCollection contextFeatures) => new DefaultHttpContext(contextFeatures);

    void IHttpApplication<HttpContext>.DisposeContext(HttpContext context, Exception? exception)
    {
    }

    async Task IHttpApplication<HttpContext>.ProcessRequestAsync(HttpContext context)
    {
        var request = context.Request;
        var fields = request.Query.ToDictionary(static field => field.Key, static field => field.Value.ToString());
        var isPost = HttpMethods.IsPost(request.Method);
        if (isPost && request.HasFormContentType)
        {
            foreach (var (key, value) in await request.ReadFormAsync(context.RequestAborted).ConfigureAwait(false))
                fields[key] = value.ToString();
        }
        var call = new WebCall(isPost, request.Path.Value ?? "", fields, request.Host.Host.Trim('[', ']'), _game.EndPoint.Port, CallerOf(context));
        var reply = await _game.Web.Answer(call).ConfigureAwait(false);
        context.Response.StatusCode = (int)reply.Status;
        context.Response.ContentType = reply.ContentType + "; charset=utf-8";
        context.Response.Headers.CacheControl = "no-store";
        await context.Response.WriteAsync(reply.Text, context.RequestAborted).ConfigureAwait(false);
    }
}
