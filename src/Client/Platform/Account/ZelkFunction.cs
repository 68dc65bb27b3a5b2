using System.Text.Json.Nodes;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The account SDK as the game's screens use it. What has the wrong form isn't sent.</summary>
public static class ZelkFunction
{
    private const string SignInFirst = "請先進行登入";

    private static ZelkPlatform Maker => ZelkPlatform.Instance;

    private static MobileMailPlatform Mail => MobileMailPlatform.Instance;

    public static void ClearInfoForLogin() => LoginMgr.ClearZelkInfoForLogin();

    public static string GetAccountId()
    {
        Log.Error("Not Need Get AccountId by Zelk SDK ");
        return "";
    }

    public static string GetDeviceId() => LoginMgr.GetDeviceID();

    public static string GetPlayerId() => LoginMgr.GetPlayerID();

    public static string GetPYXUID() => LoginMgr.GetPYXUID();

    public static string GetPassword() => LoginMgr.GetOneClickPassword();

    public static string GetServerUrl() => LoginMgr.GetServiceURL();

    public static string GetLoginSession() => LoginMgr.GetLoginSession();

    public static string GetLoginPasskey() => LoginMgr.GetPassKey();

    public static JsonArray GetJsonLoginPasskey() => new(GetLoginPasskey());

    public static void LoginByOneClick() => LoginMgr.LoginByOneClick();

    public static void LoginByOneClickV2() => LoginMgr.LoginByOneClickV2();

    public static void LoginByPlayerIDWithPassword(string playerid, string password)
    {
        if (!FormatChecker.IsPlayerId(playerid))
            Log.Warn("LoginByPlayerIDWithPassword with wrong playerId format!!");
        else if (!FormatChecker.IsPassword(password))
            Log.Warn("LoginByPlayerIDWithPassword with wrong password format!!");
        else
            LoginMgr.LoginByPlayerIDWithPassword(playerid, password);
    }

    public static void LoginByPYXAccount() => QuorvexPlatform.Instance.OpenDevLoginPanel();

    public static void OpenLoginAccountPanel() => Maker.OpenLoginAccountPanel();

    public static void ModifyPassword(string pass, string newpass, string confirmnewpass)
    {
        if (string.IsNullOrEmpty(GetLoginSession()))
            Refuse("Please Login before Modify password!!", SignInFirst);
        else
            Maker.ModifyPassword(pass, newpass, confirmnewpass);
    }

    public static void RequestSetNickname() => LoginMgr.RequestSetNickname();

    public static void CheckRequestSetNickname(string nickname) => LoginMgr.CheckRequestSetNickname(GetPlayerId(), nickname);

    public static void UseSystemData(bool enabled) => Maker.UseSystemData(enabled);

    public static void WebBillingTest_SendTradeData() => Maker.WebBillingTest_SendTradeData();

    public static void LoginByFacebook(bool updateToken = false) => LoginMgr.LoginByFacebook(updateToken);

    public static void LoginByFacebook(string[] permission, bool updateToken = false) => LoginMgr.LoginByFacebook(permission, updateToken);

    public static void LoginByQuorvexFacebook(bool updateToken = false) => LoginMgr.LoginByQuorvexFacebook(updateToken);

    public static void LoginByQuorvexFacebook(string[] permission, bool updateToken = false) => LoginMgr.LoginByQuorvexFacebook(permission, updateToken);

    public static void BindByFacebook(string[]? permission = null, bool replace = false) => LoginMgr.BindByFacebook(permission, replace);

    public static void BindByQuorvexFacebook(string[]? permission = null, bool replace = false) => LoginMgr.BindByQuorvexFacebook(permission, replace);

    public static void SetServiceUrl(string url)
    {
        Log.Info("[Override Zelk ServiceURL] url => {0}", url);
        LoginMgr.SetServiceURL(url);
    }

    public static void SetDSSDownloadURL(string url)
    {
        Log.Info("[Override DSS DownloadURL] url => {0}", url);
        LoginMgr.SetDSSDownloadURL(url);
    }

    public static void SetDSSUploadURL(string url)
    {
        Log.Info("[Override DSS UploadURL] url => {0}", url);
        LoginMgr.SetDSSUploadURL(url);
    }

    public static void SetImagePersonalUploadURL(string url) => LoginMgr.SetImagePersonalUploadURL(url);

    public static void SetImageMessageUploadURL(string url) => LoginMgr.SetImageMessageUploadURL(url);

    public static string GetDSSDownloadURL() => LoginMgr.GetDSSDownloadURL();

    public static bool IsBindEmail() => Mail.IsBindEmail();

    public static void BindEmailAccount(string mailaccount, string password) => Mail.BindEmailAccount(mailaccount, password);

    public static void CreateEmailAccount(string mailaccount, string password) => Mail.CreateEmailAccount(mailaccount, password);

    public static void LoginEmailAccount(string mailaccount, string password) => Mail.LoginEmailAccount(mailaccount, password);

    public static void ModifyEmailAccountPassword(string password, string newpassword)
    {
        const string noMail = "Current account is not email account!!";
        if (string.IsNullOrEmpty(GetLoginSession()))
            Refuse(MobileMailPlatform.NotSignedIn, SignInFirst);
        else if (GetMobileMailAccount() is var address && (!FormatChecker.IsEmail(address) || !IsBindEmail()))
            Refuse(noMail, noMail);
        else if (password == newpassword)
            Log.Error("password count not equals new password!!");
        else
            Mail.ModifyEmailAccountPassword(address, password, newpassword);
    }

    public static string GetMobileMailAccount() => Mail.GetMobileMailAccount();

    public static void ForgotEmailAccountPassword(string mailaccount) => Mail.ForgotEmailAccountPassword(mailaccount);

    public static void SetMobileMailAccount(string? mailaccount)
    {
        if (FormatChecker.IsEmail(mailaccount))
            Mail.SetMobileMailAccount(mailaccount);
        else
            Log.Warn("Set email account with wrong email format!!");
    }

    public static void OpenLoginMailPanel() => Mail.OpenLoginPanel();

    public static void OpenCreateMailPanel() => Mail.OpenCreatePanel();

    public static void OpenModifyMailPanel() => Mail.OpenModifyPanel();

    public static void OpenForgotMailPanel() => Mail.OpenForgotPanel();

    public static void AdditionalZelkProtocol(eNetCmd_Extended addition_cmd, string[] args, eNetCmd_Extended addition_cmd_reply, Action<string[]> action)
    {
        ZelkAdditionalProtocols.OnReplyRegister(addition_cmd_reply, action);
        Maker.AdditionalZelkProtocol((int)addition_cmd, args);
    }

    /// <summary>Nobody waits for the reply.</summary>
    public static void AdditionalGameProtocol(eNetCmd_Extended addition_cmd, string[] args, eNetCmd_Extended addition_cmd_reply, Action<string[]> action) =>
        Maker.AdditionalGameProtocol((int)addition_cmd, args);

    /// <summary>Nobody waits for the reply.</summary>
    public static void AdditionalApiProtocol(eNetCmd_Extended addition_cmd, string[] args, eNetCmd_Extended addition_cmd_reply, Action<string[]> action) =>
        Maker.AdditionalApiProtocol((int)addition_cmd, args);

    private static void Refuse(string line, string toast)
    {
        Log.Error(line);
        ZelkTools.SafeToast(toast);
    }
}
