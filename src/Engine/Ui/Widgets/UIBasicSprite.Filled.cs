/*
 * Cuts a sprite down to the share that amount asks for. FillPart picks the way by direction: a
 * straight cut, a bar made of caps and a middle, or a clockwise sector. Straight cuts and sectors
 * trim box and texture by the same fractions, so the picture is uncovered, while a bar's middle is
 * squeezed into the length left. With inverted set, the far end stays and the near one goes.
 * Sectors are worked out in a unit box with angles in turns, and Corner maps them to the box and
 * the texture.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public abstract partial class UIBasicSprite
{
    private const float LeastFill = 0.001f;

    private void FillPart(Quads into, Vector4 box, uint color)
    {
        if (amount < LeastFill)
            return;
        var picture = DrawingPicture;
        switch (direction)
        {
            case FillDirection.Horizontal or FillDirection.Vertical:
                FillStraight(into, box, picture, color);
                break;
            case FillDirection.HorizontalSliced:
                FillBar(into, box, picture, color);
                break;
            default:
                // A full sector is the whole box, so one quad does instead of a fan.
                if (amount >= 1)
                    into.Add(box, picture, color);
                else
                    FillRadial(into, box, picture, color);
                break;
        }
    }

    private void FillStraight(Quads into, Vector4 box, Vector4 picture, uint color)
    {
        // The axis picks a pair of edges in both vectors: X and Z, or Y and W. An amount of 0.25
        // keeps 0 to 0.25, or 0.75 to 1 when inverted.
        var axis = direction == FillDirection.Horizontal ? 0 : 1;
        var from = inverted ? 1 - amount : 0;
        var to = inverted ? 1 : amount;
        var (cut, cutPicture) = (box, picture);
        cut[axis] = Lerp(box[axis], box[axis + 2], from);
        cut[axis + 2] = Lerp(box[axis], box[axis + 2], to);
        cutPicture[axis] = Lerp(picture[axis], picture[axis + 2], from);
        cutPicture[axis + 2] = Lerp(picture[axis], picture[axis + 2], to);
        into.Add(cut, cutPicture, color);
    }

    /// <summary>A bar whose end caps keep their shape.</summary>
    private void FillBar(Quads into, Vector4 box, Vector4 picture, uint color)
    {
        var border = Border;
        var (left, right) = FlipsX ? ((float)border.Right, (float)border.Left) : (border.Left, border.Right);
        var inner = Oriented(InnerPicture);
        var length = (box.Z - box.X) * amount;
        var start = inverted ? box.Z - length : box.X;
        var end = start + length;
        var caps = left + right;
        if (length > caps)
        {
            AddBarPiece(into, box, start + left, end - right, picture, inner.X, inner.Z, color);
            AddBarPiece(into, box, start, start + left, picture, picture.X, inner.X, color);
            AddBarPiece(into, box, end - right, end, picture, inner.Z, picture.Z, color);
            return;
        }
        // When the length can't hold both caps, each loses the same share at its inner side. Caps
        // of 10 and 10 in a length of 5 give 0.25: each is 2.5 long and shows the outer quarter of
        // its texture.
        var share = caps <= 0 ? 0 : length / caps;
        var meet = inverted ? start + left * share : end - right * share;
        AddBarPiece(into, box, start, meet, picture, picture.X, Lerp(picture.X, inner.X, share), color);
        AddBarPiece(into, box, meet, end, picture, Lerp(picture.Z, inner.Z, share), picture.Z, color);
    }

    private static void AddBarPiece(Quads into, Vector4 box, float from, float to, Vector4 picture, float fromU, float toU, uint color)
    {
        if (to > from)
            into.Add(new Vector4(from, box.Y, to, box.W), new Vector4(fromU, picture.Y, toU, picture.W), color);
    }

    /// <summary>
    /// Clockwise sectors: of the whole box from its top, of the upper half turn from the left about the bottom middle,
    /// or of a quarter turn from the top about the bottom left corner.
    /// </summary>
    private void FillRadial(Quads into, Vector4 box, Vector4 picture, uint color)
    {
        // The centre is a place in the unit box; an angle of 0 points up and -0.25 to the left.
        var (centre, firstTurn, turns) = direction switch
        {
            FillDirection.Radial90 => (new Vector2(0, 0), 0f, 0.25f),
            FillDirection.Radial180 => (new Vector2(0.5f, 0), -0.25f, 0.5f),
            _ => (new Vector2(0.5f, 0.5f), 0f, 1f),
        };
        var from = firstTurn + (inverted ? (1 - amount) * turns : 0);
        var to = firstTurn + (inverted ? 1 : amount) * turns;
        // The rim is walked from corner to corner: a sector is a fan of pieces between them.
        var at = from;
        // A fill of 0.3 about the middle goes from 0 to the top right corner at 0.125, then on to
        // 0.3. Without the stop, a straight edge would cut that corner off.
        while (at < to - 1e-6f)
        {
            var next = Math.Min(to, NextCorner(centre, at));
            var (a, b) = (OnRim(centre, at), OnRim(centre, next));
            var quad = into.AddQuad();
            quad[0] = Corner(centre, box, picture, color);
            quad[1] = Corner(a, box, picture, color);
            quad[2] = Corner(b, box, picture, color);
            // The centre taken twice makes the quad a triangle.
            quad[3] = quad[0];
            at = next;
        }
    }

    private static Vertex Corner(Vector2 place, Vector4 box, Vector4 picture, uint color) => new(
        Lerp(box.X, box.Z, place.X), Lerp(box.Y, box.W, place.Y), 0,
        Lerp(picture.X, picture.Z, place.X), Lerp(picture.Y, picture.W, place.Y), color);

    /// <summary>
    /// Finds the first corner past the given angle. From the middle, the top left lies at -0.125;
    /// for an angle of 0 that is behind, so a whole turn is added and it counts as 0.875.
    /// </summary>
    private static float NextCorner(Vector2 centre, float turn)
    {
        var next = float.MaxValue;
        for (var i = 0; i < 4; i++)
        {
            var away = new Vector2(i & 1, i >> 1) - centre;
            if (away == Vector2.Zero)
                continue;
            var corner = MathF.Atan2(away.X, away.Y) / MathF.Tau;
            // The margin skips the corner just reached, so that the walk moves on.
            while (corner <= turn + 1e-5f)
                corner++;
            next = Math.Min(next, corner);
        }
        return next;
    }

    /// <summary>Where a ray at so many turns clockwise from the top leaves the unit box.</summary>
    private static Vector2 OnRim(Vector2 centre, float turn)
    {
        // Sine goes to x and cosine to y, which makes angles start at the top and grow clockwise.
        var (x, y) = MathF.SinCos(turn * MathF.Tau);
        // The side met first ends the ray: at 0.125 from the middle both reaches are about 0.707,
        // which lands on the corner.
        var reach = Math.Min(Reach(x, centre.X), Reach(y, centre.Y));
        return Vector2.Clamp(centre + new Vector2(x, y) * reach, Vector2.Zero, Vector2.One);

        // A ray almost parallel to a side must not count as meeting it. At 0.25 from the bottom
        // left, rounding can leave a tiny negative cosine, whose reach of 0 would pull the point
        // back to the centre.
        static float Reach(float way, float from) =>
            way > 1e-5f ? (1 - from) / way : way < -1e-5f ? from / -way : float.MaxValue;
    }
}
