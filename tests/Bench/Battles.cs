using System.Diagnostics;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Plays many computer battles on one core and says how fast, how they ended and whether they ended as always.</summary>
internal static class Battles
{
    public static int Run(int count, int seed)
    {
        Log.Output = static _ => { };
        var skins = Skins();
        var chance = new Random(seed);
        var (halfTurns, frames, digest) = (0L, 0L, 0UL);
        var winners = new Dictionary<int, int>();
        using (var warm = new BattleRun(new Pairing(skins[0], skins[1], 1)))
            warm.Play();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < count; i++)
        {
            using var battle = new BattleRun(new Pairing(skins[chance.Next(skins.Count)], skins[chance.Next(skins.Count)], chance.Next()));
            var outcome = battle.Play();
            halfTurns += outcome.SubTurns;
            frames += outcome.Frames;
            digest = (digest ^ outcome.Digest) * 1099511628211UL;
            winners[outcome.Winner] = winners.GetValueOrDefault(outcome.Winner) + 1;
        }
        var seconds = watch.Elapsed.TotalSeconds;
        Console.WriteLine($"battles     {count}");
        Console.WriteLine($"half-turns  {halfTurns}");
        Console.WriteLine($"a second    {halfTurns / seconds:0}");
        Console.WriteLine($"frames      {frames}, {seconds / frames * 1e6:0.00} µs each");
        Console.WriteLine($"won         {string.Join(", ", winners.OrderBy(static pair => pair.Key).Select(static pair => $"team {pair.Key}: {pair.Value}"))}");
        Console.WriteLine($"digest      {digest:x16}");
        return 0;
    }

    /// <summary>The first skin of every hero.</summary>
    public static List<int> Skins()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        return [.. SkinDataPacket.Instance.DataList.Where(static skin => skin is { HeroID: > 0, IndexInHero: 0 }).Select(static skin => skin.id)];
    }
}
