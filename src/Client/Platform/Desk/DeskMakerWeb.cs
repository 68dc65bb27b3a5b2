/*
 * Opens the maker's pages in one web view, made at the first opening and used again by later ones,
 * and hands the account panels over to DeskAccounts. Each page goes through Open, which finds or
 * makes the view, points it at a path under /pages/, shows it and then loads it. CloseAllPanell
 * ends both the view and the account panel.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The maker's site is the game's own server. Its pages have a view of their own: closing the plug-in's would end a login.</summary>
internal sealed class DeskMakerWeb : IMakerWebSdk
{
    private const string GameZone = "1";
    private const string Store = "3";
    private const float ShowSeconds = 0.2f;
    private const float Margin = 16;

    /// <summary>
    /// Page names by the number that StartPYXWeb gets as redirectno. "3" opens /pages/store, while
    /// a number that isn't listed, such as "7", falls back to the game's page.
    /// </summary>
    private static readonly Dictionary<string, string> pages = new()
    {
        [GameZone] = "game",
        ["2"] = "news",
        [Store] = "store",
        ["4"] = "members",
        ["5"] = "help",
    };

    private WebView? view;

    public void StartPYXWeb(string nickname, string setid, string redirectno, string lan, string ctype, string characterid) =>
        Open(pages.GetValueOrDefault(redirectno, pages[GameZone]));

    public void StartWebBilling(string nickname, string setid, string lan, string ctype) => Open(pages[Store]);

    public void GameFC_OpenMainFrame() => Open(pages[GameZone]);

    public void GameFC_OpenWebFrame() => Open(pages[GameZone]);

    public void OpenForgotWebview() => Open("password");

    public void OpenGetBackPanel() => Open("password");

    public void OpenDevLoginPanel() => DeskAccounts.Instance.OpenLoginAccountPanel();

    public void OpenFirstLoginPanel() => DeskAccounts.Instance.OpenLoginAccountPanel();

    public void OpenLoginPYXAccountPanel() => DeskAccounts.Instance.OpenLoginAccountPanel();

    public void OpenCreatePYXAccountPanel() => DeskAccounts.Instance.OpenCreatePanel();

    public void OpenModifyPYXPasswordPanel() => DeskAccounts.Instance.OpenModifyPasswordPanel();

    public void CloseAllPanell()
    {
        view.OrNull()?.Done();
        DeskSdk.Hide(DeskAccounts.PanelName);
    }

    /// <summary>The interface's column, but for a margin.</summary>
    private static WebViewInsets Column()
    {
        var screen = Host.Current.Screen;
        var margin = (int)(Margin / screen.PixelAdjustment);
        // The column's left edge is a share of the screen's width. With an edge at 0.25 of 1600
        // and a margin of 32 this gives 432, used for both sides alike, so the column is taken to
        // stand in the middle.
        var side = (int)(screen.Column.X * screen.Width) + margin;
        return new WebViewInsets(margin, side, margin, side);
    }

    private void Open(string page)
    {
        view = view.OrNull() ?? MakeView();
        view.url = "/pages/" + page;
        view.Show(ShowSeconds);
        view.Load();
    }

    private static WebView MakeView()
    {
        var made = new SceneObject("MakerPages") { Survives = true }.Add<WebView>();
        made.HasToolBar = true;
        made.InsetsForScreen = Column;
        made.AddUrlScheme("close");
        // The handler looks at nothing in the message, so whatever arrives closes the view. A
        // second scheme added above would close it too, unless this told them apart.
        made.OnReceivedMessage = static (shown, _, _) => shown.Done();
        return made;
    }
}
