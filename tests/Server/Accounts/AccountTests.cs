using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using Runemarch.Client.Platform;
using Runemarch.Server;
using Runemarch.Server.Accounts;
using Runemarch.Server.Web;

namespace Runemarch.Tests.Server;

/// <summary>The HTTP side, as callers from the network meet it.</summary>
public sealed class AccountTests : IDisposable
{
    private const string Password = "secret99";

    private readonly string _folder = Directory.CreateTempSubdirectory("runemarch-").FullName;
    private readonly Clock _clock = new();
    private readonly GameServer _server;

    public AccountTests() => _server = GameServer.Start(new ServerOptions { DataFile = Path.Combine(_folder, "players.db"), Time = _clock, PasswordRounds = 2 });

    public void Dispose()
    {
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public async Task A_token_opens_the_binder_once_and_not_for_ever()
    {
        var account = await Create();

        var first = await Bind(account.Text("token"));
        var again = await Bind(account.Text("token"));
        var late = (await SignIn(account.Text("id"), Password)).Text("token");
        _clock.Ahead = TimeSpan.FromHours(1);

        Assert.Equal((9, "ok", account.Text("id"), "inn.example"), (first.Number("replyID"), first.Text("ack"), first.Text("szLoginWebUID"), first.Text("data")));
        Assert.Equal(["refused", "refused"], [again.Text("ack"), (await Bind(late)).Text("ack")]);
        Assert.True(await _server.Call(realm => realm.People.HasCode(realm.People.FindKnown(account.Text("id"))!, first.Text("authcode"))));
    }

    [Theory]
    [InlineData("""{"0":"","1":3,"szWebLoginUID":"ada","szAppVer":"1.0"}""", "refused")]
    [InlineData("""{"0":"ticket","1":7,"szAppVer":"1.0"}""", "refused")]
    [InlineData("""{"0":"1000-","1":2,"szAppVer":"1.0"}""", "refused")]
    [InlineData("""{"0":[],"1":1e400,"szAppVer":"1.0"}""", "refused")]
    [InlineData("""{"0":"1000-\ud800","1":2,"szAppVer":"1.0"}""", "refused")]
    [InlineData("""{"0":"","1":2,"szAppVer":"0.9"}""", "update")]
    [InlineData("""{"\ud800":"","1":2,"szAppVer":"1.0"}""", "update")]
    [InlineData("[", "update")]
    public async Task Nothing_else_opens_it(string parameters, string ack)
    {
        await Create();

        var reply = await Post(PYXPluginDefine.BinderPath, [("k", "8"), ("p", parameters.Replace("1.0", Client.Product.VersionOfBattles))]);

        Assert.Equal((9, ack, ""), (reply.Number("replyID"), reply.Text("ack"), reply.Text("authcode")));
    }

    [Fact]
    public async Task Who_guesses_is_stopped_for_a_while_and_the_owner_is_not()
    {
        var id = (await Create()).Text("id");

        var guesses = await Task.WhenAll(Enumerable.Range(0, 20).Select(guess => SignIn(id, $"guess{guess}", from: 66)));

        Assert.Equal(5, guesses.Count(static reply => RefusalOf(reply) == AccountRefusal.WrongPassword));
        Assert.Equal(AccountRefusal.TooManyAttempts, RefusalOf(await SignIn(id, Password, from: 66)));
        for (var i = 0; i < 10; i++)
            Assert.Equal(id, (await SignIn(id, Password)).Text("id"));
        _clock.Ahead = TimeSpan.FromMinutes(11);
        Assert.Equal(id, (await SignIn(id, Password, from: 66)).Text("id"));
    }

    [Fact]
    public async Task Who_tries_endless_accounts_locks_nobody_else_out()
    {
        var id = (await Create()).Text("id");

        for (var number = 100_000_000; number < 100_021_000; number++)
            await SignIn($"{number}", Password, from: 66);

        Assert.Equal(id, (await SignIn(id, Password)).Text("id"));
    }

    /// <summary>Each attempt comes from another small network of a wide one, or of many wide ones.</summary>
    [Theory]
    [InlineData(1, 300)]
    [InlineData(40, 3000)]
    [InlineData(30_000, 30_000)]
    public async Task Who_has_a_wide_network_gets_little_further_and_locks_nobody_else_out(int wideNetworks, int expected)
    {
        var (id, tried) = ((await Create()).Text("id"), 0);

        for (var i = 0; i < 30_000; i++)
        {
            var from = new IPAddress([0x20, 0x01, (byte)(wideNetworks > 40 ? i >> 8 : 0), (byte)(wideNetworks > 40 ? i : 0), 0, (byte)(i % wideNetworks), (byte)(i >> 8), (byte)i, 0, 0, 0, 0, 0, 0, 0, 1]);
            if (RefusalOf(await SignIn($"{100_000_000 + i}", Password, from)) == AccountRefusal.NoAccount)
                tried++;
        }

        Assert.Equal(expected, tried);
        Assert.Equal(id, (await SignIn(id, Password)).Text("id"));
    }

    [Fact]
    public async Task One_address_makes_only_so_many_accounts()
    {
        var replies = await Task.WhenAll(Enumerable.Range(0, 12).Select(_ => Create()));

        Assert.Equal(2, replies.Count(static reply => RefusalOf(reply) == AccountRefusal.TooManyAttempts));
    }

    [Fact]
    public async Task An_account_of_the_machine_itself_is_not_open_to_the_network()
    {
        var own = await HomeDoor.DoorOf(() => _server).Home!.Create();

        Assert.Equal(AccountRefusal.NoAccount, RefusalOf(await SignIn(own.PlayerID, Password)));
        Assert.Equal(AccountRefusal.WrongForm, RefusalOf(await SignIn(own.PlayerID, "")));
    }

    [Fact]
    public async Task A_new_password_ends_all_that_the_old_one_gave()
    {
        var old = await Create();
        var (id, code) = (old.Text("id"), (await Bind(old.Text("token"))).Text("authcode"));

        await Post(DeskAccounts.PasswordPath, [("id", id), ("password", Password), ("new", "another1")]);

        Assert.Equal(AccountRefusal.WrongPassword, RefusalOf(await SignIn(id, Password)));
        Assert.Null(await _server.Call(realm => realm.Desk<AccountDesk>().OwnerOfSession(old.Text("session"))));
        Assert.False(await _server.Call(realm => realm.People.HasCode(realm.People.FindKnown(id)!, code)));
        Assert.Equal(id, (await SignIn(id, "another1")).Text("id"));
    }

    [Fact]
    public async Task No_secret_stands_in_the_data_file()
    {
        var account = await Create();

        var stored = await _server.Call(static realm => realm.Ledger.Store.Rows("SELECT body FROM thing", static row => Encoding.UTF8.GetString(row.GetFieldValue<byte[]>(0))));

        Assert.Contains(stored, static body => body.Contains("Salt"));
        foreach (var secret in new[] { Password, account.Text("token")[^16..], account.Text("session")[^16..] })
            Assert.DoesNotContain(stored, body => body.Contains(secret));
    }

    [Fact]
    public async Task The_port_takes_no_password_in_an_address_and_no_endless_form()
    {
        using var port = new WebPort(_server, 0);
        using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = port.Address };
        var token = TestContext.Current.CancellationToken;

        using var inAddress = await client.GetAsync($"{DeskAccounts.CreatePath}?password={Password}", token);
        using var endless = await client.PostAsync(DeskAccounts.CreatePath, new FormUrlEncodedContent([new("password", new string('a', 20_000))]), token);
        using var elsewhere = await client.GetAsync("/pages/%2e%2e/players.db", token);
        var page = await client.GetStringAsync("/pages/help?lang=cn", token);

        Assert.Equal([HttpStatusCode.MethodNotAllowed, HttpStatusCode.RequestEntityTooLarge, HttpStatusCode.NotFound], [inAddress.StatusCode, endless.StatusCode, elsewhere.StatusCode]);
        Assert.Equal("帮助", WebPage.Read(page)!.Title);
    }

    [Fact]
    public async Task Whoever_takes_every_connection_and_says_nothing_keeps_nobody_else_out()
    {
        using var port = new WebPort(_server, 0);
        var silent = Enumerable.Range(0, 1000).Select(_ => new TcpClient("127.0.0.1", port.Address.Port)).ToList();
        using var elsewhere = new HttpClient(new SocketsHttpHandler
        {
            UseProxy = false,
            ConnectCallback = async (asked, token) =>
            {
                var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
                socket.Bind(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
                await socket.ConnectAsync(asked.DnsEndPoint, token);
                return new NetworkStream(socket, ownsSocket: true);
            },
        });
        Assert.Contains("html", await elsewhere.GetStringAsync(new Uri(port.Address, "/pages/help"), TestContext.Current.CancellationToken), StringComparison.Ordinal);
        silent.ForEach(static one => one.Dispose());
    }

    [Fact]
    public async Task Callers_behind_a_proxy_on_this_machine_have_limits_of_their_own()
    {
        using var port = new WebPort(_server, 0);
        for (var i = 0; i < 10; i++)
            Assert.Equal(0, (int)RefusalOf(await Create("10.0.0.1")));
        Assert.Equal(AccountRefusal.TooManyAttempts, RefusalOf(await Create("10.0.0.1")));
        Assert.Equal(0, (int)RefusalOf(await Create("10.0.0.1, 10.0.0.2")));

        Task<JsonObject> Create(string caller) => AskThroughProxy(port, DeskAccounts.CreatePath, [("password", Password)], caller);
    }

    /// <summary>Its usual settings ask this machine for itself, and pass on what arrives as it arrives.</summary>
    [Fact]
    public async Task Behind_a_proxy_players_are_sent_to_its_name_and_slow_uploads_stop_nobody_else()
    {
        using var port = new WebPort(_server, 0);
        var uploads = new List<Socket>();
        while (uploads.Count <= 100)
        {
            var upload = new Socket(SocketType.Stream, ProtocolType.Tcp);
            uploads.Add(upload);
            await upload.ConnectAsync("127.0.0.1", port.Address.Port, TestContext.Current.CancellationToken);
            await upload.SendAsync(Encoding.ASCII.GetBytes(
                $"POST {DeskAccounts.CreatePath} HTTP/1.1\r\nHost: 127.0.0.1\r\nX-Forwarded-For: 10.0.0.1\r\nExpect: 100-continue\r\n"
                + "Content-Type: application/x-www-form-urlencoded\r\nContent-Length: 99\r\n\r\n"));
            // The server has begun to read, or has hung up.
            Assert.Equal(uploads.Count <= 100, await HasAnswer(upload));
        }

        var account = await AskThroughProxy(port, DeskAccounts.CreatePath, [("password", Password)], "10.0.0.2");
        var door = await AskThroughProxy(port, PYXPluginDefine.BinderPath, [("k", "8"), ("p", LoginWith(account.Text("token")))], "10.0.0.2");

        Assert.Equal(("ok", "inn.example"), (door.Text("ack"), door.Text("data")));
        uploads.ForEach(static upload => upload.Dispose());

        static async Task<bool> HasAnswer(Socket upload)
        {
            try
            {
                return await upload.ReceiveAsync(new byte[100], TestContext.Current.CancellationToken) > 0;
            }
            catch (SocketException)
            {
                return false;
            }
        }
    }

    /// <summary>Two who play by different rules would fight two different battles. Patches bring everybody the same tables, but no other program.</summary>
    [Theory]
    [InlineData("", "", false)]
    [InlineData("", "other tables", true)]
    [InlineData("http://patches.example/", "other tables", false)]
    [InlineData("http://patches.example/", "other rules", true)]
    public async Task Who_plays_by_other_rules_than_the_server_has_to_update(string patches, string difference, bool mustUpdate)
    {
        using var server = GameServer.Start(new ServerOptions { PatchAddress = patches });
        var version = difference switch
        {
            "other tables" => Client.Product.VersionOfRules + "-00000000",
            "other rules" => Client.Product.Version + "-00000000-00000000",
            _ => Client.Product.VersionOfBattles,
        };
        var call = new WebCall(false, PYXPluginDefine.BinderPath, new Dictionary<string, string> { ["k"] = "10", ["p"] = new JsonObject { ["szAppVer"] = version }.ToJsonString() }, "", 7300, IPAddress.Loopback);

        Assert.Equal(mustUpdate, JsonMembers.Parse((await server.Web.Answer(call)).Text)!.Flag("update"));
    }

    private static async Task<JsonObject> AskThroughProxy(WebPort port, string path, (string, string)[] fields, string caller)
    {
        using var proxy = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(port.Address, path)) { Content = new FormUrlEncodedContent(fields.ToDictionary()) };
        request.Headers.Add("X-Forwarded-For", caller);
        request.Headers.Add("X-Forwarded-Host", "inn.example:443");
        using var reply = await proxy.SendAsync(request, TestContext.Current.CancellationToken);
        return JsonMembers.Parse(await reply.Content.ReadAsStringAsync(TestContext.Current.CancellationToken))!;
    }

    private static AccountRefusal RefusalOf(JsonObject reply) => (AccountRefusal)reply.Number("refusal");

    private Task<JsonObject> Create() => Post(DeskAccounts.CreatePath, [("password", Password)]);

    private Task<JsonObject> SignIn(string id, string password, byte from = 1) => SignIn(id, password, new IPAddress([10, 0, 0, from]));

    private Task<JsonObject> SignIn(string id, string password, IPAddress from) => Post(DeskAccounts.SignInPath, [("id", id), ("password", password)], from);

    private Task<JsonObject> Bind(string token) =>
        Post(PYXPluginDefine.BinderPath, [("k", "8"), ("p", LoginWith(token))]);

    private static string LoginWith(string token) => new JsonObject { ["0"] = token, ["1"] = 2, ["szAppVer"] = Client.Product.VersionOfBattles }.ToJsonString();

    private async Task<JsonObject> Post(string path, (string, string)[] fields, IPAddress? from = null) =>
        JsonMembers.Parse((await _server.Web.Answer(new WebCall(true, path, fields.ToDictionary(), "inn.example", 7300, from ?? new IPAddress([10, 0, 0, 1])))).Text)!;

    private sealed class Clock : TimeProvider
    {
        public TimeSpan Ahead { get; set; }

        public override DateTimeOffset GetUtcNow() => new DateTimeOffset(2026, 1, 1, 9, 0, 0, TimeSpan.Zero) + Ahead;

        public override long GetTimestamp() => base.GetTimestamp() + (long)(Ahead.TotalSeconds * TimestampFrequency);
    }
}
