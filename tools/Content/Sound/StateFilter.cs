namespace Runemarch.Tools.Content.Sound;

/// <summary>Parts a sound at a border into what lies below, around and above it.</summary>
internal sealed class StateFilter
{
    private float a1, a2, a3, damping;
    private float band, low;

    /// <param name="ring">0 is flat, toward 1 it rings at its border.</param>
    public void Tune(float hertz, float ring, int rate)
    {
        var border = MathF.Tan(MathF.PI * Math.Clamp(hertz, 20, rate * 0.45f) / rate);
        damping = 1.414f * (1 - Math.Clamp(ring, 0, 0.98f));
        a1 = 1 / (1 + border * (border + damping));
        a2 = border * a1;
        a3 = border * a2;
    }

    public (float Low, float Band, float High) Step(float sample)
    {
        var rest = sample - low;
        var middle = a1 * band + a2 * rest;
        var below = low + a2 * band + a3 * rest;
        band = 2 * middle - band;
        low = 2 * below - low;
        return (below, middle * damping, sample - damping * middle - below);
    }
}
