/*
 * Lets the base label lay out its letters as flat quads, then shifts and turns those quads one by
 * one along a curve.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A text whose letters follow a curve.</summary>
public sealed class UICurveLabel : Label
{
    /// <summary>Height over the label's width from 0 to 1, in letter sizes.</summary>
    public Curve mCurve = Curve.Flat((0, 0), (1, 0));

    protected override void Fill(Quads into)
    {
        // Quads that were in the buffer before this label's own must stay as they are, so bending
        // starts here.
        var first = into.Count;
        base.Fill(into);
        if (mCurve.Keys.All(static key => key is { Value: 0, In: 0, Out: 0 }))
            return;
        var left = MathF.Round(-Width * PivotOffset.X);
        var top = 1 - PivotOffset.Y;
        var baseLine = MathF.Round(Height * top + (PrintedSize.Y - Height) * top);
        for (var i = first; i < into.Count; i += 4)
            Bend(into.Corners.AsSpan(i, 4), left, baseLine);
    }

    /// <summary>Lifts one letter and turns it along the curve between its edges.</summary>
    private void Bend(Span<Vertex> letter, float left, float baseLine)
    {
        var (from, to) = (letter[0].X - left, letter[2].X - left);
        var (rise, end) = (HeightAt(from), HeightAt(to));
        var middle = new Vector2(left + (from + to) / 2, baseLine);
        // The direction from the letter's left to its right edge, at length 1, serves as cosine
        // and sine of the turn, so letters keep their size.
        var slope = Vector2.Normalize(new Vector2(to - from, end - rise));
        foreach (ref var corner in letter)
        {
            var way = new Vector2(corner.X, corner.Y) - middle;
            corner.X = middle.X + way.X * slope.X - way.Y * slope.Y;
            corner.Y = middle.Y + (rise + end) / 2 + way.X * slope.Y + way.Y * slope.X;
        }
    }

    /// <summary>
    /// At half the width the curve is read at 0.5; a value of 0.5 there lifts a 40 unit font by 20.
    /// </summary>
    private float HeightAt(float x) => mCurve.Evaluate(x / Width) * FinalFontSize;
}
