using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>More of them by hand: the benchmark program's "matches 5000 --seed 1".</summary>
public sealed class LockstepTests
{
    [Theory]
    [InlineData(100, 25, 1, 0, 0)]
    [InlineData(200, 25, 1, 0, 0.01)]
    [InlineData(300, 25, 1, 1, 0.01)]
    [InlineData(400, 25, 2, 0, 0.005)]
    public void Clients_that_share_only_commands_play_one_battle(int firstSeed, int matches, int humans, int computers, double breakRate)
    {
        for (var seed = firstSeed; seed < firstSeed + matches; seed++)
        {
            using var match = new LockstepMatch(Plan(seed, humans, computers), breakRate);
            PlayAlike(match, seed);
        }
    }

    /// <summary>The server ends the half-turns of players who are gone or slow; they catch up later, or give up from behind.</summary>
    [Theory]
    [InlineData(800, 15, 2, 0)]
    [InlineData(7320271, 10, 1, 1)]
    public void A_match_goes_on_without_those_who_stay_away(int firstSeed, int matches, int humans, int computers)
    {
        var closings = 0;
        for (var seed = firstSeed; seed < firstSeed + matches; seed++)
        {
            using var match = new LockstepMatch(Plan(seed, humans, computers), breakRate: 0.01, patience: 3);
            PlayAlike(match, seed);
            closings += match.Relay.Closings;
        }
        Assert.True(closings > 0, "somebody stayed away");
    }

    [Fact]
    public void Who_gives_up_from_behind_leaves_the_others_at_one_place()
    {
        var seen = 0;
        // Some of any hundred, whatever the rules make of a single one.
        for (var seed = 9200; seed < 9300; seed++)
        {
            using var match = new LockstepMatch(new MatchPlan(seed, humansInTeam: 2) { SleepRate = 0.05, SurrenderRate = 0.05 }, breakRate: 0.01, patience: 3);
            PlayAlike(match, seed);
            seen += match.Relay.LeftFromBehind.Any() ? 1 : 0;
        }
        Assert.NotEqual(0, seen);
    }

    /// <summary>More of them by hand: the benchmark program's "habits 10000 --seed 1".</summary>
    [Fact]
    public void Whatever_people_do_besides_playing_their_battles_stay_one()
    {
        for (var seed = 1; seed <= 150; seed++)
            Assert.Equal("", HumanBattles.PlayMatch(seed));
    }

    [Fact]
    public void A_replay_takes_the_course_of_the_battle_however_late_its_player_bought_and_answered()
    {
        for (var seed = 1; seed <= 100; seed++)
            Assert.Equal("", HumanBattles.PlayAndWatch(seed));
    }

    [Fact]
    public void Partners_who_give_up_together_both_come_to_the_end()
    {
        for (var seed = 0; seed < 100; seed++)
        {
            using var match = new LockstepMatch(new MatchPlan(seed, humansInTeam: 2));
            var chance = new Random(seed);
            var isLeaving = false;
            match.Stepped = client =>
            {
                if (client.Me % 2 != seed % 2 || client.Hand.HasSurrendered)
                    return;
                // As the half-turn ends: one of them has ended it already.
                isLeaving |= client.In(() => BattleGlobal.Instance is { IsMyTurn: true, CurSubTurnNumber: > 2 } && client.Scene.isPlayerAction && BattleGlobal.Instance.IsMyPlayerSync());
                if (isLeaving && chance.Next(3) == 0)
                    client.In(client.Hand.Surrender);
            };
            Assert.True(match.Play(), $"seed {seed}: no end after {match.Now} s");
        }
    }

    /// <summary>The other clients know the rules alone.</summary>
    [Theory]
    [InlineData(500, 4, 1, 0)]
    [InlineData(600, 2, 2, 0)]
    public void What_is_seen_and_heard_of_a_battle_changes_nothing(int firstSeed, int matches, int humans, int computers)
    {
        for (var seed = firstSeed; seed < firstSeed + matches; seed++)
        {
            using var match = new LockstepMatch(Plan(seed, humans, computers, screens: 1), breakRate: 0.01);
            PlayAlike(match, seed);
            Assert.Equal([true, false], match.Clients.Take(2).Select(static client => client.In(static () => PanelManager.Instance.PanelIsActive("Panel_battle_main"))));
        }
    }

    [Fact]
    public void Nonsense_of_one_client_parts_nobody()
    {
        for (var seed = 700; seed < 712; seed++)
        {
            using var match = new LockstepMatch(new MatchPlan(seed, seed % 2 + 1) { MischiefRate = 0.05 });
            PlayAlike(match, seed);
        }
    }

    [Fact]
    public void A_client_that_draws_once_too_often_is_found_at_the_next_sync_point()
    {
        const int turn = 4;
        var isDone = false;
        using var match = new LockstepMatch(new MatchPlan(7));
        match.Stepped = client =>
        {
            if (isDone || client != match.Clients[1] || client.In(static () => BattleGlobal.Instance.CurSubTurnNumber) != turn)
                return;
            isDone = true;
            client.Scene.RandNum.Next();
        };
        Assert.True(match.Play());
        foreach (var client in match.Clients)
        {
            Assert.True(client.HasLeft && client.In(static () => NetManager.Instance.IsBlocking), "the report goes out, then the client leaves");
            Assert.Equal(turn, client.In(static () => BattleGlobal.Instance.CurSubTurnNumber));
        }
    }

    private static MatchPlan Plan(int seed, int humans, int computers, int screens = 0) =>
        new(seed, humans, computers) { SleepRate = 0.02, SurrenderRate = 0.005, Screens = screens };

    private static void PlayAlike(LockstepMatch match, int seed)
    {
        Assert.True(match.Play(), $"seed {seed}: no end after {match.Now} s");
        Assert.True(match.FindDifference().Length == 0, $"seed {seed}: {match.FindDifference()}");
    }
}
