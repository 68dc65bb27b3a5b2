using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The stall.</summary>
public sealed partial class PanelShop
{
    public enum eShopMode
    {
        Cardpack = 1,
        Skill = 2,
        Hero = 3,
        Skin = 4,
        Popular = 5,
        Cash = 6,
    }

    /// <summary>The shop has opened a hero's page.</summary>
    public static bool isFromPanelShop
    {
        get => ShopState.Instance.IsFromPanelShop;
        set => ShopState.Instance.IsFromPanelShop = value;
    }

    /// <summary>The offer that is chosen again when the player comes back from there.</summary>
    public static int selectItemID
    {
        get => ShopState.Instance.SelectItemID;
        set => ShopState.Instance.SelectItemID = value;
    }
}
