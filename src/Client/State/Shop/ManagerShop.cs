/*
 * Holds the offers in order of id, built from the tables and then updated by what the server
 * sends. A page's list is worked out on each call from the offers that are open and whose product
 * the player still lacks, and the counts of new offers rest on the same list. Pages and groups are
 * translated into each other through one array, and each page but that of the packs has its own
 * record of what was seen. A purchase runs as a coroutine: it asks the server, reads the goods,
 * shows them, then refreshes the open panels and goes back to the shop if the player came from
 * there.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using static Runemarch.Client.State.SingleShopItemInfo;

namespace Runemarch.Client.State;

/// <summary>The offers of the shop but for its packs: what is listed, what the player hasn't seen yet, and the purchase.</summary>
public sealed class ManagerShop
{
    private const int PackPage = 1;
    private const int HeroPage = 3;
    private const int SkinPage = 4;
    private const int CashPage = 6;
    private const int YouGot = 3;

    /// <summary>The group of each page, from page 1 on.</summary>
    private static readonly int[] groupOfPage = [SHOP_TYPE_PACK, SHOP_TYPE_SKILL, SHOP_TYPE_HERO, SHOP_TYPE_SKIN, SHOP_TYPE_HOT, SHOP_TYPE_STAGE];

    private static readonly WorldValue<ManagerShop> _instance = new(static () => new ManagerShop());

    /// <summary>
    /// Sorted by id: Init fills it in rising order and AddItem inserts at the right place.
    /// </summary>
    private readonly List<SingleShopItemInfo> _itemList = [];
    /// <summary>
    /// Keyed by page, not by group; SeenOf translates.
    /// </summary>
    private readonly Dictionary<int, SeenOffers> _newItemsViewedList = [];

    private ManagerShop()
    {
        Init();
        InitNewItemsViewedList();
    }

    public delegate void cbShoppingEvent(List<List<ShopBuyData>> list);

    public static ManagerShop Instance => _instance.Value;

    public void Init()
    {
        _itemList.Clear();
        // Ids run from 1 upwards, which gives the list its order; ids without a table row are
        // skipped.
        _itemList.AddRange(Enumerable.Range(1, ShopDataPacket.Instance.GetMaxID())
            .Where(static id => GameData.Instance.GetShopData(id) is not null)
            .Select(static id => new SingleShopItemInfo(id)));
    }

    public void InitNewItemsViewedList()
    {
        // Fills pages 2 to 6. Page 1 gets no record, so calls for the packs' group find none and
        // do nothing here.
        for (var page = PackPage + 1; page <= CashPage; page++)
            _newItemsViewedList[page] = new SeenOffers(page);
    }

    public void Reload() => _itemList.ForEach(static item => item.Reload());

    /// <summary>Takes what the server says of an offer. One that the tables lack is made of that alone.</summary>
    public void AddItem(SingleShopItemInfo info)
    {
        if (GetItem(info.nID) is { } item)
        {
            // The object stays the same, so whoever holds it sees the new terms. The product is
            // copied apart from them.
            item.TakeTerms(info);
            (item.nProductType, item.nProductID1, item.nProductID2) = (info.nProductType, info.nProductID1, info.nProductID2);
            return;
        }
        info.Reload();
        // Goes behind the last offer with a lower id: with 1, 2 and 5 known, 4 lands at index 2.
        // If none is lower, -1 + 1 puts it at the front.
        _itemList.Insert(_itemList.FindLastIndex(known => known.nID < info.nID) + 1, info);
    }

    /// <summary>It stays listed until the server closes it.</summary>
    public void delItem(int itemID) => GetItem(itemID)?.Reload();

    public SingleShopItemInfo? GetItem(int id) => RecordList.Find(_itemList, id, static item => item.nID);

    /// <summary>
    /// Closed offers and things already owned are included. Group 0, which GetGroupByShopMode gives
    /// for a page without a group, yields an empty list.
    /// </summary>
    public List<SingleShopItemInfo> GetListByGroup(int group) => _itemList.FindAll(item => group > 0 && item.nGroup == group);

    /// <summary>What a page lists: open offers of things that the player lacks.</summary>
    /// <param name="matchStar">Words that a hero's name must hold.</param>
    /// <param name="heroMask">Kinds that a hero must all be of.</param>
    public List<SingleShopItemInfo> GetLatestItemListByGroup(int group, string[]? matchStar = null, EnumHeroTypeFlags heroMask = 0)
    {
        return SingleOffer.Arrange(GetListByGroup(group).Where(item => item.bIsOpen && IsWanted(item.FindProductID())));

        // A product that its manager doesn't know fails the pattern and is hidden, like one
        // already owned. Groups without a case of their own list every open offer, and only heroes
        // and skins heed the search words and the mask.
        bool IsWanted(int product) => group switch
        {
            SHOP_TYPE_HERO => ManagerHero.Instance.GetItem(product) is { isBought: false } hero && Fits(hero),
            SHOP_TYPE_SKIN => ManagerHero.Instance.GetSkin(product) is { isBought: false } skin && Fits(skin.Hero),
            SHOP_TYPE_SKILL => ManagerSkill.Instance.GetItem(product) is { State: false },
            _ => true,
        };

        // All bits of the mask must be set: a mask of 6 lets 7 through but not 2, and 0 lets every
        // hero through.
        bool Fits(SingleHero? hero) => hero is not null && (hero.TypeFlag & heroMask) == heroMask && (matchStar is null || hero.IsMatch(matchStar));
    }

    /// <summary>
    /// Searches only what the page would list, so a closed offer or a thing already owned gives
    /// null.
    /// </summary>
    public SingleShopItemInfo? GetItemByRewardType(int rewardType, int rewardID, int itemGroup) => GetLatestItemListByGroup(itemGroup)
        .Find(item => item.nProductType == rewardType && (item.nProductID1 == rewardID || item.nProductID2 == rewardID));

    public SingleShopItemInfo? GetItemByHero(int heroId) => GetItemByRewardType(GameDef.REWARD_TYPE_HERO, heroId, SHOP_TYPE_HERO);

    public SingleShopItemInfo? GetItemBySkill(int skillId) => GetItemByRewardType(GameDef.REWARD_TYPE_SKILL, skillId, SHOP_TYPE_SKILL);

    public SingleShopItemInfo? GetItemByStageID(int stageID) => GetItemByRewardType(GameDef.REWARD_TYPE_STAGE, stageID, SHOP_TYPE_STAGE);

    /// <summary>
    /// An unknown group gives 0, as IndexOf returns -1; the third group gives page 3.
    /// </summary>
    public int GetShopModeByGroup(int group) => Array.IndexOf(groupOfPage, group) + 1;

    /// <summary>
    /// Not a full inverse of GetShopModeByGroup: the stage group maps to 6, but 6 gives 0 here.
    /// </summary>
    public int GetGroupByShopMode(int shopmode) => shopmode is >= PackPage and < CashPage ? groupOfPage[shopmode - 1] : 0;

    /// <summary>Packs are counted by their own manager.</summary>
    public int GetNewItemsCountByGroup(int itemGroup) => SeenOf(itemGroup)?.CountNew(Products(itemGroup, static item => item.IsAnnounced)) ?? 0;

    /// <summary>
    /// The packs' group adds 0, since it has no record on this side.
    /// </summary>
    public int GetAllLatestNewItemsCount() => groupOfPage.Where(static group => group != SHOP_TYPE_STAGE).Sum(GetNewItemsCountByGroup);

    public void SetItemsViewedInfo(int group) => SeenOf(group)?.See(Products(group, static item => item.IsAnnounced));

    public void SaveItemsViewedInfo(int shopmode) => _newItemsViewedList.GetValueOrDefault(shopmode)?.Save(shopmode);

    public byte[]? GetItemsViewedInfo(int ShopIndex) => ClientPrefs.GetNewProductsViewedInfo(ShopIndex);

    /// <summary>Sales count as new again.</summary>
    public void ResetItemsViewedInfo()
    {
        // Pages 2 to 5. The records must exist by now, which the constructor sees to.
        for (var page = PackPage + 1; page < CashPage; page++)
        {
            _newItemsViewedList[page].Forget(Products(GetGroupByShopMode(page), static item => item.bIsSaleOffItem));
            SaveItemsViewedInfo(page);
        }
    }

    /// <param name="cbEvent">Shows what was bought; without it a box says so.</param>
    /// <param name="isSkinCheck">A hero's page that the shop has opened returns to the looks, not to the heroes.</param>
    public IEnumerator coBuyItem(int id, int priceType, cbShoppingEvent? cbEvent, bool isSkinCheck = false)
    {
        if (!Purchase.MayBegin())
            yield break;
        var purchase = Purchase.coRequest(Protocol.CMD_SHOP_BUY, id, priceType);
        yield return purchase;
        if (PyxCoroutine.GetResult<FlashAsyncResponse>(purchase) is not { } reply)
            yield break;

        // The named arguments are read in the order written, which must match the reply: 1, 2, 2,
        // 1 and 2 bytes, so 8 for each thing bought.
        var bought = Purchase.ReadGroups(() => reply.Left, reply.ReadUInt8, () => new ShopBuyData(
            nType: reply.ReadUInt8(), nID: reply.ReadUInt16(), nCount: reply.ReadUInt16(), nBackType: reply.ReadUInt8(), nBackNum: reply.ReadUInt16()));
        // The callback isn't waited for, while the box is yielded on before the panels are
        // refreshed.
        if (cbEvent is not null)
            cbEvent(bought);
        else
            yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_SHOP, YouGot, $"[FF0000]{GetItem(id)?.szName}[-]"));
        // Both panels may show what is now owned; one that isn't active is left alone.
        foreach (var panel in (string[])["Panel_shop", "Panel_hero_equip"])
        {
            if (PanelManager.Instance.PanelIsActive(panel))
                PanelManager.Instance.MarkPanelDirty(panel);
        }
        // The selection is dropped only when the shop was really returned to.
        if (ShopState.Instance.ReturnToShop(isSkinCheck ? SkinPage : HeroPage))
            ShopState.Instance.SelectItemID = ShopState.NoItem;
    }

    /// <summary>
    /// Null for the packs and for unknown groups, whose pages 1 and 0 have no entry; callers must
    /// allow for it.
    /// </summary>
    private SeenOffers? SeenOf(int group) => _newItemsViewedList.GetValueOrDefault(GetShopModeByGroup(group));

    /// <summary>
    /// Gives ids of products, not of offers, so what was seen is remembered by the thing sold.
    /// </summary>
    private IEnumerable<int> Products(int group, Func<SingleShopItemInfo, bool> test) =>
        GetLatestItemListByGroup(group).Where(test).Select(static item => item.FindProductID());
}
