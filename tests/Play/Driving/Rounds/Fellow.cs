using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Guild;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

/// <summary>
/// One of several players of a server, with a whole client. A press takes its frames while the others live through the same ones; so
/// two can press at once, and nobody stands still because another looks for a button.
/// </summary>
public sealed partial class Fellow : IDisposable
{
    /// <summary>Nobody listens there: who is told to connect to it is offline.</summary>
    private static readonly Socket deadEnd = Bound();

    private const double FrameLength = 1 / 30.0;

    /// <summary>So long a choked link is open.</summary>
    private const double OpenTime = 0.3;

    private static readonly Key[] keys = [Key.Escape, Key.Tab, Key.Space, Key.F1, Key.F2, Key.F9];

    private readonly TestServer server;
    private readonly Random chance;
    private readonly Action<string> note;
    private readonly Queue<Action> moves = new();
    private GameRun game;
    private (string Address, int Port) door;
    private double now;
    private double awayUntil;
    private double asleepUntil;
    private double slept;
    private double fidgetsUntil;
    private double lastPicture;
    private double slowness;
    private double jam;
    private bool isClosed;
    private bool isKilled;
    private bool losesNextAnswer;
    private double nextLine;
    private double inBattleTill;

    public Fellow(TestServer server, Random chance, Action<string> note, Action<LogLine> hear)
    {
        (this.server, this.chance, this.note, Hear) = (server, chance, note, hear);
        Use(game = new GameRun(server, isSeen: false));
        (Id, Name) = game.In(static () => (PlayerGlobal.Instance.playerID, PlayerGlobal.Instance.Name));
        door = game.In(static () => (SceneGlobal.ConnectAddress, SceneGlobal.ConnectPort));
    }

    public uint Id { get; }

    public string Name { get; }

    /// <summary>The program is closed, or its link is down.</summary>
    public bool IsAway => now < awayUntil;

    /// <summary>So many have met this one in the match.</summary>
    public int Mishaps { get; set; }

    /// <summary>Gets a line every two seconds while this one is cut off.</summary>
    public Fellow? Confidant { get; set; }

    /// <summary>The lines for that one.</summary>
    public List<string> Written { get; } = [];

    private Action<LogLine> Hear { get; }

    public void Dispose() => game.Dispose();

    /// <summary>Which of the lines stand in the chat with a friend.</summary>
    public string ReadAgain(Fellow friend, List<string> lines) =>
        game.In(() => string.Join(' ', ManagerFriend.Instance.GetChatList(friend.Id).Select(static line => line.content).Where(lines.Contains)));

    public T In<T>(Func<T> read) => game.In(read);

    public void In(Action act) => game.In(act);

    public T OnServer<T>(Func<Realm, Player, T> step) => server.Call(realm => step(realm, realm.People.Find(Id)!));

    /// <summary>Lives through a frame.</summary>
    public void Step(double time)
    {
        now = time;
        if (now < asleepUntil)
            return;
        WakeUp();
        if (isClosed && !IsAway)
            ComeBack();
        if (isClosed)
            return;
        game.In(() => SceneGlobal.Instance.SetLoginServer(door.Address, IsAway ? ((IPEndPoint)deadEnd.LocalEndPoint!).Port : door.Port));
        if (game.Host.QuitRequested)
        {
            Quit(seconds: 5, killed: false);
            return;
        }
        LoseAnswer();
        if (now - lastPicture < slowness)
            return;
        PressKeys();
        WriteWhileAway();
        if (moves.TryDequeue(out var move))
            move();
        if (jam > 0)
            game.HoldBack(now % jam > OpenTime);
        game.StepOnce(slowness > 0 ? now - lastPicture : FrameLength);
        lastPicture = now;
        // The next one lives through this frame after what was said in it.
        game.Settle();
    }

    /// <summary>The machine takes as long for each picture, and whatever is asked comes as late.</summary>
    public void SlowDown(double seconds)
    {
        Note($"has a slow machine: {seconds:0.00} s for a picture");
        (slowness, lastPicture) = (seconds, now);
    }

    /// <summary>On a bad link what the program says leaves only every so many seconds.</summary>
    public void Choke(double seconds)
    {
        Note($"has a choked link: {seconds} s");
        jam = seconds;
    }

    /// <summary>Waits until nothing is under way between client and server.</summary>
    public void Settle()
    {
        if (!isClosed)
            game.Settle();
    }

    /// <summary>The link breaks, and no new one comes about for some seconds.</summary>
    /// <param name="losesNews">What the server has just said isn't heard any more.</param>
    public void Cut(double seconds, bool losesNews)
    {
        if (isClosed)
            return;
        Note($"is cut off for {seconds:0} s{(losesNews ? ", with the last news" : "")}");
        awayUntil = now + seconds;
        BreakLink(losesNews);
    }

    /// <summary>The link dies without a word: until the client finds out, presses go nowhere.</summary>
    public void Mute()
    {
        if (isClosed || !game.In(static () => NetManager.Instance.IsConnected))
            return;
        Note("is cut off without a word");
        game.MuteLink();
    }

    /// <summary>The next request is done, and its answer lost with the link.</summary>
    public void LoseNextAnswer()
    {
        Note("will lose an answer");
        losesNextAnswer = true;
    }

    /// <summary>The machine's lid is closed: the program stands still, and wakes with a link that died long ago.</summary>
    public void Sleep(double seconds)
    {
        if (isClosed)
            return;
        Note($"closes the lid for {seconds:0} s");
        game.Settle();
        (asleepUntil, slept) = (now + seconds, seconds);
    }

    /// <summary>Presses keys, wherever the player gets meanwhile.</summary>
    public void Fidget(double seconds)
    {
        Note($"presses keys for {seconds} s");
        fidgetsUntil = now + seconds;
    }

    public void Quit(double seconds, bool killed)
    {
        if (isClosed)
            return;
        Note($"{(killed ? "kills" : "closes")} the game for {seconds:0} s");
        (isClosed, isKilled, awayUntil) = (true, killed, now + seconds);
        moves.Clear();
        game.Settle();
        // A killed program says no farewell.
        if (killed && game.In(static () => NetManager.Instance.IsConnected))
            game.LoseLink();
        game.Close();
    }

    /// <summary>Presses what is called so, if it can be pressed; for names see <see cref="PlaceOf"/>.</summary>
    public bool Press(string thing)
    {
        if (PlaceOf(thing) is not { } place)
            return false;
        Note($"presses {thing}");
        Press(place);
        return true;
    }

    /// <summary>Where a press reaches it; null when it isn't shown, or something lies over it.</summary>
    /// <param name="thing">As for <see cref="Party.Click(string, GameRun?)"/>. "A @Name" is the row of that player in the list A.</param>
    public Vector2? PlaceOf(string thing) => game.In(() =>
    {
        if (FindThing(thing) is not { } found)
            return null;
        var place = GameRun.PlaceOf(game.Host, found);
        return game.Host.Input.HitTest(place) == found ? place : (Vector2?)null;
    });

    public bool Shows(string thing) => game.In(() => FindThing(thing) is not null);

    public void Note(string what) => note($"{Name} {what}");

    private SceneObject? FindThing(string thing)
    {
        if (thing.Split(" @") is not [var list, var name])
            return Party.Find(game, thing);
        if (game.Host.FindObject(list)?.GetAllBelow<GuildMemberHandler>().Find(row => row.Object.ActiveInHierarchy && row.lbPlayerName.Text == name) is { } mate)
            return mate.Object;
        var row = game.Host.FindObject(list)?.GetAllBelow<FriendHandler>().Find(row => row.Object.ActiveInHierarchy && row.lbName!.Text == name);
        // In the list of friends the button counts, in the others the row itself.
        return list == "svFriends" ? row?.btnFunction is { Object.ActiveInHierarchy: true } button ? button.Object : null : row?.Object;
    }

    private void Press(Vector2 place)
    {
        var input = game.Host.Input;
        moves.Enqueue(() => input.PointerMoved(Input.LeftButton, place.X, place.Y));
        moves.Enqueue(() => input.PointerDown(Input.LeftButton, place.X, place.Y));
        moves.Enqueue(() => input.PointerUp(Input.LeftButton, place.X, place.Y));
        moves.Enqueue(static () => { });
    }

    private void PressKeys()
    {
        if (now >= fidgetsUntil || chance.Next(6) > 0)
            return;
        var (input, key) = (game.Host.Input, keys[chance.Next(keys.Length)]);
        if (key == Key.Escape)
            lastPress = quitKey;
        input.KeyDown(key);
        moves.Enqueue(() => input.KeyUp(key));
    }

    private void WriteWhileAway()
    {
        if (!IsAway || Confidant is null || now < nextLine)
            return;
        nextLine = now + 2;
        Written.Add($"{now:0.0}");
        game.In(() =>
        {
            var message = NetSenderGlobal.Instance.MakeChatCrossPass(Protocol.PASS_TYPE_FRIEND_CHAT, Confidant.Id);
            message.writeStringSerial(Written[^1]);
            NetSenderGlobal.Instance.Send(message);
        });
    }

    private void Use(GameRun program)
    {
        game = program;
        game.In(() =>
        {
            Log.Written -= Hear;
            Log.Written += Hear;
        });
    }

    private void ComeBack()
    {
        Note("starts the game again");
        isClosed = false;
        Use(game.StartAnew(isKilled, firstScene: GameStart.InitScene));
    }

    /// <summary>The machine's clock has gone on: the first frame is as long as the sleep.</summary>
    private void WakeUp()
    {
        if (slept > 0 && !isClosed)
            game.Host.Step(slept);
        slept = 0;
    }

    private void LoseAnswer()
    {
        if (!losesNextAnswer || !game.In(static () => NetManager.Instance is { IsBlocking: true, IsConnected: true }))
            return;
        losesNextAnswer = false;
        Note("loses an answer with the link");
        BreakLink(losesNews: true);
    }

    private void BreakLink(bool losesNews)
    {
        if (losesNews)
        {
            game.LoseLink();
            return;
        }
        game.Settle();
        game.CutLink();
    }

    private static Socket Bound()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }
}
