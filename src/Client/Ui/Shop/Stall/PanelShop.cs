/*
 * Runs the stall as a whole: tabs, opening animation, tutorial steps and redraw. The open tab is
 * kept in SubSceneShop and the remembered offer in ShopState, outside the panel. Handlers change
 * that state and call MarkUIDirty; OnPanelDirty then rebuilds pages, search, tabs and list in a
 * fixed order. OnPanelStart binds the controls once and starts coPanelUpdate, which asks for a
 * redraw when the offers change and keeps the cells' times current.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The stall: packs, skills, heroes, looks and popular offers, a tab each, and a last tab that opens the shop for gold.</summary>
public sealed partial class PanelShop : PanelBase
{
    /// <summary>
    /// The numbers are the tab's index in btnMenu plus 1, and they are also passed to the managers
    /// as ints, so they can't be reordered alone.
    /// </summary>
    public enum eShopMode
    {
        Cardpack = 1,
        Skill = 2,
        Hero = 3,
        Skin = 4,
        Popular = 5,
        Cash = 6,
    }

    public const string PanelName = "Panel_shop";

    private const int Background = 3;
    /// <summary>
    /// Distance between two tabs. The tab at index i stands at y = -80 * i.
    /// </summary>
    private const int TabStep = 80;
    private const int FirstPack = 9;

    private static readonly Color dimTab = new(0.3f, 0.3f, 0.3f);
    private static readonly Color dimWord = new(0.75f, 0.75f, 0.75f);

    public SceneObject btnBack = null!;

    // The column of tabs, and the mark at the open one
    public MenuHandler[] btnMenu = [];
    public SceneObject Spriteback = null!;
    public SceneObject selectIndicator = null!;
    public ParticleSystem psIndicator = null!;
    public Widget[] uiIndicator = [];

    /// <summary>The shop has opened a hero's page.</summary>
    public static bool isFromPanelShop
    {
        get => ShopState.Instance.IsFromPanelShop;
        set => ShopState.Instance.IsFromPanelShop = value;
    }

    /// <summary>The offer that is chosen again when the player comes back from there.</summary>
    public static int selectItemID
    {
        get => ShopState.Instance.SelectItemID;
        set => ShopState.Instance.SelectItemID = value;
    }

    /// <summary>
    /// Switches as soon as SetShopType runs, while the shelf follows at the next redraw.
    /// </summary>
    private static eShopMode Mode => SubSceneShop.shopMode;

    private static bool ShowsHeroes => Mode is eShopMode.Hero or eShopMode.Skin;

    /// <summary>
    /// Changes the tab and opens or hides the cash shop, but doesn't redraw; callers mark the panel
    /// dirty themselves. Nothing happens if the tab is already open.
    /// </summary>
    public void SetShopType(eShopMode mode)
    {
        if (mode == Mode)
            return;
        SubSceneShop.SetShopShowType(mode);
        if (mode == eShopMode.Cash)
            SceneGlobal.Show_Cash();
        else
            HideCashShop();
    }

    public void ClearIndicator() => selectIndicator.Active = false;

    public void FadeSelectIndicator(float val)
    {
        // Colour and alpha sink together, so the particles grow darker as well as more
        // transparent.
        psIndicator.StartColor = new Color(val, val, val, val);
        foreach (var widget in uiIndicator)
            widget.Alpha = val;
    }

    public override void onPanelTutorial(int[] parm)
    {
        // The first number picks the step and the rest is ignored. An empty array matches no case.
        switch (parm)
        {
            case [1, ..]:
                SetShopType(eShopMode.Cardpack);
                // SetShopType returns early when the pack tab is already open, so the cash shop is
                // hidden here in any case.
                HideCashShop();
                MarkUIDirty();
                break;
            case [2, ..]:
                SetSelectItem(FirstPack);
                MarkUIDirty();
                break;
            // A tap anywhere carries this out: nobody means to spend anything by it.
            case [3, ..] when GetItemSingleInfo(_curChoiceShopItemID) is { bIsShowTextItem: true }:
                _ = CoroutineWorker + ManagerGashapon.Instance.coBuyItem(_curChoiceShopItemID, GameDef.REWARD_TYPE_MONEY, cbGashaBuyEvent);
                break;
        }
    }

    protected override void OnPanelAwake() => SetUIStringType(PanelUiDefine.PANEL_SHOP);

    /// <summary>
    /// The controls are bound before the coroutine starts, and BindCounter reads the buttons'
    /// places before a redraw can move them.
    /// </summary>
    protected override void OnPanelStart()
    {
        UIEvent(btnBack).onClick = _ => OnBack();
        foreach (var (index, tab) in btnMenu.Index())
            UIEvent(tab).onClick = _ => ChangeShopPage((eShopMode)(index + 1));
        BindSearch();
        BindShelves();
        BindCounter();
        _ = CoroutineWorker + coPanelUpdate();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // Showing the panel without a value doesn't ask for a redraw here.
        if (value is not null)
            MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
        PanelFrame.bannerTopActive = true;
        PanelFrame.bannerBottomMode = eFrameBottom.Show;
        PanelFrame.panelFrameMode = eFrameMode.Shop;
        PanelFrame.displaybackGround = Background;
        inputSearch.Text = "";
        // Escape leaves a hero's page past its back button.
        isFromPanelShop = false;
        // The tabs don't fly in when the player comes from the hero status page.
        if (!Heroes.PanelHeroStatus.isFromHeroStatus)
            ButtonIn();
    }

    protected override void OnPanelDisable() => (PanelFrame.displaybackGround, ShopState.Instance.IsFromHeroStatus) = (0, false);

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        // Hidden first because an empty list chooses nothing, and the last offer's buttons would
        // otherwise stay. ShowSearch must come before the list, since it clears the filter mask,
        // and SeeNewProducts before ShowTabs, so that the tabs count what is new after this visit.
        btnGoldbuy.Active = btnDiamondbuy.Active = btnForFree.Active = false;
        ShowPage();
        ShowSearch();
        SeeNewProducts();
        ShowTabs();
        UpdateShopItemList();
    }

    private static void HideCashShop()
    {
        if (PanelManager.Instance.PanelIsExist(PanelShopCash.PanelName))
            PanelManager.Instance.SetPanelActive(PanelShopCash.PanelName, false);
    }

    private static int GroupOf(eShopMode mode) => ManagerShop.Instance.GetGroupByShopMode((int)mode);

    /// <summary>
    /// Marks the open tab's offers as seen and saves that. The cash tab lists no offers and is
    /// skipped; the frame is redrawn in either case.
    /// </summary>
    private static void SeeNewProducts()
    {
        if (Mode == eShopMode.Cardpack)
        {
            ManagerGashapon.Instance.SetGashaViewedInfo();
            ManagerGashapon.Instance.SaveGashaViewedInfo((int)Mode);
        }
        else if (Mode != eShopMode.Cash)
        {
            ManagerShop.Instance.SetItemsViewedInfo(GroupOf(Mode));
            ManagerShop.Instance.SaveItemsViewedInfo((int)Mode);
        }
        PanelFrame.MarkDirty();
    }

    private static int GetNewItemsCount(eShopMode mode) =>
        mode == eShopMode.Cardpack ? ManagerGashapon.Instance.GetNewGashsCount() : ManagerShop.Instance.GetNewItemsCountByGroup(GroupOf(mode));

    private void ChangeShopPage(eShopMode mode)
    {
        if (mode == Mode)
            return;
        SetShopType(mode);
        MarkUIDirty();
    }

    private void ShowTabs()
    {
        foreach (var (index, tab) in btnMenu.Index())
        {
            var mode = (eShopMode)(index + 1);
            tab.textColor = mode == Mode ? Color.White : dimWord;
            tab.SpriteBack!.Color = mode == Mode ? Color.White : dimTab;
            tab.Object.ScaleTo(mode == Mode ? 1.1f : 1, 0.15f);
            tab.noticeText = GetNewItemsCount(mode).ToText();
        }
        // Stops a slide still under way, or two tweens would pull the mark to different places.
        // For Skin, number 4, the goal is y = -80 * 3 = -240.
        Object.Host!.Tweens.Stop(selectIndicator);
        selectIndicator.MoveLocalTo(new Vector3(0, -TabStep * ((int)Mode - 1), 0), 0.25f).SetEase(Ease.OutCubic);
    }

    /// <summary>The tabs fly in, one after the other.</summary>
    private void ButtonIn()
    {
        foreach (var (index, tab) in btnMenu.Index())
        {
            Object.Host!.Tweens.Stop(tab.Object);
            tab.Object.LocalPosition = new Vector3(190, -TabStep * index, 0);
            // The delay grows by 0.05 s a tab: index 0 starts after 0.2 s, index 5 after 0.45 s,
            // and each flight takes 0.25 s.
            tab.Object.MoveLocalTo(new Vector3(0, -TabStep * index, 0), 0.25f).SetEase(Ease.OutCubic).SetDelay(0.2f + 0.05f * index);
        }
        Spriteback.LocalScale = new Vector3(1, 0, 1);
        Spriteback.ScaleTo(1, 1.6f, 0.5f).SetEase(Ease.OutSine);
        // Puts the mark out at the side; the next ShowTabs slides it in to the open tab.
        selectIndicator.LocalPosition = new Vector3(284, 0, 0);
    }

    /// <summary>
    /// Looks ten times a second. The new search uses listedWords, so half-typed text causes no
    /// redraw, and it is skipped while the network is blocking. SequenceEqual also notices a
    /// changed order.
    /// </summary>
    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            // A new day changes what is on offer, also while the player looks at it.
            if (!NetManager.Instance.IsBlocking && !listed.SequenceEqual(FindOffers()))
                MarkUIDirty();
            Shelf?.UpdateContent(static (cell, _) => cell.Get<OfferCell>()?.UpdateItemTime());
            yield return new PyxWaitForSeconds(0.1f);
        }
    }

    private void OnBack()
    {
        // Closed by hand, so the next redraw on a hero tab finds it shut and fades it in again.
        PopWindow.Object.Active = false;
        SceneGlobal.RunBackLastScene();
    }
}
