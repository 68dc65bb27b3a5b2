using Runemarch.Server;
using Runemarch.Tests.Play;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>
/// Players at one server, frame by frame. Its clock goes by theirs, and no frame begins while something is under way: however busy
/// the machine is, they live through the same.
/// </summary>
internal sealed class Table : IDisposable
{
    private const double Frame = 1 / 30.0;
    private const double LongestMatch = 3600;

    private readonly TestServer _server;
    private TimeSpan _now;

    /// <summary>Without content, unless told otherwise: the players' battles are scripts.</summary>
    public Table(Func<ServerOptions, ServerOptions>? change = null) => _server = new TestServer(options =>
        (change ?? (static relay => relay with { ContentFolder = "", PrepareNewcomer = null }))(options with { AllowsTypedLogin = true }));

    public List<OnlinePlayer> Players { get; } = [];

    public GameServer Server => _server.Game;

    /// <summary>Of the players' time.</summary>
    public double Seconds => _now.TotalSeconds;

    /// <param name="port">Of a cable; 0 leads to the server itself.</param>
    public ScriptedPlayer Seat(string account, int port = 0)
    {
        var player = new ScriptedPlayer("127.0.0.1", port > 0 ? port : Server.EndPoint.Port, account);
        Players.Add(player);
        return player;
    }

    public void PlayUntil(Func<bool> isOver)
    {
        for (var end = Seconds + LongestMatch; !isOver();)
        {
            _now = _server.Follow(_now, TimeSpan.FromSeconds(Frame));
            Assert.True(Seconds < end, "The match stands still.");
            foreach (var player in Players)
            {
                player.Settle(Server);
                player.Step(Frame);
            }
        }
    }

    public void Clear()
    {
        Players.ForEach(static player => player.Dispose());
        Players.Clear();
    }

    public void Dispose()
    {
        Clear();
        _server.Dispose();
    }
}
