/*
 * Keeps notices in memory under an id until they are sent or cancelled. AddNotification queues
 * one; ForceSendNotification takes one out, turns its show time into seconds from now and passes
 * it to PYXLocalNotificationAndroid; SendAllNotification does so for the whole queue. A notice
 * scheduled without forceSend therefore stays off the device until one of those two sends runs.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <param name="showDate">On the clock that the player sees.</param>
public sealed record NotificationData(int id, int requestCode, string title, string subtitle, string tickerText, string extraData, DateTime showDate)
{
    public bool isRepeatDay { get; init; }
}

/// <summary>Collects notices, and hands them to the device together.</summary>
public sealed class NotificationMgr
{
    private static readonly WorldValue<NotificationMgr> instance = new(static () => new NotificationMgr());

    private readonly Dictionary<int, NotificationData> _notificationDatas = [];

    public static NotificationMgr Instance => instance.Value;

    public int NotificationNumber => _notificationDatas.Count;

    public void RegisterNotification() => PYXLocalNotificationAndroid.InitNotification();

    public INotificationSdk? GetPluginObject() => PYXLocalNotificationAndroid.GetPluginObject();

    public int scheduleNotification(int secondsFromNow, string title, string subtitle, string tickerText, string extraData, int requestCode, bool forceSend) =>
        scheduleNotification(Time.LocalNow.AddSeconds(secondsFromNow), title, subtitle, tickerText, extraData, requestCode, forceSend);

    public int scheduleNotification(DateTime showDate, string title, string subtitle, string tickerText, string extraData, int requestCode, bool forceSend)
    {
        var id = AddNotification(showDate, title, subtitle, tickerText, extraData, requestCode);
        if (forceSend)
            ForceSendNotification(id);
        return id;
    }

    /// <summary>
    /// The id is the request code itself, or a random one for None. If that id is queued already,
    /// the first notice stays, the new one is logged and dropped, and the id is returned all the
    /// same.
    /// </summary>
    public int AddNotification(DateTime showDate, string title, string subtitle, string tickerText, string extraData, int requestCode)
    {
        var id = PYXLocalNotificationAndroid.CodeOf(requestCode);
        if (_notificationDatas.TryAdd(id, new NotificationData(id, requestCode, title, subtitle, tickerText, extraData, showDate)))
            Log.Info("AddNotification({0}) :  {1}, {2}", id, title, subtitle);
        else
            Log.Error("Notification {0} is pending already.", id);
        return id;
    }

    public void ForceSendNotification(int id)
    {
        // Remove comes first, so a notice whose time has passed leaves the queue unsent. The cast
        // cuts fractions: 0.9 seconds becomes 0 and isn't sent, 1.9 becomes 1.
        if (_notificationDatas.Remove(id, out var notice) && (int)(notice.showDate - Time.LocalNow).TotalSeconds is > 0 and var seconds)
            PYXLocalNotificationAndroid.scheduleNotification(seconds, notice.title, notice.subtitle, notice.tickerText, notice.extraData, notice.requestCode);
    }

    public void SendAllNotification()
    {
        // Walks a copy of the keys, because each send removes its entry from the dictionary.
        foreach (var id in _notificationDatas.Keys.ToArray())
            ForceSendNotification(id);
    }

    public void cancelAllNotifications()
    {
        PYXLocalNotificationAndroid.cancelAllNotifications();
        _notificationDatas.Clear();
    }
}
