/*
 * Drives a shader value through the renderer's overrides, so the material itself is not written
 * to. Enabling sets the start time, looks up the renderer and the property's id, and runs a frame
 * at once, so the first value doesn't wait for the next OnFrame. From then on CurrentTime decides
 * whether the renderer is hidden, whether the override applies and which value ValueAt mixes.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>Moves one value of the material on its own renderer alone, anew whenever it is enabled.</summary>
public sealed class MaterialPropertyModifier : Component
{
    public enum PropertyType
    {
        Float = 0,
        Vector = 1,
        Color = 2,
        Gradient = 3,
    }

    /// <summary>
    /// Keeps CurrentTime from dividing by zero when the duration is 0.
    /// </summary>
    private const float Shortest = 0.01f;

    public string propertyName = "_TintColor";
    public PropertyType propertyType = PropertyType.Color;
    public float delay;
    public float duration = 1;

    /// <summary>Where this is 0 the material's own values show.</summary>
    public Curve enabled = GetStepCurve();

    public bool hideBeforeStarted;
    public bool hideAfterFinished;
    public Curve curve = Curve.Line(0, 0, 1, 1);
    public float fromFloat;
    public float toFloat = 1;
    public Vector4 fromVector;
    public Vector4 toVector = Vector4.One;
    public Color fromColor = Color.White;
    public Color toColor = new(1, 0, 0);
    public Gradient gradient = new();

    private double startTime;
    private MaterialRenderer? ren;
    private int nameID;

    /// <summary>0 until it starts, 1 from its end on.</summary>
    public float CurrentTime => Math.Clamp((float)(Time.Now - startTime) / Math.Max(Shortest, duration), 0, 1);

    /// <summary>A key that holds until the next.</summary>
    public static CurveKey GetEnabledKey(float time, bool val) => new(time, val ? 1 : 0, float.PositiveInfinity, float.PositiveInfinity);

    public static Curve GetStepCurve() => new(GetEnabledKey(0, true), GetEnabledKey(1, true));

    protected override void OnEnabled()
    {
        startTime = Time.Now + delay;
        ren = Get<MaterialRenderer>();
        // Looked up on enabling, so a new propertyName counts from the next time this is enabled.
        nameID = ShaderProperty.Id(propertyName);
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (ren is null)
            return;
        var t = CurrentTime;
        // The start itself, t = 0, still counts as before it, so with hideBeforeStarted the
        // renderer is hidden in the enabling frame even without a delay.
        var isHidden = (hideBeforeStarted && t <= 0) || (hideAfterFinished && t >= 1);
        // With neither option set, IsShown is left to whoever else sets it.
        if (hideBeforeStarted || hideAfterFinished)
            ren.IsShown = !isHidden;
        if (isHidden)
            return;
        if (enabled.Evaluate(t) <= 0.001f)
            ren.Overrides.Clear();
        else
            ren.Overrides.Set(nameID, ValueAt(t));
    }

    private static Vector4 Numbers(Color color) => new(color.R, color.G, color.B, color.A);

    private Vector4 ValueAt(float t)
    {
        // A curve that overshoots is cut to the two end values. At k = 0.5 the default colours,
        // white to red, give green and blue of 0.5. The gradient skips this curve and reads t
        // directly.
        var k = Math.Clamp(curve.Evaluate(t), 0, 1);
        return propertyType switch
        {
            PropertyType.Float => new Vector4(float.Lerp(fromFloat, toFloat, k), 0, 0, 0),
            PropertyType.Vector => Vector4.Lerp(fromVector, toVector, k),
            PropertyType.Color => Numbers(Color.Lerp(fromColor, toColor, k)),
            _ => Numbers(gradient.Evaluate(t)),
        };
    }
}
