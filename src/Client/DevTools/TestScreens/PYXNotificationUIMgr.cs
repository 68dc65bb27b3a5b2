using Runemarch.Client.Platform;
using Runemarch.Engine;
using static Runemarch.Client.Platform.PYXLocalNotificationAndroid;

namespace Runemarch.Client.DevTools;

/// <summary>Tries the device's notices.</summary>
public sealed class PYXNotificationUIMgr : Component
{
    private const string Title = Product.Name + " test";
    private const string Subtitle = " default notification!";
    private const string Ticker = "default";

    private int fiveSecondNotificationId = None;
    private int tenSecondNotificationId = None;
    private int num;

    private TestForm Form => Object.GetBelow<TestForm>()!;

    private string Extra => $"five-second-note - {num}";

    protected override void OnStart()
    {
        Form.ButtonHeight = 70;
        Form.Line($"PYXLocalNotificationAndroid - GetAndroidJavaObject () = {(CanUse() ? "instance" : "null")}!");
        if (CanUse())
        {
            Switch("GetLightsEnable", GetLightsEnable, SetLightsEnable);
            Switch("GetVibrateEnable", GetVibrateEnable, SetVibrateEnable);
            Switch("GetSoundEnable", GetSoundEnable, SetSoundEnable);
        }
        Button("Create 5 sec Notification", () =>
        {
            fiveSecondNotificationId = scheduleNotification(5, Title, Subtitle, Ticker, Extra);
            num++;
        });
        Button("Create 10 sec Notification ", () => tenSecondNotificationId = scheduleNotification(10, Title, Subtitle, Ticker, "ten-second-Immediately-note"));
        Button("Cancel 5 Second Notification", () => cancelNotification(fiveSecondNotificationId));
        Button("Cancel 10 Second Notification", () => cancelNotification(tenSecondNotificationId));
        Button("Cancel ALL Notification", cancelAllNotifications);
        Button("Create 5 sec notificationWithCustomView", () => fiveSecondNotificationId = notificationWithCustomView(5, Title, "notification with customView!", Ticker, Extra));
        Button("Create 5 sec notificationWithBigPicture", () => fiveSecondNotificationId = notificationWithBigPicture(5, Title, "notification with big picture!", Ticker, Extra));
        Button("Create 5 sec notificationWithBigText", () => fiveSecondNotificationId = notificationWithBigText(5, Title, "notification with big text!", Title, Extra));
    }

    protected override void OnEnabled() => Object.Host!.Paused += OnPause;

    protected override void OnDisabled() => Object.Host!.Paused -= OnPause;

    private static void OnPause(bool paused)
    {
        if (paused)
            Log.Info(" Start alarm !");
    }

    private void Switch(string name, Func<bool> read, Action<bool> write) => Form.Button(name, () => $"{name} = {read()}", () => write(!read()));

    private void Button(string caption, Action press) => Form.Button(caption, () =>
    {
        press();
        if (CanUse())
            Log.Info("{0}: the ids are {1} and {2}", caption.Trim(), fiveSecondNotificationId, tenSecondNotificationId);
        else
            ZelkTools.SafeToast(SdkText.NotAvailable.Read());
    });
}
