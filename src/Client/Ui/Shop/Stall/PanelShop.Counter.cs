/*
 * Sells the chosen offer and passes on what was bought. BindCounter ties the buy buttons to
 * coroutines: the two priced ones go through coBuyChoice, which checks the purse and asks, while
 * the free one goes straight to coPay. coPay picks the manager by tab and hands it a callback that
 * queues rewards or opens the pack page. UpdateCurSelectItem redraws the buttons from
 * _curChoiceShopItemID, the field shared with the shelves, and cbBuySkill is a separate way in
 * from the skill pop-up.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// Where the chosen offer is paid for, and where what was bought goes from there.
public sealed partial class PanelShop
{
    private const int Money = GameDef.REWARD_TYPE_MONEY;
    private const int Gold = GameDef.REWARD_TYPE_GOLD;

    /// <summary>
    /// These numbers are keys for GetUIString, which reads the texts that OnPanelAwake selects for
    /// this panel.
    /// </summary>
    private const int BuyIt = 1;
    private const int Price = 2;
    private const int NotOnSale = 4;
    private const int BuyItWithoutHero = 9;
    private const int NothingInIt = 21;

    /// <summary>Pays with money.</summary>
    public SceneObject btnGoldbuy = null!;

    /// <summary>Pays with gold.</summary>
    public SceneObject btnDiamondbuy = null!;
    public SceneObject btnForFree = null!;

    /// <summary>
    /// Places of the two priced buttons as first laid out. UpdateCurSelectItem moves the buttons,
    /// so BindCounter has to read these before its first run.
    /// </summary>
    private Vector3 _moneyBtnOriPos;
    private Vector3 _goldBtnOriPos;

    /// <summary>The pop-up that unveils one new hero or look.</summary>
    public static void GetReward(int RewardType, int RewardID, int RewardNum)
    {
        ManagerReward.Instance.AddReward(0, new SingleReward(RewardType, RewardID, RewardNum));
        PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true, PanelReward.eRewardMode.UnlockSkin);
    }

    /// <summary>
    /// Anything but Gold is priced in money.
    /// </summary>
    private static int PriceOf(SingleOffer offer, int currency) => currency == Gold ? offer.nGoldPrice : offer.nMoneyPrice;

    /// <summary>
    /// Queues what was bought under the shop's reward key, then opens the reward panel if something
    /// is waiting there. A purchase that brought nothing opens no panel.
    /// </summary>
    private static void cbShopBuyEvent(List<List<ShopBuyData>> list)
    {
        foreach (var entry in list.SelectMany(static unit => unit))
        {
            ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_SHOP, new SingleReward(entry.nType, entry.nID, entry.nCount, entry.nBackType, 0, entry.nBackNum));
            if (entry.nType == GameDef.REWARD_TYPE_HERO)
                PlayHeroAudio(entry.nID, 0);
        }
        if (ManagerReward.Instance.GetRewardCount(ManagerReward.TOTAL_REWARD_SHOP) > 0)
            PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true, PanelReward.eRewardMode.Default);
    }

    private void BindCounter()
    {
        UIEvent(btnGoldbuy).runClick = _ => coBuyChoice(Money);
        UIEvent(btnDiamondbuy).runClick = _ => coBuyChoice(Gold);
        // The free offer is taken without a question or a purse check. The id is read at the
        // click, so it is the choice of that moment.
        UIEvent(btnForFree).runClick = _ => coPay(_curChoiceShopItemID, Money);
        (_moneyBtnOriPos, _goldBtnOriPos) = (btnGoldbuy.LocalPosition, btnDiamondbuy.LocalPosition);
    }

    private void UpdateCurSelectItem()
    {
        var offer = GetItemSingleInfo(_curChoiceShopItemID);
        lbItemInfo.Text = offer?.szComment ?? "";
        // A null offer fails these three patterns, so nothing can be bought without a choice. A
        // price of 0 still shows its button; a negative one, such as -1, means the offer isn't
        // sold in that currency.
        btnForFree.Active = offer is { bIsShowTextItem: true, bIsNoSale: false };
        btnGoldbuy.Active = offer is { bIsShowTextItem: false, bIsNoSale: false, nMoneyPrice: >= 0 };
        btnDiamondbuy.Active = offer is { bIsShowTextItem: false, bIsNoSale: false, nGoldPrice: >= 0 };
        if (offer is null)
            return;
        SetButtonText(btnForFree, offer.szDescription);
        SetButtonText(btnGoldbuy, GetUIString(Price, $"[FFFF93]{offer.nMoneyPrice}[-]"));
        SetButtonText(btnDiamondbuy, GetUIString(Price, $"[FF79BC]{offer.nGoldPrice}[-]"));
        // A priced button that stands alone moves halfway between the two places: with x at -100
        // and 100 it stands at 0. Active has to be set above first, as each button's place depends
        // on whether the other one is shown.
        var middle = (_moneyBtnOriPos + _goldBtnOriPos) / 2;
        btnGoldbuy.LocalPosition = btnDiamondbuy.Active ? _moneyBtnOriPos : middle;
        btnDiamondbuy.LocalPosition = btnGoldbuy.Active ? _goldBtnOriPos : middle;
    }

    private PYXKelmMsgbox Ask(int text, SingleOffer offer, int currency, string name) => SceneGlobal.RequestMsgbox_YesNo(
        GetUIString(text, GameData.GetRewardName(currency, 0), PriceOf(offer, currency).ToText(), name), isBuy: true);

    // A redraw while the question is open changes the choice, so what is paid for is the offer that was asked about.
    private IEnumerator coBuyChoice(int currency)
    {
        // The offer is held in a local from here on, and its own nID is paid for after the wait.
        if (GetItemSingleInfo(_curChoiceShopItemID) is not { } offer)
            yield break;
        if (!HeroPurchases.CanPay(currency, PriceOf(offer, currency)))
        {
            yield return HeroPurchases.coNotEnough(currency);
            yield break;
        }
        // A look bought with gold gets another question when its hero isn't owned yet. An unknown
        // skin gives null, which isn't equal to false, so the plain question is asked.
        var lacksHero = currency == Gold && Mode == eShopMode.Skin && offer is SingleShopItemInfo { nProductType: GameDef.REWARD_TYPE_SKIN } look
            && ManagerHero.Instance.GetSkin(look.nProductID2)?.GetIsHeroBought() == false;
        var box = Ask(lacksHero ? BuyItWithoutHero : BuyIt, offer, currency, offer.szName);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return coPay(offer.nID, currency);
    }

    /// <summary>
    /// Not an iterator itself: the tab and the kind of pack are looked up as soon as it is called,
    /// and the manager's coroutine is returned for the caller to run.
    /// </summary>
    private IEnumerator coPay(int id, int currency)
    {
        if (Mode != eShopMode.Cardpack)
            return ManagerShop.Instance.coBuyItem(id, currency, cbShopBuyEvent);
        // A gold purchase of something that isn't an item pack skips the pack page and shows its
        // contents in the reward panel. Money purchases go to cbGashaBuyEvent whatever they hold.
        var isHandedOver = currency == Gold && ManagerGashapon.Instance.GetItem(id) is { IsItemPack: false };
        return ManagerGashapon.Instance.coBuyItem(id, currency, isHandedOver ? cbGashaBuyEventNoItemPack : cbGashaBuyEvent);
    }

    /// <summary>The pop-up about a skill has buttons to buy it too. They buy its offer, whatever a redraw has chosen behind it.</summary>
    private IEnumerator cbBuySkill(MsgboxAck ack, int offerID)
    {
        if (ack is not (MsgboxAck.MoneyBuy or MsgboxAck.GoldBuy))
            yield break;
        // The offer and its skill are looked up by id again, since the offer may have gone while
        // the pop-up was open.
        if (ManagerShop.Instance.GetItem(offerID) is not { } offer || ManagerSkill.Instance.GetItem(offer.FindProductID()) is not { } skill)
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(NotOnSale));
            yield break;
        }
        var currency = ack == MsgboxAck.GoldBuy ? Gold : Money;
        if (!HeroPurchases.CanPay(currency, PriceOf(offer, currency)))
        {
            // Runs on the scene's own worker, so this coroutine ends at once instead of waiting as
            // coBuyChoice does.
            _ = SceneGlobal.Instance.CoroutineWorker + HeroPurchases.coNotEnough(currency);
            yield break;
        }
        var box = Ask(BuyIt, offer, currency, skill.Name);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return ManagerShop.Instance.coBuyItem(offer.nID, currency, null);
    }

    // The stall is drawn anew when the player comes back, with the pack still chosen.
    private void cbGashaBuyEvent(List<List<GashaBuyData>> list)
    {
        // All is true for an empty list too, so no packs and packs without cards both give the
        // message.
        if (list.All(static pack => pack.Count == 0))
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(NothingInIt));
        else
            LobbyWays.Open("itempack", list);
    }

    private void cbGashaBuyEventNoItemPack(List<List<GashaBuyData>> list)
    {
        foreach (var card in list.SelectMany(static pack => pack))
            ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_SHOP, new SingleReward(card.nType, card.nID, card.nCount, card.RewardReType, 0, card.RewardReCount));
        // Unlike cbGashaBuyEvent, this stays on the stall, so the redraw has to be asked for here.
        MarkUIDirty();
        if (ManagerReward.Instance.GetRewardCount(ManagerReward.TOTAL_REWARD_SHOP) == 0)
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(NothingInIt));
        else
            PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true);
    }
}
