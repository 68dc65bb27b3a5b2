/*
 * Handles the login panel's pages for an id and password. ShowPasswordPage opens the fields to
 * type in, and OnClickPXNLogin checks and sends them. RequireShowPXNAccount shows a stored pair to
 * read instead, from where the player enters the game or saves a screenshot. Stored pairs come
 * from ClientPrefs, those of a new account from ZelkFunction.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

// Pages for an id and its password: to type them, or to read them.
public sealed partial class PanelLogin
{
    private const int EnterIdText = 10;
    private const int EnterPasswordText = 11;
    private const int YourIdText = 31;
    private const int YourPasswordText = 32;
    private const int PasswordChangedText = 47;
    private const float PhotoPause = 0.1f;
    private const float PhotoPatience = 5;

    public SceneObject tfPXNLogin = null!;
    public SceneObject tfPXNAccount = null!;
    public TextInput ipPXN = null!;
    public TextInput ipPXNPwd = null!;
    public SceneObject btnPXNEnter = null!;
    public SceneObject btnClosePXN = null!;
    public SceneObject showGusetAccount = null!;
    public Label lbGuestAccount = null!;
    public Label lbGuestPwd = null!;
    public SceneObject btnGuestEnter = null!;
    public SceneObject btnGuestTakePhoto = null!;
    public SceneObject GroupZelk_Account = null!;
    public SceneObject btnZelk_facebook = null!;
    public SceneObject btnZelk_login = null!;
    public SceneObject btnZelk_create = null!;
    public SceneObject GroupZelk_Info = null!;
    public Label lbZelk_InfoAccount = null!;
    public Label lbZelk_InfoPassword = null!;

    /// <summary>
    /// Id first, password second, read from the preferences at each use; the labels and input
    /// fields are filled in that order.
    /// </summary>
    private static (string, string) StoredGuest => (ClientPrefs.LoginGuestAcc, ClientPrefs.LoginGuessPwd);

    private static (string, string) StoredAccount => (ClientPrefs.LoginPXNAcc, ClientPrefs.LoginPXNPwd);

    public void RequireShowPXNAccount()
    {
        // Here the close button gives way, and the pair is shown to be read, not typed. The
        // token's type chooses between the guest's pair and the account's; any other type leaves
        // the labels as they are.
        Swap(btnClosePXN, tfPXNLogin);
        Swap(tfPXNAccount, showGusetAccount);
        (lbGuestAccount.Text, lbGuestPwd.Text) = PYXPlugin.CurrentTokenType switch
        {
            PYXPlugin.TOKEN_TYPE_GUEST => StoredGuest,
            PYXPlugin.TOKEN_TYPE_PYX => StoredAccount,
            _ => (lbGuestAccount.Text, lbGuestPwd.Text),
        };
    }

    public void RequireShowNewAccountInfo()
    {
        // The id and password are set into their sentences before the info group takes the place
        // of the account group.
        lbZelk_InfoAccount.Text = GetUIString(YourIdText, ZelkFunction.GetPlayerId());
        lbZelk_InfoPassword.Text = GetUIString(YourPasswordText, ZelkFunction.GetPassword());
        Swap(GroupZelk_Account, GroupZelk_Info);
    }

    public void cbModifyZelkPassword(string ret, string newPassword)
    {
        // The result is a text, and only "0" brings the message. Any other result passes silently
        // here.
        if (ret == "0")
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(PasswordChangedText));
    }

    private void BindAccountPages()
    {
        UIEvent(btnPXNEnter).onClick = OnClickPXNLogin;
        UIEvent(btnClosePXN).onClick = _ => Swap(tfPXNLogin, tfLogin);
        UIEvent(btnGuestEnter).onClick = static _ => SceneGlobal.Instance.LoginServer();
        // Taking the picture spans several frames, so it is bound as a coroutine by runClick,
        // unlike the plain clicks above.
        UIEvent(btnGuestTakePhoto).runClick = coClickTakePXNPhoto;
    }

    private void ShowPasswordPage()
    {
        Swap(tfLogin, tfPXNLogin);
        Swap(showGusetAccount, tfPXNAccount);
        // RequireShowPXNAccount takes this button away, so it has to be switched on again here.
        // The fields then get the stored account if it has an id, or else the guest's pair.
        btnClosePXN.Active = true;
        (ipPXN.Text, ipPXNPwd.Text) = ClientPrefs.LoginPXNAcc.Length > 0 ? StoredAccount : StoredGuest;
    }

    private void OnClickPXNLogin(SceneObject button)
    {
        // Both fields are needed, and the id is asked for first: with both empty the player sees
        // text 10, with only the password missing text 11.
        if (ipPXN.Text.Length == 0 || ipPXNPwd.Text.Length == 0)
        {
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(ipPXN.Text.Length == 0 ? EnterIdText : EnterPasswordText));
            return;
        }
        Log.Info("click login - PXN");
        ZelkFunction.LoginByPlayerIDWithPassword(ipPXN.Text, ipPXNPwd.Text);
    }

    /// <summary>The page is deaf meanwhile, so a picture that can't be written isn't waited for long.</summary>
    private IEnumerator coClickTakePXNPhoto(SceneObject button)
    {
        Log.Warn("coTakePhoto Not Support!!!");
        var device = Object.Host!.Device;
        // Without a data folder there is nowhere to write, so the click ends with no picture.
        if (device.DataFolder.Length == 0)
            yield break;
        // CreateDirectory also returns a folder that exists already, so no check is needed first.
        var folder = Directory.CreateDirectory(Path.Combine(device.DataFolder, "ScreenShots"));
        var file = Path.Combine(folder.FullName, $"VYN_{PYXPlugin.GetNowTimeStamp()}.png");
        device.SaveScreenshot(file);
        // Looks for the file every 0.1 seconds and stops as soon as it is there, or after 5
        // seconds, which makes about 50 looks at most. The limit is what ends the wait if the file
        // never appears.
        for (var until = Time.RealNow + PhotoPatience; !File.Exists(file) && Time.RealNow < until;)
            yield return new PyxWaitForSeconds(PhotoPause);
    }
}
