/*
 * Forwards a picture's path to the installed Instagram plug-in, or throws if there is none; the
 * outcome arrives as one of three messages, whose keys the constructor hands to SocialPlatform.
 */
namespace Runemarch.Client.Platform;

public interface IInstagramSdk
{
    void SharePhoto(string imgPath);
}

public sealed class InstagramPlatform()
    : SocialPlatform<InstagramPlatform>(INSTAGRAM_PLATFORM_CALLBACK_ONSUCCESS_MSG, INSTAGRAM_PLATFORM_CALLBACK_ONCANCEL_MSG, INSTAGRAM_PLATFORM_CALLBACK_ONERROR_MSG)
{
    public const string INSTAGRAM_PLATFORM_CALLBACK_ONSUCCESS_MSG = "1";
    public const string INSTAGRAM_PLATFORM_CALLBACK_ONCANCEL_MSG = "2";
    public const string INSTAGRAM_PLATFORM_CALLBACK_ONERROR_MSG = "3";

    public const string SHAREPHOTO_API = "SharePhoto";

    public void SharePhoto(string imgPath) => Sdk<IInstagramSdk>.Current.SharePhoto(imgPath);
}
