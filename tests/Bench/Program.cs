/*
 * Reads the command line, runs one measurement and returns its verdict as the exit code. Help is
 * answered first, then the surroundings are checked, then come commands with a number, commands
 * with optional or no arguments, and last the benchmark runner. Each stage returns if it
 * recognises the arguments and otherwise lets them fall through, so the order of the blocks
 * matters. Without arguments a single Report collects the standard measurements.
 */
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Runemarch.Desktop;
using Runemarch.Tests.Bench;

// The word counts at any position, and before the check of the surroundings, so help can be read
// even where nothing could run.
if (args.Any(static word => word is "help" or "--help" or "-h"))
{
    Console.WriteLine($"""
        Commands of the benchmark:
          (none)
            What the engine promises, measured in a minute.
          battles COUNT [--seed N]
            Battles between computers on one core: how fast they are, and a digest that only a change of the rules may change.
        {Balance.Help}
        {Levels.Help}
        {Casts.Help}
        {Adventures.Help}
        {Purses.Help}
        {Idle.Help}
        {Pace.Help}
        {Haste.Help}
        {Economy.Help}
        {Wanders.Help}
        {Rounds.Help}
        {EveningRuns.Help}
        {HumanErrors.Help}
        {TutorialTroubles.Help}
          stages ROUNDS [--seed N]
            A player against the computer on every stage, each battle watched again: both must be one.
          tour ROUNDS [--seed N]
            The same in the whole game with its pictures and sounds: a minute or more a round.
          matches COUNT [--seed N]
            Matches between players on clients of their own, which must agree at every sync point.
          screens COUNT [--seed N]
            The same, but one of the clients is the whole game with its pictures and sounds.
          lobby ROUNDS
            What it costs to open each screen of the lobby, and the memory after rounds of lobby and battle.
          window [ROUNDS]
            An evening in the real window, on the screen: what the player waits for when a page opens first, what is drawn while the
            window is put away, and whether the game grows in 50 rounds.
          start ROUNDS
            What the way from the first picture to the lobby costs; the first round is a cold start.
          people
            What a frame costs with 100 friends, 200 mails, a full ranking and a guild's long chat.
          shelves
            What a frame costs while a player who has everything leafs through weapons and runes.
          --filter PATTERN
            The benchmark runner.
        """);
    return 0;
}
// Only "screen" demands a window here; the run without arguments copes with a missing one further
// down. Code 2 sets this case apart from a missed limit, which gives 1.
if (Surroundings.Lack(needsWindow: args is ["screen"]) is { } lack)
{
    Console.Error.WriteLine(lack);
    return 2;
}
// A command without a whole number in second place skips the switch, and so does one that the
// switch doesn't know: "window 20" gets in, matches no case and is handled below.
if (args is [var command, var text, .. var rest] && int.TryParse(text, out var count))
{
    // Looks for the option after the count and parses the word that follows: "battles 50 --seed 7"
    // gives 7. An option that is missing or stands last gives null and so the default; a word that
    // isn't a number throws.
    int? Given(string name) => Array.IndexOf(rest, name) is >= 0 and var at && at + 1 < rest.Length ? int.Parse(rest[at + 1]) : null;
    var seed = Given("--seed") ?? 1;
    switch (command)
    {
        case "battles":
            return Battles.Run(count, seed);
        case "balance":
            return Balance.Run(count, seed);
        case "levels":
            return Levels.Run(count, seed);
        case "casts":
            return Casts.Run(count, seed);
        case "adventures":
            return Adventures.Run(count, seed);
        case "economy":
            return Economy.Run(count, seed);
        case "purses":
            return Purses.Run(count, seed);
        case "idle":
            return Idle.Run(count, seed);
        case "pace":
            return Pace.Run(count, seed);
        case "haste":
            return Haste.Run(count, seed);
        case "wander":
            return Wanders.Run(count, seed, Given("--at-once") ?? Environment.ProcessorCount);
        case "rounds":
            return Rounds.Run(count, seed, Given("--at-once") ?? Environment.ProcessorCount);
        case "evenings":
            return EveningRuns.Run(count, seed, Given("--at-once") ?? Environment.ProcessorCount);
        case "habits":
            // Half the processors by default, unlike the three commands above, which take all.
            return HumanErrors.Run(count, seed, Given("--at-once") ?? Math.Max(1, Environment.ProcessorCount / 2));
        case "stages":
            return StageBattles.Run(count, seed, screens: 0);
        case "tour":
            // Shares its code with "stages"; just the number of screens differs, as with "matches"
            // and "screens".
            return StageBattles.Run(count, seed, screens: 1);
        case "matches":
            return Matches.Run(count, seed, screens: 0);
        case "start":
            return Starts.Run(count);
        case "lobby":
            return LobbyRounds.Run(count);
        case "screens":
            return Matches.Run(count, seed, screens: 1);
    }
}

if (args is ["window", .. var rounds])
    return WindowEvening.Run(rounds is [var number] ? int.Parse(number) : 50);

if (args is ["troubles", .. var tutorials])
    return TutorialTroubles.Run(tutorials);

if (args is ["people"])
{
    var lists = new Report();
    lists.People();
    return lists.IsKept ? 0 : 1;
}

if (args is ["shelves"])
{
    var leafing = new Report();
    leafing.Shelves();
    return leafing.IsKept ? 0 : 1;
}

// "screen" plays a battle on the screen and says what its frames cost.
if (args is ["screen"])
{
    using var screen = new Window("Benchmark", Path.GetTempPath());
    var frames = new Report();
    frames.ShownBattle(screen);
    return frames.IsKept ? 0 : 1;
}

// Without arguments: what the engine promises, in a minute. With any: the benchmark runner, "--filter *" runs all.
if (args.Length > 0)
{
    // The in-process toolchain runs the benchmarks inside this program instead of building and
    // starting another one for each job.
    var here = DefaultConfig.Instance.AddJob(Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance));
    // The type merely names the assembly to search. The arguments go on unchanged, so the runner
    // itself interprets "--filter", and the exit code is 0 whatever it measures.
    BenchmarkSwitcher.FromAssembly(typeof(StepBenchmarks).Assembly).Run(args, here);
    return 0;
}

// One report for all parts, so that a limit missed in any of them shows in IsKept at the end.
var report = new Report();
report.Tables();
report.Steps();
report.Tasks();
report.Battles();
report.ThreatMaps();
report.Shelves();
// The window comes last, since it may not be available. An InvalidOperationException here ends the
// drawing part alone: the results before it stand and still decide the exit code.
try
{
    using var window = new Window("Benchmark", Path.GetTempPath());
    report.Drawing(window);
    report.ShownBattle(window);
}
catch (InvalidOperationException exception)
{
    Console.WriteLine($"No drawing was measured: {exception.Message}");
}
return report.IsKept ? 0 : 1;
