using System.Collections;
using System.Text.Json.Nodes;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

public delegate void RequestHttpUrlApiEvent(string msg, JsonObject? data);

/// <summary>One question to a service that answers with a JSON object.</summary>
/// <param name="form">With one it is a POST, without a GET.</param>
public sealed class HttpUrlAPI(string url, WebForm? form, RequestHttpUrlApiEvent onSuccess, RequestHttpUrlApiEvent onError)
{
    private const string Failed = "Login failed : ";

    public HttpUrlAPI(string url, RequestHttpUrlApiEvent onSuccess, RequestHttpUrlApiEvent onError)
        : this(url, null, onSuccess, onError)
    {
    }

    public void Run(PYXPlugin plugin) => plugin.StartRoutine(coExchange());

    private IEnumerator coExchange()
    {
        if (url.Length == 0)
        {
            onError("invalid url", null);
            yield break;
        }
        var exchange = ServiceDoor.Current.Ask(url, form);
        yield return exchange.GetEnumerator();
        if (exchange.Error.Length > 0)
        {
            if (PYXPlugin.DebugMsg)
                Log.Error("{0}", Failed + exchange.Error);
            onError(Failed + exchange.Error, null);
        }
        else if (exchange.Text.Length == 0)
        {
            onError("empty data", null);
        }
        else if (JsonMembers.Parse(exchange.Text) is { } data)
        {
            onSuccess("", data);
        }
        else
        {
            onError("not json format", null);
        }
    }
}
