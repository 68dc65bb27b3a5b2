/*
 * Lets the player fill a hero's rune page by dragging, by a preset or by clearing it. OnSetActive
 * picks the hero and the page, and the handlers then edit that page in memory and mark the panel
 * dirty. The redraw calls UpdateScreen, which checks, draws and saves the page, so an edit that
 * doesn't mark the panel dirty isn't saved by it. A drag out of a slot first removes the rune and
 * notes the slot in dragIdx; RunePageRules decides on the drop, and the end of the drag clears
 * dragIdx.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>Fills one rune page of a hero from the player's runes, and saves it with every redraw.</summary>
public sealed partial class PanelEquipRune : RuneShelf
{
    public const string PanelName = "Panel_equip_rune";

    private const int NameTitle = 4;
    private const int NamePrompt = 18;
    private const int NameLength = 4;

    private static readonly Vector3 slotsPlace = new(0, 75, 0);
    private static readonly Vector3 slotsAside = new(0, -165, 0);

    /// <summary>The page's slots, each a place to drop on.</summary>
    public RuneListHandler[] btnEquipRune = [];

    /// <summary>The page around them.</summary>
    public UIDragDropContainer dropRoot = null!;
    public SceneObject runeSlotRoot = null!;
    public SceneObject btnAutoSetting = null!;
    public SceneObject btnClearAllRune = null!;
    public SceneObject btnTitle = null!;
    public Sprite spHeroWatermark = null!;

    private SingleHero? Hero;
    /// <summary>
    /// The slot that the dragged rune came from, or -1 when it came from the list or nothing is
    /// dragged.
    /// </summary>
    private int dragIdx = -1;

    public RuneEquipParm EquipParm { get; private set; } = new();

    protected override string Title => Mode == ePageMode.NORMAL ? Page?.PageName ?? "" : base.Title;

    /// <summary>
    /// Toggle then skips its check of the feature, so both modes can be entered here while crafting
    /// or breaking is locked.
    /// </summary>
    protected override bool AsksFeatures => false;

    protected override bool RustlesAlways => true;

    protected override bool SearchTurnsBack => false;

    /// <summary>
    /// Looked up anew at each use, and null as long as there is no hero. Where it is not null, Hero
    /// isn't either, which is what the uses of Hero! rely on.
    /// </summary>
    private SingleEquipRune? Page => Hero?.GetRunePage(EquipParm.RunePageID);

    public override void onPanelTutorial(int[] parm)
    {
        if (parm is [5, ..])
            ShowLessonRune();
        else if (parm is [2, ..])
            AddFilter(EpicSwitch, (int)(EnumSearchRuneFlags.zEpic | EnumSearchRuneFlags.uHp));
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        // The step is complete only once the page holds the lesson's rune; being in the list is
        // not enough.
        if (parm is [1, ..] && CountUsed(LessonRune) > 0)
            CompleteTutorialStep();
    }

    protected override void OnPanelAwake()
    {
        base.OnPanelAwake();
        SetUIStringType(PanelUiDefine.PANEL_EQUIP_RUNE);
        for (var i = 0; i < btnEquipRune.Length; i++)
        {
            // The handlers need a copy of their own: they would share i, which equals
            // btnEquipRune.Length by the time one of them runs.
            var slot = i;
            var place = UIDragDropContainer.Get(btnEquipRune[slot]);
            place.Object.Add<UIDragDropRune>();
            UIEvent(place).onClick = _ => OnClickRune(slot);
            place.onDragged = _ => OnDragEndEquip(slot);
            place.onDropped = dragged => OnDropEndEquip(dragged, slot);
        }
        // A drop beside the slots passes -1, for which RunePageRules looks for an empty slot
        // itself.
        dropRoot.onDropped = dragged => OnDropEndEquip(dragged, -1);
        UIEvent(btnTitle).runLongPress = _ => OnPressTitle();
        UIEvent(btnAutoSetting).runClick = _ => OnClickAutoSetting();
        UIEvent(btnClearAllRune).onClick = _ => Change(static page => page.ClearAllEquip());
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // Any other value, null included, leaves the former hero and page in place.
        if (value is RuneEquipParm parm)
            (EquipParm, Hero) = (parm, ManagerHero.Instance.GetItem(parm.HeroID));
    }

    protected override void OnPanelEnable()
    {
        base.OnPanelEnable();
        // The base class sets Mode back to NORMAL without SwitchMode, so the buttons are laid out
        // by hand. Otherwise a panel that was closed while crafting would open with btnDiscraft
        // still hidden.
        OnModeChanged();
        HeroFacts.ShowWatermark(spHeroWatermark, Hero);
    }

    protected override void OnPanelDisable() => spHeroWatermark.SpriteName = "";

    /// <summary>Runes that the player has are offered for crafting too: a page takes up to four.</summary>
    protected override bool IsListed(IEquipment item) =>
        item is SingleRune rune
        && (Mode == ePageMode.COMPOSE ? !rune.isQuest : rune is { Count: > 0, IsOwned: true })
        && (!rune.IsUnique || rune.UniqueHeroID == 0 || rune.UniqueHeroID == Hero?.ID);

    protected override int CountUsed(int runeID) => Page?.GetEquipCountByRuneID(runeID, GameDef.MAX_HERO_RUNE_EQUIP_NUM) ?? 0;

    protected override void UpdateScreen()
    {
        if (Page is not { } page)
            return;
        // Comes before drawing and saving, so that both work on the page as the check leaves it.
        page.CheckEquipVaild();
        UpdateEquipRuneData(page);
        Hero!.Save();
    }

    protected override void OnModeChanged()
    {
        const int apart = 150;
        const int height = 35;
        // While crafting, only the button that leads back to NORMAL remains, in the middle at x =
        // 0; otherwise the two stand at -150 and 150.
        var isAlone = Mode == ePageMode.COMPOSE;
        btnDiscraft.Object.Active = !isAlone;
        btnDiscraft.Object.LocalPosition = new Vector3(-apart, height, 0);
        btnCraft.Object.LocalPosition = new Vector3(isAlone ? 0 : apart, height, 0);
    }

    protected override void DressTitle() => titleLabel.Color = Mode == ePageMode.NORMAL ? Color.White : textYellowColor;

    /// <summary>
    /// Moves the slots down as the search opens: y is 75 at 0, -45 at 0.5 and -165 at 1.
    /// </summary>
    protected override void SlidePopSearch(float open) => runeSlotRoot.LocalPosition = Vector3.Lerp(slotsPlace, slotsAside, open);

    /// <summary>
    /// Without this, a rune taken from the list next would count as coming from the old slot, and
    /// the rune it displaces would be put there.
    /// </summary>
    protected override void OnDragEnded() => dragIdx = -1;

    private IEnumerator OnClickAutoSetting()
    {
        // Only a page with runes on it asks first; an empty one has nothing to lose and is filled
        // at once.
        if (Page is { EquipCount: > 0 })
        {
            var box = PageCells.AskToOverwrite(isRunes: true, PageCells.PresetOf(Hero!.ID, 0)?.EquipCase ?? "");
            yield return box;
            if (box.ack != MsgboxAck.Yes)
                yield break;
        }
        Change(static page => page.AutoEquip(0));
    }

    /// <summary>
    /// The way for edits to reach the save: the redraw that is asked for here runs UpdateScreen,
    /// which saves the hero.
    /// </summary>
    private void Change(Action<SingleEquipRune> change)
    {
        if (Page is { } page)
            change(page);
        MarkUIDirty();
    }

    /// <summary>What is dragged out has left the page, and comes back only when it is dropped on it.</summary>
    private void OnDragEndEquip(int slot)
    {
        // Drop needs the slot for an exchange: a rune dragged from slot 2 onto slot 5 sends the
        // rune of slot 5 to slot 2.
        dragIdx = slot;
        Change(page => page.RemoveRune(slot));
    }

    private void OnDropEndEquip(SceneObject dragged, int slot)
    {
        if (Page is not { } page || ManagerRune.Instance.GetItem(dragged.Get<RuneListHandler>()?.RuneID ?? 0) is not { } rune)
            return;
        var outcome = RunePageRules.Drop(page, Hero!.ID, rune, slot, dragIdx);
        dragIdx = -1;
        // A refusal's value is the number of its text, so SlotLocked shows text 9; the hero's name
        // is there for OtherHero. Unless it was placed, a rune that was dragged out of a slot
        // stays off the page.
        if (outcome == RunePageRules.Outcome.Placed)
            MarkUIDirty();
        else if (outcome != RunePageRules.Outcome.Ignored)
            SceneGlobal.RequestMsgbox_Confirm(GetUIString((int)outcome, ManagerHero.Instance.GetItem(rune.UniqueHeroID)?.Name ?? ""));
    }

    private void OnClickRune(int slot)
    {
        // A filled slot shows its rune. An empty one leads to unlocking, but only if
        // CheckSlotLimit says no for it.
        if (btnEquipRune[slot].RuneID is > 0 and var rune)
            ItemCells.ShowDetails(new ShowWeaponPram { ItemId = rune, ItemType = eShowItemType.RUNE });
        else if (Hero is not null && !ManagerHero.Instance.CheckSlotLimit(slot))
            _ = CoroutineWorker + HeroPurchases.UnlockRuneSlot(Hero.ID, slot);
    }

    private IEnumerator OnPressTitle()
    {
        var box = SceneGlobal.RequestMsgbox_InputPage(
            GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, NameTitle), GameData.GetCommonString(NamePrompt), NameLength);
        yield return box;
        if (box.ack != MsgboxAck.Yes)
            yield break;
        Change(page => page.PageName = box.arg);
        // UpdateScreen doesn't write the title, so the new name is shown here.
        titleLabel.Text = Title;
    }
}
