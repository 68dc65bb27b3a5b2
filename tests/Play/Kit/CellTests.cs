using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>What the cells of items, skills and heroes show of the tables.</summary>
public sealed class CellTests : IDisposable
{
    private const int Boots = 101, Sabre = 105, LastWord = 9021, HeartyGate = 111, OtherGate = 112;

    private readonly KitPage page = new();

    public void Dispose() => page.Dispose();

    [Theory]
    [InlineData(EnumWeaponDisplayMode.Normal, 3, true, true, 1f)]
    [InlineData(EnumWeaponDisplayMode.Normal, 0, false, true, 0.4f)]
    [InlineData(EnumWeaponDisplayMode.Normal, -1, false, false, 1f)]
    [InlineData(EnumWeaponDisplayMode.Enabled, 0, false, true, 112 / 255f)]
    [InlineData(EnumWeaponDisplayMode.Disabled, 3, true, true, 183 / 255f)]
    public void A_card_tells_by_badge_and_tint_how_many_there_are(EnumWeaponDisplayMode mode, int count, bool canDrag, bool hasBadge, float red)
    {
        var card = page.Add<WeaponCardHandler>("weaponCard");
        var drag = page.Game.In(() => card.Object.Add<UIDragDropWeapon>());
        // A recycled card keeps nothing of what it showed before.
        page.Game.In(() => card.SetInfo(HeartyGate, 5, EnumWeaponDisplayMode.Choice, eShowType.INFO));
        page.Game.In(() => card.SetInfo(Sabre, count, mode, eShowType.INFO));

        Assert.Equal(canDrag, drag.interactable);
        Assert.Equal([false, hasBadge, false, false], card.Group_count.Select(static badge => badge.Active));
        Assert.Equal(red, card.Sprite_background.Color.R, 0.001f);
        Assert.False(card.Sprite_ribbon!.Object.Active);
        Assert.Equal("Barber's Sabre", card.Label_name00.Text);
    }

    [Fact]
    public void A_place_for_a_weapon_is_empty_locked_or_filled()
    {
        var icon = page.Add<WeaponSmallHandler>("weaponSmall");
        (int Id, string Frame, int Rarity, string Name)[] cases =
        [
            (Boots, "weapon_small_1", 1, "Used Boots"), (0, "weapon_empty", 0, ""), (-1, "weapon_locked", 0, ""),
            (LastWord, "weapon_small_3", 3, "The Last Word"), (123456, "weapon_empty", 0, ""), (OtherGate, "weapon_small_4", 4, "Gate of Hale"),
        ];
        foreach (var (id, frame, rarity, name) in cases)
        {
            page.Game.In(() => icon.SetInfo(id, true));
            Assert.Equal((frame, rarity, name, rarity > 0), (icon.spFrame.SpriteName, icon.Rarity, icon.lbName.Text, icon.spGem.Object.Active));
        }
    }

    [Fact]
    public void A_touched_item_opens_its_details_where_a_click_does_not_choose()
    {
        var opened = new List<ShowWeaponPram>();
        page.Game.In(() =>
        {
            var details = new SceneObject("details") { Active = false }.Add<Details>();
            details.Opened = opened.Add;
            PanelManager.Instance.AddPanel(ShowWeaponPram.PanelName, details);
        });
        var card = page.Add<WeaponCardHandler>("weaponCard");
        page.Game.In(() =>
        {
            card.SetInfo(Sabre, 2, EnumWeaponDisplayMode.Choice, eShowType.EQUIP);
            card.InitClickEvent(EnumWeaponDisplayMode.Choice);
        });
        page.Game.Step();

        page.Game.Click(page.Game.Pixels(0, 0));
        Assert.Empty(opened);
        page.Game.Click(page.Game.Pixels(0, 0), 0.8);

        var item = Assert.Single(opened);
        Assert.Equal((Sabre, eShowItemType.WEAPON, eShowType.EQUIP, 2, true), (item.ItemId, item.ItemType, item.ShowType, item.count, item.useAnim));
    }

    [Fact]
    public void A_rune_cell_clears_what_it_showed()
    {
        var cell = page.Add<RuneListHandler>("rune");
        page.Game.In(() => cell.SetRuneID(RunesDataPacket.Instance.DataList.First(static row => row.Rarity == GameDef.RUNE_RARITY_UNIQUE).id, 2, EnumRuneDisplayMode.Choice, eShowType.INFO));
        Assert.True(cell.RuneFlow!.Active && cell.btnSelect!.Object.Active && cell.runeLabelName1.Active);
        Assert.False(cell.runeLabelName2.Active);

        page.Game.In(() => cell.SetRuneID(0, -1, EnumRuneDisplayMode.Normal, eShowType.INFO));

        Assert.False(cell.RuneFlow.Active || cell.btnSelect.Object.Active || cell.runeLabelName1.Active || cell.runeSprite.Active);
        Assert.Equal((0, ""), (cell.Rarity, cell.runeLabelCount.Get<Label>()!.Text));
    }

    [Fact]
    public void A_unit_wears_its_sides_colours_and_its_death_shows()
    {
        var portrait = page.Add<Hero2DHandler>("portrait");
        var unit = page.Game.In(() => SkinDataPacket.Instance.GetHeroSkin(2, 0)!.MonsterID);
        page.Game.In(() => portrait.SetHero(0, false, "Ann"));
        Assert.True(portrait.unknowMark!.Active);

        page.Game.In(() => portrait.SetHero(unit, false, "Ann"));
        var figure = portrait.rootObj.Children[^1];
        page.Game.In(() => portrait.SetHero(unit, false, "Ben"));
        page.Game.In(() => portrait.SetAliveState(false));

        Assert.False(portrait.unknowMark.Active);
        Assert.Equal("Ben", portrait.Name.Text);
        Assert.Same(figure, portrait.rootObj.Children[^1]);
        Assert.Equal(0, figure.Get<Animator>()!.Speed);
        Assert.Equal(0, figure.GetBelow<FigureMesh>()!.Material!.GetFloat("_Saturation"));
    }

    private sealed class Details : PanelBase
    {
        public Action<ShowWeaponPram>? Opened;

        protected override void OnSetActive(bool active, object? value)
        {
            if (active && value is ShowWeaponPram item)
                Opened?.Invoke(item);
        }

        protected override void OnPanelAwake()
        {
        }

        protected override void OnPanelStart()
        {
        }

        protected override void OnPanelEnable()
        {
        }

        protected override void OnPanelDisable()
        {
        }

        protected override void OnPanelDestroy()
        {
        }
    }
}
