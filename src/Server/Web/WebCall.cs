using System.Net;
using System.Text.Json.Nodes;

namespace Runemarch.Server.Web;

/// <summary>A request to the server's HTTP side, whether it came over the network or from this very process.</summary>
/// <param name="Fields">Those of the query, and of the form.</param>
/// <param name="Host">The name by which the client has asked: under that it reaches the game server too.</param>
public sealed record WebCall(bool IsPost, string Path, IReadOnlyDictionary<string, string> Fields, string Host, int GamePort, IPAddress From)
{
    /// <summary>Empty when the field is missing.</summary>
    public string this[string field] => Fields.GetValueOrDefault(field, "");
}

public sealed record WebReply(string Text, string ContentType = "text/plain", HttpStatusCode Status = HttpStatusCode.OK)
{
    public static WebReply Of(JsonObject answer) => new(answer.ToJsonString(), "application/json");

    public static WebReply Of(HttpStatusCode status) => new("", Status: status);
}
