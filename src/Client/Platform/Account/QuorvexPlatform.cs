/*
 * Passes requests for the maker's web pages and account panels straight to the device's
 * IMakerWebSdk, and the request for the order list to GooglePlatform. It keeps no state but one
 * delegate, which message "1" calls with three texts.
 */
namespace Runemarch.Client.Platform;

/// <summary>The maker's web pages, and the SDK's panels for the maker's accounts. No answer is routed here.</summary>
public sealed class QuorvexPlatform : SdkPlatform<QuorvexPlatform>
{
    public const string ZELK_PLATFORM_TEST_MSG = "1";

    public delegate void dMsgProcessTest(string first, string second, string third);

    /// <summary>
    /// May stay null. The test message is then dropped without the warning that Raise would log,
    /// and its arguments aren't read.
    /// </summary>
    public dMsgProcessTest? doMsgProcessTest;

    /// <summary>
    /// With a delegate set, fewer than three arguments make TextAt throw before the call, and
    /// DoMessageProcess logs that.
    /// </summary>
    public QuorvexPlatform() =>
        Messages[ZELK_PLATFORM_TEST_MSG] = args => doMsgProcessTest?.Invoke(TextAt(args, 0), TextAt(args, 1), TextAt(args, 2));

    /// <summary>
    /// Looked up for each call and not kept, so a change of the current SDK takes effect at the
    /// next call.
    /// </summary>
    private static IMakerWebSdk Web => Sdk<IMakerWebSdk>.Current;

    /// <param name="redirectno">"1" game zone, "2" news, "3" store, "4" member benefits, "5" problem report.</param>
    public void StartPYXWeb(string nickname, string setid, string redirectno, string lan, string ctype, string characterid) =>
        Web.StartPYXWeb(nickname, setid, redirectno, lan, ctype, characterid);

    public void StartWebBilling(string nickname, string setid, string lan, string ctype) => Web.StartWebBilling(nickname, setid, lan, ctype);

    public void CloseAllPanell() => Web.CloseAllPanell();

    public void OpenDevLoginPanel() => Web.OpenDevLoginPanel();

    public void OpenMainFrame() => Web.GameFC_OpenMainFrame();

    public void OpenWebFrame() => Web.GameFC_OpenWebFrame();

    public void OpenFirstLoginPanel() => Web.OpenFirstLoginPanel();

    public void OpenLoginPYXAccountPanel() => Web.OpenLoginPYXAccountPanel();

    public void OpenCreatePYXAccountPanel() => Web.OpenCreatePYXAccountPanel();

    public void OpenModifyPYXPasswordPanel() => Web.OpenModifyPYXPasswordPanel();

    public void OpenForgotWebview() => Web.OpenForgotWebview();

    public void OpenGetBackPanel() => Web.OpenGetBackPanel();

    public void RequestPYXOrderList() => GooglePlatform.Instance.RequestPYXOrderList();
}
