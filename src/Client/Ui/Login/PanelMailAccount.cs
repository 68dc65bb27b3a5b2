/*
 * Serves four tasks with one sheet: signing in, creating an account, changing a password and
 * asking for a forgotten one. The MailPage given to OnSetActive picks the words and the visible
 * fields, and is remembered in page. Send reads it again to choose the call to MobileMailPlatform.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

/// <summary>The account SDK's sheet for accounts by e-mail address. Each page shows the fields that it needs.</summary>
public sealed class PanelMailAccount : PanelBase
{
    /// <summary>
    /// Each page that can be asked for needs an entry, since OnSetActive looks it up without a
    /// fallback and a missing key throws.
    /// </summary>
    private static readonly Dictionary<MailPage, (SdkText Title, SdkText Advice)> words = new()
    {
        [MailPage.SignIn] = (SdkText.SignIn, SdkText.ConfirmFirst),
        [MailPage.Create] = (SdkText.NewAccount, SdkText.PasswordForm),
        [MailPage.Modify] = (SdkText.ChangePassword, SdkText.PasswordForm),
        [MailPage.Forgot] = (SdkText.ForgotPassword, SdkText.NewPasswordByMail),
    };

    public Label lbTitle = null!;
    public Label lbAdvice = null!;
    public TextInput ipAddress = null!;
    public TextInput ipMailPassword = null!;
    public TextInput ipNewMailPassword = null!;
    public SceneObject btnSendMailAccount = null!;
    public SceneObject btnCloseMailAccount = null!;

    private MailPage page;

    protected override void OnPanelAwake()
    {
        UIEvent(btnCloseMailAccount).onClick = _ => Leave();
        UIEvent(btnSendMailAccount).onClick = _ => Send();
        // Enter in any of the three fields sends the sheet, just as the button does.
        ipAddress.onSubmit = ipMailPassword.onSubmit = ipNewMailPassword.onSubmit = Send;
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable() => ipAddress.Text = ZelkFunction.GetMobileMailAccount();

    protected override void OnPanelDisable() => ipMailPassword.Text = ipNewMailPassword.Text = "";

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // Other values, null included, keep the page as it was.
        if (value is not MailPage wanted)
            return;
        page = wanted;
        (lbTitle.Text, lbAdvice.Text) = (words[page].Title.Read(), words[page].Advice.Read());
        // Forgot shows the address alone, SignIn and Create add the password, and Modify adds the
        // new password as well.
        ipMailPassword.Object.Active = page != MailPage.Forgot;
        ipNewMailPassword.Object.Active = page == MailPage.Modify;
    }

    private void Leave()
    {
        // Hiding the sheet alone would not tell the platform that the login view was closed; the
        // answer does.
        HideUI();
        Zelk.Answer(Zelk.PLATFORM_ZELK_AGENT, ZelkPlatform.ZELK_PLATFORM_MSG_LOGIN_VIEW_CLOSE);
    }

    private void Send()
    {
        var (mail, address, password) = (MobileMailPlatform.Instance, ipAddress.Text.Trim().ToLowerInvariant(), ipMailPassword.Text);
        // The address was trimmed and lowered, so " ABC " goes out as "abc", while passwords go as
        // typed. Modify is what remains after the three tests: it needs a login session, and
        // without one nothing is sent and the advice asks for a sign-in.
        if (page == MailPage.SignIn)
            mail.LoginEmailAccount(address, password);
        else if (page == MailPage.Create)
            mail.CreateEmailAccount(address, password);
        else if (page == MailPage.Forgot)
            mail.ForgotEmailAccountPassword(address);
        else if (ZelkFunction.GetLoginSession().Length > 0)
            mail.ModifyEmailAccountPassword(address, password, ipNewMailPassword.Text);
        else
            lbAdvice.Text = SdkText.SignInFirst.Read();
    }
}
