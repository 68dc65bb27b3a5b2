/*
 * Fills the shelf of the open tab and keeps track of the chosen offer. A redraw calls
 * UpdateShopItemList, which finds the offers, has Fill draw a cell for each index and then settles
 * the choice through SetSelectItem. listed, listedMode and listedWords record what is on the shelf
 * now, so cells and the periodic check work against the same list. A touch reaches OnClickOffer,
 * which chooses an offer or, if it is chosen already, opens its hero or skill page.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// The lists of the tabs, and the offer that is chosen in them.
public sealed partial class PanelShop
{
    /// <summary>From this place on a hero lies below the window.</summary>
    private const int FirstHidden = 9;

    private static readonly Color SHOP_COLOR_DEFAULT = new(0, 80 / 255f, 116 / 255f);
    private static readonly Color SHOP_COLOR_POPULAR = new(158 / 255f, 47 / 255f, 80 / 255f);
    private static readonly Color SHOP_COLOR_CASH = new(90 / 255f, 0, 0.5f);

    /// <summary>
    /// Tabs without an entry leave the text blank when their list is empty.
    /// </summary>
    private static readonly Dictionary<eShopMode, int> emptyTexts = new()
    {
        [eShopMode.Skill] = 18,
        [eShopMode.Hero] = 20,
        [eShopMode.Skin] = 20,
        [eShopMode.Popular] = 19,
    };

    public PyxScrollView scvPackList = null!;
    public PyxScrollView scvSkillList = null!;
    public PyxScrollView scvHeroList = null!;
    public PyxScrollView scvSkinList = null!;
    public PyxScrollView scvHotList = null!;
    public SceneObject CardpackPage = null!;
    public SceneObject SkillPage = null!;
    public SceneObject HeroPage = null!;
    public SceneObject SkinPage = null!;
    public SceneObject PopularPage = null!;
    public Label lbItemInfo = null!;
    public Sprite bgItemInfo = null!;

    /// <summary>
    /// Cell indexes point into this list, so it may be replaced only together with the shelf's
    /// content.
    /// </summary>
    private IReadOnlyList<SingleOffer> listed = [];
    private eShopMode listedMode;

    /// <summary>What is being typed counts only when it is done.</summary>
    private string[] listedWords = [];
    private int _curChoiceShopItemID;

    /// <summary>
    /// Goes by listedMode and not by Mode, because Mode changes at once while the cells belong to
    /// the old tab until the redraw. The cash tab has no shelf.
    /// </summary>
    private PyxScrollView? Shelf => listedMode switch
    {
        eShopMode.Cardpack => scvPackList,
        eShopMode.Skill => scvSkillList,
        eShopMode.Hero => scvHeroList,
        eShopMode.Skin => scvSkinList,
        eShopMode.Popular => scvHotList,
        _ => null,
    };

    public void SetSelectItem(int itemID)
    {
        _curChoiceShopItemID = itemID;
        UpdateCurSelectItem();
        // The marks are set again on the cells, which also takes the mark off the offer chosen
        // before.
        Shelf?.UpdateContent((cell, index) => MarkChoice(cell, listed[index]));
    }

    /// <summary>
    /// Packs and other offers live in different managers, so an id has a meaning only together with
    /// the open tab.
    /// </summary>
    private static SingleOffer? GetItemSingleInfo(int itemID) =>
        Mode == eShopMode.Cardpack ? ManagerGashapon.Instance.GetItem(itemID) : ManagerShop.Instance.GetItem(itemID);

    /// <summary>
    /// The cells share one handler; which offer was touched comes from the parameter that Fill
    /// stores.
    /// </summary>
    private void BindShelves()
    {
        foreach (var shelf in (PyxScrollView[])[scvPackList, scvSkillList, scvHeroList, scvSkinList, scvHotList])
            shelf.Reposition((cell, _) => UIEvent(cell).onClick = OnClickOffer);
    }

    private void ShowPage()
    {
        // The order must follow eShopMode, whose numbers start at 1: index 0 is Cardpack. Cash is
        // 6 and matches no page, so the five pages are hidden then.
        foreach (var (index, page) in new[] { CardpackPage, SkillPage, HeroPage, SkinPage, PopularPage }.Index())
            page.Active = (eShopMode)(index + 1) == Mode;
    }

    private void UpdateShopItemList()
    {
        // Shelf depends on listedMode and FindOffers on listedWords, so both are set before they
        // are used.
        listedMode = Mode;
        listedWords = SearchWords;
        listed = FindOffers();
        bgItemInfo.Color = Mode switch { eShopMode.Popular => SHOP_COLOR_POPULAR, eShopMode.Cash => SHOP_COLOR_CASH, _ => SHOP_COLOR_DEFAULT };
        lbItemInfo.Text = listed.Count == 0 && emptyTexts.TryGetValue(Mode, out var text) ? GetUIString(text) : "";
        // A pack that has just been bought stays where the player found it.
        Shelf?.SetContent(listed.Count, Fill, keepPostiton: ManagerGashapon.Instance.lastBuyGashaID >= 1);
        // Must run before TakeWishedChoice, which wipes the remembered offer. The same goes for
        // the bought pack's id used just above.
        ScrollToRemembered();
        // An empty list gives 0 and chooses nothing; the buy buttons then stay hidden, as
        // OnPanelDirty left them. Otherwise the offer's comment replaces the text set above.
        if (TakeWishedChoice() is > 0 and var choice)
            SetSelectItem(choice);
    }

    private IReadOnlyList<SingleOffer> FindOffers() => Mode switch
    {
        eShopMode.Cardpack => ManagerGashapon.Instance.GetListByGroup(),
        eShopMode.Cash => [],
        _ => ManagerShop.Instance.GetLatestItemListByGroup(GroupOf(Mode), listedWords, _searchHeroMask),
    };

    private void ScrollToRemembered()
    {
        // The amount is a share of the list: place 9 of 20 gives (9 + 1) / 20 = 0.5, and the last
        // place gives 1. An offer that isn't found has place -1 and causes no scrolling.
        if (ShowsHeroes && listed.ToList().FindIndex(static offer => offer.nID == selectItemID) is >= FirstHidden and var place)
            Shelf!.SetDragAmount(0, (place + 1f) / listed.Count, updateScrollbars: false);
    }

    /// <summary>The pack just bought, else the hero just looked at, else the first offer.</summary>
    private int TakeWishedChoice()
    {
        var packs = ManagerGashapon.Instance;
        // The bought pack counts only on the pack tab, yet both memories are used up by the redraw
        // of whichever tab comes first. If 12 is wished and the list holds 5 and 8, the result is
        // 5.
        var wished = packs.lastBuyGashaID >= 1 && Mode == eShopMode.Cardpack ? packs.lastBuyGashaID : selectItemID;
        (packs.lastBuyGashaID, selectItemID) = (0, ShopState.NoItem);
        // What was the last of its kind is gone, and mustn't be offered again.
        return (listed.FirstOrDefault(offer => offer.nID == wished) ?? listed.ElementAtOrDefault(0))?.nID ?? 0;
    }

    private void Fill(SceneObject cell, int index)
    {
        var offer = listed[index];
        // OnClickOffer casts this back to SingleOffer, so it must be set for any cell that can be
        // touched.
        UIEvent(cell).parameter = offer;
        if (offer is not SingleShopItemInfo item)
        {
            cell.Get<GashaHandler>()!.SetGashaItem(offer.nID);
        }
        else if (cell.Get<SkillListShopHandler>() is { } skill)
        {
            skill.SetPrice(item.nMoneyPrice, item.nGoldPrice);
            skill.SetInfo(item.FindProductID(), item.bIsOpen);
            skill.SetRibbons(item);
        }
        else
        {
            cell.Get<ShopItemHandler>()!.SetShopItem(item, select: false);
        }
        // Marks by the choice of this moment; SetSelectItem corrects it when the redraw ends with
        // another offer.
        MarkChoice(cell, offer);
    }

    /// <summary>
    /// A cell must carry either an OfferCell or a skill handler.
    /// </summary>
    private void MarkChoice(SceneObject cell, SingleOffer offer)
    {
        if (cell.Get<OfferCell>() is { } shown)
            shown.IsSelect = offer.nID == _curChoiceShopItemID;
        else
            cell.Get<SkillListShopHandler>()!.IsSelect = offer.nID == _curChoiceShopItemID;
    }

    /// <summary>A second touch tells more about a hero or a skill.</summary>
    private void OnClickOffer(SceneObject cell)
    {
        var offer = (SingleOffer)UIEvent(cell).parameter!;
        // The first touch chooses. A further touch opens a page only if the cell shows a hero or a
        // known skill.
        if (offer.nID != _curChoiceShopItemID)
            SetSelectItem(offer.nID);
        else if (cell.Get<ShopItemHandler>() is { nHeroID: >= 1 } hero)
            OpenHero(hero);
        else if (cell.Get<SkillListShopHandler>() is { } shown && ManagerSkill.Instance.GetItem(shown.GetSkillID()) is { } skill)
            OpenSkill(skill, offer.nID);
    }

    /// <summary>
    /// Remembers the choice so that the redraw after the return can scroll to it and choose it
    /// again. A skinIndex of -1 is passed when the cell shows a hero without a look or the look is
    /// unknown.
    /// </summary>
    private void OpenHero(ShopItemHandler cell)
    {
        (isFromPanelShop, selectItemID) = (true, _curChoiceShopItemID);
        PanelFrame.panelFrameMode = eFrameMode.None;
        LobbyWays.Open("heroequip", new HeroEquipPram
        {
            HeroID = cell.nHeroID,
            skinIndex = cell.nSkinID > 0 ? ManagerHero.Instance.GetSkin(cell.nSkinID)?.indexInHero ?? -1 : -1,
            heroEqMode = PanelHeroEquip.eheroEqMode.None,
            entranceMode = PanelHeroEquip.eEntranceMode.Story,
            skinMode = PanelHeroEquip.eSkinShowMode.ForceShow,
        });
    }

    /// <summary>
    /// The callback keeps the offer's id, so the answer doesn't depend on _curChoiceShopItemID.
    /// </summary>
    private void OpenSkill(SingleSkill skill, int offerID) => PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, true, new ShowSkillParam
    {
        title = skill.Name,
        content = GameData.Instance.GetSkillFormatDes(skill.ID, null),
        ID = skill.ID,
        showType = SkillShowMode.Equip,
        callBack = ack => cbBuySkill(ack, offerID),
    });
}
