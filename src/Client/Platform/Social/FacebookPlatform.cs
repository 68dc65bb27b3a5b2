/*
 * Gives the game one entry to Facebook: calls go straight to the plug-in in Sdk<IFacebookSdk>, and
 * answers come back as messages. The base constructor registers a handler for success, cancel and
 * error under the three callback strings. MsgProcessOnSuccess first stores what two of the answers
 * carry, the request list and the user's ID, and then lets the base class tell the listeners.
 * GetRequestDatatList and GetGameFBUID read that stored state. The older share and post methods
 * only log an error and do not reach the plug-in.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>An invitation to the game, from one user to another.</summary>
public sealed record FacebookRequestData(
    string Request_ID = "", string To_User_ID = "", string To_User_Name = "", string From_User_ID = "", string From_User_Name = "", string Create_Time = "");

public sealed class FacebookPlatform()
    : SocialPlatform<FacebookPlatform>(FACEBOOK_PLATFORM_CALLBACK_ONSUCCESS_MSG, FACEBOOK_PLATFORM_CALLBACK_ONCANCEL_MSG, FACEBOOK_PLATFORM_CALLBACK_ONERROR_MSG)
{
    public const string FACEBOOK_PLATFORM_CALLBACK_ONSUCCESS_MSG = "1";
    public const string FACEBOOK_PLATFORM_CALLBACK_ONCANCEL_MSG = "2";
    public const string FACEBOOK_PLATFORM_CALLBACK_ONERROR_MSG = "3";

    /// <summary>
    /// Names of calls, as they stand in the first argument of an answer. MsgProcessOnSuccess
    /// compares them letter by letter, so the spelling must stay equal to what the plug-in sends.
    /// </summary>
    public const string SHARER_API = "Sharer";
    public const string SHAREPHOTO_API = "SharePhoto";
    public const string LOGIN_API = "Login";
    public const string REQUEST_PERMISSION_API = "Request_Pemissions";
    public const string SEND_GAME_REQUEST_API = "Send_Game_Request";
    public const string SEND_REQUEST_DATA_API = "Send_Request_Data";
    public const string DELETE_REQUEST = "Delete_Request";
    public const string POSTPHOTO_API = "PostPhoto";
    public const string POSTMESSAGE_API = "PostMessage";
    public const string FRIENDLIST_API = "FriendList";

    private const string ShareLinkInstead = "Facebook deprecated this API, please use FacebookPlatform.ShareLink(url) instead";
    private const string SharePhotoInstead = "Facebook deprecated this API, please use FacebookPlatform.SharePhoto(imageData) instead";

    private string mGameFBUID = "";
    /// <summary>
    /// Replaced as a whole by a new answer, so a list that a caller got earlier is not changed by
    /// it.
    /// </summary>
    private List<FacebookRequestData> requestList = [];

    /// <summary>
    /// Looked up anew at each call; throws InvalidOperationException when no plug-in is installed.
    /// </summary>
    private static IFacebookSdk Network => Sdk<IFacebookSdk>.Current;

    public void SetDoubleLogin(bool flag) => Network.SetDoubleLogin(flag);

    public void SharePhoto(byte[] imageData) => Network.SharePhoto(imageData);

    public void ShareLink(string appLinkUrl) => Network.ShareLink(appLinkUrl);

    public void LogOut() => Network.LogOut();

    public string[] GetFriendList() => Network.GetFriendList();

    public string GetFriendName(string uid) => Network.GetFriendName(uid);

    public void RequestFriendList() => Network.RequestFriendList();

    public void GetGameRequestList() => Network.GetGameRequestList();

    /// <summary>Those that came last.</summary>
    public List<FacebookRequestData> GetRequestDatatList() => requestList;

    public void DeleteGameRequest(string requestID) => Network.DeleteGameRequest(requestID);

    public void SendGameRequest(string title, string message, bool repeatInvite) => Network.SendGameRequest(title, message, repeatInvite);

    public void GameRequest(string message) => Network.GameRequest(message);

    public bool IsBindFacebook() => Network.IsBindFacebook();

    /// <summary>
    /// Asks the plug-in only while no ID is stored. An empty result is not kept as an answer: the
    /// next call asks again.
    /// </summary>
    public string GetGameFBUID() => mGameFBUID.Length > 0 ? mGameFBUID : mGameFBUID = Network.GetGameFBUserID();

    public void SetLoginFacebookAppId(string appid) => Network.SetLoginFacebookAppId(appid);

    public void SetGameFacebookAppId(string appid) => Network.SetGameFacebookAppId(appid);

    public void SetLoginFacebookAppName(string appname) => Network.SetLoginFacebookAppName(appname);

    public void SetGameFacebookAppName(string appname) => Network.SetGameFacebookAppName(appname);

    public void LogEvent(string eventName, Dictionary<string, string> info) => LogEvent(eventName, null, info);

    /// <summary>
    /// The invariant culture keeps the decimal point: 1.5 goes out as "1.5", also where the device
    /// would write "1,5". A missing value or dictionary becomes an empty text, as the plug-in's
    /// interface expects.
    /// </summary>
    public void LogEvent(string eventName, double? valueToSum = null, Dictionary<string, string>? info = null) =>
        Network.LogEvent(eventName, valueToSum?.ToString(CultureInfo.InvariantCulture) ?? "", info is null ? "" : JsonSerializer.Serialize(info));

    public void Sharer(string title, string appLinkUrl, string previewImageUrl, string description, bool allowUserEdit = false) => Log.Error(ShareLinkInstead);

    public void PostMessage(string msg, string link, string pic, string decrip, string name, string Caption) => Log.Error(ShareLinkInstead);

    public void PostPhoto(string album, byte[] image, string msg) => Log.Error(SharePhotoInstead);

    protected override void MsgProcessOnSuccess(string[] args)
    {
        // The new list is built completely before it is assigned, so an exception in ReadRequest
        // leaves the former list in place.
        if (TextAt(args, 0) == SEND_REQUEST_DATA_API)
            requestList = [.. Strictly.Array(Strictly.Object(TextAt(args, 1))["data"]).Select(ReadRequest)];
        else if (args[0] == REQUEST_PERMISSION_API && mGameFBUID.Length == 0)
            mGameFBUID = TextAt(args, 1);
        // Comes last, so that a listener already finds the new list or ID when it is told of the
        // success.
        base.MsgProcessOnSuccess(args);
    }

    /// <summary>
    /// Reads one element of "data", shaped like
    /// {"id":"7","to":{"id":"1","name":"A"},"from":{"id":"2","name":"B"},"created_time":"..."}. The
    /// two nested objects are flattened into the To and From members of the record.
    /// </summary>
    private static FacebookRequestData ReadRequest(JsonNode? element)
    {
        var request = Strictly.Object(element);
        var (to, from) = (Strictly.Object(request["to"]), Strictly.Object(request["from"]));
        return new FacebookRequestData(
            Strictly.Text(request["id"]), Strictly.Text(to["id"]), Strictly.Text(to["name"]),
            Strictly.Text(from["id"]), Strictly.Text(from["name"]), Strictly.Text(request["created_time"]));
    }
}
