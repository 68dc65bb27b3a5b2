using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>The panels of the way to the lobby, read one by one while nobody waits for anything. They last as long as this.</summary>
internal sealed class EarlyPanels(Host host)
{
    private readonly Queue<string> waiting = new([.. ScenePrelogin.FirstPanels, .. SceneLobby.FirstPanels]);
    private readonly List<SceneObject?> read = [];

    /// <summary>False when all are there.</summary>
    public bool ReadNext()
    {
        if (!waiting.TryDequeue(out var name))
            return false;
        using var scope = host.Enter();
        read.Add(host.Assets.Load<SceneObject>($"{PanelManager.PANELROOT}/{name}"));
        return true;
    }
}
