using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.State;

/// <summary>What the server's messages change.</summary>
public sealed class PushTests : IDisposable
{
    private readonly Host _host = new();
    private readonly World.Scope _scope;
    private readonly NetReceiverGlobal _receiver;

    public PushTests()
    {
        _scope = _host.Enter();
        _host.Step(0.1);
        HeroDataPacket.Fill(new HeroGameData { id = 1 }, new HeroGameData { id = 2 });
        SkinDataPacket.Fill(new SkinGameData { id = 10, HeroID = 1 }, new SkinGameData { id = 20, HeroID = 2 });
        RunesDataPacket.Fill(new RunesGameData { id = 5 }, new RunesGameData { id = 6 });
        StageDataPacket.Fill(
            new StageGameData { id = 3, showboss = [10, 20, 10] },
            new StageGameData { id = 1001, group = 7 });
        GameRuntime.OnGameDataLoad();
        StageManager.Instance.Reload();
        _receiver = new NetReceiverGlobal();
    }

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void Heroes_arrive_also_behind_one_that_this_version_does_not_know()
    {
        Push(Protocol.PRT_HERO, Part(10000, 0, [1, 0, 0, 0, 0, 0, 16, 0]), Part(9, 0, Hero(pages: 2, wins: 5)), Part(2, 0, Hero(pages: 1, wins: 8)), Part(1, 1, []));
        var hero = ManagerHero.Instance.GetItem(2)!;
        Assert.Equal((true, 1, 12, 8), (hero.isBought, hero.GetWeaponPageCount(), hero.GetWeaponPage(0)!.SlotLimit, hero.wins));
        Assert.True(ManagerHero.Instance.GetSkin(20)!.isBought);
        Assert.Equal(2, LobbyState.Instance.ChooseHeroID);
        Assert.True(PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.Hero, 0));
        Assert.Equal(505, ManagerHero.Instance.RuneSlotLimit);
    }

    [Fact]
    public void Runes_keep_their_count_and_only_one_value_locks()
    {
        Push(Protocol.PRT_RUNE, Part(5, 0, [4, 0, 0, 0, 2]), Part(77, 0, [9, 0, 0, 0, 1]), Part(6, 0, [1, 0, 0, 0, 1]));
        Assert.Equal((4, false), (ManagerRune.Instance.GetItem(5)!.Count, ManagerRune.Instance.GetItem(5)!.Lock));
        Assert.Equal((1, true), (ManagerRune.Instance.GetItem(6)!.Count, ManagerRune.Instance.GetItem(6)!.Lock));
        Assert.True(PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.Rune, 0));
    }

    [Fact]
    public void An_unknown_part_has_no_body()
    {
        Push(Protocol.PRT_PLAYER_SYNC_STATE, Part(12, 0, []), Part(1, 0, [244, 1, 0, 0]));
        Assert.Equal(500, PlayerGlobal.Instance.Money);
    }

    [Fact]
    public void A_room_with_the_computer_becomes_the_same_match_everywhere()
    {
        PlayerGlobal.Instance.playerID = 1001;
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FREE_2V2;
        var room = new FlashBaseRequest(Protocol.PRT_MATCH_ACTIVITY);
        room.WriteInt32(0);
        room.WriteInt32(3);
        room.WriteInt32(1);
        room.Write(new byte[] { 0, 2, 2 });
        foreach (var (id, name) in new[] { (1000, "Ada"), (1001, "Bob") })
        {
            room.WriteInt32(id);
            room.WriteString(name);
            room.WriteString("");
            room.Write(new byte[] { 2, 0, 1, 0, 0, 0, 1, 1, 20 });
            room.WriteInt32(1000);
            room.Write(new byte[4 + 4 + 2 + 4]);
        }
        for (var i = 0; i < 2; i++)
        {
            room.WriteInt32(2);
            room.Write(new byte[] { 0, 5, 3, 3, 0, 7, 0, 0, 0 });
            room.WriteString("20260101000000");
            if (i == 0)
                room.Write(new byte[12]);
        }
        Push(room);
        var match = ManagerMatch.Instance;
        Assert.Equal((5, 3, 7), (match.MapState, GameGlobal.Instance.StageID, GameGlobal.Instance.RandSeed));
        Assert.Equal(["Ada", "Bob"], match.GetPlayers().Select(static player => player.PlayerName));
        Assert.Equal("Bob", match.Self!.PlayerName);
        Assert.Equal([1, 1, 1, 2, 2], match.PlayerList.Select(static player => player.TeamID));
        Assert.Equal([2, 2, 1, 2, 1], match.PlayerList.Select(static player => player.HeroID[0]));

        // Where the computer's players are known, nothing about them follows.
        Push(Protocol.PRT_MATCH_ACTIVITY, Part(2, 0, [5, 2, 3, 0, 7, 0, 0, 0, 1, 0, (byte)'B']), Part(1, 0, [4, 0]));
        Assert.Equal(4, match.MaxPlayerNum);

        // The next match is one between people.
        Push(Protocol.PRT_MATCH_ACTIVITY, Part(1, 0, [2, 0]), Part(2, 0, [5, 0, 3, 0, 7, 0, 0, 0, 0, 0]));
        Assert.Equal((0, 0), (match.TeamMode, match.PlayerList.Count));
    }

    [Fact]
    public void The_time_of_a_search_is_read_also_when_no_page_shows_it()
    {
        Push(Protocol.PRT_MATCH_ACTIVITY, Part(2, 0, [ManagerMatch.MAP_STATE_LOOK, 48, 117, 0, 0]), Part(1, 0, [4, 0]));
        Assert.Equal(4, ManagerMatch.Instance.MaxPlayerNum);
    }

    [Fact]
    public void Broken_replay_headers_leave_the_good_ones()
    {
        var player = new MatchPlayer { PlayerID = 1, HeroID = { [1] = 7 } };
        var late = ManagerReplay.PackHeader("late", 9, new DateTime(2026, 1, 2), 3, [player]);
        var early = ManagerReplay.PackHeader("early", 9, new DateTime(2026, 1, 1), 3, [player]);
        // The count of heroes stands before the last two.
        var crowded = (byte[])late.Clone();
        crowded[^17] = 3;
        var parts = new[] { crowded, late[..^1], early, [6, .. late[1..]], late }.Select((header, index) =>
            Part(index, 0, [.. BitConverter.GetBytes((ushort)header.Length), .. header]));
        Push(Protocol.PRT_REPLAY, [.. parts]);
        var replays = ManagerReplay.Instance.PersonalReplay;
        Assert.Equal([(4, "late"), (2, "early")], replays.Select(static replay => (replay.index, replay.ReplayID)));
        Assert.Equal([0, 7], Assert.Single(replays[0].PlayerList).HeroID);
    }

    [Fact]
    public void The_next_player_finds_no_gift_no_notice_and_no_battle_of_the_last_one()
    {
        var header = ManagerReplay.PackHeader("mine", 9, new DateTime(2026, 1, 1), 3, [new MatchPlayer { PlayerID = 1 }]);
        Push(Protocol.PRT_REPLAY, Part(1, 0, [.. BitConverter.GetBytes((ushort)header.Length), .. header]));
        Push(Protocol.PRT_REWARD_MODULE, Part(1, 0, [7, 0, 0, 0]));
        Push([34, 0, 1, 2, 0, 72, 105]);
        StageManager.Instance.lastCompleteStage = 3;
        Assert.Equal((1, 7), (ManagerReplay.Instance.PersonalReplay.Count, LobbyState.Instance.ChoiceID));

        GameRuntime.OnPlayerLogout();
        Assert.Equal((0, 0, 0), (ManagerReplay.Instance.PersonalReplay.Count, LobbyState.Instance.ChoiceID, StageManager.Instance.lastCompleteStage));
        Assert.NotEqual("Hi", ManagerNotice.Instance.GetNextNotice());

        // The wheel that was still spinning closes with its scene.
        ManagerReward.Instance.KeepPrize(new SingleReward(GameDef.REWARD_TYPE_GOLD, 0, 5));
        GameRuntime.OnPlayerLogin();
        Assert.Empty(ManagerReward.Instance.GetRewardListAll());
    }

    [Fact]
    public void The_prize_of_a_season_follows_its_best_score()
    {
        const int ladder = 6;
        foreach (var (best, grade) in new[] { (700, 0), (1500, 2), (560, 0) })
        {
            Push(Protocol.PRT_MATCH_MODULE, Part(ladder, 0, [8, .. BitConverter.GetBytes(700), .. BitConverter.GetBytes(best), .. new byte[16]]));
            Assert.Equal(grade, PlayerGlobal.Instance.RankSeasonHigh.Grade);
        }
    }

    [Fact]
    public void Stages_of_a_group_share_their_progress()
    {
        Push(Protocol.PRT_STAGE, Part(100 + 1001, 0, [1, 1, 0, 1, 1]), Part(100 + 9, 0, [1, 1, 1, 1, 1]), Part(7, 0, [3, 0, 0, 0, 2, 0, 0, 0]));
        var stages = StageManager.Instance;
        Assert.Equal((true, 2, true), (stages.IsStageOpen(1001), stages.GetStarNum(1001), stages.IsSpecialCollect(1001)));
        Assert.False(stages.IsStageOpen(3));
        Assert.Equal([7], stages.GetAllOpenDailyGroupID());
        Assert.Equal((3, 2), (stages.MaxDailyStageTime, stages.DailyCompleteTime));
    }

    [Fact]
    public void Value_updates_go_on_behind_a_key_that_nobody_knows()
    {
        var seen = new List<int>();
        _receiver.SetNetUp1CallbackFunc(77, (_, value) => seen.Add(value));
        _receiver.SetNetUp1CallbackFunc(77, (_, _) => seen.Add(-1));
        Push([1, 0, 0, 0, 0, 0, 2, 33, 9, 0, 0, 0, 77, 21, 0, 0, 0]);
        Assert.Equal([21], seen);

        Push([2, 0, 0, 0, 0, 0, 2, 32, 255, 255, 255, 255, 0, 0, 0, 0, 83, 3, 0, 0, 0, 4, 0, 0, 0]);
        var player = PlayerGlobal.Instance;
        Assert.Equal((ulong.MaxValue, 3, 4), (player.exp, player.Rank_Result, player.Rank_Bonus_Result));
    }

    [Fact]
    public void News_of_the_server_go_before_notices_that_return_at_their_pace()
    {
        NoticeDataPacket.Fill(
            new NoticeGameData { id = 1, text = "once" },
            new NoticeGameData { id = 2, text = "often", Frequency = 100 },
            new NoticeGameData { id = 3, text = "later", StartTime = 500 });
        var notices = ManagerNotice.Instance;
        Push([34, 0, 1, 2, 0, 72, 105]);
        var seen = new List<string>();
        for (var second = 0; second < 700; second += 10)
        {
            if (notices.GetNextNotice() is { } text)
                seen.Add($"{second} {text}");
            _host.Step(10);
        }
        Assert.Equal(["0 Hi", "10 once", "70 often"], seen.Take(3));
        Assert.Single(seen, static line => line.EndsWith("once", StringComparison.Ordinal));
        Assert.Single(seen, static line => line.EndsWith("later", StringComparison.Ordinal));

        notices.ReloadFreqNotice();
        _host.Step(60);
        Assert.Contains("once", Enumerable.Range(0, 30).Select(_ =>
        {
            _host.Step(10);
            return notices.GetNextNotice();
        }));
    }

    [Fact]
    public void Views_of_fights_end_with_their_message()
    {
        ManagerReplay.Instance.MasterFight = [new SingleReplay { MasterIndex = 9 }];
        Push([2, 2, 255, 255, 255, 127, 3, 0, 0, 0, 10, 0, 0, 0, 9, 0, 0, 0, 20, 0, 0, 0, 7, 7, 7]);
        Assert.Equal(20, ManagerReplay.Instance.MasterFight[0].Views);
    }

    /// <summary>Noise and the largest counts behind every id: no fault, no long loop, no mountain of records.</summary>
    [Fact]
    public void Broken_messages_change_little_and_end_soon()
    {
        var random = new Random(3);
        foreach (var id in new uint[] { 1, 2, 5, 6, 8, 33, 34, 35, 46, 47, 66, 72, 73, 74, 75, 76, 77, 83, 84, 86, 89, 90, 91, 97, 111, 118, 119, 120, 121, 122, 123, 124, 125, 132, 300, 301, 366, 371, 372, 384, 392, 401, 405, 407, 421, 483, 484, 488, 489, 505, 506, 507, 510, 513, 514 })
        {
            for (var round = 0; round < 20; round++)
            {
                var message = new byte[random.Next(2, 60)];
                random.NextBytes(message);
                if (round % 2 == 0)
                    message.AsSpan(2).Fill(0x7F);
                BitConverter.TryWriteBytes(message, (ushort)id);
                _receiver.OnSvrNetEvent(id, new FlashResponseBase(message, message.Length));
            }
        }
        Assert.True(ManagerMatch.Instance.PlayerList.Count < 64);
        Assert.True(ManagerReward.Instance.GetRewardListAll().Count < 400);
    }

    private static byte[] Hero(byte pages, byte wins) =>
        [1, 0, pages, 1, .. Enumerable.Repeat((byte)12, pages), 0, 0, 0, 0, wins, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    private static byte[] Part(int kind, byte flag, byte[] body) => [.. BitConverter.GetBytes(kind), flag, .. body];

    private void Push(uint id, params byte[][] parts) =>
        Push([.. BitConverter.GetBytes((ushort)id), 0, 0, 0, 0, .. BitConverter.GetBytes(parts.Length), .. parts.SelectMany(static part => part)]);

    private void Push(FlashBaseRequest message) => Push(message.GetBuffer(out var length)[..length]);

    private void Push(byte[] message)
    {
        var prt = new FlashResponseBase(message, message.Length);
        _receiver.OnSvrNetEvent(prt.prt, prt);
    }
}
