/*
 * Keeps one hero and the index of one of its skins, and draws both whenever the panel is marked
 * dirty. OnSetActive has to bring a HeroStatusPram with a known hero first; until then a redraw
 * does nothing. A turned page comes back through OnSkinPageChanged, which moves the index and asks
 * for a redraw. Purchases run as coroutines that wait for a yes-or-no box and then for the shop,
 * whose callbacks mark the panel dirty so that locks and prices follow the new state.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Shop;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>A page about one hero: ratings, skills and story, the skins to leaf through, and the prices of what the player lacks.</summary>
public sealed class PanelHeroStatus : PanelAnimate
{
    public const string PanelName = "Panel_hero_status";

    /// <summary>
    /// Filled with the currency's name, the price and the hero's name, in that order.
    /// </summary>
    private const int BuyText = 9;
    private const int BoughtText = 10;

    public SceneObject thisPanel = null!;
    public SceneObject page_topAnchor = null!;
    public SceneObject btnGoBack = null!;
    public Curve curvePanelIn = Curve.Line(0, 0, 1, 1);

    public HeroBigHandler heroBigHandler = null!;
    public UIPageView pvSkinPage = null!;
    public SceneObject BtnSkinNext = null!;
    public SceneObject BtnSkinBefore = null!;

    public Label labelHeroType = null!;
    public Label labelHealth = null!;
    public Label labelAbilityPower = null!;
    public Label labelAttackPower = null!;
    public Label labelOperationDifficulty = null!;

    /// <summary>The passive skill first.</summary>
    public SkillListHandler[] skillHandler = [];
    public PyxScrollView pageStory = null!;

    /// <summary>The hero's prices.</summary>
    public BuyingComponet BtnGroup = null!;

    private SingleHero? Hero;
    /// <summary>
    /// Index into the hero's SkinList; 0 stands for the hero itself, higher ones for its further
    /// skins.
    /// </summary>
    private int _skinPage;
    private bool isOfferingSkin;

    /// <summary>A hero's screen that the shop had opened has just returned to the shop.</summary>
    public static bool isFromHeroStatus => ShopState.Instance.IsFromHeroStatus;

    /// <summary>
    /// Needs Hero to be set and _skinPage to lie within its list, which OnSetActive sees to by
    /// refusing a hero without skins.
    /// </summary>
    private SingleSkin Skin => Hero!.SkinList[_skinPage];

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_HERO_STATUS);
        UIEvent(btnGoBack).onClick = _ => GoBack();
        UIEvent(heroBigHandler).onClick = _ => GoHeroBuy();
        UIEvent(BtnSkinNext).onClick = _ => pvSkinPage.GoNextPage(-1);
        UIEvent(BtnSkinBefore).onClick = _ => pvSkinPage.GoPrevPage(-1);
        // The price is read at the click, not when the handler is bound, so it is the one that the
        // group holds by then.
        UIEvent(BtnGroup._btnGold).runClick = _ => OnClickBuyHero(HeroPurchases.Gold, BtnGroup.GoldPrice);
        UIEvent(BtnGroup._btnMoney).runClick = _ => OnClickBuyHero(HeroPurchases.Money, BtnGroup.MoneyPrice);
        pvSkinPage.onPageChanged = OnSkinPageChanged;
        foreach (var (index, cell) in skillHandler.Index())
            UIEvent(cell).onClick = _ => HeroFacts.ExplainSkill(cell.GetSkillID(), index == 0 ? SkillShowMode.Equip : SkillShowMode.Status);
    }

    protected override void OnPanelStart() => page_topAnchor.LocalPosition = PanelFrame.GetTopAnchor();

    protected override void OnSetActive(bool active, object? value)
    {
        // Any other value, an unknown hero or one without skins leaves the previous hero and page
        // in place.
        if (value is not HeroStatusPram pram || ManagerHero.Instance.GetItem(pram.HeroID) is not { SkinList.Count: > 0 } hero)
            return;
        Hero = hero;
        // FindIndex gives -1 when no skin has the index in use, and Max turns that into page 0.
        _skinPage = Math.Max(0, hero.SkinList.FindIndex(skin => skin.indexInHero == hero.UseSkinIndex));
        // Takes the last page's index, not the count: four skins give 3.
        pvSkinPage.SetPage(hero.SkinList.Count - 1, _skinPage);
        ManagerReplay.Instance.returnToHeroStatus = hero.ID;
    }

    protected override void OnPanelEnable()
    {
        PanelFrame.HideBanners();
        PanelIn(thisPanel, curvePanelIn, BtnGroup.Object, false);
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        if (Hero is not { } hero)
            return;
        labelHeroType.Text = HeroBigHandler.GetRoleName(hero.TypeFlag);
        labelHealth.Text = GameData.Instance.GetClassString(hero.Health);
        labelAbilityPower.Text = GameData.Instance.GetClassString(hero.AbilityPower);
        labelAttackPower.Text = GameData.Instance.GetClassString(hero.AttackPower);
        labelOperationDifficulty.Text = hero.OperationDifficulty;
        PanelBase.SetScrollLabel(pageStory, hero.Story);
        ShowSkin(hero);
        hero.Save();
    }

    private static void GoBack()
    {
        // No hero has to be returned to once the player leaves by this button; -1 replaces the ID
        // that OnSetActive stored.
        ManagerReplay.Instance.returnToHeroStatus = -1;
        if (!HeroPurchases.BackToShop())
            LobbyWays.BackOrHome();
    }

    private void ShowSkin(SingleHero hero)
    {
        var isHeroItself = _skinPage == 0;
        heroBigHandler.SetSkin(Skin.ID);
        heroBigHandler.SetRank(PlayerGlobal.Instance.Rank_Grade);
        // On page 0 the lock follows the purchase of the hero, on the other pages that of the
        // skin.
        heroBigHandler.isLock = !(isHeroItself ? hero.isBought : Skin.isBought);
        (BtnSkinNext.Active, BtnSkinBefore.Active) = (_skinPage < hero.SkinList.Count - 1, !isHeroItself);
        // Without a unit for the skin the skill cells keep what they showed before.
        if (HeroFacts.UnitOf(Skin) is { } unit)
            HeroFacts.ShowSkills(skillHandler, unit, unit.PSkill.FirstOrDefault());
        BtnGroup.SetPrice(hero.GetSellMoneyPrice, hero.GetSellGoldPrice);
        GoHeroBuy();
        // A redraw on a skin that the player lacks starts the offer by itself. The flag keeps
        // redraws that come while the question is open, or while the purchase runs, from asking a
        // second time.
        if (!Skin.isBought && !isOfferingSkin)
            _ = CoroutineWorker + BuySkinMsgBox(Skin);
    }

    private void GoHeroBuy() => BtnGroup.SetActive(_skinPage == 0 && Hero is { isBought: false });

    /// <summary>Opened for an offer of the shop, the page stays with the skin that it was opened with.</summary>
    private void OnSkinPageChanged(int page)
    {
        // The same page reported again changes nothing and only leads to a redraw, so a skin isn't
        // put on twice.
        if (!PanelShop.isFromPanelShop && page != _skinPage)
        {
            _skinPage = page;
            // Leafing to an owned skin puts it on at once; one that isn't owned is only shown.
            if (Skin.isBought)
                HeroFacts.Wear(Hero!, Skin.indexInHero);
        }
        MarkUIDirty();
    }

    /// <summary>
    /// The price serves the question alone: the shop is sent the hero's ID and the currency. Any
    /// answer but Yes ends the coroutine without a request.
    /// </summary>
    private IEnumerator OnClickBuyHero(int currency, int price)
    {
        var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(BuyText, GameData.GetRewardName(currency, 0), price.ToText(), Hero!.Name), true);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return ManagerShop.Instance.coBuyItem(Hero.ID, currency, cbBuyEvent);
    }

    private void cbBuyEvent(List<List<ShopBuyData>> list)
    {
        // An empty result skips the confirmation, but the page is still redrawn.
        if (HeroPurchases.FirstOf(list) is { } bought)
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(BoughtText, GameData.GetRewardName(bought.nType, bought.nID)));
        MarkUIDirty();
    }

    private IEnumerator BuySkinMsgBox(SingleSkin skin)
    {
        // Leaves before the flag is raised, so a skin without an offer doesn't block later
        // questions.
        if (HeroPurchases.OfferOf(skin) is not { } offer)
        {
            HeroPurchases.SayNotOnSale();
            yield break;
        }
        isOfferingSkin = true;
        var box = SceneGlobal.RequestMsgbox_YesNo(HeroPurchases.Question(HeroPurchases.Gold, offer.nGoldPrice, HeroPurchases.NameOfSkin(offer)), true);
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return ManagerShop.Instance.coBuyItem(offer.nID, HeroPurchases.Gold, cbShopBuyEvent);
        isOfferingSkin = false;
    }

    private void cbShopBuyEvent(List<List<ShopBuyData>> list)
    {
        MarkUIDirty();
        // Only a reward of the skin type is handed on; anything else ends with the redraw.
        if (HeroPurchases.FirstOf(list) is { nType: GameDef.REWARD_TYPE_SKIN } bought)
            HeroPurchases.GetReward(bought);
    }
}
