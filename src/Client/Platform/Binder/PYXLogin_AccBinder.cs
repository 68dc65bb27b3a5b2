using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Client.Boot;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The binder turns what a platform knows of a player into a login at a game server.</summary>
public sealed class PYXLogin_AccBinder(PYXPlugin plugin) : PYXLoginBase(plugin)
{
    public const int LOGIN_DEVICE_TYPE_ALL = 0;
    public const int LOGIN_DEVICE_TYPE_PC = 1000;
    public const int LOGIN_DEVICE_TYPE_ANDROID = 2000;
    public const int LOGIN_DEVICE_TYPE_IOS = 3000;

    private const string DeviceTokenKey = "qpKey";

    private bool recvLANCallback;

    private static string GameName => PYXPluginDefine.Define(PYXPluginDefine.GameName);

    public static int GetLoginDeviceID() => LOGIN_DEVICE_TYPE_ANDROID;

    public static string GetGuestDeviceToken() => Host.Current.Credentials.Get(DeviceTokenKey) ?? "";

    public void UseTokenLogin(int tokenType, string token, IEnumerable<KeyValuePair<string, string>>? args)
    {
        if (!Plugin.isInit)
        {
            Plugin.RaiseError("Init ERROR!", null);
            return;
        }
        SceneGlobal.Instance.ShowLoadingRabbit("");
        var parameters = new JsonObject { ["0"] = token, ["1"] = tokenType, ["2"] = GameName };
        foreach (var (key, value) in (args ?? []).Concat(CommonParameters()))
            parameters.Add(key, URLBuilder.Escape(value));
        Post(ePYXLoginProtocol.SERVICE_LOGIN_USE_TOKEN, parameters, OnSuccess_UseTokenLogin);
    }

    /// <summary>Ends when the binder has answered, or can't be reached.</summary>
    public IEnumerator coLaunchAppNotice()
    {
        var parameters = new JsonObject();
        foreach (var (key, value) in CommonParameters())
            parameters.Add(key, value);
        recvLANCallback = false;
        Get(ePYXLoginProtocol.SERVICE_ASKING_APK_VERSION, parameters, OnSuccess_LaunchAppNotice, (msg, data) =>
        {
            recvLANCallback = true;
            OnError_API_ALL(msg, data);
        });
        while (!recvLANCallback)
            yield return null;
    }

    public void RunBindGameIDInCustomID(string llAccount, IEnumerable<KeyValuePair<string, string>>? args)
    {
        var parameters = new JsonObject
        {
            ["0"] = llAccount,
            ["1"] = VynGlobal.Instance.Setup.bindToken,
            ["2"] = PYXPlugin.TOKEN_TYPE_INPUT,
            ["3"] = GameName,
        };
        foreach (var (key, value) in args ?? [])
            parameters.Add(key, value);
        Get(ePYXLoginProtocol.SERVICE_BIND_ACCOUNT_BY_TOKEN, parameters, OnSuccess_BindSocialAccount);
    }

    private static KeyValuePair<string, string>[] CommonParameters() =>
    [
        new("szLocLanguage", Host.Current.Device.Language),
        new("nLoginDeviceFromValue", GetLoginDeviceID().ToString(CultureInfo.InvariantCulture)),
        new("szAppVer", Product.VersionOfBattles),
        new("nLoginAppVersion", VynGlobal.Instance.buildNumber.ToString(CultureInfo.InvariantCulture)),
    ];

    private void OnSuccess_UseTokenLogin(string msg, JsonObject? data)
    {
        const ePYXLoginProtocol command = ePYXLoginProtocol.SERVICE_LOGIN_USE_TOKEN;
        if (IsReplyTo(command, data!) && data!.Text("ack") == "ok" && data!.Text("DeviceToken") is { Length: > 0 } deviceToken)
        {
            Host.Current.Credentials.Set(DeviceTokenKey, deviceToken);
            if (PYXPlugin.DebugMsg)
                Log.Info("Update DeviceToken:");
        }
        Route(command, data!);
    }

    private void OnSuccess_LaunchAppNotice(string msg, JsonObject? data)
    {
        var notice = new LaunchAppNotice();
        if (IsReplyTo(ePYXLoginProtocol.SERVICE_ASKING_APK_VERSION, data!))
        {
            Plugin.isInit |= data!.Text("ack") == "ok";
            notice.Import(data!);
        }
        else
        {
            notice.SetError(WrongReply, null);
        }
        recvLANCallback = true;
        Plugin.LAN = notice;
    }

    private void OnSuccess_BindSocialAccount(string msg, JsonObject? data) => Route(ePYXLoginProtocol.SERVICE_BIND_ACCOUNT_BY_TOKEN, data!);
}
