using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class ParticleSystemExtension
{
    public static void SetEmission(this ParticleSystem ps, bool enabled) => ps.Emits = enabled;

    public static void SetEmission(this ParticleSystem?[] pss, bool enabled)
    {
        foreach (var ps in pss)
            ps?.SetEmission(enabled);
    }
}
