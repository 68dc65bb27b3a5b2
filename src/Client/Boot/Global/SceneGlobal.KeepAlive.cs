using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

// Proves that the connection lives, and comes back when it doesn't.
public sealed partial class SceneGlobal
{
    private const float ReconnectWindow = 30;
    private const float PauseAfterLoss = 3;
    private const float PingPause = 12;

    /// <summary>While the server may not have the player's last changes. They come many a second when something is dragged.</summary>
    private const float ShortPingPause = 0.25f;

    private const double PingLimit = 13;
    private const int ReasonLost = 0;

    private static readonly WorldValue<double> _lastPingStamp = new();
    private static readonly WorldValue<int> _lastPingTime = new(static () => -1);

    private readonly PYXTimeCost _lastConnectTime = new();

    /// <summary>When the ping that is under way left, in real seconds; 0 when there is none.</summary>
    public static double lastPingStamp
    {
        get => _lastPingStamp.Value;
        private set => _lastPingStamp.Value = value;
    }

    /// <summary>Milliseconds that the last echo took; -1 as long as nothing is known.</summary>
    public static int lastPingTime
    {
        get => _lastPingTime.Value;
        private set => _lastPingTime.Value = value;
    }

    public void OnPing(ushort stamp)
    {
        if (lastPingStamp == 0 || stamp != StampOf(lastPingStamp))
            return;
        lastPingTime = (int)((Time.RealNow - lastPingStamp) * 1000);
        lastPingStamp = 0;
        SyncValueSystem.OnServerAnswered();
        NetSenderGlobal.Instance.OnServerAnswered();
    }

    public void OnNetDisconnected(int reason)
    {
        if (LoginState < eLoginState.Account_Ok)
            return;
        LoginState = eLoginState.Login_Fail;
        Log.Warn("OnNetDisconnected ({0})", reason);
        if (_lastConnectTime.IsEnd())
            _lastConnectTime.Start(ReconnectWindow);
        else if (_lastConnectTime.IsTimeUp())
            CoroutineWorker.AddOrderedTask(coShowRetryMsg(Stay));
        if (reason == ReasonLost)
            CoroutineWorker.AddOrderedTask(coPause(Stay));
        CoroutineWorker.AddOrderedTask(coLoginProcess(Stay, isAsked: false));
    }

    /// <summary>Tells the server that the player signs out or closes the game. Without it, a partner would wait for the connection to come back.</summary>
    public static void SayFarewell()
    {
        if (LoginState == eLoginState.Map_Ok)
            NetManager.Instance.Send(new FlashBaseRequest(Protocol.CMD_LOGOUT));
    }

    private static ushort StampOf(double seconds) => unchecked((ushort)(uint)seconds);

    private IEnumerator coPause(int stay)
    {
        var pause = new PyxWaitForSeconds(PauseAfterLoss);
        while (stay == Stay && pause.MoveNext())
            yield return null;
    }

    /// <summary>The player decides when to try on; the answer itself doesn't matter.</summary>
    private IEnumerator coShowRetryMsg(int stay)
    {
        const int text = 8;
        if (stay != Stay)
            yield break;
        _lastConnectTime.End();
        yield return RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.LOGIN_ERROR, text));
    }

    private static IEnumerator coPingServer()
    {
        var net = NetManager.Instance;
        while (true)
        {
            lastPingStamp = 0;
            lastPingTime = -1;
            while (!net.IsConnected)
                yield return null;
            do
            {
                SendPing(net);
                yield return null;
                while (net.IsConnected && lastPingStamp != 0 && Time.RealNow - lastPingStamp <= PingLimit)
                    yield return null;
                // Only the connection that was asked: the next one may be logging in already.
                if (net.IsConnected && lastPingStamp != 0)
                    net.Disconnect();
                for (var begin = Time.RealNow; lastPingStamp == 0 && Time.RealNow - begin < (SyncValueSystem.IsWaiting ? ShortPingPause : PingPause);)
                    yield return null;
            }
            while (net.IsConnected && lastPingStamp == 0);
        }
    }

    private static void SendPing(NetManager net)
    {
        // A stamp of 0 would mean that no ping is under way.
        lastPingStamp = Math.Max(Time.RealNow, double.Epsilon);
        var message = new FlashBaseRequest(Protocol.CMD_PING);
        message.WriteUInt16(StampOf(lastPingStamp));
        net.Send(message);
        SyncValueSystem.OnServerAsked();
        NetSenderGlobal.Instance.OnServerAsked();
    }
}
