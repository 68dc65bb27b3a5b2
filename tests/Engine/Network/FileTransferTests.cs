/*
 * Checks that a FileTransfer gives up on a loopback server that accepts the connection but never
 * delivers a body. The class hands itself over as the receiver and agrees to everything, so a
 * refusal there can't be what ends the transfer.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Network;

public sealed class FileTransferTests : IFileReceiver
{
    /// <summary>One takes the question and never answers; the other names a length and sends nothing.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n")]
    public void A_server_that_falls_silent_ends_the_transfer(string answer)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var host = new Host();
        using var scope = host.Enter();
        var transfer = new FileTransfer($"http://{listener.LocalEndpoint}/a", this, patience: TimeSpan.FromMilliseconds(200));
        var connection = Answer(listener, answer);

        // Sleeps at least 1 ms a pass because the 200 ms of patience run in real time. The bound
        // of 10,000 passes turns a transfer that never ends into a failed assertion instead of a
        // hang.
        for (var i = 0; i < 10_000 && !transfer.IsDone; i++)
        {
            host.Step(0.01);
            Thread.Sleep(1);
        }

        Assert.Equal((true, false), (transfer.IsDone, transfer.HasSucceeded));
        // Holds the accepted client until after the assertion. If it were collected earlier, its
        // socket would close and end the transfer for a reason other than silence.
        GC.KeepAlive(connection);
    }

    private static async Task<TcpClient> Answer(TcpListener listener, string text)
    {
        var connection = await listener.AcceptTcpClientAsync();
        connection.GetStream().Write(Encoding.ASCII.GetBytes(text));
        return connection;
    }

    bool IFileReceiver.ReceiveContentLength(long length) => true;

    bool IFileReceiver.ReceiveData(ReadOnlySpan<byte> data) => true;
}
