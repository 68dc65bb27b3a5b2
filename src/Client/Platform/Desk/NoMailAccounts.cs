/*
 * Answers as a service to which no mail account is bound: the two questions get false and an empty
 * string, and the other calls end in Refuse. That tells the player and sends the game an error
 * with the name of the action and the code WrongChannel.
 */
namespace Runemarch.Client.Platform;

// PENDING(editions): real e-mail accounts take this one's place in DeskSdk.Install
internal sealed class NoMailAccounts : IMailSdk
{
    public bool IsBindEmail() => false;

    public string GetMobileMailAccount() => "";

    public void SetMobileMailAccount(string mailaccount) => Refuse(MobileMailPlatform.LOGIN);

    /// <summary>
    /// Binding is reported under the action for creating, as SetMobileMailAccount is under the one
    /// for signing in, so the game can't tell these pairs apart by the answer.
    /// </summary>
    public void BindEmailAccount(string account, string password) => Refuse(MobileMailPlatform.CREATE_ACCOUNT);

    public void CreateEmailAccount(string account, string password) => Refuse(MobileMailPlatform.CREATE_ACCOUNT);

    public void LoginEmailAccount(string account, string password) => Refuse(MobileMailPlatform.LOGIN);

    public void ModifyEmailAccountPassword(string account, string password, string newpassword) => Refuse(MobileMailPlatform.MODIFY_PASSWORD);

    public void ForgotEmailAccountPassword(string account) => Refuse(MobileMailPlatform.FORGOT_PASSWORD);

    public void OpenLoginPanel() => Refuse(MobileMailPlatform.LOGIN);

    public void OpenCreatePanel() => Refuse(MobileMailPlatform.CREATE_ACCOUNT);

    public void OpenModifyPanel() => Refuse(MobileMailPlatform.MODIFY_PASSWORD);

    public void OpenForgotPanel() => Refuse(MobileMailPlatform.FORGOT_PASSWORD);

    /// <summary>
    /// Takes the action alone: no address or password from the callers goes into the answer. The
    /// action has to come before the code in the arguments.
    /// </summary>
    private static void Refuse(string action) =>
        DeskSdk.NotAvailable(Zelk.PLATFORM_MOBILEMAIL_AGENT, MobileMailPlatform.MOBILEMAIL_PLATFORM_MSG_ERROR, action, MobileMailPlatformCode.WrongChannel);
}
