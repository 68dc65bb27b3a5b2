using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Small services of the device, through the SDK.</summary>
public static class ZelkTools
{
    public const int TraditionalChinese = 41;
    public const int SimplifiedChinese = 40;
    public const int English = 10;

    public static readonly DateTime Jan1st1970 = DateTime.UnixEpoch;

    private static IToolsSdk _pyxTools => Sdk<IToolsSdk>.Current;

    public static void SafeToast(string msg) => _pyxTools.SafeToast(msg);

    public static void ShowProgress(string msg)
    {
        _pyxTools.SetProgressMessage(msg);
        _pyxTools.ShowProgress();
    }

    public static void DismissProgress() => _pyxTools.DismissProgress();

    public static bool CheckNetworkConnection() => _pyxTools.CheckNetworkConnection();

    public static string GetNetworkType() => _pyxTools.GetNetworkType();

    public static void CopyToClipboard(string msg) => CopyToClipboard("Zelk", msg);

    public static void CopyToClipboard(string label, string msg) => _pyxTools.CopyToClipboard(label, msg);

    public static string GetDeviceLanguage() => _pyxTools.GetDeviceLanguage();

    public static int GetDeviceLanguageAfterMapping() => _pyxTools.GetDeviceLanguageAfterMapping();

    public static void SetSDKLanguage(int language) => _pyxTools.SDKLanguage = language;

    public static int GetSDKLanguage() => _pyxTools.SDKLanguage;

    public static void RestartApp() => _pyxTools.RestartApp();

    public static long CurrentTimeMillis() => DateTimeToMillis(DateTime.SpecifyKind(Time.UtcNow, DateTimeKind.Utc));

    public static long DateTimeToMillis(DateTime dateTime)
    {
        var utc = dateTime.Kind == DateTimeKind.Utc
            ? dateTime
            : dateTime - World.Current.Clock.TimeZone.GetUtcOffset(DateTime.SpecifyKind(dateTime, DateTimeKind.Unspecified));
        return (utc.Ticks - Jan1st1970.Ticks) / TimeSpan.TicksPerMillisecond;
    }
}
