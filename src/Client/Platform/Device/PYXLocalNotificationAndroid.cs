/*
 * Puts a static front before the device's notification plug-in, so that callers needn't know
 * whether there is one. Each call goes through GetPluginObject, which gives null where no plug-in
 * is registered; then scheduling returns None, switches read as false, and setting or cancelling
 * does nothing. The four ways to schedule differ only in the plug-in method they call, and all
 * pass their request code through CodeOf first.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Shows notices on the device, some time from now. Each gives the id by which it can be taken back.</summary>
public interface INotificationSdk
{
    bool LightsEnable { get; set; }

    bool SoundEnable { get; set; }

    bool VibrateEnable { get; set; }

    int scheduleNotification(int seconds, string title, string subtitle, string tickerText, string extraData, int requestCode);

    int scheduleNotificationWithBigPicture(int seconds, string title, string subtitle, string tickerText, string extraData, int requestCode);

    int scheduleNotificationWithBigText(int seconds, string title, string subtitle, string bigTitle, string bigContent, int requestCode);

    int scheduleNotificationWithCustomView(int seconds, string title, string subtitle, string tickerText, string extraData, int requestCode);

    void cancelNotification(int id);

    void cancelAllNotifications();
}

/// <summary>The device's notices. Where it has none, nothing happens.</summary>
public static class PYXLocalNotificationAndroid
{
    /// <summary>As a request code: any will do. As an id: nothing was scheduled.</summary>
    public const int None = -1;

    /// <summary>The settings show their switches only where this holds.</summary>
    public static bool CanUse() => Sdk<INotificationSdk>.IsThere;

    /// <summary>
    /// Asks CanUse before it reads Current, and so turns a missing plug-in into a null that the
    /// callers' ?. can skip.
    /// </summary>
    public static INotificationSdk? GetPluginObject() => CanUse() ? Sdk<INotificationSdk>.Current : null;

    /// <summary>The plug-in comes with the program's start: this only says whether it did.</summary>
    public static bool InitNotification() => CanUse();

    /// <summary>
    /// None plays both parts here: as the default argument it asks for a random code, as the result
    /// it says that there was no plug-in to call.
    /// </summary>
    public static int scheduleNotification(int secondsFromNow, string title, string subtitle, string tickerText, string extraData, int requestCode = None) =>
        GetPluginObject()?.scheduleNotification(secondsFromNow, title, subtitle, tickerText, extraData, CodeOf(requestCode)) ?? None;

    public static int notificationWithBigPicture(int secondsFromNow, string title, string subtitle, string tickerText, string extraData, int requestCode = None) =>
        GetPluginObject()?.scheduleNotificationWithBigPicture(secondsFromNow, title, subtitle, tickerText, extraData, CodeOf(requestCode)) ?? None;

    /// <summary>
    /// The big title and the big content stand where the other kinds take the ticker text and the
    /// extra data.
    /// </summary>
    public static int notificationWithBigText(int secondsFromNow, string title, string subtitle, string bigTitle, string bigContent, int requestCode = None) =>
        GetPluginObject()?.scheduleNotificationWithBigText(secondsFromNow, title, subtitle, bigTitle, bigContent, CodeOf(requestCode)) ?? None;

    public static int notificationWithCustomView(int secondsFromNow, string title, string subtitle, string tickerText, string extraData, int requestCode = None) =>
        GetPluginObject()?.scheduleNotificationWithCustomView(secondsFromNow, title, subtitle, tickerText, extraData, CodeOf(requestCode)) ?? None;

    public static void cancelNotification(int id) => GetPluginObject()?.cancelNotification(id);

    public static void cancelAllNotifications() => GetPluginObject()?.cancelAllNotifications();

    public static void SetLightsEnable(bool enable) => GetPluginObject()?.LightsEnable = enable;

    public static void SetSoundEnable(bool enable) => GetPluginObject()?.SoundEnable = enable;

    public static void SetVibrateEnable(bool enable) => GetPluginObject()?.VibrateEnable = enable;

    /// <summary>
    /// The pattern fails on null too, so false means either switched off or no plug-in.
    /// </summary>
    public static bool GetLightsEnable() => GetPluginObject() is { LightsEnable: true };

    public static bool GetSoundEnable() => GetPluginObject() is { SoundEnable: true };

    public static bool GetVibrateEnable() => GetPluginObject() is { VibrateEnable: true };

    /// <summary>
    /// Only None (-1) is replaced, by a random number from 0 up, and each such call draws anew; 7
    /// stays 7. NotificationMgr uses the same rule to choose the ids of its queue.
    /// </summary>
    internal static int CodeOf(int requestCode) => requestCode == None ? World.Current.Chance.Range(0, int.MaxValue) : requestCode;
}
