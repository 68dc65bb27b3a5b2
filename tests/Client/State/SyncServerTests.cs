/*
 * Runs a SyncServer exchange against a test server and checks that a short reply of thirteen bytes
 * yields exactly one entry.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Tests.Client.Net;
using Xunit;

namespace Runemarch.Tests.Client.State;

public sealed class SyncServerTests
{
    [Fact]
    public void A_reply_holds_no_more_values_than_it_has_bytes_for()
    {
        using var client = new ConnectedClient();
        client.Connect();
        client.Net.ProcessReceive();
        var exchange = new SyncServer().Exchange([]);
        var worker = new PyxCoroutineExecuter();
        worker.AddOrderedTask(exchange);
        // This update starts the exchange, so that its request can be taken off the server before
        // the reply is sent.
        worker.Update();
        client.NextMessage();

        client.Server.SendFrame([1, 0x80, 0xFF, 0xFF, 3, 0, 0, 0, 1, 0, 65, 0, 0]);
        client.Until(() =>
        {
            // The exchange moves on only when its worker is updated, so waiting must keep updating
            // it.
            worker.Update();
            return worker.isDone;
        });

        Assert.Equal(3, Assert.Single(PyxCoroutine.GetResult<SyncEntry[]>(exchange)!).Index);
    }
}
