using System.Net;
using System.Text;
using System.Web;
using Runemarch.Client.Platform;
using Runemarch.Server.Accounts;

namespace Runemarch.Server.Web;

/// <summary>
/// The door to a server that is a guest in the game's own process. Its HTTP side has no port then, and its accounts
/// need no password.
/// </summary>
public sealed class HomeDoor : HttpMessageHandler, IHomeAccounts
{
    private readonly Func<GameServer> _server;
    private readonly int? _gamePort;

    private HomeDoor(Func<GameServer> server, int? gamePort) => (_server, _gamePort) = (server, gamePort);

    /// <param name="server">Asked for every call, so that it can be started anew.</param>
    /// <param name="gamePort">Where the client shall connect instead of the server's own port.</param>
    public static ServiceDoor DoorOf(Func<GameServer> server, int? gamePort = null)
    {
        var door = new HomeDoor(server, gamePort);
        return new ServiceDoor(new Uri($"http://{IPAddress.Loopback}")) { Way = door, Home = door };
    }

    public Task<HomeAccount[]> List() => Ask(static accounts => accounts.ListOpenAccounts());

    public Task<AccountGrant> Create() => Ask(static accounts => accounts.Create(null));

    public Task<AccountGrant?> SignIn(string playerID) => Ask(accounts => accounts.Find(playerID) is { } player ? accounts.Grant(player) : null);

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var address = request.RequestUri!;
        var form = request.Content is { } content ? await content.ReadAsStringAsync(cancellationToken).ConfigureAwait(false) : "";
        var given = HttpUtility.ParseQueryString($"{address.Query}&{form}");
        var fields = given.AllKeys.OfType<string>().ToDictionary(static key => key, key => given[key] ?? "");
        var server = _server();
        var call = new WebCall(request.Method == HttpMethod.Post, address.AbsolutePath, fields, address.Host, _gamePort ?? server.EndPoint.Port, IPAddress.Loopback);
        var reply = await server.Web.Answer(call).WaitAsync(cancellationToken).ConfigureAwait(false);
        return new HttpResponseMessage(reply.Status) { Content = new StringContent(reply.Text, Encoding.UTF8, reply.ContentType) };
    }

    private Task<T> Ask<T>(Func<AccountDesk, T> step) => _server().Call(realm => step(realm.Desk<AccountDesk>()));
}
