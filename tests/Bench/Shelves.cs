/*
 * Measures frame times while pages of equipment are turned on four screens. Measure hooks into the
 * run's Stepping and Shown callbacks, which share one start time, and has Leaf go through the same
 * moves in each round. Each frame's least time over the rounds is kept.
 */
using System.Diagnostics;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>The shelves of a player who has everything, leafed through by button and by finger.</summary>
internal static class Shelves
{
    private const int Rounds = 6;

    /// <summary>What each frame costs in milliseconds: the least that it took in any round.</summary>
    public static List<double> Measure()
    {
        using var run = GameRun.Seeded(Outfitter.OwnsEverything);
        var hand = new Outfitter(run);
        var costs = new List<double>();
        var start = 0L;
        run.Stepping = () => start = Stopwatch.GetTimestamp();
        (string Scene, object? Value)[] screens =
        [
            ("weapon", null), ("rune", null),
            ("equip_weapon", new WeaponEquipParm { HeroID = Outfitter.Corin }), ("equip_rune", new RuneEquipParm { HeroID = Outfitter.Corin }),
        ];
        foreach (var (scene, value) in screens)
        {
            run.Open(scene, value);
            run.Wait(2);
            var shelf = hand.Panel<EquipmentPanel>("Panel_" + scene);
            var rounds = new List<List<double>>();
            // Hooked up only after the screen has opened and settled. It writes to the newest
            // list, so a round must add its list before any frame runs.
            run.Shown = _ => rounds[^1].Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            for (var round = 0; round < Rounds; round++)
            {
                rounds.Add([]);
                Leaf(run, hand, shelf);
            }
            // Without this, the frames that open the next screen would land in this screen's last
            // round.
            run.Shown = null;
            // Frames are matched by index up to the shortest round: rounds of 100 and 98 frames
            // give 98 values.
            costs.AddRange(Enumerable.Range(0, rounds.Min(static round => round.Count)).Select(frame => rounds.Min(round => round[frame])));
        }
        return costs;
    }

    /// <summary>
    /// Goes to the last page by button and back to the first by swipes, so each round starts where
    /// the one before did.
    /// </summary>
    private static void Leaf(GameRun run, Outfitter hand, EquipmentPanel shelf)
    {
        while (shelf.btnNextPage.Active)
            hand.Click(shelf.btnNextPage, 0.8);
        var edge = hand.PlaceOf(shelf.rootsBtnCard[0]);
        for (var swipes = 0; shelf.btnBackPage.Active; swipes++)
        {
            // Ends a loop that would otherwise never finish if swipes had no effect.
            if (swipes > shelf.Listed.Count)
                throw new InvalidOperationException("A finger doesn't turn the pages.");
            run.Drag(edge, edge with { X = edge.X + 450 });
            run.Wait(0.8);
        }
    }
}
