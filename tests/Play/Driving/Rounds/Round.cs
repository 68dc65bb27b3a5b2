using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Matches;
using Runemarch.Server.People;
using Runemarch.Server.Social;

namespace Runemarch.Tests.Play;

/// <summary>What came of a round.</summary>
/// <param name="Stuck">Who found no way home, and where they were; null when all did.</param>
/// <param name="Differs">What client and server don't agree about, or an error that one of them met.</param>
public sealed record RoundTale(int Seed, string Kind, string? Stuck, string? Differs, IReadOnlyList<string> Steps);

/// <summary>
/// Four friends on one server go into a match of some kind, and mishaps happen to them on the way. In the end each must come home by the
/// buttons alone, and be there what the server says. Then they go into another one: what a broken match leaves behind meets the next. A seed
/// always goes the same way.
/// </summary>
public sealed partial class Round : IDisposable
{
    private const double FrameLength = 1 / 30.0;

    /// <summary>Seconds for the match and what may follow it.</summary>
    private const double LongestMatch = 360;

    /// <summary>Longer than the server waits for anybody.</summary>
    private const double LongestWayHome = 600;

    private readonly Random chance;
    private readonly TestServer server;
    private readonly Fellow[] fellows;
    private readonly List<string> steps = [];
    private int lastTurn;
    private int winner;
    private string? error;
    private int frame;

    private Round(int seed)
    {
        chance = new Random(seed);
        kind = kinds[seed % kinds.Length];
        server = new TestServer(options => options with
        {
            Chance = new Random(seed),
            SearchTime = kind.MeetsComputer ? (8, 12) : (60, 80),
            PrepareNewcomer = Prepare,
        }, waitsForClient: true);
        ListenToServer();
        fellows = [.. Enumerable.Range(0, 4).Select(_ => new Fellow(server, chance, Note, Hear))];
        foreach (var (place, fellow) in fellows.Index())
            fellow.In(() => SubSceneHome.LobbyHeroScroller.SlideTo(2 + place, 0, false));
        chance.Shuffle(fellows);
        foreach (var fellow in fellows.Where(_ => chance.Next(4) == 0))
            fellow.SlowDown(0.1 + 0.2 * chance.NextDouble());
        foreach (var fellow in fellows.Where(_ => chance.Next(3) == 0))
            fellow.Choke(chance.Next(1, 4));
    }

    private double Now => frame * FrameLength;

    public static RoundTale Play(int seed)
    {
        const int matches = 2;
        using var round = new Round(seed);
        string? stuck = null, differs = null;
        try
        {
            for (var played = 0; played < matches && (stuck ?? differs ?? round.error) is null; played++)
            {
                if (played > 0)
                    round.Turn();
                round.Begin();
                stuck = round.SendHome();
                differs = stuck is null ? round.Compare() ?? round.CompareLines() : null;
            }
        }
        catch (Exception exception)
        {
            round.error ??= exception.ToString();
        }
        return new RoundTale(seed, round.kind.Name, stuck, round.error ?? differs, [.. round.steps]);
    }

    public void Dispose()
    {
        Array.ForEach(fellows, static fellow => fellow.Dispose());
        server.Dispose();
    }

    private static void Prepare(Realm realm, Player player)
    {
        Seeds.Seasoned(realm, player);
        var state = player.State;
        state.Friends.Clear();
        state.OneOnOne.Score = state.TwoOnTwo.Score = 1000;
        foreach (var other in realm.Online.Where(other => other != player).ToList())
            FriendDesk.Befriend(other, player);
        PrepareGuild(realm, player);
    }

    private void Begin()
    {
        (lastTurn, winner) = (chance.Next(2, 7), chance.Next(1, 3));
        Live(until: Now + 2);
        SetOut();
        PlanMishaps();
        var (quietSince, end) = (Now, Now + LongestMatch);
        while (Now < end && Now - quietSince < 15)
        {
            LiveOn();
            if (Array.Exists(fellows, static fellow => fellow.HasPlan || !fellow.IsIdle))
                quietSince = Now;
        }
    }

    private string? SendHome()
    {
        Array.ForEach(fellows, static fellow => fellow.GoHome());
        var (end, homeSince) = (Now + LongestWayHome, Now);
        while (Now - homeSince < 5)
        {
            LiveOn();
            // A link that died without a word is found out only after some seconds.
            if (frame % 10 == 0 && !fellows.All(static fellow => fellow.IsHome() && fellow.OnServer(static (_, player) => player.IsOnline)))
                homeSince = Now;
            if (Now > end)
                return string.Join("\n", fellows.Where(static fellow => !fellow.IsHome()).Select(Describe));
        }
        return null;
    }

    private void Live(double until)
    {
        while (Now < until)
            LiveOn();
    }

    /// <summary>One frame for everybody.</summary>
    private void LiveOn()
    {
        frame++;
        MeetMishaps();
        foreach (var fellow in fellows)
        {
            fellow.DecideIn(lastTurn, winner);
            fellow.Act();
        }
        foreach (var fellow in fellows)
            fellow.Step(Now);
        if (frame % 10 == 0 && Array.Find(fellows, static fellow => fellow.ReadsTwoResults) is { } reader)
            error ??= $"{reader.Name} reads of a result that the points contradict.";
        if (frame % 30 == 0 && Array.Find(fellows, static fellow => fellow.IsHeldInBattle()) is { } held)
            error ??= $"{Describe(held)}: the battle is over for this player, and goes on.";
    }

    private string? Compare()
    {
        var differences = fellows.Select(fellow =>
        {
            var there = fellow.OnServer(static (realm, player) => (
                IsFree: player is { Room: null, Battle: null, Watched: null } && realm.Matches.BattleCount == 0,
                IsSettled: player.Glance is { OpenPays.Count: 0, OpenMatches.Count: 0, MatchEnergy: 0, HasFled: false },
                player.Activity,
                LadderRules.ShownOf(player.State).Score,
                player.State.Money,
                Experience: (long)player.State.Exp,
                Cup: (player.Glance.Run?.Group ?? 0, player.Glance.Run?.Wins ?? 0, player.Glance.Run?.Losses ?? 0),
                Energy: realm.Purse.Has(player, GameDef.REWARD_TYPE_ENERGY)));
            var here = fellow.In(static () => (
                IsFree: !ManagerMatch.Instance.isMapStateBattle && !SubSceneHome.LobbyHeroScroller.isLockHero && !ManagerReplay.Instance.ReplayMode && !ManagerMatch.Instance.isViewMode,
                Activity: GameDef.PLAYER_STATE_LOBBY,
                Score: PlayerGlobal.Instance.Rank_Score,
                Money: PlayerGlobal.Instance.Money,
                Experience: (long)PlayerGlobal.Instance.exp,
                Cup: ((int)ManagerChallenge.Instance.dwJoinChallengeGroup, ManagerChallenge.Instance.nWinsNum, ManagerChallenge.Instance.nLoseNum),
                Energy: PlayerGlobal.Instance.Energy));
            // Energy grows by two clocks that are set to the second.
            var isSame = there.IsFree && there.IsSettled && here.IsFree && there.Activity == here.Activity && there.Score == here.Score && there.Money == here.Money && there.Experience == here.Experience && there.Cup == here.Cup
                && Math.Abs((double)there.Energy - here.Energy) <= 1;
            return isSame ? null : $"{Describe(fellow)}\n  client {here}\n  server {there}";
        }).OfType<string>().ToList();
        return differences.Count > 0 ? string.Join('\n', differences) : null;
    }

    private static string Describe(Fellow fellow) => $"{fellow.Name}: {fellow.Whereabouts()}";

    private void ListenToServer() => server.Call(_ => Log.Written += Hear);

    private void Hear(LogLine line)
    {
        var isFault = line.Type is LogType.Exception or LogType.Assert || (line.Type == LogType.Error && !Wanderer.IsRefusal(line.Text) && !IsOfTwoDefeats(line));
        Note($"    log: {line.Text}");
        if (isFault)
            Interlocked.CompareExchange(ref error, $"{line.Text}\n{line.Trace}", null);
    }

    /// <summary>
    /// Where both sides give up while one client still catches up, each hears its own side first, and names the other as the winner. Both read
    /// a defeat; for the server whoever was later has won.
    /// </summary>
    private static bool IsOfTwoDefeats(LogLine line) => line.Text == "NG" && BattleGlobal.Instance.MyPlayer is { HasGivenUp: true };

    private void Note(string step)
    {
        lock (steps)
            steps.Add($"{Now,7:0.0} s  {step}");
    }
}
