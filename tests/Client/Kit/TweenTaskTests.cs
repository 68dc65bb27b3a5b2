/*
 * Checks tweens that run as coroutines on a worker. The worker and the game clock are separate, so
 * each frame calls worker.Update and then game.Step. Tasks joined with / run one after the other,
 * those joined with + run side by side.
 */
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Tests.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Kit;

public sealed class TweenTaskTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly PyxCoroutineExecuter worker = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_value_starts_after_its_delay_and_ends_exactly_at_its_end()
    {
        var seen = new List<float>();
        var isDone = false;
        // The operator itself hands the task to the worker; the discard is there because C# allows
        // no bare operator expression as a statement.
        _ = worker / TweenForCoroutine.To(null, seen.Add, 1, 0.001f, 0.2f, 0.2f, Ease.OutCubic, () => isDone = true);

        // The limit of 30 frames ends the loop if the tween never reports that it is done.
        for (var frame = 0; !isDone && frame < 30; frame++)
        {
            worker.Update();
            if (frame < 4)
                Assert.Empty(seen);
            game.Step();
        }

        Assert.Equal(1, seen[0]);
        Assert.Equal(0.001f, seen[^1]);
        // Already in falling order, so the easing never overshoots or turns back.
        Assert.Equal(seen.OrderDescending(), seen);
        Assert.InRange(seen.Count, 5, 7);
    }

    [Fact]
    public void Moves_along_one_axis_leave_the_others_to_others()
    {
        var thing = new SceneObject("thing");
        // Both moves change the same object in the same frames; if either wrote the whole
        // position, it would undo the other's axis.
        _ = worker + TweenForCoroutine.DOLocalMoveX(null, thing, 10, 0.2f) + TweenForCoroutine.DOLocalMoveY(null, thing, 20, 0.2f);
        var isDone = false;
        var lost = new SceneObject("lost");
        _ = worker + TweenForCoroutine.DOLocalMove(null, lost, Vector3.One, 0.2f, onDone: () => isDone = true);

        Run(2);
        // The target vanishes in mid-move: the tween must still report its end, or whatever waits
        // for it would hang.
        lost.Destroy();
        Run(6);

        Assert.Equal(new Vector3(10, 20, 0), thing.LocalPosition);
        Assert.True(isDone);
        Assert.NotEqual(Vector3.One, lost.LocalPosition);
    }

    [Fact]
    public void An_action_without_a_wait_runs_between_two_others_in_one_frame()
    {
        var order = new List<int>();
        var isBusy = true;
        // The first task waits for a condition, the second for nothing and the third for a short
        // time, which costs it one more frame.
        _ = worker / TweenForCoroutine.WaitAndDo(() => isBusy, () => order.Add(1)) / TweenForCoroutine.WaitAndDo(0, () => order.Add(2)) / TweenForCoroutine.WaitAndDo(0.01f, () => order.Add(3));
        Run(2);
        Assert.Empty(order);

        isBusy = false;
        Run(1);
        Assert.Equal([1, 2], order);
        Run(1);
        Assert.Equal([1, 2, 3], order);
    }

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            worker.Update();
            game.Step();
        }
    }
}
