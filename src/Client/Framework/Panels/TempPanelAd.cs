using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Marks a place that stays empty: it hides itself.</summary>
public class TempPanelAd : Component
{
    protected override void OnCreated() => Object.Active = false;
}
