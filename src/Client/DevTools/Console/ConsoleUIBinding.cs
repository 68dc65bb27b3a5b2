using System.Collections;
using System.Numerics;
using Runemarch.Engine;
using Console = Runemarch.Client.Framework.VardoConsole.Console;

namespace Runemarch.Client.DevTools;

/// <summary>Shows and hides the console when the device is shaken. On a keyboard the back-quote key is the shake.</summary>
public sealed class ConsoleUIBinding : Component
{
    private const float accelerometerUpdateInterval = 1 / 60f;
    private const float lowPassKernelWidthInSeconds = 1;
    private const float lowPassFilterFactor = accelerometerUpdateInterval / lowPassKernelWidthInSeconds;

    /// <summary>Of the squared length.</summary>
    private const float shakeDetectionThreshold = 2;
    private const float detectionWaitInterval = 0.6f;

    public SceneObject consoleRoot = null!;

    private Vector3 lowPassValue;
    private bool isShakeDetected;

    private Vector3 Acceleration => Object.Host!.Device.Motion is { } motion ? motion.Down + motion.Acceleration : Vector3.Zero;

    protected override void OnStart()
    {
        (isShakeDetected, lowPassValue) = (false, Acceleration);
        // It is up for a moment in any case: from then on its view collects what is printed.
        consoleRoot.Active = true;
        consoleRoot.Active = !Console.instance!.defaultHide;
    }

    protected override void OnFrame()
    {
        if (isShakeDetected)
            return;
        var input = Object.Host!.Input;
        lowPassValue = Vector3.Lerp(lowPassValue, Acceleration, lowPassFilterFactor);
        if (Vector3.DistanceSquared(Acceleration, lowPassValue) < shakeDetectionThreshold && !input.WentDown(Key.BackQuote))
            return;
        StartRoutine(ShakeDetected());
        if (!input.IsWriting)
            consoleRoot.Active = !consoleRoot.Active;
    }

    private IEnumerator ShakeDetected()
    {
        isShakeDetected = true;
        yield return new WaitSeconds(detectionWaitInterval);
        isShakeDetected = false;
    }
}
