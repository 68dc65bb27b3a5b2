/*
 * Passes a message with a picture's path, or a logout, to the installed Twitter plug-in, which
 * must be there or the call throws. SocialPlatform takes the outcomes, under the three keys given
 * to its constructor.
 */
namespace Runemarch.Client.Platform;

public interface ITwitterSdk
{
    void Compose(string message, string imgPath);

    void LogOut();
}

public sealed class TwitterPlatform()
    : SocialPlatform<TwitterPlatform>(TWITTER_PLATFORM_CALLBACK_ONSUCCESS_MSG, TWITTER_PLATFORM_CALLBACK_ONCANCEL_MSG, TWITTER_PLATFORM_CALLBACK_ONERROR_MSG)
{
    public const string TWITTER_PLATFORM_CALLBACK_ONSUCCESS_MSG = "1";
    public const string TWITTER_PLATFORM_CALLBACK_ONCANCEL_MSG = "2";
    public const string TWITTER_PLATFORM_CALLBACK_ONERROR_MSG = "3";

    public const string LOGIN_API = "Login";
    public const string COMPOSE_API = "Compose";

    public void Compose(string message, string imgPath) => Sdk<ITwitterSdk>.Current.Compose(message, imgPath);

    public void Logout() => Sdk<ITwitterSdk>.Current.LogOut();
}
