using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>Bends the line renderer beside it into an arch between two points, or two objects that it follows.</summary>
public sealed class FxLine : Component
{
    /// <summary>Height of the arch along the line.</summary>
    public Curve curve = Curve.Flat((0, 0), (0.5f, 1), (1, 0));

    public int vertexCount = 5;

    /// <summary>Its alpha doesn't count: that is the line's own.</summary>
    public Color beginColor = Color.White;
    public Color endColor = Color.White;

    public Vector3 offset;

    /// <summary>Repeats of the picture for each unit of length; 0 or less stretches it.</summary>
    public float constantTextureScale = -1;

    /// <summary>Pushes the picture along when the length changes.</summary>
    public bool offsetWhenTextureScale;

    private LineRenderer line = null!;
    private SceneObject? transBegin;
    private SceneObject? transEnd;
    private Vector3 v3Begin;
    private Vector3 v3End;
    private bool enabledFlattenHeight;
    private float flattenHeight;
    private float fadeDir = 1;
    private float fadeVal;
    private float previousDistance;

    public void SetBeginPosition(Vector3 point) => (transBegin, v3Begin) = (null, point);

    public void SetEndPosition(Vector3 point) => (transEnd, v3End) = (null, point);

    /// <summary>Follows two objects; an end without one keeps its last point.</summary>
    public void SetTransform(SceneObject? begin, SceneObject? end) => (transBegin, transEnd) = (begin, end);

    public void EnabledRenderer(bool value) => line.Enabled = value;

    public void EnabledFlattenHeight(bool value) => enabledFlattenHeight = value;

    /// <summary>Puts both ends at one height.</summary>
    public void SetFlattenHeight(float value) => (enabledFlattenHeight, flattenHeight) = (true, value);

    /// <param name="speed">Opacity a second.</param>
    public void FadeIn(float speed) => fadeDir = speed;

    public void FadeOut(float speed) => fadeDir = -speed;

    protected override void OnCreated()
    {
        line = Get<LineRenderer>()!;
        line.PointCount = vertexCount;
        if (constantTextureScale > 0 && line.Material?.MainTexture is { } picture)
            picture.Repeats = true;
    }

    protected override void OnFrame()
    {
        if (!line.Enabled || line.PointCount <= 0)
            return;
        var (begin, end) = (transBegin.OrNull()?.Position ?? v3Begin, transEnd.OrNull()?.Position ?? v3End);
        if (enabledFlattenHeight)
            begin.Y = end.Y = flattenHeight;
        Bend(begin, end);
        fadeVal = Math.Clamp(fadeVal + fadeDir * (float)Time.Delta, 0, 1);
        line.SetColors(beginColor.WithAlpha(fadeVal), endColor.WithAlpha(fadeVal));
        if (constantTextureScale > 0)
            ScalePicture(Vector3.Distance(begin, end));
    }

    /// <summary>The arch lies on the same side whichever end is which. Straight up or down the board there is none.</summary>
    private void Bend(Vector3 begin, Vector3 end)
    {
        var along = end.X == begin.X ? Vector3.Zero : end.X < begin.X ? end - begin : begin - end;
        if (along != Vector3.Zero)
            along = Vector3.Normalize(along);
        var side = new Vector3(along.Z, along.Y, -along.X);
        for (var i = 0; i < line.PointCount; i++)
        {
            var part = (float)i / line.PointCount;
            line.SetPoint(i, Vector3.Lerp(begin, end, part) + side * curve.Evaluate(part) + offset);
        }
    }

    private void ScalePicture(float distance)
    {
        if (line.Material is not { } material)
            return;
        material.TextureScale = new Vector2(distance * constantTextureScale, 1);
        if (!offsetWhenTextureScale || distance == previousDistance)
            return;
        material.TextureOffset += new Vector2(distance > previousDistance ? constantTextureScale : -constantTextureScale, 0);
        previousDistance = distance;
    }
}
