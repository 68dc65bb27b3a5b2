/*
 * Keeps one entry for each pack, first built from the tables and then overwritten with the terms
 * that the server sends. What the shop lists, counts as new or marks as seen is drawn from the
 * open entries each time it is asked for. A purchase runs as a coroutine that reads the packs out
 * of the reply, shuffles them and hands them to the caller. Packs given elsewhere wait in a store
 * of their own until they are taken for opening.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The card packs on offer, their purchase, and packs that were given elsewhere until the player has opened them.</summary>
public sealed class ManagerGashapon
{
    private const int PackPage = 1;
    private const int YouGot = 3;

    /// <summary>
    /// Has no factory, unlike the other managers here, so that ForgetPacks can tell whether a
    /// manager exists without making one.
    /// </summary>
    private static readonly WorldValue<ManagerGashapon?> _instance = new();

    private readonly WaitingPacks<GashaBuyData> _waiting = new(static card => card.nType);
    private readonly List<SingleGashaponInfo> _itemList = [];
    private SeenOffers _newGashsViewedList = new(PackPage);

    private ManagerGashapon() => Init();

    public delegate void cbGashaEvent(List<List<GashaBuyData>> list);

    public static ManagerGashapon Instance => _instance.Value ??= new ManagerGashapon();

    /// <summary>The shop keeps this pack chosen over its next redraw.</summary>
    public int lastBuyGashaID { get; set; }

    public bool GashaWaitPlay => !_waiting.IsEmpty;

    public void Init()
    {
        _itemList.Clear();
        // Ids run from 1 to the highest in the table, and gaps are skipped.
        _itemList.AddRange(Enumerable.Range(1, GashaponDataPacket.Instance.GetMaxID())
            .Where(static id => GameData.Instance.GetGashaponData(id) is not null)
            .Select(static id => new SingleGashaponInfo(id)));
        _waiting.Clear();
    }

    public void InitNewGashsViewedList() => _newGashsViewedList = new SeenOffers(PackPage);

    public void Reload() => _itemList.ForEach(static pack => pack.Reload());

    public void AddItem(SingleGashaponInfo info)
    {
        // A known pack keeps its object and takes over the new terms; an unknown one is reloaded
        // and appended.
        if (GetItem(info.nID) is { } pack)
        {
            pack.TakeTerms(info);
            return;
        }
        info.Reload();
        _itemList.Add(info);
    }

    /// <summary>It stays listed until the server closes it.</summary>
    public void DelItem(int itemID) => GetItem(itemID)?.Reload();

    /// <summary>
    /// AddItem appends, so the list need not be in id order and is searched from the front.
    /// </summary>
    public SingleGashaponInfo? GetItem(int nID) => _itemList.Find(pack => pack.nID == nID);

    /// <summary>All packs are listed together, whatever their group.</summary>
    public List<SingleGashaponInfo> GetListByGroup(int group = SingleShopItemInfo.SHOP_TYPE_PACK) =>
        SingleOffer.Arrange(_itemList.Where(static pack => pack.bIsOpen));

    public int GetNewGashsCount() => _newGashsViewedList.CountNew(Listed(static pack => pack.IsAnnounced));

    public void SetGashaViewedInfo(int group = SingleShopItemInfo.SHOP_TYPE_PACK) => _newGashsViewedList.See(Listed(static pack => pack.IsAnnounced));

    public void SaveGashaViewedInfo(int shopmode) => _newGashsViewedList.Save(shopmode);

    public byte[]? GetGashaViewedInfo(int ShopIndex) => ClientPrefs.GetNewProductsViewedInfo(ShopIndex);

    /// <summary>Sales count as new again.</summary>
    public void ResetGashaViewedInfo()
    {
        _newGashsViewedList.Forget(Listed(static pack => pack.bIsSaleOffItem));
        SaveGashaViewedInfo(PackPage);
    }

    /// <param name="cbEvent">Shows the opened packs; without it a box says that they have come.</param>
    public IEnumerator coBuyItem(int id, int priceType, cbGashaEvent? cbEvent)
    {
        if (!Purchase.MayBegin())
            yield break;
        // Set before the server answers, so the pack stays chosen even when the purchase fails.
        lastBuyGashaID = id;
        var purchase = Purchase.coRequest(Protocol.CMD_GASHA_BUY, id, priceType);
        yield return purchase;
        // Without a good reply neither the callback nor the box is reached.
        if (PyxCoroutine.GetResult<FlashAsyncResponse>(purchase) is not { } reply)
            yield break;

        var packs = ReadPacks(() => reply.Left, reply.ReadUInt8, reply.ReadInt32);
        // Makes as many random swaps as there are packs, three for three packs; a swap may draw
        // the same place twice and change nothing. Only the order of the packs changes, not the
        // cards within one. An empty list draws no number.
        for (var left = packs.Count; left > 0; left--)
        {
            var (one, other) = (PyxRandom.Randint(packs.Count), PyxRandom.Randint(packs.Count));
            (packs[one], packs[other]) = (packs[other], packs[one]);
        }
        if (cbEvent is not null)
            cbEvent(packs);
        else
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_SHOP, YouGot));
    }

    public void AddWaitPlayGashaList(List<List<GashaBuyData>> myList) => _waiting.Add(myList);

    public List<List<GashaBuyData>> NextPlayPack() => _waiting.Take();

    /// <summary>The next player must not find the packs. Before the first tables there is no manager, and none must be made of nothing.</summary>
    public static void ForgetPacks()
    {
        // Reads the value itself, because Instance would build a manager, and its Init needs the
        // tables.
        if (_instance.Value is not { } packs)
            return;
        packs._waiting.Clear();
        packs.lastBuyGashaID = 0;
    }

    /// <summary>
    /// Arguments are evaluated as written, so their order is the order in the reply: one byte for
    /// the type, then three integers. Swapping two of them would misread the card and all that
    /// follows.
    /// </summary>
    internal static List<List<GashaBuyData>> ReadPacks(Func<int> left, Func<byte> readByte, Func<int> readInt) => Purchase.ReadGroups(
        left, readByte, () => new GashaBuyData(nType: readByte(), nID: readInt(), nCount: readInt(), RewardReCount: readInt()));

    private IEnumerable<int> Listed(Func<SingleGashaponInfo, bool> test) => GetListByGroup().Where(test).Select(static pack => pack.nID);
}
