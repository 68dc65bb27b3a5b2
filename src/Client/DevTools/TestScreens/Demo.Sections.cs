using System.Globalization;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.DevTools;

// The buttons of each mode, and those of all.
public sealed partial class Demo
{
    private const string TestSet = "1";
    private const string TestProduct = "1";
    private const string TestAchievement = "first_march";
    private const string TestRequest = "1";
    private const string TestPicture = Framework.ScreenPicture.SharedName;
    private const int RecordSeconds = 5;

    private static readonly string[] webPages = ["game zone", "news", "store", "member benefits", "problem report"];

    private static ZelkPlatform Maker => ZelkPlatform.Instance;

    private static FacebookPlatform Facebook => FacebookPlatform.Instance;

    private static GooglePlatform Store => GooglePlatform.Instance;

    private int Volume => int.TryParse(volume.Text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private string MailAddress => mailAccount.Text = mailAccount.Text.ToLowerInvariant();

    private void WriteSection(ApiMode mode)
    {
        Action write = mode switch
        {
            ApiMode.Zelk => WriteAccounts,
            ApiMode.VoiceRecord => WriteVoice,
            ApiMode.Facebook => WriteFacebook,
            ApiMode.Twitter => () => WriteNetwork("Compose a post", static () => TwitterPlatform.Instance.Compose(Product.Name, TestPicture)),
            ApiMode.Instagram => () => WriteNetwork("Share a picture", static () => InstagramPlatform.Instance.SharePhoto(TestPicture)),
            ApiMode.MobileMail => WriteMail,
            _ => WritePermissions,
        };
        write();
    }

    private void WriteAccounts()
    {
        form.Button("Login panel", ZelkFunction.OpenLoginAccountPanel);
        form.Button("One-click trial account", ZelkFunction.LoginByOneClick);
        form.Field("Account", account);
        form.Field("Password", password, isSecret: true);
        form.Button("Take over a trial account", () => ZelkFunction.LoginByPlayerIDWithPassword(account.Text, password.Text));
        form.Field("New password", newPassword, isSecret: true);
        form.Button("Change the password", ModifyTrialPassword);
        form.Button("Change-password panel", Maker.OpenModifyPasswordPanel);
        form.Field("Redirect number: 3 store, 5 report", redirectNumber);
        form.Button("Store web page", () => OpenWebPage(redirectNumber.Text));
    }

    private void ModifyTrialPassword()
    {
        if (!FormatChecker.IsPassword(password.Text))
            Complain("密碼格式錯誤");
        else if (!FormatChecker.IsPassword(newPassword.Text))
            Complain("新密碼格式錯誤");
        else if (password.Text == newPassword.Text)
            Complain("新舊密碼不可相同");
        else
            WhenLoggedIn(ActionAfterLogin.ACTION_MODIFY_QUICKACCOUNT_PASSWORD);
    }

    private void WriteVoice()
    {
        form.Button("Record 5 s and upload", static () => Maker.RecordStart_SyncLock(RecordSeconds));
        form.Button("Start recording", static () => Maker.RecordStart_SyncLock());
        form.Button("Stop and upload", Maker.RecordStop_SyncLock);
        form.Button("Cancel recording", Maker.RecordCancel_SyncLock);
        form.Field("Download key", downloadKey);
        form.Button("Download and play", () => Maker.DownloadAndPlayFile(downloadKey.Text));
        form.Button("Open the volume panel", Maker.AdjustVolumeShowUI);
        form.Button("Close the volume panel", Maker.CloseVolumeUI);
        form.Button("Read the maximum volume", static () => Log.Info("maximum volume: {0}", Maker.GetMAXVolume()));
        form.Button("Read the volume", static () => Log.Info("volume: {0}", Maker.GetVolume()));
        form.Field("Volume", volume);
        form.Button("Set the volume", () => Set("volume", Volume, Maker.SetVolume));
        form.Button("Set the voice volume", () => Set("voice volume", Volume, Maker.SetVoiceVolume));
    }

    private static void Set<T>(string name, T to, Action<T> set)
    {
        set(to);
        Log.Info("{0} set to {1}", name, to);
    }

    private void WriteFacebook()
    {
        form.Button("Log out", Facebook.LogOut);
        form.Button("Log in", static () => ZelkFunction.LoginByQuorvexFacebook());
        form.Button("Log in with a new token", static () => ZelkFunction.LoginByQuorvexFacebook(updateToken: true));
        form.Button("Bind", () => WhenLoggedIn(ActionAfterLogin.ACTION_BINDFACEBOOK));
        form.Button("Share a link", static () => Facebook.ShareLink(ZelkFunction.GetServerUrl() + "/pages/game"));
        form.Button("Share a picture", static () => Facebook.SharePhoto([]));
        form.Button("List the game requests", Facebook.GetGameRequestList);
        form.Button("Delete a game request", static () => Facebook.DeleteGameRequest(Facebook.GetRequestDatatList().FirstOrDefault()?.Request_ID ?? TestRequest));
    }

    /// <summary>The SDK can only post there.</summary>
    private void WriteNetwork(string caption, Action post)
    {
        const string toCome = "待開發";
        form.Button(caption, post);
        foreach (var name in new[] { "Log out", "Log in", "Bind" })
        {
            form.Button(name, static () =>
            {
                Log.Info(toCome);
                ZelkTools.SafeToast(toCome);
            });
        }
    }

    private void WriteMail()
    {
        form.Button("Mail login panel", ZelkFunction.OpenLoginMailPanel);
        form.Button("Mail create panel", ZelkFunction.OpenCreateMailPanel);
        form.Button("Mail forgot panel", ZelkFunction.OpenForgotMailPanel);
        form.Button("Mail modify panel", ZelkFunction.OpenModifyMailPanel);
        form.Field("E-mail address", mailAccount);
        form.Field("E-mail password", mailPassword, isSecret: true);
        form.Button("Log in", () =>
        {
            ZelkFunction.ClearInfoForLogin();
            ZelkFunction.LoginEmailAccount(MailAddress, mailPassword.Text);
        });
        form.Button("Bind", () => ZelkFunction.BindEmailAccount(MailAddress, mailPassword.Text));
        form.Button("Create", () => ZelkFunction.CreateEmailAccount(MailAddress, mailPassword.Text));
        form.Field("New e-mail password", newMailPassword, isSecret: true);
        form.Button("Change the password", () => WhenLoggedIn(ActionAfterLogin.ACTION_MODIFY_MOBILEMAIL_PASSWORD));
        form.Button("Forgot the password", () =>
        {
            afterLoginAction = ActionAfterLogin.ACTION_ASK_MODIFY_MOBILEMAIL_PASSWORD;
            ZelkFunction.ForgotEmailAccountPassword(MailAddress);
        });
    }

    private void WritePermissions() => form.Button("Ask for storage and microphone", static () => PermissionManager.Instance.RequestPermissions(
        [.. Enum.GetValues<PYXZelkMgr.eZelkUserAuthorization>().OrderDescending().Select(PYXZelkMgr.GetPermissionName)],
        new PermissionCallback(
            static permissions => LogPermissions("OnComfirm", permissions),
            static permissions => LogPermissions("OnCancel", permissions),
            static permissions =>
            {
                LogPermissions("OnDenied", permissions);
                PermissionManager.Instance.OpenPermissionSetting();
            })));

    private static void LogPermissions(string answer, string[] permissions) =>
        Log.Info("User override permission {0} callback permissions: {1}", answer, string.Concat(permissions.Select(static permission => $"[{permission}]")));

    private void WriteCommonSection()
    {
        form.Field("Nickname", typedNickname);
        form.Button("Set the nickname", ZelkFunction.RequestSetNickname);
        form.Button("Check the nickname", () => ZelkFunction.CheckRequestSetNickname(typedNickname.Text));
        form.Field("Key", key);
        form.Field("Value", value);
        form.Button("Write the value", () => Set(key.Text, value.Text, text => Maker.SetValue_SystemSetting(key.Text, text)));
        form.Button("Read the value", () => Log.Info("{0}: {1}", key.Text, value.Text = Maker.GetValue_SystemSetting(key.Text)));
        foreach (var (index, page) in webPages.Index())
            form.Button($"Web page {index + 1}: {page}", () => OpenWebPage($"{index + 1}"));
        form.Button("Set up store billing", InitBilling);
        form.Button("Test purchase", Purchase);
        form.Button("Set up Google Play services", Store.InitGooglePlayApi);
        form.Button("Show achievements", Store.ShowArchievemet);
        form.Button("Unlock an achievement", static () => Store.UnlockAchievement(TestAchievement, showsCompletionNotification: true));
    }

    private void OpenWebPage(string number) => QuorvexPlatform.Instance.StartPYXWeb(typedNickname.Text, TestSet, number, "", "", "");

    private static void InitBilling()
    {
        if (Store.IsSupplied())
            Log.Info("Billing is set up already.");
        Store.InitGoogleIAB(VynGlobal.Instance.Setup.storePublicKey);
    }

    private void Purchase()
    {
        if (billingInitResult)
            Store.DoPurchase(TestProduct);
        else
            Log.Warn("Billing has to be set up first.");
    }
}
