using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>A page about one hero.</summary>
public sealed class PanelHeroStatus : PanelAnimate
{
    public const string PanelName = "Panel_hero_status";

    private static readonly WorldValue<bool> hasReturned = new();

    /// <summary>A hero's screen that the shop had opened has just returned to the shop.</summary>
    public static bool isFromHeroStatus
    {
        get => hasReturned.Value;
        set => hasReturned.Value = value;
    }

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }
}
