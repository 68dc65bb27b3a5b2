/*
 * Gives the game static access to the current ILoginSdk, so callers need not fetch it themselves.
 * Nearly every member passes its arguments or result on unchanged; the short login overloads first
 * fill in the usual permission. No session, id or address is stored here, so each read asks the
 * SDK again and may differ from the last one after a login or a clear. The methods that start a
 * login, a binding or a nickname request return nothing.
 */
namespace Runemarch.Client.Platform;

/// <summary>The SDK's login manager. Who is signed in, only the SDK knows.</summary>
public static class LoginMgr
{
    /// <summary>
    /// A property and not a field, so Current is looked up at each call; keeping the result in a
    /// static field would hold on to an old SDK if Current were replaced.
    /// </summary>
    private static ILoginSdk _zelkLoginMgr => Sdk<ILoginSdk>.Current;

    /// <summary>
    /// Makes a new array at each use, so an SDK that alters the one it got cannot spoil the next
    /// login.
    /// </summary>
    private static string[] UsualPermission => ["public_profile"];

    public static string GetServiceURL() => _zelkLoginMgr.ServiceURL;

    public static void SetServiceURL(string url) => _zelkLoginMgr.ServiceURL = url;

    public static string GetDSSDownloadURL() => _zelkLoginMgr.DSSDownloadURL;

    public static void SetDSSDownloadURL(string url) => _zelkLoginMgr.DSSDownloadURL = url;

    public static void SetDSSUploadURL(string url) => _zelkLoginMgr.DSSUploadURL = url;

    public static void SetImagePersonalUploadURL(string url) => _zelkLoginMgr.ImagePersonalUploadURL = url;

    public static void SetImageMessageUploadURL(string url) => _zelkLoginMgr.ImageMessageUploadURL = url;

    public static void ClearInfoForLogin() => _zelkLoginMgr.ClearInfoForLogin();

    public static void ClearZelkInfoForLogin() => _zelkLoginMgr.ClearZelkInfoForLogin();

    public static void LoginByOneClick() => _zelkLoginMgr.LoginByOneClick();

    public static void LoginByOneClickV2() => _zelkLoginMgr.LoginByOneClickV2();

    public static void LoginByPlayerIDWithPassword(string playerid, string password) => _zelkLoginMgr.LoginByPlayerIDWithPassword(playerid, password);

    /// <summary>
    /// LoginByFacebook() and LoginByFacebook(true) come here and ask for public_profile alone; a
    /// caller that needs other permissions uses the overload with the array.
    /// </summary>
    public static void LoginByFacebook(bool updateToken = false) => LoginByFacebook(UsualPermission, updateToken);

    public static void LoginByFacebook(string[] permission, bool updateToken) => _zelkLoginMgr.LoginByFacebook(permission, updateToken);

    public static void LoginByQuorvexFacebook(bool updateToken = false) => LoginByQuorvexFacebook(UsualPermission, updateToken);

    public static void LoginByQuorvexFacebook(string[] permission, bool updateToken) => _zelkLoginMgr.LoginByQuorvexFacebook(permission, updateToken);

    /// <summary>
    /// Unlike the login overloads, a missing list is not replaced by UsualPermission:
    /// BindByFacebook() passes null and false on as they are.
    /// </summary>
    public static void BindByFacebook(string[]? permission = null, bool replace = false) => _zelkLoginMgr.BindByFacebook(permission, replace);

    public static void BindByQuorvexFacebook(string[]? permission = null, bool replace = false) => _zelkLoginMgr.BindByQuorvexFacebook(permission, replace);

    public static string GetPYXUID() => _zelkLoginMgr.PYXUID;

    public static string GetPlayerID() => _zelkLoginMgr.PlayerID;

    public static string GetDeviceID() => _zelkLoginMgr.DeviceID;

    public static string GetOneClickPassword() => _zelkLoginMgr.OneClickPassword;

    public static string GetAccessToken() => _zelkLoginMgr.AccessToken;

    public static bool IsNewAccount() => _zelkLoginMgr.IsNewAccount;

    public static string GetLoginSession() => _zelkLoginMgr.LoginSession;

    public static string GetPassKey() => _zelkLoginMgr.PassKey;

    public static void RequestSetNickname() => _zelkLoginMgr.RequestSetNickname();

    public static void CheckRequestSetNickname(string pid, string name) => _zelkLoginMgr.CheckRequestSetNickname(pid, name);

    public static void SetNickname(string pid, string name) => _zelkLoginMgr.SetNickname(pid, name);

    /// <summary>
    /// The overload with a pid only starts the query and returns nothing; the one without arguments
    /// reads the name that the SDK holds.
    /// </summary>
    public static void GetNickname(string pid) => _zelkLoginMgr.GetNickname(pid);

    public static string GetNickname() => _zelkLoginMgr.Nickname;

    public static void GetIsBind(string pid) => _zelkLoginMgr.GetIsBind(pid);

    /// <summary>
    /// Reads the text behind GetIsBind(pid) but takes no pid itself, so the caller has to remember
    /// which player it asked about.
    /// </summary>
    public static string GetIsBindResult() => _zelkLoginMgr.IsBindResult;

    public static string GetIsBindPlatform() => _zelkLoginMgr.IsBindPlatform;
}
