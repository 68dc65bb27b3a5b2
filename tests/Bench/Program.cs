using BenchmarkDotNet.Running;
using Runemarch.Desktop;
using Runemarch.Tests.Bench;

// Without arguments: what the engine promises, in half a minute. With any: the benchmark runner, "--filter *" runs all.
if (args.Length > 0)
{
    BenchmarkSwitcher.FromAssembly(typeof(StepBenchmarks).Assembly).Run(args);
    return 0;
}

var report = new Report();
report.Steps();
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
