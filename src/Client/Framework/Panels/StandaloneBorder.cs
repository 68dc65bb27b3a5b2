using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A frame for wide windows: it hides itself where the window has the shape of a phone.</summary>
public sealed class StandaloneBorder : Component
{
    private const float Narrowest = 0.562f;
    private const float Widest = 0.6016f;

    protected override void OnCreated()
    {
        var device = Object.Host!.Device;
        if ((float)device.Width / device.Height is >= Narrowest and <= Widest)
            Object.Active = false;
    }
}
