using Runemarch.Client.Net;
using Xunit;

namespace Runemarch.Tests.Client.Net;

public sealed class NetManagerTests : IDisposable
{
    private readonly ConnectedClient _client = new();

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Frames_arrive_whole_however_they_are_cut_or_joined()
    {
        var server = _client.Server;
        _client.Open();
        byte[] handshake = [2, 0, 0, 0, 7, 8];
        byte[] joined = [.. LoopbackServer.Frame(handshake), .. LoopbackServer.Frame([9, 0, 5, 0]), .. LoopbackServer.Frame([3])];
        server.SendRaw(joined);
        _client.Until(() => _client.Events.Count == 3);
        Assert.Equal(["up", "message 9", "message 3"], _client.Events);

        _client.Events.Clear();
        var largest = new byte[FlashSocketImp.MaxPayload];
        largest[0] = 33;
        var frame = LoopbackServer.Frame([9, 0, 5, 0]);
        foreach (var one in frame)
        {
            server.SendRaw([one]);
            _client.Rest(2);
        }
        server.SendFrame(largest);
        _client.Until(() => _client.Events.Count == 2);
        Assert.Equal(["message 9", "message 33"], _client.Events);
    }

    /// <summary>Else the window would stand still for as long as they come.</summary>
    [Fact]
    public void Messages_without_end_leave_time_for_the_next_frame()
    {
        const int many = 5000;
        _client.Connect();
        _client.Server.SendRaw(Enumerable.Repeat(LoopbackServer.Frame([9, 0]), many).SelectMany(static frame => frame).ToArray());
        var most = 0;
        _client.Until(() =>
        {
            var before = _client.Events.Count;
            _client.Step();
            most = Math.Max(most, _client.Events.Count - before);
            return _client.Events.Count > many;
        });
        Assert.InRange(most, 1, 1000);
        Assert.Equal(many, _client.Events.Count(static news => news == "message 9"));
    }

    [Fact]
    public void A_connection_given_up_while_its_name_is_looked_up_never_opens()
    {
        using var old = new LoopbackServer();
        _client.Net.Connect("localhost", old.Port);
        _client.Step();
        _client.Net.Disconnect();
        _client.Rest();
        _client.Connect();
        Assert.False(old.TryAccept());
    }

    [Fact]
    public void Queued_messages_wait_for_the_login_and_keep_their_order()
    {
        _client.Connect(9, 8, 7);
        _client.Net.Send(Message(100, 300));
        var request = new FlashAsyncRequest(200);
        _client.Net.SendAsync(request);
        _client.Net.Send(Message(101, 1));
        _client.Net.SendLogin(Message(3, 4));
        Assert.Equal(3, _client.NextMessage()[0]);
        _client.Rest();
        Assert.Null(_client.Server.TakeMessage());

        _client.Net.ProcessReceive();
        Assert.Equal(302, _client.NextMessage().Length);
        Assert.Equal([200, 0x80, 0x01, 0x80], _client.NextMessage());
        Assert.Equal(101, _client.NextMessage()[0]);
        Assert.True(_client.Net.IsBlocking);

        _client.Server.SendFrame(0x02, 0x80, 1);
        _client.Server.SendFrame(0x01, 0x80, 7);
        _client.Until(() => request.isDone);
        Assert.Equal(7, request.response!.ReadUInt8());
        Assert.False(_client.Net.IsBlocking);
    }

    [Fact]
    public void Written_requests_fail_with_the_connection_but_some_are_written_again_once()
    {
        _client.Connect();
        _client.Net.ProcessReceive();
        var lost = new FlashAsyncRequest(10);
        var kept = new FlashAsyncRequest(11) { autoResend = true };
        _client.Net.SendAsync(lost);
        _client.Net.SendAsync(kept);
        _client.NextMessage();
        _client.NextMessage();
        var late = new FlashAsyncRequest(12);

        // Two connections in a row that end before their login does.
        for (var i = 0; i < 2; i++)
        {
            _client.Server.Drop();
            _client.Until(() => _client.Net.State == eNetState.Closed);
            if (i == 0)
                _client.Net.SendAsync(late);
            _client.Connect();
        }
        Assert.True(lost.isDone);
        Assert.Null(lost.response);
        Assert.False(kept.isDone || late.isDone);

        _client.Net.ProcessReceive();
        var written = new[] { _client.NextMessage(), _client.NextMessage() };
        Assert.Equal([12, 11], written.Select(message => message[0]));
        Assert.Equal([0x8003, 0x8004], written.Select(message => message[2] | message[3] << 8));
        _client.Rest();
        Assert.Null(_client.Server.TakeMessage());
        _client.Server.SendFrame(0x02, 0x80, 1);
        _client.Server.SendFrame(0x04, 0x80, 1);
        _client.Until(() => kept.isDone);
        Assert.Equal(1, kept.response!.ReadUInt8());
    }

    [Fact]
    public void A_forced_end_fails_everything_that_waits_and_reports_once()
    {
        _client.Connect();
        _client.Net.ProcessReceive();
        var request = new FlashAsyncRequest(10);
        _client.Net.SendAsync(request);
        _client.Net.Disconnect(true);
        Assert.True(request.isDone);
        Assert.Equal(["up", "down 1"], _client.Events);
        _client.Rest();
        Assert.Equal(["up", "down 1"], _client.Events);
    }

    [Fact]
    public void A_handler_may_end_the_connection_and_open_the_next()
    {
        _client.Connect();
        _client.OnMessage = _ =>
        {
            _client.Net.Disconnect(true);
            _client.Net.Connect("127.0.0.1", _client.Server.Port);
        };
        _client.Server.SendFrame(46, 0);
        _client.Server.SendFrame(47, 0);
        _client.Until(() => _client.Server.TryAccept());
        _client.Server.SendHandshake(5);
        _client.Until(() => _client.Net.State == eNetState.Connected);
        Assert.Equal(["up", "message 46", "down 1", "up"], _client.Events);
    }

    [Fact]
    public void A_handler_that_fails_costs_only_its_message()
    {
        _client.Connect();
        _client.OnMessage = message => Assert.NotEqual(46, message.prt);
        _client.Server.SendFrame(46, 0);
        _client.Server.SendFrame(47, 0);
        _client.Until(() => _client.Events.Contains("message 47"));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(-1, false)]
    [InlineData(1, true)]
    [InlineData(3, true)]
    [InlineData(4, false)]
    [InlineData(int.MaxValue, false)]
    public void A_handshake_needs_a_key_that_its_frame_holds(int length, bool isGood)
    {
        _client.Open();
        _client.Server.SendFrame([.. BitConverter.GetBytes(length), 1, 2, 3]);
        _client.Until(() => _client.Events.Count > 0);
        Assert.Equal([isGood ? "up" : "down 0"], _client.Events);
    }

    [Fact]
    public void A_message_too_long_for_a_frame_is_left_out()
    {
        _client.Connect();
        _client.Net.ProcessReceive();
        var request = new FlashAsyncRequest(5);
        request.Write(new byte[FlashSocketImp.MaxPayload]);
        _client.Net.Send(Message(61, FlashSocketImp.MaxPayload - 1));
        _client.Net.SendAsync(request);
        _client.Net.Send(Message(76, 1));
        Assert.Equal(76, _client.NextMessage()[0]);
        Assert.True(request.isDone);
    }

    [Fact]
    public void A_silent_server_is_given_up_after_ten_seconds()
    {
        _client.Open();
        _client.Rest();
        for (var i = 0; i < 60; i++)
            _client.Step(0.25);
        Assert.Equal(["down 0"], _client.Events);
    }

    /// <summary>Random, cut, repeated and lying frames: the client closes or goes on, and never stands still.</summary>
    [Fact]
    public void Broken_frames_end_the_connection_cleanly()
    {
        var random = new Random(20260101);
        for (var round = 0; round < 60; round++)
        {
            _client.Connect();
            for (var i = 0; i < 20; i++)
                _client.Server.SendRaw(Broken(random));
            _client.Server.Drop();
            _client.Until(() => _client.Net.State == eNetState.Closed);
            Assert.Equal("down 0", _client.Events[^1]);
            _client.Events.Clear();
        }
    }

    private static byte[] Broken(Random random)
    {
        var payload = new byte[random.Next(1, 200)];
        random.NextBytes(payload);
        var frame = LoopbackServer.Frame(payload);
        switch (random.Next(6))
        {
            case 0:
                return frame[..random.Next(frame.Length)];
            case 1:
                frame[random.Next(4)] ^= (byte)random.Next(1, 256);
                return frame;
            case 2:
                return [.. frame, .. frame];
            default:
                return frame;
        }
    }

    private static FlashBaseRequest Message(uint command, int bodyLength)
    {
        var message = new FlashBaseRequest(command);
        message.Write(new byte[bodyLength]);
        return message;
    }
}
