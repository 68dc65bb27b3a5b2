using System.Collections;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Framework;

/// <summary>
/// A state of the screen. A main scene belongs to an engine scene and shows one of its sub-scenes at a time. Each has
/// tasks of its own, says how ready it is, and opens panels.
/// </summary>
public abstract partial class SceneBase : Component
{
    /// <summary>The tasks of this scene, stepped every frame before <see cref="OnSceneUpdate"/>.</summary>
    public readonly PyxCoroutineExecuter CoroutineWorker = new();

    [Saved] private SceneType _type = SceneType.Sub;
    [Saved] protected Camera? _uiCamera;

    private float _progress;
    private string _sceneName = "";

    public SceneType SceneType
    {
        get => _type;
        set => _type = value;
    }

    /// <summary>The engine scene of a main scene; the name under which a sub-scene is found.</summary>
    public string SceneName
    {
        get => _sceneName;
        set => _sceneName = value;
    }

    /// <summary>What the last switch to this scene handed over.</summary>
    public object? paramValue { get; set; }

    /// <summary>Panels open under it, and locks silence it.</summary>
    public Camera? UICamera => _uiCamera.OrNull();

    public bool IsActive => Object.ActiveInHierarchy;

    /// <summary>How ready the scene is, 0 to 1. A main scene counts its shown sub-scenes in.</summary>
    public float Progress
    {
        get => _type == SceneType.Main ? MeanProgress() : _progress;
        set => _progress = Math.Clamp(value, 0, 1);
    }

    /// <summary>A scene that lives beside the main scenes is neither hidden nor the current one.</summary>
    protected virtual bool IsGlobal => false;

    /// <summary>Plays a sound of the tables as music.</summary>
    public static void PlayBgm(int audioID)
    {
        if (GameServices.Current.GetAudio(audioID) is { } audio)
            AudioManager.Instance.PlayBgm(audio.Name);
    }

    /// <summary>Shows or hides the scene. Showing it again makes it get ready again.</summary>
    public void SetActive(bool active)
    {
        if (active != IsActive)
            Object.Active = active;
        else if (active)
            OnEnabled();
    }

    public void SceneSwitched() => OnSceneSwitched();

    /// <summary>A task that reports the scene as ready.</summary>
    public IEnumerator SceneReady()
    {
        Progress = 1;
        yield break;
    }

    /// <summary>Fetches a panel's template, so that it can be created at once later.</summary>
    public IEnumerator PreloadPanel(string panelName) => PanelManager.Instance.PreloadPanel(panelName);

    /// <summary>Creates a panel without showing it.</summary>
    public IEnumerator LoadPanel(string panelName, SceneObject? parent = null) =>
        PanelManager.Instance.LoadPanel(panelName, parent ?? UICamera?.Object);

    /// <summary>Shows a panel, which is created when there is none yet. Yield the result to wait for it.</summary>
    public PyxWaitForCoroutine ShowPanel(string panelName, object? value = null) =>
        PanelManager.Instance.LoadPanelAndActive(panelName, UICamera?.Object, value);

    public virtual void RecvKeyCode(Key key)
    {
    }

    /// <summary>Shakes what this scene's interface shows.</summary>
    public virtual void Shake(float time, float strenght)
    {
        if (UICamera?.Object is not { } camera || camera.Host!.Tweens.IsRunning(camera))
            return;
        const float shortest = 0.1f;
        camera.ShakePosition(time <= 0 ? shortest : time, new System.Numerics.Vector3(strenght))
            .OnComplete(() => camera.LocalPosition = default);
    }

    protected abstract void OnSceneAwake();

    protected abstract void OnSceneStart();

    protected abstract void OnSceneUpdate();

    protected abstract void OnSceneEnabled();

    protected abstract void OnSceneDisabled();

    protected abstract void OnSceneDestroy();

    /// <summary>The switch to this scene is complete: the player sees it.</summary>
    protected virtual void OnSceneSwitched()
    {
    }

    protected override void OnCreated()
    {
        _progress = 0;
        _sceneName = "";
        if (IsGlobal)
            OnSceneAwake();
        else if (_type == SceneType.Sub)
            CreateSubScene();
        else
            CreateMainScene();
    }

    protected override void OnStart() => OnSceneStart();

    protected override void OnFrame()
    {
        CoroutineWorker.Update();
        OnSceneUpdate();
    }

    protected override void OnEnabled()
    {
        Progress = 0;
        OnSceneEnabled();
    }

    protected override void OnDisabled()
    {
        if (!World.Current.IsShuttingDown)
            OnSceneDisabled();
    }

    protected override void OnDestroyed()
    {
        CoroutineWorker.Clear();
        if (World.Current.IsShuttingDown)
            return;
        _name2SubSceneIdx.Clear();
        _type2SubSceneIdx.Clear();
        OnSceneDestroy();
    }

    private void CreateMainScene()
    {
        _sceneName = Object.Host!.Scenes.ActiveName;
        SceneController.Instance.RegisterCurScene(this);
        _sceneParent = null;
        OnSceneAwake();
    }

    // A sub-scene names itself when it wakes up, and sleeps until it is shown.
    private void CreateSubScene()
    {
        _sceneParent ??= FindMainScene();
        OnSceneAwake();
        if (_sceneName.Length == 0)
            Log.Error("This sub scene need name.");
        _sceneParent?.AddSubScene(this);
        Object.Active = false;
    }

    private SceneBase? FindMainScene()
    {
        for (var at = Object; at is not null; at = at.Parent)
        {
            foreach (var component in at.Components)
            {
                if (component is SceneBase { SceneType: SceneType.Main } main)
                    return main;
            }
        }
        return null;
    }

    private float MeanProgress()
    {
        var (sum, count) = (_progress, 1);
        foreach (var scene in _subScenes)
        {
            if (scene.SceneType != SceneType.Sub || !scene.IsActive)
                continue;
            sum += scene.Progress;
            count++;
        }
        return sum / count;
    }
}
