using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Pixels between a page and the edges of the window.</summary>
public readonly record struct WebViewInsets(int Top, int Left, int Bottom, int Right);

/// <summary>
/// A browser for the pages of the game's own server, over everything but the message boxes. Of any other page it
/// shows the address, and offers the system's browser.
/// </summary>
public sealed class WebView : Component
{
    public delegate void LoadCompleteDelegate(WebView view, bool success, string errorMessage);

    private const string Template = "gui/parts/account/page";

    private readonly HashSet<string> schemes = [];
    private PageView? page;
    private bool hasToolBar;
    private (int Width, int Height) placedFor;

    public string url { get; set; } = "";

    public LoadCompleteDelegate? OnLoadComplete { get; set; }

    public Action<WebView>? OnLoadBegin { get; set; }

    /// <summary>The page has followed a link of a scheme that was added: scheme and whole link.</summary>
    public Action<WebView, string, string>? OnReceivedMessage { get; set; }

    /// <summary>May refuse.</summary>
    public Func<WebView, bool>? OnShouldClose { get; set; }

    public Func<WebViewInsets>? InsetsForScreen { get; set; }

    /// <summary>The page stays over this widget, wherever a new size of the window or its panel's motion takes it.</summary>
    public Widget? Over { get; set; }

    public bool IsShown => page.IsAlive();

    /// <summary>A bar with the page's title and a button that closes it.</summary>
    public bool HasToolBar
    {
        get => hasToolBar;
        set
        {
            hasToolBar = value;
            page.OrNull()?.HasToolBar = value;
        }
    }

    /// <summary>Only addresses of the web: the system would open any program for the others.</summary>
    public static void OpenOutside(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https")
            Host.Current.Device.OpenBrowser(uri.AbsoluteUri);
        else
            Log.Warn("Not an address that a browser opens: {0}", address);
    }

    public void AddUrlScheme(string scheme) => schemes.Add(scheme);

    public void Show(float seconds)
    {
        Over = null;
        if (!IsShown)
        {
            var template = PyxAssetManager.Instance.LoadObject<SceneObject>(Template);
            if (template is null || SceneGlobal.Instance.UICamera is not { } camera)
                throw new InvalidOperationException("There is nothing to show a page on.");
            var copy = template.Copy();
            camera.Object.AddChild(copy);
            page = copy.Get<PageView>()!;
            page.Followed = Follow;
            page.Closed = Done;
            page.HasToolBar = hasToolBar;
            page.Appear(seconds);
        }
        Place(InsetsForScreen?.Invoke() ?? default);
    }

    public void Place(WebViewInsets insets)
    {
        var screen = Object.Host!.Screen;
        placedFor = (screen.Width, screen.Height);
        page.OrNull()?.Place(insets);
    }

    public void Load()
    {
        StopAllRoutines();
        if (url.StartsWith('/'))
            url = ServiceDoor.Current.Address + url;
        OnLoadBegin?.Invoke(this);
        StartRoutine(coLoad(url));
    }

    public void EvaluateScript(string script) => Log.Warn("The pages that are shown here run no scripts.");

    /// <summary>Closes, unless that is refused.</summary>
    public void Done()
    {
        // Whoever hears of it may open the next page at once.
        (var shown, page) = (page, null);
        StopAllRoutines();
        if (OnShouldClose?.Invoke(this) == false)
            page = shown;
        else
            shown.OrNull()?.Object.Destroy();
    }

    protected override void OnLateFrame()
    {
        if (!IsShown)
            return;
        var screen = Object.Host!.Screen;
        if (Over.IsAlive())
            Place(PYXPlugin.GetInsetViewSize(Over));
        else if (placedFor != (screen.Width, screen.Height))
            Place(InsetsForScreen?.Invoke() ?? default);
    }

    private IEnumerator coLoad(string address)
    {
        var door = ServiceDoor.Current;
        if (!door.Owns(address))
        {
            page.OrNull()?.Show(WebPage.Elsewhere(address));
            OnLoadComplete?.Invoke(this, true, "");
            yield break;
        }
        var exchange = door.Ask($"{address.Split('#')[0]}{(address.Contains('?') ? '&' : '?')}lang={ClientPrefs.GameLanguage}");
        yield return exchange;
        var read = exchange.Error.Length == 0 ? WebPage.Read(exchange.Text) : null;
        page.OrNull()?.Show(read ?? WebPage.Missing());
        OnLoadComplete?.Invoke(this, read is not null, read is not null ? "" : exchange.Error.Length > 0 ? exchange.Error : "not a page");
    }

    private void Follow(string link)
    {
        var scheme = link.Split(':')[0];
        if (schemes.Contains(scheme))
        {
            OnReceivedMessage?.Invoke(this, scheme, link);
        }
        else if (link.StartsWith(WebPage.OutsideLink, StringComparison.Ordinal))
        {
            OpenOutside(link[WebPage.OutsideLink.Length..]);
        }
        else if (Uri.TryCreate(url, UriKind.Absolute, out var here) && Uri.TryCreate(here, link, out var target))
        {
            url = target.AbsoluteUri;
            Load();
        }
    }
}
