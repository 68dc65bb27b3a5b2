using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>Keeps the effect on its object as faint as the widget around it, so that no spark hangs over a page that has faded.</summary>
public sealed class FadeWithWidgets : Component
{
    private MaterialRenderer? effect;
    private Widget? around;

    protected override void OnStart() => (effect, around) = (Get<MaterialRenderer>(), Object.GetAbove<Widget>());

    protected override void OnLayout() => effect?.Opacity = around?.FinalAlpha ?? 1;
}
