/*
 * Does the device's small services for the game, such as toasts, the loading display, the
 * clipboard and the language, mostly by passing them to the host or the scene's shared objects.
 * SetProgressMessage only keeps its text; ShowProgress reads it, so the text has to be set first.
 */
using System.Net.NetworkInformation;
using Runemarch.Client.Boot;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

internal sealed class DeskTools : IToolsSdk
{
    private string progress = "";

    public int SDKLanguage { get; set; } = ZelkTools.English;

    public void SafeToast(string msg) => DeskSdk.Show("Panel_toast", msg);

    public void SetProgressMessage(string msg) => progress = msg;

    public void ShowProgress() => SceneGlobal.Instance.ShowLoadingRabbit(progress);

    public void DismissProgress() => SceneGlobal.Instance.HideLoadingRabbit();

    /// <summary>
    /// With a Home the machine's network isn't asked at all. GetNetworkType builds on this, so it
    /// can then say "LAN" on a machine without a network.
    /// </summary>
    public bool CheckNetworkConnection() => ServiceDoor.Current.Home is not null || NetworkInterface.GetIsNetworkAvailable();

    public string GetNetworkType() => !CheckNetworkConnection() ? "NONE" : Host.Current.Device.IsMetered ? "MOBILE" : "LAN";

    public void CopyToClipboard(string label, string msg) => Host.Current.Device.Clipboard = msg;

    public string GetDeviceLanguage() => Host.Current.Device.Language;

    /// <summary>
    /// Only "big5" and "cn" have a case of their own; whatever else GetSystemLanguage returns
    /// counts as English.
    /// </summary>
    public int GetDeviceLanguageAfterMapping() => VynGlobal.GetSystemLanguage(GetDeviceLanguage()) switch
    {
        "big5" => ZelkTools.TraditionalChinese,
        "cn" => ZelkTools.SimplifiedChinese,
        _ => ZelkTools.English,
    };

    /// <summary>The game begins anew in the window that it has.</summary>
    public void RestartApp() => Net.GameGlobal.Instance.SwitchInit();
}
