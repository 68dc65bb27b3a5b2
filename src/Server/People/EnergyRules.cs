namespace Runemarch.Server.People;

/// <summary>Energy grows by itself; what is stored is how much there was at a moment.</summary>
public static class EnergyRules
{
    public const int Maximum = 60;
    public const int SecondsPerPoint = 300;

    /// <summary>Brings the stored value up to now.</summary>
    public static void Refresh(PlayerState state, long now)
    {
        var grown = Math.Max(0, now - state.EnergyAt) / SecondsPerPoint;
        if (state.Energy >= Maximum)
        {
            state.EnergyAt = now;
            return;
        }
        var energy = Math.Min(Maximum, state.Energy + grown);
        state.EnergyAt = energy >= Maximum ? now : state.EnergyAt + grown * SecondsPerPoint;
        state.Energy = (int)energy;
    }

    public static long SecondsUntilFull(PlayerState state, long now) =>
        state.Energy >= Maximum ? 0 : (Maximum - state.Energy) * (long)SecondsPerPoint - (now - state.EnergyAt);
}
