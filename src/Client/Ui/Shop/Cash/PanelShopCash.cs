/*
 * Lists the gold products, keeps track of the chosen one and starts its purchase. OnSetActive
 * takes the mode from the caller and hangs the shared ShopObject under the lobby or the battle
 * parent. Each redraw fetches the products from Store, repairs the selection and fills the cells
 * and the price. OnClickPay checks billing, asks the player and hands over to coMobilePurchase.
 * Mode is kept in ShopState and so can be read after closing: Close stands for a finished purchase
 * over a battle, Cancel for other closings.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>Where gold is sold: the stall's last tab, or a counter of its own over a battle whose player lacks gold for a revival.</summary>
public sealed partial class PanelShopCash : PanelBase
{
    public const string PanelName = "Panel_shop_cash";

    private const string NoProduct = "payItemData is NULL!!!";

    // Under the lobby's frame, but over all that a battle shows
    private const int DepthAtStall = 20;
    private const int DepthOverBattle = 80;

    private const int PayIt = 2;
    private const int Unreachable = 6;
    private const int FirstPurchase = 7;
    private const int LaterPurchases = 11;
    private const int StoreClosed = 209;
    /// <summary>
    /// Looked up among the common texts, unlike the numbers above, which belong to this panel's own
    /// type.
    /// </summary>
    private const int LeaveWithoutGold = 69;

    public SceneObject btnBack = null!;
    public SceneObject lobbyTransform = null!;
    public SceneObject BattleTransform = null!;

    /// <summary>Goes under one of the two.</summary>
    public SceneObject ShopObject = null!;
    public Label _lbPrice = null!;
    public SceneObject _btnBuy = null!;
    public Label lbItemInfo = null!;
    public PyxScrollView svcItemList = null!;

    /// <summary>Hangs there when the server sells nothing.</summary>
    public SceneObject closedSign = null!;

    /// <summary>
    /// Holds the product's ID and not its row, so the choice survives a changed list.
    /// </summary>
    private int _selectPayItemID;

    private static eShopCashMode Mode
    {
        get => ShopState.Instance.CashMode;
        set => ShopState.Instance.CashMode = value;
    }

    private static ManagerPayStore Store => ManagerPayStore.Instance;

    private static string GoldName => GameData.GetRewardName(GameDef.REWARD_TYPE_GOLD, 0);

    public IEnumerator coUpdateBilling()
    {
        ShowProducts();
        // Makes the method an iterator. Nothing is drawn until a caller runs the coroutine, which
        // then ends without waiting.
        yield break;
    }

    protected override void OnPanelAwake() => SetUIStringType(PanelUiDefine.PANEL_SHOP_CASH);

    protected override void OnPanelStart()
    {
        UIEvent(btnBack).runClick = _ => OnClickBack();
        UIEvent(_btnBuy).runClick = _ => OnClickPay();
        // Only attaches the tap handler to the cells; ShowProducts gives them their content.
        svcItemList.Reposition((cell, _) => UIEvent(cell).onClick = OnSelectItem);
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // Hiding must leave Mode alone, since it carries the outcome of the visit.
        if (!active)
            return;
        // A missing value or one of another type means the lobby.
        Mode = value as eShopCashMode? ?? eShopCashMode.Lobby;
        lobbyTransform.Active = Mode == eShopCashMode.Lobby;
        BattleTransform.Active = btnBack.Active = !lobbyTransform.Active;
        // The pose is taken relative to the new parent and then zeroed, so the shop sits at that
        // parent's origin.
        ShopObject.SetParent(lobbyTransform.Active ? lobbyTransform : BattleTransform, keepWorldPose: false);
        ShopObject.LocalPosition = Vector3.Zero;
        // The list is a panel of its own and is drawn one step above this one: 20 and 21 in the
        // lobby, 80 and 81 over a battle.
        var depth = lobbyTransform.Active ? DepthAtStall : DepthOverBattle;
        (Get<UiPanel>()!.Depth, svcItemList.Get<UiPanel>()!.Depth) = (depth, depth + 1);
        // Forgets the choice of the last visit, so that ShowProducts can start from the first
        // product.
        _selectPayItemID = 0;
        MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
        // Every mode but Close becomes Cancel, including Lobby. A finished purchase over a battle
        // must therefore set Close before it hides the panel.
        if (Mode != eShopCashMode.Close)
            Mode = eShopCashMode.Cancel;
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        // Goes first, because the text below depends on closedSign, which is switched in there.
        ShowProducts();
        lbItemInfo.Text = GetUIString(closedSign.Active ? StoreClosed : Store.bFirstPayState ? FirstPurchase : LaterPurchases);
    }

    private void ShowProducts()
    {
        // The store may call a price otherwise once the product was taken.
        Store.UpdateTPProductInfo();
        var products = Store.GetSellTProductList();
        (closedSign.Active, _btnBuy.Active) = (products.Count == 0, products.Count > 0);
        // A choice that is still on sale is kept. If product 3 was chosen and only 1 and 2 are
        // left, 1 is taken; with an empty list the ID stays as it was.
        if (products.Count > 0 && !products.Exists(product => product.ID == _selectPayItemID))
            _selectPayItemID = products[0].ID;
        svcItemList.SetContent<PayItemHandler>(
            products.Count, (cell, index) => cell!.SetItemInfo(products[index], products[index].ID == _selectPayItemID), keepPostiton: true);
        UpdatePayItemInfo();
    }

    private SinglePayItemInfo? ChosenProduct()
    {
        // The ID may match no product, for example when nothing is sold. The price label then
        // shows a question mark, and OnClickPay stops.
        var product = Store.GetItem(_selectPayItemID);
        if (product is null)
            Log.Warn(NoProduct);
        return product;
    }

    private void UpdatePayItemInfo() => _lbPrice.Text = ChosenProduct()?.FormattedPrice ?? "?";

    private void OnSelectItem(SceneObject touched)
    {
        _selectPayItemID = touched.Get<PayItemHandler>()!.nID;
        // Only the selection marks change, so the cells are not filled again.
        svcItemList.UpdateContent<PayItemHandler>((cell, _) => cell!.IsSelect = cell.nID == _selectPayItemID);
        UpdatePayItemInfo();
    }

    private IEnumerator OnClickPay()
    {
        var support = Store.coIsBillingSupport();
        yield return support;
        if (!PyxCoroutine.GetResult<bool>(support))
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(Unreachable));
            yield break;
        }
        // Held in a local from here on, so the product named in the question is the one that is
        // bought, even if the selection changes while the box is open.
        if (ChosenProduct() is not { } product)
            yield break;
        var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(PayIt, product.FormattedPrice, GoldName, product.Totalcount.ToText()), isBuy: true);
        yield return box;
        // The purchase blocks all input, so it must come to its end wherever this panel goes meanwhile.
        if (box.ack == MsgboxAck.Yes)
            yield return new PyxWaitForCoroutine(SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(coMobilePurchase(product.ID)));
    }

    private IEnumerator OnClickBack()
    {
        // Over a battle the player must confirm that he leaves without gold. A refusal keeps the
        // panel open; otherwise OnPanelDisable records Cancel.
        if (Mode == eShopCashMode.Battle)
        {
            var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetCommonString(LeaveWithoutGold), isBuy: true);
            yield return box;
            if (box.ack != MsgboxAck.Yes)
                yield break;
        }
        HideUI();
    }
}
