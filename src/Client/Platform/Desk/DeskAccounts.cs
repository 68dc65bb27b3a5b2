using System.Collections;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

public enum AccountPage
{
    /// <summary>The accounts of this machine.</summary>
    Choose,
    SignIn,
    Create,
    Password,
}

/// <summary>What the account panel shall show.</summary>
/// <param name="Problem">Why it is shown, or shown again.</param>
public sealed record AccountQuestion(AccountPage Page, string Problem = "", HomeAccount[]? Accounts = null);

/// <summary>
/// Who plays on this machine. At its own server an account is an id and nothing else; at any other it has a password,
/// which only the system's keyring keeps.
/// </summary>
public sealed partial class DeskAccounts : ILoginSdk, IAccountSdk
{
    public const string PanelName = "Panel_account";

    private const string DeviceKey = "Sdk_DeviceID";
    private const string SettingKey = "Sdk_Setting_";
    private const int DeviceIDLength = 32;

    private static readonly WorldValue<DeskAccounts> instance = new(static () => new DeskAccounts());

    private string? serviceURL;

    public static DeskAccounts Instance => instance.Value;

    public string ServiceURL
    {
        get => serviceURL ?? Door.Address;
        set => serviceURL = value.TrimEnd('/');
    }

    public string DSSDownloadURL { get; set; } = "";

    public string DSSUploadURL { get; set; } = "";

    public string ImagePersonalUploadURL { get; set; } = "";

    public string ImageMessageUploadURL { get; set; } = "";

    /// <summary>Of the account that signed in last at this server.</summary>
    public string PlayerID => DeskSdk.Store.GetText(KeyOf("Sdk_PlayerID"));

    public string PYXUID => PlayerID;

    public string OneClickPassword => Host.Current.Credentials.Get(KeyOf("Sdk_Password")) ?? "";

    public string DeviceID
    {
        get
        {
            if (!DeskSdk.Store.Has(DeviceKey))
                DeskSdk.Store.Set(DeviceKey, RandomNumberGenerator.GetHexString(DeviceIDLength, lowercase: true));
            return DeskSdk.Store.GetText(DeviceKey);
        }
    }

    public string AccessToken { get; private set; } = "";

    public bool IsNewAccount { get; private set; }

    public string LoginSession { get; private set; } = "";

    // The service knows no pass keys and no nicknames, and binds no other platform.
    public string PassKey => "";

    public string Nickname => "";

    public string IsBindResult => "0";

    public string IsBindPlatform => "";

    private static ServiceDoor Door => ServiceDoor.Current;

    private static bool IsAtHome => Door.Home is not null;

    /// <summary>Asks the server's web side in the name of the signed-in account; read the answer with <see cref="JsonMembers.Parse"/>.</summary>
    /// <param name="path">Begins with a slash.</param>
    public WebExchange Ask(string path, WebForm form) => Door.Ask(ServiceURL + path, form.Add("session", LoginSession));

    public void ClearInfoForLogin() => (AccessToken, LoginSession) = ("", "");

    /// <summary>The account itself stays at its server.</summary>
    public void ClearZelkInfoForLogin()
    {
        ClearInfoForLogin();
        Remember("", "");
        Answer(ZelkPlatform.ZELK_PLATFORM_MSG_CLEAR_USERINFO);
    }

    public void SetValue_SystemSetting(string key, string value) => DeskSdk.Store.Set(SettingKey + key, value);

    public string GetValue_SystemSetting(string key) => DeskSdk.Store.GetText(SettingKey + key);

    public void AdditionalZelkProtocol(int addition_cmd, string[] args)
    {
        const string notSignedIn = "1";
        if (addition_cmd != (int)eNetCmd_Extended.RequestPlayerInfos)
        {
            DeskSdk.NotAvailable();
        }
        else if (LoginSession.Length == 0)
        {
            Answer(ZelkPlatform.ZELK_PLATFORM_MSG_ERROR, notSignedIn);
        }
        else
        {
            var reply = new JsonObject { ["reply"] = (int)eNetCmd_Extended.RequestPlayerInfos_reply, ["status"] = 0, ["0"] = PlayerID, ["1"] = Nickname, ["2"] = Product.Name };
            Answer(ZelkPlatform.ZELK_PLATFORM_MSG_ADD_PROTOCOL, reply.ToJsonString());
        }
    }

    public void AdditionalGameProtocol(int addition_cmd, string[] args) => DeskSdk.NotAvailable();

    public void AdditionalApiProtocol(int addition_cmd, string[] args) => DeskSdk.NotAvailable();

    public void UseSystemData(bool enable) => DeskSdk.NotAvailable();

    public void WebBillingTest_SendTradeData() => DeskSdk.NotAvailable();

    public void LoginByFacebook(string[] permission, bool updateToken) => DeskSdk.NotAvailable();

    public void LoginByQuorvexFacebook(string[] permission, bool updateToken) => DeskSdk.NotAvailable();

    public void BindByFacebook(string[]? permission, bool replace) => DeskSdk.NotAvailable();

    public void BindByQuorvexFacebook(string[]? permission, bool replace) => DeskSdk.NotAvailable();

    public void RequestSetNickname() => DeskSdk.NotAvailable();

    public void CheckRequestSetNickname(string pid, string name) => DeskSdk.NotAvailable();

    public void SetNickname(string pid, string name) => DeskSdk.NotAvailable();

    public void GetNickname(string pid) => DeskSdk.NotAvailable();

    public void GetIsBind(string pid) => DeskSdk.NotAvailable();

    private static void Answer(string message, params string[] args) => Zelk.Answer(Zelk.PLATFORM_ZELK_AGENT, message, args);

    private static IEnumerator coAwait(Task task)
    {
        // The server is another thread: no sign-in depends on how fast it was.
        do
            yield return null;
        while (!task.IsCompleted);
    }

    /// <summary>A password goes to the server that it was chosen for, and to no other.</summary>
    internal string KeyOf(string name) => IsAtHome ? name : $"{name}@{ServiceURL}";

    private void Remember(string playerID, string password)
    {
        DeskSdk.Store.Set(KeyOf("Sdk_PlayerID"), playerID);
        if (!IsAtHome)
            Host.Current.Credentials.Set(KeyOf("Sdk_Password"), password);
        ClientPrefs.Save();
    }
}
