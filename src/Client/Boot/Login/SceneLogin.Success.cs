/*
 * Turns the binder's reply into stored credentials and a login to the game server. OnLoginSuccess
 * maps the plugin's token type to a login type and picks one of three branches. Each checks the
 * members it needs, then sets type and address through Aim, fills the credentials in SceneGlobal
 * and remembers them in ClientPrefs. LoginServer has to come after Aim and the credentials,
 * because the connection reads them from there. A branch that returns false has changed none of
 * this, and the player gets an error text.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;

namespace Runemarch.Client.Boot;

// The binder has said yes. Each kind of account is found in other members of its reply.
public sealed partial class SceneLogin
{
    private const int IncompleteText = 3;

    /// <summary>
    /// A token type that is missing here makes OnLoginSuccess return before any login is begun, so
    /// a new kind of account needs an entry.
    /// </summary>
    private static readonly Dictionary<int, eLoginType> loginTypes = new()
    {
        [PYXPlugin.TOKEN_TYPE_INPUT] = eLoginType.INPUT_LOGIN,
        [PYXPlugin.TOKEN_TYPE_GUEST] = eLoginType.GUEST_LOGIN,
        [PYXPlugin.TOKEN_TYPE_PXN] = eLoginType.PXN_LOGIN,
        [PYXPlugin.TOKEN_TYPE_PYX] = eLoginType.PYX_LOGIN,
        [PYXPlugin.TOKEN_TYPE_QQ_GAME] = eLoginType.QQGAME_LOGIN,
        [PYXPlugin.TOKEN_TYPE_LINE_GAME] = eLoginType.LINE_LOGIN,
        [PYXPlugin.TOKEN_TYPE_STEAM_GAME] = eLoginType.STEAM_LOGIN,
        [PYXPlugin.TOKEN_TYPE_MORVANE_STEAM] = eLoginType.MRN_STEAM_LOGIN,
    };

    private static SceneGlobal Global => SceneGlobal.Instance;

    /// <summary>Another player than the last one finds nothing that the machine remembers of that one.</summary>
    public static void SaveLoginInfoToCache(string account, string authCode, string playerID)
    {
        ClientPrefs.LoginAccount = account;
        ClientPrefs.LoginAuthCode = authCode;
        // An empty remembered ID counts as another player, even when playerID is empty as well.
        if (ClientPrefs.PlayerPXN.Length == 0 || ClientPrefs.PlayerPXN != playerID)
            SyncValueSystem.ChangePlayer(ClientPrefs.PlayerPXN, playerID);
    }

    public static void SaveGuestLoginInfoToCache(string playerID, string password) => (ClientPrefs.LoginGuestAcc, ClientPrefs.LoginGuessPwd) = (playerID, password);

    public static void SavePXNLoginInfoToCache(string loginID, string password) => (ClientPrefs.LoginPXNAcc, ClientPrefs.LoginPXNPwd) = (loginID, password);

    private static void OnLoginSuccess(JsonObject reply)
    {
        // LoginServer queues a login only while the state is not above Login_Fail, so the state is
        // set before any branch can call it.
        SceneGlobal.LoginState = eLoginState.Account_Ok;
        PYXAppsFlyerMgr.Instance.OnFinishRegister();
        if (!loginTypes.TryGetValue(PYXPlugin.CurrentTokenType, out var type))
            return;
        if (reply.Flag("data3"))
            Global.ShowConsole();
        // The member with the account has two spellings: szWebLoginUID for a typed login,
        // szLoginWebUID for the platforms.
        var isComplete = type switch
        {
            eLoginType.GUEST_LOGIN => LoginAsGuest(reply),
            eLoginType.PXN_LOGIN => LoginWithPassword(reply),
            eLoginType.INPUT_LOGIN => LoginWithAccount(type, reply.Text("szWebLoginUID"), reply),
            _ => LoginWithAccount(type, reply.Text("szLoginWebUID"), reply),
        };
        if (!isComplete)
            ShowMsgboxAndSwitchLogin(ErrorText(IncompleteText));
    }

    private static void Aim(eLoginType type, JsonObject reply)
    {
        SceneGlobal.LoginType = type;
        Global.SetLoginServer(reply.Text("data"), (int)reply.Number("data2"));
    }

    /// <summary>The binder's word stands for the player, so a login may begin whatever was there before.</summary>
    private static bool LoginWithAccount(eLoginType type, string account, JsonObject reply)
    {
        if (account.Length == 0 || reply.Text("authcode") is not { Length: > 0 } code)
            return false;
        Aim(type, reply);
        if (type == eLoginType.PYX_LOGIN)
            SavePXNLoginInfoToCache(ZelkFunction.GetPlayerId(), ZelkFunction.GetPassword());
        Global.SetLoginInfo(account, code);
        if (type != eLoginType.INPUT_LOGIN)
            QuorvexPlatform.Instance.CloseAllPanell();
        SaveLoginInfoToCache(account, code, reply.Text("szPXN"));
        Global.LoginServer();
        return true;
    }

    private static bool LoginAsGuest(JsonObject reply)
    {
        var (number, code, password) = ((int)reply.Number("llAccount"), reply.Text("authcode"), reply.Text("szLoginPwd"));
        if (number < 1)
            return false;
        Aim(eLoginType.GUEST_LOGIN, reply);
        // The account is sent as plain digits, 1234 as "1234". No password is set, because
        // OnNetConneted sends the build number in its place for a guest.
        Global.SetLoginInfo(number.ToString(CultureInfo.InvariantCulture), code);
        ClientPrefs.LoginllAccount = number;
        SaveLoginInfoToCache("", code, reply.Text("szPXN"));
        if (password.Length == 0)
        {
            Global.LoginServer();
            return true;
        }
        // The guest reads the password first, and enters from that page.
        Global.HideLoadingRabbit();
        SaveGuestLoginInfoToCache(reply.Text("szPXN"), password);
        PanelManager.Instance.GetPanel<ILoginPanel>(PanelName)?.RequireShowPXNAccount();
        // Counts as complete though no login has been queued yet, so OnLoginSuccess shows no
        // error.
        return true;
    }

    private static bool LoginWithPassword(JsonObject reply)
    {
        var (number, code, loginID, password) = ((int)reply.Number("llAccount"), reply.Text("authcode"), reply.Text("szPXN"), reply.Text("szLoginPwd"));
        if (number == 0 || loginID.Length == 0 || password.Length == 0)
            return false;
        Aim(eLoginType.PXN_LOGIN, reply);
        // The server gets the login ID as the account here; the number is only checked and
        // remembered in ClientPrefs.
        Global.SetPXNLoginInfo(loginID, password, code);
        SavePXNLoginInfoToCache(loginID, password);
        Global.LoginServer();
        ClientPrefs.LoginllAccount = number;
        SaveLoginInfoToCache("", code, loginID);
        return true;
    }
}
