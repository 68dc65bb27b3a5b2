using System.Collections;
using System.Net.Sockets;
using Runemarch.Client.Platform;
using Runemarch.Engine;
using Runemarch.Tests.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Platform;

/// <summary>The test is the hall, at the other end of a local socket.</summary>
public sealed class PcHallTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly string path = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
    private readonly Socket door = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
    private readonly List<string> told = [];
    private readonly PYXQQGame client = PYXQQGame.Instance;

    public PcHallTests()
    {
        Sdk<IHallClientSdk>.Current = new SocketHallClient();
        door.Bind(new UnixDomainSocketEndPoint(path));
        door.Listen();
    }

    public void Dispose()
    {
        game.Dispose();
        door.Dispose();
    }

    [Fact]
    public void Blocks_travel_both_ways_in_any_pieces_and_the_game_says_goodbye()
    {
        using var hall = Connect();
        var asking = Begin(client.coSendMessage(QQGameDefine.CS_REQUEST_UIN, [0xAA, 0xBB], (command, data) => told.Add($"{command} {Convert.ToHexString(data)}")));
        Assert.Equal("0400000002000000AABB", Read(hall));

        foreach (var piece in new[] { "070000", "000300000001", "0203" + "0300000000000000" })
        {
            Assert.True(asking.MoveNext());
            hall.Send(Convert.FromHexString(piece));
            game.Step(3);
        }
        Assert.False(asking.MoveNext());
        Assert.Equal(["0 -1", "7 010203"], told);

        game.Host.Dispose();
        Assert.Equal("0100000000000000", Read(hall));
    }

    [Theory]
    [InlineData("0700000001000100")]
    [InlineData("07000000FFFFFFFF")]
    [InlineData("0700")]
    public void A_damaged_block_ends_the_connection(string bytes)
    {
        using var hall = Connect();

        hall.Send(Convert.FromHexString(bytes));
        if (bytes.Length < 16)
            hall.Close();
        game.Step(3);

        Assert.False(client.IsConnect());
        Assert.False(client.SendMessage(QQGameDefine.CS_REQUEST_UIN, null));
    }

    [Fact]
    public void A_hall_that_is_not_there_is_a_failure_and_missing_parameters_are_named_without_the_key()
    {
        Start($"ID=7,Key=sesame,PROCPARA={path}.gone");
        Assert.StartsWith("1 ", told.Single());

        Start("ID=7=8,Key=sesame");
        Assert.Single(told);
        Assert.Contains(game.Lines, static line => line.EndsWith("lack ID, PROCPARA", StringComparison.Ordinal));
        Assert.DoesNotContain(game.Lines, static line => line.Contains("sesame"));
    }

    private static IEnumerator Begin(IEnumerator task)
    {
        task.MoveNext();
        return task;
    }

    private static string Read(Socket hall)
    {
        var bytes = new byte[64];
        hall.ReceiveTimeout = 10_000;
        return Convert.ToHexString(bytes, 0, hall.Receive(bytes));
    }

    private void Start(string argument)
    {
        ((HeadlessDevice)game.Host.Device).CommandLine = ["game", argument];
        client.Init();
        Begin(client.coConnectQQGame((ack, error) => told.Add($"{ack} {error}")));
    }

    private Socket Connect()
    {
        Start($"ID=7,Key=sesame,PROCPARA={path}");
        return door.Accept();
    }
}
