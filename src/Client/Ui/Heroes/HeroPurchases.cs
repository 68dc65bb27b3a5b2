using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>The steps of buying something for a hero. None of them changes a record: the server's news does.</summary>
public static class HeroPurchases
{
    public const int Money = GameDef.REWARD_TYPE_MONEY;
    public const int Gold = GameDef.REWARD_TYPE_GOLD;

    // Texts of the shop
    public const int BuyText = 1;
    public const int BuyWithoutHeroText = 9;
    private const int NotOnSaleText = 4;
    private const int SkinText = 13;

    private const int PayText = 12;
    private const int RuneSlotText = 16;
    private const int NeighboursFirstText = 42;

    public static bool CanPay(int currency, int price) =>
        price <= (currency == Gold ? ManagerPayStore.Instance.nTotalPoint : PlayerGlobal.Instance.Money);

    public static IEnumerator coNotEnough(int currency) =>
        currency == Gold ? MsgboxCase.Instance.coGoldNotEnough() : MsgboxCase.Instance.coRewardNotEnough(currency);

    /// <summary>The shop's question about one of its goods.</summary>
    public static string Question(int currency, int price, string goods, int text = BuyText) =>
        GameData.GetUIString(PanelUiDefine.PANEL_SHOP, text, GameData.GetRewardName(currency, 0), price.ToText(), goods);

    /// <summary>Asks about a page or a slot.</summary>
    /// <param name="goodsText">Its name among the loadout's texts.</param>
    public static PYXKelmMsgbox AskToPay(int currency, int price, int goodsText) => SceneGlobal.RequestMsgbox_YesNo(
        GameData.GetCommonString(PayText, $"{GameData.GetRewardName(currency, 0)} x {price.ToText()}", GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, goodsText)),
        true);

    /// <summary>Orders a page or a slot.</summary>
    public static IEnumerator coHeroCommand(int operation, int heroID, int argument, Action? onDone = null) =>
        MsgboxCase.coAskServer(new CallBackSimpleCommand3(Protocol.CSIMP_CMD_HERO, operation, heroID, argument), onDone);

    public static IEnumerator UnlockRuneSlot(int heroID, int slot)
    {
        var heroes = ManagerHero.Instance;
        if (!RuneSlots.HasNeighbours(heroes.RuneSlotLimit, slot))
        {
            yield return SceneGlobal.RequestMsgbox_Warning(GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, NeighboursFirstText), -1);
            yield break;
        }
        // Each slot has a feature, without which it would stay closed although it is paid for.
        if (!LobbyWays.Passes(slot + 1))
            yield break;
        var box = AskToPay(Money, heroes.GetSlotPrice(slot), RuneSlotText);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return coHeroCommand(HERO_ACK.BUY_RUNE_SLOT_USE_MONEY, heroID, slot);
    }

    public static SingleShopItemInfo? OfferOf(SingleSkin skin) =>
        ManagerShop.Instance.GetItemByRewardType(GameDef.REWARD_TYPE_SKIN, skin.ID, SingleShopItemInfo.SHOP_TYPE_SKIN);

    public static string NameOfSkin(SingleShopItemInfo offer) => GameData.GetUIString(PanelUiDefine.PANEL_SHOP, SkinText) + ":" + offer.szName;

    public static void SayNotOnSale() => SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_SHOP, NotOnSaleText));

    public static ShopBuyData? FirstOf(List<List<ShopBuyData>> bought) => bought.SelectMany(static group => group).FirstOrDefault();

    /// <summary>The pop-up that unveils a new hero or skin.</summary>
    public static void GetReward(ShopBuyData bought) => Shop.PanelShop.GetReward(bought.nType, bought.nID, bought.nCount);

    /// <summary>Goes back to the shop when the shop has opened this screen; else false.</summary>
    public static bool BackToShop() => ShopState.Instance.ReturnToShop((int)SubSceneShop.shopMode);
}
