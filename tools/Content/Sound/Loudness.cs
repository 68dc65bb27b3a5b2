/*
 * Measures the loudest stretch of interleaved samples as a root mean square, after filters that
 * weaken low tones. Each channel has two filters of its own, because they carry state from sample
 * to sample.
 */
namespace Runemarch.Tools.Content.Sound;

/// <summary>How loud samples seem: low tones count less than high ones.</summary>
internal static class Loudness
{
    /// <summary>The loudest stretch of some seconds; 1 is a full wave.</summary>
    public static float Of(float[] samples, int channels, int rate, float seconds)
    {
        var frames = samples.Length / channels;
        // Running sums: power[b] - power[a] is the energy of frames a to b, so no stretch has to
        // be added up again.
        var power = new double[frames + 1];
        var filters = Array.ConvertAll(new StateFilter[channels * 2], static _ => new StateFilter());
        for (var channel = 0; channel < channels; channel++)
        {
            filters[channel * 2].Tune(110, 0, rate);
            filters[channel * 2 + 1].Tune(1500, 0, rate);
        }
        for (var i = 0; i < frames; i++)
        {
            var sum = 0f;
            for (var channel = 0; channel < channels; channel++)
            {
                var heard = filters[channel * 2].Step(samples[i * channels + channel]).High;
                heard += filters[channel * 2 + 1].Step(heard).High * 0.5f;
                sum += heard * heard;
            }
            power[i + 1] = power[i] + sum / channels;
        }
        var stretch = (int)(seconds * rate);
        // A sound shorter than the stretch counts whole but is still divided by the full stretch,
        // so brief sounds measure quieter.
        var loudest = stretch >= frames ? power[frames] : 0;
        for (var end = stretch; end <= frames; end += rate / 100)
            loudest = Math.Max(loudest, power[end] - power[end - stretch]);
        return (float)Math.Sqrt(loudest / stretch);
    }
}
