/*
 * Posts the names of the best cards through ManagerLineGame, one post per card, then confirms it
 * and hides the button; BindTimeline, called from OnPanelAwake, hides the button at first and ties
 * the touch to it.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// The LINE edition's post of the best cards. Here its button stays hidden.
public sealed partial class PanelItemPack
{
    public SceneObject? btnLineTimeline;

    private void BindTimeline()
    {
        if (btnLineTimeline is null)
            return;
        btnLineTimeline.Active = false;
        UIEvent(btnLineTimeline).onClick = OnSendTimeline;
    }

    private void OnSendTimeline(SceneObject button)
    {
        const int packFeed = 10;
        const int rarityTitles = 20;
        const int postedText = 44;
        // After opening all packs the unique finds are taken, as many slots as are filled;
        // otherwise the cards on the table from epic up.
        var best = _uniqueBuyDataList.Count > 0 ? m_uniqueCards.Take(_uniqueBuyDataList.Count) : m_cards.Where(static card => card.Rarity >= GameDef.WEAPON_RARITY_EPIC);
        foreach (var card in best)
        {
            var rarity = GameData.GetUIString(PanelUiDefine.ABILLITY_TITLE_SHORT, rarityTitles + card.Rarity);
            ManagerLineGame.Instance.sendTimeline(packFeed, $"{rarity}-{GameData.GetRewardName(card.RewardType, card.RewardID)}", null, "");
        }
        SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, postedText));
        button.Active = false;
    }
}
