using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// Makes panels from their templates, keeps them by name, and remembers for each name whether it is wanted: the last
/// word counts, also when it comes while the panel still loads.
/// </summary>
public sealed partial class PanelManager : SingletonBase<PanelManager>
{
    public const string PANELROOT = "gui/panels";

    private const int TemplateTimeToLive = 86400;

    private readonly PyxCoroutineExecuter worker = new();
    private readonly Dictionary<string, PanelBase> _panels = [];
    private readonly Dictionary<string, bool> _panelState = [];
    private int _lastLoadFrame;

    /// <summary>The panel that <see cref="SwitchPanel"/> has shown.</summary>
    public PanelBase? TopPanel { get; private set; }

    /// <summary>Shows a panel, which is created under the parent when there is none yet. Yield the result to wait for it.</summary>
    public PyxWaitForCoroutine LoadPanelAndActive(string panelName, SceneObject? parent, object? value = null)
    {
        SetPanelState(panelName, true);
        return new PyxWaitForCoroutine(worker.AddParalleledTask(coLoadAndShow(panelName, parent, value)));
    }

    /// <summary>Shows or hides a panel that was created before.</summary>
    public void SetPanelActive(string panelName, bool active, object? value = null)
    {
        SetPanelState(panelName, active);
        if (active)
            LoadPanelAndActive(panelName, null, value);
        else
            DoPanelInactive(panelName);
    }

    /// <summary>Notes whether the panel is wanted, and does nothing yet.</summary>
    public void SetPanelState(string panelName, bool active) => _panelState[panelName] = active;

    public void DoPanelInactive(string panelName)
    {
        if (GetPanel(panelName) is not { } panel)
            return;
        if (_panelState.GetValueOrDefault(panelName))
            Log.Warn("panelState!");
        else
            panel.SetActive(false);
    }

    /// <summary>Shows a panel in the place of the one that was shown this way before.</summary>
    public void SwitchPanel(string panelName)
    {
        if (GetPanel(panelName) is not { } panel)
        {
            Log.Warn("The panel({0}) was not loaded.", panelName);
            return;
        }
        TopPanel?.SetActive(false);
        SetPanelActive(panelName, true);
        TopPanel = panel;
    }

    /// <summary>Fetches a template without making the panel.</summary>
    public IEnumerator PreloadPanel(string panelName)
    {
        yield return new PyxWaitForCoroutine(worker.AddParalleledTask(coPreload(panelName)));
    }

    /// <summary>Makes a panel without showing it.</summary>
    public IEnumerator LoadPanel(string panelName, SceneObject? parent)
    {
        yield return new PyxWaitForCoroutine(worker.AddParalleledTask(coLoad(panelName, parent)));
    }

    public bool PanelIsExist(string panelName) => _panels.ContainsKey(panelName);

    public bool PanelIsActive(string panelName) => GetPanel(panelName) is { IsActive: true };

    /// <summary>The panel, shown or hidden, or null when it was never created.</summary>
    public PanelBase? GetPanel(string panelName) => _panels.GetValueOrDefault(panelName).OrNull();

    public PanelBase? GetPanelByPC(string panelName) => GetPanel(panelName);

    public T? GetPanel<T>(string panelName) where T : class => GetPanel(panelName) as T;

    /// <summary>The panel redraws: now, or in its next frame. An unknown name does nothing.</summary>
    public void MarkPanelDirty(string panelName, bool rightNow = false)
    {
        if (GetPanel(panelName) is not { } panel)
            return;
        if (rightNow)
            panel.Redraw();
        else
            panel.MarkUIDirty();
    }

    public void MarkActivePanelDirty()
    {
        foreach (var panel in _panels.Values)
        {
            if (panel.IsAlive() && panel.IsActive)
                panel.MarkUIDirty();
        }
    }

    public void AddPanel(string panelName, PanelBase panel) => _panels.TryAdd(panelName, panel);

    public void RemovePanel(PanelBase panel)
    {
        if (_panels.GetValueOrDefault(panel.Name) == panel)
            _panels.Remove(panel.Name);
    }

    public void RemovePanel(string panelName) => _panels.Remove(panelName);

    public void RemoveAndDestroyPanel(string panelName)
    {
        if (_panels.Remove(panelName, out var panel))
            panel.OrNull()?.Object.Destroy();
    }

    public void ClearAndDestroyAllPanel()
    {
        TopPanel = null;
        _layerActivePanels.Clear();
        foreach (var panel in _panels.Values)
            panel.OrNull()?.Object.Destroy();
        _panels.Clear();
    }

    protected override void OnCreated() => Object.Host!.Quitting += SayFarewell;

    protected override void OnStart() => _started = true;

    protected override void OnFrame() => worker.Update();

    protected override void OnDestroyed() => ClearAndDestroyAllPanel();

    private void SayFarewell()
    {
        foreach (var panel in _panels.Values)
        {
            if (panel.IsAlive() && panel.IsActive)
                panel.OnFarewell();
        }
    }

    private static PyxAssetRequest? RequestTemplate(string panelName) =>
        PyxAssetManager.Instance.PreloadObject<SceneObject>($"{PANELROOT}/{panelName}", TemplateTimeToLive);

    private IEnumerator coPreload(string panelName)
    {
        if (!PanelIsExist(panelName) && RequestTemplate(panelName) is { } request)
            yield return request;
    }

    private IEnumerator coLoadAndShow(string panelName, SceneObject? parent, object? value)
    {
        if (!PanelIsExist(panelName))
        {
            SceneController.Instance.CurScene?.LockPanelEvent(panelName, true);
            yield return coLoad(panelName, parent);
            SceneController.Instance.CurScene?.LockPanelEvent(panelName, false);
        }
        if (GetPanel(panelName) is not { } panel)
            yield break;
        if (_panelState.GetValueOrDefault(panelName))
            panel.SetActive(true, value);
        else
            Log.Warn("panelState!");
    }

    private IEnumerator coLoad(string panelName, SceneObject? parent)
    {
        if (PanelIsExist(panelName) || RequestTemplate(panelName) is not { } request)
            yield break;
        yield return request;
        if (request.GetAsset<SceneObject>() is not { } template)
            yield break;

        // Copying a template is dear: one a frame.
        while (Time.Frame < _lastLoadFrame)
            yield return null;
        _lastLoadFrame = Time.Frame + 1;
        if (!PanelIsExist(panelName) && parent.IsAlive())
            Create(panelName, template, parent);
    }

    private void Create(string panelName, SceneObject template, SceneObject parent)
    {
        var copy = template.Copy();
        if (copy.Get<PanelBase>() is not { } panel)
        {
            copy.Destroy();
            return;
        }
        copy.Active = false;
        copy.Name = panelName;
        parent.AddChild(copy);
        AddPanel(panelName, panel);
    }
}
