/*
 * Handles accounts known by e-mail address: creating, binding, signing in, and changing or
 * recovering the password. Requests go through Ask, one at a time, to coAsk, which reads the
 * reply's code, runs the request's own step on success or shows a toast, and then tells
 * MobileMailReplyResolver. Signing in hands its grant to DeskAccounts.Accept, so session and
 * player are shared with the sign-in by id. The address and its owner are stored under keys from
 * DeskAccounts.KeyOf, apart for each server away from home.
 */
using System.Collections;
using System.Text.Json.Nodes;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Code = Runemarch.Client.Platform.MobileMailPlatformCode;

namespace Runemarch.Client.Platform;

public enum MailPage
{
    SignIn,
    Create,
    Modify,
    Forgot,
}

/// <summary>Accounts by e-mail address, at the game's server. Its mails are files in its outbox, and the player is told so.</summary>
public sealed class DeskMailAccounts : IMailSdk
{
    public const string PanelName = "Panel_mail_account";

    public const string CreatePath = "/email/create";
    public const string BindPath = "/email/bind";
    public const string SignInPath = "/email/sign-in";
    public const string PasswordPath = "/email/password";
    public const string ForgotPath = "/email/forgot";

    /// <summary>
    /// A code that is missing here, OverTime among them, is shown as SdkText.NotNow.
    /// </summary>
    private static readonly Dictionary<string, SdkText> problems = new()
    {
        [Code.WrongAccountFormat] = SdkText.AddressForm,
        [Code.WrongPasswordFormat] = SdkText.PasswordForm,
        [Code.NotAccountExist] = SdkText.NoAccount,
        [Code.WrongPassword] = SdkText.WrongPassword,
        [Code.WrongCheckkey] = SdkText.ConfirmFirst,
        [Code.AccountLock] = SdkText.TooManyAttempts,
        [Code.AccountExist] = SdkText.AddressTaken,
        [Code.WrongsrcType] = SdkText.SignInFirst,
    };

    /// <summary>
    /// Separate from DeskAccounts.IsBusy: neither holds up the other.
    /// </summary>
    private bool isBusy;

    private static DeskAccounts Accounts => DeskAccounts.Instance;

    private static string AddressKey => Accounts.KeyOf("Sdk_Mail");

    /// <summary>Holds the id of the account that was last entered by its address.</summary>
    private static string OwnerKey => Accounts.KeyOf("Sdk_MailOwner");

    /// <summary>
    /// The length check keeps a cleared player id from matching an owner that is empty too.
    /// </summary>
    public bool IsBindEmail() => Accounts.PlayerID.Length > 0 && DeskSdk.Store.GetText(OwnerKey) == Accounts.PlayerID;

    public string GetMobileMailAccount() => DeskSdk.Store.GetText(AddressKey);

    public void SetMobileMailAccount(string mailaccount)
    {
        DeskSdk.Store.Set(AddressKey, mailaccount);
        ClientPrefs.Save();
    }

    /// <summary>
    /// Reported to the game under the same action as creating; only the path tells the server the
    /// difference. The session that Accounts.Ask adds names the account to bind.
    /// </summary>
    public void BindEmailAccount(string account, string password) => Ask(MobileMailPlatform.CREATE_ACCOUNT, BindPath, FormOf(account, password), TellOfMail);

    public void CreateEmailAccount(string account, string password) => Ask(MobileMailPlatform.CREATE_ACCOUNT, CreatePath, FormOf(account, password), TellOfMail);

    public void LoginEmailAccount(string account, string password) => Ask(MobileMailPlatform.LOGIN, SignInPath, FormOf(account, password), reply => Enter(account, reply));

    public void ModifyEmailAccountPassword(string account, string password, string newpassword) =>
        Ask(MobileMailPlatform.MODIFY_PASSWORD, PasswordPath, FormOf(account, password).Add("new", newpassword), static _ =>
        {
            // Token and session are dropped, so the player has to sign in again, but the
            // remembered player id stays.
            Accounts.ClearInfoForLogin();
            ZelkTools.SafeToast(SdkText.PasswordChanged.Read());
        });

    public void ForgotEmailAccountPassword(string account) => Ask(MobileMailPlatform.FORGOT_PASSWORD, ForgotPath, FormOf(account, ""), TellOfMail);

    public void OpenLoginPanel() => DeskSdk.Show(PanelName, MailPage.SignIn);

    public void OpenCreatePanel() => DeskSdk.Show(PanelName, MailPage.Create);

    public void OpenModifyPanel() => DeskSdk.Show(PanelName, MailPage.Modify);

    public void OpenForgotPanel() => DeskSdk.Show(PanelName, MailPage.Forgot);

    private static WebForm FormOf(string account, string password) => new WebForm().Add("address", account).Add("password", password);

    private static void TellOfMail(JsonObject reply) => DeskSdk.Say(SdkText.InOutbox.Read(reply.Text("file")));

    /// <summary>
    /// The password for Accept is worked out before Accept stores the new id. If the address leads
    /// to the remembered player, that player's keyring password is written back unchanged; for
    /// another player an empty one replaces it away from home.
    /// </summary>
    private void Enter(string address, JsonObject reply)
    {
        var grant = new AccountGrant(reply.Text("id"), reply.Text("token"), reply.Text("session"), reply.Flag("new"));
        // Stored before Accept answers the game, so that IsBindEmail is already right when the
        // game asks.
        DeskSdk.Store.Set(OwnerKey, grant.PlayerID);
        SetMobileMailAccount(address);
        // The password of the address isn't kept, and that of the id is another one.
        Accounts.Accept(grant, grant.PlayerID == Accounts.PlayerID ? Accounts.OneClickPassword : "");
    }

    private void Ask(string action, string path, WebForm form, Action<JsonObject> done)
    {
        // A request made meanwhile is dropped without a reply to the resolver.
        if (isBusy)
            return;
        isBusy = true;
        DeskSdk.Run(coAsk(action, Accounts.Ask(path, form), done));
    }

    private IEnumerator coAsk(string action, WebExchange exchange, Action<JsonObject> done)
    {
        yield return exchange.GetEnumerator();
        // Cleared before the steps below, so that done or the resolver can start the next request.
        isBusy = false;
        // A failed exchange needs no branch of its own: text that can't be parsed becomes an empty
        // object, which has no code and so counts as OverTime.
        var reply = JsonMembers.Parse(exchange.Text) ?? [];
        var code = reply.Text("code") is { Length: > 0 } said ? said : Code.OverTime;
        if (code == Code.Success)
        {
            DeskSdk.Hide(PanelName);
            done(reply);
        }
        else
        {
            ZelkTools.SafeToast(problems.GetValueOrDefault(code, SdkText.NotNow).Read());
        }
        // Comes last on success and failure alike; after a sign-in the new session is in place by
        // then.
        MobileMailReplyResolver.DoResolve(action, code);
    }
}
