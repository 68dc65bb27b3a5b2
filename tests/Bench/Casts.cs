using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>What computer heroes pay for and get nothing.</summary>
internal static class Casts
{
    public const string Help = """
          casts COUNT [--seed N]
            Do computers know what their skills are for? COUNT battles at each strength, and of each skill the part of the
            casts that changed nothing. A hiding place counts when its hero has hidden there. No skill should be above 8 %.
        """;

    private const int Allowed = 8;

    /// <summary>Fewer casts than this say nothing about a skill.</summary>
    private const int Enough = 25;

    private const int Shown = 5;

    private static readonly (string Name, int Skin)[] levels = [("easy", 4), ("usual", 0), ("hard", 7)];

    public static int Run(int count, int seed)
    {
        Log.Output = static _ => { };
        var skins = Battles.Skins().FindAll(static skin => skin <= 110);
        var counts = new SortedDictionary<string, Count[]>();
        for (var level = 0; level < levels.Length; level++)
        {
            Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 3) }, i =>
            {
                var chance = new Random(unchecked(seed * 1_000_003 + i));
                int Draw() => skins[chance.Next(skins.Count)] + levels[level].Skin;
                using var battle = new BattleRun(new Pairing(Draw(), Draw(), chance.Next()));
                var watch = new Watch(battle.Scene.chessFactory);
                while (battle.Scene.CurBattleState > PhaseState.SetCamera)
                {
                    battle.Step();
                    watch.Look();
                }
                lock (counts)
                    watch.Done.ForEach(cast => Add(counts, cast, level));
            });
        }
        Print(counts);
        return Worst(counts).Rate * 100 > Allowed ? 1 : 0;
    }

    private static void Add(SortedDictionary<string, Count[]> counts, Cast cast, int level)
    {
        if (!counts.TryGetValue(cast.Name, out var known))
            counts[cast.Name] = known = [new(), new(), new()];
        known[level].Casts++;
        if (cast.HasEffect)
            return;
        known[level].Wasted++;
        if (known[level].Examples.Count < Shown)
            known[level].Examples.Add(cast.Told);
    }

    private static void Print(SortedDictionary<string, Count[]> counts)
    {
        Console.WriteLine($"{"skill",-34}{string.Concat(levels.Select(static level => $"{level.Name,16}"))}");
        foreach (var (name, all) in counts)
        {
            Console.WriteLine($"{name,-34}{string.Concat(all.Select(static one => $"{one.Wasted,6} of {one.Casts,6}"))}");
            foreach (var one in all.Where(static one => one.Rate * 100 > Allowed))
                one.Examples.ForEach(static told => Console.WriteLine($"    {told}"));
        }
        var (worst, rate) = Worst(counts);
        Console.WriteLine($"worst: {worst} {rate * 100:0.0} %");
    }

    private static (string Name, double Rate) Worst(SortedDictionary<string, Count[]> counts) => counts
        .SelectMany(static entry => entry.Value.Select((one, level) => (Name: $"{entry.Key} ({levels[level].Name})", one.Rate)))
        .MaxBy(static entry => entry.Rate);

    private sealed class Count
    {
        public int Casts, Wasted;
        public readonly List<string> Examples = [];

        public double Rate => Casts < Enough ? 0 : (double)Wasted / Casts;
    }

    private readonly record struct State(int Life, MapVector Cell, bool IsDead, string Buffs, int Weapon);

    private sealed class Cast(CharObject hero, SkillGameData row, Dictionary<CharObject, State> before)
    {
        private readonly int turn = BattleGlobal.Instance.CurSubTurnNumber;

        public CharObject Hero { get; } = hero;
        public SkillGameData Row { get; } = row;
        public Dictionary<CharObject, State> Before { get; } = before;
        public string Name { get; } = $"{row.Name} {row.id}";
        public bool HasEffect { get; set; }
        public CharObject? Hide { get; set; }

        public string Told => $"turn {turn}: from {At(Before[Hero].Cell)} to {At(Hero.chessPosition)}, aimed at {At(Aim)}, foes "
            + string.Join(' ', Before.Where(entry => !entry.Value.IsDead && !entry.Key.IsInTeam(Hero) && !entry.Key.IsStatusNoCollision()).Select(static entry => $"{entry.Key.dataID}@{At(entry.Value.Cell)}"));

        public MapVector Aim { get; set; }

        private static string At(MapVector cell) => $"{cell.x},{cell.y}";
    }

    /// <summary>Compares the board before each cast with the board after it.</summary>
    private sealed class Watch(ChessFactory board)
    {
        private readonly HashSet<CharObject> heroes = [];
        private readonly List<Cast> running = [];
        private readonly List<Cast> hiding = [];
        private int quiet;

        public List<Cast> Done { get; } = [];

        public void Look()
        {
            foreach (var unit in board.CharList)
            {
                if (unit.isHero() && heroes.Add(unit))
                    Follow(unit);
            }
            quiet = board.processor.isIdle ? quiet + 1 : 0;
            if (quiet >= 2 && running.Count > 0)
            {
                running.ForEach(Settle);
                running.Clear();
            }
            hiding.RemoveAll(IsSettled);
        }

        private void Follow(CharObject hero)
        {
            hero.onUseSkill += skill =>
            {
                running.Add(new Cast(hero, GameData.Instance.GetSkillData(skill)!, board.CharList.ToDictionary(static unit => unit, See)));
                quiet = 0;
            };
            hero.onAttackAfter += _ =>
            {
                foreach (var cast in running.Where(cast => cast.Hero == hero))
                    cast.HasEffect = true;
            };
        }

        private void Settle(Cast cast)
        {
            cast.Aim = cast.Hero.GetOwnSkillState(cast.Row.id)?.lastTargetPos ?? MapVector.error;
            var made = board.CharList.FindAll(unit => !cast.Before.ContainsKey(unit) && !unit.IsStatusHideInfo());
            cast.Hide = made.Find(unit => cast.Hero is Hero0010 fox && fox.IsVaildHide(unit));
            if (cast.Hide is not null)
            {
                hiding.Add(cast);
                return;
            }
            cast.HasEffect |= made.Count > 0 || cast.Before.Any(entry => HasChanged(cast, entry.Key, entry.Value));
            Done.Add(cast);
        }

        private static bool HasChanged(Cast cast, CharObject unit, State before)
        {
            var now = See(unit);
            // Whoever leaps to strike wants to strike.
            return unit == cast.Hero && cast.Row.DamageLogic == 1 ? now.Life > before.Life : now != before;
        }

        /// <summary>A hiding place has served when its hero was in it.</summary>
        private bool IsSettled(Cast cast)
        {
            var hide = cast.Hide!;
            cast.HasEffect = !hide.isDead && cast.Hero.IsMagicInvisible() && hide.IsOnPosition(cast.Hero.chessPosition);
            if (!cast.HasEffect && !hide.isDead && board.CharList.Contains(hide))
                return false;
            Done.Add(cast);
            return true;
        }

        private static State See(CharObject unit) => new(
            unit.hpBase,
            unit.chessPosition,
            unit.isDead,
            string.Join(' ', unit.GetAllBuff().Where(static buff => !buff.isBuffDie).Select(static buff => $"{buff.buffID}x{buff.stack}:{buff.duration}")),
            unit.equipWeapon.Sum());
    }
}
