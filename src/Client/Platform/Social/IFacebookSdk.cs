/*
 * Declares what a Facebook plug-in must offer; FacebookPlatform forwards its calls here and takes
 * outcomes as separate messages.
 */
namespace Runemarch.Client.Platform;

public interface IFacebookSdk
{
    void SetDoubleLogin(bool flag);

    void SharePhoto(byte[] imageData);

    void ShareLink(string appLinkUrl);

    void LogOut();

    string[] GetFriendList();

    string GetFriendName(string uid);

    void RequestFriendList();

    void GetGameRequestList();

    void DeleteGameRequest(string requestID);

    void SendGameRequest(string title, string message, bool repeatInvite);

    void GameRequest(string message);

    bool IsBindFacebook();

    /// <summary>
    /// An empty text means that no ID is known yet: FacebookPlatform.GetGameFBUID then asks again
    /// at its next call.
    /// </summary>
    string GetGameFBUserID();

    void SetLoginFacebookAppId(string appid);

    void SetGameFacebookAppId(string appid);

    void SetLoginFacebookAppName(string appname);

    void SetGameFacebookAppName(string appname);

    /// <summary>What isn't given is empty.</summary>
    void LogEvent(string eventName, string valueToSum, string info);
}
