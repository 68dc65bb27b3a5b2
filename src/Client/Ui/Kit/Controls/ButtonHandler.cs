/*
 * Greys a button out or fades it, together with the particles on it. Setting enable switches the
 * effect object and the colours, while SetAlpha fades label, sprite and particle materials, using
 * a list of renderers that it gathers once and keeps.
 */
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A button with sparks on it, which go out with it.</summary>
public sealed class ButtonHandler : Component
{
    private static readonly Color faded = new(0, 0, 0, 0);
    /// <summary>
    /// The tint at full alpha. SetAlpha blends towards it from faded, so 0.5 gives 0.25 in each
    /// channel.
    /// </summary>
    private static readonly Color unchanged = new(0.5f, 0.5f, 0.5f, 0.5f);

    public Label? label;
    public SceneObject Effect = null!;
    public Sprite? Sprite;

    private bool _enable = true;
    private List<MaterialRenderer>? particleRens;

    /// <summary>Grey and quiet when it can't be used.</summary>
    public bool enable
    {
        get => _enable;
        set
        {
            _enable = value;
            Effect.Active = value;
            var color = value ? Color.White : Color.Gray;
            if (Sprite is not null)
                Sprite.Color = color;
            if (label is not null)
                label.Color = color;
        }
    }

    public Label? SetButtonText(string text)
    {
        if (label is not null)
            label.Text = text;
        return label;
    }

    public void SetAlpha(float val)
    {
        // While the effect is hidden no list is made, and a later call tries again. Renderers
        // added after the list exists aren't faded.
        if (particleRens is null && Effect.ActiveInHierarchy)
            particleRens = Effect.GetAllBelow<MaterialRenderer>(true);
        foreach (var renderer in particleRens ?? [])
        {
            foreach (var material in renderer.Materials)
                material?.SetColor("_TintColor", Color.Lerp(faded, unchanged, val));
        }
        if (label is not null)
            label.Alpha = val;
        if (Sprite is not null)
            Sprite.Alpha = val;
    }
}
