using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Tests.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Platform;

public sealed class SdkTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> calls = [];

    public SdkTests()
    {
        SdkSpy.Install<ILoginSdk>(calls);
        SdkSpy.Install<IToolsSdk>(calls);
        SdkSpy.Install<IFacebookSdk>([]);
        PYXZelkMgr.Touch();
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("1@@@0@@@a###b", "test a|b", null)]
    [InlineData("1@@@@@@0@@@a######b@@@dropped", "test a|b", null)]
    [InlineData("1@@@0", "test ", null)]
    [InlineData("3@@@1@@@a###b###c", null, null)]
    [InlineData("11@@@1", null, null)]
    [InlineData("@@@1@@@", null, "names no message")]
    [InlineData("1@@@7@@@a", null, "knows no message 7")]
    [InlineData("1@@@6", null, "missed : ZelkPlatform.doMsgProcessDelegatePasswordHadBeenModified")]
    [InlineData("1@@@17@@@1###key###more", "uploaded key", null)]
    [InlineData("1@@@17@@@0###why", "failed 0|why", null)]
    [InlineData("1@@@17@@@yes###key", null, "no number")]
    [InlineData("1@@@9@@@{\"reply\":99}###more", "reply {\"reply\":99}|more", null)]
    [InlineData("1@@@9@@@{\"reply\":100}", null, "100 is not defined")]
    [InlineData("1@@@9@@@{\"reply\":68}", null, "68 is not registed")]
    [InlineData("1@@@9@@@{\"reply\":\"99\"}", null, "names no reply")]
    [InlineData("1@@@2@@@41004###7", null, " - 7")]
    [InlineData("1@@@3@@@2", null, null)]
    public void An_answer_reaches_its_handler_or_the_log(string text, string? heard, string? logged)
    {
        var maker = ZelkPlatform.Instance;
        maker.doMsgProcessDelegateTest = args => Hear("test", args);
        maker.doMsgProcessImagePersonalUploadSuccess = args => Hear("uploaded", args);
        maker.doMsgProcessImagePersonalUploadFail = args => Hear("failed", args);
        ZelkAdditionalProtocols.OnReplyRegister(eNetCmd_Extended.RequestPlayerInfos_reply, args => Hear("reply", args));

        Zelk.Instance!.MsgReceiver(text);

        Assert.Equal(heard, calls.SingleOrDefault());
        Assert.True(logged is null || game.Lines.Exists(line => line.Contains(logged)), string.Join('\n', game.Lines));

        void Hear(string name, string[] args) => calls.Add($"{name} {string.Join('|', args)}");
    }

    [Fact]
    public void A_sign_in_opens_the_store_until_it_is_ready_and_again_after_its_key_was_refused()
    {
        SdkSpy.Install<IStoreSdk>(calls);
        foreach (var (answer, opened) in new[] { ("2@@@1@@@0", 1), ("2@@@1@@@1", 1), ("2@@@7", 2) })
        {
            Zelk.Instance!.MsgReceiver(answer);
            Zelk.Instance.MsgReceiver("1@@@1@@@token");
            Assert.Equal(opened, calls.Count(static call => call.StartsWith("InitGoogleIAB(", StringComparison.Ordinal)));
        }
    }

    [Theory]
    [InlineData("12345678", "short", "wrong playerId format")]
    [InlineData("12345678901234567", "secret99", "wrong playerId format")]
    [InlineData("1234567890123456", "abcdefghijklmnopq", "wrong password format")]
    [InlineData("123456789", "with space", "wrong password format")]
    [InlineData("123456789", "abc123", null)]
    public void A_sign_in_of_the_wrong_form_is_not_sent(string id, string password, string? warning)
    {
        ZelkFunction.LoginByPlayerIDWithPassword(id, password);

        Assert.Equal(warning is null ? [$"LoginByPlayerIDWithPassword({id}, {password})"] : [], calls);
        Assert.Equal(warning is null ? 0 : 1, game.Lines.Count(line => line.Contains(warning ?? "format")));
    }

    [Theory]
    [InlineData("a@bc.org", true)]
    [InlineData("a@b.org", false)]
    [InlineData("ab@host.museum", false)]
    [InlineData("_@host.org", false)]
    [InlineData("a.b@10.0.0.255", true)]
    [InlineData("a.b@10.0.0.256", false)]
    [InlineData("a@aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa!", false)]
    public void Addresses_are_known_by_their_form(string address, bool isGood) => Assert.Equal(isGood, FormatChecker.IsEmail(address));

    [Fact]
    public void Only_who_asked_last_hears_of_a_permission()
    {
        SdkSpy.Install<IPermissionSdk>([]);
        foreach (var who in new[] { "first", "second" })
            PermissionManager.Instance.RequestPermission("p", new PermissionCallback(names => calls.Add($"{who} {names[0]}")));

        Zelk.Answer("0", "1", "p");
        Zelk.Answer("0", "2", "p");
        Assert.Empty(calls);
        game.Step();

        Assert.Equal(["second p"], calls);
        Assert.Contains(game.Lines, static line => line.Contains("denied"));
    }

    [Theory]
    [InlineData(eLoginState.Map_Ok, 3, 600.5f, true)]
    [InlineData(eLoginState.Map_Ok, 1, 600.5f, false)]
    [InlineData(eLoginState.Map_Ok, 3, 0, false)]
    [InlineData(eLoginState.Map, 3, 600.5f, false)]
    public void Putting_the_game_away_schedules_what_is_switched_on_and_still_to_come(eLoginState state, int switches, float secondsToFull, bool isScheduled)
    {
        SdkSpy.Install<INotificationSdk>(calls);
        PYXNotificationMgr.Instance.SetPushStatus((PYXNotificationMgr.eLocalNotiType)(3 & ~switches), false);
        game.Step();
        SceneGlobal.LoginState = state;
        (PlayerGlobal.Instance.MaxEnergy, PlayerGlobal.Instance.EnergyUpdateTime) = (60, 120);
        PlayerGlobal.Instance.FullEnergyTime.Start(secondsToFull);

        game.Host.SetPaused(true);
        game.Host.SetPaused(false);

        string[] scheduled = isScheduled ? ["scheduleNotification(600, Runemarch, , , , 2)"] : [];
        Assert.Equal(state == eLoginState.Map_Ok ? [.. scheduled, "cancelAllNotifications()"] : [], calls);
    }

    [Fact]
    public void Who_comes_back_over_a_cut_link_is_not_called_any_more()
    {
        SdkSpy.Install<INotificationSdk>(calls);
        PYXNotificationMgr.Touch();
        game.Step();
        SceneGlobal.LoginState = eLoginState.Map_Ok;

        game.Host.SetPaused(true);
        SceneGlobal.LoginState = eLoginState.Login_Fail;
        game.Host.SetPaused(false);

        Assert.Equal(["cancelAllNotifications()"], calls);
    }

    [Theory]
    [InlineData(999, "999 B")]
    [InlineData(1000, "0.9 KB")]
    [InlineData(1_023_999, "999.9 KB")]
    [InlineData(1_024_000, "0.9 MB")]
    [InlineData(1_048_576, "1.0 MB")]
    public void Sizes_are_cut_not_rounded(int bytes, string text) => Assert.Equal(text, PanelInit.GetSizeString(bytes, PanelInit.GetSizeLevel(bytes)));

    [Theory]
    [InlineData("1.0.1\t7\r\n\n1.0\t12", 12)]
    [InlineData("1.0\t3\n1.0\t4\n", 3)]
    [InlineData("1.0 3\n11.0\t4", 0)]
    public void The_first_line_of_this_very_version_names_the_patch(string list, int patch) => Assert.Equal(patch, PatchList.FindPatch(list, "1.0"));

    [Fact]
    public void Every_message_of_the_server_has_its_handler()
    {
        string[] unheard =
        [
            "BASE_BEGIN", "LOGIN_ACCOUNT", "LOGIN_LOAD_MAP", "MATCH_AI", "GASHA_BUY", "SALE_BUY", "CREATE_PAYMENT", "SETTLE_PAYMENT", "DOWNLOAD_FIGHT_REPORT",
        ];
        var receiver = new NetReceiverGlobal();
        Assert.Equal(0, Refusals());

        var without = typeof(Runemarch.Client.Net.Protocol).GetFields()
            .Where(field => field.Name.StartsWith("PRT_", StringComparison.Ordinal) && TakesFirst((uint)field.GetValue(null)!))
            .Select(static field => field.Name[4..]);

        Assert.Equal(unheard.Order(), without.Order());

        int Refusals() => game.Lines.Count(static line => line.Contains("duplicate"));

        bool TakesFirst(uint id)
        {
            var before = Refusals();
            receiver.SetNetCallbackFunc(id, static _ => { });
            return Refusals() == before;
        }
    }
}
