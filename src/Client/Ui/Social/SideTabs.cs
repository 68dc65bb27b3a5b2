using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>How a column of tabs at a screen's right edge moves: it slides in over a banner that unrolls.</summary>
internal static class SideTabs
{
    public const float Seconds = 0.25f;
    public const float ChosenScale = 1.1f;

    // Lighter than the middle, to be read on a dark plate.
    private static readonly Color Grey = new(0.72f, 0.72f, 0.72f);
    private static readonly Color Dim = new(0.3f, 0.3f, 0.3f);

    public static void Tint(SceneObject tab, bool isChosen)
    {
        // A screen that goes with its scene is put in order when its tabs are gone already.
        if (!tab.IsAlive())
            return;
        tab.GetBelow<Label>(true)!.Color = isChosen ? Color.White : Grey;
        tab.Get<Sprite>()!.Color = isChosen ? Color.White : Dim;
    }

    public static void SlideIn(SceneObject tab, Vector2 from, float toY, float delay)
    {
        tab.LocalPosition = new Vector3(from, 0);
        Slide(tab, toY).SetDelay(delay);
    }

    /// <summary>To its place in the column, wherever it was going.</summary>
    public static Tween Slide(SceneObject thing, float toY)
    {
        thing.Host!.Tweens.Stop(thing, TweenKind.Move);
        return thing.MoveLocalTo(new Vector3(0, toY, 0), Seconds).SetEase(Ease.OutCubic);
    }

    /// <param name="tabsHeight">What the tabs on it take.</param>
    public static void Unroll(SceneObject banner, float tabsHeight)
    {
        const float stretch = 1.6f;
        const float ends = 130;
        banner.Get<Widget>()!.Height = (int)((tabsHeight + ends) / stretch);
        banner.Host!.Tweens.Stop(banner);
        banner.LocalScale = new Vector3(1, 0, 1);
        banner.ScaleTo(1, stretch, 0.5f).SetEase(Ease.OutSine);
    }
}
