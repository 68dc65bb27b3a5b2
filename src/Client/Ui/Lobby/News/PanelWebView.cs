using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>One page of the web: the one that it is opened with, or else the last one.</summary>
public sealed class PanelWebView : PanelBase
{
    public const string PanelName = "Panel_webview";

    public SceneObject btnBack = null!;
    public Widget wgWebView = null!;
    public string _url = "/pages/news";

    protected override void OnPanelAwake() => UIEvent(btnBack).onClick = static _ => SceneGlobal.Close_Webview();

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        _url = value as string ?? _url;
        PYXPlugin.Instance.RunWebViewWithInsets(_url, wgWebView, null, null);
    }

    protected override void OnPanelEnable() => PanelFrame.bannerTopActive = true;

    protected override void OnPanelDisable() => PYXPlugin.Instance.DestroyWebView();

    protected override void OnPanelDestroy()
    {
    }
}
