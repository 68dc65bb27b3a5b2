/*
 * Tests how UIEventCollector picks the event that ends a wait. Two scene objects serve as buttons,
 * and events are sent to them directly through Input. WaitOnce gives a task that a worker runs, so
 * a test must update the worker to start the wait and again to let it notice an event.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Ui.Kit;

public sealed class UIEventCollectorTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly PyxCoroutineExecuter worker = new();
    private readonly SceneObject first, second;

    public UIEventCollectorTests()
    {
        scope = host.Enter();
        first = Button("first");
        second = Button("second");
    }

    public void Dispose()
    {
        host.Dispose();
        scope.Dispose();
    }

    [Fact]
    public void The_first_click_after_the_start_answers()
    {
        var collector = new UIEventCollector(first, second);
        // Comes before the wait starts and must not end it, which the two updates below confirm.
        Input.SendClick(first);
        var wait = collector.WaitOnce(UIEventCollector.Trigger.Any);
        worker.AddOrderedTask(wait);
        worker.Update();
        worker.Update();
        Assert.False(worker.isDone);

        // Both clicks fall between two updates; the earlier one wins, so the result is 1, the
        // place of second in the constructor's list.
        Input.SendClick(second);
        Input.SendClick(first);
        worker.Update();
        // Arrives after the wait has ended and must not replace the object found.
        Input.SendClick(first);

        Assert.Equal((true, 1), (worker.isDone, PyxCoroutine.GetResult<int>(wait)));
        Assert.Same(second, collector.triggeredObject);
    }

    [Fact]
    public void Only_the_wanted_event_counts()
    {
        var collector = new UIEventCollector(first);
        worker.AddOrderedTask(collector.WaitOnce(UIEventCollector.Trigger.OnLongPress));
        worker.Update();
        // A click is not the trigger waited for, so the task goes on until the long press.
        Input.SendClick(first);
        worker.Update();
        Assert.False(worker.isDone);

        Input.Send(first, 0, static (hears, _) => hears.OnLongPress());
        worker.Update();

        Assert.True(worker.isDone);
    }

    [Fact]
    public void A_button_that_is_gone_was_not_used()
    {
        var collector = new UIEventCollector(first, second);
        Input.SendClick(first);

        // The click was made while the button existed, but once it is destroyed neither the
        // trigger nor the object may be reported.
        first.Destroy();

        Assert.False(collector.IsTriggered());
        Assert.Null(collector.triggeredObject);
    }

    private static SceneObject Button(string name)
    {
        var button = new SceneObject(name);
        button.Add<Collider>();
        return button;
    }
}
