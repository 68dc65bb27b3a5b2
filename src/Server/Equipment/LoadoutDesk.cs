/*
 * Takes one purchase command, either told or asked, and both ways run through Buy. Buy checks that
 * the player may use the named hero, then picks by operation between a weapon page, a rune page
 * and a rune slot. Pages are counted per hero, but the open rune slots are one bit set in the
 * player's state. A refused order throws a Refusal, which skips the push of the hero and the reply
 * of Done.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Equipment;

/// <summary>Sells a hero's further pages, and the closed rune slots of all heroes. A weapon page has all its slots from the start.</summary>
public sealed class LoadoutDesk
{
    // The upper byte of a page's order; the lower one is the page
    private const int ForGold = 1;
    private const int ForMoney = 2;

    private readonly Realm _realm;

    public LoadoutDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD3, Protocol.CSIMP_CMD_HERO, Buy);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD3, Protocol.CSIMP_CMD_HERO, (from, body, question) =>
        {
            Buy(from, body);
            question.Reply(Ack.Done);
        });
    }

    private void Buy(Session from, FlashAsyncResponse body)
    {
        // The values are read from left to right, so their order here is their order in the
        // message. The argument is a packed page order for pages and a slot number for rune slots.
        var (player, operation, heroID, argument) = (from.Player!, body.ReadInt32(), body.ReadInt32(), body.ReadInt32());
        if (player.State.Heroes.GetValueOrDefault(heroID) is not ({ IsBought: true } or { FreeUse: not 0 }))
            throw new Refusal(Ack.HeroNotBought);
        var hero = player.State.HeroOf(heroID);
        switch (operation)
        {
            case HERO_ACK.BUY_WEAPON_PGAE:
                // The postfix increment passes the count from before this purchase, which is also
                // the number of the next page, as pages count from 0.
                PayPage(player, argument, hero.WeaponPages++, GameDef.MAX_HERO_WEAPON_PAGE, UseNumGameData.USE_NUM_TYPE_WEAPON_PAGE_MONEY, UseNumGameData.USE_NUM_TYPE_WEAPON_PAGE_GOLD);
                break;
            case HERO_ACK.BUY_RUNE_PAGE:
                PayPage(player, argument, hero.RunePages++, GameDef.MAX_HERO_RUNE_PAGE, UseNumGameData.USE_NUM_TYPE_RUNE_PAGE_MONEY, UseNumGameData.USE_NUM_TYPE_RUNE_PAGE_GOLD);
                break;
            case HERO_ACK.BUY_RUNE_SLOT_USE_MONEY:
                BuyRuneSlot(player, argument);
                break;
            default:
                throw new Refusal(Ack.BadInput);
        }
        player.SendHeroes(heroID);
    }

    /// <summary>The order names the page, so that one which comes twice is paid once.</summary>
    private void PayPage(Player player, int order, int pages, int most, int moneyColumn, int goldColumn)
    {
        // With one page owned, order 257 gives way 1 and page 1: the next page, for gold. Sent
        // again, it meets a count of 2 and is answered with AlreadyBought. A negative order never
        // gives a valid way.
        var (way, page) = Math.DivRem(order, 256);
        Refusal.Unless(way is ForGold or ForMoney && page <= pages && page < most, Ack.BadInput);
        Refusal.If(page < pages, Ack.AlreadyBought);
        var (currency, column) = way == ForGold ? (GameDef.REWARD_TYPE_GOLD, goldColumn) : (GameDef.REWARD_TYPE_MONEY, moneyColumn);
        _realm.Purse.Pay(player, currency, _realm.Rules.GetPrice(column, 0));
    }

    private void BuyRuneSlot(Player player, int slot)
    {
        var open = player.State.RuneSlots;
        Refusal.Unless(slot is >= 0 and < GameDef.MAX_HERO_RUNE_EQUIP_NUM && RuneSlots.HasNeighbours(open, slot), Ack.BadInput);
        Refusal.If(RuneSlots.IsOpen(open, slot), Ack.AlreadyBought);
        // The price depends on the slots open so far, so it is looked up before the new bit is
        // set.
        var (column, row) = RuneSlots.PriceOf(open, slot);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_MONEY, _realm.Rules.GetPrice(column, row));
        // Slot 2 sets the bit worth 4: a mask of 3 becomes 7.
        player.State.RuneSlots |= 1 << slot;
    }
}
