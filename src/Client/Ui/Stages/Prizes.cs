/*
 * Opens a preview of a prize by its type and ID, in the weapon panel for weapons and in the reward
 * panel for the rest.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A look at something that is still to be won.</summary>
public static class Prizes
{
    /// <summary>
    /// For a weapon the count is dropped. While the reward panel is up, another call for it does
    /// nothing, so the prize on show stays.
    /// </summary>
    public static void Show(int type, int id, int count)
    {
        if (type == GameDef.REWARD_TYPE_WEAPON)
            ShowWeapon(id);
        else if (!PanelManager.Instance.PanelIsActive(ShowRewardParam.PanelName))
            PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam { rewardType = type, rewardID = id, rewardCount = count });
    }

    public static void ShowWeapon(int id) => PanelManager.Instance.SetPanelActive(
        ShowWeaponPram.PanelName, true, new ShowWeaponPram { ItemId = id, ItemType = eShowItemType.WEAPON, ShowType = eShowType.INFO, count = 1 });
}
