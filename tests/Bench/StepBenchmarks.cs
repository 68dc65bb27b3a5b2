/*
 * Benchmarks a single Host.Step on four scenes from Stages, with allocations. Build makes the
 * hosts once, and each then keeps stepping across calls.
 */
using BenchmarkDotNet.Attributes;
using Runemarch.Engine;

namespace Runemarch.Tests.Bench;

/// <summary>Whole frames without a window.</summary>
[MemoryDiagnoser]
public class StepBenchmarks
{
    private Host empty = null!;
    private Host idle = null!;
    private Host still = null!;
    private Host moving = null!;

    [GlobalSetup]
    public void Build()
    {
        (empty, idle) = (Stages.Empty(), Stages.Idle(300));
        (still, moving) = (Stages.Crowd(2000, 200, false), Stages.Crowd(2000, 200, true));
    }

    /// <summary>
    /// The other results are shown relative to this one. Returning the frame keeps its work from
    /// being optimised away.
    /// </summary>
    [Benchmark(Baseline = true)]
    public object EmptyScene() => empty.Step(1 / 30.0);

    [Benchmark]
    public object IdleWidgets() => idle.Step(1 / 30.0);

    [Benchmark]
    public object StillCrowd() => still.Step(1 / 30.0);

    [Benchmark]
    public object MovingCrowd() => moving.Step(1 / 30.0);
}
