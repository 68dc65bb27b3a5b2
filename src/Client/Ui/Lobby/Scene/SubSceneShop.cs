/*
 * Picks the tab of the shop and brings up the panels that it needs. Open hands the tab over as an
 * array of one number, which OnSceneEnabled finds in paramValue and stores through shopMode. The
 * tab itself lives in ShopState, so the static members and the sub-scene share it. Entering queues
 * the missing panels, then SceneReady, and calls SetShopPanel directly.
 */
using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Shop;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The shop, at the tab that the switch names or else at the last one.</summary>
public sealed class SubSceneShop() : LobbySubScene("shop", handsOn: true, Stall, CashStall)
{
    private const string Stall = "Panel_shop";
    private const string CashStall = "Panel_shop_cash";
    private const int ShopMusic = 53;

    /// <summary>0 until the shop is first entered.</summary>
    public static PanelShop.eShopMode shopMode
    {
        get => (PanelShop.eShopMode)ShopState.Instance.Tab;
        set => ShopState.Instance.Tab = (int)value;
    }

    public static void SetShopShowType(PanelShop.eShopMode type) => shopMode = type;

    /// <summary>Opens the shop at a tab, with a way back.</summary>
    public static void Open(PanelShop.eShopMode tab) => LobbyWays.Open("shop", new[] { (int)tab });

    /// <summary>The store on the web.</summary>
    public static void OpenPYXStore()
    {
        QuorvexPlatform.Instance.StartPYXWeb(PlayerGlobal.Instance.nPlayerPXN.ToString(CultureInfo.InvariantCulture), "1", "3", "", "", "");
        LobbyWays.Open(LobbyWays.Home);
    }

    protected override void OnSceneEnabled()
    {
        // The first element is the tab, so an array must not be empty. Without one the stored tab
        // stays, and a stored 0 becomes Cardpack.
        if (paramValue is int[] tab)
            shopMode = (PanelShop.eShopMode)tab[0];
        else if (shopMode == 0)
            shopMode = PanelShop.eShopMode.Cardpack;
        if (!Panels.PanelIsExist(Stall))
            CoroutineWorker.AddOrderedTask(ShowPanel(Stall, paramValue));
        // The cash panel is loaded only once its tab is wanted; the stall is needed for every tab.
        if (shopMode == PanelShop.eShopMode.Cash && !Panels.PanelIsExist(CashStall))
            CoroutineWorker.AddOrderedTask(ShowPanel(CashStall));
        CoroutineWorker.AddOrderedTask(SceneReady());
        SetShopPanel(shopMode);
        PlayBgm(ShopMusic);
    }

    protected override void OnSceneDisabled()
    {
        PlayBgm(SubSceneHome.LobbyMusic);
        base.OnSceneDisabled();
    }

    private static void SetShopPanel(PanelShop.eShopMode type)
    {
        SubSceneHome.MarkDirtyIfActive(Stall, CashStall);
        Panels.SetPanelActive(Stall, true);
        // The cash panel joins the stall rather than replacing it, and any other tab switches it
        // off.
        Panels.SetPanelActive(CashStall, type == PanelShop.eShopMode.Cash);
    }
}
