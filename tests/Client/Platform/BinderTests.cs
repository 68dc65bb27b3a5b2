using System.Net;
using System.Text.Json.Nodes;
using Runemarch.Client;
using Runemarch.Client.Platform;
using Runemarch.Engine;
using Runemarch.Tests.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Platform;

public sealed class BinderTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly ScriptedBinder binder = new();
    private readonly List<string> events = [];
    private readonly PYXPlugin plugin;

    public BinderTests()
    {
        ServiceDoor.Current = new ServiceDoor(new Uri("http://binder.example")) { Way = binder };
        plugin = PYXPlugin.Instance;
        plugin.OnSuccess += (msg, data) => Note("success", msg, data);
        plugin.OnError += (msg, data) => Note("error", msg, data);
        plugin.OnNeedUpdate += (msg, data) => Note("update", msg, data);
        plugin.OnMaintenance += (msg, data) => Note("maintenance", msg, data);
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("""{"replyID":9,"ack":"ok","data":"a\\/b\/c"}""", @"success ok 2 a\/b/c")]
    [InlineData("""{"replyID":9,"ack":"update"}""", "update update -1 ")]
    [InlineData("""{"replyID":9,"ack":"maintenance"}""", "maintenance maintenance -1 ")]
    [InlineData("""{"replyID":9,"ack":"no"}""", "error no -1 ")]
    [InlineData("""{"replyID":"9","ack":"ok"}""", "error replyID error -1 none")]
    [InlineData("""{"replyID":9,"replyID":9}""", "error not json format -1 none")]
    [InlineData("[9]", "error not json format -1 none")]
    [InlineData("", "error empty data -1 none")]
    public void A_reply_raises_the_event_that_it_stands_for(string reply, string raised)
    {
        binder.Reply = reply;
        plugin.InitPlugin(null, "", "");

        plugin.LoginPYX("token");
        Settle();

        Assert.Equal([raised], events);
    }

    [Theory]
    [InlineData(true, """{"replyID":303,"ack":"ok"}""", "success ok", """{"0":1,"1":"a%2Fb","offset":0,"limit":500,"x":"c/d"}""")]
    [InlineData(true, """{"replyID":301,"ack":"ok"}""", "error replyID error", null)]
    [InlineData(false, """{"replyID":301,"ack":"maintenance"}""", "error maintenance", """{"0":2,"1":"a/b","x":"c/d"}""")]
    [InlineData(false, """{"replyID":301,"ack":"update"}""", "update update", null)]
    public void LINE_and_Steam_are_asked_each_in_its_way_and_know_no_maintenance(bool isLine, string reply, string raised, string? asked)
    {
        binder.Reply = reply;

        if (isLine)
            plugin.GetLineInviteList("a/b", [new("x", "c/d")]);
        else
            plugin.GetSteamUserInfo("a/b", [new("x", "c/d")]);
        Settle();

        Assert.StartsWith(raised, events.Single());
        Assert.Equal(asked ?? binder.Asked["p"], binder.Asked["p"]);
        Assert.Equal(isLine, Runemarch.Client.State.ManagerLineGame.Instance.isLineInviteListUpadte);
    }

    [Fact]
    public void Extras_stand_before_the_common_members_and_are_escaped_once_more()
    {
        plugin.LoginInput([]);
        Assert.Equal(["error Init ERROR! -1 none"], events);
        plugin.InitPlugin(null, "", "");

        plugin.LoginInput([new("szWebLoginUID", "a b&ü")]);
        Settle();

        Assert.Equal("8", binder.Asked["k"]);
        Assert.Equal(
            $"0= 1=3 2=davuvaz szWebLoginUID=a+b%26%C3%BC szLocLanguage=English nLoginDeviceFromValue=2000 szAppVer={Product.VersionOfBattles} nLoginAppVersion=0",
            string.Join(' ', JsonMembers.Parse(binder.Asked["p"]!)!.Select(static member => $"{member.Key}={member.Value}")));
    }

    [Fact]
    public void A_name_survives_the_address_that_carries_it()
    {
        const string name = "a&b+c#d%41=ü";

        plugin.BindGameIDToCustomAccount(1000, name, "0", ulong.MaxValue);
        Settle();

        var sent = JsonMembers.Parse(binder.Asked["p"]!)!;
        Assert.Equal((name, "kp8mode", "18446744073709551615"), (sent.Text("szSocialWebUID"), sent.Text("1"), sent.Text("bind_token")));
    }

    [Theory]
    [InlineData("""{"replyID":11,"ack":"no","base_url":" ","module_name":" other ","extras":"{\"customer\":true}"}""", "True other True")]
    [InlineData("""{"replyID":11,"ack":"ok","extras":"customer"}""", "True davuvaz False")]
    [InlineData("""{"replyID":12,"module_name":"other"}""", "False davuvaz False")]
    [InlineData(null, " davuvaz ")]
    public void Asking_for_the_launch_notice_always_ends(string? reply, string known)
    {
        (binder.Reply, binder.Status) = (reply ?? "", reply is null ? HttpStatusCode.BadGateway : HttpStatusCode.OK);

        var asking = plugin.CoroutineWorker.AddParalleledTask(plugin.coGetLaunchAppNotice());
        Settle();

        Assert.True(asking.isDone);
        Assert.Equal(known, $"{plugin.LAN?.IsImported} {PYXPluginDefine.Define("GameName")} {plugin.LAN?.Show_CustomerService}");
        Assert.Equal("http://binder.example/entry/service.php", PYXPluginDefine.Define("ACC_BINDER_API_PATH"));
    }

    [Fact]
    public void A_server_that_never_answers_is_given_up()
    {
        using var silent = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0);
        silent.Start();

        var exchange = new WebExchange($"http://{silent.LocalEndpoint}/", limit: TimeSpan.FromMilliseconds(50));

        Assert.True(SpinWait.SpinUntil(() => exchange.IsDone, TimeSpan.FromMinutes(10)));
        Assert.Equal("no answer in time", exchange.Error);
    }

    private void Note(string name, string msg, JsonObject? data) => events.Add($"{name} {msg} {PYXPlugin.CurrentTokenType} {data?.Text("data") ?? "none"}");

    private void Settle()
    {
        game.Step(2);
        Assert.True(SpinWait.SpinUntil(static () => !ServiceDoor.Current.IsAsked, TimeSpan.FromMinutes(10)));
        game.Step(3);
    }
}
