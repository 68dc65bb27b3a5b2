/*
 * Checks the bonus calendars, the card game and the prize wheel as a client sees them. Take, Cards
 * and Wheel each send one request, and the tests read the answer field by field, so the order of
 * the reads is the order on the wire. Time moves either with Home.Sleep, which keeps the
 * connection, or with ComeBackAfter, which restarts the server and replaces Ada. AssertRefused
 * also compares the stored player before and after, so a refusal must leave no trace there.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.People;
using static Runemarch.Client.Data.GameDef;

namespace Runemarch.Tests.Server;

public sealed class BonusTests : Customer
{
    /// <summary>
    /// The first byte of a request: Pick serves both cards and wheel, Renew the wheel and Retry the
    /// cards.
    /// </summary>
    private const int Pick = 1;
    private const int Renew = 2;
    private const int Retry = 3;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(5)]
    public void A_calendar_gives_one_row_a_day_at_most_whatever_the_clock_does(int group)
    {
        var taken = 0;
        // Days that pass, and whether a bonus is due then: a second connection, a new day, a month away, back, and the day after that
        foreach (var (days, isDue) in new[] { (0, true), (0, false), (1, true), (30, true), (-10, false), (1, true), (0, false) })
        {
            // Counted from the start, the steps reach days 0, 0, 1, 31, 21, 22 and 22. Day 22 pays
            // although day 31 was already taken, and the month away still gives only one row.
            ComeBackAfter(TimeSpan.FromDays(days));
            if (isDue)
                Assert.Equal((Ack.Done, ++taken), (Take(group).ReadUInt8(), State.Calendars[group].Next));
            // Runs on due days too, where it is the second try of the same day.
            AssertRefused(Ack.NotNow, () => Take(group));
        }
    }

    [Fact]
    public void Newcomers_calendars_end_the_daily_one_begins_anew_and_its_days_raise_the_vip_level()
    {
        List<int> rises = [];
        for (var day = 1; day <= 31; day++, Home.Sleep(TimeSpan.FromDays(1)))
        {
            var level = State.VipLevel;
            Assert.Equal((day <= 7, day <= 7, true), (Take(1).ReadUInt8() == 0, Take(2).ReadUInt8() == 0, Take(5).ReadUInt8() == 0));
            if (State.VipLevel > level)
                rises.Add(day);
        }
        // Days on which the level rose during the takings, found by comparing it before and after
        // each day.
        Assert.Equal([3, 7, 30], rises);
        // Next stood at the number of rows taken, so 1 after 31 takings means that the calendar
        // began anew after 30.
        Assert.Equal((1, true), (State.Calendars[5].Next, State.Choices.Contains(3)));
        AssertRefused(Ack.BadData, () => Take(3));
    }

    [Fact]
    public void All_six_cards_are_won_once_each_and_the_answer_names_their_place_among_those_left()
    {
        // A copy, from which the test removes each card won, to follow the places among those
        // left.
        var pool = State.CardTable.Cards.ToList();
        AssertRefused(Ack.NotNow, () => Cards(Retry));
        AssertRefused(Ack.BadInput, () => Cards(Pick, 6));
        for (var slot = 0; slot < 6; slot++)
        {
            var answer = Cards(Pick, slot);
            Assert.Equal(Ack.Done, answer.ReadUInt8());
            // Places and slots count from one in the answer, but from zero in the pool and in the
            // request.
            var place = answer.ReadUInt8() - 1;
            Assert.Equal((slot + 1, 1, pool[place].Type, pool[place].Id, pool[place].Count), (answer.ReadUInt8(), answer.ReadUInt8(), answer.ReadInt32(), answer.ReadInt32(), answer.ReadInt32()));
            pool.RemoveAt(place);
            // A pick uses up the try, so even an untouched slot is refused until Retry buys
            // another.
            AssertRefused(Ack.NotNow, () => Cards(Pick, 5));
            Assert.Equal(slot < 5 ? Ack.Done : Ack.NotNow, Cards(Retry).ReadUInt8());
            AssertRefused(Ack.NotNow, () => Cards(Retry));
            // Slot 0 was taken in the first round: with a try open the slot is at fault, and after
            // the sixth card there is no try left at all.
            AssertRefused(slot < 5 ? Ack.BadInput : Ack.NotNow, () => Cards(Pick, 0));
        }
        // The first pick is free and five retries follow, priced at steps 0 to 4.
        Assert.Equal(5_000 - Enumerable.Range(0, 5).Sum(static retry => GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_LOGIN_BONUS_GOLD, retry)), State.Gold);
    }

    [Fact]
    public void A_game_is_dealt_every_seven_hours_three_times_a_day_and_to_guild_members_alone()
    {
        Home.Sleep(TimeSpan.FromHours(15.5));
        // The hours add up to 0, 6.9, 7.1, 14.2, 21.3 and 23.8. At 21.3 seven hours have passed
        // again, but three games were dealt that day; by 23.8 the next day has begun.
        foreach (var (hours, isDue) in new[] { (0, true), (6.9, false), (0.2, true), (7.1, true), (7.1, false), (2.5, true) })
        {
            Home.Sleep(TimeSpan.FromHours(hours));
            Assert.Equal(isDue ? Ack.Done : Ack.NotNow, Cards(Pick).ReadUInt8());
        }
        ComeBackAfter(TimeSpan.FromDays(-1));
        AssertRefused(Ack.NotNow, () => Cards(Pick, 1));
        ComeBackAfter(TimeSpan.FromDays(30));
        // After thirty days only the missing guild stands in the way of a game.
        State.GuildId = 0;
        AssertRefused(Ack.NotNow, () => Cards(Pick));
    }

    [Fact]
    public void A_try_that_was_paid_for_outlasts_the_next_deal()
    {
        Cards(Pick);
        Cards(Retry);
        ComeBackAfter(TimeSpan.FromDays(1));
        Assert.Equal(Ack.Done, Cards(Pick, 1).ReadUInt8());
        // Two taken slots show that the old table stayed; a fresh deal would have only one.
        Assert.Equal(2, State.CardTable.Slots.Count(static slot => slot != CardTable.NotTaken));
    }

    [Fact]
    public void The_wheel_gives_what_lies_in_the_slot_one_turn_is_free_and_a_full_meter_wins_a_starred_prize()
    {
        var energy = State.Energy;
        for (var turn = 1; turn <= 20; turn++)
        {
            var answer = Wheel(Pick, turn <= 2 ? REWARD_TYPE_ENERGY : REWARD_TYPE_GOLD);
            Assert.Equal(Ack.Done, answer.ReadUInt8());
            int slot = answer.ReadUInt8();
            // The meter gains 10 a turn: 100 after turn 10, back to 0 on turn 11, then 10 again.
            Assert.Equal((turn % 11 * 10, turn, 0), (answer.ReadUInt8(), answer.ReadUInt8(), answer.ReadUInt8()));
            Assert.Equal((State.Wheel[slot].Type, State.Wheel[slot].Id), (answer.ReadInt32(), answer.ReadInt32()));
            // Turn 11 is the one that empties the meter, and it must land on a slot divisible by
            // three.
            Assert.True(turn != 11 || slot % 3 == 0);
        }
        // Two turns were taken with energy, yet only one price is gone.
        Assert.Equal(energy - GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_ENERGY, 0), State.Energy);
        Assert.DoesNotContain(90, Ada.HeardIds);
        AssertRefused(43, () => Wheel(Pick, REWARD_TYPE_GOLD));
    }

    [Fact]
    public void New_prizes_cost_gold_and_come_behind_the_answer()
    {
        AssertRefused(Ack.BadInput, () => Wheel(Pick, REWARD_TYPE_MONEY));
        // Enough for one renewal and one coin short of a second.
        State.FreeGold = 2 * GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_RESET_GOLD, 0) - 1;
        var request = Ada.Request(Protocol.CMD_LOTTERY, static message => message.U8(Renew).U8(0));
        Assert.Equal([request, 90], Ada.HeardIds.Where(id => id == request || id == 90));
        AssertRefused(Ack.NotEnoughGold, () => Wheel(Renew, 0));
        State.Features.Remove(FunctionStateManager.FUNCTION_TYPE_LOTTERY);
        AssertRefused(Ack.NotNow, () => Wheel(Pick, REWARD_TYPE_ENERGY));
    }

    private FlashAsyncResponse Take(int group) => Ada.Ask(Protocol.CMD_DAILY_BONUS, request => request.I32(group));

    private FlashAsyncResponse Cards(int operation, int slot = 0) => Ada.Ask(Protocol.CMD_LOGIN_BONUS, request => request.U8(operation).U8(slot));

    private FlashAsyncResponse Wheel(int operation, int currency) => Ada.Ask(Protocol.CMD_LOTTERY, request => request.U8(operation).U8(currency));
}
