using System.Diagnostics;
using System.Runtime.CompilerServices;
using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Plays many computer battles on one core and says how fast, how they ended and whether they ended as always.</summary>
internal static class Battles
{
    /// <summary>The compiler is done with the rules after so many battles.</summary>
    private const int WarmUp = 400;

    public static int Run(int count, int seed)
    {
        Log.Output = static _ => { };
        var skins = Skins();
        foreach (var pairing in Draw(skins, WarmUp, -1))
        {
            using var battle = new BattleRun(pairing);
            battle.Play();
        }

        var (halfTurns, frames, digest) = (0L, 0L, 0UL);
        var winners = new SortedDictionary<int, int>();
        var start = Environment.CpuUsage.TotalTime;
        foreach (var pairing in Draw(skins, count, seed))
        {
            using var battle = new BattleRun(pairing);
            var outcome = battle.Play();
            halfTurns += outcome.SubTurns;
            frames += outcome.Frames;
            digest = (digest ^ outcome.Digest) * 1099511628211UL;
            winners[outcome.Winner] = winners.GetValueOrDefault(outcome.Winner) + 1;
        }
        var seconds = (Environment.CpuUsage.TotalTime - start).TotalSeconds;
        Console.WriteLine($"battles     {count}");
        Console.WriteLine($"half-turns  {halfTurns}");
        Console.WriteLine($"a second    {halfTurns / seconds:0} of processor time");
        Console.WriteLine($"split       {Split(Draw(skins, Math.Min(count, 200), seed))}");
        Console.WriteLine($"won         {string.Join(", ", winners.Select(static pair => $"team {pair.Key}: {pair.Value}"))}");
        Console.WriteLine($"digest      {digest:x16}");
        return 0;
    }

    /// <summary>The first skin of every hero, and those in which only the computer plays it, better or worse.</summary>
    public static List<int> Skins(bool everyLevel = false)
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        return [.. SkinDataPacket.Instance.DataList.Where(skin => skin.HeroID > 0 && (skin.IndexInHero == 0 || (everyLevel && skin.IndexInHero < 0))).Select(static skin => skin.id)];
    }

    private static IEnumerable<Pairing> Draw(List<int> skins, int count, int seed)
    {
        var chance = new Random(seed);
        for (var i = 0; i < count; i++)
            yield return new Pairing(skins[chance.Next(skins.Count)], skins[chance.Next(skins.Count)], chance.Next());
    }

    /// <summary>Plays once more with a watch at every frame and every thought.</summary>
    private static string Split(IEnumerable<Pairing> pairings)
    {
        var (frames, rules, thinking) = (0L, 0L, 0L);
        foreach (var pairing in pairings)
        {
            using var run = new BattleRun(pairing);
            var watch = new Watch();
            while (run.Scene.CurBattleState > PhaseState.SetCamera)
            {
                frames += watch.Time(run.StepFrame);
                rules += watch.Time(run.StepBattle);
                foreach (var unit in run.Scene.chessFactory.CharList)
                    WatchedAI.Watch(unit, watch);
            }
            thinking += watch.Thinking;
        }
        double all = frames + rules + thinking;
        return $"rules {rules / all:0 %}, computers' thoughts {thinking / all:0 %}, frames {frames / all:0 %}";
    }

    private sealed class Watch
    {
        public long Thinking;

        /// <summary>Without what was thought meanwhile.</summary>
        public long Time(Action step)
        {
            var (start, before) = (Stopwatch.GetTimestamp(), Thinking);
            step();
            return Stopwatch.GetTimestamp() - start - (Thinking - before);
        }
    }

    /// <summary>Stands before a unit's own computer player and takes the time.</summary>
    private sealed class WatchedAI : BaseAI
    {
        private readonly BaseAI _own;
        private readonly Watch _watch;

        private WatchedAI(CharObject unit, BaseAI own, Watch watch) : base(unit)
        {
            (_own, _watch) = (own, watch);
            (AI, AIID, Title) = (own.AI, own.AIID, own.Title);
        }

        public static void Watch(CharObject unit, Watch watch)
        {
            if (unit.AI is { } own and not WatchedAI)
                OwnAI(unit) = new WatchedAI(unit, own, watch);
        }

        public override bool Think()
        {
            var start = Stopwatch.GetTimestamp();
            var acted = _own.Think();
            _watch.Thinking += Stopwatch.GetTimestamp() - start;
            return acted;
        }

        public override void Reset() => _own.Reset();

        [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_aiObj")]
        private static extern ref BaseAI? OwnAI(CharObject unit);
    }
}
