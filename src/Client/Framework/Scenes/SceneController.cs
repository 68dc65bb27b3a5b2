using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Leads from one engine scene to the next, behind a loading panel, and knows the main scene that is there now.</summary>
public sealed class SceneController : SingletonBase<SceneController>
{
    private const string SwitchLock = "SceneManager.SwitchScene";

    /// <summary>The part of the bar that belongs to the engine's loading; the rest is the new scene getting ready.</summary>
    private const float LoadShare = 0.1f;

    private readonly PyxCoroutineExecuter worker = new();
    private SceneBase? _curScene;
    private bool _isSceneChanged;
    private int _waitingSwitches;

    /// <summary>The current main scene.</summary>
    public SceneBase? CurScene => _curScene.OrNull();

    /// <summary>A switch runs or waits.</summary>
    public bool isLoading => !worker.isDone;

    /// <summary>Another switch waits behind the running one, whose scene nobody wants any more.</summary>
    public bool IsOvertaken => _waitingSwitches > 0;

    /// <summary>Where the last switch leads, or has led.</summary>
    public string Destination { get; private set; } = "";

    /// <summary>The panel of the running switch.</summary>
    public ILoadingBehavior? CurLoadingPanel { get; private set; }

    public void RegisterCurScene(SceneBase sceneScript)
    {
        _isSceneChanged = true;
        _curScene = sceneScript;
    }

    /// <summary>Queues a switch. Yield the result to wait for its end.</summary>
    /// <param name="value">Reaches the new scene when the player sees it.</param>
    public PyxWaitForResult SwitchScene(string sceneName, object? value, bool showLoading)
    {
        var task = DoSwitchScene(sceneName, value, showLoading);
        _waitingSwitches++;
        Destination = sceneName;
        worker.AddOrderedTask(task);
        return new PyxWaitForResult(worker, task);
    }

    protected override void OnFrame() => worker.Update();

    private IEnumerator DoSwitchScene(string sceneName, object? value, bool showLoading)
    {
        _waitingSwitches--;
        var before = CurScene;
        before?.LockPanelEvent(SwitchLock, true);
        if (showLoading && GameServices.Current.GetLoadingPanel(sceneName) is { } panel)
        {
            CurLoadingPanel = panel;
            panel.DoFlyIn();
        }

        _isSceneChanged = false;
        if (Object.Host!.Scenes.Load(sceneName) is not { } load)
        {
            Log.Error("Load scene ({0}) error.", sceneName);
            yield return GiveUp(before);
            yield break;
        }

        while (!load.IsDone)
        {
            CurLoadingPanel?.UpdateProgressBar(LoadShare * load.Progress);
            yield return null;
        }
        CurLoadingPanel?.UpdateProgressBar(LoadShare);
        while (!_isSceneChanged)
            yield return null;

        var scene = _curScene!;
        if (scene.SceneName != sceneName)
        {
            Log.Error("Load wrong scene ({0} => {1}).", sceneName, scene.SceneName);
            yield return GiveUp(scene);
            yield break;
        }

        while (scene.IsAlive() && scene.Progress is var progress and not 1)
        {
            CurLoadingPanel?.UpdateProgressBar(LoadShare + (1 - LoadShare) * progress);
            yield return null;
        }
        yield return FlyOut();

        if (!scene.IsAlive())
            yield break;
        scene.paramValue = value;
        scene.SceneSwitched();
        scene.UnlockPanelEvent(SwitchLock);
    }

    /// <summary>A failed switch leaves the player with a scene that can be used.</summary>
    private IEnumerator GiveUp(SceneBase? scene)
    {
        yield return FlyOut();
        scene.OrNull()?.UnlockPanelEvent(SwitchLock);
    }

    private IEnumerator FlyOut()
    {
        if (CurLoadingPanel is not { } panel)
            yield break;
        panel.DoFlyOut();
        while (panel.WaitFlyedOut())
            yield return null;
        CurLoadingPanel = null;
    }
}
