/*
 * Wins, unlocks, pays for and opens chests through the client's chest request, and checks the
 * answer byte together with the player's stored state. Each test starts with three chests in a
 * rack of four and nothing unlocking. Unlocked chests wait in a queue in which just the first
 * one's time runs.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;

namespace Runemarch.Tests.Server;

public sealed class ChestTests : IDisposable
{
    private const int Basket = 1, FiveMinutes = 2, OneHour = 3;

    private readonly TestRealm home = TestRealm.WithContent();
    private TestClient ada;

    public ChestTests()
    {
        ada = home.Enter("ada");
        // Places hold chest kinds, and 0 is an empty place. The longest chest comes first, so that
        // the second one's wait shows.
        ada.Player.State.Chests.Won = [OneHour, FiveMinutes, Basket, 0];
        home.Step();
    }

    public void Dispose() => home.Dispose();

    [Fact]
    public void Chests_unlock_one_after_the_other_also_while_the_server_is_off()
    {
        // The queue has two places at first, so the third chest is refused with 3.
        Assert.Equal([0, 0, 3], [Ask(CHEST_ACK.UNLOCK, 0), Ask(CHEST_ACK.UNLOCK, 1), Ask(CHEST_ACK.UNLOCK, 2)]);
        home.Restart(TimeSpan.FromMinutes(61));
        ada = home.Enter("ada");
        var money = ada.Player.State.Money;

        // After 61 minutes the first chest is done and the second has had one of its five. Opening
        // the first moves the second to the front, so place 0 is refused until four more minutes
        // are over.
        Assert.Equal([7, 0, 7], [Ask(CHEST_ACK.OPEN, 1), Ask(CHEST_ACK.OPEN, 0), Ask(CHEST_ACK.OPEN, 0)]);
        home.Pass(4 * 60);
        Assert.Equal(0, Ask(CHEST_ACK.OPEN, 0));
        Assert.Equal(money + 300 + 150, ada.Player.State.Money);
    }

    /// <summary>
    /// Twenty minutes in, the hour chest needs 40 more and costs four steps; the waiting one needs
    /// its full five minutes and costs one. What remains is the other chest's time: 300 or 2400
    /// seconds.
    /// </summary>
    [Theory]
    [InlineData(0, 4, 300)]
    [InlineData(1, 1, 2400)]
    public void Gold_pays_for_the_time_that_this_chest_still_needs_whatever_the_client_says(int place, int steps, int secondsLeft)
    {
        Ask(CHEST_ACK.UNLOCK, 0);
        Ask(CHEST_ACK.UNLOCK, 1);
        home.Sleep(TimeSpan.FromMinutes(20));
        ada = home.Enter("ada");
        var gold = ada.Player.State.Gold;

        Assert.Equal(0, Ask(CHEST_ACK.COST, 0, place));
        Assert.Equal(gold - steps * GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_CHEST_UNLOCK_GOLD, 0), ada.Player.State.Gold);
        Assert.InRange(ada.Player.State.Chests.Done - home.Realm.Agenda.Seconds, secondsLeft - 10, secondsLeft);
    }

    [Theory]
    [InlineData(CHEST_ACK.UNLOCK, 3)]
    [InlineData(CHEST_ACK.UNLOCK, 200)]
    [InlineData(CHEST_ACK.OPEN, 0)]
    [InlineData(CHEST_ACK.COST, 0, 0)]
    [InlineData(CHEST_ACK.ADD_UNLOCK_SIZE)]
    [InlineData(9)]
    public void What_can_not_be_done_changes_nothing(params int[] request)
    {
        var before = ada.Stored();
        Assert.NotEqual(0, Ask(request));
        Assert.Equal(before, ada.Stored());
    }

    [Fact]
    public void Rack_and_queue_have_four_places_at_most()
    {
        var given = home.Realm.Purse.Give(ada.Player, new Reward(GameDef.REWARD_TYPE_CHEST, Basket, 2), Reward.Gold(1000));
        home.Step();
        // Two baskets are offered but one place is free, so one is given.
        Assert.Equal(1, given[0].Count);
        Assert.Empty(home.Realm.Purse.Give(ada.Player, home.Realm.Desk<Runemarch.Server.Chests.ChestDesk>().Draw()));
        home.Step();
        Assert.Equal([0, 0, 1], [Ask(CHEST_ACK.ADD_UNLOCK_SIZE), Ask(CHEST_ACK.ADD_UNLOCK_SIZE), Ask(CHEST_ACK.ADD_UNLOCK_SIZE)]);
        Assert.Equal(4, ada.Player.State.Chests.QueueSize);
    }

    /// <summary>
    /// Each number travels as a single byte, so arguments must lie between 0 and 255.
    /// </summary>
    private int Ask(params int[] bytes) => ada.Ask(Protocol.CMD_CHEST, message => Array.ForEach(bytes, message.WriteUInt8)).ReadUInt8();
}
