/*
 * Takes one player through tournament runs: joining, searching for a match, booking results and
 * collecting prizes. Joining opens a run, which ends by defeats or with its event; the general
 * prizes can be had after that, a special prize as soon as its wins are there. Requests go over
 * the client connection, while match results are booked directly at the desk, so no match has to
 * be played. The tests lean on the starting weekday when they count days.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Stages;
using Runemarch.Server.Tournaments;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server;

/// <summary>The server's clock begins on a Thursday morning: the cup runs until Sunday night, the pairs begin on Friday.</summary>
public sealed class TournamentTests : IDisposable
{
    private const int Cup = 1, Pairs = 2, Keeper = 3, Free = -1;
    private const int Join = 47, Prizes = 48, Special = 49;

    private readonly TestRealm home = TestRealm.WithContent(Seeds.Seasoned);
    private TestClient ada;

    public TournamentTests() => ada = home.Enter("ada");

    public void Dispose() => home.Dispose();

    /// <summary>
    /// Pairs hasn't begun and answers 7. The others answer 2: Keeper has a price that is neither
    /// free nor 0, the cup doesn't take crafting, and there is no group 77.
    /// </summary>
    [Theory]
    [InlineData(Pairs, Free, 7)]
    [InlineData(Keeper, Free, 2)]
    [InlineData(Keeper, 0, 2)]
    [InlineData(Cup, GameDef.REWARD_TYPE_CRAFTING, 2)]
    [InlineData(77, Free, 2)]
    public void Nobody_gets_in_before_the_start_or_at_a_price_that_is_not_asked(int group, int payType, int refusal)
    {
        var before = ada.Stored();
        Assert.Equal(refusal, Ask(Join, group, payType));
        Assert.Equal(before, ada.Stored());
    }

    [Fact]
    public void Only_a_run_that_goes_on_is_matched_and_only_as_its_event_says()
    {
        Assert.Equal(91, Search(ManagerMatch.FIGHT_CHALLENGE_1V1, 2));
        Assert.Equal(0, Ask(Join, Keeper, GameDef.REWARD_TYPE_MONEY));
        // While one run is on, no second can be joined, not even in another event.
        Assert.Equal(91, Ask(Join, Cup, Free));
        // The wrong kind of fight is refused with 11, the wrong hero with 2. One defeat then ends
        // this run, and the search says 92.
        Assert.Equal([11, 2], [Search(ManagerMatch.FIGHT_CHALLENGE_2V2, 2), Search(ManagerMatch.FIGHT_CHALLENGE_1V1, 3)]);
        Play(StageDesk.Lose);
        Assert.Equal(92, Search(ManagerMatch.FIGHT_CHALLENGE_1V1, 2));
    }

    [Fact]
    public void Each_prize_is_given_once_and_the_free_entry_once_a_week()
    {
        var (money, crafting, energy) = (ada.Player.State.Money, ada.Player.State.Crafting, ada.Player.State.Energy);
        Ask(Join, Cup, Free);
        Play(StageDesk.Win, StageDesk.Draw, StageDesk.Win);
        // A draw is no win, so two are booked and the prize for three is still refused. The
        // general prizes answer 95 because the run goes on.
        Assert.Equal([93, 93, 95], [Ask(Special, Cup, 3), Ask(Special, Cup, 2), Ask(Prizes, Cup)]);
        Play(StageDesk.Win);
        Assert.Equal([0, 94], [Ask(Special, Cup, 3), Ask(Special, Cup, 3)]);
        Play(StageDesk.Lose, StageDesk.Lose, StageDesk.Lose);
        Assert.Equal([0, 2, 2], [Ask(Prizes, Cup), Ask(Prizes, Cup), Ask(Join, Cup, Free)]);
        Assert.Equal((money + 350, crafting + 60, energy + 20), (ada.Player.State.Money, ada.Player.State.Crafting, ada.Player.State.Energy));

        // Four days after Thursday it is Monday, so a new week has begun and the free entry is
        // there again.
        ComeBack(days: 4);
        Assert.Equal(0, Ask(Join, Cup, Free));
    }

    [Fact]
    public void A_run_ends_with_its_event_and_keeps_what_it_has_won()
    {
        ComeBack(days: 1);
        Assert.Equal(0, Ask(Join, Pairs, Free));
        Play(StageDesk.Win);
        ComeBack(days: 3);
        var money = ada.Player.State.Money;

        // The event ended on Sunday night, so no match is found, yet the one win is still paid.
        Assert.Equal([92, 0], [Search(ManagerMatch.FIGHT_CHALLENGE_2V2, 2), Ask(Prizes, Pairs)]);
        Assert.Equal(money + 280, ada.Player.State.Money);
    }

    /// <summary>Summer time begins on the cup's last day.</summary>
    [Fact]
    public void A_run_goes_on_when_the_clocks_are_changed()
    {
        Ask(Join, Cup, Free);
        // The cup's end is a local midnight, so another zone moves it by an hour. The run must
        // still be known as the same one: joining again is refused and the search succeeds.
        home.SetZone(1);
        ComeBack(days: 1);
        Assert.Equal([91, 0], [Ask(Join, Cup, Free), Search(ManagerMatch.FIGHT_CHALLENGE_1V1, 2)]);
    }

    /// <summary>
    /// A restart leaves the old client behind, so the field has to take the new one before anything
    /// more is asked.
    /// </summary>
    private void ComeBack(int days)
    {
        home.Restart(TimeSpan.FromDays(days));
        ada = home.Enter("ada");
    }

    private void Play(params int[] results)
    {
        foreach (var result in results)
            home.Realm.Desk<TournamentDesk>().Book(ada.Player, result);
        home.Step();
    }

    /// <summary>
    /// The value means the way of paying when joining and the number of wins for a special prize.
    /// An answer of 0 is success.
    /// </summary>
    private int Ask(int type, int group, int value = 0) => ada.Ask(331, message => message.I32(type).I32(group).I32(value).I32(0)).ReadUInt8();

    private int Search(int fightType, int hero) => ada.Ask(57, message => message.U8(fightType).U16(hero).U8(0).U8(0)).ReadUInt8();
}
