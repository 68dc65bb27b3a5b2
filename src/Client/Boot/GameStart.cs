using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Starts the game in a host: its content, its scenes, the first of them.</summary>
public static class GameStart
{
    public static void Begin(Host host, string contentFolder, string firstScene = "first")
    {
        using var scope = host.Enter();
        host.Assets.Open(contentFolder);
        host.Scenes.Source = name => host.Assets.Load<SceneObject>("scenes/" + name);
        host.Scenes.Load(firstScene);
    }
}
