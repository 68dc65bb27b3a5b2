using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.DevTools;

/// <summary>Tries the account SDK, outside the game: its answers come here instead of leading to a login.</summary>
public sealed partial class Demo : Component
{
    public enum ApiMode
    {
        Zelk = 0,
        VoiceRecord = 1,
        Facebook = 2,
        Twitter = 3,
        Instagram = 4,
        MobileMail = 5,
        Other = 9,
    }

    public enum ActionAfterLogin
    {
        ACTION_NONE = 0,
        ACTION_BINDFACEBOOK = 1,
        ACTION_MODIFY_MOBILEMAIL_PASSWORD = 2,
        ACTION_ASK_MODIFY_MOBILEMAIL_PASSWORD = 3,
        ACTION_MODIFY_QUICKACCOUNT_PASSWORD = 4,
    }

    private readonly TestValue account = new();
    private readonly TestValue password = new();
    private readonly TestValue newPassword = new();
    private readonly TestValue mailAccount = new();
    private readonly TestValue mailPassword = new();
    private readonly TestValue newMailPassword = new();
    private readonly TestValue typedNickname = new("Tester");
    private readonly TestValue redirectNumber = new("3");
    private readonly TestValue key = new("colour");
    private readonly TestValue value = new("teal");
    private readonly TestValue downloadKey = new();
    private readonly TestValue volume = new("50");

    private TestForm form = null!;
    private ActionAfterLogin afterLoginAction;
    private (string Account, string Password, string Mail) cached = ("", "", "");
    private (string playerId, string nickname, string platform) playerInfo = ("", "", "");
    private bool billingInitResult;
    private bool isPressEsc;

    // The game's side of the SDK writes these two as well.
    private static string status
    {
        get => PYXZelkMgr.Instance.DemoStatus;
        set => PYXZelkMgr.Instance.DemoStatus = value;
    }

    private static string result
    {
        get => PYXZelkMgr.Instance.DemoResult;
        set => PYXZelkMgr.Instance.DemoResult = value;
    }

    private static bool IsLoggedIn => ZelkFunction.GetLoginSession().Length > 0;

    protected override void OnStart()
    {
        form = Object.GetBelow<TestForm>()!;
        initZelkPlatform();
        _Independent_toggled(ApiMode.Zelk);
    }

    protected override void OnFrame()
    {
        Follow(ZelkFunction.GetPlayerId(), ref cached.Account, account);
        Follow(ZelkFunction.GetPassword(), ref cached.Password, password);
        Follow(ZelkFunction.GetMobileMailAccount(), ref cached.Mail, mailAccount);
        if (!Object.Host!.Input.WentDown(Key.Escape))
            return;
        if (isPressEsc)
            Object.Host.Quit();
        else
            ZelkTools.SafeToast("再按一次返回鍵離開");
        isPressEsc = true;
    }

    private static void Follow(string current, ref string known, TestValue field)
    {
        if (current != known)
            field.Text = known = current;
    }

    private static void Complain(string text)
    {
        Log.Error(text);
        ZelkTools.SafeToast(text);
    }

    private void _Independent_toggled(ApiMode mode)
    {
        form.Clear();
        form.Line(ZelkFunction.GetServerUrl);
        form.Line(PlayerLine);
        form.Line(static () => "status: " + status);
        form.Line(static () => "result: " + result);
        form.Choice(mode, _Independent_toggled);
        form.Button("Clear the stored login", ClearLogin);
        WriteSection(mode);
        WriteCommonSection();
    }

    private string PlayerLine()
    {
        var (playerId, nickname, platform) = IsLoggedIn ? playerInfo : ("", "", "");
        return $"PID: {playerId}, Nickname: {nickname}, Platform: {platform}";
    }

    private static void ClearLogin()
    {
        ZelkFunction.ClearInfoForLogin();
        status = result = "";
    }

    /// <summary>At once, or after a one-click login.</summary>
    private void WhenLoggedIn(ActionAfterLogin action)
    {
        afterLoginAction = action;
        if (IsLoggedIn)
            RunPendingAction();
        else
            ZelkFunction.LoginByOneClick();
    }

    private void RunPendingAction()
    {
        var action = afterLoginAction;
        afterLoginAction = ActionAfterLogin.ACTION_NONE;
        if (action == ActionAfterLogin.ACTION_MODIFY_QUICKACCOUNT_PASSWORD)
            ZelkFunction.ModifyPassword(password.Text, newPassword.Text, newPassword.Text);
        else if (action == ActionAfterLogin.ACTION_MODIFY_MOBILEMAIL_PASSWORD)
            ZelkFunction.ModifyEmailAccountPassword(mailPassword.Text, newMailPassword.Text);
        else if (action == ActionAfterLogin.ACTION_BINDFACEBOOK)
            ZelkFunction.BindByFacebook();
    }
}
