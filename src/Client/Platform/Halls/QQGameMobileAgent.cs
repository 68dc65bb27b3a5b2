/*
 * Sends login, pay, share and report requests to the mobile hall's plug-in and hands its login
 * answers to one delegate. Instance builds the component on first use, on a scene object called
 * ObjectName, because the plug-in is told that name and OnResponse as the place to answer to.
 * InitAgent has to find the plug-in first, then InitPlugin(appID) sets isInit; until both are done
 * the send methods do nothing. An answer enters at OnResponse, is read from JSON by Read and goes
 * out through OnResponseJsonEvent.
 */
using System.Text.Json;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The plug-in of the mobile hall. It answers by a JSON text to the object and method that it was given.</summary>
public interface IMobileHallSdk
{
    void InitPlugin(string appID, string bundleID, string objectName, string methodName);

    int sendLoginRequest(string gameType, int loginType, string ticketType, int forceLogin);

    int sendPayRequest(string gameType, int loginType, string openID, string openKey, string payUrl);

    int sendShareRequest(string gameType, string title, string summary, string targetUrl, string iconUrl);

    int sendReportRequest(int eventID, int resultCode, string resultMsg);

    /// <summary>Echoes the text.</summary>
    void OnSendMessage(string objectName, string methodName, string text);

    void StartActivity();
}

/// <summary>No record: its text must not show the key.</summary>
public sealed class ResponseLoginData
{
    /// <summary>
    /// The serializer matches JSON members by exact case here, so these names must stay lower case.
    /// A missing member keeps its default: {"result":0} gives an empty openid.
    /// </summary>
    public int result { get; init; }

    public string openid { get; init; } = "";

    public string openkey { get; init; } = "";

    public string pf { get; init; } = "";
}

/// <summary>Calls the mobile hall's plug-in and takes its answers. Without the plug-in nothing happens.</summary>
public sealed class QQGameMobileAgent : Component
{
    public const string CB_RESPONSE_METHOD_NAME = nameof(OnResponse);

    private const string ObjectName = nameof(QQGameMobileAgent);

    private static readonly WorldValue<QQGameMobileAgent?> instance = new();
    /// <summary>
    /// Turns a null in a text member into a JsonException, so {"openid":null} counts as unreadable
    /// in Read instead of putting null into a string declared as not null.
    /// </summary>
    private static readonly JsonSerializerOptions noNulls = new() { RespectNullableAnnotations = true };

    public Action<ResponseLoginData?>? OnResponseJsonEvent;

    private IMobileHallSdk? plugin;

    public static QQGameMobileAgent Instance => instance.Value ??= Create();

    public bool isInit { get; private set; }

    /// <summary>
    /// Null until InitPlugin(appID) has run with a plug-in present. The ?. calls then yield a null
    /// code, which Report leaves unlogged.
    /// </summary>
    private IMobileHallSdk? ReadyPlugin => isInit ? plugin : null;

    /// <summary>
    /// Sdk.Current throws when nothing is installed, so IsThere is asked first. Without a plug-in a
    /// later call tries again; one that was found is kept.
    /// </summary>
    public void InitAgent() => plugin ??= Sdk<IMobileHallSdk>.IsThere ? Sdk<IMobileHallSdk>.Current : null;

    public bool IsActive() => plugin is not null;

    public void InitPlugin(string appID)
    {
        isInit |= IsActive();
        InitPlugin(appID, ObjectName, CB_RESPONSE_METHOD_NAME);
    }

    /// <summary>
    /// Leaves isInit as it is: after this overload alone the send methods still do nothing.
    /// </summary>
    public void InitPlugin(string appID, string objectName, string methodName) => plugin?.InitPlugin(appID, Product.BundleID, objectName, methodName);

    public void SendLoginRequest() => _sendLoginRequest(nameof(MobileDefine.eGameType.APK), (int)MobileDefine.eLoginType.QQ, nameof(MobileDefine.eTicketType.OPEN_ID), 0);

    public void _sendLoginRequest(string gameType, int loginType, string ticketType, int forceLogin) =>
        Report("_sendLoginRequest", ReadyPlugin?.sendLoginRequest(gameType, loginType, ticketType, forceLogin));

    public void SendPayRequest(string openID, string openKey, string payUrl) =>
        Report("SendPayRequest", ReadyPlugin?.sendPayRequest(nameof(MobileDefine.eGameType.APK), (int)MobileDefine.eLoginType.QQ, openID, openKey, payUrl));

    public void SendShareRequest(string gameType, string title, string summary, string targetUrl, string iconUrl) =>
        Report("SendShareRequest", ReadyPlugin?.sendShareRequest(gameType, title, summary, targetUrl, iconUrl));

    public void SendReportRequest(int eventID, int resultCode, string resultMsg) => Report("sendReportRequest", ReadyPlugin?.sendReportRequest(eventID, resultCode, resultMsg));

    public void SendMessageTest(string msg) => plugin?.OnSendMessage(ObjectName, CB_RESPONSE_METHOD_NAME, msg);

    public void StartActivity() => plugin?.StartActivity();

    public void OnResponse(string msg)
    {
        // Not the text itself: it holds the key.
        Log.Info("The hall has answered.");
        // The text "null" parses without a fault but yields no object, so it ends at the same
        // error as broken JSON.
        if (msg.Length == 0)
            Log.Error("empty data");
        else if (Read(msg) is { } data)
            OnResponseJsonEvent?.Invoke(data);
        else
            Log.Error("not json format");
    }

    protected override void OnStart() => InitAgent();

    private static QQGameMobileAgent Create()
    {
        Log.Info("QQGameMobileAgent create.");
        var agent = new SceneObject(ObjectName) { Survives = true }.Add<QQGameMobileAgent>();
        // Done at once, so that a caller of Instance need not wait for OnStart. The second call
        // there changes nothing once a plug-in is held.
        agent.InitAgent();
        return agent;
    }

    private static void Report(string call, int? code)
    {
        if (code is not null)
            Log.Info("{0}, code: {1} ", call, code);
    }

    private static ResponseLoginData? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<ResponseLoginData>(text, noNulls);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
