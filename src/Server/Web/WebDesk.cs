using System.Net;
using System.Text.Json.Nodes;
using Runemarch.Server.Accounts;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Web;

/// <summary>The table of the server's HTTP side. Desks enter their paths while they are opened; it is read from any thread.</summary>
public sealed class WebDesk(Realm realm)
{
    private readonly Dictionary<string, Func<WebCall, Task<WebReply>>> _paths = [];

    /// <summary>The handler runs on any thread: what it needs of the realm, it gets through <see cref="Realm.Call"/>.</summary>
    public void On(string path, Func<WebCall, Task<WebReply>> handler) => _paths.Add(path, handler);

    /// <summary>The same for what must not stand in an address, or change anything when a link is followed.</summary>
    public void OnPost(string path, Func<WebCall, Task<JsonObject>> handler) =>
        On(path, async call => call.IsPost ? WebReply.Of(await handler(call).ConfigureAwait(false)) : WebReply.Of(HttpStatusCode.MethodNotAllowed));

    /// <summary>A step of the realm, in the name of the account whose session the call shows. A refusal is answered with status 403.</summary>
    public void OnAccount(string path, Func<Player, WebCall, JsonObject> handler) => OnPost(path, call => realm.Call(() =>
        handler(realm.Desk<AccountDesk>().OwnerOfSession(call["session"]) ?? throw new Refusal(Ack.BadData), call)));

    public async Task<WebReply> Answer(WebCall call)
    {
        try
        {
            return _paths.TryGetValue(call.Path, out var handler) ? await handler(call).ConfigureAwait(false) : WebReply.Of(HttpStatusCode.NotFound);
        }
        catch (Exception exception)
        {
            // A step that throws has been logged and undone by the realm.
            return WebReply.Of(exception is Refusal ? HttpStatusCode.Forbidden : HttpStatusCode.InternalServerError);
        }
    }
}
