using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>The tab of a page of weapons or runes: its name, or a lock while the hero doesn't have the page.</summary>
[SavedRecord]
public sealed class TabButton
{
    public UITab tab = null!;
    public Label lbName = null!;
    public Widget spLock = null!;

    /// <summary>Lit while another tab is dragged over it.</summary>
    public Widget? spSelect;

    /// <param name="nameOf">None for a page that the hero doesn't have.</param>
    public static void Show(IReadOnlyList<TabButton> tabs, int selected, Func<int, string?> nameOf)
    {
        for (var i = 0; i < tabs.Count; i++)
        {
            var name = nameOf(i);
            tabs[i].lbName.Text = name ?? "";
            tabs[i].spLock.Enabled = name is null;
            tabs[i].tab.SetActiveState(i == selected);
        }
    }
}
