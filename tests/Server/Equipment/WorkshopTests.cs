using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;

namespace Runemarch.Tests.Server;

public sealed class WorkshopTests
{
    private const uint Weapon = Protocol.CMD_WEAPON;
    private const uint Rune = Protocol.CMD_RUNE;
    private const int Craft = WEAPON_ACK.WEAPON_CMD_ADD;
    private const int Break = WEAPON_ACK.WEAPON_CMD_DESTORY;
    private const int Refine = WEAPON_ACK.WEAPON_CMD_CHANGETYPE;
    private const int HasEnough = 33;
    private const int Corin = 2;

    // Ada has two sabres, a locked hood, one variant of the gate, 25 material, 2999 money and nothing to refine with.
    private const int Sabre = 105;
    private const int Hood = 103;
    private const int Gate = 111;

    private static readonly Dictionary<string, (uint Command, Action<FlashBaseRequest> Write, int Answer)> claims = new()
    {
        ["a weapon that there isn't"] = (Weapon, static m => m.U8(Craft).I32(77777).U8(1), Ack.BadData),
        ["a rune that there isn't"] = (Rune, static m => m.U8(Craft).I32(-1).U8(1), Ack.BadData),
        ["more than the material pays for"] = (Weapon, static m => m.U8(Craft).I32(221).U8(1), Ack.Failed),
        ["two for the price of one"] = (Rune, static m => m.U8(Craft).I32(1).U8(2), Ack.BadInput),
        ["a fifth copy"] = (Rune, static m => m.U8(Craft).I32(2).U8(1), HasEnough),
        ["breaking more than there is"] = (Weapon, static m => m.U8(Break).I32(Sabre).U8(3), Ack.Failed),
        ["breaking none"] = (Weapon, static m => m.U8(Break).I32(Sabre).U8(0), Ack.BadInput),
        ["breaking another variant"] = (Weapon, static m => m.U8(Break).I32(Gate + 1).U8(1), Ack.Failed),
        ["breaking what is locked"] = (Weapon, static m => m.U8(Break).I32(Hood).U8(1), Ack.Failed),
        ["refining what isn't unique"] = (Weapon, static m => m.U8(Refine).I32(Sabre).U8(Refine_ACK.Diamond), Ack.BadInput),
        ["refining without stones"] = (Weapon, static m => m.U8(Refine).I32(Gate).U8(Refine_ACK.UpgradeStone), Ack.Failed),
        ["refining for nothing"] = (Weapon, static m => m.U8(Refine).I32(Gate).U8(9), Ack.BadInput),
        ["a page without the money"] = (Protocol.CMD_RCB_SIMP_CMD3, static m => Order(m, HERO_ACK.BUY_RUNE_PAGE, Corin, 512 + 1), Ack.NotEnoughMoney),
        ["a page that the hero has"] = (Protocol.CMD_RCB_SIMP_CMD3, static m => Order(m, HERO_ACK.BUY_WEAPON_PGAE, Corin, 512), Ack.AlreadyBought),
        ["a page for somebody else's hero"] = (Protocol.CMD_RCB_SIMP_CMD3, static m => Order(m, HERO_ACK.BUY_WEAPON_PGAE, 11, 512 + 1), Ack.HeroNotBought),
        ["a rune slot beyond the page"] = (Protocol.CMD_RCB_SIMP_CMD3, static m => Order(m, HERO_ACK.BUY_RUNE_SLOT_USE_MONEY, Corin, 32), Ack.BadInput),
    };

    public static TheoryData<string> Claims => [.. claims.Keys];

    [Theory]
    [MemberData(nameof(Claims))]
    public void A_false_claim_is_refused_and_changes_nothing(string claim)
    {
        using var home = TestRealm.WithContent(static (_, player) =>
        {
            var state = player.State;
            (state.Crafting, state.Money, state.FreeGold, state.UpgradeStones) = (25, 2999, 0, 0);
            (state.Weapons[Sabre], state.Weapons[Hood], state.Weapons[Gate], state.Runes[2]) = (2, 1, 1, GameDef.MAX_ONE_RUNE_NUM);
            state.LockedWeapons.Add(Hood);
            state.Runes.Remove(1);
        });
        var ada = home.Enter("ada");
        var before = ada.Stored();
        Assert.Equal(claims[claim].Answer, ada.Ask(claims[claim].Command, claims[claim].Write).ReadUInt8());
        Assert.Equal(before, ada.Stored());
    }

    [Fact]
    public void No_round_of_crafting_refining_and_breaking_gains_anything()
    {
        const int plenty = 10_000;
        using var home = TestRealm.WithContent();
        var ada = home.Enter("ada");
        var state = () => ada.Player.State;
        List<(uint Command, int Id)> items =
        [
            .. WeaponDataPacket.Instance.DataList.Where(static row => row.id > 0).Select(static row => (Weapon, ItemRules.RecordsOf(row).First())),
            .. RunesDataPacket.Instance.DataList.Where(static row => row.id > 0).Select(static row => (Rune, row.id)),
        ];
        var crafted = 0;
        foreach (var (command, id) in items)
        {
            home.Pass(1);
            state().Weapons.Clear();
            state().Runes.Clear();
            (state().Crafting, state().UpgradeStones) = (plenty, plenty);
            if (ada.Ask(command, m => m.U8(Craft).I32(id).U8(1)).ReadUInt8() != 0)
                continue;
            crafted++;
            var refined = command == Weapon ? ada.Ask(command, m => m.U8(Refine).I32(id).U8(Refine_ACK.UpgradeStone)) : null;
            var held = refined?.ReadUInt8() == 0 ? refined.ReadInt32() : id;
            Assert.Equal(0, ada.Ask(command, m => m.U8(Break).I32(held).U8(1)).ReadUInt8());
            Assert.True(state().Crafting < plenty, $"{id} gains material");
            Assert.Equal(0, state().Weapons.Values.Sum() + state().Runes.Values.Sum());
        }
        Assert.True(crafted > items.Count / 2);
    }

    [Fact]
    public void An_order_that_comes_twice_is_paid_once()
    {
        using var home = TestRealm.WithContent(static (_, player) => player.State.Money = 50_000);
        var ada = home.Enter("ada");
        int Buy() => ada.Ask(Protocol.CMD_RCB_SIMP_CMD3, static m => Order(m, HERO_ACK.BUY_RUNE_PAGE, Corin, 512 + 1)).ReadUInt8();
        Assert.Equal(0, Buy());
        var once = ada.Stored();
        Assert.Equal(Ack.AlreadyBought, Buy());
        Assert.Equal((once, 2), (ada.Stored(), ada.Player.State.HeroOf(Corin).RunePages));
    }

    private static void Order(FlashBaseRequest message, int operation, int hero, int argument) =>
        message.U32(Protocol.CSIMP_CMD_HERO).I32(operation).I32(hero).I32(argument);
}
