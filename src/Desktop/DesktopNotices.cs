/*
 * Shows notices by running notify-send when a one-shot timer runs out. Find makes an instance only
 * on Linux with the command on the PATH. The schedule methods all end in scheduleNotification,
 * which keeps one timer for each request code in waiting; cancelling or disposing stops those
 * still pending.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Runemarch.Client;
using Runemarch.Client.Platform;

namespace Runemarch.Desktop;

/// <summary>The notices of a Linux desktop, through its own command. They are plain text, and end with the program.</summary>
internal sealed class DesktopNotices(string command) : INotificationSdk, IDisposable
{
    /// <summary>
    /// The reference also keeps a pending timer from being garbage collected. An entry stays after
    /// its notice was shown, until its code is cancelled or used again.
    /// </summary>
    private readonly ConcurrentDictionary<int, Timer> waiting = new();

    // A desktop has neither lights nor a motor.
    public bool LightsEnable { get; set; }

    public bool VibrateEnable { get; set; }

    /// <summary>
    /// Read when a notice is shown, so a change also affects those already scheduled.
    /// </summary>
    public bool SoundEnable { get; set; } = true;

    /// <summary>Null where there is no such command.</summary>
    public static DesktopNotices? Find() =>
        OperatingSystem.IsLinux() && (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Where(Path.IsPathRooted)
            .Select(static folder => Path.Combine(folder, "notify-send")).FirstOrDefault(File.Exists) is { } command
            ? new DesktopNotices(command)
            : null;

    public int scheduleNotification(int seconds, string title, string subtitle, string tickerText, string extraData, int requestCode)
    {
        // Forty days in seconds. A Timer throws for waits beyond about 49 days; negative waits
        // become 0 and fire at once.
        const int longestWait = 40 * 24 * 3600;
        // Replacing the entry alone would leave the old timer running, and both notices would
        // appear.
        cancelNotification(requestCode);
        waiting[requestCode] = new Timer(_ => Show(title, subtitle), null, TimeSpan.FromSeconds(Math.Clamp(seconds, 0, longestWait)), Timeout.InfiniteTimeSpan);
        return requestCode;
    }

    public int scheduleNotificationWithBigPicture(int seconds, string title, string subtitle, string tickerText, string extraData, int requestCode) =>
        scheduleNotification(seconds, title, subtitle, tickerText, extraData, requestCode);

    public int scheduleNotificationWithCustomView(int seconds, string title, string subtitle, string tickerText, string extraData, int requestCode) =>
        scheduleNotification(seconds, title, subtitle, tickerText, extraData, requestCode);

    /// <summary>
    /// The big title and content become the notice; the subtitle takes the ticker's place, which
    /// isn't shown.
    /// </summary>
    public int scheduleNotificationWithBigText(int seconds, string title, string subtitle, string bigTitle, string bigContent, int requestCode) =>
        scheduleNotification(seconds, bigTitle, bigContent, subtitle, "", requestCode);

    public void cancelNotification(int id)
    {
        if (waiting.TryRemove(id, out var timer))
            timer.Dispose();
    }

    public void cancelAllNotifications()
    {
        // Keys is a snapshot, so entries can be removed during the loop.
        foreach (var id in waiting.Keys)
            cancelNotification(id);
    }

    public void Dispose() => cancelAllNotifications();

    private void Show(string title, string text)
    {
        try
        {
            // After the "--" a title that begins with a dash is still read as text. Dispose
            // releases only the handle, and the command runs on.
            Process.Start(command, ["--app-name=" + Product.Name, $"--hint=boolean:suppress-sound:{(SoundEnable ? "false" : "true")}", "--", title, text]).Dispose();
        }
        catch (System.ComponentModel.Win32Exception)
        {
            // It was there at the start. A notice that is lost costs nothing.
        }
    }
}
