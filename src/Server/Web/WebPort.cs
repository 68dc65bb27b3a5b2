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
using Runemarch.Server.Wires;

namespace Runemarch.Server.Web;

/// <summary>Opens a server's HTTP side to the network.</summary>
public sealed class WebPort : IHttpApplication<HttpContext>, IDisposable
{
    private const int LongestRequest = 16 * 1024;

    /// <summary>At once.</summary>
    private const int MostTurnedAway = 30;

    private static readonly int mostConnections = OpenFiles.Fit(1000);
    private static readonly int mostOfOneCaller = OpenFiles.Fit(100);
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    private readonly GameServer _game;
    private readonly KestrelServer _listener;
    private readonly Allowance _connections = new(TimeSpan.MaxValue, TimeProvider.System);
    private ListenOptions? _listening;

    /// <exception cref="StartException">The port is taken.</exception>
    public WebPort(GameServer game, int port)
    {
        _game = game;
        var options = new KestrelServerOptions { AddServerHeader = false };
        (options.Limits.MaxRequestBodySize, options.Limits.MaxConcurrentConnections) = (LongestRequest, mostConnections);
        options.Limits.KeepAliveTimeout = options.Limits.RequestHeadersTimeout = patience;
        options.Listen(game.EndPoint.Address, port, listening => (_listening = listening).Use(LimitCaller));
        var silence = NullLoggerFactory.Instance;
        var transport = new SocketTransportFactory(Options.Create(new SocketTransportOptions()), silence);
        _listener = new KestrelServer(Options.Create(options), new PatientListeners(transport, mostConnections + MostTurnedAway), silence);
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

    /// <summary>Limits the connections of one address, so that a client that opens many keeps nobody else from signing in.</summary>
    private ConnectionDelegate LimitCaller(ConnectionDelegate next) => async connection =>
    {
        using var place = new Place(_connections);
        connection.Features.Set(place);
        if (place.TryGiveTo(((IPEndPoint)connection.RemoteEndPoint!).Address))
            await next(connection).ConfigureAwait(false);
    };

    /// <summary>
    /// A proxy on this machine says for whom it asks and under which name, else all its callers would be one, who is sent to this
    /// machine by a name that means another one elsewhere. Nobody else is believed.
    /// </summary>
    private static (IPAddress Caller, string Host) OriginOf(HttpContext context)
    {
        var (from, host) = (context.Connection.RemoteIpAddress!, context.Request.Host);
        if (IPAddress.IsLoopback(from) || from.Equals(context.Connection.LocalIpAddress))
        {
            from = IPAddress.TryParse(Forwarded("For"), out var caller) ? caller : from;
            host = Forwarded("Host") is { Length: > 0 } name ? new HostString(name) : host;
        }
        return (from, host.Host.Trim('[', ']'));

        // Each proxy adds its word behind those that came with the request.
        string Forwarded(string what) => context.Request.Headers["X-Forwarded-" + what].ToString().Split(',')[^1].Trim();
    }

    HttpContext IHttpApplication<HttpContext>.CreateContext(IFeatureCollection contextFeatures) => new DefaultHttpContext(contextFeatures);

    void IHttpApplication<HttpContext>.DisposeContext(HttpContext context, Exception? exception)
    {
    }

    async Task IHttpApplication<HttpContext>.ProcessRequestAsync(HttpContext context)
    {
        var (request, (caller, host)) = (context.Request, OriginOf(context));
        if (!context.Features.GetRequiredFeature<Place>().TryGiveTo(caller))
        {
            context.Abort();
            return;
        }
        var fields = request.Query.ToDictionary(static field => field.Key, static field => field.Value.ToString());
        var isPost = HttpMethods.IsPost(request.Method);
        if (isPost && request.HasFormContentType)
        {
            foreach (var (key, value) in await request.ReadFormAsync(context.RequestAborted).ConfigureAwait(false))
                fields[key] = value.ToString();
        }
        var call = new WebCall(isPost, request.Path.Value ?? "", fields, host, _game.EndPoint.Port, caller);
        var reply = await _game.Web.Answer(call).ConfigureAwait(false);
        context.Response.StatusCode = (int)reply.Status;
        context.Response.ContentType = reply.ContentType + "; charset=utf-8";
        context.Response.Headers.CacheControl = "no-store";
        await context.Response.WriteAsync(reply.Text, context.RequestAborted).ConfigureAwait(false);
    }

    /// <summary>One connection among those of its caller.</summary>
    private sealed class Place(Allowance connections) : IDisposable
    {
        private Limit[] _taken = [];

        /// <summary>From now on it counts for that caller. False when there is no place left: then it counts for nobody.</summary>
        public bool TryGiveTo(IPAddress caller)
        {
            Dispose();
            var wanted = Limit.Of(caller, mostOfOneCaller, timesInWider: 2);
            if (!connections.TryTake(wanted))
                return false;
            _taken = wanted;
            return true;
        }

        public void Dispose()
        {
            connections.GiveBack(_taken);
            _taken = [];
        }
    }
}
