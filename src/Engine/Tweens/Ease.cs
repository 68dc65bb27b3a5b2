/*
 * Maps a fraction of time to a fraction of movement. Only the In form of a family is stored as a
 * function; Evaluate finds it by arithmetic on the enum's number and mirrors it for Out and InOut.
 * The order of the enum and that of the table must therefore change together.
 */
namespace Runemarch.Engine;

/// <summary>Easings, by the numbers that templates use.</summary>
public enum Ease
{
    Linear = 1,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce,
}

public static class Easing
{
    /// <summary>Families in the order of their numbers, each as In, Out, InOut.</summary>
    private static readonly Func<float, float>[] families =
    [
        static x => 1 - MathF.Cos(x * MathF.PI / 2),
        static x => x * x,
        static x => x * x * x,
        static x => x * x * x * x,
        static x => x * x * x * x * x,
        static x => x <= 0 ? 0 : MathF.Pow(2, 10 * (x - 1)),
        static x => 1 - MathF.Sqrt(1 - x * x),
        static x => Elastic(x, 0.3f),
        static x => x * x * (2.70158f * x - 1.70158f),
        static x => 1 - BounceOut(1 - x),
    ];

    /// <summary>How far a movement has come after some of its time, 0 to 1 (Back and Elastic overshoot).</summary>
    public static float Evaluate(Ease ease, float elapsed, float duration) =>
        duration <= 0 ? 1 : Evaluate(ease, elapsed / duration);

    public static float Evaluate(Ease ease, float x)
    {
        if (x <= 0)
            return 0;
        // Returning here gives an exact 1 at the end, which tweens compare against to write their
        // exact target.
        if (x >= 1)
            return 1;
        if (ease <= Ease.Linear || ease > Ease.InOutBounce)
            return x;
        // InOutExpo is 19: 17 / 3 picks family 5 and the remainder 2 picks InOut.
        var family = families[((int)ease - 2) / 3];
        switch (((int)ease - 2) % 3)
        {
            case 0:
                return family(x);
            case 1:
                return 1 - family(1 - x);
            default:
                if (ease == Ease.InOutElastic)
                    family = static half => Elastic(half, 0.45f);
                // Two half-size copies meet at 0.5, the second one mirrored: InOutQuad at 0.75
                // gives 1 - 0.25 / 2 = 0.875.
                return x < 0.5f ? family(2 * x) / 2 : 1 - family(2 - 2 * x) / 2;
        }
    }

    private static float Elastic(float x, float period) => x <= 0 ? 0 : x >= 1 ? 1
        : -MathF.Pow(2, 10 * (x - 1)) * MathF.Sin((x - 1 - period / 4) * MathF.Tau / period);

    private static float BounceOut(float x)
    {
        // Four arcs of one parabola, with y measured from the lowest point of an arc and c its
        // height there. They meet at 1: at 4/11, 7.5625 * 16 / 121 is 1.
        var (y, c) = x switch
        {
            < 4 / 11f => (x, 0f),
            < 8 / 11f => (x - 6 / 11f, 0.75f),
            < 10 / 11f => (x - 9 / 11f, 0.9375f),
            _ => (x - 21 / 22f, 0.984375f),
        };
        return 7.5625f * y * y + c;
    }
}
