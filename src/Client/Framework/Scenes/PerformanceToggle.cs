using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Takes decoration away when the player has chosen speed.</summary>
public sealed class PerformanceToggle : Component
{
    public SceneObject[] objects = [];

    public void OnPerformanceChange(bool highPerformanceModeOn)
    {
        foreach (var decoration in objects)
            decoration.Active = !highPerformanceModeOn;
    }

    protected override void OnCreated()
    {
        OnPerformanceChange(ClientPrefs.HighPerformanceMode);
        ClientPrefs.onPerformanceChange += OnPerformanceChange;
    }

    protected override void OnDestroyed() => ClientPrefs.onPerformanceChange -= OnPerformanceChange;
}
