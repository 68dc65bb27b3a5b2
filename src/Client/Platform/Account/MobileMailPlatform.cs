/*
 * Carries e-mail account commands to the SDK and its text messages back to the game. Commands go
 * straight to the current IMailSdk, except that a password change first needs a login session. On
 * the way back, DoMessageProcess logs the message and leaves it to the base class, with the
 * constructor's table tying "1" to the success handler and "2" to the error handler. Each handler
 * raises one public callback, so a listener has to be set before the answer comes.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

public interface IMailSdk
{
    bool IsBindEmail();

    void BindEmailAccount(string account, string password);

    void CreateEmailAccount(string account, string password);

    void LoginEmailAccount(string account, string password);

    void ModifyEmailAccountPassword(string account, string password, string newpassword);

    void ForgotEmailAccountPassword(string account);

    string GetMobileMailAccount();

    void SetMobileMailAccount(string mailaccount);

    void OpenLoginPanel();

    void OpenCreatePanel();

    void OpenModifyPanel();

    void OpenForgotPanel();
}

/// <summary>Accounts that are known by an e-mail address.</summary>
public sealed class MobileMailPlatform : SdkPlatform<MobileMailPlatform>
{
    /// <summary>
    /// Texts and not numbers, because they serve as keys of Messages and must equal the incoming
    /// message exactly.
    /// </summary>
    public const string MOBILEMAIL_PLATFORM_MSG_SUCCESS = "1";
    public const string MOBILEMAIL_PLATFORM_MSG_ERROR = "2";

    public const string LOGIN = "Login";
    public const string CREATE_ACCOUNT = "CreateAccount";
    public const string MODIFY_PASSWORD = "ModifyPassword";
    public const string FORGOT_PASSWORD = "ForgotPassword";

    internal const string NotSignedIn = "Please Login before Modify email account's password!!";

    /// <summary>
    /// One callback serves all commands, so a listener has to tell from the arguments or its own
    /// state what was answered. Assigning with = drops earlier listeners, while += keeps them.
    /// </summary>
    public dMsgProcess? doMobileMailCallbackOnSuccess;
    public dMsgProcess? doMobileMailCallbackOnError;

    public MobileMailPlatform()
    {
        // Fills the table while the object is being made, before a message can reach it; a new
        // message code needs its own entry here.
        Messages[MOBILEMAIL_PLATFORM_MSG_SUCCESS] = MsgProcessSuccess;
        Messages[MOBILEMAIL_PLATFORM_MSG_ERROR] = MsgProcessError;
    }

    private static IMailSdk Mail => Sdk<IMailSdk>.Current;

    public override void DoMessageProcess(string msg, string[] args)
    {
        // Logs the message code alone; the arguments are left out of the log.
        Log.Info("DoMessageProcess, {0}", msg);
        base.DoMessageProcess(msg, args);
    }

    public void MsgProcessSuccess(string[] args) => Raise(doMobileMailCallbackOnSuccess, args);

    public void MsgProcessError(string[] args) => Raise(doMobileMailCallbackOnError, args);

    public bool IsBindEmail() => Mail.IsBindEmail();

    public void BindEmailAccount(string account, string password) => Mail.BindEmailAccount(account, password);

    public void CreateEmailAccount(string account, string password) => Mail.CreateEmailAccount(account, password);

    public void LoginEmailAccount(string account, string password) => Mail.LoginEmailAccount(account, password);

    public void ModifyEmailAccountPassword(string account, string password, string newpassword)
    {
        // Null and empty both count as not signed in. The method then logs and returns without
        // calling the SDK, and raises neither callback, so a caller waiting for an answer gets
        // none from here.
        if (string.IsNullOrEmpty(ZelkFunction.GetLoginSession()))
            Log.Error(NotSignedIn);
        else
            Mail.ModifyEmailAccountPassword(account, password, newpassword);
    }

    public void ForgotEmailAccountPassword(string account) => Mail.ForgotEmailAccountPassword(account);

    public string GetMobileMailAccount() => Mail.GetMobileMailAccount();

    public void SetMobileMailAccount(string mailaccount) => Mail.SetMobileMailAccount(mailaccount);

    public void OpenLoginPanel() => Mail.OpenLoginPanel();

    public void OpenCreatePanel() => Mail.OpenCreatePanel();

    public void OpenModifyPanel() => Mail.OpenModifyPanel();

    public void OpenForgotPanel() => Mail.OpenForgotPanel();
}
