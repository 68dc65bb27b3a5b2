/*
 * Fills sheets with cells of the interface kit, so that their states can be seen side by side.
 * Pages names each sheet and holds the method that fills the object it is given. Cell does the
 * common work: it copies a part from the assets into the page, places it, puts it on the interface
 * layer and returns its handler. Reward and gift panels go through Open instead, after Receive or
 * Offer has set the shared state for them. The tables and managers must be ready before a page is
 * filled.
 */
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Tests.Gallery;

/// <summary>Cells of the interface kit, filled from the tables.</summary>
internal static class KitSheet
{
    /// <summary>
    /// Nothing is loaded until Fill is called. Pages that share a panel, such as the three received
    /// ones, can follow each other, because Open throws the earlier panel away.
    /// </summary>
    public static readonly (string Name, Action<SceneObject> Fill)[] Pages =
    [
        ("weapons", Weapons),
        ("runes_skills", RunesAndSkills),
        ("heroes", Heroes),
        ("rewards", Rewards),
        ("bonus_cards", BonusCards),
        ("small_things", SmallThings),
        ("list", List),
        ("notes", Notes),
        ("menus", Menus),
        ("help", Help),
        ("received", static page => Receive(page, new(GameDef.REWARD_TYPE_MONEY, 0, 1200), new(GameDef.REWARD_TYPE_WEAPON, 9021, 1),
            new(GameDef.REWARD_TYPE_RUNE, 2, 1), new(GameDef.REWARD_TYPE_CRAFTING, 0, 40), new(GameDef.REWARD_TYPE_CHEST, 1, 1))),
        ("received_two", static page => Receive(page, new(GameDef.REWARD_TYPE_GOLD, 0, 25), new(GameDef.REWARD_TYPE_SKILL, 9, 1))),
        ("received_hero", static page => Receive(page, new SingleReward(GameDef.REWARD_TYPE_HERO, 4, 1))),
        ("gift", static page => Offer(page, 3)),
        ("gift_of_nine", static page => Offer(page, 1001)),
    ];

    private static void Weapons(SceneObject page)
    {
        int[] icons = [5013, 105, 9021, 111, 112, 0, -1];
        for (var i = 0; i < icons.Length; i++)
            Cell<WeaponSmallHandler>(page, "weaponSmall", -300 + i * 104, 560, 0.9f).SetInfo(icons[i], true);
        (int Id, int Count, EnumWeaponDisplayMode Mode)[] cards =
        [
            (5013, 3, EnumWeaponDisplayMode.Normal), (105, 0, EnumWeaponDisplayMode.Normal), (9021, 1, EnumWeaponDisplayMode.Choice),
            (112, 2, EnumWeaponDisplayMode.Normal), (102, 1, EnumWeaponDisplayMode.Disabled), (7014, 12, EnumWeaponDisplayMode.Enabled),
        ];
        // Three columns 235 apart and rows 400 apart. The whole-number division comes first, so
        // card 4 is at 0, -140.
        for (var i = 0; i < cards.Length; i++)
            Cell<WeaponCardHandler>(page, "weaponCard", -235 + i % 3 * 235, 260 - i / 3 * 400, 0.5f).SetInfo(cards[i].Id, cards[i].Count, cards[i].Mode, eShowType.INFO);
        Cell<WeaponCardHandler>(page, "weaponCard", 0, -465, 0.52f).SetInfo(107, 4, EnumWeaponDisplayMode.Normal, eShowType.INFO);
    }

    private static void RunesAndSkills(SceneObject page)
    {
        // Take accepts a shorter table, and the loop goes by the number of rows it got.
        var runes = RunesDataPacket.Instance.DataList.Where(static row => row.id > 0).Take(8).ToArray();
        for (var i = 0; i < runes.Length; i++)
        {
            var cell = Cell<RuneListHandler>(page, "rune", -270 + i % 4 * 180, 540 - i / 4 * 190);
            cell.SetRuneID(runes[i].id, i, i == 5 ? EnumRuneDisplayMode.Choice : i == 6 ? EnumRuneDisplayMode.Disabled : EnumRuneDisplayMode.Normal, eShowType.INFO);
            cell.SetCountShow(true);
        }
        // Cells without a rune: id 0 at index -1, one for each slot type from 0 to 3.
        for (byte i = 0; i < 4; i++)
        {
            var cell = Cell<RuneListHandler>(page, "rune", -270 + i * 180, 140);
            cell.SetRuneID(0, -1, EnumRuneDisplayMode.Normal, eShowType.INFO);
            cell.SetRuneSlotType(i);
        }
        var skills = SkillDataPacket.Instance.DataList.Where(static row => row.id > 0 && row.Icon > 0).Take(8).ToArray();
        for (var i = 0; i < skills.Length; i++)
        {
            var cell = Cell<SkillListHandler>(page, "skill", -270 + i % 4 * 180, -40 - i / 4 * 200);
            cell.SetInfo(skills[i].id, i % 4 != 3);
            cell.IsSelect = i == 1;
            // The fourth column gets false here as well as in SetInfo, for the button is a
            // component of its own.
            cell.Get<Button>()!.Enabled = i % 4 != 3;
        }
        // Takes the first three skills found above, so at least three must pass the filter.
        for (var i = 0; i < 3; i++)
        {
            var cell = Cell<SkillListShopHandler>(page, "skillShop", -200 + i * 200, -480);
            cell.SetInfo(skills[i].id, true);
            cell.SetPrice(1200, 20);
            cell.SetRibbons(new Client.State.SingleShopItemInfo(i) { nFlag = i + 1 });
        }
    }

    private static void BonusCards(SceneObject page)
    {
        (int Type, int Id, int Count)[] prizes = [(GameDef.REWARD_TYPE_WEAPON, 9021, 1), (GameDef.REWARD_TYPE_RUNE, 40, 1), (GameDef.REWARD_TYPE_MONEY, 0, 400)];
        // The column picks the prize and the row the state: cards 0 to 2 are chosen, 6 to 8 get
        // hideUnSelect and show a back instead of their content.
        for (var i = 0; i < 9; i++)
        {
            var card = Cell<Client.Ui.Shop.LoginBonusCardHandler>(page, "bonusCard", -235 + i % 3 * 235, 380 - i / 3 * 380, 0.85f, folder: "shop");
            var (type, id, count) = prizes[i % 3];
            card.SetReardInfo(type, id, count);
            card.SetChioce(isChoice: i < 3, hideUnSelect: i >= 6);
            // The last card alone gets false. The statement after this picks one of three methods
            // and then calls it; the cast to Action gives the choice a type, which bare method
            // names lack.
            card.SetCardbackState(i != 8);
            (i < 6 ? card.ShowContent : type == GameDef.REWARD_TYPE_RUNE ? card.ShowCardBackRune : (Action)card.ShowCardBack)();
        }
    }

    private static void Heroes(SceneObject page)
    {
        for (var i = 0; i < 3; i++)
        {
            var card = Cell<HeroBigHandler>(page, "heroBig", -235 + i * 235, 440);
            card.SetHero(i + 1, 0);
            card.SetRank(i * 2 + 1);
            card.isFreeUse = (byte)(i + 1);
            card.isLock = i == 2;
            card.isSelect = i == 1;
        }
        for (var i = 0; i < 6; i++)
        {
            var icon = Cell<HeroHandler>(page, "heroSmall", -290 + i * 116, 190);
            icon.SetHero(i + 1);
            icon.SetRank(i);
        }
        (int Unit, bool IsEnemy)[] units = [(HeroUnit(2), false), (HeroUnit(1), true), (0, false)];
        // An own unit, an enemy with a long name, and 0, which is also what HeroUnit gives when it
        // finds no skin.
        for (var i = 0; i < units.Length; i++)
        {
            var portrait = Cell<Hero2DHandler>(page, "portrait", -235 + i * 235, -60);
            portrait.SetHero(units[i].Unit, units[i].IsEnemy, i == 1 ? "Grandmaster Wu" : "Ann");
            portrait.SetRank(i);
        }
        var dead = Cell<Hero2DHandler>(page, "portrait", -235, -330);
        dead.SetHero(HeroUnit(2), false, "Ann");
        dead.SetAliveState(false);
        var faint = Cell<Hero2DHandler>(page, "portrait", 0, -330);
        faint.SetHero(HeroUnit(2), false, "Ann");
        faint.SetAlpha(0.5f);
    }

    private static void Rewards(SceneObject page)
    {
        (int Type, int Id, int Count)[] rewards =
        [
            (GameDef.REWARD_TYPE_MONEY, 0, 1200), (GameDef.REWARD_TYPE_GOLD, 0, 25), (GameDef.REWARD_TYPE_WEAPON, 9021, 1), (GameDef.REWARD_TYPE_RUNE, 1, 2),
            (GameDef.REWARD_TYPE_HERO, 3, 1), (GameDef.REWARD_TYPE_SKILL, 9, 1), (GameDef.REWARD_TYPE_GASHA, 1, 3), (GameDef.REWARD_TYPE_CHEST, 1, 1),
        ];
        for (var i = 0; i < rewards.Length; i++)
        {
            var (type, id, count) = rewards[i];
            Cell<RewardItemHandler>(page, "reward", -270 + i % 4 * 180, 540 - i / 4 * 190).SetInfo(type, id, count, LayoutSize.Small, true);
            // The first six come again in the big layout, three to a row at y 90 and -260; the
            // last two appear small alone.
            if (i < 6)
                Cell<RewardItemHandler>(page, "reward", -235 + i % 3 * 235, 90 - i / 3 * 350).SetInfo(type, id, count, LayoutSize.Big, true);
        }
        Cell<RewardItemHandler>(page, "reward", -150, -540, 0.5f).ShowCardBack(CardBackSprite.Weapon);
        Cell<RewardItemHandler>(page, "reward", 0, -540, 0.5f).ShowCardBack(CardBackSprite.Rune);
    }

    private static void SmallThings(SceneObject page)
    {
        var dragged = page.Host!.Assets.Load<SceneObject>("gui/parts/kit/weaponDragged")!.Copy(page);
        dragged.SetLayerBelow(Layers.UI);
        // Cell looks for the handler on the copied object itself. Here it is looked up below that
        // object, so the steps are written out.
        dragged.GetBelow<WeaponCardHandler>(true)!.SetInfo(9021, -1, EnumWeaponDisplayMode.Normal, eShowType.EQUIP);
        dragged.Active = true;
        for (var i = 0; i < 2; i++)
            Cell<UISwitch>(page, "switch", -100 + i * 200, 400).SetToggle(i == 1);
        // Show is static and gets no cell, so one is made first and its handler isn't kept.
        _ = Cell<PYXTooltip>(page, "tooltip", 0, 0);
        PYXTooltip.Show(-1, "Heavy, warm and\nimpossible to argue with", page.ToWorldPoint(new Vector3(330, -400, 0)));
    }

    /// <summary>Two long lists that were scrolled a little; the lower one lies on a wheel.</summary>
    private static void List(SceneObject page)
    {
        var weapons = ManagerWeapon.Instance.GetItems();
        var cards = Scroll(page, "weaponCard", 330, 0.5f, new Vector2(232, 330), ScrollView.Movement.Vertical);
        // The callback gets a card and an index below the count, and reads the weapon from the
        // list taken above.
        cards.SetContent<WeaponCardHandler>(weapons.Count, (card, index) => card!.SetInfo(weapons[index].ID, index, EnumWeaponDisplayMode.Normal, eShowType.INFO), false);
        cards.MoveRelative(new Vector2(0, 400));

        var heroes = Scroll(page, "heroBig", -330, 0.8f, new Vector2(236, 340), ScrollView.Movement.Horizontal);
        (heroes.curvePeak, heroes.looping) = (0.4f, true);
        // Scroll has laid the view out already, before the curve and the loop were set, so it is
        // done again.
        heroes.Reposition(null);
        heroes.SetContent<HeroBigHandler>(12, (card, index) => card!.SetHero(index + 1, 0), false);
        heroes.MoveRelative(new Vector2(-60, 0));
    }

    /// <summary>
    /// Makes a clipped window with a list that repeats one part as its template. The window is 700
    /// by 600 around y, so 330 and -330 give 30 to 630 and -630 to -30, which don't overlap.
    /// </summary>
    private static PyxScrollView Scroll(SceneObject page, string part, float y, float scale, Vector2 pitch, ScrollView.Movement movement)
    {
        var window = new SceneObject(part + "s", page) { Layer = Layers.UI, LocalPosition = new Vector3(0, y, 0) };
        var panel = window.Add<UiPanel>();
        (panel.Clipping, panel.ClipRegion, panel.ClipSoftness) = (Clipping.Soft, new Vector4(0, 0, 700, 600), new Vector2(0, 20));
        var view = window.Add<PyxScrollView>();
        view.templateObject = Cell<Component>(window, part, 0, 0, scale).Object;
        (view.movement, view.cellWidth, view.cellHeight) = (movement, pitch.X, pitch.Y);
        // Comes after the template, the direction and the pitch, for the layout goes by them.
        view.Reposition(null);
        return view;
    }

    private static void Menus(SceneObject page)
    {
        // The entries differ by index: 3 is disabled, 1 has a notice of 12, and 2 gets true for
        // isClearNotice.
        for (var i = 0; i < 5; i++)
        {
            var entry = Cell<MenuHandler>(page, "menu", -150 + i % 2 * 300, 300 - i / 2 * 130);
            entry.text = i % 2 == 0 ? "Adventure" : "Match";
            entry.setBackSpriteColor(i != 3, i < 3);
            entry.enable = i != 3;
            entry.noticeText = i == 1 ? "12" : "0";
            entry.isClearNotice(i == 2);
        }
        for (var i = 0; i < 3; i++)
        {
            var button = Cell<ButtonHandler>(page, "sparkButton", 0, -150 - i * 140);
            button.enable = i != 1;
            button.SetAlpha(i == 2 ? 0.4f : 1);
        }
    }

    private static void Help(SceneObject page)
    {
        var help = Cell<InfoPageHandler>(page, "infoPage", 0, 0);
        // Prizes and Lessons have no text of their own; the rewards and the lesson come in the two
        // lists after the headings.
        help.SetInfo("Legends", [new("Who they are", "Three old giants sleep under the hills. Wake one a week."), new("Prizes", ""), new("Lessons", "")],
            [new(0, GameDef.REWARD_TYPE_RUNE, 35, 1, new Vector2(-170, -200), 1), new(0, GameDef.REWARD_TYPE_GOLD, 0, 20, new Vector2(170, -200), 1)],
            [new(2, 103, "Before a battle", "What a hero takes along.", new Vector2(0, -300), 1)]);
        help.Show();
    }

    private static void Notes(SceneObject page)
    {
        Note(0, new MissionNoteParam { type = 9, nID = 51 });
        // The values follow the order type, id, count, as in SingleReward: gold leaves out the id
        // and has a count of 5, then comes hero 3, once.
        Note(-300, new MissionNoteParam { type = 6, nID = 52, thenType = 4, thenV1 = GameDef.REWARD_TYPE_GOLD, thenV3 = 5, then2Type = 4, then2V1 = GameDef.REWARD_TYPE_HERO, then2V2 = 3, then2V3 = 1 });

        void Note(float y, MissionNoteParam note)
        {
            // Copied straight into the page without PanelManager, so that two of the same panel
            // can stand at once.
            var panel = page.Host!.Assets.Load<SceneObject>("gui/panels/Panel_mission_note")!.Copy(page);
            panel.LocalPosition = new Vector3(0, y, 0);
            panel.SetLayerBelow(Layers.UI);
            panel.Get<PanelMissionNote>()!.SetMissionNote(note);
        }
    }

    private static void Receive(SceneObject page, params SingleReward[] rewards)
    {
        // Open passes just a name, so the rewards must be with the manager before it.
        foreach (var reward in rewards)
            ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_SHOP, reward);
        Open(page, PanelReward.PanelName);
    }

    private static void Offer(SceneObject page, int gift)
    {
        LobbyState.Instance.ChoiceID = gift;
        Open(page, PanelChoice.PanelName);
    }

    private static void Open(SceneObject page, string name)
    {
        // An earlier page may have left a panel under this name, and the new one has to take its
        // place.
        PanelManager.Instance.RemoveAndDestroyPanel(name);
        var panel = page.Host!.Assets.Load<SceneObject>("gui/panels/" + name)!.Copy(page);
        panel.SetLayerBelow(Layers.UI);
        // Closed first, so that SetPanelActive has a change to make and opens the panel as in the
        // game.
        panel.Active = false;
        PanelManager.Instance.AddPanel(name, panel.Get<PanelBase>()!);
        PanelManager.Instance.SetPanelActive(name, true);
    }

    /// <summary>
    /// The unit of a hero in skin 0, or 0 when the table has no such skin.
    /// </summary>
    private static int HeroUnit(int hero) => SkinDataPacket.Instance.GetHeroSkin(hero, 0)?.MonsterID ?? 0;

    private static T Cell<T>(SceneObject page, string part, float x, float y, float scale = 1, string folder = "kit") where T : Component
    {
        // A copy, so that the loaded part stays as it was for the next cell.
        var cell = page.Host!.Assets.Load<SceneObject>($"gui/parts/{folder}/{part}")!.Copy(page);
        cell.LocalPosition = new Vector3(x, y, 0);
        cell.LocalScale = new Vector3(scale);
        cell.SetLayerBelow(Layers.UI);
        // A part without this handler gives null here, and the caller fails when it first uses it.
        return cell.Get<T>()!;
    }
}
