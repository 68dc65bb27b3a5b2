using Runemarch.Client.Framework;

namespace Runemarch.Tests.Client.Framework;

/// <summary>A panel that notes what happens to it.</summary>
internal sealed class TestPanel : PanelBase
{
    public List<string> Calls { get; } = [];

    /// <summary>How many more redraws it asks for while it redraws.</summary>
    public int Redraws { get; set; }

    protected override void OnPanelAwake() => Calls.Add("awake");

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable() => Calls.Add("enable");

    protected override void OnPanelDisable() => Calls.Add("disable");

    protected override void OnPanelDirty()
    {
        Calls.Add("dirty");
        if (Redraws-- > 0)
            MarkUIDirty();
    }

    protected override void OnPanelDestroy() => Calls.Add("destroy");

    protected override void OnSetActive(bool active, object? value) => Calls.Add($"{(active ? "show" : "hide")} {value}".TrimEnd());
}
