/*
 * Lets items and pages be moved by dragging them on the loadout screen. BindDragging hangs
 * handlers on the cells, the tabs and the bin. A start handler fills drag and lifts a picture into
 * floating, FollowFinger moves that picture, and EndDrag puts it away. The drop handler then gets
 * the record from TakeDrag, edits the hero's page and asks for a redraw with MarkUIDirty. The two
 * fields are separate because floating must be gone at the end of the drag, while drag is still
 * needed by the drop.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// An item is dragged onto another slot or into the bin; a page, by its tab, onto another page or into the bin. Nothing changes before the drop.
public sealed partial class PanelHeroEquip
{
    /// <param name="Index">The slot, or the page.</param>
    /// <param name="ItemID">0 for a page.</param>
    private sealed record Drag(SceneObject Source, int Index, int ItemID)
    {
        /// <summary>
        /// Items are picked up only with an ID above 0, so 0 is free to mark a page.
        /// </summary>
        public bool IsTab => ItemID == 0;
    }

    private const int EmptyPageText = 19;
    private const float AreaSeconds = 0.25f;
    /// <summary>
    /// The bin's opacity at rest; LightBin raises it to 1 while something is held over the bin.
    /// </summary>
    private const float BinAlpha = 0.75f;

    public SceneObject funcArea = null!;
    public Widget funcAreaBG = null!;

    /// <summary>The bin.</summary>
    public Widget funcArea_remove = null!;

    // What follows the finger
    public WeaponSmallHandler dragEquip_weapon = null!;
    public RuneListHandler dragEquip_rune = null!;
    public SceneObject dragTab = null!;
    public Sprite dragTabNum = null!;

    /// <summary>The last drag; it outlasts its end, which comes before the drop.</summary>
    private Drag? drag;
    /// <summary>
    /// Null while nothing is lifted; otherwise one of the three pictures above. EndDrag and
    /// ShowDraggedSlotEmpty use it to tell whether a drag is under way.
    /// </summary>
    private SceneObject? floating;

    /// <summary>
    /// Indices start at 0 in both the weapon and the rune row, so slot 2 stands for a cell in each.
    /// The handlers learn from IsRuneTab which of the two is meant.
    /// </summary>
    private void BindDragging()
    {
        foreach (var (slot, cell) in btnOnWeapon.Index<Component>().Concat(btnPickRune.Index<Component>()))
        {
            var listener = BindDrag(cell, source => OnDragEquipStart(source, slot));
            listener.onDrop = (_, source) => OnDropEquip(TakeDrag(source), slot);
        }
        foreach (var (page, button) in weaponTabs.Index().Concat(runeTabs.Index()))
        {
            var listener = BindDrag(button.tab, source => OnDragTabStart(source, page));
            listener.onDragOver = _ => SetTabSelected(page, true);
            listener.onDragOut = _ => SetTabSelected(page, false);
            // Drops on tabs and on the bin use runDrop, whose handler is a coroutine, because they
            // may have to wait for the player's answer.
            listener.runDrop = (_, source) => OnDropTab(TakeDrag(source), page);
        }
        var bin = UIEvent(funcArea_remove);
        bin.onDragOver = _ => LightBin(1.2f, 1);
        bin.onDragOut = _ => LightBin(1, BinAlpha);
        bin.runDrop = (_, source) => OnDropFuncArea(TakeDrag(source));
    }

    /// <summary>
    /// Only the start differs between items and tabs. The listener is returned so that the caller
    /// can add its own drop handlers.
    /// </summary>
    private PyxEventListener BindDrag(Component source, PyxEventListener.VoidDelegate start)
    {
        var listener = UIEvent(source);
        listener.onDragStart = start;
        listener.onDrag = (_, _) => FollowFinger();
        listener.onDragEnd = _ => EndDrag();
        return listener;
    }

    /// <summary>Any widget can be pulled over another one: only what was picked up here counts, and once.</summary>
    private Drag? TakeDrag(SceneObject source)
    {
        // The record is cleared whether or not the source matches, so a second drop from the same
        // drag gets null.
        var taken = drag?.Source == source ? drag : null;
        drag = null;
        return taken;
    }

    /// <summary>
    /// Gives 0 for a page the hero lacks and for a weapon slot past the end of the list, so callers
    /// need no check of their own.
    /// </summary>
    private int ItemAt(int slot) => (IsRuneTab ? RunePage?.GetRuneID(slot) : WeaponPage?.EquipList.ElementAtOrDefault(slot)) ?? 0;

    /// <summary>News from the server may have changed the page under the finger.</summary>
    private bool IsStillThere(Drag item) => !item.IsTab && ItemAt(item.Index) == item.ItemID;

    private void OnDragEquipStart(SceneObject source, int slot)
    {
        // An empty slot sets drag to null, which also wipes a record left by an earlier drag that
        // was never dropped.
        drag = ItemAt(slot) is > 0 and var id ? new Drag(source, slot, id) : null;
        if (drag is null)
            return;
        if (IsRuneTab)
            PageCells.ShowRune(dragEquip_rune, drag.ItemID);
        else
            dragEquip_weapon.SetInfo(drag.ItemID, true);
        PickUp(IsRuneTab ? dragEquip_rune.Object : dragEquip_weapon.Object);
        floating!.ScaleTo(1.25f, 0.15f).SetEase(Ease.OutCubic);
        // Has to follow PickUp, since it does nothing while floating is null. Only the cell is
        // blanked; the page keeps the item.
        ShowDraggedSlotEmpty();
    }

    private void OnDragTabStart(SceneObject source, int page)
    {
        // A page the hero doesn't have can't be lifted, which is why NameOf can be taken as not
        // null below.
        drag = page < PageCount ? new Drag(source, page, 0) : null;
        if (drag is null)
            return;
        // The sprites count from 1, so page 0 takes number 1.
        dragTabNum.SpriteName = $"eq_{(page + 1).ToText()}";
        SetButtonText(dragTab, NameOf(page)!);
        PickUp(dragTab);
    }

    /// <summary>
    /// The scale goes back to 1 first, because an earlier drag may have left the picture enlarged
    /// or shrunk.
    /// </summary>
    private void PickUp(SceneObject picture)
    {
        floating = picture;
        (picture.Active, picture.LocalScale) = (true, Vector3.One);
        FollowFinger();
        ShowFuncArea(true);
    }

    /// <summary>
    /// Keeps the picture's own depth and takes the rest from the pointer. Does nothing when the
    /// start handler refused the drag.
    /// </summary>
    private void FollowFinger() => floating?.Position = Object.Host!.Input.LastWorldPosition with { Z = floating.Position.Z };

    private void ShowDraggedSlotEmpty()
    {
        // A dragged page fails IsStillThere, so below this line the index is a slot of the open
        // tab.
        if (floating is null || drag is null || !IsStillThere(drag))
            return;
        if (IsRuneTab)
            PageCells.ShowRune(btnPickRune[drag.Index], 0);
        else
            btnOnWeapon[drag.Index].SetInfo(GameDef.WEAPON_NONE, true);
    }

    /// <summary>
    /// Runs before the drop handler and therefore leaves drag alone. The redraw it asks for brings
    /// the item back into its cell if the drop changes nothing.
    /// </summary>
    private void EndDrag()
    {
        if (floating is null)
            return;
        (floating.Active, floating) = (false, null);
        foreach (var button in weaponTabs.Concat(runeTabs))
            button.spSelect!.Enabled = false;
        ShowFuncArea(false);
        MarkUIDirty();
    }

    private void SetTabSelected(int page, bool isOver)
    {
        // Lights only the tabs that OnDropTab would accept: not for an item, not the dragged
        // page's own tab, and not a page the hero lacks.
        if (floating != dragTab || drag?.Index == page || page >= PageCount)
            return;
        Tabs[page].spSelect!.Enabled = isOver;
        dragTab.LocalScale = isOver ? new Vector3(0.75f, 0.75f, 1) : Vector3.One;
    }

    private void ShowFuncArea(bool isActive)
    {
        var bin = funcArea_remove.Object;
        // Active in both directions, since the closing has to be seen; the end of the fade
        // switches it off.
        funcArea.Active = true;
        // Tweens still running from an opening or a closing are stopped, so that two of them don't
        // pull the bin opposite ways.
        Tweens.Stop(bin);
        Tweens.Stop(funcAreaBG);
        bin.MoveLocalTo(1, isActive ? 0 : -250, AreaSeconds);
        bin.ScaleTo(isActive ? 1 : 0, AreaSeconds);
        funcAreaBG.FadeTo(isActive ? 1 : 0, AreaSeconds).OnComplete(() => (funcArea.Active, funcArea_remove.Alpha) = (isActive, BinAlpha));
    }

    private void LightBin(float scale, float alpha)
    {
        funcArea_remove.Object.ScaleTo(new Vector3(scale, scale, 1), 0.2f);
        funcArea_remove.Alpha = alpha;
    }

    /// <summary>
    /// The weapon list has no gaps, so a drop past its end changes nothing: with three weapons,
    /// slot 0 dropped on slot 2 swaps the two, and on slot 3 does nothing. A dropped page fails
    /// IsStillThere.
    /// </summary>
    private void OnDropEquip(Drag? item, int slot)
    {
        if (item is null || !IsStillThere(item))
            return;
        if (IsRuneTab)
            SwapRunes(RunePage!, item.Index, slot);
        else if (WeaponPage!.EquipList is var list && slot < list.Count)
            (list[item.Index], list[slot]) = (list[slot], list[item.Index]);
        MarkUIDirty();
    }

    /// <summary>The hero's own rune has one slot only: it is neither moved nor pushed aside.</summary>
    private static void SwapRunes(SingleEquipRune page, int from, int to)
    {
        var (dragged, displaced) = (page.GetRuneID(from), page.GetRuneID(to));
        if (IsBound(dragged) || IsBound(displaced))
            return;
        // Both slots are emptied before either is filled, so that no rune stands in the page twice
        // in between.
        page.RemoveRune(from);
        page.RemoveRune(to);
        page.SetRuneID(from, displaced);
        page.SetRuneID(to, dragged);

        static bool IsBound(int rune) => ManagerRune.Instance.GetItem(rune) is { UniqueHeroID: > 0 };
    }

    /// <summary>
    /// Copies the dragged page over the target and leaves the dragged one as it was. The player is
    /// asked only if the target holds something.
    /// </summary>
    private IEnumerator OnDropTab(Drag? page, int target)
    {
        if (page is not { IsTab: true, Index: var source } || source == target || target >= PageCount)
            yield break;
        if (!IsEmpty(target))
        {
            var box = AskAbout(IsRuneTab ? OverwriteRunesText : OverwriteWeaponsText, source);
            yield return box;
            if (box.ack != MsgboxAck.Yes)
                yield break;
        }
        ClearPage(target);
        if (IsRuneTab)
        {
            // They close ranks: each takes the first slot that is free.
            foreach (var rune in Hero!.GetRunePage(source)!.equipRuneID)
                Hero.SetEquipRune(target, rune, -1);
        }
        else
        {
            // The target may have fewer slots than the source: with a limit of 3, a page of five
            // weapons gives its first three.
            var copy = Hero!.GetWeaponPage(target)!;
            copy.EquipList.AddRange(Hero.GetWeaponPage(source)!.EquipList.Take(copy.SlotLimit));
        }
    }

    /// <summary>
    /// A page is emptied only after a yes, an item is removed at once. Removing a weapon moves the
    /// later ones up a slot.
    /// </summary>
    private IEnumerator OnDropFuncArea(Drag? dropped)
    {
        if (dropped is { IsTab: true })
        {
            var box = AskAbout(EmptyPageText, dropped.Index);
            yield return box;
            if (box.ack == MsgboxAck.Yes)
                ClearPage(dropped.Index);
        }
        else if (dropped is not null && IsStillThere(dropped))
        {
            if (IsRuneTab)
                RunePage!.RemoveRune(dropped.Index);
            else
                WeaponPage!.EquipList.RemoveAt(dropped.Index);
            MarkUIDirty();
        }
    }

    /// <summary>
    /// The page must exist, as its name goes into the question. Opening brackets in the name are
    /// doubled: "[A]" is passed on as "[[A]".
    /// </summary>
    private PYXKelmMsgbox AskAbout(int text, int page) => SceneGlobal.RequestMsgbox_YesNo(GetUIString(text, NameOf(page)!.Replace("[", "[[")), true);

    /// <summary>
    /// Works on the kind of page whose tab is open, and passes over a page that the hero doesn't
    /// have.
    /// </summary>
    private void ClearPage(int page)
    {
        if (IsRuneTab)
            Hero!.GetRunePage(page)?.ClearAllEquip();
        else
            Hero!.GetWeaponPage(page)?.EquipList.Clear();
        MarkUIDirty();
    }
}
