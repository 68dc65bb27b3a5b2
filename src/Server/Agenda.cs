namespace Runemarch.Server;

/// <summary>What the server has to do later, by time.</summary>
public sealed class Agenda(Func<double> clock)
{
    private readonly PriorityQueue<Appointment, (double Due, long Order)> _waiting = new();
    private long _order;

    /// <summary>Seconds since the server's start.</summary>
    public double Now => clock();

    /// <summary>When the next entry is due; infinite when there is none.</summary>
    public double NextDue
    {
        get
        {
            while (_waiting.TryPeek(out var first, out var when))
            {
                if (!first.IsCancelled)
                    return when.Due;
                _waiting.Dequeue();
            }
            return double.PositiveInfinity;
        }
    }

    public Appointment In(double seconds, Action action)
    {
        var appointment = new Appointment(action);
        _waiting.Enqueue(appointment, (Now + seconds, _order++));
        return appointment;
    }

    /// <summary>The next entry that is due.</summary>
    public bool TryTake(out Action action)
    {
        if (NextDue <= Now)
        {
            action = _waiting.Dequeue().Action;
            return true;
        }
        action = static () => { };
        return false;
    }
}

public sealed class Appointment(Action action)
{
    internal Action Action { get; } = action;

    public bool IsCancelled { get; private set; }

    public void Cancel() => IsCancelled = true;
}
