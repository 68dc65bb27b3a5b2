using System.Reflection;
using Runemarch.Client.Platform;
using Runemarch.Engine;
using Runemarch.Tests.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Platform;

public sealed class EditionAnswerTests : IDisposable
{
    private const string Host = """{"height":"1","weight":"2","measurements":"3","like":"tea","area":"5","loverType":"6","signature":"7"}""";
    private const string Request = """{"id":"7","to":{"id":"1","name":"Ada"},"from":{"id":"2","name":"Bo"},"created_time":"noon"}""";

    private readonly TestGame game = new();
    private readonly List<string> calls = [];
    private readonly List<string> heard = [];
    private readonly Zelk zelk;

    public EditionAnswerTests()
    {
        SdkSpy.Install<ILoginSdk>([], new() { ["get_DSSDownloadURL"] = "http://pictures.example" });
        SdkSpy.Install<IFacebookSdk>(calls);
        SdkSpy.Install<ITelephoneSdk>(calls);
        SdkSpy.Install<IVoiceHostSdk>(calls);
        zelk = new SceneObject(Zelk.ObjectName).Add<Zelk>();
        calls.Clear();
        Listen(FacebookPlatform.Instance);
        Listen(TwitterPlatform.Instance);
        Listen(InstagramPlatform.Instance);
        Listen(IOSPlatform.Instance);
        Listen(TelephoneVerifyPlatform.Instance);
        Listen(MobileMailPlatform.Instance);
        Listen(RealTimeVoicePlatform.Instance);
    }

    private static TelephoneVerifyPlatform Phone => TelephoneVerifyPlatform.Instance;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("4@@@1@@@SharePhoto", "Facebook doMsgProcessCallbackOnSuccess", null)]
    [InlineData("4@@@2@@@Login", "Facebook doMsgProcessCallbackOnCancel", null)]
    [InlineData("4@@@3@@@Login###why", "Facebook doMsgProcessCallbackOnError", null)]
    [InlineData("4@@@4@@@Login", null, "knows no message 4")]
    [InlineData("4@@@1", null, "argument 0 is missing")]
    [InlineData("4@@@1@@@Request_Pemissions", null, "argument 1 is missing")]
    [InlineData("4@@@1@@@Send_Request_Data###{", null, "an object is missing")]
    [InlineData("""4@@@1@@@Send_Request_Data###{"data":[{"id":"7"}]}""", null, "an object is missing")]
    [InlineData("6@@@1@@@Compose", "Twitter doMsgProcessCallbackOnSuccess", null)]
    [InlineData("6@@@3", "Twitter doMsgProcessCallbackOnError", null)]
    [InlineData("6@@@x", null, "knows no message x")]
    [InlineData("8@@@2@@@SharePhoto", "Instagram doMsgProcessCallbackOnCancel", null)]
    [InlineData("8@@@0", null, "knows no message 0")]
    [InlineData("5@@@1@@@1", "IOS doEventInitSucceeded", null)]
    [InlineData("5@@@1@@@0", "IOS doEventInitFailed", null)]
    [InlineData("5@@@2", "IOS doEventPurchaseSucceeded", null)]
    [InlineData("5@@@3", "IOS doEventUserCanceled", null)]
    [InlineData("5@@@4@@@3", "IOS doEventPurchaseFailed", null)]
    [InlineData("5@@@4@@@three", null, "no number")]
    [InlineData("5@@@5", null, "knows no message 5")]
    [InlineData("5@@@8", "IOS doEventCharacterNotExist", null)]
    [InlineData("5@@@9@@@1", "IOS doEventVerifyFail", null)]
    [InlineData("5@@@10@@@0", null, null)]
    [InlineData("5@@@10@@@2", "IOS doEventRequestGold", null)]
    [InlineData("5@@@11@@@1", "IOS doEventGameCenterAuthenticateSucceeded", null)]
    [InlineData("5@@@11@@@2", "IOS doEventGameCenterAuthenticateFailed", null)]
    [InlineData("""5@@@12@@@{"a":"12.5"}""", "IOS doEventLoadAchievementsDone", null)]
    [InlineData("""5@@@12@@@{"a":"half"}""", null, "a number is missing")]
    [InlineData("""5@@@12@@@{"a":"1","a":"2"}""", null, "an object is missing")]
    [InlineData("7@@@1@@@1###0###0###0###0###0", null, null)]
    [InlineData("7@@@1@@@1###0###0", null, "argument 3 is missing")]
    [InlineData("7@@@2@@@1", "TelephoneVerify doEventBindSucceeded", null)]
    [InlineData("7@@@2@@@0", "TelephoneVerify doEventBindFailed", null)]
    [InlineData("7@@@2@@@2", null, null)]
    [InlineData("7@@@3@@@1", "TelephoneVerify doEventRequestPassSucceeded", null)]
    [InlineData("7@@@3@@@5", "TelephoneVerify doEventRequestPassFailed", null)]
    [InlineData("7@@@4@@@0", "TelephoneVerify doEventVerifyCodeReady", null)]
    [InlineData("7@@@4@@@1", null, null)]
    [InlineData("7@@@4@@@2", "TelephoneVerify doEventTelephoneNumberRepeat", null)]
    [InlineData("7@@@4@@@ok", null, "no number")]
    [InlineData("7@@@5", null, "knows no message 5")]
    [InlineData("9@@@1@@@Login###1", "MobileMail doMobileMailCallbackOnSuccess", null)]
    [InlineData("9@@@2", "MobileMail doMobileMailCallbackOnError", null)]
    [InlineData("9@@@3", null, "knows no message 3")]
    [InlineData("10@@@1@@@h###0", "RealTimeVoice doEventHostInfoUpdated", null)]
    [InlineData("10@@@1@@@h###2###{}###[\"k\"]", "RealTimeVoice doEventHostInfoUpdated", "zelk:k")]
    [InlineData("""10@@@1@@@h###2###{"height":"1"}###[]""", null, "a text is missing")]
    [InlineData("10@@@1@@@h###2###{}###{}", null, "a list is missing")]
    [InlineData("""10@@@2@@@{"h":{"information":"{}","version":1,"recentImage":"[]"}}""", "RealTimeVoice doEventSyncAllHostInfoDone", null)]
    [InlineData("""10@@@2@@@{"h":{"information":"{}","version":"new","recentImage":"[]"}}""", null, "whole number is missing")]
    [InlineData("10@@@3@@@1", "RealTimeVoice doEventCommitInfoSuccess", null)]
    [InlineData("10@@@3@@@0", "RealTimeVoice doEventCommitInfoFail", null)]
    [InlineData("10@@@4@@@1", "RealTimeVoice doEventDeleteRecentImageSuccess", null)]
    [InlineData("10@@@4@@@0", "RealTimeVoice doEventDeleteRecentImageFail", null)]
    [InlineData("10@@@5", null, "knows no message 5")]
    public void An_answer_reaches_its_handler_or_the_log(string text, string? slot, string? logged)
    {
        game.Lines.Clear();

        zelk.MsgReceiver(text);

        Assert.Equal(slot, heard.SingleOrDefault());
        Assert.True(logged is null ? slot is not null || game.Lines.Count == 0 : game.Lines.Exists(line => line.Contains(logged)), string.Join('\n', game.Lines));
    }

    [Fact]
    public void Game_requests_are_replaced_as_a_whole_and_the_first_user_id_stays()
    {
        var facebook = FacebookPlatform.Instance;
        zelk.MsgReceiver($$"""4@@@1@@@Send_Request_Data###{"data":[{{Request}}]}""");
        zelk.MsgReceiver($$"""4@@@1@@@Send_Request_Data###{"data":[{{Request}},{}]}""");
        Assert.Equal([new FacebookRequestData("7", "1", "Ada", "2", "Bo", "noon")], facebook.GetRequestDatatList());

        zelk.MsgReceiver("4@@@1@@@Request_Pemissions###first");
        zelk.MsgReceiver("4@@@1@@@Request_Pemissions###second");
        Assert.Equal("first", facebook.GetGameFBUID());
        facebook.LogEvent("won");
        facebook.LogEvent("paid", 1.5, new() { ["a"] = "b" });
        Assert.Equal(["LogEvent(won, , )", """LogEvent(paid, 1.5, {"a":"b"})"""], calls);
    }

    [Theory]
    [InlineData("0912345678", "0###0###0###0###0", "StartTelephoneBind(0912345678)")]
    [InlineData("0812345678", "0###0###0###0###0", null)]
    [InlineData("091234567", "0###0###0###0###0", null)]
    [InlineData("09123456789", "0###0###0###0###0", null)]
    [InlineData("0912345678", "1###0###0###0###0", "TelephoneVerify doEventHasBinded")]
    [InlineData("0912345678", "0###60###0###0###3", "TelephoneVerify doEventBindFailLock")]
    [InlineData("0912345678", "0###60###0###0###2", "StartTelephoneBind(0912345678)")]
    [InlineData("0912345678", "0###0###0###0###5", "StartTelephoneBind(0912345678)")]
    [InlineData("0912345678", "0###0###60###0###0", null)]
    public void A_code_is_asked_for_only_when_one_can_come(string number, string status, string? outcome)
    {
        zelk.MsgReceiver($"7@@@1@@@{status}###0");

        Phone.StartTelephoneBind(number);

        Assert.Equal(outcome, calls.Concat(heard).SingleOrDefault());
    }

    [Fact]
    public void A_code_that_runs_out_is_one_failure()
    {
        zelk.MsgReceiver("7@@@1@@@0###0###1###0###0###0");
        game.StepUntil(static () => Phone.GetVerifyCodeExpiryTime() == 0);

        Phone.DoTelephoneBind("1");
        game.Step(90);
        Phone.DoTelephoneBind("1");

        Assert.Equal((1, false), (Phone.GetBindFailCount(), Phone.IsWaitToVerify()));
        Assert.Empty(calls);
    }

    [Fact]
    public void A_host_is_replaced_by_another_version_only_and_is_cut_before_it_is_committed()
    {
        var hosts = RealTimeVoicePlatform.Instance;
        zelk.MsgReceiver($"10@@@1@@@h###2###{Host}###[\"a\",\"b\"]");
        zelk.MsgReceiver("10@@@1@@@h###2###{}###[]");
        Assert.Equal("tea", hosts.GetHostInfo("h")!.like);
        Assert.Equal(["http://pictures.example/h/a", "http://pictures.example/h/b"], hosts.GetRecentImageURLList("h"));

        calls.Clear();
        hosts.SetHostInfo("h", "1", "2", "3", new string('l', 17), "5", "6", new string('s', 101));
        hosts.CommitHostInfo("h");
        hosts.CommitHostInfo("nobody");
        foreach (var index in new[] { -1, 1, 2 })
            hosts.DeleteRecentImage("h", index);
        Assert.Equal([$"CommitHostInfo(h, {Host.Replace("tea", new string('l', 16)).Replace("7", new string('s', 100))})", "DeleteRecentImage(h/b)"], calls);

        zelk.MsgReceiver("10@@@1@@@h###0");
        Assert.Empty(hosts.GetRecentImageURLList("h"));
    }

    [Theory]
    [InlineData("""{"result":7,"openid":"me","openkey":"sesame","pf":"x"}""", "me", null)]
    [InlineData("", null, "empty data")]
    [InlineData("sesame", null, "not json format")]
    [InlineData("null", null, "not json format")]
    [InlineData("""{"openid":null,"openkey":"sesame"}""", null, "not json format")]
    public void The_mobile_hall_ends_a_login_by_a_readable_answer_or_by_its_time(string answer, string? openid, string? logged)
    {
        SdkSpy.Install<IMobileHallSdk>(calls);
        var hall = PYXQQGameMobile.Instance;
        hall.InitPlugin();
        var login = hall.coConnectQQGameMobile();
        login.MoveNext();

        QQGameMobileAgent.Instance.OnResponse(answer);
        for (var seconds = 0; login.MoveNext(); seconds++)
        {
            Assert.InRange(seconds, 0, 2000);
            game.Host.Step(1);
        }

        Assert.Equal("sendLoginRequest(APK, 1, OPEN_ID, 0)", calls[^1]);
        Assert.Equal(openid, hall.resLoginData?.openid);
        Assert.True(logged is null || game.Lines.Exists(line => line.Contains(logged)));
        Assert.DoesNotContain(game.Lines, static line => line.Contains("sesame"));
    }

    private void Listen<T>(T platform) where T : SdkPlatform<T>, new()
    {
        foreach (var slot in typeof(T).GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            var name = $"{typeof(T).Name.Replace("Platform", "")} {slot.Name}";
            SdkPlatform<T>.dEventProcess plain = () => heard.Add(name);
            slot.SetValue(platform, slot.FieldType == plain.GetType() ? plain : new SdkPlatform<T>.dMsgProcess(_ => plain()));
        }
    }
}
