/*
 * Sends requests for LINE and Steam through the binder. The sealed classes build the numbered
 * parameters, "0" for the kind of request and "1" for the token or user id, and Ask adds the
 * extras, sends them and hands the reply to Route.
 */
using System.Text.Json.Nodes;
using Runemarch.Client.State;
using Extras = System.Collections.Generic.IEnumerable<System.Collections.Generic.KeyValuePair<string, string>>;

namespace Runemarch.Client.Platform;

public enum eLineRequestType
{
    GET_INVITE_LIST = 1,
    SEND_TIMELINE = 2,
}

public enum eSteamRequestType
{
    GET_USER_INFO = 2,
}

/// <summary>Asks another company's service through the binder. Maintenance is an error like any other here.</summary>
public abstract class PYXThirdParty(PYXPlugin plugin, ePYXLoginProtocol command) : PYXLoginBase(plugin)
{
    protected void Ask(JsonObject parameters, Extras? args, Action? afterwards = null)
    {
        // Extras are written last and win: one with the key "0" would replace the request number.
        foreach (var (key, value) in args ?? [])
            parameters[key] = value;
        Get(command, parameters, (_, data) =>
        {
            Route(command, data!, knowsMaintenance: false);
            // Runs once Route has returned, whether the reply was a success or an error.
            afterwards?.Invoke();
        });
    }
}

public sealed class PYXThirdParty_Line(PYXPlugin plugin) : PYXThirdParty(plugin, ePYXLoginProtocol.SERVICE_LINE_API)
{
    private const int MostFriends = 500;

    public void GetInviteList(string lineAccessToken, Extras? args)
    {
        var parameters = ParametersOf(eLineRequestType.GET_INVITE_LIST, lineAccessToken);
        (parameters["offset"], parameters["limit"]) = (0, MostFriends);
        // The flag therefore means that an answer has come, not that it holds a list.
        Ask(parameters, args, static () => ManagerLineGame.Instance.isLineInviteListUpadte = true);
    }

    public void SendLineTimeline(string lineAccessToken, Extras? args) => Ask(ParametersOf(eLineRequestType.SEND_TIMELINE, lineAccessToken), args);

    /// <summary>
    /// The token is escaped here already, as it may hold characters with a meaning in a query.
    /// </summary>
    private static JsonObject ParametersOf(eLineRequestType request, string token) => new() { ["0"] = (int)request, ["1"] = URLBuilder.Escape(token) };
}

public sealed class PYXThirdParty_Steam(PYXPlugin plugin) : PYXThirdParty(plugin, ePYXLoginProtocol.SERVICE_STEAM_API)
{
    public void GetUserInfo(string steamID, Extras? args) => Ask(new JsonObject { ["0"] = (int)eSteamRequestType.GET_USER_INFO, ["1"] = steamID }, args);
}
