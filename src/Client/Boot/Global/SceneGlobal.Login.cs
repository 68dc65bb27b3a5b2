using System.Collections;
using System.Globalization;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

// The way from an account to a running game, for the first login and for every one after a lost connection.
public sealed partial class SceneGlobal
{
    private const float StepTimeout = 30;
    private const int LeftBattleNote = 13;
    private const string TypedAccountCode = "TryLogin";

    private static readonly WorldValue<Credentials> credentials = new(static () => new Credentials());

    private sealed class Credentials
    {
        public eLoginState State = eLoginState.Title;
        public eLoginType Type;
        public string Account = "";
        public string Password = "";
        public string AuthCode = "";
        public string Address = "";
        public int Port;
    }

    public static eLoginState LoginState
    {
        get => credentials.Value.State;
        set => credentials.Value.State = value;
    }

    public static eLoginType LoginType
    {
        get => credentials.Value.Type;
        set => credentials.Value.Type = value;
    }

    public static string UserAccount => credentials.Value.Account;

    public static string UserPassword => credentials.Value.Password;

    public static string UserAuthCode => credentials.Value.AuthCode;

    public static string ConnectAddress => credentials.Value.Address;

    public static int ConnectPort => credentials.Value.Port;

    /// <summary>Counts the logouts: tasks that were queued before one end at once.</summary>
    public int Stay { get; private set; }

    /// <summary>Begins a login with the stored credentials, unless one is under way or done.</summary>
    public void LoginServer()
    {
        if (LoginState <= eLoginState.Login_Fail)
            CoroutineWorker.AddOrderedTask(coLoginProcess(Stay, isAsked: true));
    }

    public void SetLoginInfo(string account, string authCode)
    {
        credentials.Value.Account = account;
        credentials.Value.AuthCode = authCode;
    }

    public void SetPXNLoginInfo(string loginID, string password, string authCode)
    {
        SetLoginInfo(loginID, authCode);
        credentials.Value.Password = password;
    }

    public void SetLoginServer(string address, int port)
    {
        credentials.Value.Address = address;
        credentials.Value.Port = port;
    }

    public bool IsReadyLogin() => UserAccount.Length > 0 && UserAuthCode.Length > 0;

    /// <summary>The player has left: nothing that was queued for the old stay logs in again.</summary>
    public void OnLogout()
    {
        Stay++;
        _lastConnectTime.End();
        LoginType = eLoginType.NONE;
        LoginState = eLoginState.Account_Fail;
        credentials.Value.Password = "";
        WithdrawQuestions();
    }

    public void OnNetConneted()
    {
        var isTyped = LoginType is eLoginType.NONE or eLoginType.INPUT_LOGIN;
        var message = new FlashBaseRequest(Protocol.CMD_ACCOUNT_LOGIN);
        message.WriteUInt8(isTyped ? (int)eLoginType.INPUT_LOGIN : (int)LoginType);
        message.WriteString(UserAccount);
        message.WriteString(LoginType == eLoginType.GUEST_LOGIN
            ? VynGlobal.Instance.buildNumber.ToString(CultureInfo.InvariantCulture)
            : UserPassword);
        message.WriteString(isTyped ? TypedAccountCode : UserAuthCode);
        message.WriteUInt16(PYXLogin_AccBinder.GetLoginDeviceID());
        NetManager.Instance.SendLogin(message);
    }

    /// <summary>Tells the server by which platform the player came.</summary>
    public void SendLoginAPI()
    {
        var message = new FlashBaseRequest(Protocol.CMD_API);
        message.WriteUInt8((int)LoginType);
        if (LoginType == eLoginType.LINE_LOGIN)
            ManagerLineGame.Instance.getLineGrowthyInfo().ForEach(message.WriteString);
        NetManager.Instance.SendLogin(message);
    }

    public void OnRefused(ACK_TYPE reason) => GameGlobal.Instance.SwitchLogin(new LoginReason(LoginReasonType.LoginError, GameGlobal.GetLoginErrorMsg(reason)));

    private IEnumerator coLoginProcess(int stay, bool isAsked)
    {
        if (stay != Stay || (isAsked ? LoginState > eLoginState.Login_Fail : LoginState != eLoginState.Login_Fail))
            yield break;
        var net = NetManager.Instance;
        var limit = new PYXTimeCost();
        if (_lastConnectTime.IsEnd())
            _lastConnectTime.Start(ReconnectWindow);
        limit.Start(StepTimeout);
        LoginState = eLoginState.Login;
        net.Connect(ConnectAddress, ConnectPort);
        while (LoginState == eLoginState.Login && !limit.IsTimeUp())
            yield return null;
        if (LoginState != eLoginState.Login_Ok)
        {
            net.Disconnect();
            yield break;
        }

        HideLoadingRabbit();
        LoginState = eLoginState.Scene;
        EnterScene();
        while (LoginState == eLoginState.Scene)
            yield return null;
        if (LoginState != eLoginState.Scene_Ok)
        {
            net.Disconnect();
            yield break;
        }

        limit.Start(StepTimeout);
        LoginState = eLoginState.Map;
        SendMapRequest();
        while (LoginState == eLoginState.Map && !limit.IsTimeUp())
            yield return null;
        if (LoginState != eLoginState.Map_Ok)
        {
            net.Disconnect();
            yield break;
        }

        _lastConnectTime.End();
        net.ProcessReceive();
        (GameGlobal.Instance.Flow as GameFlow)?.ReportAgain();
        NetSenderGlobal.Instance.SendUnheardAgain();
        // Beside this chain: if the link is cut before the answer, the next login must not wait for it.
        if (!PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.SyncData, 0))
            CoroutineWorker.AddParalleledTask(SyncValueSystem.LoadOrUpdate());
        else
            SingleHero.SaveAllAgain();
    }

    /// <summary>A player comes into the lobby; one who only lost the connection stays where it makes sense.</summary>
    private static void EnterScene()
    {
        switch (SceneController.Instance.CurScene?.SceneName)
        {
            case "lobby":
                // A new player types a name first; the lobby goes on then.
                if (!PlayerGlobal.Instance.isNewPlayer())
                    LoginState = eLoginState.Scene_Ok;
                break;
            case "battle":
                // The server has ended a battle that has nobody else in it. Of a recorded one it knows nothing, one that is watched goes on, and
                // one that has been decided waits with its result.
                if (!SceneBattle.isNotMainPlayer && !SceneBattle.Instance.isGameResult && ManagerMatch.Instance.GetPlayers().Count(static player => player.TeamID != 0) == 1)
                {
                    GameGlobal.Instance.SwitchLobby();
                    ShowServernGameNote(LeftBattleNote);
                }
                LoginState = eLoginState.Scene_Ok;
                break;
            default:
                GameRuntime.OnPlayerLogin();
                GameGlobal.Instance.SwitchLobby();
                break;
        }
    }

    /// <summary>In a match the server hears how much of it has arrived, and goes on from there.</summary>
    private static void SendMapRequest()
    {
        // A page chooses its fight type long before there is a room.
        var match = ManagerMatch.Instance;
        var isMatch = match.isMultiPlayer ? match.isMapStateBattle : match is { isViewMode: true, MapState: ManagerMatch.MAP_STATE_READY };
        // The server keeps no room that isn't named.
        if (!isMatch && match.MapState is > ManagerMatch.MAP_STATE_NONE and < ManagerMatch.MAP_STATE_READY)
            match.SwitchMapState(ManagerMatch.MAP_STATE_NONE);
        var message = new FlashBaseRequest(Protocol.CMD_LOGIN);
        message.WriteUInt16(isMatch ? GameGlobal.Instance.StageID : 0);
        message.WriteUInt32(isMatch ? NetBattleQueue.Instance.TotalSerial : 0);
        NetManager.Instance.SendLogin(message);
    }
}
