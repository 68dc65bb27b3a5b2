/*
 * Swells the icon to 1.07 times the size it had at construction and back, until switched off.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>Lets the picture of a chosen offer breathe.</summary>
internal sealed class Pulse(SceneObject icon)
{
    private readonly Vector3 rest = icon.LocalScale;
    private Tween? running;

    public void Set(bool isOn)
    {
        if (isOn)
        {
            // A second Set(true) keeps the running tween.
            running ??= icon.ScaleTo(rest * 1.07f, 0.75f).SetEase(Ease.InOutSine).SetLoops(-1, backAndForth: true);
            return;
        }
        running?.Stop();
        running = null;
        icon.LocalScale = rest;
    }
}
