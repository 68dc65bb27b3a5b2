using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>
/// The parts of a cell that come in, and where they belong. That is noted once: an entrance that was broken off must not become
/// the next one's home.
/// </summary>
internal sealed class Entrance
{
    private readonly Dictionary<SceneObject, (Vector3? Place, Vector3 Scale)> home = [];
    private readonly Widget[] faded;

    /// <param name="parts">Those that the cell lacks are left out.</param>
    /// <param name="faded">Fully seen at home.</param>
    /// <param name="inGrid">A grid gives these their places.</param>
    public Entrance(ReadOnlySpan<SceneObject?> parts, Widget[] faded, ReadOnlySpan<SceneObject> inGrid = default)
    {
        this.faded = faded;
        foreach (var part in inGrid)
            home[part] = (null, part.LocalScale);
        foreach (var part in parts)
        {
            if (part is not null)
                home[part] = (part.LocalPosition, part.LocalScale);
        }
    }

    public static void Fade(Widget widget, float value, float seconds, float delay) =>
        widget.Object.Host!.Tweens.Value(widget, () => widget.Alpha, v => widget.Alpha = v, value, seconds, TweenKind.Alpha).SetDelay(delay);

    public void GoHome()
    {
        foreach (var (part, (place, scale)) in home)
        {
            part.Host!.Tweens.Stop(part);
            (part.LocalPosition, part.LocalScale) = (place ?? part.LocalPosition, scale);
        }
        foreach (var widget in faded)
        {
            widget.Object.Host!.Tweens.Stop(widget);
            widget.Alpha = 1;
        }
    }

    public void SlideIn(SceneObject part, float seconds, float delay) =>
        part.MoveLocalTo(0, home[part].Place!.Value.X, seconds).SetEase(Ease.OutQuint).SetDelay(delay);

    public void Grow(SceneObject part, float seconds, float delay, Ease ease) => part.ScaleTo(home[part].Scale, seconds).SetEase(ease).SetDelay(delay);

    public Vector3 ScaleOf(SceneObject part) => home[part].Scale;
}
