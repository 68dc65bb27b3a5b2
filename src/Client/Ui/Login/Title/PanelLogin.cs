/*
 * Runs the title screen: it wires the buttons, arranges them for players or developers, and begins
 * logins. Awake binds every page once; each enable refreshes version, player ID and buttons and
 * opens the login page. Clicks on the login buttons meet in coBtnLogin, which tells them apart by
 * object. SceneGlobal.LoginState is shared with the code that handles the login, and OnPanelDirty
 * locks or frees the buttons of the shown page by it, so a change of state needs MarkUIDirty to
 * become visible.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Texture = Runemarch.Engine.Drawing.Texture;

namespace Runemarch.Client.Ui.Login;

/// <summary>The title screen. It only begins logins: its scene hears what comes of them.</summary>
public sealed partial class PanelLogin : PanelBase, ILoginPanel
{
    public enum eZelkStatus
    {
        None = 0,
        ChangePwd = 1,
        Login_FB = 2,
        Login_Guest = 3,
        Login_Account = 4,
        Login_Default = 5,
        Bind_FB = 6,
    }

    private const int ClearedText = 12;
    private const int HallLostText = 62;
    private const float BannerMargin = 90;

    private static readonly WorldValue<eZelkStatus> status = new();

    public SceneObject tfLogin = null!;
    public SceneObject GroupLoginGrid = null!;
    public SceneObject btnStart = null!;
    public SceneObject btnGameStart = null!;
    public SceneObject btnGuest = null!;
    public SceneObject btnFacebook = null!;
    public SceneObject btnPxn = null!;
    public SceneObject btnQQGame = null!;
    public SceneObject? btnLineGame;
    public SceneObject? btnLineGuest;
    public SceneObject btnLeaveLogin = null!;
    public SceneObject btnChangeAccount = null!;
    public SceneObject btnClearData = null!;
    public Label lbVersion = null!;
    public Label lbPlayerPXN = null!;
    public SceneObject BannerTop_LeftAnchor = null!;
    public Texture? cursorTexture;
    public Vector2 hotSpot;

    /// <summary>The kind of login that this screen began last.</summary>
    public static eZelkStatus zelkStatus
    {
        get => status.Value;
        private set => status.Value = value;
    }

    /// <summary>
    /// Rests on the order of eLoginState: each value above Account_Fail counts as a running login,
    /// so a new value has to be placed with that in mind.
    /// </summary>
    private static bool IsLoginUnderWay => SceneGlobal.LoginState > eLoginState.Account_Fail;

    public static string GetBuildVersion() => VynGlobal.Instance.buildNumber.ToString(CultureInfo.InvariantCulture);

    /// <summary>The answer of the game hall that started the program.</summary>
    public void cbConnectQQGame(int reply, int errorCode)
    {
        // Zero needs no action. Any other reply is logged and ends in a confirm box and the end of
        // the program.
        if (reply == 0)
            return;
        Log.Warn("無法與遊戲大廳建立連線, 請從大廳重啟遊戲... ");
        CoroutineWorker.AddOrderedTask(coQuit());
    }

    /// <summary>The way in for the edition of the mobile hall.</summary>
    public static IEnumerator coQQGameMobileLogin()
    {
        var hall = PYXQQGameMobile.Instance;
        // The hall's state and answer are read only after this coroutine has ended. If either is
        // missing, an error is logged and LoginState stays as it was.
        yield return hall.coConnectQQGameMobile();
        if (!hall.isInit)
        {
            Log.Error("PYXQQGameMobile not init !!!!");
        }
        else if (hall.resLoginData is { } answer)
        {
            // The state is set before the login call, as in the developer's login.
            SceneGlobal.LoginState = eLoginState.Account;
            PYXPlugin.Instance.LoginQQGame(answer.openid, [new("openkey", answer.openkey)]);
        }
        else
        {
            Log.Error("LoginData is NULL!!!");
        }
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_LOGIN);
        // One handler serves these buttons, so a button added here also needs its own branch in
        // coBtnLogin.
        foreach (var button in new[] { btnGameStart, btnGuest, btnFacebook, btnPxn, btnQQGame, btnLeaveLogin })
            UIEvent(button).runClick = coBtnLogin;
        UIEvent(btnChangeAccount).onClick = OnChangeAccount;
        UIEvent(btnClearData).onClick = OnClearData;
        UIEvent(btnStart).onClick = OnBtnStart;
        BindAccountPages();
        BindLanguages();
        BindLessons();
        BindFilm();
        BindDeveloperPages();
    }

    protected override void OnPanelStart()
    {
        Object.Host!.Device.SetCursor(cursorTexture, hotSpot);
        // A task of its own, because coIntro may wait a long while for a message box to close.
        CoroutineWorker.AddParalleledTask(coIntro());
    }

    protected override void OnPanelEnable()
    {
        if (Object.GetAbove<UiRoot>() is { } root && VynGlobal.isLongScreenRatio)
            BannerTop_LeftAnchor.LocalPosition = new Vector3(BannerMargin - root.DesignWidth / 2f, 0, 0);
        lbVersion.Text = "ver : " + Product.Version;
        ShowPlayerId();
        ArrangeButtons();
        // Opens the login page at once, as if Start had been clicked.
        OnBtnStart(btnStart);
    }

    protected override void OnPanelDirty()
    {
        // Only the buttons of the page now shown are touched. Each of them must carry both a
        // Collider and a Button, or this throws.
        foreach (var button in ButtonsOfShownPage())
            button.Get<Collider>()!.Enabled = button.Get<Button>()!.Enabled = !IsLoginUnderWay;
        ShowTestValues();
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    /// <summary>
    /// Hides the first and then shows the second, so the order of the arguments matters.
    /// </summary>
    private static void Swap(SceneObject hidden, SceneObject shown) => (hidden.Active, shown.Active) = (false, true);

    private static void OnChangeAccount(SceneObject button)
    {
        Log.Info("click Change Account");
        // The account panel could begin another login, so the click is ignored while one is
        // running.
        if (!IsLoginUnderWay)
            ZelkFunction.OpenLoginAccountPanel();
    }

    private void ArrangeButtons()
    {
        SceneObject?[] hidden = [btnFacebook, btnGuest, btnQQGame, btnPxn, btnLineGame, btnLineGuest, tfDevSelectServer, tfPXNLogin, lbCurSelectServer.Object, btnSelectLoginServer];
        // The two Line buttons may be missing from a layout, hence the null check.
        foreach (var thing in hidden)
            thing?.Active = false;
        // Language choice and film replay are shown to developers only, along with the test
        // buttons.
        foreach (var button in new[] { btnAccount, btnFight, btnSetTest, btnTestEvent, btnReplay, btnLanguage, btnIntroAnim })
            button.Active = VynGlobal.Instance.IsDeveloper;
        btnGameStart.Active = btnClearData.Active = lbPlayerPXN.Object.Active = true;
    }

    /// <summary>Those that would begin a second login.</summary>
    private IEnumerable<SceneObject> ButtonsOfShownPage() =>
        tfLogin.Active ? [btnAccount, btnFacebook, btnFight, btnPxn, btnGuest]
        : tfDevSelectServer.Active ? CellsOf(svDevServerlist)
        : tfPXNLogin.Active ? [btnPXNEnter]
        : tfSelectServer.Active ? CellsOf(svLoginServerlist)
        : GroupZelk_Account.Active ? [btnZelk_facebook, btnZelk_login, btnZelk_create]
        : [];

    private static IEnumerable<SceneObject> CellsOf(PyxScrollView list) => list.Object.GetAllBelow<ServerListHandler>().Select(static cell => cell.Object);

    /// <summary>Of the account that Start signs in. The preferences know only who played last, perhaps on another server.</summary>
    private void ShowPlayerId() => lbPlayerPXN.Text = ZelkFunction.GetPlayerId() is { Length: > 0 } id ? "PXN: " + id : "";

    private void OnBtnStart(SceneObject button) => Swap(btnStart, tfLogin);

    private void OnClearData(SceneObject button)
    {
        Log.Info("click clear data");
        // Clearing comes first, because ShowPlayerId reads the ID again and empties the label only
        // if it is gone.
        ZelkFunction.ClearInfoForLogin();
        ShowPlayerId();
        SceneGlobal.RequestMsgbox_Confirm(GetUIString(ClearedText));
    }

    private IEnumerator coBtnLogin(SceneObject button)
    {
        // Leaving is the reverse of opening the grid: the group of login buttons goes and the
        // single start button returns.
        if (button == btnLeaveLogin)
            Swap(GroupLoginGrid, btnGameStart);
        else if (button == btnPxn)
            ShowPasswordPage();
        else if (button == btnFacebook)
            Log.Info("click login - facebook");
        else if (button == btnGuest)
            LoginAsGuest();
        else if (button == btnGameStart && !IsLoginUnderWay)
            StartGame();
        // Nothing here waits. The method is a coroutine only because runClick takes one, and this
        // line makes it an iterator.
        yield break;
    }

    private static void LoginAsGuest()
    {
        Log.Info("click login - guest");
        // Set before the login begins, so that code reading zelkStatus during it finds the right
        // kind. StartGame keeps the same order.
        zelkStatus = eZelkStatus.Login_Guest;
        ZelkFunction.LoginByOneClickV2();
    }

    private static void StartGame()
    {
        // Without a player ID there is no account to sign in, so the account panel opens and
        // zelkStatus keeps its last value. With one, the same one-click login runs as for a guest,
        // told apart only by the status.
        if (string.IsNullOrEmpty(ZelkFunction.GetPlayerId()))
        {
            ZelkFunction.OpenLoginAccountPanel();
            return;
        }
        zelkStatus = eZelkStatus.Login_Default;
        ZelkFunction.LoginByOneClickV2();
    }

    private IEnumerator coQuit()
    {
        // Waits until the box is closed, so the player can read the reason before the program
        // ends.
        yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(HallLostText));
        Object.Host!.Quit();
    }
}
