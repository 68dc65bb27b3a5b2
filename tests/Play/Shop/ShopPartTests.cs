using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Shop;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Ui.Shop.ItemPackBoxHandler;
using static Runemarch.Client.Ui.Shop.PanelItemPack;

namespace Runemarch.Tests.Play;

/// <summary>What the shop's screens offer to templates, and the rules of its managers that no walk through them meets.</summary>
public sealed class ShopPartTests : AtTheFair
{
    private const int Weapon = GameDef.REWARD_TYPE_WEAPON;
    private const int Rune = GameDef.REWARD_TYPE_RUNE;
    private const int Coins = GameDef.REWARD_TYPE_MONEY;

    [Fact]
    public void One_bonus_card_shows_face_and_frame_of_each_reward_in_turn_and_takes_no_touch() => Game.In(() =>
    {
        var card = Game.Host.Assets.Load<SceneObject>("gui/parts/shop/bonusCard")!.Copy().Get<LoginBonusCardHandler>()!;
        SceneObject[] parts =
        [
            card._spCard.Object, card._weaponHandler.Object, card._runeHandler.Object, card._itemObj,
            card._choiceWeapon.Object, card._choiceOther, card.UnSelectWeapon.Object, card.UnSelectOther,
        ];
        (int Type, int Id, bool IsChosen, bool HidesOthers, string Shown)[] cases =
        [
            (Weapon, 105, true, false, "_weaponHandler _choiceWeapon"), (Weapon, 105, false, false, "_weaponHandler UnSelectWeapon"),
            (Rune, 40, true, true, "_spCard _runeHandler _choiceOther"), (Coins, 0, false, false, "_spCard _itemObj UnSelectOther"),
            (Coins, 0, false, true, "_spCard _itemObj"),
        ];
        foreach (var (type, id, isChosen, hidesOthers, shown) in cases)
        {
            card.SetReardInfo(type, id, 1);
            card.ShowContent();
            card.SetChioce(isChosen, hidesOthers);
            Assert.Equal(shown, string.Join(' ', parts.Where(static part => part.Active).Select(static part => part.Name)));
            Assert.DoesNotContain(card.Object.GetAllBelow<Collider>(), static touch => touch.Enabled);
        }
        card.ShowCardBackRune();
        Assert.Equal([card._spCard.Object], parts.Where(static part => part.Active));
    });

    [Fact]
    public void A_record_of_both_boxes_hangs_up_the_effects_of_one_kind_that_name_a_point() => Game.In(() =>
    {
        var (rest, lid, sparks, runeSparks, stray) = (New(), New(), New(), New(), New());
        var boxes = new TreasureEffect
        {
            defaultRoot = rest,
            aniBoxRune = new() { attachPoints = [new() { name = "lid", transform = lid }] },
            effects = [new() { objWeapon = sparks, objRune = runeSparks, attachTo = "lid" }, new() { objRune = stray, attachTo = "hinge" }],
        };
        boxes.Detach();
        boxes.SetupAttach(AttachBoxType.Rune);
        Assert.Equal([rest, lid, rest], [sparks.Parent, runeSparks.Parent, stray.Parent]);
        boxes.Detach();
        Assert.Same(rest, runeSparks.Parent);

        SceneObject New() => Game.Host.Assets.Load<SceneObject>("gui/parts/shop/bonusCard")!.Copy();
    });

    [Fact]
    public void The_mark_of_the_open_tab_fades_and_the_gold_shelf_follows_the_sale()
    {
        Ada.Enter("tabGold");
        Game.In(static () =>
        {
            var stall = PanelManager.Instance.GetPanel<PanelShop>(PanelShop.PanelName)!;
            stall.FadeSelectIndicator(0.5f);
            Assert.Equal((0.5f, 0.5f), (stall.psIndicator.StartColor.A, stall.uiIndicator.Single().Alpha));

            var shelf = PanelManager.Instance.GetPanel<PanelShopCash>(PanelShopCash.PanelName)!;
            var products = ManagerPayStore.Instance.GetSellTProductList();
            ManagerPayStore.Instance.SetPayItemStatus(products[0].ID, 0);
            Assert.False(shelf.coUpdateBilling().MoveNext());
            Assert.Equal(products[1].ID, shelf.Object.GetAllBelow<PayItemHandler>().Single(static cell => cell.IsSelect).nID);
        });
    }

    [Fact]
    public void A_card_that_may_be_picked_is_announced_until_the_player_has_been_led_to_the_table()
    {
        Assert.True(Game.In(static () => ManagerLoginBonusCard.Instance.CheckLoginBonus()));
        Game.In(static () => ManagerLoginBonusCard.Instance.ActiveLoginBonus());
        Ada.Await(() => Game.Shows("txtTip"), "the table");
        Assert.False(Game.In(static () => ManagerLoginBonusCard.Instance.CheckLoginBonus()));
    }
}
