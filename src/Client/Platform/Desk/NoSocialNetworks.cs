/*
 * Serves three networks' interfaces with one class that holds no state, so each interface can be
 * given an instance of its own. Questions are answered with empty values on the spot. Actions are
 * refused through the agent of their own network, with the name of the call and the common error
 * code, and the settings do nothing.
 */
using Runemarch.Client.Framework;

namespace Runemarch.Client.Platform;

/// <summary>A desktop reaches no social network: what would be posted or asked is refused, lists are empty, settings have nothing to set.</summary>
internal sealed class NoSocialNetworks : IFacebookSdk, ITwitterSdk, IInstagramSdk
{
    public bool IsBindFacebook() => false;

    public string GetGameFBUserID() => "";

    public string[] GetFriendList() => [];

    public string GetFriendName(string uid) => "";

    /// <summary>Nothing is posted, and the game hears so; but the player gets the picture as a file.</summary>
    public void SharePhoto(byte[] imageData)
    {
        // Without picture data there is nothing to keep, so this is an ordinary refusal, toast
        // included.
        if (imageData.Length == 0)
        {
            RefuseFacebook(FacebookPlatform.SHAREPHOTO_API);
            return;
        }
        // Keep gives the path of the file, or null when there is none; the player is told in
        // either case.
        DeskSdk.Say(ScreenPicture.Keep(ScreenPicture.SharedName, imageData) is { } path ? SdkText.PictureSaved.Read(path) : SdkText.PictureNotSaved.Read());
        // Answers directly, not through RefuseFacebook, which would add a toast that the service
        // isn't available to the message just shown.
        Zelk.Answer(Zelk.PLATFORM_FACEBOOK_AGENT, FacebookPlatform.FACEBOOK_PLATFORM_CALLBACK_ONERROR_MSG, FacebookPlatform.SHAREPHOTO_API, DeskSdk.NotAvailableCode);
    }

    public void ShareLink(string appLinkUrl) => RefuseFacebook(FacebookPlatform.SHARER_API);

    public void RequestFriendList() => RefuseFacebook(FacebookPlatform.FRIENDLIST_API);

    public void GetGameRequestList() => RefuseFacebook(FacebookPlatform.SEND_REQUEST_DATA_API);

    public void DeleteGameRequest(string requestID) => RefuseFacebook(FacebookPlatform.DELETE_REQUEST);

    public void SendGameRequest(string title, string message, bool repeatInvite) => RefuseFacebook(FacebookPlatform.SEND_GAME_REQUEST_API);

    public void GameRequest(string message) => RefuseFacebook(FacebookPlatform.SEND_GAME_REQUEST_API);

    /// <summary>
    /// Two interfaces have a LogOut of the same form. Written explicitly, each can answer through
    /// its own network's agent; a single public method would serve both with one answer.
    /// </summary>
    void IFacebookSdk.LogOut() => RefuseFacebook(FacebookPlatform.LOGIN_API);

    public void Compose(string message, string imgPath) => RefuseTwitter(TwitterPlatform.COMPOSE_API);

    void ITwitterSdk.LogOut() => RefuseTwitter(TwitterPlatform.LOGIN_API);

    /// <summary>
    /// Instagram's SharePhoto takes a path and Facebook's takes bytes, so the argument's type picks
    /// the method. This one keeps no file for the player.
    /// </summary>
    public void SharePhoto(string imgPath) => DeskSdk.NotAvailable(
        Zelk.PLATFORM_INSTAGRAM_AGENT, InstagramPlatform.INSTAGRAM_PLATFORM_CALLBACK_ONERROR_MSG, InstagramPlatform.SHAREPHOTO_API, DeskSdk.NotAvailableCode);

    /// <summary>
    /// From here to LogEvent the calls are silent: a refusal would show the player a toast for
    /// something that only the game asked for.
    /// </summary>
    public void SetDoubleLogin(bool flag)
    {
    }

    public void SetLoginFacebookAppId(string appid)
    {
    }

    public void SetGameFacebookAppId(string appid)
    {
    }

    public void SetLoginFacebookAppName(string appname)
    {
    }

    public void SetGameFacebookAppName(string appname)
    {
    }

    public void LogEvent(string eventName, string valueToSum, string info)
    {
    }

    private static void RefuseFacebook(string call) =>
        DeskSdk.NotAvailable(Zelk.PLATFORM_FACEBOOK_AGENT, FacebookPlatform.FACEBOOK_PLATFORM_CALLBACK_ONERROR_MSG, call, DeskSdk.NotAvailableCode);

    private static void RefuseTwitter(string call) =>
        DeskSdk.NotAvailable(Zelk.PLATFORM_TWITTER_AGENT, TwitterPlatform.TWITTER_PLATFORM_CALLBACK_ONERROR_MSG, call, DeskSdk.NotAvailableCode);
}
