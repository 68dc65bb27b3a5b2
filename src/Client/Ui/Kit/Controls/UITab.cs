using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A tab of a page: in front of it and bright when it is chosen, else behind it and dim.</summary>
public sealed class UITab : Component
{
    /// <summary>The page that the tab belongs to.</summary>
    public Widget? mainPage;

    public int depthOffset;
    public int depthActive = 10;
    public int depthInactive = -10;
    public Color tintActive = Color.White;
    public Color tintInactive = new(0.5f, 0.5f, 0.5f);

    private Widget[] widgets = [];

    public void SetActiveState(bool active)
    {
        if (mainPage is null)
            return;
        var first = mainPage.Depth + depthOffset + (active ? depthActive : depthInactive - widgets.Length);
        for (var i = 0; i < widgets.Length; i++)
        {
            widgets[i].Depth = first + i;
            widgets[i].Color = active ? tintActive : tintInactive;
        }
    }

    protected override void OnCreated() => widgets = [.. Object.GetAllBelow<Widget>(true).OrderBy(static widget => widget.Depth)];
}
