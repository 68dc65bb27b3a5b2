using Runemarch.Client.Framework;

namespace Runemarch.Client.Boot;

/// <summary>A scene on the way to the lobby. Most hooks have nothing to do in these.</summary>
public abstract class StartScene : SceneBase
{
    protected override void OnSceneAwake()
    {
    }

    protected override void OnSceneUpdate()
    {
    }

    protected override void OnSceneEnabled()
    {
    }

    protected override void OnSceneDisabled()
    {
    }

    protected override void OnSceneDestroy()
    {
    }
}
