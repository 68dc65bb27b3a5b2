using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

/// <summary>
/// The clock of a battle. It moves in steps of one sixteenth of a second, one step a frame at most, so that a slow
/// device plays the same battle, only slower.
/// </summary>
public static class BattleTime
{
    public const float deltaTime = 0.0625f;

    private const double Stopped = double.MaxValue;

    private static readonly WorldValue<State> state = new(() => new State());

    /// <summary>Battle time of the last step.</summary>
    public static float time
    {
        get => state.Value.Time;
        set => state.Value.Time = value;
    }

    public static float timeScale
    {
        get => state.Value.Scale;
        set => state.Value.Scale = value;
    }

    /// <summary>Battle frames since the reset.</summary>
    public static int frameCount
    {
        get => state.Value.Frames;
        set => state.Value.Frames = value;
    }

    /// <summary>Starts the clock from nothing.</summary>
    public static void Reset() => state.Value = new State { Next = deltaTime };

    public static void Stop() => state.Value.Next = Stopped;

    /// <summary>Goes on one step from now, without catching up.</summary>
    public static void Resume()
    {
        State clock = state.Value;
        clock.Next = clock.Real + deltaTime;
    }

    public static bool IsRunning() => state.Value.Next != Stopped;

    public static TimeSpan Duration() => TimeSpan.FromSeconds(time);

    /// <summary>Called once a frame by the battle. True when a battle frame has passed.</summary>
    public static bool Update()
    {
        State clock = state.Value;
        clock.Real += Time.Delta * clock.Scale;
        if (clock.Next > clock.Real)
        {
            return false;
        }

        clock.Time = (float)clock.Next;
        clock.Next += deltaTime;
        clock.Frames++;
        return true;
    }

    private sealed class State
    {
        public double Real;
        public double Next = Stopped;
        public float Time;
        public float Scale = 1;
        public int Frames;
    }
}
