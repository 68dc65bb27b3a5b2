/*
 * Works the hero and equipment screens of one running client, after WellOff or OwnsEverything has
 * fitted out the player on the server. Panels and places are read inside run.In, and the clicks,
 * holds and drags then go to those places. Gestures end with a wait or a few steps, so that the
 * next one meets a screen that has caught up. A drag is PickUp, any number of MoveTo, then LetGo,
 * with the button down in between.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

/// <summary>A player's mouse on the screens of heroes and equipment.</summary>
public sealed partial class Outfitter(GameRun run)
{
    public const int Corin = 2;

    /// <summary>
    /// The order matters when several are shown: Answer clicks the first of them.
    /// </summary>
    private static readonly string[] yesButtons = ["_yesnoPageBtnYes", "_DisassembleBtnYes", "_conformPageBtnYes", "_inputPageBtnCheck"];

    public bool IsAsked => yesButtons.Any(run.Shows);

    public PanelHeroEquip Loadout => Panel<PanelHeroEquip>(PanelHeroEquip.PanelName);

    public PanelShowWeapon Details => Panel<PanelShowWeapon>(ShowWeaponPram.PanelName);

    /// <summary>Rich, with Corin alone, the first rune slots, two pages of each kind and a unique weapon.</summary>
    public static void WellOff(Realm realm, Player player)
    {
        var state = player.State;
        (state.Money, state.FreeGold, state.Crafting, state.UpgradeStones) = (50000, 2000, 900, 40);
        foreach (var hero in state.Heroes.Values)
            hero.FreeUse = SingleHero.HERO_FREE_STATE_NONE;
        (state.HeroOf(Corin).WeaponPages, state.HeroOf(Corin).RunePages, state.RuneSlots) = (2, 2, GameDef.MIN_HERO_RUNE_SLOT);
        state.Weapons[111] = 1;
    }

    /// <summary>Every weapon with every prefix.</summary>
    public static void OwnsEverything(Realm realm, Player player)
    {
        // Rows without a positive id are passed over. The number of each record is set to the
        // maximum, not added to.
        foreach (var record in WeaponDataPacket.Instance.DataList.Where(static row => row.id > 0).SelectMany(ItemRules.RecordsOf))
            player.State.Weapons[record] = GameDef.WEAPON_COMMON_MAX_NUM;
    }

    public T Panel<T>(string name) where T : PanelBase => run.In(() => PanelManager.Instance.GetPanel<T>(name)!);

    public SingleHero Hero(int id = Corin) => run.In(() => ManagerHero.Instance.GetItem(id)!);

    public PanelHeroEquip OpenLoadout(PanelHeroEquip.eheroEqMode tab, int hero = Corin)
    {
        run.Open("heroequip", new HeroEquipPram { HeroID = hero, heroEqMode = tab });
        return Loadout;
    }

    /// <summary>Turns the pages until the item's card is shown.</summary>
    public Component CardOf(EquipmentPanel shelf, int id)
    {
        Component[] cards = shelf is WeaponShelf weapons ? weapons.btnCard : ((RuneShelf)shelf).btnPopWindow;
        // The list runs on over all pages in the order of the cards, so one index gives both the
        // page and the card on it.
        var place = run.In(() => shelf.Listed.Select(static item => item.ID).ToList().IndexOf(id));
        if (place < 0)
            throw new InvalidOperationException($"{id} isn't listed.");
        // The turns below are counted from the first page, so the shelf has to be turned back to
        // it.
        while (shelf.btnBackPage.Active)
            Click(shelf.btnBackPage, 0.8);
        // With 8 cards to a page, the item at place 19 takes 19 / 8 = 2 turns and is card 19 % 8 =
        // 3.
        for (var page = 0; page < place / cards.Length; page++)
            Click(shelf.btnNextPage, 0.8);
        return cards[place % cards.Length];
    }

    /// <summary>
    /// Opens the panel by code, not by a click, so no card of the item has to be in sight.
    /// </summary>
    public PanelShowWeapon OpenDetails(int id, eShowItemType kind = eShowItemType.WEAPON)
    {
        run.In(() => PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, true, new ShowWeaponPram { ItemId = id, ItemType = kind, ShowType = eShowType.EQUIP }));
        run.Wait(0.2);
        return Details;
    }

    /// <summary>
    /// The place holds only for this moment; ask again once something has moved.
    /// </summary>
    public Vector2 PlaceOf(SceneObject thing) => run.In(() => GameRun.PlaceOf(run.Host, thing));

    /// <param name="settle">Seconds for what the click sets going.</param>
    public void Click(SceneObject thing, double settle = 0.5)
    {
        run.Click(PlaceOf(thing));
        run.Wait(settle);
    }

    public void Click(Component thing, double settle = 0.5) => Click(thing.Object, settle);

    public void Hold(SceneObject thing)
    {
        run.Click(PlaceOf(thing), held: 0.7);
        run.Wait(0.5);
    }

    /// <summary>
    /// The target's place is read before the pick-up, so it must already be where the drag is to
    /// end; ThrowAway deals with a target that moves.
    /// </summary>
    public void Drag(Component from, Component to) => Drag(from, PlaceOf(to.Object));

    public void Drag(Component from, Vector2 to)
    {
        PickUp(from);
        LetGo(to);
    }

    /// <summary>Straight up first: sideways would turn a page.</summary>
    public void PickUp(Component from)
    {
        var (input, at) = (run.Host.Input, PlaceOf(from.Object));
        input.PointerMoved(Input.LeftButton, at.X, at.Y);
        input.PointerDown(Input.LeftButton, at.X, at.Y);
        // A step of the game before each move lets it see the pointer go up by 10, 20 and 30
        // instead of in one jump. The button is still down at the end, so LetGo must follow.
        for (var step = 1; step <= 3; step++)
        {
            run.Step();
            input.PointerMoved(Input.LeftButton, at.X, at.Y + 10 * step);
        }
        run.Wait(0.3);
    }

    /// <summary>
    /// The two steps let the game see the pointer at its goal before LetGo releases the button
    /// there.
    /// </summary>
    public void MoveTo(Vector2 to)
    {
        run.Host.Input.PointerMoved(Input.LeftButton, to.X, to.Y);
        run.Step(2);
    }

    public void LetGo(Vector2 to)
    {
        MoveTo(to);
        run.Host.Input.PointerUp(Input.LeftButton, to.X, to.Y);
        run.Wait(0.5);
    }

    /// <summary>Into the barrel that rises while something is dragged.</summary>
    public void ThrowAway(Component from)
    {
        PickUp(from);
        // The barrel's place is asked for only now, because it rises once the drag has begun.
        LetGo(PlaceOf(Loadout.funcArea_remove.Object));
    }

    public void Yes() => Answer(yesButtons);

    public void No() => Answer("_yesnoPageBtnNo", "_DisassembleBtnNo");

    /// <summary>Replaces the text of the box that asks for one, and confirms.</summary>
    public void Name(string name)
    {
        run.In(() => run.Find("_inputPageInpbox").Get<TextInput>()!.Text = "");
        run.Click("_inputPageInpbox");
        run.Type(name);
        Yes();
    }

    /// <summary>
    /// Waits until one of the buttons is shown, lets the box settle and looks again, since the
    /// click needs a name that holds now. If none is shown any more, the first name is tried.
    /// </summary>
    private void Answer(params string[] buttons)
    {
        run.WaitUntil(() => buttons.Any(run.Shows), 3);
        run.Wait(0.3);
        run.Click(buttons.FirstOrDefault(run.Shows) ?? buttons[0]);
        run.Wait(0.6);
    }
}
