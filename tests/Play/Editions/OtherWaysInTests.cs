/*
 * Goes through the ways into an account besides the usual one: a bound telephone, a mail address,
 * the practice hall, the logins of other companies and a membership. Codes and passwords that the
 * server sends land as files in an outbox folder, where TakeSecret reads and removes them. It
 * expects exactly one, so a test must take each message before it causes the next. Fill and Ask
 * handle answers that come as a box, while the mail test reads the codes given to its callbacks.
 * Time on the server is moved on by hand, as locks and codes run out by it.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.DevTools;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Login;
using Runemarch.Client.Ui.Social;
using Runemarch.Server.Editions;
using Xunit;

namespace Runemarch.Tests.Play.Editions;

public sealed class OtherWaysInTests
{
    private const string Number = "0912345678";
    private const string Address = "ada@post.example.org";

    private static TelephoneVerifyPlatform Phone => TelephoneVerifyPlatform.Instance;

    [Fact]
    public void A_telephone_is_bound_by_the_code_from_the_outbox_after_a_lock_and_an_expiry_and_only_once()
    {
        using var run = new GameRun(server: static options => options with { ChecksTelephones = true });
        run.Open("config", PanelConfig.eConfigMode.Bind);

        Fill(run, "inputCellPhoneNum", Number, "btnGetBindNum", "outbox");
        // Kept for later: it is the right code, and still it must fail while the lock holds.
        var stale = TakeSecret(run.Server);
        Fill(run, "inputBindNum", "x", "btnBind", "is wrong");
        Fill(run, "inputBindNum", "x", "btnBind", "is wrong");
        // The third wrong code brings the lock. From then on neither the right code nor the wish
        // for a new one is heard.
        Fill(run, "inputBindNum", "x", "btnBind", "Too many");
        Ask(run, () => Sdk<ITelephoneSdk>.Current.DoTelephoneBind(stale), "Too many");
        Ask(run, static () => Sdk<ITelephoneSdk>.Current.StartTelephoneBind(Number), "Too many");

        run.PassServerTime(TimeSpan.FromSeconds(TelephoneDesk.LockSeconds));
        Ask(run, static () => Sdk<ITelephoneSdk>.Current.StartTelephoneBind(Number), "outbox");
        // The new code is left lying for its whole life, so even the right one comes too late.
        run.PassServerTime(TimeSpan.FromSeconds(TelephoneDesk.CodeSeconds));
        Fill(run, "inputBindNum", TakeSecret(run.Server), "btnBind", "too old");
        Fill(run, "inputCellPhoneNum", Number, "btnGetBindNum", "outbox");
        Fill(run, "inputBindNum", TakeSecret(run.Server), "btnBind", "confirmed");
        // Four failures: the three wrong codes and the expired one, all typed into the form. The
        // try during the lock went straight to the Sdk and isn't among them.
        Assert.Equal((true, 4), run.In(static () => (Phone.IsBind(), Phone.GetBindFailHistory())));

        // A pass can't be asked for right after the binding; ten minutes later it can.
        Ask(run, static () => Sdk<ITelephoneSdk>.Current.RequestTelephoneVerifyPass(), run.In(static () => SdkText.NotNow.Read()));
        run.PassServerTime(TimeSpan.FromMinutes(10));
        var passes = new List<bool>();
        run.In(() => (Phone.doEventRequestPassSucceeded, Phone.doEventRequestPassFailed) = (() => passes.Add(true), () => passes.Add(false)));
        // The client has to fetch its status anew, and the answer must be there before it asks for
        // the pass.
        run.In(static () => Phone.GetTelephoneVerifyStatus());
        run.WaitUntil(static () => !Phone.IsWaitingStatus());
        Ask(run, static () => Phone.RequestTelephoneVerifyPass(), "outbox");
        var pass = TakeSecret(run.Server);
        Ask(run, static () => Phone.DoTelephoneVerifyPass("x"), "is wrong");
        Ask(run, () => Phone.DoTelephoneVerifyPass(pass), "confirmed");
        Ask(run, () => Sdk<ITelephoneSdk>.Current.DoTelephoneVerifyPass(pass), run.In(static () => SdkText.NotNow.Read()));
        // In turn: the wrong word fails, the pass succeeds, and the same pass fails when it is
        // used again.
        Assert.Equal([false, true, false], passes);

        // A second client at the same server plays another account, to which the number is
        // refused.
        using var other = new GameRun(run.Server);
        Ask(other, static () => Phone.StartTelephoneBind(Number), "another account");
    }

    [Fact]
    public void An_address_opens_its_account_once_its_mail_is_read_and_a_forgotten_password_stays_until_the_new_one_is_used()
    {
        using var server = new TestServer(static options => options with { PasswordRounds = 1 });
        using var run = GameRun.AtTestScreen(SceneTest.Sdk, server);
        var code = "";
        // Success and error go to the same place, and the code is the second argument of both.
        // Expect waits for it.
        run.In(() => MobileMailPlatform.Instance.doMobileMailCallbackOnError = MobileMailPlatform.Instance.doMobileMailCallbackOnSuccess = args => code = args[1]);
        run.ClickRow("One-click trial account");
        // Remembered to show at the end that the address leads to this same account, after all the
        // changes of password.
        var id = run.In(ZelkFunction.GetPlayerId);

        Expect(MobileMailPlatformCode.WrongAccountFormat, static () => ZelkFunction.CreateEmailAccount("../../ada", "first1"));
        Expect(MobileMailPlatformCode.Success, static () => ZelkFunction.BindEmailAccount(Address, "first1"));
        // The player's own password opens nothing until the word from the mail has been used once.
        Expect(MobileMailPlatformCode.WrongCheckkey, SignIn("first1"));
        var word = TakeSecret(server);
        // Two addresses wait for the same account. The first to be confirmed gets it, and the word
        // for the spare one is then refused.
        Expect(MobileMailPlatformCode.Success, static () => ZelkFunction.BindEmailAccount("spare@post.example.org", "first1"));
        var spare = TakeSecret(server);
        Expect(MobileMailPlatformCode.Success, SignIn(word));
        Expect(MobileMailPlatformCode.AccountExist, () => ZelkFunction.LoginEmailAccount("spare@post.example.org", spare));
        // The word from a binding serves once. After it the chosen password counts, which is why
        // "first1" can be changed below.
        Expect(MobileMailPlatformCode.WrongPassword, SignIn(word));
        Expect(MobileMailPlatformCode.AccountExist, static () => ZelkFunction.CreateEmailAccount(Address.ToUpperInvariant(), "thief1"));
        Expect(MobileMailPlatformCode.Success, static () => ZelkFunction.ModifyEmailAccountPassword("first1", "second2"));
        Expect(MobileMailPlatformCode.WrongPassword, SignIn("first1"));
        Expect(MobileMailPlatformCode.Success, static () => ZelkFunction.ForgotEmailAccountPassword(Address));
        // Somebody else may have asked for the new password, so the old one goes on working until
        // the new one is used.
        Expect(MobileMailPlatformCode.Success, SignIn("second2"));
        // Not needed, but it has to leave the outbox, or the next TakeSecret would find two
        // messages.
        TakeSecret(server);
        Expect(MobileMailPlatformCode.Success, static () => ZelkFunction.ForgotEmailAccountPassword(Address));
        word = TakeSecret(server);
        Expect(MobileMailPlatformCode.Success, SignIn(word));
        // Unlike the word from a binding, this one has become the password and works again.
        // "second2" no longer does, as the end shows.
        Expect(MobileMailPlatformCode.Success, SignIn(word));
        Assert.Equal((id, true), run.In(static () => (ZelkFunction.GetPlayerId(), ZelkFunction.IsBindEmail())));

        Expect(MobileMailPlatformCode.Success, static () => ZelkFunction.CreateEmailAccount("bo@post.example.org", "third3"));
        TakeSecret(server);
        // As long as nobody has confirmed the address, it can be asked for again, and the word of
        // the latest mail opens it.
        Expect(MobileMailPlatformCode.Success, static () => ZelkFunction.CreateEmailAccount("bo@post.example.org", "thief1"));
        var latest = TakeSecret(server);
        Expect(MobileMailPlatformCode.Success, () => ZelkFunction.LoginEmailAccount("bo@post.example.org", latest));
        Assert.NotEqual(id, run.In(ZelkFunction.GetPlayerId));
        // The password given with the request is worth nothing here: the mailed word is the one
        // that stays, so the mail must have been read.
        Expect(MobileMailPlatformCode.WrongPassword, static () => ZelkFunction.LoginEmailAccount("bo@post.example.org", "thief1"));
        Expect(MobileMailPlatformCode.Success, () => ZelkFunction.LoginEmailAccount("bo@post.example.org", latest));
        for (var i = 0; i < 3; i++)
            Expect(MobileMailPlatformCode.WrongPassword, SignIn("second2"));
        // After three wrong ones in a row even the right password is refused.
        Expect(MobileMailPlatformCode.AccountLock, SignIn(word));

        static Action SignIn(string password) => () => ZelkFunction.LoginEmailAccount(Address, password);

        void Expect(string expected, Action ask)
        {
            // Emptied first, or the code of the step before would end the wait at once.
            code = "";
            run.In(ask);
            run.WaitUntil(() => code.Length > 0);
            Assert.Equal(expected, code);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_practice_hall_leads_in_only_at_a_developers_server_and_other_companies_nowhere(bool isDevelopers)
    {
        using var run = new GameRun(server: options => options with { AllowsTypedLogin = isDevelopers });
        run.In(static () => GameGlobal.Instance.SwitchLogin());
        run.Await("btnGameStart");
        run.In(static () =>
        {
            PYXQQGameMobile.Instance.InitPlugin();
            DeskSdk.Run(PanelLogin.coQQGameMobileLogin());
        });

        // WaitUntil gives false when the state isn't reached in time, and that is the wanted
        // outcome at a server without typed login.
        Assert.Equal(isDevelopers, run.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Map_Ok));

        var refusals = 0;
        run.In(() =>
        {
            var plugin = PYXPlugin.Instance;
            // Other errors don't count, so the seven calls below must bring exactly seven
            // refusals, at either kind of server.
            plugin.OnError += (ack, _) => refusals += ack == "refused" ? 1 : 0;
            plugin.LoginQQGame("hall-" + ZelkFunction.GetDeviceId(), [new("openkey", PYXQQGameMobile.Instance.resLoginData?.openkey ?? "")]);
            plugin.LoginLineGame("token");
            plugin.LoginSteamGame("ticket");
            plugin.LoginMorvaneSteamGame("ticket");
            plugin.GetLineInviteList("token");
            plugin.SendLineTimeline("token");
            plugin.GetSteamUserInfo("7");
        });
        Assert.True(run.WaitUntil(() => refusals == 7), $"{refusals}");
        // The mark is set although the list was refused, so whoever waits for it can go on.
        Assert.True(run.In(static () => ManagerLineGame.Instance.isLineInviteListUpadte));
    }

    [Fact]
    public void A_member_collects_the_daily_gift_once_a_day_and_the_next_player_is_no_member()
    {
        using var run = GameRun.Seeded(static (_, player) => MembershipDesk.SetMembership(player, 3, isYearly: false, isSuper: true));
        var money = run.In(static () => PlayerGlobal.Instance.Money);
        run.Click("btnQQvip");
        run.Await("btnCollect");
        Assert.Equal([true, true, true, false], run.In(static () => ManagerQQGame.Instance.BGEnabledArray[..4]));

        run.Click("btnCollect");
        run.Await("Panel_reward");
        // Measured against the money from before the gift, so the sum that the player starts with
        // doesn't matter.
        Assert.Equal(money + 200, run.In(static () => PlayerGlobal.Instance.Money));
        Assert.False(run.In(static () => ManagerQQGame.Instance.BGReceivedArray[ManagerQQGame.DailySlot]));

        run.In(static () => PanelManager.Instance.SetPanelActive("Panel_reward", false));
        run.In(static () => GameGlobal.Instance.SwitchLogin());
        run.Await("btnGameStart");
        // The membership belongs to the first player and must not cling to the client when
        // somebody else is at the login.
        Assert.Equal(0, run.In(static () => ManagerQQGame.Instance.BlueVipLevel));
    }

    [Fact]
    public void A_member_wears_the_badge_in_a_battle_too()
    {
        using var run = GameRun.Seeded(static (_, player) => MembershipDesk.SetMembership(player, 3, isYearly: false, isSuper: true));
        run.EnterSkirmish();
        run.Await("Btn_start");

        // Level 3 with isSuper set and isYearly not set gives the icon 13.
        Assert.Equal(13, run.In(static () => PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!.playerHeroInfo.hero2DHandler.gpQQVip!.QQVipIconID));
    }

    /// <summary>The last word of the one message in the outbox, which is taken out.</summary>
    private static string TakeSecret(TestServer server)
    {
        // Single throws when the folder is empty or holds two files, so a mail that is missing or
        // left over shows up here.
        var file = Directory.GetFiles(server.Call(static realm => realm.Desk<OutboxFolder>().Folder)).Single();
        var secret = File.ReadAllText(file).TrimEnd().Split(' ')[^1];
        File.Delete(file);
        return secret;
    }

    private static void Fill(GameRun run, string field, string text, string button, string answer)
    {
        run.Click(field);
        run.Overwrite(text);
        run.Click(button);
        // The click has already asked, so nothing is left to do but wait for the box and read it.
        Ask(run, static () => { }, answer);
    }

    private static void Ask(GameRun run, Action ask, string answer)
    {
        run.In(ask);
        run.Await("_conformPageBtnYes");
        Assert.Contains(answer, run.Read());
        run.Click("_conformPageBtnYes");
        // Time for the box to go. Otherwise the next call could take it for its own answer.
        run.Wait(0.6);
    }
}
