/*
 * Runs the game's client without a window, in a Host of its own for each player. The caller calls
 * Step again and again; the first call logs in, and later ones move the client on and answer its
 * login states. Once the state is Map_Ok, a worker runs the coroutine from Course, which plays
 * what the subclass gives in Play and then sets IsFinished. The client calls back through
 * IGameFlow, where most changes of scene need nothing done. The client's global instances are used
 * only inside Host.Enter.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>The real client without a window, from the login to the end of one match. How it plays is up to the kinds of player.</summary>
public abstract class OnlinePlayer : IGameFlow, IDisposable
{
    private readonly PyxCoroutineExecuter _worker = new();
    private readonly string _account;
    private readonly (string Address, int Port) _server;
    private readonly QuietLink _link = new();
    private IEnumerator? _course;
    private bool _isNamed;

    protected OnlinePlayer(string address, int port, string account)
    {
        _account = account;
        _server = (address, port);
    }

    public uint Id { get; private set; }

    public eLoginState State { get; private set; }

    /// <summary>All that the lobby waits for has arrived.</summary>
    public bool HasEverything { get; private set; }

    public bool IsFinished { get; private set; }

    /// <summary>Whose match to watch; 0 plays one.</summary>
    public int Watched { get; init; }

    /// <summary>On the ladder of duels.</summary>
    public int Score { get; private set; }

    protected Host Host { get; } = new();

    /// <summary>Returns when nothing is under way between this player and a server in the same process.</summary>
    public void Settle(GameServer server)
    {
        // The manager is fetched inside this player's host, but the waiting is done after leaving
        // it.
        NetManager net;
        using (Host.Enter())
            net = NetManager.Instance;
        _link.Await(server, net);
    }

    public virtual void Step(double seconds)
    {
        using var scope = Host.Enter();
        // Course is an iterator, so none of its code runs here; it begins when the worker first
        // moves it on.
        if (_course is null)
        {
            _course = Course();
            LogIn();
        }
        Host.Step(seconds);
        // Copied while the host is entered, so that callers can read these values without entering
        // it.
        Id = PlayerGlobal.Instance.playerID;
        State = SceneGlobal.LoginState;
        HasEverything = PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.sLogin, 0);
        Score = PlayerGlobal.Instance._Ranks.Rank1.Rank_Score;
        switch (SceneGlobal.LoginState)
        {
            case eLoginState.Login:
                // A new login may have to send the name again.
                _isNamed = false;
                break;
            // This case has to come before the next, which then sees only players without a
            // character.
            case eLoginState.Scene when !PlayerGlobal.Instance.isNewPlayer():
                SceneGlobal.LoginState = eLoginState.Scene_Ok;
                break;
            case eLoginState.Scene when !_isNamed:
                // The state may stay the same for several steps; the flag keeps the request from
                // going out at each of them.
                _isNamed = true;
                NetSenderGlobal.Instance.SendCreateChar(_account);
                break;
            case eLoginState.Map_Ok when !IsFinished:
                // The course is handed over only when the worker has nothing to do; the later
                // updates carry it on until IsFinished.
                if (_worker.isIdle)
                    _worker.AddOrderedTask(_course);
                _worker.Update();
                break;
        }
    }

    public virtual void Dispose() => Host.Dispose();

    public virtual void SwitchLobby() => OpenScene("lobby");

    public virtual void SwitchBattle()
    {
    }

    /// <summary>
    /// Being sent back to the login counts as a failure, so it throws and carries the reason's text
    /// if there is one.
    /// </summary>
    public void SwitchLogin(object? reason) => throw new InvalidOperationException("thrown out: " + (reason as LoginReason)?.msg);

    public void ReBattle()
    {
    }

    public void SwitchReplay()
    {
    }

    public void EnterBattle()
    {
    }

    /// <summary>What the player does once it is in the lobby.</summary>
    protected abstract IEnumerator Play();

    protected static IEnumerator FindMatch(int fightType, int hero = 2)
    {
        ManagerMatch.Instance.FightType = fightType;
        var search = new FlashAsyncRequest(Protocol.CMD_BATTLE_MATCH);
        search.U8(fightType).U16(hero).U8(0).U8(0);
        // The coroutine goes on when the answer is there, which is why the response is read
        // without a check.
        yield return search;
        // A first byte of 0 means success, and the stage's id follows it; any other value ends the
        // course with an exception.
        GameGlobal.Instance.StageID = search.response!.ReadUInt8() == 0 ? search.response.ReadInt32() : throw new InvalidOperationException("no search");
        yield return WaitForMatch();
    }

    /// <summary>Asks until the match has begun.</summary>
    protected IEnumerator WatchMatch()
    {
        var match = ManagerMatch.Instance;
        match.FightType = ManagerMatch.FIGHT_VIEW;
        match.ViewID = Watched;
        while (true)
        {
            // Each try needs a request of its own; an answer other than 0 leads to another try.
            var watch = new FlashAsyncRequest(Protocol.CMD_RCB_SIMP_CMD1);
            watch.U32(Protocol.CSIMP_CMD_VIEW_BATTLE).I32(Watched);
            yield return watch;
            if (watch.response!.ReadUInt8() == 0)
                break;
        }
        yield return WaitForMatch();
    }

    private static IEnumerator WaitForMatch()
    {
        // Gives up its turn while the match isn't ready, so that Step can go on handling messages.
        while (ManagerMatch.Instance.MapState != ManagerMatch.MAP_STATE_READY)
            yield return null;
    }

    private static void OpenScene(string name) => new SceneObject(name).Add<PlainScene>().SceneName = name;

    private void LogIn()
    {
        // Set first, because the client calls this object when it changes scenes.
        GameGlobal.Instance.Flow = this;
        var scene = SceneGlobal.Instance;
        SceneGlobal.LoginType = eLoginType.INPUT_LOGIN;
        // Account and server must be set before LoginServer uses them.
        scene.SetLoginInfo(_account, "code");
        scene.SetLoginServer(_server.Address, _server.Port);
        OpenScene("login");
        scene.LoginServer();
    }

    private IEnumerator Course()
    {
        yield return Play();
        // What has arrived still happens.
        while (NetBattleQueue.Instance.isRunning)
            yield return null;
        IsFinished = true;
    }

    /// <summary>
    /// Gives the client a scene to be in, with a name and a type but no work at any stage of its
    /// life.
    /// </summary>
    private sealed class PlainScene : SceneBase
    {
        public PlainScene() => SceneType = SceneType.Main;

        protected override void OnSceneAwake()
        {
        }

        protected override void OnSceneStart()
        {
        }

        protected override void OnSceneUpdate()
        {
        }

        protected override void OnSceneEnabled()
        {
        }

        protected override void OnSceneDisabled()
        {
        }

        protected override void OnSceneDestroy()
        {
        }
    }
}
