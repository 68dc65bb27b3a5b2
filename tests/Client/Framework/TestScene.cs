using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Tests.Client.Framework;

/// <summary>A scene that gets ready at once, and has a camera for its panels.</summary>
internal class TestScene : SceneBase
{
    /// <summary>What the lock was set to, in turn.</summary>
    public List<bool> Locks { get; } = [];

    public List<string> Calls { get; } = [];

    public bool TakesInput => _uiCamera!.InputMask == Layers.Mask(Layers.UI);

    public override void SetPanelEventLock(bool Lock)
    {
        Locks.Add(Lock);
        base.SetPanelEventLock(Lock);
    }

    protected override void OnSceneAwake()
    {
        if (SceneType == SceneType.Main)
        {
            var camera = new SceneObject("camera", Object) { Layer = Layers.UI };
            _uiCamera = camera.Add<Camera>();
            _uiCamera.InputMask = Layers.Mask(Layers.UI);
        }
    }

    protected override void OnSceneStart()
    {
    }

    protected override void OnSceneUpdate()
    {
    }

    protected override void OnSceneEnabled()
    {
        Calls.Add("enabled");
        Progress = ReadyAtOnce ? 1 : 0;
    }

    protected override void OnSceneDisabled() => Calls.Add("disabled");

    protected override void OnSceneDestroy()
    {
    }

    protected override void OnSceneSwitched() => Calls.Add($"switched {paramValue}");

    protected virtual bool ReadyAtOnce => true;
}

internal sealed class SlowScene : TestScene
{
    protected override bool ReadyAtOnce => false;
}

internal sealed class MaskedScene : TestScene
{
    protected override void OnSceneAwake()
    {
        base.OnSceneAwake();
        SceneName = "somebody else";
    }
}

internal sealed class HomeScene : TestScene
{
    protected override void OnSceneAwake() => SceneName = "home";
}

internal sealed class ShopScene : TestScene
{
    protected override void OnSceneAwake() => SceneName = "shop";

    protected override bool ReadyAtOnce => false;
}
