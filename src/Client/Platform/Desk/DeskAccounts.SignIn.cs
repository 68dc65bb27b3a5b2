/*
 * Signs players in, makes accounts and changes passwords. At home the server is asked directly and
 * no password counts; elsewhere forms go to ServiceURL. Work that asks a server passes through
 * Begin, which lets one coroutine run at a time. Both ways of signing in end in Accept, which
 * stores the grant and tells the game, while ReadReply and ReportHomeFailure deal with replies
 * that are no good.
 */
using System.Collections;
using System.Text.Json.Nodes;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Why the account service says no: the second argument of <see cref="PYXZelkMgr.SignInRefused"/>.</summary>
public enum AccountRefusal
{
    /// <summary>
    /// These numbers are compared with the server's "refusal" and go to the game as digits, so they
    /// can't be renumbered on one side only. 0 is kept for no refusal.
    /// </summary>
    NoAccount = 1,
    WrongPassword = 2,
    TooManyAttempts = 3,
    WrongForm = 4,
}

// The ways in. The game only logs the SDK's errors, so whatever fails brings up the panel, which says why.
public sealed partial class DeskAccounts
{
    public const string CreatePath = "/accounts/create";
    public const string SignInPath = "/accounts/sign-in";
    public const string PasswordPath = "/accounts/password";

    /// <summary>A question is on its way: another one is ignored meanwhile.</summary>
    public bool IsBusy { get; private set; }

    public void LoginByOneClick() => LoginByOneClickV2();

    public void LoginByOneClickV2()
    {
        // Away from home both id and password must be remembered. With an id but no password the
        // panel opens on its sign-in page, and without an id on the one for creating.
        if (PlayerID.Length > 0 && (IsAtHome || OneClickPassword.Length > 0))
            LoginByPlayerIDWithPassword(PlayerID, OneClickPassword);
        else
            OpenLoginAccountPanel();
    }

    public void LoginByPlayerIDWithPassword(string playerid, string password) =>
        Begin(IsAtHome ? coEnterAtHome(playerid) : coEnter(AccountPage.SignIn, SignInPath, new WebForm().Add("id", playerid), password));

    public void OpenLoginAccountPanel()
    {
        if (IsAtHome)
            Begin(coOfferHomeAccounts(""));
        else
            Show(PlayerID.Length > 0 ? AccountPage.SignIn : AccountPage.Create);
    }

    public void OpenCreatePanel()
    {
        if (IsAtHome)
            OpenLoginAccountPanel();
        else
            Show(AccountPage.Create);
    }

    /// <param name="password">Counts only at another machine's server.</param>
    public void CreateAccount(string password) =>
        Begin(IsAtHome ? coEnterAtHome(null) : coEnter(AccountPage.Create, CreatePath, new WebForm(), password));

    public void OpenModifyPasswordPanel()
    {
        if (IsAtHome)
            RefuseAtHome();
        else
            Show(AccountPage.Password);
    }

    public void ModifyZelkPassword(string pass, string newpass, string confirmnewpass)
    {
        // There is no password to change at home. Elsewhere a mistyped confirmation is caught
        // here, without asking the server; the old password is left for the server to check.
        if (IsAtHome)
            RefuseAtHome();
        else if (newpass != confirmnewpass)
            Refuse(AccountPage.Password, AccountRefusal.WrongForm, SdkText.PasswordsDiffer);
        else
            Begin(coModify(pass, newpass));
    }

    /// <summary>The player has closed the panel.</summary>
    public void Leave()
    {
        DeskSdk.Hide(PanelName);
        Answer(ZelkPlatform.ZELK_PLATFORM_MSG_LOGIN_VIEW_CLOSE);
    }

    private static void Show(AccountPage page, string problem = "", HomeAccount[]? accounts = null) =>
        DeskSdk.Show(PanelName, new AccountQuestion(page, problem, accounts));

    private static void RefuseAtHome()
    {
        ZelkTools.SafeToast(SdkText.NoPasswordHere.Read());
        Answer(ZelkPlatform.ZELK_PLATFORM_MSG_ERROR, DeskSdk.NotAvailableCode);
    }

    private static void Refuse(AccountPage page, AccountRefusal refusal, SdkText text)
    {
        // The "D" format gives the number, not the name: WrongPassword goes out as "2".
        Answer(ZelkPlatform.ZELK_PLATFORM_MSG_ERROR, PYXZelkMgr.SignInRefused, refusal.ToString("D"));
        Show(page, text.Read());
    }

    private void Begin(IEnumerator work)
    {
        // The work is an iterator whose body hasn't begun, so dropping it here sends nothing. The
        // caller gets no answer either.
        if (IsBusy)
            return;
        // Set before Run, so that it holds even if the coroutine takes its first step at once.
        IsBusy = true;
        DeskSdk.Run(coWork(work));
    }

    private IEnumerator coWork(IEnumerator work)
    {
        yield return work;
        // The game hears the answer in the next frame.
        yield return null;
        IsBusy = false;
    }

    /// <summary>Without any account there is nothing to choose: one is made.</summary>
    private IEnumerator coOfferHomeAccounts(string problem)
    {
        // An empty list leads to a new account, a single account from before there were accounts
        // is entered directly, and any other list is shown for choosing.
        var listing = Door.AskHome(static home => home.List());
        yield return coAwait(listing);
        // Has to come first, because reading Result of a failed task would throw.
        if (!listing.IsCompletedSuccessfully)
            ReportHomeFailure(listing);
        else if (listing.Result.Length == 0)
            yield return coEnterAtHome(null);
        else if (listing.Result is [var only] && IsFromBeforeAccounts())
            yield return coEnterAtHome(only.PlayerID);
        else
            Show(AccountPage.Choose, problem, listing.Result);
    }

    /// <summary>The first versions of the game knew one nameless guest a machine. That player goes on without a question.</summary>
    private bool IsFromBeforeAccounts() => !DeskSdk.Store.Has(KeyOf("Sdk_PlayerID")) && ClientPrefs.LoginGuestAcc.Length > 0;

    /// <param name="playerID">Null makes a new account.</param>
    private IEnumerator coEnterAtHome(string? playerID)
    {
        // Two outcomes must be told apart: a task that fails means the server couldn't answer,
        // while a null grant means that it doesn't know the id.
        var entering = Door.AskHome(async home => playerID is null ? await home.Create().ConfigureAwait(false) : await home.SignIn(playerID).ConfigureAwait(false));
        yield return coAwait(entering);
        if (!entering.IsCompletedSuccessfully)
        {
            ReportHomeFailure(entering);
        }
        else if (entering.Result is { } grant)
        {
            // Remember stores no password at home, so the empty one overwrites nothing.
            Accept(grant, "");
        }
        else
        {
            Answer(ZelkPlatform.ZELK_PLATFORM_MSG_ERROR, PYXZelkMgr.SignInRefused, AccountRefusal.NoAccount.ToString("D"));
            // Back to the list with the reason. If no account is left there, coOfferHomeAccounts
            // makes a new one instead of showing the panel.
            yield return coOfferHomeAccounts(SdkText.NoAccount.Read());
        }
    }

    private void ReportHomeFailure(Task failed)
    {
        // A task wraps its error in an AggregateException, hence InnerException. A cancelled task
        // has no exception at all and is reported as "stopped".
        Answer(ZelkPlatform.ZELK_PLATFORM_MSG_NET_ERROR, Zelk.NETWORK_ERROR_EXCEPTION, Zelk.NETWORK_CONNECT_HOST_FAIL, failed.Exception?.InnerException?.Message ?? "stopped");
        SceneGlobal.RequestMsgbox_Confirm(SdkText.NoServer.Read(ServiceURL));
    }

    private IEnumerator coEnter(AccountPage page, string path, WebForm form, string password)
    {
        ZelkTools.ShowProgress(SdkText.SigningIn.Read());
        var exchange = Door.Ask(ServiceURL + path, form.Add("password", password));
        yield return exchange.GetEnumerator();
        ZelkTools.DismissProgress();
        // On null, ReadReply has already answered the game and shown the panel again, so nothing
        // more is to be done.
        if (ReadReply(page, exchange) is not { } reply)
            yield break;
        // Whether the account is new follows from the page that asked, not from the reply.
        var grant = new AccountGrant(reply.Text("id"), reply.Text("token"), reply.Text("session"), page == AccountPage.Create);
        DeskSdk.Hide(PanelName);
        // Done before the message box below, which waits for the player: id and password are kept
        // even if the game is closed there. Accept stores them once more.
        Remember(grant.PlayerID, password);
        // The id is half of the way back in, from any other machine.
        if (grant.IsNew)
            yield return SceneGlobal.RequestMsgbox_Confirm(SdkText.AccountMade.Read(grant.PlayerID), SdkText.Noted.Read());
        Accept(grant, password);
    }

    private IEnumerator coModify(string pass, string newpass)
    {
        // Ask adds the current session to the form, unlike the call to Door.Ask in coEnter, where
        // there is none yet.
        var exchange = Ask(PasswordPath, new WebForm().Add("id", PlayerID).Add("password", pass).Add("new", newpass));
        yield return exchange.GetEnumerator();
        if (ReadReply(AccountPage.Password, exchange) is not { } reply)
            yield break;
        // Later requests through Ask carry this session, so the new one has to replace the old.
        // AccessToken stays as it is.
        LoginSession = reply.Text("session");
        // Keeps one-click login working, which reads the password from the keyring.
        Remember(PlayerID, newpass);
        DeskSdk.Hide(PanelName);
        ZelkTools.SafeToast(SdkText.PasswordChanged.Read());
        Answer(ZelkPlatform.ZELK_PLATFORM_MSG_MODIFY_SUCCESS, "0");
    }

    /// <summary>Null when it is no good; player and game know why then.</summary>
    private JsonObject? ReadReply(AccountPage page, WebExchange exchange)
    {
        var reply = exchange.Error.Length == 0 ? JsonMembers.Parse(exchange.Text) : null;
        // A refusal may come without an id, but a reply with refusal 0 needs a valid one. This
        // holds for a password change too, so the server has to send the id there as well.
        if (reply is null || (reply.Number("refusal") == 0 && !FormatChecker.IsPlayerId(reply.Text("id"))))
        {
            Answer(ZelkPlatform.ZELK_PLATFORM_MSG_NET_ERROR, Zelk.NETWORK_ERROR_EXCEPTION, Zelk.NETWORK_CONNECT_HOST_FAIL, exchange.Error);
            Show(page, SdkText.NoServer.Read(ServiceURL));
            return null;
        }
        // With 0 the inner pattern fails and the reply is returned. With 3 it matches, refusal
        // becomes TooManyAttempts and the code goes on to Refuse. An unknown number such as 9
        // shows the text for a wrong password, but reaches the game as 9.
        if ((AccountRefusal)reply.Number("refusal") is not (not 0 and var refusal))
            return reply;
        Refuse(page, refusal, refusal switch
        {
            AccountRefusal.NoAccount => SdkText.NoAccount,
            AccountRefusal.TooManyAttempts => SdkText.TooManyAttempts,
            AccountRefusal.WrongForm => SdkText.PasswordForm,
            _ => SdkText.WrongPassword,
        });
        return null;
    }

    /// <summary>
    /// Also the end of a sign-in by mail address. Token and session are set before the answer goes
    /// out, so that the game finds the new ones when it reacts.
    /// </summary>
    internal void Accept(AccountGrant grant, string password)
    {
        (AccessToken, LoginSession, IsNewAccount) = (grant.Token, grant.Session, grant.IsNew);
        Remember(grant.PlayerID, password);
        DeskSdk.Hide(PanelName);
        Answer(ZelkPlatform.ZELK_PLATFORM_MSG_SUCCESS, grant.Token);
        // The game never asks, and would go by what it heard of the last account.
        if (PYXPlugin.Instance.LAN is { Show_MobileVerifty: true })
            TelephoneVerifyPlatform.Instance.GetTelephoneVerifyStatus();
    }
}
