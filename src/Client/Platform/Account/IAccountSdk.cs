/*
 * Sets out, as interfaces split by concern, what the game may ask of the account SDK: signing in,
 * account settings, media, web panels, device tools and permissions. Callers reach an
 * implementation through Sdk<T>.Current, as LoginMgr does for ILoginSdk. Many members come in two
 * halves, a void method that starts something and a property or getter that reads what the SDK
 * holds now. A void return therefore says nothing about success.
 */
namespace Runemarch.Client.Platform;

// What the game calls on the device's account SDK. Every call returns at once; what takes time is answered by a text to Zelk.

public interface ILoginSdk
{
    string ServiceURL { get; set; }

    string DSSDownloadURL { get; set; }

    /// <summary>
    /// Write-only, as are the two image addresses below; of the DSS pair, only the download address
    /// can be read back.
    /// </summary>
    string DSSUploadURL { set; }

    string ImagePersonalUploadURL { set; }

    string ImageMessageUploadURL { set; }

    string PYXUID { get; }

    string PlayerID { get; }

    string DeviceID { get; }

    string OneClickPassword { get; }

    string AccessToken { get; }

    bool IsNewAccount { get; }

    /// <summary>Empty while nobody is signed in.</summary>
    string LoginSession { get; }

    string PassKey { get; }

    string Nickname { get; }

    /// <summary>
    /// A text despite its name, so it cannot be tested as a bool.
    /// </summary>
    string IsBindResult { get; }

    string IsBindPlatform { get; }

    void ClearInfoForLogin();

    void ClearZelkInfoForLogin();

    void LoginByOneClick();

    void LoginByOneClickV2();

    void LoginByPlayerIDWithPassword(string playerid, string password);

    void LoginByFacebook(string[] permission, bool updateToken);

    void LoginByQuorvexFacebook(string[] permission, bool updateToken);

    /// <summary>
    /// Permission may be null here, unlike in the login calls, so an implementation has to cope
    /// with a missing list.
    /// </summary>
    void BindByFacebook(string[]? permission, bool replace);

    void BindByQuorvexFacebook(string[]? permission, bool replace);

    void RequestSetNickname();

    void CheckRequestSetNickname(string pid, string name);

    void SetNickname(string pid, string name);

    /// <summary>
    /// Hands nothing back. The name is read from the Nickname property, which takes no pid, so
    /// reading it straight after this call may give what was there before.
    /// </summary>
    void GetNickname(string pid);

    void GetIsBind(string pid);
}

public interface IAccountSdk
{
    void ModifyZelkPassword(string pass, string newpass, string confirmnewpass);

    void OpenLoginAccountPanel();

    void OpenModifyPasswordPanel();

    void UseSystemData(bool enable);

    void WebBillingTest_SendTradeData();

    /// <summary>
    /// This and the two calls below share one shape, a command number with its arguments as text;
    /// the caller has to turn numbers into text first and keep their order.
    /// </summary>
    void AdditionalZelkProtocol(int addition_cmd, string[] args);

    void AdditionalGameProtocol(int addition_cmd, string[] args);

    void AdditionalApiProtocol(int addition_cmd, string[] args);

    void SetValue_SystemSetting(string key, string value);

    string GetValue_SystemSetting(string key);
}

/// <summary>Spoken messages and pictures that the account service keeps.</summary>
public interface IMediaSdk
{
    /// <param name="sec">Null records until it is stopped.</param>
    void RecordStart_SyncLock(int? sec);

    void RecordStop_SyncLock();

    void RecordCancel_SyncLock();

    void DownloadAndPlayFile(string downloadKey);

    void AdjustVolumeShowUI();

    int GetMAXVolume();

    int GetVolume();

    void SetVolume(int v);

    void SetVoiceVolume(int v);

    void UploadPersonalImage(string kind, string serverID, string characterID, byte[] imageData);

    /// <summary>
    /// Takes both sizes from the caller as encoded bytes, in the order large, small; swapped arrays
    /// would still compile.
    /// </summary>
    void UploadMessageImage(byte[] largeImage, byte[] smallImage);
}

public interface IMakerWebSdk
{
    void StartPYXWeb(string nickname, string setid, string redirectno, string lan, string ctype, string characterid);

    void StartWebBilling(string nickname, string setid, string lan, string ctype);

    void CloseAllPanell();

    void OpenDevLoginPanel();

    void GameFC_OpenMainFrame();

    void GameFC_OpenWebFrame();

    void OpenFirstLoginPanel();

    void OpenLoginPYXAccountPanel();

    void OpenCreatePYXAccountPanel();

    void OpenModifyPYXPasswordPanel();

    void OpenForgotWebview();

    void OpenGetBackPanel();
}

public interface IToolsSdk
{
    int SDKLanguage { get; set; }

    void SafeToast(string msg);

    void SetProgressMessage(string msg);

    void ShowProgress();

    void DismissProgress();

    bool CheckNetworkConnection();

    string GetNetworkType();

    void CopyToClipboard(string label, string msg);

    string GetDeviceLanguage();

    /// <summary>
    /// Gives a number where GetDeviceLanguage gives a text, so the two results cannot be compared
    /// directly.
    /// </summary>
    int GetDeviceLanguageAfterMapping();

    void RestartApp();
}

public interface IPermissionSdk
{
    /// <summary>
    /// Returns before the player has answered, so the outcome has to be learned later, for example
    /// with CheckPermission.
    /// </summary>
    void RequestPermission(string permission);

    void RequestPermissions(string[] permissions);

    bool CheckPermission(string permission);

    void OpenPermissionSetting();
}
