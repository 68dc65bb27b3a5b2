/*
 * Handles buying from the loadout screen. UpdatePageOffer and UpdateHeroOffer set the price
 * buttons, whose taps lead to a check with CanPay, a question to the player and then the order.
 * Heroes, skins and skills are ordered through ManagerShop, pages through coHeroCommand, and a
 * weapon slot by a command that isn't waited for. Pages are sold in order, so the selection moves
 * to the first missing one before the question.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Heroes.HeroPurchases;

namespace Runemarch.Client.Ui.Heroes;

// What is sold here: the hero, its skins and summoner skills through the shop, and further pages by a command of their own.
public sealed partial class PanelHeroEquip
{
    /// <summary>A kind of page: its operation, its columns of the price table, and its texts.</summary>
    private sealed record PageGoods(int Operation, int MoneyColumn, int GoldColumn, int Name, int Title, int Content)
    {
        /// <summary>
        /// Whatever isn't Gold is priced from the money column.
        /// </summary>
        public int Price(int currency) => GameData.GetUseNumValue(currency == Gold ? GoldColumn : MoneyColumn, 0);
    }

    private const int WeaponSlotText = 15;
    private const int SkillNotOnSaleText = 18;

    // Added to the number of the page that is ordered
    private const int ForGold = 256;
    private const int ForMoney = 512;

    /// <summary>The slot that is ordered stands in the byte above its page.</summary>
    private const int PerSlot = 256;

    private static readonly PageGoods weaponPages =
        new(HERO_ACK.BUY_WEAPON_PGAE, UseNumGameData.USE_NUM_TYPE_WEAPON_PAGE_MONEY, UseNumGameData.USE_NUM_TYPE_WEAPON_PAGE_GOLD, Name: 32, Title: 24, Content: 25);

    private static readonly PageGoods runePages =
        new(HERO_ACK.BUY_RUNE_PAGE, UseNumGameData.USE_NUM_TYPE_RUNE_PAGE_MONEY, UseNumGameData.USE_NUM_TYPE_RUNE_PAGE_GOLD, Name: 33, Title: 28, Content: 29);

    /// <summary>The prices of a page.</summary>
    public BuyingComponet BuyingInfo = null!;

    /// <summary>The prices of the hero or of a skin.</summary>
    public BuyingComponet BuyingHero = null!;
    public SceneObject fxUnlockTab = null!;
    public SceneObject fxUnlockWeaponSlot = null!;

    /// <summary>
    /// The skill tab gets the weapon goods too, but UpdatePageOffer hides the prices there.
    /// </summary>
    private PageGoods Goods => IsRuneTab ? runePages : weaponPages;

    /// <summary>
    /// The slot must be an index of btnOnWeapon. coSellSlot doesn't play this effect, as it gets no
    /// answer to its order.
    /// </summary>
    public void FxUnlockWeaponSlot(int slot)
    {
        fxUnlockWeaponSlot.Position = btnOnWeapon[slot].Object.Position;
        Restart(fxUnlockWeaponSlot);
    }

    /// <summary>None when the box was closed.</summary>
    private static int? CurrencyOf(MsgboxAck ack) => ack switch
    {
        MsgboxAck.MoneyBuy => Money,
        MsgboxAck.GoldBuy => Gold,
        _ => null,
    };

    private void BindPurchases()
    {
        UIEvent(BuyingInfo._btnMoney).runClick = _ => OnClickPay(Money);
        UIEvent(BuyingInfo._btnGold).runClick = _ => OnClickPay(Gold);
        UIEvent(lockedRunePageBG).runClick = _ => coOfferPage();
        // Money buys only the hero; UpdateHeroOffer marks the money price as not offered when a
        // skin is for sale.
        UIEvent(BuyingHero._btnMoney).runClick = _ => OnBuyHero(Money, BuyingHero.MoneyPrice);
        // Gold buys whichever is missing, and the skin comes first: the hero is sold here only
        // while the skin in view is owned.
        UIEvent(BuyingHero._btnGold).runClick = _ => Skin.isBought ? OnBuyHero(Gold, BuyingHero.GoldPrice) : BuySkinMsgBox(Skin);
    }

    /// <summary>Under a page stand the buttons that fill it, or its prices.</summary>
    private void UpdatePageOffer()
    {
        BuyingInfo.SetPrice(Goods.Price(Money), Goods.Price(Gold));
        // On the skill tab both the prices and the fill buttons are hidden, since HasPage is false
        // there.
        BuyingInfo.SetActive(_heroEqMode != eheroEqMode.Skill && !HasPage);
        showGroupWear(HasPage);
    }

    /// <summary>
    /// Offers nothing outside the story. A skin not yet owned comes before the hero, and the hero
    /// is offered only beside its first skin, while it is unowned and on sale.
    /// </summary>
    private void UpdateHeroOffer(SingleHero hero)
    {
        var offer = !IsStory ? null
            : !Skin.isBought ? OfferOf(Skin)
            : _currentSkinPage == 0 && !hero.isBought && ManagerShop.Instance.GetItemByHero(hero.ID) is { bIsNoSale: false } ofHero ? ofHero
            : null;
        if (offer is not null)
            BuyingHero.SetPrice(Skin.isBought ? hero.GetSellMoneyPrice : BuyingComponet.NotOffered, offer.nGoldPrice);
        BuyingHero.SetActive(offer is not null);
    }

    /// <summary>
    /// Not an iterator itself: it picks one of three coroutines and hands it back to be run.
    /// </summary>
    private IEnumerator OnClickPay(int currency)
    {
        var price = currency == Gold ? BuyingInfo.GoldPrice : BuyingInfo.MoneyPrice;
        if (!CanPay(currency, price))
            return coNotEnough(currency);
        return !IsRuneTab && WeaponPage is { } page ? coSellSlot(page, currency, price) : coSellPage(currency, price);
    }

    /// <summary>Whichever locked page is looked at, the next one is sold.</summary>
    private IEnumerator coSellPage(int currency, int price)
    {
        // PageCount is the number of the first missing page: with pages 0 and 1 it is 2. coBuyPage
        // later orders whatever page is selected.
        SetSelectPage(PageCount);
        var box = AskToPay(currency, price, Goods.Name);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return coBuyPage(currency);
    }

    /// <summary>The page's next slot. The order has no answer but the hero's news.</summary>
    private IEnumerator coSellSlot(SingleEquipWeapon page, int currency, int price)
    {
        var box = AskToPay(currency, price, WeaponSlotText);
        yield return box;
        if (box.ack != MsgboxAck.Yes)
            yield break;
        var operation = currency == Gold ? HERO_ACK.BUY_WEAPON_SLOT_USE_GOLD : HERO_ACK.BUY_WEAPON_SLOT_USE_MONEY;
        // Page and slot share one number. For page 1 with four slots it is 1 + 4 * 256 = 1025, and
        // 4 is the index of the slot to be added.
        NetSenderGlobal.Instance.SendSimpleCommand3(Protocol.CSIMP_CMD_HERO, operation, Hero!.ID, WeaponPageID + page.SlotLimit * PerSlot);
        MarkUIDirty();
    }

    /// <summary>
    /// Here one box offers both currencies, so whether the player can pay is checked only after the
    /// choice. A closed box ends it.
    /// </summary>
    private IEnumerator coOfferPage()
    {
        SetSelectPage(PageCount);
        var box = SceneGlobal.RequestMsgbox_PayMoneyOrDiamond(GetUIString(Goods.Title), GetUIString(Goods.Content), Goods.Price(Money), Goods.Price(Gold));
        yield return box;
        if (CurrencyOf(box.ack) is { } currency)
            yield return CanPay(currency, Goods.Price(currency)) ? coBuyPage(currency) : coNotEnough(currency);
    }

    /// <summary>
    /// The new page must be selected already, as both the order and the effect use PageID. Page 2
    /// is ordered as 258 for gold and as 514 for money.
    /// </summary>
    private IEnumerator coBuyPage(int currency) => coHeroCommand(Goods.Operation, Hero!.ID, PageID + (currency == Gold ? ForGold : ForMoney), () =>
    {
        fxUnlockTab.Position = Tabs[PageID].tab.Object.Position;
        Restart(fxUnlockTab);
        MarkUIDirty();
    });

    private IEnumerator OnBuyHero(int currency, int price)
    {
        // Ends without a word when there is no hero or the hero is owned already.
        if (Hero is not { isBought: false } hero)
            yield break;
        if (!CanPay(currency, price))
        {
            yield return coNotEnough(currency);
            yield break;
        }
        var box = SceneGlobal.RequestMsgbox_YesNo(Question(currency, price, hero.Name), true);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return ManagerShop.Instance.coBuyItem(hero.ID, currency, cbShopBuyEvent);
        MarkUIDirty();
    }

    /// <summary>
    /// Skins are sold for gold only. The question has another text when the player doesn't own the
    /// hero that the skin belongs to.
    /// </summary>
    private IEnumerator BuySkinMsgBox(SingleSkin skin)
    {
        if (OfferOf(skin) is not { } offer)
        {
            SayNotOnSale();
            yield break;
        }
        if (!CanPay(Gold, offer.nGoldPrice))
        {
            yield return coNotEnough(Gold);
            yield break;
        }
        var box = SceneGlobal.RequestMsgbox_YesNo(Question(Gold, offer.nGoldPrice, NameOfSkin(offer), skin.GetIsHeroBought() ? BuyText : BuyWithoutHeroText));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return ManagerShop.Instance.coBuyItem(offer.nID, Gold, cbShopBuyEvent, isSkinCheck: true);
    }

    private void cbShopBuyEvent(List<List<ShopBuyData>> list)
    {
        MarkUIDirty();
        // Looks at the first thing bought only, and the pattern turns away null as well. The
        // redraw has been asked for by then, so it happens in each case.
        if (FirstOf(list) is not { nType: GameDef.REWARD_TYPE_HERO or GameDef.REWARD_TYPE_SKIN } bought)
            return;
        GetReward(bought);
        // Once true it stays true: buying for the lobby's chosen hero later doesn't take it back.
        _isBackToHome |= PanelLobby.ChooseHeroID != Hero!.ID;
    }

    /// <summary>
    /// Gets the answer given in the skill's details, where OnClickSkillInfo passes it as the
    /// callback. Closing them without a choice buys nothing.
    /// </summary>
    private IEnumerator cbBuySkill(MsgboxAck ack, int skillID)
    {
        if (CurrencyOf(ack) is not { } currency)
            yield break;
        // Both are needed further down: the offer for price and order, the skill for its name in
        // the question.
        if (ManagerShop.Instance.GetItemBySkill(skillID) is not { } offer || ManagerSkill.Instance.GetItem(skillID) is not { } skill)
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(SkillNotOnSaleText));
            yield break;
        }
        var price = currency == Gold ? offer.nGoldPrice : offer.nMoneyPrice;
        if (!CanPay(currency, price))
        {
            // Not waited for: the skill's details close before the way to the shop is taken.
            _ = SceneGlobal.Instance.CoroutineWorker + coNotEnough(currency);
            yield break;
        }
        var box = SceneGlobal.RequestMsgbox_YesNo(Question(currency, price, skill.Name), true);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return ManagerShop.Instance.coBuyItem(offer.nID, currency, null);
    }
}
