using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// A screen or dialog, known by the name of its object. It is shown and hidden with a value, redraws at most once a
/// frame, and runs tasks that stand still while it is hidden.
/// </summary>
public abstract partial class PanelBase : Component
{
    private const string TutorialPanel = "Panel_tutorial";

    /// <summary>The tasks of this panel. Its widgets are deaf while the own chain is busy.</summary>
    public readonly PyxCoroutineExecuter CoroutineWorker = new();

    [Saved] protected SoundClip? _enableAudioClip;
    [Saved] protected SoundClip? _disableAudioClip;
    [Saved] protected bool _isTopPanel;

    private string?[]? _cachedUiString;
    private bool _markDirty;

    public bool IsActive => Object.ActiveInHierarchy;

    private bool IsKnown => PanelManager.IsTouched() && PanelManager.Instance.PanelIsExist(Name);

    /// <summary>Shows or hides the panel. A panel that is shown already receives the new value.</summary>
    public void SetActive(bool active, object? value = null)
    {
        OnSetActive(active, value);
        if (active == IsActive)
            return;
        if (active)
        {
            PanelManager.Instance.AddTopPanelWhenActive(this, _isTopPanel);
        }
        else
        {
            PanelManager.Instance.RemoveTopPanelWhenInactive(this);
            SetColliderEnable(true);
        }
        Object.Active = active;
    }

    /// <summary>Redraws now.</summary>
    public void Redraw() => OnPanelDirty();

    /// <summary>Asks for a redraw in the panel's next frame.</summary>
    public void MarkUIDirty() => _markDirty = true;

    public void HideUI()
    {
        PanelManager.Instance.SetPanelState(Name, false);
        PanelManager.Instance.DoPanelInactive(Name);
    }

    /// <summary>Lifts the panel above the others of its layer whenever it is shown.</summary>
    public void SetTopPanel(bool vaule) => _isTopPanel = vaule;

    /// <summary>A lane for work that doesn't silence the panel's widgets.</summary>
    public PyxCoroutine CreateWorker() => CoroutineWorker.NewParalleledTask();

    public PyxCoroutineExecuter GetWorker() => CoroutineWorker;

    /// <summary>The widget's listener, bound to this panel unless it was bound before.</summary>
    public PyxEventListener UIEvent(SceneObject go)
    {
        if (go.Get<PyxEventListener>() is { } known)
            return known;
        var listener = go.Add<PyxEventListener>();
        listener.SetWorker(CoroutineWorker);
        return listener;
    }

    public PyxEventListener UIEvent(Component comp) => UIEvent(comp.Object);

    /// <summary>Silences the whole scene in this panel's name, or gives it back.</summary>
    public void SetColliderEnable(bool enable)
    {
        if (!SceneController.IsTouched() || SceneController.Instance.CurScene is not { } scene)
            return;
        if (enable)
            scene.UnlockPanelEvent(Name);
        else
            scene.LockPanelEvent(Name, true);
    }

    /// <summary>Chooses the group of texts that <see cref="GetUIString"/> reads.</summary>
    public void SetUIStringType<TGroup>(TGroup uiType) where TGroup : struct, Enum =>
        _cachedUiString = UiStringSource.GetStrings?.Invoke(Convert.ToInt32(uiType)) ?? _cachedUiString;

    /// <summary>A text of the panel's group, counted from 1, with up to three values; empty when it is missing.</summary>
    public string GetUIString(int strID, string str1 = "", string str2 = "", string str3 = "") =>
        Log.Format(UiStringSource.At(_cachedUiString, strID), str1, str2, str3);

    /// <summary>Leads the player through a tutorial of the tables.</summary>
    public void PlayTutorial(int TutID)
    {
        PanelManager.Instance.SetPanelActive(TutorialPanel, true);
        if (PanelManager.Instance.GetPanel(TutorialPanel) is ITutorialPlayer player)
            CoroutineWorker.AddParalleledTask(player.coPlayTutorial(TutID));
    }

    public virtual void onPanelRecvKeyCode(Key key)
    {
    }

    /// <summary>
    /// The game ends while the panel is shown, and nothing on it will be disabled in good order: what the player has seen done is sent
    /// here, or never.
    /// </summary>
    public virtual void OnFarewell()
    {
    }

    /// <summary>The player has done what a tutorial asked on this panel.</summary>
    public virtual void onPanelTutorial(int[] parm)
    {
    }

    /// <summary>Every frame while a tutorial waits for something on this panel.</summary>
    public virtual void onPanelWaitTutorial(int[] parm)
    {
    }

    /// <summary>Tells the tutorial that what it waits for on this panel has happened.</summary>
    protected static void CompleteTutorialStep() => PanelManager.Instance.GetPanel<ITutorialPlayer>(TutorialPanel)?.OnSetComplete();

    protected abstract void OnPanelAwake();

    protected abstract void OnPanelStart();

    protected abstract void OnPanelEnable();

    protected abstract void OnPanelDisable();

    /// <summary>The redraw.</summary>
    protected virtual void OnPanelDirty()
    {
    }

    protected abstract void OnPanelDestroy();

    /// <summary>Every call that shows or hides, before anything happens.</summary>
    protected virtual void OnSetActive(bool active, object? value)
    {
    }

    protected override void OnCreated() => OnPanelAwake();

    protected override void OnStart() => OnPanelStart();

    protected override void OnFrame()
    {
        CoroutineWorker.Update();
        if (!_markDirty)
            return;
        _markDirty = false;
        OnPanelDirty();
    }

    // While a template is being copied the panel has no name yet, and these two don't count.
    protected override void OnEnabled()
    {
        if (!IsKnown)
            return;
        InterfaceSound.Play(_enableAudioClip);
        OnPanelEnable();
        _markDirty = true;
    }

    protected override void OnDisabled()
    {
        if (World.Current.IsShuttingDown || !IsKnown)
            return;
        PanelManager.Instance.SetPanelState(Name, false);
        SetColliderEnable(true);
        InterfaceSound.Play(_disableAudioClip);
        OnPanelDisable();
    }

    protected override void OnDestroyed()
    {
        CoroutineWorker.Clear();
        if (World.Current.IsShuttingDown)
            return;
        SetColliderEnable(true);
        if (PanelManager.IsTouched())
        {
            PanelManager.Instance.RemoveTopPanelWhenInactive(this);
            PanelManager.Instance.RemovePanel(this);
        }
        OnPanelDestroy();
    }
}
