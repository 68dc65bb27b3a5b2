/*
 * Turns a sprite's drawing box into quads, in the way its kind asks for. Fill reads the box and
 * the colour once and hands them to one filler, which appends to the quads it is given. Boxes run
 * left, bottom, right, top, while texture places come as left, top, right, bottom with y down.
 * Oriented brings the second into the order of the first and applies the flips, so that fillers
 * can pair the edges one to one.
 */
using System.Numerics;

namespace Runemarch.Engine;

public abstract partial class UIBasicSprite
{
    /// <summary>The texture edges that the left, bottom, right and top of the drawing box show.</summary>
    private Vector4 DrawingPicture => Oriented((kind == Type.Inner ? InnerPicture : OuterPicture) + drawingUVsBleed);

    protected override void Fill(Quads into)
    {
        var box = DrawingBox;
        var color = Color.Bits;
        switch (kind)
        {
            case Type.Sliced or Type.Advanced or Type.SlicedBorder:
                FillSliced(into, box, color);
                break;
            case Type.Tiled:
                FillTiled(into, box, color);
                break;
            case Type.Filled:
                FillPart(into, box, color);
                break;
            case Type.SimpleCenter:
                FillCentered(into, box, color);
                break;
            case Type.GridFill:
                FillGrid(into, box, color);
                break;
            // One stretched quad. Type.Inner comes here too, and DrawingPicture then shows its
            // inner area.
            default:
                into.Add(box, DrawingPicture, color);
                break;
        }
    }

    /// <summary>From left, top, right, bottom of a texture (y down) to left, bottom, right, top of the box, flipped as set.</summary>
    private Vector4 Oriented(Vector4 picture)
    {
        var (left, right) = FlipsX ? (picture.Z, picture.X) : (picture.X, picture.Z);
        // With y down, W is the lower edge of the picture, so it goes to the bottom of the box
        // unless flipped.
        var (bottom, top) = FlipsY ? (picture.Y, picture.W) : (picture.W, picture.Y);
        return new Vector4(left, bottom, right, top);
    }

    private void FillSliced(Quads into, Vector4 box, uint color)
    {
        var border = Border;
        if (border == default)
        {
            into.Add(box, DrawingPicture, color);
            return;
        }
        var (width, height) = (box.Z - box.X, box.W - box.Y);
        // The borders change sides along with the picture; otherwise a flipped sprite would show
        // its right border at the left one's width.
        var (left, right) = FlipsX ? ((float)border.Right, (float)border.Left) : (border.Left, border.Right);
        var (bottom, top) = FlipsY ? ((float)border.Top, (float)border.Bottom) : (border.Bottom, border.Top);
        if (kind == Type.SlicedBorder)
        {
            StretchBorders(ref left, ref right, width, PictureSize.X);
            StretchBorders(ref bottom, ref top, height, PictureSize.Y);
        }
        // Comes after the stretching, so that the cuts below stay in order whatever the borders
        // have become.
        ShrinkBorders(ref left, ref right, width);
        ShrinkBorders(ref bottom, ref top, height);

        var outer = DrawingPicture;
        var inner = Oriented(InnerPicture);
        Span<float> xs = [box.X, box.X + left, box.Z - right, box.Z];
        Span<float> ys = [box.Y, box.Y + bottom, box.W - top, box.W];
        Span<float> us = [outer.X, inner.X, inner.Z, outer.Z];
        Span<float> vs = [outer.Y, inner.Y, inner.W, outer.W];
        for (var x = 0; x < 3; x++)
        {
            for (var y = 0; y < 3; y++)
            {
                // A border of 0, or a middle that the borders have used up, leaves an empty column
                // or row.
                if (xs[x + 1] > xs[x] && ys[y + 1] > ys[y])
                    into.Add(new Vector4(xs[x], ys[y], xs[x + 1], ys[y + 1]), new Vector4(us[x], vs[y], us[x + 1], vs[y + 1]), color);
            }
        }
    }

    /// <summary>
    /// Gives the borders all the room beyond the picture's own centre, in the ratio they had.
    /// Borders of 10 and 10 in a picture 40 wide leave a centre of 20, if SmallestSize isn't
    /// larger; in a box of 100 the factor is 80 / 20 = 4, and each becomes 40.
    /// </summary>
    private static void StretchBorders(ref float first, ref float second, float size, float pictureSize)
    {
        var borders = first + second;
        if (borders <= 0)
            return;
        var centre = Math.Max(SmallestSize, MathF.Round(pictureSize - borders));
        var factor = Math.Max(0, size - centre) / borders;
        first *= factor;
        second *= factor;
    }

    /// <summary>
    /// Borders that don't fit are scaled down in their ratio: 10 and 30 in a size of 20 become 5
    /// and 15. The second takes what remains, so that rounding leaves no gap.
    /// </summary>
    private static void ShrinkBorders(ref float first, ref float second, float size)
    {
        var borders = first + second;
        if (borders <= size || borders <= 0)
            return;
        first *= size / borders;
        second = size - first;
    }

    private void FillTiled(Quads into, Vector4 box, uint color)
    {
        var size = PictureSize;
        // The loops below advance by this size and would not end with 0.
        if (size.X < 2 || size.Y < 2)
            return;
        var picture = DrawingPicture;
        for (var y = box.Y; y < box.W; y += size.Y)
        {
            // The last row and column are cut, box and texture alike: tiles of 40 in a box of 100
            // have shares of 1, 1 and 0.5.
            var shareY = Math.Min(1, (box.W - y) / size.Y);
            for (var x = box.X; x < box.Z; x += size.X)
            {
                var shareX = Math.Min(1, (box.Z - x) / size.X);
                into.Add(
                    new Vector4(x, y, x + size.X * shareX, y + size.Y * shareY),
                    new Vector4(picture.X, picture.Y, Lerp(picture.X, picture.Z, shareX), Lerp(picture.Y, picture.W, shareY)),
                    color);
            }
        }
    }

    /// <summary>
    /// Puts the middle of the inner area on the middle of LocalBox, then cuts what sticks out. If
    /// both boxes share a middle, the size is 100 and the inner middle lies a tenth of the picture
    /// to the right, off is 10 and the quad moves 10 to the left.
    /// </summary>
    private void FillCentered(Quads into, Vector4 v, uint color)
    {
        var box = LocalBox;
        var outer = Oriented(OuterPicture);
        var inner = Oriented(InnerPicture);
        var size = new Vector2(v.Z - v.X, v.W - v.Y);
        var span = new Vector2(outer.Z - outer.X, outer.W - outer.Y);
        if (span.X == 0 || span.Y == 0)
            return;
        // How far the inner middle lies from the picture's own, on the screen.
        var off = new Vector2(
            ((inner.X + inner.Z) - (outer.X + outer.Z)) / 2 / span.X * size.X,
            ((inner.Y + inner.W) - (outer.Y + outer.W)) / 2 / span.Y * size.Y);
        var shift = new Vector2((box.X + box.Z - v.X - v.Z) / 2, (box.Y + box.W - v.Y - v.W) / 2) - off;
        var moved = v + new Vector4(shift, shift.X, shift.Y);
        var cut = new Vector4(Math.Max(moved.X, box.X), Math.Max(moved.Y, box.Y), Math.Min(moved.Z, box.Z), Math.Min(moved.W, box.W));
        // Also ends the work for a drawing box without size, before the divisions by size.
        if (cut.X >= cut.Z || cut.Y >= cut.W)
            return;
        // Each cut edge moves inward in the texture by the same share: 10 of 100 takes a tenth of
        // the span. The span keeps its sign, so flipped pictures work too.
        var picture = DrawingPicture + new Vector4(
            (cut.X - moved.X) / size.X * span.X,
            (cut.Y - moved.Y) / size.Y * span.Y,
            (cut.Z - moved.Z) / size.X * span.X,
            (cut.W - moved.W) / size.Y * span.Y);
        into.Add(cut, picture, color);
    }

    private static float Lerp(float a, float b, float t) => a + (b - a) * t;
}
