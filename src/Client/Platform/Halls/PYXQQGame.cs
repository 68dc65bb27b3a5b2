/*
 * Links the game to the PC hall that started it. Init reads the id, the key and the connection
 * name from the command line; coConnectQQGame then initializes the agent if need be and connects,
 * and coSendMessage can follow. Each coroutine stores a request in a field, makes its native call
 * and waits until an agent callback or the time limit ends the request. On quitting, the hall is
 * told and the agent released.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

public sealed class QQGameConnectRequest(ulong id, float timeout) : AsyncOpBase(id, timeout)
{
    public int nAck { get; private set; }

    public int ErrorCode { get; private set; }

    public void Done(int ack, int error)
    {
        // The first answer wins: one that comes when the request is over, say a destroyed
        // connection after a success, doesn't overwrite it.
        if (!IsDone)
            (nAck, ErrorCode) = (ack, error);
        Done();
    }
}

public sealed class QQGameSendMsgRequest(ulong id, float timeout) : AsyncOpBase(id, timeout)
{
    public int nCommandID { get; private set; }

    public byte[] abData { get; private set; } = [];

    public void Done(int commandID, byte[] data)
    {
        if (!IsDone)
            (nCommandID, abData) = (commandID, data);
        Done();
    }
}

/// <summary>The link to a PC hall that has started the game: its parameters, and requests with a time limit.</summary>
public sealed class PYXQQGame : SingletonBase<PYXQQGame>
{
    private const int Connected = 0;
    private const int Failed = 1;
    private const int Destroyed = 2;
    /// <summary>
    /// Goes with the acks that carry no error code; the ack, not this number, tells how the attempt
    /// ended.
    /// </summary>
    private const int NoError = -1;

    private QQGameClientAgent? agent;
    private QQGameConnectRequest? connectReq;
    private QQGameSendMsgRequest? sendMsgReq;

    public static string appID => VynGlobal.Instance.Setup.hallAppId;

    public bool isInitialized { get; private set; }

    public string openID { get; private set; } = "";

    public string openKey { get; private set; } = "";

    /// <summary>The name of the connection.</summary>
    public string procpara { get; private set; } = "";

    /// <summary>Opens the hall's page that does what the parameter says, in a build that knows a hall.</summary>
    public static void ShowAppFrame(string param)
    {
        if (VynGlobal.Instance.Setup.hallPageUrl is { Length: > 0 } host)
            SceneGlobal.Show_Webview($"{host}/plat/social_hall/app_frame/?appid={Uri.EscapeDataString(appID)}&param={param}");
        else
            ZelkTools.SafeToast(SdkText.NotAvailable.Read());
    }

    public static Dictionary<string, string> LoadSysCommandArgs()
    {
        var parameters = new Dictionary<string, string>();
        foreach (var piece in Host.Current.Device.CommandLine.SelectMany(static argument => argument.Split(',')))
        {
            // Only pieces with exactly one equals sign count: "ID=5,Key=ab" gives two entries,
            // while "a=b=c" splits in three and is skipped. If a name comes twice, the later value
            // stays.
            if (piece.Split('=') is [var key, var value])
                parameters[key] = value;
        }
        return parameters;
    }

    public void Init()
    {
        var parameters = LoadSysCommandArgs();
        var missing = new List<string>();
        (openID, openKey, procpara) = (Take("ID"), Take("Key"), Take("PROCPARA"));
        // Missing values only cause a warning here; isReady then stays false, and the coroutines
        // end at once.
        if (missing.Count > 0)
            Log.Warn("The hall's parameters lack {0}", string.Join(", ", missing));

        string Take(string name)
        {
            // An absent name and an empty value are treated alike: both count as missing.
            var value = parameters.GetValueOrDefault(name, "");
            if (value.Length == 0)
                missing.Add(name);
            return value;
        }
    }

    public bool isReady() => openID.Length > 0 && openKey.Length > 0 && procpara.Length > 0;

    public void Clear() => openID = openKey = procpara = "";

    public bool Initialize()
    {
        // The agent is made once and kept until Release. Its callbacks read the request fields
        // when they run, so the same agent serves every later request, and an answer with no
        // request waiting is dropped.
        agent ??= new QQGameClientAgent
        {
            onConnectSucc = () => connectReq?.Done(Connected, NoError),
            onConnectFailed = code => connectReq?.Done(Failed, (int)code),
            onConnectionDestroyed = () => connectReq?.Done(Destroyed, NoError),
            onReceiveMsg = (command, _, data) => sendMsgReq?.Done(command, data),
        };
        isInitialized = agent.Initialize();
        // On a repeated call the agent refuses a second handler, so the callbacks aren't
        // registered twice.
        if (isInitialized)
            agent.AddEventHandler();
        return isInitialized;
    }

    public void Release()
    {
        // The handler must go first, since removing it needs the message object that Dispose
        // releases. A later Initialize makes a new agent.
        agent?.RemoveEventHandler();
        agent?.Dispose();
        (agent, isInitialized) = (null, false);
    }

    public bool IsConnect() => agent?.IsConnected() == true;

    public bool Connect(string connectionName) => connectionName.Length > 0 && agent?.Connect(connectionName) == true;

    public bool SendMessage(int nCommandID, byte[]? abyData) => agent?.SendMessage(nCommandID, abyData) == true;

    /// <param name="cbEvent">Gets the ack and the error code; nothing when the hall stays silent.</param>
    public IEnumerator coConnectQQGame(Action<int, int> cbEvent)
    {
        // Ends without calling cbEvent if a parameter is missing or another attempt is still
        // running.
        if (!isReady() || connectReq is not null)
            yield break;
        if (!isInitialized)
            Initialize();
        // Stored before Connect, so that a callback that comes during the call finds its request.
        var request = connectReq = AsyncOpManager.Instance.CreateManagedAsyncOp<QQGameConnectRequest>();
        Connect(procpara);
        while (!request.IsDone)
            yield return null;
        // Cleared on a timeout as well; otherwise no further attempt could start.
        connectReq = null;
        if (request.Error is null)
            cbEvent(request.nAck, request.ErrorCode);
    }

    /// <param name="cbEvent">Gets the first message that arrives afterwards, whatever it answers.</param>
    public IEnumerator coSendMessage(int commandID, byte[]? abData, Action<int, byte[]> cbEvent)
    {
        // Needs an initialized link, which coConnectQQGame sets up, and allows one message at a
        // time.
        if (!isReady() || !isInitialized || sendMsgReq is not null)
            yield break;
        var request = sendMsgReq = AsyncOpManager.Instance.CreateManagedAsyncOp<QQGameSendMsgRequest>();
        SendMessage(commandID, abData);
        while (!request.IsDone)
            yield return null;
        sendMsgReq = null;
        if (request.Error is null)
            cbEvent(request.nCommandID, request.abData);
    }

    /// <summary>
    /// The exit message needs a living agent, so it goes out before Release.
    /// </summary>
    protected override void OnCreated() => Object.Host!.Quitting += () =>
    {
        SendMessage(QQGameDefine.CS_GAME_EXIT, null);
        Release();
    };
}
