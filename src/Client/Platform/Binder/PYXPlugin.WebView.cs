using Runemarch.Engine;

namespace Runemarch.Client.Platform;

public enum eWebViewType
{
    Inset = 0,
    FullScreen = 1,
}

// One web page at a time, over a part of the screen.
public sealed partial class PYXPlugin
{
    public delegate void cbWebViewClose();

    private const string CloseScheme = "close";
    private const string BrowserScheme = "browser";
    private const float ShowSeconds = 0.4f;

    private WebView? webViewInstance;
    private WebViewInsets webViewInsets;
    private cbWebViewClose? cbClose;

    public static bool IsSupportWebView() => true;

    /// <summary>The margins that put a page exactly over a widget.</summary>
    public static WebViewInsets GetInsetViewSize(Widget widget)
    {
        var host = Host.Current;
        if (host.Drawing.CameraOf(widget.Object.Layer) is not { } camera)
            return default;
        var corners = Array.ConvertAll(widget.WorldCorners, camera.WorldToScreen);
        var (bottomLeft, topRight) = (corners.Aggregate(System.Numerics.Vector3.Min), corners.Aggregate(System.Numerics.Vector3.Max));
        return new WebViewInsets(Round(host.Screen.Height - topRight.Y), Round(bottomLeft.X), Round(bottomLeft.Y), Round(host.Screen.Width - topRight.X));

        static int Round(float pixels) => (int)MathF.Round(pixels);
    }

    public void InitWebView() => webViewInsets = default;

    /// <summary>A view that is open only loads the new address: it keeps the callbacks of the call that opened it.</summary>
    public void RunWebView(string url, WebView.LoadCompleteDelegate? onLoadComplete, cbWebViewClose? onClosed, bool showToolBar)
    {
        if (webViewInstance is null)
        {
            webViewInstance = Object.GetOrAdd<WebView>();
            webViewInstance.OnLoadComplete = onLoadComplete;
            webViewInstance.OnLoadBegin = OnLoadBegin;
            webViewInstance.OnReceivedMessage = OnReceivedMessage;
            webViewInstance.OnShouldClose = OnWebViewShouldClose;
            webViewInstance.InsetsForScreen = () => webViewInsets;
            cbClose += onClosed;
        }
        var view = webViewInstance;
        try
        {
            view.HasToolBar = showToolBar;
            view.url = url;
            view.AddUrlScheme(CloseScheme);
            view.AddUrlScheme(BrowserScheme);
            view.Show(ShowSeconds);
            view.Load();
        }
        catch (InvalidOperationException exception)
        {
            Log.Warn("{0}", exception.Message);
        }
    }

    public void RunWebViewWithInsets(string url, WebViewInsets? insets, WebView.LoadCompleteDelegate? onLoadComplete, cbWebViewClose? onClosed, bool showToolBar)
    {
        if (insets is not { } margins)
        {
            Log.Warn("Insets is NULL");
            return;
        }
        webViewInsets = margins;
        RunWebView(url, onLoadComplete, onClosed, showToolBar);
    }

    /// <param name="url">A whole address, or "/pages/NAME" for a page of the game's own server.</param>
    public void RunWebViewWithInsets(string url, Widget? widget, WebView.LoadCompleteDelegate? onLoadComplete, cbWebViewClose? onClosed)
    {
        if (widget is null)
        {
            Log.Warn("UIWidget is NULL");
            return;
        }
        RunWebViewWithInsets(url, GetInsetViewSize(widget), onLoadComplete, onClosed, showToolBar: false);
        webViewInstance?.Over = widget;
    }

    public void RunWebViewWithJS(string script, Action<string>? onFinished) => webViewInstance?.EvaluateScript(script);

    public void DestroyWebView() => webViewInstance?.Done();

    public void SetShowToolBar(bool animate) => webViewInstance?.HasToolBar = true;

    public void ForceSetWebViewInset(int orientation, WebViewInsets insets) => webViewInstance?.Place(insets);

    /// <summary>The insets are the same however the device is held.</summary>
    public void SetWebViewInset(int orientation, WebViewInsets insets)
    {
    }

    private void OnLoadBegin(WebView view)
    {
        if (debugMsg)
            Log.Info("{0}", view.url);
    }

    private void OnReceivedMessage(WebView view, string scheme, string rawMessage)
    {
        const string key = "url=";
        if (debugMsg)
            Log.Info("======== {0}", rawMessage);
        if (scheme == CloseScheme)
            DestroyWebView();
        else if (scheme == BrowserScheme && rawMessage.LastIndexOf(key, StringComparison.Ordinal) is >= 0 and var at)
            WebView.OpenOutside(rawMessage[(at + key.Length)..]);
    }

    private bool OnWebViewShouldClose(WebView view)
    {
        if (view != webViewInstance)
            return false;
        webViewInstance = null;
        if (debugMsg)
            Log.Info("web view closed");
        RaiseError("on WebView Close", null);
        (var closed, cbClose) = (cbClose, null);
        closed?.Invoke();
        return true;
    }
}
