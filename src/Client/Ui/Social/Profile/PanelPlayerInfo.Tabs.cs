using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

public sealed partial class PanelPlayerInfo
{
    private const float BUTTON_POS_Y = 95;
    private const float OutsideX = 220;

    private static readonly float[] tabDelays = [0.25f, 0.35f, 0.4f, 0.45f];

    public SceneObject btn01 = null!;
    public SceneObject btn03 = null!;
    public SceneObject btn04 = null!;
    public SceneObject btn05 = null!;
    public SceneObject selectIndicator = null!;
    public SceneObject Spriteback = null!;

    /// <summary>From the top.</summary>
    private (SceneObject Tab, ePlayerInfoMode Page)[] Tabs =>
        [(btn01, ePlayerInfoMode.Rank), (btn03, ePlayerInfoMode.WPCT), (btn04, ePlayerInfoMode.REPLAY), (btn05, ePlayerInfoMode.CLIENTREPLAY)];

    private void SlideTabsIn()
    {
        selectIndicator.LocalPosition = new Vector3(351, 0, 0);
        foreach (var (row, (tab, _)) in Tabs.Index())
        {
            tab.LocalScale = new Vector3(row == 0 ? SideTabs.ChosenScale : 1);
            SideTabs.SlideIn(tab, new Vector2(OutsideX, -BUTTON_POS_Y * row), -BUTTON_POS_Y * row, tabDelays[row]);
        }
        SideTabs.Unroll(Spriteback, BUTTON_POS_Y * (tabDelays.Length - 1));
    }

    private void Highlight(ePlayerInfoMode chosen)
    {
        TintTabs(chosen);
        foreach (var (row, (tab, page)) in Tabs.Index())
        {
            tab.ScaleTo(page == chosen ? SideTabs.ChosenScale : 1, SideTabs.Seconds).SetEase(Ease.OutCubic);
            if (page == chosen)
                SideTabs.Slide(selectIndicator, -BUTTON_POS_Y * row);
        }
    }

    private void TintTabs(ePlayerInfoMode chosen)
    {
        foreach (var (tab, page) in Tabs)
            SideTabs.Tint(tab, page == chosen);
    }
}
