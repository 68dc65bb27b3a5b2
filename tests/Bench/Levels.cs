/*
 * Pits computer players of three strengths against each other and gathers what their heroes did.
 * Run plays every pair of levels once, equal ones included, by calling Fight, which runs the
 * battles in parallel and returns a line of results. All fights add to the same table of habits,
 * which Run prints as averages at the end.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>The computer at its easy, usual and hard levels against itself, and what its heroes do in a battle.</summary>
internal static class Levels
{
    public const string Help = """
          levels COUNT [--seed N]
            Does a stronger computer player win? Easy, usual and hard ones fight each other, COUNT battles a pair, and a table
            says how often each hero uses which slot. Nothing in it should be 0.
        """;

    /// <summary>
    /// The order is that of the printed columns: attack, three skills, two summoner skills.
    /// Habit.Uses has the same indexes.
    /// </summary>
    private static readonly RecordType[] slots =
        [RecordType.BasicAttack, RecordType.Skill1, RecordType.Skill2, RecordType.Skill3, RecordType.SSkill1, RecordType.SSkill2];

    /// <summary>What must be added to a hero's first skin.</summary>
    private static readonly (string Name, int Skin)[] levels = [("easy", 4), ("usual", 0), ("hard", 7)];

    public static int Run(int count, int seed)
    {
        Log.Output = static _ => { };
        var skins = Battles.Skins().FindAll(static skin => skin <= 110);
        var habits = new SortedDictionary<string, Habit>();
        for (var strong = 0; strong < levels.Length; strong++)
        {
            // Stopping at the diagonal gives six pairs from three levels; easy against hard would
            // repeat hard against easy.
            for (var weak = 0; weak <= strong; weak++)
                Console.WriteLine($"{levels[strong].Name,-5} against {levels[weak].Name,-5}  {Fight(skins, levels[strong].Skin, levels[weak].Skin, count, seed, habits)}");
        }
        Console.WriteLine("\na battle                  attack  skills              summoner    bought  coins left");
        foreach (var (name, habit) in habits)
            Console.WriteLine($"{name,-25} {string.Join("  ", habit.Uses.Select(uses => $"{uses / habit.Battles,5:0.0}"))}   {habit.Bought / habit.Battles:0.0}   {habit.Left / habit.Battles,7:0}");
        return 0;
    }

    /// <summary>Two battles a pair of heroes, with the sides changed.</summary>
    private static string Fight(List<int> skins, int strong, int weak, int count, int seed, SortedDictionary<string, Habit> habits)
    {
        var (won, lost, halfTurns) = (0, 0, 0);
        Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
        {
            // Battles 2k and 2k + 1 start from the same seed and draw the same heroes and battle
            // seed in the same order; only the sides differ. With an odd count the last battle has
            // no counterpart.
            var chance = new Random(seed + i / 2);
            var (own, other) = (skins[chance.Next(skins.Count)] + strong, skins[chance.Next(skins.Count)] + weak);
            var side = 1 + i % 2;
            using var battle = new BattleRun(side == 1 ? new Pairing(own, other, chance.Next()) : new Pairing(other, own, chance.Next()));
            var outcome = battle.Play();
            // The lock guards the three counters as well as the table, since all of them are
            // changed from parallel battles.
            lock (habits)
            {
                halfTurns += outcome.SubTurns;
                if (outcome.Winner == side)
                    won++;
                else if (outcome.Winner == 3 - side)
                    lost++;
                foreach (var hero in battle.Scene.chessFactory.CharList.Where(static unit => unit.isHero()))
                {
                    // Heroes are listed under the first title of their data, or under their own
                    // name if there is no title or an empty one.
                    var name = GameData.Instance.GetMonsterData(hero.dataID)!.SimAI_Title is [{ Length: > 0 } title, ..] ? title : hero.name;
                    if (!habits.TryGetValue(name, out var habit))
                        habits[name] = habit = new Habit();
                    // Counted per hero, not per battle: two heroes of one name in a battle add 2,
                    // so the averages hold for a single hero.
                    habit.Battles++;
                    habit.Bought += hero.BuyWeaponList.Count;
                    habit.Left += hero.Money;
                    for (var slot = 0; slot < slots.Length; slot++)
                        habit.Uses[slot] += hero.Record.GetRecordData(slots[slot]);
                }
            }
        });
        return $"won {won}, lost {lost}, undecided {count - won - lost}, {(double)halfTurns / count:0.0} half-turns";
    }

    private sealed class Habit
    {
        /// <summary>
        /// Sums kept as doubles, so that dividing by Battles keeps the fraction.
        /// </summary>
        public double Battles, Bought, Left;
        public readonly double[] Uses = new double[slots.Length];
    }
}
