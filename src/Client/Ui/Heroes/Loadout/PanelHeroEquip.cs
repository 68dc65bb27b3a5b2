/*
 * Runs the screen's life cycle, its tabs and its way out. OnPanelAwake binds the buttons once;
 * OnSetActive takes the hero, face, tab and skin from a HeroEquipPram, or keeps the former ones
 * when none is given. Handlers change only state and call MarkUIDirty, after which OnPanelDirty
 * draws the skins, the chosen face and the numbers. On the editing face that redraw also writes
 * the pages in use back to the hero and saves it. The fields for tab, face and page numbers are
 * shared by all these steps.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Shop;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>
/// What a hero takes into battle: pages of weapons, pages of runes and two summoner skills, saved with every redraw. Its other face tells
/// who the hero is, and sells the hero and its skins.
/// </summary>
public sealed partial class PanelHeroEquip : PanelAnimate
{
    /// <summary>
    /// A tab's value less 1 is its index in btnPageCmd, EquipPage and slotLights, so the order here
    /// must match those arrays.
    /// </summary>
    public enum eheroEqMode
    {
        /// <summary>
        /// In a HeroEquipPram it means that the last tab stays; in _lastHeroEqMode, that no tab has
        /// been drawn yet.
        /// </summary>
        None = 0,
        Skill = 1,
        Weapon = 2,
        Rune = 3,
    }

    public enum eEntranceMode
    {
        Equipment = 0,
        Story = 1,
    }

    /// <summary>
    /// Decides whether the model is brought up when the skins are drawn: normal does so for a hero
    /// or skin the player lacks, ForceShow in any case, ForceHide not at all. setCurrentSkin uses
    /// it once and puts it back to normal.
    /// </summary>
    public enum eSkinShowMode
    {
        normal = 0,
        ForceShow = 1,
        ForceHide = 2,
    }

    public const string PanelName = "Panel_hero_equip";

    /// <summary>
    /// Negative because the strip moves left to bring a later page into view.
    /// </summary>
    private const int pageWidth = -770;
    private const float TabSeconds = 0.25f;

    private static readonly WorldValue<bool> hasGoneBack = new();

    public SceneObject FirstPart = null!;
    public SceneObject SecondPart = null!;
    public SceneObject topAnchor = null!;
    public SceneObject gpPageEquip = null!;
    public SceneObject gpPageStory = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnGoShop = null!;
    public Curve curvePanelIn = Curve.Line(0, 0, 1, 1);

    /// <summary>Shows the gold.</summary>
    public Label Label_Diamond = null!;

    /// <summary>Shows the money.</summary>
    public Label Label_Gold = null!;

    /// <summary>The buttons of the tabs, and their pages: skills, weapons, runes.</summary>
    public SceneObject[] btnPageCmd = [];
    public SceneObject[] EquipPage = [];

    /// <summary>Flares up when its tab is entered, in the same order.</summary>
    public SceneObject[] slotLights = [];
    public SceneObject selectIndicator = null!;
    public SceneObject pageMover = null!;

    /// <summary>The buttons that fill a page.</summary>
    public UiPanel Group_wear = null!;

    private eheroEqMode _heroEqMode = eheroEqMode.Weapon;
    /// <summary>
    /// The tab last slid to. It differs from _heroEqMode only until the next drawing of the tabs,
    /// and that difference starts the slide.
    /// </summary>
    private eheroEqMode _lastHeroEqMode;
    private eEntranceMode _entranceMode;
    /// <summary>
    /// Mirrors whether Group_wear is shown, so that showGroupWear doesn't replay the fade with
    /// every redraw.
    /// </summary>
    private bool isShowGroupWear = true;
    private bool _isBackToHome;

    /// <summary>The player has left this screen by its back button.</summary>
    public static bool isFromHeroEquipAndBack
    {
        get => hasGoneBack.Value;
        set => hasGoneBack.Value = value;
    }

    /// <summary>
    /// Null until an opener names a hero that ManagerHero knows; it outlives the closing of the
    /// screen, so a return without a parameter finds it again.
    /// </summary>
    public SingleHero? Hero { get; private set; }

    private bool IsStory => _entranceMode == eEntranceMode.Story;

    /// <summary>The screen from which this one was opened; the empty text after a battle.</summary>
    private static string Opener => SceneLobby.Current?.GetSubScene("heroequip")?.LastSubSceneName ?? "";

    private Tweens Tweens => Object.Host!.Tweens;

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_HERO_EQUIP);
        UIEvent(btnBack).onClick = _ => OnBack();
        UIEvent(btnGoShop).onClick = _ => SceneGlobal.Show_Cash();
        foreach (var (index, button) in btnPageCmd.Index())
            UIEvent(button).onClick = _ => OnPageCmd((eheroEqMode)(index + 1));
        BindPages();
        BindDragging();
        BindSkills();
        BindSkins();
        BindPurchases();
        BindInfoPage();
    }

    protected override void OnPanelStart() => topAnchor.LocalPosition = PanelFrame.GetTopAnchor();

    protected override void OnSetActive(bool active, object? value)
    {
        var pram = value as HeroEquipPram;
        if (pram is not null)
        {
            // The tab is taken over only if one is named; otherwise the player returns to the tab
            // used last.
            if (pram.heroEqMode != eheroEqMode.None)
                _heroEqMode = pram.heroEqMode;
            (_entranceMode, _skinShowMode, Hero) = (pram.entranceMode, pram.skinMode, ManagerHero.Instance.GetItem(pram.HeroID));
            _isBackToHome = false;
        }
        if (!active || Hero is not { } hero)
            return;
        // The gold's shelf may have led away from here: back, or to somewhere else for good.
        if (Opener.Length > 0)
            PanelShop.isFromPanelShop = Opener == "shop";
        (WeaponPageID, RunePageID) = (hero.UseWeaponPage, hero.UseRunePage);
        // Every rune page is checked before drawing, not just the one in use, since the player can
        // turn to the others.
        for (var page = 0; page < hero.RunePageCount; page++)
            hero.GetRunePage(page)!.CheckEquipVaild();
        // A skin index of 0 or more from the opener wins; without one, the cards start at the skin
        // the hero wears.
        InitSkins(hero, pram is { skinIndex: >= 0 } ? pram.skinIndex : hero.UseSkinIndex);
        ShowEntrance();
        MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
        isFromHeroEquipAndBack = false;
        // Skills have no page to fill, so the buttons for it come in only with weapons or runes on
        // the editing face.
        isShowGroupWear = !IsStory && _heroEqMode != eheroEqMode.Skill;
        PanelInStep(FirstPart, SecondPart, curvePanelIn, Group_wear.Object, isShowGroupWear);
        PanelFrame.bannerTopActive = false;
        PanelFrame.bannerBottomMode = ManagerMatch.Instance.isMapStateBattle ? eFrameBottom.Hide : eFrameBottom.Show;
        // Effects and pop-ups left over from the last visit are switched off, as the panel's
        // objects are used again.
        foreach (var passing in (ReadOnlySpan<SceneObject>)[fxModelClose, fxUnlockTab, fxUnlockWeaponSlot, fxAutoEquipWeapon, fxAutoEquipRune, PopAutoEquip, InfoPage])
            passing.Active = false;
    }

    protected override void OnPanelDisable()
    {
        // Closing mid-action must leave nothing behind: the chosen skill, the purchase box, a rune
        // or weapon being dragged, and the model page are all given up.
        _selectSkillID = 0;
        BuyingInfo.SetActive(false);
        EndDrag();
        CloseModelOnComplete();
    }

    protected override void OnPanelDestroy() => skinModel?.DestroyAll();

    protected override void OnFrame()
    {
        base.OnFrame();
        skinModel?.Update();
    }

    protected override void OnPanelDirty()
    {
        // Skin and BackSkin index into the list of skins, so nothing below may run with an empty
        // one.
        if (Hero is not { SkinList.Count: > 0 } hero)
            return;
        Label_Diamond.Text = ManagerPayStore.Instance.nTotalPoint.ToText();
        Label_Gold.Text = PlayerGlobal.Instance.Money.ToText();
        UpdateSummonSkill(hero);
        // Must come before the end of this method: it may clear _skinShowed, which then opens the
        // model page, and it takes the selection off storyHero, which is set again there.
        setCurrentSkin(hero);
        ShowEntrance();
        PanelFrame.bannerBottomMode = IsStory ? eFrameBottom.Hide : eFrameBottom.Show;
        if (IsStory)
            UpdateHeroStory(hero);
        else
            UpdateEquipment(hero);
        UpdateHeroStatus(hero);
        if (_skinShowed)
            storyHero.isSelect = true;
        else
            OpenModelPage();
    }

    private void ShowEntrance() => (gpPageEquip.Active, FirstPart.Active, gpPageStory.Active) = (!IsStory, !IsStory, IsStory);

    private void UpdateEquipment(SingleHero hero)
    {
        UpdateTabs();
        if (_heroEqMode == eheroEqMode.Skill)
        {
            UpdateSkillPage();
        }
        else
        {
            // Leaving the skill tab drops the chosen skill, so it isn't still chosen on return.
            _selectSkillID = 0;
            UpdatePage(hero);
        }
        UpdatePageOffer();
        // Only a page the hero has is stored as the one in use. With 3 pages, number 3 can be on
        // show but leaves UseWeaponPage as it was; runes follow the same rule.
        if (WeaponPageID < hero.GetWeaponPageCount())
            hero.UseWeaponPage = WeaponPageID;
        if (RunePageID < hero.RunePageCount)
            hero.UseRunePage = RunePageID;
        hero.Save();
    }

    /// <summary>
    /// Skills and runes open only if their feature passes the check; weapons are always open.
    /// </summary>
    private void OnPageCmd(eheroEqMode tab)
    {
        var isOpen = tab switch
        {
            eheroEqMode.Skill => LobbyWays.Passes(FunctionStateManager.FUNCTION_TYPE_SUMMER_SKILL),
            eheroEqMode.Rune => LobbyWays.Passes(FunctionStateManager.FUNCTION_TYPE_RUNE_1),
            _ => true,
        };
        if (isOpen)
            ShowTab(tab);
    }

    /// <summary>The editing face on this tab, with the pages that are in use.</summary>
    private void ShowTab(eheroEqMode tab)
    {
        (_heroEqMode, _entranceMode) = (tab, eEntranceMode.Equipment);
        (WeaponPageID, RunePageID) = (Hero?.UseWeaponPage ?? 0, Hero?.UseRunePage ?? 0);
        // The slide isn't started here but by UpdateTabs in the redraw, which notices the changed
        // tab.
        MarkUIDirty();
    }

    private void UpdateTabs()
    {
        var current = (int)_heroEqMode - 1;
        foreach (var (index, button) in btnPageCmd.Index())
        {
            SetDepth(button, index == current ? 550 : 450);
            button.GetBelow<Label>(true)!.Color = index == current ? Color.White : new Color(0.72f, 0.72f, 0.72f);
        }
        // Redraws that keep the tab must not restart the slide and its lights.
        if (_heroEqMode != _lastHeroEqMode)
            SlideToTab(current);
    }

    /// <summary>On the strip the weapons come first, then the runes, then the skills.</summary>
    private void SlideToTab(int current)
    {
        // Read before _lastHeroEqMode is overwritten: the first tab is put in place at once, later
        // ones slide.
        var seconds = _lastHeroEqMode == eheroEqMode.None ? 0 : TabSeconds;
        _lastHeroEqMode = _heroEqMode;
        Tweens.Stop(pageMover);
        // All pages are visible while the strip moves, as it may pass over a neighbour; at the end
        // only the current one stays active.
        Array.ForEach(EquipPage, static page => page.Active = true);
        selectIndicator.MoveLocalTo(btnPageCmd[current].LocalPosition, seconds).SetEase(Ease.OutCubic);
        // Shifts the tab index to the strip's order: weapons 1 gives 0, runes 2 gives -770, skills
        // 0 gives -1540.
        pageMover.MoveLocalTo(0, pageWidth * ((current + 2) % 3), seconds).SetEase(Ease.OutCubic)
            .OnComplete(() => Array.ForEach(EquipPage, page => page.Active = page == EquipPage[current]));
        // The light is put over the slot of the page in use, 193 apart: page 0 at -385, page 1 at
        // -192.
        if (_heroEqMode != eheroEqMode.Skill)
            slotLights[current].LocalPosition = new System.Numerics.Vector3(193 * PageID - 385, 271, 0);
        TweenComponent.RestartAll(slotLights[current]);
        TweenComponent.RestartAll(btnPageCmd[current]);
    }

    private void showGroupWear(bool show)
    {
        // Already shown, so the fade must not begin again; hiding is carried out every time.
        if (show && isShowGroupWear)
            return;
        Group_wear.Object.Active = isShowGroupWear = show;
        if (!show)
            return;
        Group_wear.Alpha = 0.1f;
        Group_wear.FadeTo(1, 0.8f);
    }

    /// <summary>
    /// The first way that fits is taken: back to the shop, plain back without a hero, from a bought
    /// hero's story opened at home to its weapons, home with this hero as the last used, and else
    /// the usual way back.
    /// </summary>
    private void OnBack()
    {
        isFromHeroEquipAndBack = true;
        if (HeroPurchases.BackToShop())
            return;
        if (Hero is not { } hero)
        {
            LobbyWays.Back();
        }
        else if (IsStory && hero.isBought && Opener == LobbyWays.Home)
        {
            ShowTab(eheroEqMode.Weapon);
        }
        else if (_isBackToHome)
        {
            (_isBackToHome, ClientPrefs.LastUseHeroID) = (false, hero.ID);
            LobbyWays.Open(LobbyWays.Home);
        }
        else
        {
            LobbyWays.BackOrHome();
        }
    }
}
