/*
 * Breaks stage battles off by restarting the server or cutting the link, then compares what the
 * player owns with what they owned before. Command 341 begins a stage and takes its price, command
 * 350 reports its end, and ComeHome puts the player back in the lobby before the balances are
 * read. A test must enter, begin, break off and sign in again in that order, since the old client
 * doesn't outlive a restart or a drop.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Tests.Server;

/// <summary>Battles that the server's own end breaks off: nobody pays for what nobody could finish.</summary>
public sealed class BrokenOffTests
{
    private const int Daily = 1001, Ticket = 4004;

    [Theory]
    [InlineData(4001, ManagerMatch.FIGHT_HERO_ADVENTURE, "")]
    [InlineData(Daily, ManagerMatch.FIGHT_DAILY, "")]
    [InlineData(Ticket, ManagerMatch.FIGHT_HERO_ADVENTURE, "revives a hero")]
    [InlineData(4001, ManagerMatch.FIGHT_HERO_ADVENTURE, "starts the game anew")]
    public void All_that_a_stage_took_comes_back(int stage, int fightType, string what)
    {
        using var home = new TestRealm();
        // Adds a stage that costs crafting as well as energy and lets a hero be revived for
        // payment; the test realm's own stages are kept by spreading them in.
        StageDataPacket.Fill([
            .. TestRealm.Stages,
            new StageGameData { id = Ticket, ifopen = StageGameData.STAGE_ACTIVE_DEFAULT_OPEN, ap = 3, costType = GameDef.REWARD_TYPE_CRAFTING, cost = 7, flag = StageGameData.FLAG_CAN_PAY_REBORN },
        ]);
        // The array is indexed by kind of use, so one slot is priced and the others stay zero.
        var prices = new int[UseNumGameData.MAX_USETYPE_NUM];
        prices[UseNumGameData.USE_NUM_TYPE_DIE_CONTINUE_GOLD] = 40;
        UseNumDataPacket.Fill(new UseNumGameData { id = 0, value = prices }, new UseNumGameData { id = 1, value = prices });
        var client = home.Enter("a");
        client.Player.State.Crafting = 10;
        var before = Belongings(client);
        Assert.Equal(0, client.Ask(341, message => message.I32(stage).I32(fightType)).ReadUInt8());
        if (what == "revives a hero")
            Assert.Equal(0, client.Ask(Protocol.CMD_PAY_REBORN, message => message.I32(0).I32(stage).U8(1)).ReadUInt8());
        // Without this the comparison at the end would also pass for a stage that took nothing.
        Assert.NotEqual(before, Belongings(client));
        home.Restart();
        client = home.Connect();
        client.LogIn("a", code: what == "starts the game anew" ? "another sign-in" : "TryLogin");
        client.EnterMap();
        ComeHome(client);
        Assert.Equal(before, Belongings(client));
        // The battle went with the refund: its end is now answered with 1, so nobody gets both the
        // price back and the reward.
        Assert.Equal(1, client.Ask(350, message => message.I32(stage).U8(0).U8(2).U8(1).I32(2).U8(9).I32(0).I32(2)).ReadUInt8());
    }

    /// <summary>A link is cut now and then, and not whenever a battle looks bad.</summary>
    [Fact]
    public void A_stage_whose_link_was_cut_costs_nothing_three_times_a_day()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        List<int> energy = [client.Player.State.Energy];
        for (var cut = 0; cut < 5; cut++)
        {
            Assert.Equal(0, client.Ask(341, static message => message.I32(4001).I32(ManagerMatch.FIGHT_HERO_ADVENTURE)).ReadUInt8());
            // The fifth round isn't cut, which shows that an ordinary return to the lobby costs
            // energy too.
            if (cut < 4)
                client.Drop();
            client = cut < 4 ? home.Enter("a") : client;
            ComeHome(client);
            energy.Add(client.Player.State.Energy);
        }
        // The first number is the start. Three cuts leave 60, the fourth costs 6 and the round
        // without a cut another 6.
        Assert.Equal([60, 60, 60, 60, 54, 48], energy);
    }

    /// <summary>The client waited with the result when the server ended.</summary>
    [Fact]
    public void A_stage_that_was_over_is_paid_by_the_next_server()
    {
        using var home = new TestRealm(static options => options with { ShortestWin = 10 });
        var client = home.Enter("a");
        var money = client.Player.State.Money;
        client.Ask(341, static message => message.I32(4001).I32(ManagerMatch.FIGHT_HERO_ADVENTURE));
        // Goes past the shortest win of 10, so that the result counts as possible.
        home.Pass(30);
        home.Restart();
        client = home.Connect();
        client.LogIn("a");
        client.EnterMap();
        Assert.Equal(0, client.Ask(350, static message => message.I32(4001).U8(0).U8(2).U8(1).I32(2).U8(9).I32(0).I32(2)).ReadUInt8());
        Assert.Equal(money + 70, client.Player.State.Money);
        ComeHome(client);
        // A paid win keeps its price: 60 - 6 = 54.
        Assert.Equal(54, client.Player.State.Energy);
    }

    /// <summary>
    /// A tuple compares by value, so one Assert.Equal covers the four balances that a stage may
    /// touch.
    /// </summary>
    private static (int, int, long, int) Belongings(TestClient client)
    {
        var state = client.Player.State;
        return (state.Energy, state.Crafting, state.Gold, state.Today.DailyRuns);
    }

    private static void ComeHome(TestClient client) =>
        client.Tell(Protocol.CMD_SIMP_CMD1, static message => message.U8(0).U32(Protocol.CSIMP_CMD_PLAYER_STATE).I32(GameDef.PLAYER_STATE_LOBBY));
}
