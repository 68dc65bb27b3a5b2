/*
 * Takes the server's messages about the stores and the bonus games and writes them into the
 * manager of each. initShop registers the handlers; all but OnGashaOpen go through ReadParts,
 * where the kind of a part is either a fixed type of news or the id of the entry it describes.
 * Fields are read in the order in which they are written in the code, so that order is the layout
 * of the message.
 */
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// What is for sale, and the games of bonuses.
public sealed partial class NetReceiverGlobal
{
    private void initShop()
    {
        SetNetCallbackFunc(Protocol.PRT_PAY_STORE, OnPayStoreInfo);
        SetNetCallbackFunc(Protocol.PRT_ITEMMALL_SHOPDATA, OnShoppingMallData);
        SetNetCallbackFunc(Protocol.PRT_GASHA, OnGashaData);
        SetNetCallbackFunc(Protocol.PRT_GASHA_OPEN, OnGashaOpen);
        SetNetCallbackFunc(Protocol.PRT_LOGIN_BONUS, OnLoginBonus);
        SetNetCallbackFunc(Protocol.PRT_LOTTERY, OnLottery);
        SetNetCallbackFunc(Protocol.PRT_DAILY_BINUS, OnDailyBonus);
    }

    /// <summary>The player's gold, and what the store sells: a part that is marked as removed has nothing behind its mark.</summary>
    private static void OnPayStoreInfo(FlashResponseBase prt) => ReadParts(prt, (kind, isRemoved) =>
    {
        if (isRemoved)
            return;
        var store = ManagerPayStore.Instance;
        switch ((ManagerPayStore.eUpdateType)kind)
        {
            case ManagerPayStore.eUpdateType.PAYSTORE_SUBDATA_DEFINE_POINT:
                (store.nStorePoint, store.nFreePoint, store.bFirstPayState) = (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_BYTE() > 0);
                Mark("Panel_hero", "Panel_hero_equip", "Panel_weapon", "Panel_frame", "Panel_shop_cash");
                break;
            case ManagerPayStore.eUpdateType.PAYSTORE_SUBDATA_DEFINE_PAY_ITEMID:
                store.SetOnSellPayItem(prt.readC_BitArray());
                Mark("Panel_shop_cash");
                break;
            // Above MAX_SUB_DIRTY_TYPE the kind holds an item's number: MAX_SUB_DIRTY_TYPE + 5
            // sets the status of pay item 5.
            case > ManagerPayStore.eUpdateType.MAX_SUB_DIRTY_TYPE:
                store.SetPayItemStatus(kind - (int)ManagerPayStore.eUpdateType.MAX_SUB_DIRTY_TYPE, prt.ReadC_BYTE());
                Mark("Panel_shop_cash");
                break;
        }
    });

    private static void OnShoppingMallData(FlashResponseBase prt) => ReadParts(prt, (id, isRemoved) =>
    {
        if (isRemoved)
        {
            ManagerShop.Instance.delItem(id);
            return;
        }
        // An object initializer runs in the order in which it is written, so sorting these lines
        // would put numbers into the wrong fields. Only 1 opens the item; any other byte leaves it
        // closed.
        ManagerShop.Instance.AddItem(new SingleShopItemInfo(id)
        {
            nGroup = prt.ReadC_Int(),
            bIsOpen = prt.ReadC_BYTE() == 1,
            nProductType = prt.ReadC_Int(),
            nProductCount = prt.ReadC_Int(),
            nPriceType1 = prt.ReadC_Int(),
            nPrice1 = prt.ReadC_Int(),
            nProductID1 = prt.ReadC_Int(),
            nPriceType2 = prt.ReadC_Int(),
            nPrice2 = prt.ReadC_Int(),
            nProductID2 = prt.ReadC_Int(),
        });
    });

    private static void OnGashaData(FlashResponseBase prt) => ReadParts(prt, (id, isRemoved) =>
    {
        if (isRemoved)
        {
            ManagerGashapon.Instance.DelItem(id);
            return;
        }
        // The layout of a mall item without its group, product type and product ids.
        ManagerGashapon.Instance.AddItem(new SingleGashaponInfo(id)
        {
            bIsOpen = prt.ReadC_BYTE() == 1,
            nProductCount = prt.ReadC_Int(),
            nPriceType1 = prt.ReadC_Int(),
            nPrice1 = prt.ReadC_Int(),
            nPriceType2 = prt.ReadC_Int(),
            nPrice2 = prt.ReadC_Int(),
        });
    });

    private static void OnGashaOpen(FlashResponseBase prt)
    {
        // Anything but 0 in the first byte ends the handler before a pack is read or shown.
        if (prt.ReadC_BYTE() != 0)
            return;
        // Left is passed as a lambda so that ReadPacks can ask anew how much remains while it
        // reads.
        var packs = ManagerGashapon.ReadPacks(() => prt.Left, prt.ReadC_BYTE, prt.ReadC_Int);
        ShopState.Instance.ShowItemPack = true;
        ManagerGashapon.Instance.AddWaitPlayGashaList(packs);
    }

    private static void OnLoginBonus(FlashResponseBase prt) => ReadParts(prt, (kind, _) =>
    {
        const int table = 1;
        const int resets = 2;
        if (kind == table)
            ReadCardTable(prt, ManagerLoginBonusCard.Instance);
        else if (kind == resets)
            ManagerLoginBonusCard.Instance.SetResetCount(prt.ReadC_Int());
        else
            return;
        Mark("Panel_login_bonus");
    });

    private static void ReadCardTable(FlashResponseBase prt, ManagerLoginBonusCard game)
    {
        game.SetPickCount(prt.ReadC_Int());
        game.SetResetCount(prt.ReadC_Int());
        game.SetResetTime(prt.ReadC_LONGLONG());
        game.ClearBonusCard();
        // Named arguments are evaluated where they stand in the call, not where the method
        // declares them, so each card is read in the order written here.
        for (var card = 0; card < ManagerLoginBonusCard.MAX_DAILY_BONUS_CARD_NUM; card++)
            game.SetBonusCard(prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int(), state: prt.ReadC_Int(), rewardCraftNum: prt.ReadC_Int());
        // The pick count is in the message twice, before and after the cards. Both have to be
        // read, or the state would be taken from the wrong place.
        game.SetPickCount(prt.ReadC_Int());
        game.SetState((ManagerLoginBonusCard.eBonusState)prt.ReadC_Int());
        game.SetPlayerCardInit();
    }

    private static void OnLottery(FlashResponseBase prt) => ReadParts(prt, (kind, _) =>
    {
        if (kind != 1)
            return;
        var wheel = ManagerLottery.Instance;
        (wheel.PickCharged, wheel.PickCount, wheel.Free) = (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_BYTE());
        // A card has six numbers here, one more than a login card: idx comes last.
        for (var card = 0; card < ManagerLottery.MAX_LOTTERY_CARD_NUM; card++)
            wheel.SetBonusCard(prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int(), state: prt.ReadC_Int(), rewardCraftNum: prt.ReadC_Int(), idx: prt.ReadC_Int());
        Mark("Panel_lottery");
    });

    private static void OnDailyBonus(FlashResponseBase prt)
    {
        ReadParts(prt, (group, _) =>
        {
            // The kind is the calendar's group. A group seen for the first time is appended, so
            // the order of arrival decides which waiting bonus GetUnTakeIndex finds first. With
            // rows for days 1, 2 and 3 and NextIndex 1, LastDay 1 leaves nothing to take, while
            // LastDay 2 makes the second row wait.
            var progress = ManagerDailyBonus.Instance.GetDailyBouns(group, create: true)!;
            (progress.LastDay, progress.NextIndex) = (prt.ReadC_Int(), prt.ReadC_Int());
        });
        Mark("PANEL_daily_bonus", "Panel_lobby");
    }
}
