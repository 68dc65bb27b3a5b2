/*
 * Shows one page at a time for choosing, signing in to, creating or changing an account, and
 * passes what the player enters to DeskAccounts. An AccountQuestion given to OnSetActive decides
 * the page, the problem text and the accounts listed. It then marks the panel dirty, and
 * OnPanelDirty fills the list. Typed passwords are checked here first, and a failed check is
 * written to lbProblem instead of being sent.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

/// <summary>The account SDK's own screen: choose an account of this machine, or sign in at another one's server.</summary>
public sealed class PanelAccount : PanelBase
{
    /// <summary>One for each <see cref="AccountPage"/>.</summary>
    public SceneObject[] pages = [];
    public SceneObject btnCloseAccount = null!;
    public Label lbProblem = null!;
    public Label lbServer = null!;

    public PyxScrollView accounts = null!;
    public SceneObject btnNewAccount = null!;

    public TextInput ipID = null!;
    public TextInput ipPassword = null!;
    public SceneObject btnSignIn = null!;
    public SceneObject btnToCreate = null!;

    public TextInput ipChosen = null!;
    public TextInput ipChosenAgain = null!;
    public SceneObject btnCreate = null!;
    public SceneObject btnToSignIn = null!;

    public TextInput ipOld = null!;
    public TextInput ipNew = null!;
    public TextInput ipNewAgain = null!;
    public SceneObject btnModify = null!;

    /// <summary>
    /// Replaced by each question and never null, since a question without accounts gives an empty
    /// array. Fill reads it by index, so a new array needs a MarkUIDirty to bring the cells in
    /// line.
    /// </summary>
    private HomeAccount[] listed = [];

    private static DeskAccounts Service => DeskAccounts.Instance;

    protected override void OnPanelAwake()
    {
        UIEvent(btnCloseAccount).onClick = static _ => Service.Leave();
        // From the list a new account is asked for with an empty password, without a visit to the
        // Create page or its checks.
        UIEvent(btnNewAccount).onClick = static _ => Service.CreateAccount("");
        UIEvent(btnToCreate).onClick = _ => Turn(AccountPage.Create, "");
        UIEvent(btnToSignIn).onClick = _ => Turn(AccountPage.SignIn, "");
        Bind(btnSignIn, ipPassword, SignIn);
        Bind(btnCreate, ipChosenAgain, Create);
        Bind(btnModify, ipNewAgain, Modify);
    }

    protected override void OnPanelStart() => accounts.Reposition(null);

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDirty()
    {
        // Only the Choose page has the list, so on other pages there is nothing to fill. Turn has
        // to set the page before this runs.
        if (pages[(int)AccountPage.Choose].Active)
            accounts.SetContent(listed.Length, Fill, keepPostiton: false);
    }

    protected override void OnPanelDisable()
    {
        // Passwords don't outlast the screen: all six secret fields are emptied. The ID is not
        // among them.
        foreach (var secret in new[] { ipPassword, ipChosen, ipChosenAgain, ipOld, ipNew, ipNewAgain })
            secret.Text = "";
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // Any value that is not a question, null included, leaves the page and its texts as they
        // are.
        if (value is not AccountQuestion question)
            return;
        // The known ID is filled in only while the panel is not active. A question that reaches an
        // open screen, for instance with a problem to report, keeps what the player typed.
        if (!IsActive)
            ipID.Text = Service.PlayerID;
        listed = question.Accounts ?? [];
        lbServer.Text = question.Page == AccountPage.Choose ? "" : Service.ServiceURL;
        Turn(question.Page, question.Problem);
        MarkUIDirty();
    }

    /// <summary>Enter in the last field is as good as the button.</summary>
    private void Bind(SceneObject button, TextInput lastField, Action send)
    {
        UIEvent(button).onClick = _ => send();
        lastField.onSubmit = send;
    }

    private void Turn(AccountPage page, string problem)
    {
        // The page's number is its index, so the order of the array must follow the enum: value 2
        // shows pages[2] and hides the rest.
        foreach (var (index, shown) in pages.Index())
            shown.Active = index == (int)page;
        // An empty problem wipes the one left by the page before.
        lbProblem.Text = problem;
    }

    private void Fill(SceneObject cell, int index)
    {
        var account = listed[index];
        Write("name", account.Name.Length > 0 ? account.Name : SdkText.Nameless.Read());
        Write("level", SdkText.Level.Read($"{account.Level}"));
        Write("number", account.PlayerID);
        // Set for each cell, not just the matching one, so a cell that is filled again loses an
        // old mark.
        cell.Find("current")!.Active = account.PlayerID == Service.PlayerID;
        // The click keeps the account rather than the index, so it still means the row the player
        // saw after listed is replaced.
        UIEvent(cell).onClick = _ => Service.LoginByPlayerIDWithPassword(account.PlayerID, "");

        void Write(string label, string text) => cell.Find(label)!.Get<Label>()!.Text = text;
    }

    private void SignIn()
    {
        // The second check runs only if the first holds. Otherwise a good password would wipe the
        // message about a bad ID.
        if (Holds(FormatChecker.IsPlayerId(ipID.Text), SdkText.IdForm) && Holds(FormatChecker.IsPassword(ipPassword.Text), SdkText.PasswordForm))
            Service.LoginByPlayerIDWithPassword(ipID.Text, ipPassword.Text);
    }

    private void Create()
    {
        if (IsGoodChoice(ipChosen, ipChosenAgain))
            Service.CreateAccount(ipChosen.Text);
    }

    private void Modify()
    {
        // Only the new password is checked here; the old one goes to the service as typed.
        if (IsGoodChoice(ipNew, ipNewAgain))
            Service.ModifyZelkPassword(ipOld.Text, ipNew.Text, ipNewAgain.Text);
    }

    private bool IsGoodChoice(TextInput password, TextInput again) =>
        Holds(FormatChecker.IsPassword(password.Text), SdkText.PasswordForm) && Holds(password.Text == again.Text, SdkText.PasswordsDiffer);

    /// <summary>
    /// Writes the problem or clears it, then returns the condition unchanged, so that checks can be
    /// chained with &amp;&amp; and the first failure stays on screen.
    /// </summary>
    private bool Holds(bool condition, SdkText problem)
    {
        lbProblem.Text = condition ? "" : problem.Read();
        return condition;
    }
}
