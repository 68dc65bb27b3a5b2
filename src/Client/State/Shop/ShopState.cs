using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Where the shop for gold is open, or how it was closed.</summary>
public enum eShopCashMode
{
    Cancel = -1,

    /// <summary>After a purchase in a battle.</summary>
    Close = 0,
    Lobby = 1,
    Battle = 2,
}

/// <summary>What the shop's managers share with the screens above them.</summary>
public sealed class ShopState
{
    public const int NoItem = -1;

    private static readonly WorldValue<ShopState> _instance = new(static () => new ShopState());

    public static ShopState Instance => _instance.Value;

    /// <summary>The shop has opened a hero's page.</summary>
    public bool IsFromPanelShop { get; set; }

    /// <summary>The shop is entered from a hero's page.</summary>
    public bool IsFromHeroStatus { get; set; }

    /// <summary>The offer that is chosen again when the player comes back from a hero's page.</summary>
    public int SelectItemID { get; set; } = NoItem;

    /// <summary>The tab that is open, or was last; 0 until the shop is first entered.</summary>
    public int Tab { get; set; }

    /// <summary>Packs are being opened, or wait for it: the lobby holds its events back.</summary>
    public bool ShowItemPack { get; set; }

    public eShopCashMode CashMode { get; set; }

    /// <summary>From a hero's page back to the shop that has opened it; false when it hasn't. From there "back" leads home.</summary>
    public bool ReturnToShop(int page)
    {
        if (!IsFromPanelShop)
            return false;
        (IsFromPanelShop, IsFromHeroStatus) = (false, true);
        SceneController.Instance.CurScene?.ReturnToSubScene("shop", new[] { page });
        return true;
    }

    /// <summary>The next player must not be led back into the shop, nor wait for this one's packs.</summary>
    public static void OnPlayerLogout()
    {
        var shop = Instance;
        shop.IsFromPanelShop = shop.IsFromHeroStatus = shop.ShowItemPack = false;
        (shop.SelectItemID, shop.Tab) = (NoItem, 0);
    }
}
