using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Runemarch.Desktop;
using Runemarch.Tests.Bench;

// "battles 200 --seed 1" plays computer battles.
if (args is ["battles", var count, .. var rest])
    return Battles.Run(int.Parse(count), rest is ["--seed", var seed] ? int.Parse(seed) : 1);

// "matches 500 --seed 1" plays matches on several clients at once and compares them.
if (args is ["matches", var number, .. var more])
    return Matches.Run(int.Parse(number), more is ["--seed", var first] ? int.Parse(first) : 1);

// Without arguments: what the engine promises, in a minute. With any: the benchmark runner, "--filter *" runs all.
if (args.Length > 0)
{
    var here = DefaultConfig.Instance.AddJob(Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance));
    BenchmarkSwitcher.FromAssembly(typeof(StepBenchmarks).Assembly).Run(args, here);
    return 0;
}

var report = new Report();
report.Tables();
report.Steps();
report.Tasks();
report.Battles();
try
{
    using var window = new Window("Benchmark", Path.GetTempPath());
    report.Drawing(window);
}
catch (InvalidOperationException exception)
{
    Console.WriteLine($"No drawing was measured: {exception.Message}");
}
return report.IsKept ? 0 : 1;
