using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The sheet of cards that many packs spill at once. It knows where each one rests, and is shaded as a whole.</summary>
public sealed class ItemPackRewardCardsHandler : Component
{
    private const int FirstDepth = 31;

    public RewardItemHandler[] m_items = [];

    /// <summary>On each card: what a spare one becomes.</summary>
    public Label[] spares = [];

    /// <summary>The widgets of the filled cards with their own colours, while these are shaded.</summary>
    private List<(Widget Widget, Color Own)> shaded = [];

    public readonly record struct TransformInfo(Vector3 pos, Quaternion rot);

    public int Count => m_items.Length;

    /// <summary>1 with full light, 0 in the dark.</summary>
    public float Light { get; private set; } = 1;

    public TransformInfo[] transformInfos { get; private set; } = [];

    /// <summary>Gives each card depths of its own, so that one lies wholly over the other when they are stacked.</summary>
    public void Initialize()
    {
        transformInfos = [.. m_items.Select(static card => new TransformInfo(card.Object.LocalPosition, card.Object.LocalRotation))];
        var depth = FirstDepth;
        foreach (var card in m_items)
        {
            foreach (var widget in card.Object.GetAllBelow<Widget>(true).OrderBy(static widget => widget.Depth).ToList())
                widget.Depth = depth++;
        }
        ResetHandler();
    }

    /// <summary>Every card empty and out of sight in its place.</summary>
    public void ResetHandler()
    {
        Shade(1);
        shaded = [];
        foreach (var card in m_items)
            card.Hide();
        Hide();
    }

    public void Hide()
    {
        foreach (var (index, card) in m_items.Index())
            (card.Object.LocalPosition, card.Object.LocalRotation, card.Object.Active) = (transformInfos[index].pos, transformInfos[index].rot, false);
    }

    /// <summary>Notes the colours that the cards have now, as those of full light.</summary>
    public void KeepColors() => shaded = [.. Object.GetAllBelow<Widget>().Select(static widget => (widget, widget.Color))];

    public void Shade(float light)
    {
        Light = light;
        foreach (var (widget, own) in shaded)
            widget.Color = new Color(own.R * light, own.G * light, own.B * light, own.A);
    }
}
