using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public abstract partial class SceneBase
{
    private const string SwitchLock = "SceneManager.SwitchSubScene";

    private readonly List<SceneBase> _subScenes = [];
    private readonly Dictionary<string, int> _name2SubSceneIdx = [];
    private readonly Dictionary<Type, int> _type2SubSceneIdx = [];
    private SceneBase? _sceneParent;
    private SceneBase? _curSubScene;
    private string _lastSubSceneName = "";

    public SceneBase? Parent => _sceneParent;

    /// <summary>Name of the sub-scene that is shown, or the empty text.</summary>
    public string SubSceneName => _curSubScene?.SceneName ?? "";

    /// <summary>On a sub-scene: the one to go back to, or the empty text.</summary>
    public string LastSubSceneName => _lastSubSceneName;

    /// <summary>On a sub-scene: it is shown again because a later one was left.</summary>
    protected bool IsWayBack { get; private set; }

    public bool isLastSceneName() => _curSubScene is { _lastSubSceneName.Length: > 0 };

    public void AddSubScene(SceneBase scene)
    {
        if (scene.SceneType != SceneType.Sub || scene.SceneName.Length == 0 ||
            _subScenes.Contains(scene) || _name2SubSceneIdx.ContainsKey(scene.SceneName))
            return;
        _name2SubSceneIdx[scene.SceneName] = _subScenes.Count;
        _type2SubSceneIdx[scene.GetType()] = _subScenes.Count;
        _subScenes.Add(scene);
    }

    public SceneBase? GetSubScene(string sceneName) =>
        _type == SceneType.Main && _name2SubSceneIdx.TryGetValue(sceneName, out var index) ? _subScenes[index] : null;

    /// <summary>The sub-scene of exactly this class.</summary>
    public T? GetSubScene<T>() where T : SceneBase =>
        _type == SceneType.Main && _type2SubSceneIdx.TryGetValue(typeof(T), out var index) ? (T)_subScenes[index] : null;

    /// <summary>The sub-scene of this class; it is made when there is none.</summary>
    public T AddNewSubScene<T>() where T : SceneBase, new()
    {
        if (GetSubScene<T>() is { } known)
            return known;
        var child = new SceneObject("new scene", Object);
        var scene = child.Add<T>();
        child.Name = $"SubScene{scene.SceneName}";
        child.Layer = Object.Layer;
        return scene;
    }

    /// <summary>Starts the switch to a sub-scene and returns at once. An unknown name is only logged.</summary>
    /// <param name="setLast">The new sub-scene remembers the present one as the way back.</param>
    public void SwitchSubScene(string sceneName, object? value, bool showLoading, bool setLast) =>
        CoroutineWorker.AddParalleledTask(coSwitchSubScene(sceneName, value, showLoading, setLast, isWayBack: false));

    /// <summary>Shows a sub-scene again that had led away by itself. From there "back" leads home.</summary>
    public void ReturnToSubScene(string sceneName, object? value)
    {
        if (GetSubScene(sceneName) is { } target)
            target._lastSubSceneName = "";
        SwitchSubScene(sceneName, value, showLoading: false, setLast: false);
    }

    public void SwitchSubSceneAndShowLoading(string subSceneName, ILoadingBehavior? loadingBehavior, bool gloablEffect)
    {
        if (loadingBehavior is null)
        {
            SwitchSubScene(subSceneName, null, showLoading: false, setLast: true);
            return;
        }
        var controller = SceneController.Instance;
        if (gloablEffect && controller.isLoading && controller.CurLoadingPanel is { } running)
            loadingBehavior = running;
        CoroutineWorker.AddParalleledTask(DoSwitchSubScene(subSceneName, loadingBehavior));
    }

    public void CloseSubScene(SceneBase? subScene)
    {
        if (subScene is null)
            return;
        if (subScene == _curSubScene)
            _curSubScene = null;
        if (subScene.IsActive)
            subScene.SetActive(false);
    }

    /// <summary>Goes back one step, never behind a loading panel. False when there is no way back.</summary>
    public bool BackLastSubScene(bool showLoading)
    {
        if (_type != SceneType.Main || !isLastSceneName())
            return false;
        var last = _curSubScene!._lastSubSceneName;
        _curSubScene._lastSubSceneName = "";
        CoroutineWorker.AddParalleledTask(coSwitchSubScene(last, null, showLoading: false, setLast: false, isWayBack: true));
        return true;
    }

    /// <summary>Switches behind a panel, whose own run decides when it is over.</summary>
    protected virtual IEnumerator DoSwitchSubScene(string subSceneName, ILoadingBehavior loadingBehavior)
    {
        LockPanelEvent(SwitchLock, true);
        loadingBehavior.DoFlyIn();
        while (loadingBehavior.WaitFlyedIn())
            yield return null;

        var target = GetSubScene(subSceneName)!;
        Show(target);
        while (!loadingBehavior.RunDone())
        {
            if (!SceneController.Instance.isLoading)
                loadingBehavior.UpdateProgressBar(target.Progress);
            yield return null;
        }

        loadingBehavior.DoFlyOut();
        while (loadingBehavior.WaitFlyedOut())
            yield return null;
        target.SceneSwitched();
        LockPanelEvent(SwitchLock, false);
    }

    private IEnumerator coSwitchSubScene(string sceneName, object? value, bool showLoading, bool setLast, bool isWayBack)
    {
        if (GetSubScene(sceneName) is not { } target)
        {
            Log.Error("There is no sub-scene {0}.", sceneName);
            yield break;
        }

        if (_curSubScene is { } present && present.SceneName != sceneName)
        {
            if (setLast)
                target._lastSubSceneName = present.SceneName;
            present.SetActive(false);
        }
        _curSubScene = null;
        (target.paramValue, target.IsWayBack) = (value, isWayBack);
        if (showLoading)
        {
            SwitchSubSceneAndShowLoading(sceneName, GameServices.Current.GetLoadingPanel(sceneName), gloablEffect: true);
            yield break;
        }

        Show(target);
        while (target.Progress < 1)
            yield return null;
        target.SceneSwitched();
    }

    private void Show(SceneBase target)
    {
        if (_curSubScene is { } present && present != target)
            present.SetActive(false);
        _curSubScene = target;
        target.SetActive(true);
    }
}
