/*
 * Lets the player fill a hero's weapon page by dragging weapons in and out or by taking them all
 * off. OnSetActive picks the hero and the page; drops go through WeaponPageRules, and a redraw
 * shows the result. The redraw's own code here doesn't save: the hero is saved in OnDragEnded,
 * which the base class calls when a drag is over, and in OnClickTakeoff, which involves no drag.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>Fills one weapon page of a hero from the player's weapons, and saves it after every change.</summary>
public sealed class PanelEquipWeapon : WeaponShelf
{
    public const string PanelName = "Panel_equip_weapon";

    /// <summary>The page's slots, each a place to drop on.</summary>
    public WeaponSmallHandler[] btnEquip = [];

    /// <summary>The page around them.</summary>
    public UIDragDropContainer dropEquip = null!;
    public SceneObject btnTakeoff = null!;
    public Sprite spHeroWatermark = null!;

    private SingleHero? Hero;
    private int WeaponPageID;

    protected override string Title => Mode == ePageMode.NORMAL ? Page?.PageName ?? "" : base.Title;

    private SingleEquipWeapon? Page => Hero?.GetWeaponPage(WeaponPageID);

    protected override void OnPanelAwake()
    {
        base.OnPanelAwake();
        for (var i = 0; i < btnEquip.Length; i++)
        {
            // A copy for the handlers, which would otherwise share i and see its final value,
            // btnEquip.Length.
            var slot = i;
            var place = UIDragDropContainer.Get(btnEquip[slot]);
            UIEventListener.Get(place).onClick = _ => OnClickEquip(slot);
            place.onDragged = _ => OnDragEquip(slot);
            place.onDropped = dragged => OnDropEquip(dragged, slot);
        }
        // Here -1 stands for a drop on the page but on no particular slot.
        dropEquip.onDropped = dragged => OnDropEquip(dragged, -1);
        UIEvent(btnTakeoff).onClick = _ => OnClickTakeoff();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // A value of another type keeps the hero and page of the last opening.
        if (value is WeaponEquipParm parm)
            (Hero, WeaponPageID) = (ManagerHero.Instance.GetItem(parm.HeroID), parm.WeaponPageID);
    }

    protected override void OnPanelEnable()
    {
        base.OnPanelEnable();
        HeroFacts.ShowWatermark(spHeroWatermark, Hero);
    }

    protected override void OnPanelDisable() => spHeroWatermark.SpriteName = "";

    /// <summary>
    /// Hides unique weapons that are bound to another hero: one with Hero 7 is missing for hero 3,
    /// while one with Hero 0 is listed for both.
    /// </summary>
    protected override bool IsListed(IEquipment item) =>
        base.IsListed(item) && !(item is SingleWeapon { IsUnique: true, Hero: not 0 } bound && bound.Hero != Hero?.ID);

    protected override int CountUsed(int weaponID) => Page?.GetEquippedCount(weaponID) ?? 0;

    protected override void UpdateScreen()
    {
        base.UpdateScreen();
        PageCells.ShowWeapons(btnEquip, Page);
        titleLabel.Text = Title;
    }

    /// <summary>
    /// Runs whether or not the weapon was dropped on the page, so a weapon that was only dragged
    /// out is saved as removed.
    /// </summary>
    protected override void OnDragEnded() => Hero?.Save();

    /// <summary>
    /// False without a page too, because a comparison with null is false. Slots past the end of
    /// EquipList are the empty ones.
    /// </summary>
    private bool Holds(int slot) => slot < Page?.EquipList.Count;

    private void OnClickEquip(int slot)
    {
        if (Holds(slot))
            ItemCells.ShowDetails(new ShowWeaponPram { ItemId = Page!.EquipList[slot], ShowType = eShowType.EQUIP, HeroID = Hero!.ID, EquipID = WeaponPageID });
    }

    /// <summary>What is dragged out has left the page, and comes back only when it is dropped on it.</summary>
    private void OnDragEquip(int slot)
    {
        if (!Holds(slot))
            return;
        // The list has no gaps: when the weapon of slot 0 goes, that of slot 1 moves to slot 0.
        Page!.EquipList.RemoveAt(slot);
        // Draws only the slots. The whole redraw waits for the end of the drag, as one in between
        // would upset the count on the dragged card.
        PageCells.ShowWeapons(btnEquip, Page);
    }

    private void OnDropEquip(SceneObject dragged, int slot)
    {
        if (Page is not { } page || WeaponOf(dragged) is not { } weapon)
            return;
        var outcome = WeaponPageRules.Drop(page, weapon, slot);
        // A refusal shows the text whose number is the outcome, and a weapon that came from a slot
        // stays off the page.
        if (outcome == WeaponPageRules.Outcome.Placed)
            MarkUIDirty();
        else if (outcome != WeaponPageRules.Outcome.Ignored)
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, (int)outcome));
    }

    private void OnClickTakeoff()
    {
        Page?.EquipList.Clear();
        Hero?.Save();
        MarkUIDirty();
    }
}
