using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Shop;

/// <summary>A card pack on the shelf.</summary>
public sealed class GashaHandler : OfferCell
{
    private Pulse? pulse;

    /// <summary>An unknown pack leaves the cell as it was.</summary>
    public void SetGashaItem(int id)
    {
        if (ManagerGashapon.Instance.GetItem(id) is not { } pack)
            return;
        if (pack.nIcon > 0)
            PanelBase.SetUIIcon(_spShopItemIcon, IconDefineGameData.ICON_DEF_SHOP_AND_GASHA, pack.nIcon, resize: true);
        _lbShopItemName.Text = pack.szName;
        ShowTerms(pack);
        IsSelect = false;
    }

    protected override void OnSelected(bool isSelected) => (pulse ??= new Pulse(_spShopItemIcon.Object)).Set(isSelected);
}
