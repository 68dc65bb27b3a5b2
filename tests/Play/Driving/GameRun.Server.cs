using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

// The other end: what the server knows of this player, and its clock.
public sealed partial class GameRun
{
    private static readonly Socket nobody = Listen();

    /// <summary>A seasoned player, changed by the seed before the first login.</summary>
    public static GameRun Seeded(Action<Realm, Player> seed, int width = 720, int height = 1280) => new(width, height, server: options => options with
    {
        PrepareNewcomer = (realm, player) =>
        {
            Seeds.Seasoned(realm, player);
            seed(realm, player);
        },
    });

    /// <summary>For <c>new GameRun(server: GameRun.Newcomer)</c>: the player begins as every real one does.</summary>
    public static ServerOptions Newcomer(ServerOptions options) => options with { PrepareNewcomer = null };

    public TestServer Server => testServer ?? throw new InvalidOperationException("This run has no server.");

    /// <summary>Reads or changes what the server has; returns when the client has heard what that sent.</summary>
    public T OnServer<T>(Func<Realm, Player, T> step)
    {
        var id = In(static () => PlayerGlobal.Instance.playerID);
        var result = Server.Call(realm => step(realm, realm.People.Find(id)!));
        HearServer();
        return result;
    }

    public void OnServer(Action<Realm, Player> step) => OnServer((realm, player) =>
    {
        step(realm, player);
        return true;
    });

    /// <summary>Through the purse, without a pop-up.</summary>
    public void Give(params Reward[] rewards) => OnServer((realm, player) => realm.Purse.Give(player, rewards));

    /// <summary>Moves the server's clock; the client's own stays.</summary>
    public void PassServerTime(TimeSpan time)
    {
        Server.Pass(time);
        HearServer();
    }

    /// <summary>Starts the server anew on the same data, and waits until the client is back in.</summary>
    public void RestartServer(TimeSpan offFor = default)
    {
        Server.Restart(offFor);
        if (!WaitUntil(() => Server.Call(static realm => realm.Online.Any()) && SceneGlobal.LoginState == eLoginState.Map_Ok, 120))
            throw new InvalidOperationException($"The player doesn't come back.\n{Read()}");
        HearServer();
    }

    /// <summary>The server hangs up; the client finds out by itself.</summary>
    public void CutLink()
    {
        var id = In(static () => PlayerGlobal.Instance.playerID);
        Server.Call(realm =>
        {
            if (realm.People.Find(id)?.Session is { } session)
                realm.Close(session);
        });
    }

    /// <summary>The link breaks at the player's end, and what the server has said last is lost with it.</summary>
    public void LoseLink()
    {
        Settle();
        In(static () => SocketOf(NetManager.Instance).Close());
        link.AwaitHangUp();
    }

    /// <summary>The link is dead, and the client finds out only when no echo comes: what it says until then is lost.</summary>
    public void MuteLink()
    {
        Settle();
        var nowhere = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        nowhere.Connect(nobody.LocalEndPoint!);
        nowhere.Blocking = false;
        In(() =>
        {
            ref var socket = ref InnerSocketOf(SocketOf(NetManager.Instance));
            var before = socket;
            socket = nowhere;
            before?.Dispose();
        });
        link.GoMute();
    }

    /// <summary>Until the next call with false nothing of what the client says leaves it.</summary>
    public void HoldBack(bool isHeld) => In(() => { UnsentOf(SocketOf(NetManager.Instance)) = isHeld ? 1 : 0; });

    /// <summary>Steps until the server has had all that the client sent, and the client all that the server sent.</summary>
    public void HearServer()
    {
        // No desk knows this request: its refusal comes behind everything else.
        var last = new FlashAsyncRequest(Protocol.CMD_PING);
        In(() => NetManager.Instance.SendAsync(last));
        WaitUntil(() => last.isDone);
        Step(2);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_netSocket")]
    private static extern ref FlashSocketImp SocketOf(NetManager net);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_rawSocket")]
    private static extern ref Socket? InnerSocketOf(FlashSocketImp socket);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_sendBufferLen")]
    private static extern ref int UnsentOf(FlashSocketImp socket);

    /// <summary>Takes every call, and never answers.</summary>
    private static Socket Listen()
    {
        var listener = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        listener.Listen();
        return listener;
    }
}
