/*
 * Collects what is free and spends the savings between battles. Play calls TakeGiftsOfDay once a
 * visit, and LookAround after it and again after each battle. LookAround collects before it shops,
 * so that fresh gains can be spent at once, and writes the diary last, so that purchases show up
 * as news. Do throws on a refusal, so its callers check the state first; Try serves where a
 * refusal is an ordinary answer.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Bonuses;
using Runemarch.Server.Messages;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Data.GameDef;

namespace Runemarch.Tests.Bench;

// Between battles: all that is free is taken, and what has been saved is spent.
internal sealed partial class Regular
{
    private const int OpenGuild = 2;
    private const int UsualPack = 9;

    /// <summary>
    /// Over the player's whole life, like Diary.Money, with which it is compared. Free packs aren't
    /// included.
    /// </summary>
    private long _spentOnPacks;

    public static List<ShopGameData> HeroOffers => ShopDataPacket.Instance.DataList.FindAll(static row => row.ProductType == REWARD_TYPE_HERO);

    /// <summary>
    /// Reads State, so it needs a player who has entered.
    /// </summary>
    public bool HasAllHeroes => HeroOffers.TrueForAll(offer => State.OwnsHero(offer.ProductID));

    private void LookAround()
    {
        TurnWheel();
        PickCard();
        TendChests();
        TakeMail();
        BuyPacks();
        BuyHero();
        Diary.Note(Minute, State, Level);
        // What was heard here must not reach the script of the next match.
        _client.Clear();
    }

    private void TakeGiftsOfDay()
    {
        // A calendar may have nothing to give, so a refusal is ignored here. The free offers below
        // go through Do, where it would end the run.
        foreach (var group in CalendarDesk.Groups)
            Try(Protocol.CMD_DAILY_BONUS, message => message.I32(group));
        foreach (var offer in ShopDataPacket.Instance.DataList.Where(IsFree))
            Buy(Protocol.CMD_SHOP_BUY, offer, REWARD_TYPE_MONEY);
        foreach (var pack in GashaponDataPacket.Instance.DataList.Where(IsFree))
            Buy(Protocol.CMD_GASHA_BUY, pack, REWARD_TYPE_MONEY);

        static bool IsFree(OfferGameData offer) => offer.Price1 + offer.Price2 == 0;
    }

    private void TurnWheel()
    {
        if (Has(FUNCTION_TYPE_LOTTERY) && !State.Today.HadFreeTurn)
            Do(Protocol.CMD_LOTTERY, static message => message.U8(LOTTERY_ACK.PICK).U8(REWARD_TYPE_ENERGY));
    }

    /// <summary>
    /// Joining comes first: GuildId is read again afterwards, so a new member can pick a card in
    /// the same call.
    /// </summary>
    private void PickCard()
    {
        if (Has(FUNCTION_TYPE_GUILD) && State.GuildId == 0)
            Do(Protocol.CMD_GUILD, static message => message.U8(GUILD_ACK.GUILD_CMD_JOIN).U32(OpenGuild));
        if (State.GuildId != 0 && State.CardTable.MayPick)
            Do(Protocol.CMD_LOGIN_BONUS, static message => message.U8(LOGINBONUS_ACK.PICK).U8(0));
    }

    private void TendChests()
    {
        // Opening first frees places in the queue for the chests unlocked below.
        OpenReadyChests();
        // Takes the lowest filled place each time: with Won at 0, 3, 0, 1 it unlocks place 1, then
        // 3. Ends when the queue is full or no chest is left.
        while (State.Chests.Queue.Count < State.Chests.QueueSize && Array.FindIndex(State.Chests.Won, static type => type != 0) is >= 0 and var place)
            Do(Protocol.CMD_CHEST, message => message.U8(CHEST_ACK.UNLOCK).U8(place));
    }

    /// <summary>
    /// Asks for the front of the queue until refused. A chest that isn't ready thus holds back
    /// those behind it.
    /// </summary>
    private void OpenReadyChests()
    {
        for (var isReady = true; isReady && State.Chests.Queue.Count > 0;)
            isReady = Try(Protocol.CMD_CHEST, static message => message.U8(CHEST_ACK.OPEN).U8(0));
    }

    private void TakeMail()
    {
        foreach (var letter in _home.Realm.Mail.WaitingFor(_client.Player))
            Do(Protocol.CMD_RCB_SIMP_CMD1, message => message.U32(Protocol.CSIMP_CMD_MAIL_TAKE_REWARD).U32(letter.Id));
    }

    private void BuyPacks()
    {
        var pack = GameData.Instance.GetGashaponData(UsualPack)!;
        // The budget is a share of all money ever earned, not of what is left. With 10000 earned,
        // a share of 0.15 and a price of 400, three packs fit into 1500 and a fourth doesn't.
        while (_spentOnPacks + pack.Price1 <= Diary.Money * _habit.OnPacks && State.Money >= pack.Price1)
        {
            Buy(Protocol.CMD_GASHA_BUY, pack, REWARD_TYPE_MONEY);
            _spentOnPacks += pack.Price1;
        }
    }

    /// <summary>The cheapest first. One whom a calendar shows as its gift is waited for.</summary>
    private void BuyHero()
    {
        // Only the cheapest by Price1 is considered, even if a dearer one could be paid in gold.
        // Null when every hero is owned or promised.
        var offer = HeroOffers.Where(offer => !State.OwnsHero(offer.ProductID) && !IsPromised(offer.ProductID)).MinBy(static offer => offer.Price1);
        // Gold is used whenever it covers Price2, even if there is money enough.
        if (offer is not null && (State.Money >= offer.Price1 || State.Gold >= offer.Price2))
            Buy(Protocol.CMD_SHOP_BUY, offer, State.Gold >= offer.Price2 ? REWARD_TYPE_GOLD : REWARD_TYPE_MONEY);

        // Type and id are compared as a pair from the same position, so an equal id of another
        // kind of reward doesn't count.
        static bool IsPromised(int hero) => CalendarDesk.Groups.SelectMany(CalendarDesk.RowsOf)
            .Any(row => row.rewardtype.Zip(row.rewardid).Contains((REWARD_TYPE_HERO, hero)));
    }

    private void Buy(uint command, OfferGameData offer, int currency) => Do(command, message => message.U16(offer.id).U16(1).U8(currency));
}
