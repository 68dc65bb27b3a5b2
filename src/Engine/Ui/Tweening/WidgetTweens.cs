namespace Runemarch.Engine;

/// <summary>Tweens of what widgets and UI panels show. Their target is the object, as with those of its pose.</summary>
public static class WidgetTweens
{
    public static Tween FadeTo(this Widget widget, float alpha, float duration) =>
        Run(widget).Value(widget, () => widget.Alpha, v => widget.Alpha = v, alpha, duration, TweenKind.Alpha);

    public static Tween FadeTo(this UiPanel panel, float alpha, float duration) =>
        Run(panel).Value(panel, () => panel.Alpha, v => panel.Alpha = v, alpha, duration, TweenKind.Alpha);

    public static Tween ColorTo(this Widget widget, Color color, float duration) =>
        Run(widget).Value(widget, () => widget.Color, v => widget.Color = v, color, duration);

    public static Tween FillTo(this UIBasicSprite sprite, float amount, float duration) =>
        Run(sprite).Value(sprite, () => sprite.fillAmount, v => sprite.fillAmount = v, amount, duration);

    private static Tweens Run(Component component) => component.Object.Host!.Tweens;
}
