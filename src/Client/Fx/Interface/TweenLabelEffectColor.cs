using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Takes the outline of a label, or an end of its gradient, through a row of colours. The last one is held as long as a step takes.</summary>
public sealed class TweenLabelEffectColor : TweenComponent
{
    public enum Property
    {
        Effect = 0,
        GradientTop = 1,
        GradientBottom = 2,
    }

    public Property property;
    public Color[] colors = [];

    private Label? label;

    public Color GetColor(float f)
    {
        var x = colors.Length * f;
        return Color.Lerp(Key(MathF.Floor(x)), Key(MathF.Ceiling(x)), x - MathF.Floor(x));
    }

    public void OnUpdate(float factor, bool isFinished)
    {
        label ??= Get<Label>();
        if (label is null || colors.Length == 0)
            return;
        switch (property)
        {
            case Property.Effect:
                label.EffectColor = GetColor(factor);
                break;
            case Property.GradientTop:
                label.GradientTop = GetColor(factor);
                break;
            case Property.GradientBottom:
                label.GradientBottom = GetColor(factor);
                break;
        }
    }

    protected override void Apply(float factor, bool isFinished) => OnUpdate(factor, isFinished);

    private Color Key(float number) => colors[Math.Clamp((int)number, 0, colors.Length - 1)];
}
