/*
 * Shows the hero's weapon and rune pages and lets the player select, name, empty and fill them.
 * Each kind remembers its own selected page, and IsRuneTab decides which kind PageID, PageCount,
 * Tabs and NameOf speak of. Taps change the selection or the page and then call MarkUIDirty;
 * UpdatePage draws the result. The selected page may be one the hero lacks, so code that edits it
 * checks HasPage or null first. A preset goes from OnClickAutoWear through OnClickEquipCase to
 * FillPage and ShowFilled.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The pages of weapons and of runes: looked at, named, and filled by a preset.
public sealed partial class PanelHeroEquip
{
    private const int WeaponNameText = 3;
    private const int RuneNameText = 4;
    private const int ChooseWeaponsText = 10;
    private const int ChooseRunesText = 11;
    private const int FillWeaponsText = 12;
    /// <summary>
    /// Belongs to the texts of the rune panel, unlike its neighbours, which are this panel's own.
    /// </summary>
    private const int FillRunesText = 2;
    private const int OverwriteRunesText = 20;
    private const int OverwriteWeaponsText = 21;
    private const int NoUniqueRuneText = 22;
    private const int NamePrompt = 18;
    private const int NameLength = 8;
    private const int NameBytes = 12;

    /// <summary>The tabs lie over it.</summary>
    public Widget pagePaper = null!;
    /// <summary>
    /// The place in the array is the page's number; in the cells below it is the slot's.
    /// </summary>
    public TabButton[] weaponTabs = [];
    public WeaponSmallHandler[] btnOnWeapon = [];

    public TabButton[] runeTabs = [];
    public RuneListHandler[] btnPickRune = [];
    public Label RestPoint = null!;
    public Label LabelRuneInfo = null!;
    public Label[] Label_Rune_Num = [];

    /// <summary>Covers a page that the hero doesn't have.</summary>
    public SceneObject lockedRunePageBG = null!;

    public SceneObject btnGoWear = null!;
    public SceneObject btnAutoWear = null!;
    public SceneObject PopAutoEquip = null!;
    public Grid gridAutoEquip = null!;
    public SceneObject[] btnEquipCase = [];
    public Sprite[] spEquipCase = [];
    public SceneObject btnAutoEquipReturn = null!;
    public SceneObject fxAutoEquipWeapon = null!;
    public SceneObject fxAutoEquipRune = null!;

    // They may be pages that the hero doesn't have yet
    private int WeaponPageID;
    private int RunePageID;

    /// <summary>
    /// False on the skill tab too, where the members below fall back to weapons. Code that must
    /// leave that tab out asks HasPage or the mode itself.
    /// </summary>
    private bool IsRuneTab => _heroEqMode == eheroEqMode.Rune;

    /// <summary>
    /// Null without a hero or when the selected page isn't owned yet.
    /// </summary>
    private SingleEquipWeapon? WeaponPage => Hero?.GetWeaponPage(WeaponPageID);

    private SingleEquipRune? RunePage => Hero?.GetRunePage(RunePageID);

    // Of the tab that is open
    private TabButton[] Tabs => IsRuneTab ? runeTabs : weaponTabs;

    private int PageCount => (IsRuneTab ? Hero?.RunePageCount : Hero?.GetWeaponPageCount()) ?? 0;

    private int PageID
    {
        get => IsRuneTab ? RunePageID : WeaponPageID;
        // The conditional picks the field itself by reference, so the assignment lands in the one
        // that belongs to the open tab.
        set => (IsRuneTab ? ref RunePageID : ref WeaponPageID) = value;
    }

    /// <summary>
    /// Pages count from 0: with two pages, 1 is owned and 2 is not.
    /// </summary>
    private bool HasPage => _heroEqMode != eheroEqMode.Skill && PageID < PageCount;

    public void OnClickClearWear()
    {
        if (HasPage)
            ClearPage(PageID);
    }

    /// <summary>
    /// An effect that is still active must be switched off first, or switching it on would change
    /// nothing.
    /// </summary>
    private static void Restart(SceneObject effect)
    {
        effect.Active = false;
        effect.Active = true;
    }

    /// <summary>
    /// Null means that the hero has no such page; OnLongPressInputName relies on this.
    /// </summary>
    private string? NameOf(int page) => IsRuneTab ? Hero?.GetRunePage(page)?.PageName : Hero?.GetWeaponPage(page)?.PageName;

    /// <summary>
    /// The page must exist: callers compare it with PageCount or ask HasPage first.
    /// </summary>
    private bool IsEmpty(int page) => (IsRuneTab ? Hero!.GetRunePage(page)!.EquipCount : Hero!.GetWeaponPage(page)!.EquipList.Count) == 0;

    /// <summary>
    /// Tabs with the same index in both rows get the same handler, and the open tab decides which
    /// page is meant.
    /// </summary>
    private void BindPages()
    {
        foreach (var (index, button) in weaponTabs.Index().Concat(runeTabs.Index()))
        {
            button.tab.mainPage = pagePaper;
            UIEvent(button.tab).onClick = _ => SetSelectPage(index);
            // The run events take coroutines, for handlers that may wait for a box; the on events
            // take handlers that finish at once.
            UIEvent(button.tab).runLongPress = _ => OnLongPressInputName(index);
        }
        foreach (var (slot, cell) in btnOnWeapon.Index())
            UIEvent(cell).runClick = _ => ShowEquipWeapon(slot);
        foreach (var (slot, cell) in btnPickRune.Index())
            UIEvent(cell).runClick = _ => ShowEquipRune(slot);
        foreach (var (index, button) in btnEquipCase.Index())
            UIEvent(button).runClick = _ => OnClickEquipCase(index);
        UIEvent(btnGoWear).onClick = _ => OnGoWear();
        UIEvent(btnAutoWear).onClick = _ => OnClickAutoWear();
        UIEvent(btnAutoEquipReturn).onClick = _ => PopAutoEquip.Active = false;
    }

    /// <summary>
    /// The number isn't checked against PageCount, because a page not yet owned has to be
    /// selectable to be offered for sale.
    /// </summary>
    private void SetSelectPage(int page)
    {
        PageID = page;
        MarkUIDirty();
    }

    private void UpdatePage(SingleHero hero)
    {
        TabButton.Show(Tabs, PageID, NameOf);
        SetButtonText(btnGoWear, GetUIString(IsRuneTab ? ChooseRunesText : ChooseWeaponsText));
        SetButtonText(btnAutoWear, IsRuneTab ? GameData.GetUIString(PanelUiDefine.PANEL_EQUIP_RUNE, FillRunesText) : GetUIString(FillWeaponsText));
        if (IsRuneTab)
        {
            UpdateRunePage(hero.GetRunePage(RunePageID));
        }
        else
        {
            // The page is checked before it is drawn, so that the cells show the list as the check
            // leaves it.
            WeaponPage?.CheckEquippedList();
            PageCells.ShowWeapons(btnOnWeapon, WeaponPage);
        }
        // Has to come last: the cells have just been filled, and the item under the finger would
        // be seen twice.
        ShowDraggedSlotEmpty();
    }

    /// <summary>
    /// Without a page the cover is shown and the cells are hidden, but the points and bonuses are
    /// still written, so that nothing stays from the page seen before.
    /// </summary>
    private void UpdateRunePage(SingleEquipRune? page)
    {
        page?.CheckEquipVaild();
        lockedRunePageBG.Active = page is null;
        if (page is null)
            Array.ForEach(btnPickRune, static cell => cell.SetActive(false));
        var unique = page is null ? null : PageCells.ShowRunes(btnPickRune, page);
        LabelRuneInfo.Text = unique?.Description ?? GetUIString(NoUniqueRuneText);
        RestPoint.Text = PageCells.PointsLeft(page);
        PageCells.ShowRuneBonus(Label_Rune_Num, page);
    }

    private void OnGoWear()
    {
        if (!HasPage)
            return;
        if (IsRuneTab)
            GoEquipRunePage();
        else
            LobbyWays.Open("equip_weapon", new WeaponEquipParm { HeroID = Hero!.ID, WeaponPageID = WeaponPageID });
    }

    private void GoEquipRunePage() => LobbyWays.Open("equip_rune", new RuneEquipParm { HeroID = Hero!.ID, RunePageID = RunePageID });

    /// <summary>
    /// A missing page is offered for sale, a weapon shows its details, and an empty slot leads to
    /// the choice. With two weapons, slot 1 shows details and slot 2 opens the choice.
    /// </summary>
    private IEnumerator ShowEquipWeapon(int slot)
    {
        if (WeaponPage is not { } page)
            yield return coOfferPage();
        else if (slot < page.EquipList.Count)
            ItemCells.ShowDetails(new ShowWeaponPram { ItemId = page.EquipList[slot] });
        else
            OnGoWear();
    }

    /// <summary>
    /// An occupied slot shows its rune before any limit is looked at; only an empty one can lead to
    /// the choice or to unlocking the slot.
    /// </summary>
    private IEnumerator ShowEquipRune(int slot)
    {
        if (RunePage?.GetRuneID(slot) is > 0 and var rune)
            ItemCells.ShowDetails(new ShowWeaponPram { ItemId = rune, ItemType = eShowItemType.RUNE });
        else if (ManagerHero.Instance.CheckSlotLimit(slot))
            OnGoWear();
        else
            yield return HeroPurchases.UnlockRuneSlot(Hero!.ID, slot);
    }

    private IEnumerator OnLongPressInputName(int page)
    {
        if (NameOf(page) is not { } name)
            yield break;
        // The held page is selected first, because the new name is written to the selected page.
        SetSelectPage(page);
        var box = SceneGlobal.RequestMsgbox_InputPage(
            GetUIString(IsRuneTab ? RuneNameText : WeaponNameText), GameData.GetCommonString(NamePrompt), NameLength, name, NameBytes);
        yield return box;
        if (box.ack != MsgboxAck.Yes || box.arg == name)
            yield break;
        if (IsRuneTab)
            RunePage?.PageName = box.arg;
        else
            WeaponPage?.PageName = box.arg;
        MarkUIDirty();
    }

    private AutoWeaponGameData? PresetOf(int index) => PageCells.PresetOf(Hero!.ID, index);

    /// <summary>
    /// The index ties button, picture and preset together. A hero with fewer pictures than buttons
    /// gets the default icon value for the rest.
    /// </summary>
    private void OnClickAutoWear()
    {
        var pictures = GameData.Instance.GetHeroData(Hero!.ID)?.EquipCasePic ?? [];
        foreach (var (index, button) in btnEquipCase.Index())
        {
            var preset = PresetOf(index);
            button.Active = preset is not null;
            SetButtonText(button, preset?.EquipCase ?? "");
            SetUIIcon(spEquipCase[index], IconDefineGameData.ICON_DEF_WEAPON, pictures.ElementAtOrDefault(index));
        }
        PopAutoEquip.Active = true;
        // Laid out last, when it is settled which buttons are active.
        gridAutoEquip.Reposition();
    }

    private IEnumerator OnClickEquipCase(int index)
    {
        // Page and preset are looked up at the tap, so a choice made over a page that isn't owned
        // does nothing.
        if (!HasPage || PresetOf(index) is not { } preset)
            yield break;
        // An empty page is filled without a question, as nothing can be lost.
        if (!IsEmpty(PageID))
        {
            var box = PageCells.AskToOverwrite(IsRuneTab, preset.EquipCase);
            yield return box;
            if (box.ack != MsgboxAck.Yes)
                yield break;
        }
        FillPage(index);
        ShowFilled();
    }

    private void FillPage(int preset)
    {
        // The discard lets the conditional stand as a statement; what AutoEquip returns isn't
        // used.
        _ = IsRuneTab ? RunePage?.AutoEquip(preset) : WeaponPage?.AutoEquip(preset);
        MarkUIDirty();
    }

    private void ShowFilled()
    {
        PopAutoEquip.Active = false;
        Restart(IsRuneTab ? fxAutoEquipRune : fxAutoEquipWeapon);
    }
}
