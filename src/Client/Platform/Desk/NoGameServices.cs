/*
 * Refuses the achievement calls with one common answer, and turns notices into local
 * notifications. The variants with a picture or an address end in the plain Notify, so the time is
 * reckoned in one place. The notifyID given there is what CancelNotify later cancels by.
 */
namespace Runemarch.Client.Platform;

/// <summary>Nobody keeps achievements for a desktop. Notices go to its own, where it has them.</summary>
internal sealed class NoGameServices : IGameServicesSdk
{
    public void InitGooglePlayApi() => Refuse();

    public void ShowArchievemet() => Refuse();

    public void UnlockAchievement(string achievementId, bool showsCompletionNotification) => Refuse();

    public void IncrementAchievements(string achievementId, int steps) => Refuse();

    /// <param name="time">Milliseconds since 1970.</param>
    public void Notify(string iconName, int notifyID, string title, string msg, long time)
    {
        // Turns a point in time into a delay in whole seconds: 90,500 milliseconds ahead gives 90,
        // and a time gone by gives 0. The upper bound keeps the cast to int from overflowing.
        var seconds = Math.Clamp((time - ZelkTools.CurrentTimeMillis()) / 1000, 0, int.MaxValue);
        PYXLocalNotificationAndroid.scheduleNotification((int)seconds, title, msg, msg, "", notifyID);
    }

    public void NotifyWithImage(string iconName, int notifyID, string title, string msg, long time, byte[] imageData) => Notify(iconName, notifyID, title, msg, time);

    /// <summary>
    /// The address isn't opened by the notice; it only stands as a second line of its text.
    /// </summary>
    public void NotifyWithURL(string iconName, int notifyID, string title, string msg, long time, string url) => Notify(iconName, notifyID, title, $"{msg}\n{url}", time);

    public void CancelNotify(int notifyID) => PYXLocalNotificationAndroid.cancelNotification(notifyID);

    public void CancelAllNotify() => PYXLocalNotificationAndroid.cancelAllNotifications();

    private static void Refuse() => DeskSdk.NotAvailable(Zelk.PLATFORM_GOOGLE_AGENT, GooglePlatform.GOOGLE_PLATFORM_GOOGLE_PLAY_API_INIT_RESULT_MSG, "0");
}
