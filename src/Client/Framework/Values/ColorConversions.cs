using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class ColorConversions
{
    /// <summary>How bright the eye takes a colour to be.</summary>
    public static float GetLuminance(Color color) => 0.299f * color.R + 0.587f * color.G + 0.114f * color.B;

    public static float GetHue(Color color) => Math.Clamp(GetHue(color.R, color.G, color.B), 0, 1);

    /// <summary>The place on the colour circle in whole degrees, as a fraction above 0. A grey counts as red.</summary>
    public static float GetHue(float r, float g, float b)
    {
        (r, g, b) = (r / 255, g / 255, b / 255);
        var (max, min) = (Math.Max(r, Math.Max(g, b)), Math.Min(r, Math.Min(g, b)));
        float angle;
        if (max == min)
            angle = 0;
        else if (r == max)
            angle = 60 * (g - b) / (r - min);
        else if (g == max)
            angle = 60 * ((b - r) / (g - min) + 2);
        else
            angle = 60 * ((r - g) / (b - min) + 4);
        return MathF.Floor(angle > 0 ? angle : angle + 360) / 360;
    }
}
