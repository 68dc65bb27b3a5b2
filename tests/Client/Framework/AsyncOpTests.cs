using Runemarch.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class AsyncOpTests : IDisposable
{
    private readonly TestGame game = new();

    private static AsyncOpManager Manager => AsyncOpManager.Instance;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Numbers_are_unique_and_run_out_within_a_second()
    {
        var ids = Enumerable.Range(0, 4096).Select(_ => Manager.GenerateUniqueId()).ToHashSet();

        Assert.Equal(4096, ids.Count);
        Assert.Equal("(0x0001) Failed to generate an unique ID", Manager.CreateManagedAsyncOp<Op>().Error!.Message);
        game.Step(20);
        Assert.Equal(0ul, Manager.GenerateUniqueId() & 4095);
    }

    [Fact]
    public void Whoever_waits_too_long_gets_an_error_and_one_line_in_the_log()
    {
        var late = Manager.CreateManagedAsyncOp<Op>(1);
        var patient = Manager.CreateManagedAsyncOp<Op>(AsyncOpDefine.WITHOUT_TIMEOUT);
        game.Host.Clock.LongestStep = 60;
        game.Step(30);

        Assert.Equal(AsyncOpExceptionNo.OP_TIMEOUT, late.Error!.No);
        Assert.Equal((false, true), (Manager.HasManagedAsyncOp(late.Id), Manager.HasManagedAsyncOp(patient.Id)));
        Assert.Single(game.Lines, line => line.Contains($"({late.Id}) error captured"));
    }

    [Fact]
    public void A_step_that_throws_ends_the_operation_and_the_first_word_counts()
    {
        var operation = Manager.CreateManagedAsyncOp<Op>();
        Assert.False(operation.IsDone);
        game.Step();
        Assert.Equal((false, false, 1), (operation.IsDone, operation.IsDone, operation.Ticks));

        operation.Fails = true;
        game.Step();
        Assert.True(operation.IsDone);
        operation.Done();
        Assert.StartsWith("(0x0002) Failed to execute async operation: System.InvalidOperationException", operation.Error!.Message);
    }

    [Fact]
    public void The_pool_has_an_end()
    {
        for (var i = 0; i < AsyncOpDefine.MAX_MANAGED_COUNT; i++)
            Assert.Null(Manager.CreateManagedAsyncOp<Op>(0).Error);

        Assert.Equal(AsyncOpExceptionNo.TOO_MANY_OPS, Manager.CreateManagedAsyncOp<Op>().Error!.No);
    }

    private sealed class Op(ulong id, float timeout) : AsyncOpBase(id, timeout)
    {
        public int Ticks { get; private set; }

        public bool Fails { get; set; }

        protected override void OnTick()
        {
            Ticks++;
            if (Fails)
                throw new InvalidOperationException();
        }
    }
}
