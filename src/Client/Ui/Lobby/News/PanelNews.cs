using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>News as pages of the web: a single one, or banners to leaf through.</summary>
public sealed class PanelNews : PanelBase
{
    public const string PanelName = "Panel_news";

    private static readonly WorldValue<eNewsType> showType = new(static () => eNewsType.WebView);

    public SceneObject? btnBack;
    public SceneObject? btnMail;
    public SceneObject btnNextPage = null!;
    public SceneObject btnBackPage = null!;
    public Label lbPageCount = null!;
    public Widget wgWebView = null!;
    public SceneObject? groupBanner;
    public UISwitch? usDontShowBanner;

    private List<string> _urlList = [];
    private int _curPage;

    public enum eNewsType
    {
        WebView = 1,
        Banner = 2,
    }

    public static eNewsType NewShowType
    {
        get => showType.Value;
        private set => showType.Value = value;
    }

    /// <summary>The player has asked not to see the banners again today. A date further away was chosen under a wrong clock.</summary>
    public static bool AreBannersPutOff => VynGlobal.utcTime1970.AddTicks(ClientPrefs.BannerShowTime) - Time.UtcNow is { Ticks: > 0, TotalDays: <= 1 };

    private int _maxPageNum => NewShowType == eNewsType.Banner ? _urlList.Count : 1;

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key == Key.Escape)
            OnBack();
    }

    protected override void OnPanelAwake()
    {
        if (btnBack is not null)
            UIEvent(btnBack).onClick = _ => OnBack();
        if (btnMail is not null)
            UIEvent(btnMail).onClick = _ => OnMail();
        if (usDontShowBanner is not null)
            UIEvent(usDontShowBanner).onClick = _ => OnDontShowBanner(usDontShowBanner);
        UIEvent(btnNextPage).onClick = _ => OnPageChanged(Math.Min(_curPage + 1, _maxPageNum - 1));
        UIEvent(btnBackPage).onClick = _ => OnPageChanged(Math.Max(_curPage - 1, 0));
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        if ((value is string address ? new aNewsData(eNewsType.WebView, address) : value) is aNewsData news)
            (NewShowType, _urlList) = (news.showType, news.urlList);
        MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
        SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.NEWS);
        PanelFrame.bannerTopActive = false;
        PanelFrame.bannerBottomMode = eFrameBottom.Show;
        PanelFrame.panelFrameMode = eFrameMode.News;
    }

    protected override void OnPanelDisable()
    {
        PYXPlugin.Instance.DestroyWebView();
        SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.NEWS);
    }

    protected override void OnPanelDirty()
    {
        var isBanner = NewShowType == eNewsType.Banner;
        groupBanner?.Active = isBanner;
        usDontShowBanner?.Object.Active = isBanner;
        usDontShowBanner?.SetToggle(AreBannersPutOff);
        OnPageChanged(0);
    }

    protected override void OnPanelDestroy()
    {
    }

    private void OnBack()
    {
        // The page also reports that it has closed when it goes with this panel, on the way to another screen.
        if (!IsActive)
            return;
        SceneGlobal.Close_News();
        PanelFrame.BackHomeMode();
        // Neither an empty sub-scene nor a home page without its banner is left behind.
        if (SceneLobby.Current?.SubSceneName is "news")
            LobbyWays.BackWithBar();
        else if (SceneLobby.Current?.SubSceneName is LobbyWays.Home)
            LobbyWays.Go(LobbyWays.Home);
    }

    private void OnMail()
    {
        HideUI();
        SceneLobby.Current?.CoroutineWorker.AddParalleledTask(coToMail());
    }

    /// <summary>Banners come before the lobby's first screen, and the way to the mail leads through that.</summary>
    private static IEnumerator coToMail()
    {
        while (SceneLobby.Current is { SubSceneName: "" })
            yield return null;
        LobbyWays.Go("mail");
    }

    private static void OnDontShowBanner(UISwitch tick)
    {
        tick.SetToggle(!tick.Value);
        var midnight = Time.UtcNow + (Time.LocalNow.Date.AddDays(1) - Time.LocalNow);
        ClientPrefs.BannerShowTime = tick.Value ? (midnight - VynGlobal.utcTime1970).Ticks : 0;
    }

    private void OnPageChanged(int page)
    {
        _curPage = page;
        if (page < _urlList.Count)
            LoadWebView(_urlList[page]);
        btnBackPage.Active = page > 0;
        btnNextPage.Active = page + 1 < _maxPageNum;
        lbPageCount.Text = _maxPageNum < 1 ? "0/0" : $"{page + 1}/{_maxPageNum}";
    }

    private void LoadWebView(string url)
    {
        if (url.Length == 0)
            Log.Warn("url is NULL!!");
        else if (PYXPlugin.IsSupportWebView())
            PYXPlugin.Instance.RunWebViewWithInsets(url, wgWebView, null, OnBack);
    }

    public sealed class aNewsData(eNewsType type, List<string> addresses)
    {
        public eNewsType showType = type;
        public List<string> urlList = addresses;

        public aNewsData()
            : this(eNewsType.WebView, [])
        {
        }

        public aNewsData(eNewsType type, string url)
            : this(type, [url])
        {
        }
    }
}
