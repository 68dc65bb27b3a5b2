using Runemarch.Client.Data;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

/// <summary>Energy grows by itself; what is stored is how much there was at a moment.</summary>
public static class EnergyRules
{
    /// <summary>Without a VIP level.</summary>
    public const int Maximum = 60;

    public const int SecondsPerPoint = 300;

    public static int MaximumOf(PlayerState state) => Maximum + ItemRules.VipExtra(state, UseNumGameData.USE_NUM_TYPE_VIP_EXTRA_ENERGY_NUM);

    /// <summary>Gifts can lift it above the maximum; it only doesn't grow there.</summary>
    public static int At(PlayerState state, long now) =>
        (int)Math.Max(state.Energy, Math.Min(MaximumOf(state), state.Energy + Math.Max(0, now - state.EnergyAt) / SecondsPerPoint));

    public static long SecondsUntilFull(PlayerState state, long now) =>
        Math.Max(0, (MaximumOf(state) - state.Energy) * (long)SecondsPerPoint - Math.Max(0, now - state.EnergyAt));

    /// <summary>Adds or takes; the time that the next point has grown already is kept.</summary>
    internal static void Change(PlayerState state, long now, int by)
    {
        var energy = At(state, now);
        state.EnergyAt = energy >= MaximumOf(state) ? now : state.EnergyAt + (energy - state.Energy) * (long)SecondsPerPoint;
        state.Energy = (int)Math.Clamp((long)energy + by, 0, ushort.MaxValue);
    }
}
