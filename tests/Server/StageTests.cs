using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Tests.Server;

public sealed class StageTests
{
    private const int Adventure = ManagerMatch.FIGHT_HERO_ADVENTURE;

    [Fact]
    public void A_won_stage_pays_once_and_opens_the_next()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        var state = client.Player.State;
        var before = (state.Money, state.FreeGold, state.Energy);

        Assert.Equal(0, Enter(client, 4001));
        Assert.Equal((0, 2, 1, 3), End(client, 4001, winType: 2));
        Assert.Equal((before.Money + 70, before.FreeGold + 3, before.Energy - 6), (state.Money, state.FreeGold, state.Energy));
        Assert.Equal([489, 489, 372], client.HeardIds.Where(static id => id is 489 or 372).Take(3));
        Assert.True(state.Stages[4002].IsOpen);

        // Nobody is paid for a battle that the server didn't open.
        Assert.Equal((1, 1, 0, 0), End(client, 4001, winType: 2));
        Assert.Equal(0, Enter(client, 4001));
        Assert.Equal((1, 1, 0, 0), End(client, 4002, winType: 2));
        Assert.Equal((0, 2, 0, 2), End(client, 4001, winType: 2, towersLost: 1));
        Assert.Equal(before.FreeGold + 3, state.FreeGold);
        Assert.Equal(before.Money + 140, state.Money);

        // 15 of its 30 turns are quick enough for the last star.
        Assert.Equal([3, 2], new[] { 15, 16 }.Select(turn => Enter(client, 4001) == 0 ? End(client, 4001, winType: 2, turn: turn).Stars : 0));
    }

    [Fact]
    public void Silver_for_the_win_and_for_the_first_win_is_one_card()
    {
        using var home = TestRealm.WithContent(Play.Seeds.Seasoned);
        var client = home.Enter("a");
        client.Player.State.Stages[4011] = new StageProgress { IsOpen = true };
        Enter(client, 4011);
        client.Clear();
        Assert.Equal(1, End(client, 4011, winType: 2).First);

        var pay = client.Take(Protocol.PRT_GAIN_REWARD_DATA);
        pay.ReadBytes(21);
        var cards = Enumerable.Range(0, pay.ReadInt32()).Select(_ => (Type: pay.ReadUInt8(), Id: pay.ReadInt32(), Count: pay.ReadInt32(), pay.ReadBytes(9))).ToList();
        Assert.Equal(140, Assert.Single(cards, static card => card.Type == GameDef.REWARD_TYPE_MONEY).Count);
    }

    [Fact]
    public void A_result_that_is_asked_for_again_after_a_cut_link_is_the_same_and_pays_once()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        Assert.Equal(0, Enter(client, 4001));
        Assert.Equal((0, 2, 1, 3), End(client, 4001, winType: 2));
        var money = client.Player.State.Money;
        client.Drop();
        client = home.Enter("a");
        Assert.Equal((0, 2, 1, 3), End(client, 4001, winType: 2));
        Assert.Equal(money, client.Player.State.Money);

        // The next battle there has no part in it.
        Assert.Equal(0, Enter(client, 4001));
        client.Drop();
        client = home.Enter("a");
        client.Player.State.Battle = null;
        Assert.Equal((1, 1, 0, 0), End(client, 4001, winType: 2));
    }

    /// <summary>Also for the last of several that are the same thing, and for what the weekly hunts add.</summary>
    [Fact]
    public void A_newcomer_has_room_for_all_first_prizes_together()
    {
        using var home = TestRealm.WithContent();
        var state = home.Enter("a").Player.State;
        var wasted = home.Realm.Rules.Stages
            .SelectMany(static row => new[] { new Reward(row.fr_type, row.fr_id, row.fr_num), new Reward(row.spr_type, row.spr_id, row.spr_num) })
            .Concat(ActivityDataPacket.Instance.DataList.Select(static row => new Reward(row.reward_type, row.reward_id, row.reward_count)))
            .GroupBy(static prize => (prize.Type, prize.Id), static prize => prize.Count)
            .Where(prize => prize.Sum() > prize.Key.Type switch
            {
                GameDef.REWARD_TYPE_RUNE => ItemRules.RoomFor(state, GameData.Instance.GetRunesData(prize.Key.Id)!),
                GameDef.REWARD_TYPE_WEAPON => ItemRules.RoomFor(state, ItemRules.WeaponOf(prize.Key.Id)!),
                _ => int.MaxValue,
            })
            .Select(static prize => prize.Key);
        Assert.Empty(wasted);
    }

    [Theory]
    [InlineData(9999, Adventure, 2)]
    [InlineData(4002, Adventure, 7)]
    [InlineData(4003, Adventure, 3)]
    [InlineData(4001, ManagerMatch.FIGHT_RANK_1V1, 11)]
    [InlineData(1001, Adventure, 11)]
    [InlineData(3, Adventure, 11)]
    [InlineData(2001, ManagerMatch.FIGHT_FRIEND_WEAPON, 11)]
    public void A_stage_that_is_closed_or_too_dear_refuses_and_costs_nothing(int stage, int fightType, int refusal)
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        var energy = client.Player.State.Energy;
        Assert.Equal(refusal, Enter(client, stage, fightType));
        Assert.Null(client.Player.State.Battle);
        Assert.Equal(energy, client.Player.State.Energy);
    }

    /// <summary>However the machine's date is set meanwhile.</summary>
    [Theory]
    [InlineData(2, 0, false)]
    [InlineData(1, 0, false)]
    [InlineData(2, 1, false)]
    [InlineData(2, -1, true)]
    public void A_battle_that_ends_at_once_pays_nothing(int winType, int hoursSet, bool hasLasted)
    {
        using var home = new TestRealm(options => options with { ShortestWin = 10 });
        var client = home.Enter("a");
        var before = client.Stored();
        Enter(client, 17001, ManagerMatch.FIGHT_2V2_AI);
        home.SetDateAhead(TimeSpan.FromHours(hoursSet));
        if (hasLasted)
            home.Pass(11);
        Assert.Equal(hasLasted ? (0, 2, 1, 3) : (0, 1, 0, 0), End(client, 17001, winType));
        Assert.Equal(!hasLasted, before == client.Stored());
    }

    /// <summary>A client says how its battle ended, and sends the log from which a farewell can be told from a loss.</summary>
    [Theory]
    [InlineData(3, true, 0)]
    [InlineData(11, true, 0)]
    [InlineData(12, true, 5)]
    [InlineData(3, false, 5)]
    public void An_early_farewell_pays_nothing_and_a_quick_defeat_its_consolation(int turn, bool hasGivenUp, int money)
    {
        using var home = new TestRealm(static options => options with { ShortestWin = 10 });
        var client = home.Enter("a");
        var before = client.Player.State.Money;
        Enter(client, 4001);
        home.Sleep(TimeSpan.FromSeconds(30));
        var log = new ReplayBlob { FightType = Adventure, StageID = 4001 };
        log.Players.Add(new MatchPlayer { PlayerID = client.Id });
        log.Log.Add(PassOf(ProtocolFight.FIGHT_PASS_HERO_SET));
        log.Log.Add(PassOf(hasGivenUp ? ProtocolFight.FIGHT_PASS_SURRENDER : ProtocolFight.FIGHT_PASS_VOID));
        client.Tell(Protocol.CMD_BATTLE_UPLOAD_LOG, message => message.Write(log.Pack()));
        Assert.Equal((0, 1, 0, 0), End(client, 4001, winType: 1, turn: turn));
        Assert.Equal(before + money, client.Player.State.Money);

        static byte[] PassOf(uint type) =>
            new FlashBaseRequest(Protocol.PRT_FIGHT_PASS).U32(1000).U16(1).U16(24).U16((int)type).U32(0).GetBuffer(out var length).AsSpan(0, length).ToArray();
    }

    /// <summary>Whoever claims wins gets what a fast player could have won; who plays fast meets no bound.</summary>
    [Theory]
    [InlineData(17001, 11, 51)]
    [InlineData(17001, 110, 32)]
    [InlineData(4001, 11, 129)]
    [InlineData(4001, 36, 100)]
    public void An_hour_of_wins_against_the_computer_has_room_for_a_fast_player_only(int stage, int secondsApart, int counted)
    {
        using var home = new TestRealm(static options => options with { ShortestWin = 10 });
        var client = home.Enter("a");
        client.Player.State.Energy = 10_000;
        home.Step();
        var wins = 0;
        for (var passed = secondsApart; passed <= 3600; passed += secondsApart)
        {
            Enter(client, stage, stage == 4001 ? Adventure : ManagerMatch.FIGHT_2V2_AI);
            home.Sleep(TimeSpan.FromSeconds(secondsApart));
            wins += End(client, stage, winType: 2).WinType == 2 ? 1 : 0;
        }
        Assert.Equal(counted, wins);
    }

    [Fact]
    public void Daily_runs_and_energy_run_out()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        for (var run = 0; run < StagePushes.DailyRuns; run++)
            Assert.Equal(0, Enter(client, 1001, ManagerMatch.FIGHT_DAILY));
        Assert.Equal(37, Enter(client, 1001, ManagerMatch.FIGHT_DAILY));
        client.Player.State.Energy = 5;
        Assert.Equal(42, Enter(client, 4001));
    }

    [Fact]
    public void Energy_can_be_bought_while_some_is_missing()
    {
        using var home = new TestRealm();
        UseNumDataPacket.Fill(new UseNumGameData { id = 0, value = Prices(80) }, new UseNumGameData { id = 1, value = Prices(90) });
        var client = home.Enter("a");
        var player = client.Player;
        Assert.Equal((0, 100), (Buy(), player.State.FreeGold));
        player.State.Energy = 7;
        Assert.Equal((1, 60, 20), (Buy(), player.State.Energy, player.State.FreeGold));
        Assert.Equal([111, 366], client.HeardIds.Take(2));
        player.State.Energy = 7;
        Assert.Equal((0, 7, 20, 1), (Buy(), player.State.Energy, player.State.FreeGold, player.State.Today.EnergyBought));

        int Buy() => client.Ask(329, message => message.U32(11).I32(60)).ReadUInt8();

        static int[] Prices(int gold) => [0, 0, gold, .. new int[UseNumGameData.MAX_USETYPE_NUM - 3]];
    }

    [Fact]
    public void A_stage_gives_its_special_reward_once_it_is_won_and_only_once()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        Assert.Equal([1, 2, 3], new[] { 9999, 4002, 4001 }.Select(Take));
        Enter(client, 4001);
        End(client, 4001, winType: 2);
        client.Clear();
        Assert.Equal(0, Take(4001));
        Assert.Equal([489, 372, 366], client.HeardIds.Take(3));
        Assert.Equal(4, Take(4001));
        Assert.Equal(2, client.Player.State.UpgradeStones);

        int Take(int stage) => client.Ask(64, message => message.I32(stage)).ReadUInt8();
    }

    [Fact]
    public void A_new_day_comes_also_to_those_who_play_through_the_night()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        for (var run = 0; run < StagePushes.DailyRuns; run++)
            Enter(client, 1001, ManagerMatch.FIGHT_DAILY);
        client.Clear();
        home.Sleep(TimeSpan.FromHours(14));
        Assert.Equal(37, Enter(client, 1001, ManagerMatch.FIGHT_DAILY));
        client.Clear();
        home.Sleep(TimeSpan.FromHours(2));
        Assert.Superset(new HashSet<int> { 366, 489, 76 }, client.HeardIds.ToHashSet());
        Assert.Equal(0, Enter(client, 1001, ManagerMatch.FIGHT_DAILY));
    }

    [Fact]
    public void A_battle_that_was_left_pays_nothing()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        Enter(client, 4001);
        client.Drop();
        client = home.Connect();
        client.LogIn("a", code: "another sign-in");
        client.EnterMap();
        Assert.Equal((1, 1, 0, 0), End(client, 4001, winType: 2));
    }

    [Fact]
    public void Energy_grows_with_time_and_never_above_its_limit()
    {
        var state = new PlayerState { Energy = 10, EnergyAt = 1000 };
        Assert.Equal((12, 48L * 300 - 100), (EnergyRules.At(state, 1700), EnergyRules.SecondsUntilFull(state, 1700)));
        Assert.Equal((60, 0L), (EnergyRules.At(state, 1_000_000), EnergyRules.SecondsUntilFull(state, 1_000_000)));
        state.Energy = 75;
        Assert.Equal(75, EnergyRules.At(state, 2_000_000));
    }

    /// <summary>Any command at all, whole, cut or made of noise: every awaited one gets exactly one answer.</summary>
    [Fact]
    public void Every_request_is_answered_once_whatever_it_holds()
    {
        using var home = new TestRealm();
        var client = home.Enter("a");
        var random = new Random(7);
        foreach (var command in typeof(Protocol).GetFields().Where(static field => field.Name.StartsWith("CMD_", StringComparison.Ordinal)))
        {
            for (var length = 0; length < 24; length++)
            {
                var body = new byte[length];
                random.NextBytes(body);
                if (length >= 4)
                    BitConverter.TryWriteBytes(body, random.Next(180));
                var request = client.Request((uint)command.GetValue(null)!, message => message.Write(body));
                if (client.AnswerTo(request) is null)
                {
                    home.Sleep(TimeSpan.FromMinutes(4));
                    Assert.NotNull(client.AnswerTo(request));
                }
                if (command.Name != nameof(Protocol.CMD_ACCOUNT_LOGIN))
                    client.Tell((uint)command.GetValue(null)!, message => message.Write(body));
                client.Clear();
            }
        }
        Assert.False(client.IsClosed);
    }

    private static int Enter(TestClient client, int stage, int fightType = Adventure) =>
        client.Ask(341, message => message.I32(stage).I32(fightType)).ReadUInt8();

    private static (int Ack, int WinType, int First, int Stars) End(TestClient client, int stage, int winType, int towersLost = 0, int turn = 9)
    {
        var answer = client.Ask(350, message => message.I32(stage).U8(0).U8(winType).U8(1).I32(2).U8((byte)turn).I32(towersLost).I32(2));
        return (answer.ReadUInt8(), answer.ReadUInt8(), answer.ReadUInt8(), answer.ReadUInt8());
    }
}
