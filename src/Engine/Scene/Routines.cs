using System.Collections;

namespace Runemarch.Engine;

/// <summary>Something that reports when it is done and can be waited for.</summary>
public interface IOperation
{
    bool IsDone { get; }
}

/// <summary>Yielded by a component routine: wait scaled seconds; 0 lasts to the next frame.</summary>
public sealed class WaitSeconds(double seconds)
{
    internal double Seconds { get; } = seconds;
}

/// <summary>Yielded by a component routine: go on after this frame was drawn.</summary>
public sealed class WaitEndOfFrame
{
    public static readonly WaitEndOfFrame Instance = new();
}

/// <summary>A resumable routine that runs as long as its component's object is active.</summary>
public sealed class Routine : IOperation
{
    private readonly Stack<IEnumerator> steps = new();
    private int lastFrame;

    internal Routine(Component owner, IEnumerator first)
    {
        Owner = owner;
        steps.Push(first);
    }

    internal Component Owner { get; }

    internal double Due { get; private set; }

    internal bool WaitsForEndOfFrame { get; private set; }

    internal IOperation? Awaited { get; private set; }

    public bool IsDone { get; private set; }

    public void Stop() => IsDone = true;

    /// <summary>Every wait lasts to the next frame at least.</summary>
    internal bool IsDue(Clock clock) => Awaited?.IsDone ?? (clock.Frame > lastFrame && clock.Now >= Due);

    /// <summary>Runs until the next wait.</summary>
    internal void Run()
    {
        Awaited = null;
        WaitsForEndOfFrame = false;
        Due = 0;
        lastFrame = Time.Frame;
        while (!IsDone)
        {
            bool more;
            try
            {
                more = steps.Peek().MoveNext();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
                IsDone = true;
                return;
            }
            if (IsDone)
                return;
            if (!more)
            {
                steps.Pop();
                IsDone = steps.Count == 0;
                continue;
            }
            switch (steps.Peek().Current)
            {
                case IEnumerator nested:
                    steps.Push(nested);
                    continue;
                case WaitSeconds wait:
                    Due = Time.Now + wait.Seconds;
                    return;
                case WaitEndOfFrame:
                    WaitsForEndOfFrame = true;
                    return;
                case IOperation { IsDone: true }:
                    continue;
                case IOperation operation:
                    Awaited = operation;
                    return;
                default:
                    return;
            }
        }
    }
}

/// <summary>Steps the component routines of a host.</summary>
public sealed class Routines
{
    private readonly List<Routine> running = [];
    private readonly Host host;

    internal Routines(Host host) => this.host = host;

    internal Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        (owner.Routines ??= []).Add(routine);
        routine.Run();
        if (!routine.IsDone)
            running.Add(routine);
        return routine;
    }

    internal static void StopAll(Component owner)
    {
        if (owner.Routines is null)
            return;
        foreach (var routine in owner.Routines)
            routine.Stop();
        owner.Routines.Clear();
    }

    internal void Step() => Step(endOfFrame: false);

    internal void EndFrame() => Step(endOfFrame: true);

    private void Step(bool endOfFrame)
    {
        if (running.Count == 0)
            return;
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            // The last hooks of what was destroyed in this frame have not run yet.
            if (routine.Owner.IsDestroyed)
                routine.Stop();
            else if (!routine.IsDone && routine.WaitsForEndOfFrame == endOfFrame && (endOfFrame || routine.IsDue(host.Clock)))
                routine.Run();
        }
        running.RemoveAll(static routine =>
        {
            if (routine.IsDone)
                routine.Owner.Routines?.Remove(routine);
            return routine.IsDone;
        });
    }
}
