/*
 * Lists the heroes page by page and does with a chosen one what the current mode asks. An opener
 * sets the mode through PanelHeroParm; OnPanelEnable fits texts and frame to it, and OnPanelDirty
 * rebuilds the filtered list and hands the page count to pvHero. The cells themselves are filled
 * in OnPageChanged, which pvHero calls. A click goes through HeroOf and isHeroEnable to Pick, or
 * in battle selection to the story of a hero that can't be used, which selectHeroNotBuyId
 * remembers for the return.
 */
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>All heroes on pages, to pick one: to fight with, to equip, or as a picture.</summary>
public sealed class PanelHero : PanelAnimate
{
    public const string PanelName = "Panel_hero";

    private const int ComingText = 15;
    /// <summary>
    /// The first of three texts in a row: 200 for battle, 201 for equipping, 202 for a picture.
    /// </summary>
    private const int PurposeText = 200;
    private const int HintText = 203;
    /// <summary>
    /// Heroes with a higher Sort are listed but can't be opened: HeroOf gives null for them, so a
    /// click or long press only brings a message.
    /// </summary>
    private const int LastReleased = 40;
    private const int LessonHero = 2;
    /// <summary>
    /// Stands for no hero in selectHeroNotBuyId and in MarkedHero.
    /// </summary>
    private const int Nobody = -1;

    /// <summary>
    /// Static, so the mode outlasts the panel; until an opener sets one, heroes are picked for
    /// battle.
    /// </summary>
    private static readonly WorldValue<ePanelHeroMode> mode = new(static () => ePanelHeroMode.PVP_Select);

    public SceneObject thisPanel = null!;
    public SceneObject topAnchor = null!;
    public SceneObject btnBack = null!;
    public Label lbPurpose = null!;
    public Label lbHint = null!;
    public Curve curvePanelIn = Curve.Line(0, 0, 1, 1);

    /// <summary>The cells of one page.</summary>
    public HeroHandler[] btnHeroChoice = [];
    public UIPageView pvHero = null!;
    public SceneObject btnNextPage = null!;
    public SceneObject btnBackPage = null!;

    /// <summary>A switch for each role.</summary>
    public ItemFilter itemFilter = null!;
    public SceneObject selectIndicator = null!;

    /// <summary>The player's picture, and a button that clears it. Every redraw hides them: the settings have a chooser of their own.</summary>
    public SceneObject myShowHero = null!;
    public Sprite myShowHeroIcon = null!;
    public SceneObject btnClearShowHero = null!;
    public PYXUIPlaysound seTypeHero = null!;

    private List<SingleHero> _currList = [];
    /// <summary>
    /// Kept when the panel closes, so the player comes back to the same page; a change of filter
    /// sets it to 0.
    /// </summary>
    private int _currPage;
    /// <summary>
    /// Holds one role at most; 0 lets every hero through, since any flags masked with 0 give 0.
    /// </summary>
    private EnumHeroTypeFlags _searchMask;

    /// <summary>The hero whose story was opened because the player can't use it.</summary>
    private int selectHeroNotBuyId = Nobody;

    /// <summary>It stays until an opener names another one.</summary>
    public static ePanelHeroMode PanelHeroMode => mode.Value;

    private static bool IsForBattle => PanelHeroMode is ePanelHeroMode.PVP_Select or ePanelHeroMode.PVE_Select;

    private static bool IsForPicture => PanelHeroMode is ePanelHeroMode.ChangeHead or ePanelHeroMode.ChangeGuildPic;

    /// <summary>
    /// Counts from 0. With 8 cells, 16 heroes give 15 / 8 = 1 and 17 give 2; an empty list still
    /// has page 0. There must be at least one cell.
    /// </summary>
    private int LastPage => Math.Max(0, _currList.Count - 1) / btnHeroChoice.Length;

    public override void onPanelTutorial(int[] parm)
    {
        if (parm is [1, ..])
            OpenLoadout(LessonHero, PanelHeroEquip.eheroEqMode.Rune);
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_HERO);
        UIEvent(btnBack).onClick = _ => OnBack();
        UIEvent(btnNextPage).onClick = _ => pvHero.GoNextPage(-1);
        UIEvent(btnBackPage).onClick = _ => pvHero.GoPrevPage(-1);
        UIEvent(btnClearShowHero).onClick = static _ => ClearShowHero();
        pvHero.onPageChanged = OnPageChanged;
        itemFilter.onMultiSelect = (_, index, _) => OnItemFilterSelect(index);
        // Handlers are bound once to the cell, not to a hero: the cells are reused on each page,
        // and HeroOf looks up who stands there at the moment of the click.
        foreach (var cell in btnHeroChoice)
        {
            UIEvent(cell).onClick = _ => OnHeroClick(cell);
            UIEvent(cell).onLongPress = _ => OnHeroPress(cell);
        }
    }

    protected override void OnPanelStart() => topAnchor.LocalPosition = PanelFrame.GetTopAnchor();

    protected override void OnSetActive(bool active, object? value)
    {
        // Only the way back from a story brings no value.
        if (value is PanelHeroParm parm)
            (mode.Value, selectHeroNotBuyId) = (parm.PanelHeroMode, Nobody);
    }

    protected override void OnPanelEnable()
    {
        PanelIn(thisPanel, curvePanelIn, null, false);
        // A growth still running is stopped before the button grows anew, from the zero size that
        // OnPanelDisable leaves.
        Object.Host!.Tweens.Stop(btnBack);
        btnBack.ScaleTo(new Vector3(0.7f, 0.7f, 1), 0.5f).SetEase(Ease.OutBack).SetDelay(0.4f);
        (_searchMask, itemFilter.Flags) = (0, 0);
        lbPurpose.Text = GetUIString(PurposeText + (IsForBattle ? 0 : IsForPicture ? 2 : 1));
        lbHint.Text = GetUIString(HintText + (IsForBattle ? 0 : 1));
        PanelFrame.bannerTopActive = false;
        PanelFrame.bannerBottomMode = IsForBattle || IsForPicture ? eFrameBottom.Hide : eFrameBottom.Show;
        PanelFrame.panelFrameMode = PanelHeroMode == ePanelHeroMode.ChangeGuildPic ? eFrameMode.Guild : eFrameMode.Hero;
        // Must follow PanelIn, which works on the same object.
        if (IsForBattle)
            thisPanel.LocalPosition = new Vector3(0, -80, 0);
    }

    protected override void OnPanelDisable() => (btnBack.LocalScale, selectIndicator.Active) = (Vector3.Zero, false);

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        // Built anew with each redraw, so purchases and filter changes show up; the mask must be
        // contained in the hero's role flags.
        _currList = ManagerHero.Instance.GetSortHeros(0, false, true).FindAll(hero => (hero.TypeFlag & _searchMask) == _searchMask);
        myShowHero.Active = false;
        if (PanelHeroMode == ePanelHeroMode.ChangeHead)
            SetRewardIcon(myShowHeroIcon, GameDef.REWARD_TYPE_SKIN, PlayerGlobal.Instance.myShowSkin);
        // The player opened the story of a hero that couldn't be used and has bought it since: it
        // becomes the hero last used, without another click.
        if (!IsForPicture && ManagerHero.Instance.GetItem(selectHeroNotBuyId) is { isBought: true })
            ClientPrefs.LastUseHeroID = selectHeroNotBuyId;
        // A shorter list may no longer reach the current page; then the first one is shown.
        pvHero.SetPage(LastPage, _currPage > LastPage ? 0 : _currPage);
    }

    /// <summary>
    /// Battle goes by isEnable, while equipping and pictures need a hero the player owns. Outside
    /// battle, a mode that the enum doesn't define enables nobody.
    /// </summary>
    private static bool isHeroEnable(SingleHero hero) => IsForBattle ? hero.isEnable : Enum.IsDefined(PanelHeroMode) && hero.isBought;

    private static SingleHero? HeroOf(HeroHandler cell) => cell.GetHeroSort() > LastReleased ? null : ManagerHero.Instance.GetItem(cell.GetHeroID());

    private static void OpenLoadout(int heroID, PanelHeroEquip.eheroEqMode tab) => LobbyWays.Open("heroequip", new HeroEquipPram { HeroID = heroID, heroEqMode = tab });

    private static void OpenStory(int heroID) => LobbyWays.Open("heroequip", new HeroEquipPram { HeroID = heroID, entranceMode = PanelHeroEquip.eEntranceMode.Story });

    private static void BackToGuild() => LobbyWays.Go("guild", eGuildMode.Config);

    /// <summary>
    /// Skin 0 means no picture; it is set here and sent to the server before the screen is left.
    /// </summary>
    private static void ClearShowHero()
    {
        PlayerGlobal.Instance.myShowSkin = 0;
        NetSenderGlobal.Instance.SendSimpleCommand2(Protocol.CSIMP_CMD_SET_PLAYER_INFO, PLAYER_INFO_ACK.HERO, 0);
        LobbyWays.Back();
    }

    private static void ShowHero(HeroHandler cell, SingleHero hero)
    {
        cell.SetFreeUse(IsForBattle ? hero.isFreeUse : 0);
        cell.SetHero(hero.ID, hero.Sort);
        cell.SetSkin(HeroFacts.SkinInUse(hero)?.ID ?? 0);
        cell.SetName(hero.Name);
        // Gray marks a released hero that can't be picked in this mode. Those not yet released
        // stay white, since their cell already answers with a message.
        cell.SetColor(isHeroEnable(hero) || hero.Sort > LastReleased ? Color.White : Color.Gray);
    }

    private static void ShowPlaceholder(HeroHandler cell)
    {
        cell.SetFreeUse(0);
        cell.SetHero(0, 0);
        cell.HideName();
    }

    private void OnPageChanged(int page)
    {
        // Stored first, so that the next redraw hands the same page back to pvHero.
        _currPage = page;
        (btnNextPage.Active, btnBackPage.Active, selectIndicator.Active) = (page < LastPage, page > 0, false);
        var marked = MarkedHero();
        foreach (var (place, cell) in btnHeroChoice.Index())
        {
            // After the last hero stands the place for the next one.
            var index = page * btnHeroChoice.Length + place;
            var hero = _currList.ElementAtOrDefault(index);
            // One cell more than there are heroes stays visible. With 8 cells and 10 heroes, page
            // 1 shows heroes 8 and 9, the placeholder at index 10, and hides the rest; a full last
            // page has no room for a placeholder.
            cell.Object.Active = index <= _currList.Count;
            if (hero is null)
                ShowPlaceholder(cell);
            else
                ShowHero(cell, hero);
            cell.HideRank();
            cell.SetCoomingSoon(hero is null);
            // The indicator was switched off above and returns only if the marked hero is on this
            // page. A placeholder has no ID and so can't match.
            if (hero?.ID == marked)
                (selectIndicator.Active, selectIndicator.LocalPosition) = (true, cell.Object.LocalPosition);
        }
    }

    /// <summary>
    /// For pictures it is the hero whose skin is the present picture; otherwise the hero whose
    /// story was just opened, or else the one in the lobby.
    /// </summary>
    private int MarkedHero() => PanelHeroMode switch
    {
        ePanelHeroMode.ChangeHead => ManagerHero.Instance.GetSkin(PlayerGlobal.Instance.myShowSkin)?.heroID ?? Nobody,
        ePanelHeroMode.ChangeGuildPic => ManagerHero.Instance.GetSkin(ManagerGuild.Instance.ShowSkin)?.heroID ?? Nobody,
        _ => selectHeroNotBuyId != Nobody ? selectHeroNotBuyId : SubSceneHome.LobbyHeroScroller.GetCurHeroID(),
    };

    /// <summary>One role at a time; the same one again shows everybody.</summary>
    private void OnItemFilterSelect(int index)
    {
        // The switch's place is the bit of its role: index 2 gives 4. Flags is then written back,
        // so the filter shows that one switch at most.
        var role = (EnumHeroTypeFlags)(1 << index);
        _searchMask = _searchMask == role ? 0 : role;
        (itemFilter.Flags, _currPage) = ((ulong)_searchMask, 0);
        MarkUIDirty();
    }

    /// <summary>
    /// Outside battle selection, a click on a released hero that can't be picked does nothing; a
    /// long press still opens the story.
    /// </summary>
    private void OnHeroClick(HeroHandler cell)
    {
        if (HeroOf(cell) is not { } hero)
        {
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(ComingText));
        }
        else if (isHeroEnable(hero))
        {
            Pick(hero);
        }
        else if (IsForBattle)
        {
            seTypeHero.Play();
            // Remembered before leaving: on return the hero is marked, and OnPanelDirty can see
            // whether it has been bought.
            selectHeroNotBuyId = hero.ID;
            OpenStory(hero.ID);
        }
    }

    private void OnHeroPress(HeroHandler cell)
    {
        if (HeroOf(cell) is { } hero)
            OpenStory(hero.ID);
        else
            SceneGlobal.RequestMsgbox_Confirm("Coming Soon...");
    }

    private void Pick(SingleHero hero)
    {
        switch (PanelHeroMode)
        {
            case ePanelHeroMode.ChangeHead:
                // A picture is always the hero's first skin, not the one it wears, so SkinList
                // must not be empty.
                PlayerGlobal.Instance.myShowSkin = hero.SkinList[0].ID;
                LobbyWays.Open("config");
                break;
            case ePanelHeroMode.HeroEquip or ePanelHeroMode.HeroEquipRune:
                seTypeHero.Play();
                OpenLoadout(hero.ID, PanelHeroMode == ePanelHeroMode.HeroEquip ? PanelHeroEquip.eheroEqMode.Weapon : PanelHeroEquip.eheroEqMode.Rune);
                break;
            case ePanelHeroMode.ChangeGuildPic:
                ManagerGuild.Instance.ShowSkin = hero.SkinList[0].ID;
                BackToGuild();
                break;
            default:
                // Forgotten before the choice is stored; otherwise a later redraw could put the
                // remembered hero over it in LastUseHeroID.
                selectHeroNotBuyId = Nobody;
                if (SubSceneHome.isSystemMode())
                    SubSceneHome.SetLobbyShowType(SubSceneHome.LobbyType.Home);
                ClientPrefs.LastUseHeroID = hero.ID;
                LobbyWays.Open(LobbyWays.Home, hero.ID);
                break;
        }
    }

    private void OnBack()
    {
        // Leaving ends the interest in the unbought hero, so the next visit doesn't mark it.
        selectHeroNotBuyId = Nobody;
        // The guild frame was set in OnPanelEnable for the guild picture alone, so that choice
        // leads back to the guild's settings.
        if (PanelFrame.panelFrameMode == eFrameMode.Guild)
            BackToGuild();
        else
            LobbyWays.BackOrHome();
    }
}
