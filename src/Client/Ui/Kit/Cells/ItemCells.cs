using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>What weapon and rune cells have in common.</summary>
internal static class ItemCells
{
    /// <summary>Of an item that the player has none of.</summary>
    public static readonly Color darkCard = new(0.4f, 0.4f, 0.4f);

    public static readonly Color EnabledTint = Color.FromBytes(112, 119, 166);
    public static readonly Color DisabledTint = Color.FromBytes(183, 122, 122);

    /// <summary>The details open with a click, or with a long press where a click chooses.</summary>
    public static void ShowDetailsOn(Component cell, bool isChoice, UIEventListener.VoidDelegate show)
    {
        var listener = UIEventListener.Get(cell);
        if (isChoice)
            listener.onLongPress = show;
        else
            listener.onClick = show;
    }

    public static void ShowDetails(ShowWeaponPram item)
    {
        if (item.ItemId > 0 && !PanelManager.Instance.PanelIsActive(ShowWeaponPram.PanelName))
            PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, true, item);
    }
}
