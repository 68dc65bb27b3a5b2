/*
 * Plays the same days twice, with the desks as they stand and shuffled, and compares what clients
 * heard and what was stored at each moment. Live does the playing: it arranges the desks, builds a
 * realm with them and calls Note after each event. Note sorts what it records, so a different
 * order of messages within one moment is no difference, while AssertRanksBeforeMembership checks
 * the one order that matters. Settle and Middling keep players and chance equal in both runs.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Editions;
using Runemarch.Server.Goods;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server;

/// <summary>Desks may stand in any order: what is stored and what clients hear doesn't depend on it.</summary>
public sealed class DeskOrderTests
{
    /// <summary>
    /// The run to compare with is lengthy and the same for every seed, so it is played once, on
    /// first use, and shared by the cases.
    /// </summary>
    private static readonly Lazy<List<(string When, List<string> What)>> asTheyStand = new(static () => Live(static _ => { }));

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    public void In_any_order_desks_store_and_tell_the_same(int seed)
    {
        // Both runs note the same moments in the same order, so Zip pairs like with like. On
        // failure the message shows the lines that just one side has.
        foreach (var ((when, expected), (_, actual)) in asTheyStand.Value.Zip(Live(new Random(seed).Shuffle)))
            Assert.True(expected.SequenceEqual(actual), $"{when}:\n{string.Join('\n', expected.Except(actual))}\nbecame\n{string.Join('\n', actual.Except(expected))}");
    }

    /// <summary>Some days of a newcomer and of a player who has a part in everything.</summary>
    private static List<(string When, List<string> What)> Live(Action<Func<Realm, object>[]> arrange)
    {
        // A copy, because Shuffle works in place and would otherwise disturb the realm's own list
        // for other tests.
        Func<Realm, object>[] desks = [.. Realm.AllDesks];
        arrange(desks);
        // Desks draw from one source of chance. With a seeded one, a different order of desks
        // would hand each of them different numbers.
        using var home = new TestRealm(options => options with { ContentFolder = ContentFolder.Find(), Chance = new Middling(), Desks = desks, PrepareNewcomer = Settle });
        List<(string, List<string>)> seen = [];
        var ada = home.Arrive("ada");
        Note("a new account", ada);
        var bob = home.Arrive("bob");
        Note("one who is settled comes in", bob, ada);
        home.Realm.Purse.Give(ada.Player, Reward.Exp(3000));
        home.Step();
        Note("new levels", ada);
        home.Pass(10);
        home.Sleep(TimeSpan.FromDays(1));
        home.Pass(2);
        Note("midnight", ada, bob);
        bob.Drop();
        bob = home.Arrive("bob");
        Note("a reconnect", bob, ada);
        bob.Drop();
        // Bob is away while the season ends, so his next login has to catch up on it; Ada lives
        // through it online.
        home.Sleep(TimeSpan.FromDays(7));
        home.Pass(2);
        Note("a season's end", ada);
        bob = home.Arrive("bob");
        Note("a login on another day", bob, ada);
        return seen;

        // Adds one entry for each client and then one for the whole store, under the same name.
        void Note(string when, params TestClient[] clients)
        {
            foreach (var client in clients)
            {
                AssertRanksBeforeMembership(client);
                seen.Add((when, [.. client.Heard.Select(Convert.ToHexString).Order()]));
                // The next moment then holds just what was heard since this one.
                client.Clear();
            }
            seen.Add((when, [.. home.Stored().Order()]));
        }
    }

    /// <summary>A client finds the open gifts of the hall by the ranks that it has heard of.</summary>
    private static void AssertRanksBeforeMembership(TestClient client)
    {
        // Compares the last membership message with the first one about ranks. With ranks at 0 and
        // membership at 1 the allowed range is 0 to 0; if ranks were not told at all, IndexOf
        // gives -1 and the check fails.
        var ids = client.HeardIds.ToList();
        if (ids.LastIndexOf((int)Protocol.PRT_QQGAME_MODULE) is >= 0 and var told)
            Assert.InRange(ids.IndexOf((int)Protocol.PRT_MATCH_MODULE), 0, told - 1);
    }

    /// <summary>
    /// Runs for each new account but changes just Bob, so that Ada stays a plain newcomer and both
    /// kinds go through the same days.
    /// </summary>
    private static void Settle(Realm realm, Player player)
    {
        if (player.Account != "bob")
            return;
        Seeds.Busy(realm, player);
        var state = player.State;
        state.KnowsGuilds = false;
        state.Features.Remove(FunctionStateManager.FUNCTION_TYPE_DAILY_MISSION);
        (state.TwoOnTwo.Score, state.TwoOnTwo.LifeHigh, state.TwoOnTwo.WasPlayed) = (PlayerRank.GetScore(45), PlayerRank.GetScore(85), true);
        // Gives Bob an unfinished stage, so that the desks meet one at his first arrival.
        state.Battle = new StageBattle { Name = "left", Stage = 4001 };
        MembershipDesk.SetMembership(player, 3, isYearly: true, isSuper: false);
        realm.Desk<GuildDesk>().Found(player, "Watch");
        realm.Mail.Send(player, 120);
    }

    /// <summary>Always draws what lies in the middle, however often it is asked.</summary>
    private sealed class Middling : Random
    {
        public override int Next() => int.MaxValue / 2;

        public override int Next(int maxValue) => maxValue / 2;

        /// <summary>
        /// The upper bound stays excluded, as in Random: from 3 to 8 it gives 3 + 5 / 2 = 5.
        /// </summary>
        public override int Next(int minValue, int maxValue) => minValue + (maxValue - minValue) / 2;

        public override double NextDouble() => 0.5;
    }
}
