/*
 * Handles the weapon and rune commands, which share one message layout: operation, id and a value
 * whose meaning depends on the operation. Each handler looks up the game data row and turns it
 * into an Item, so that crafting, breaking and locking run through the same code for both kinds.
 * Copies and currencies move through the Purse, and crafting, breaking and refining are then
 * reported as deeds. Only weapons can be refined, which also rewrites the player's stored
 * loadouts. Refusals are thrown and so skip the reply at the end of a handler.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Entry;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Equipment;

/// <summary>Crafts, breaks, locks and refines weapons and runes.</summary>
public sealed class WorkshopDesk
{
    /// <summary>A weapon record or a rune, as it stands with one player.</summary>
    /// <param name="Type">Its reward type.</param>
    /// <param name="IsKnownToAll">It can be crafted without having a copy.</param>
    private sealed record Item(int Type, int Id, int Fusion, int Division, int Room, bool IsKnownToAll, SortedSet<int> Locks);

    /// <summary>The client's text of this number says that no more of it can be had.</summary>
    private const int HasEnough = 33;

    /// <summary>
    /// A bit in a rune's Flag. A rune that carries it can be crafted only by a player who has a
    /// copy.
    /// </summary>
    private const int QuestRune = 1;

    private readonly Realm _realm;

    public WorkshopDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_WEAPON, WorkOnWeapon);
        realm.Commands.OnAsk(Protocol.CMD_RUNE, WorkOnRune);
    }

    private void WorkOnWeapon(Session from, FlashAsyncResponse body, Question question)
    {
        // The last byte is the count for crafting and breaking, the way of payment for refining,
        // and on or off for locking.
        var (player, operation, id, value) = (from.Player!, body.ReadUInt8(), body.ReadInt32(), body.ReadUInt8());
        var row = ItemRules.WeaponOf(id) ?? throw new Refusal(Ack.BadData);
        // Of a weapon's records only the first can be crafted without a copy, and not even that
        // one if the weapon carries the quest flag.
        var isKnown = (row.Flag & WeaponGameData.FLAG_QUEST_CARD) == 0 && id == ItemRules.RecordsOf(row).First();
        var item = new Item(GameDef.REWARD_TYPE_WEAPON, id, row.Fusion, row.Division, ItemRules.RoomFor(player.State, row), isKnown, player.State.LockedWeapons);
        switch (operation)
        {
            case WEAPON_ACK.WEAPON_CMD_CHANGETYPE:
                // The one operation whose answer carries more than the result: the id of the new
                // record follows it. Hence the return, which keeps the common reply below from
                // being sent as well.
                question.Reply(Question.Answer(Ack.Done).I32(Refine(player, item, row, value)));
                return;
            case WEAPON_ACK.WEAPON_CMD_LOCK:
                Lock(player, item, value != 0);
                player.Send(GoodsPushes.Weapons(player.State, [id]));
                break;
            default:
                CraftOrBreak(player, item, operation, value);
                break;
        }
        question.Reply(Ack.Done);
    }

    /// <summary>
    /// Runes have no refining: an operation that is neither lock, add nor destroy ends in
    /// CraftOrBreak as bad input.
    /// </summary>
    private void WorkOnRune(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, operation, id, value) = (from.Player!, body.ReadUInt8(), body.ReadInt32(), body.ReadUInt8());
        var row = GameData.Instance.GetRunesData(id) ?? throw new Refusal(Ack.BadData);
        var item = new Item(GameDef.REWARD_TYPE_RUNE, id, row.Fusion, row.Division, ItemRules.RoomFor(player.State, row), (row.Flag & QuestRune) == 0, player.State.LockedRunes);
        if (operation == RUNE_ACK.RUNE_CMD_LOCK)
        {
            Lock(player, item, value != 0);
            player.Send(GoodsPushes.Runes(player.State, [id]));
        }
        else
        {
            CraftOrBreak(player, item, operation, value);
        }
        question.Reply(Ack.Done);
    }

    // Weapons and runes have the same numbers for both.
    private void CraftOrBreak(Player player, Item item, int operation, int count)
    {
        // Crafting makes a single copy per order. Breaking takes up to 255 at once, as the count
        // comes in one byte, and zero is refused.
        if (operation == WEAPON_ACK.WEAPON_CMD_ADD && count == 1)
            Craft(player, item);
        else if (operation == WEAPON_ACK.WEAPON_CMD_DESTORY && count > 0)
            Break(player, item, count);
        else
            throw new Refusal(Ack.BadInput);
    }

    /// <summary>
    /// A Fusion of zero or less marks an item that can't be crafted. Room was worked out when the
    /// Item was built, and both checks come before the payment, so nothing is paid for an item the
    /// player can't take.
    /// </summary>
    private void Craft(Player player, Item item)
    {
        Refusal.Unless(item.Fusion > 0 && (item.IsKnownToAll || Owns(player, item)), Ack.BadInput);
        Refusal.If(item.Room == 0, HasEnough);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_CRAFTING, item.Fusion);
        _realm.Purse.Give(player, new Reward(item.Type, item.Id, 1));
        _realm.Deeds.Report(player, DeedKind.Crafted, item.Id, 1, item.Type);
    }

    /// <summary>
    /// The copies go before the material comes: three copies with a Division of 20 bring 60.
    /// </summary>
    private void Break(Player player, Item item, int count)
    {
        TakeUnlocked(player, item, count);
        _realm.Purse.Give(player, new Reward(GameDef.REWARD_TYPE_CRAFTING, 0, count * item.Division));
        _realm.Deeds.Report(player, DeedKind.Broken, item.Id, count, item.Type);
    }

    /// <summary>Gives the record of the new variant, which is never the old one.</summary>
    private int Refine(Player player, Item item, WeaponGameData row, int way)
    {
        // Both ways of payment need a weapon that counts as unique; its other records are the
        // possible results.
        Refusal.Unless(ItemRules.IsUnique(row) && way is Refine_ACK.UpgradeStone or Refine_ACK.Diamond, Ack.BadInput);
        var (currency, column) = way == Refine_ACK.Diamond
            ? (GameDef.REWARD_TYPE_GOLD, UseNumGameData.USE_NUM_TYPE_CHANGE_WEAPON_GOLD)
            : (GameDef.REWARD_TYPE_UPGRADE_STONE, UseNumGameData.USE_NUM_TYPE_CHANGE_WEAPON_UPGRADE_STONE);
        TakeUnlocked(player, item, 1);
        _realm.Purse.Pay(player, currency, _realm.Rules.GetPrice(column, 0));
        // Leaving out the old record means that a payment always brings a change: from records 5,
        // 6 and 7, refining 6 gives 5 or 7 with equal chance.
        int[] others = [.. ItemRules.RecordsOf(row).Where(record => record != item.Id)];
        var refined = others[_realm.Chance.Next(others.Length)];
        _realm.Purse.Give(player, new Reward(item.Type, refined, 1));
        // Has is asked after the old copy was taken, so it counts what remains: of three copies,
        // two. ReplaceWeapon needs that number to tell how many places in the loadouts can keep
        // the old record.
        _realm.Desk<PreferenceDesk>().ReplaceWeapon(player, item.Id, refined, _realm.Purse.Has(player, item.Type, item.Id));
        _realm.Deeds.Report(player, DeedKind.Refined, refined);
        return refined;
    }

    /// <summary>
    /// Needs at least one copy. Locks is the player's own set, so the change lands in their state
    /// directly, and locking twice or unlocking what isn't locked does no harm.
    /// </summary>
    private void Lock(Player player, Item item, bool isLocked)
    {
        Refusal.Unless(Owns(player, item), Ack.BadInput);
        _ = isLocked ? item.Locks.Add(item.Id) : item.Locks.Remove(item.Id);
    }

    /// <summary>
    /// Breaking and refining both take their copies here, so the lock holds for both. It covers the
    /// record as a whole: with one lock, no copy of it can be taken. The Purse treats the item's
    /// type as the currency and its id as the kind.
    /// </summary>
    private void TakeUnlocked(Player player, Item item, int count)
    {
        Refusal.If(item.Locks.Contains(item.Id), Ack.Failed);
        _realm.Purse.Pay(player, item.Type, count, item.Id);
    }

    private bool Owns(Player player, Item item) => _realm.Purse.Has(player, item.Type, item.Id) > 0;
}
