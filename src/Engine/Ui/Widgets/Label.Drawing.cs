/*
 * Writes a label's text, marks and effects as quads, and finds characters and links under a point.
 * Fill has Arrange bring the layout up to date, then adds selection and caret, the outline or
 * shadow, and last the text, so that later quads lie on top. LineStart, Advance and StyleOf serve
 * both drawing and hit tests, which keeps the two in agreement. Fill also records the sharpness
 * and pixel scale it used; LooksCoarse compares them to ask for a new fill.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public partial class Label
{
    /// <summary>How much of the letter size lies above the base line.</summary>
    private const float Ascent = 0.88f;

    /// <summary>
    /// Must ascend: WantedSharpness takes the first step that suffices. Fixed steps keep a growing
    /// label from asking for new glyph sizes at each change of scale.
    /// </summary>
    private static readonly float[] sharpness = [1, 1.5f, 2, 3, 4];

    private static readonly Color selectionColor = new(0.35f, 0.55f, 0.9f, 0.6f);

    private int caret = -1;
    private int anchor = -1;
    private float drawnSharpness;
    private float drawnPixels;

    /// <summary>Letters are drawn for the size at which they show; grown much, they are drawn again.</summary>
    internal override bool LooksCoarse => WantedSharpness() > drawnSharpness || drawnPixels != PixelsPerUnit;

    /// <summary>
    /// Makes the panel round a resting label's origin to whole pixels; the snapping in Draw counts
    /// from that origin.
    /// </summary>
    internal override bool WantsPixels => true;

    private float PixelsPerUnit => Object.Host is { } host ? host.Screen.Height / ScreenSpace.ActiveHeight : 1;

    /// <summary>The link under a point of the world; null when there is none.</summary>
    public string? LinkAt(Vector3 world)
    {
        // The layout may be older than the text, so it is arranged before any line is read.
        Arrange();
        var point = Object.ToLocalPoint(world);
        for (var i = 0; i < layout.LineCount; i++)
        {
            var pen = LineStart(i, out var stretch);
            // A line reaches 0.88 of the size above its base line and 0.12 below: 17.6 and 2.4 at
            // size 20.
            if (point.Y > pen.Y + Ascent * finalFontSize || point.Y < pen.Y - (1 - Ascent) * finalFontSize)
                continue;
            for (var glyph = layout.Lines[i].First; glyph < layout.Lines[i].End; glyph++)
            {
                var next = pen.X + Advance(glyph, stretch);
                // The right edge belongs to the next glyph, so a point on a border hits just one.
                if (point.X >= pen.X && point.X < next)
                    return StyleOf(glyph).Link;
                pen.X = next;
            }
        }
        return null;
    }

    /// <summary>For a text that is being written: it stays in one line and shows caret and selection.</summary>
    internal bool IsOneLine { get; set; }

    /// <summary>Characters before the caret and before the other end of the selection; -1 for none.</summary>
    internal void SetMarks(int atCaret, int atAnchor)
    {
        // Unchanged marks must not cause a refill.
        if ((caret, anchor) == (atCaret, atAnchor))
            return;
        (caret, anchor) = (atCaret, atAnchor);
        IsChanged = true;
    }

    /// <summary>The character boundary nearest to a place in the label's own space.</summary>
    internal int CharacterAt(float x)
    {
        Arrange();
        var pen = layout.LineCount == 0 ? 0 : LineStart(0, out _).X;
        for (var i = 0; i < layout.Shaper.Count; i++)
        {
            var advance = Advance(i, 0);
            // The middle of a glyph decides: for one from 10 to 18, x = 13 gives the boundary
            // before it and x = 15 goes on to the next. Beyond the last glyph the answer is the
            // text's length.
            if (x < pen + advance / 2)
                return layout.Shaper.Glyphs[i].Cluster;
            pen += advance;
        }
        return text.Length;
    }

    private void DrawMarks(Quads into)
    {
        if (caret < 0)
            return;
        var pen = LineStart(0, out _);
        var (bottom, top) = (pen.Y - (1 - Ascent) * finalFontSize, pen.Y + Ascent * finalFontSize);
        var (at, other) = (pen.X + WidthBefore(caret), pen.X + WidthBefore(anchor));
        var box = LocalBox;
        // The selection ends at the right edge of the box, even if the text runs on.
        if (at != other)
            AddLine(into, GlyphAtlas.Current, new Vector4(Math.Min(at, other), bottom, Math.Min(box.Z, Math.Max(at, other)), top), selectionColor.Bits);
        AddLine(into, GlyphAtlas.Current, new Vector4(at, bottom, at + 2, top), Color.Bits);
    }

    /// <summary>
    /// Adds up advances until a glyph's Cluster reaches the character; 0 therefore gives no width.
    /// Stretch is left at 0, as in CharacterAt, so both find the same places.
    /// </summary>
    private float WidthBefore(int character)
    {
        var width = 0f;
        for (var i = 0; i < layout.Shaper.Count && layout.Shaper.Glyphs[i].Cluster < character; i++)
            width += Advance(i, 0);
        return width;
    }

    protected override void Fill(Quads into)
    {
        Arrange();
        // An empty text is still drawn when it has a caret, or an empty input would show none.
        if (Object.Host is null || (text.Length == 0 && caret < 0))
            return;
        drawnSharpness = WantedSharpness();
        drawnPixels = PixelsPerUnit;
        // Atlas pixels for one unit of the label.
        var scale = drawnSharpness * drawnPixels;
        DrawMarks(into);
        switch (effect)
        {
            case TextEffect.Outline:
                // The larger distance sets the outline's width: reach 1 at scale 1.5 gives 6. It
                // is at least 1, because 0 asks for the plain glyph.
                var reach = Math.Max(MathF.Abs(effectDistance.X), MathF.Abs(effectDistance.Y));
                Draw(into, scale, Vector2.Zero, Math.Max(1, (int)MathF.Round(reach * scale * 4)), true);
                break;
            case TextEffect.Shadow:
                // Y is turned round: a positive distance puts the shadow below the text.
                Draw(into, scale, new Vector2(effectDistance.X, -effectDistance.Y), 0, true);
                break;
        }
        Draw(into, scale, Vector2.Zero, 0, false);
    }

    private float WantedSharpness()
    {
        var scale = Object.WorldScale.Y * ScreenSpace.UnitsPerWorld;
        foreach (var step in sharpness)
        {
            // Allows a tenth of blur before the next step: scale 1.6 still uses 1.5, while 1.7
            // uses 2. Beyond 4.4 the last step stays.
            if (scale <= step * 1.1f)
                return step;
        }
        return sharpness[^1];
    }

    private void Draw(Quads into, float scale, Vector2 shift, int outline, bool isEffect)
    {
        var atlas = GlyphAtlas.Current;
        // Counted in steps of 1/SizeSteps pixel and never less than one whole pixel.
        var size = Math.Max(GlyphAtlas.SizeSteps, (int)MathF.Round(finalFontSize * scale * GlyphAtlas.SizeSteps));
        // One pixel of the atlas on one of the screen.
        var unit = 1 / scale;
        var glyphs = layout.Shaper.Glyphs;
        for (var i = 0; i < layout.LineCount; i++)
        {
            var pen = LineStart(i, out var stretch) + shift;
            var line = layout.Lines[i];
            for (var at = line.First; at < line.End; at++)
            {
                ref readonly var glyph = ref glyphs[at];
                var style = StyleOf(at);
                var advance = Advance(at, stretch);
                // Effects ignore colours from the markup but fade with the label's own alpha.
                var color = isEffect ? effectColor.WithAlpha(effectColor.A * Color.A).Bits : ColorOf(style);
                var picture = atlas.Get(glyph.Face, glyph.Glyph, size, outline);
                // Glyphs without a picture, such as spaces, add no quad, yet the pen still moves
                // on.
                if (picture.Width > 0)
                {
                    // Only the drawn place is snapped; the pen keeps its exact value, so rounding
                    // does not add up along the line.
                    var x = Snap(pen.X + glyph.X * finalFontSize, unit) + picture.Left * unit;
                    var y = Snap(pen.Y + glyph.Y * finalFontSize, unit) + picture.Bottom * unit;
                    AddGlyph(into, atlas, picture, new Vector4(x, y, x + picture.Width * unit, y + picture.Height * unit), color, isEffect ? null : pen.Y);
                }
                if (style.IsStruck)
                    AddLine(into, atlas, new Vector4(pen.X, pen.Y + finalFontSize * 0.3f, pen.X + advance, pen.Y + finalFontSize * 0.37f), color);
                pen.X += advance;
            }
        }
    }

    /// <summary>
    /// With a unit of 0.5, 3.3 becomes 3.5.
    /// </summary>
    private static float Snap(float place, float unit) => MathF.Round(place / unit) * unit;

    private void AddGlyph(Quads into, GlyphAtlas atlas, in GlyphPicture picture, Vector4 box, uint color, float? baseLine)
    {
        var side = atlas.Side;
        // The box runs from bottom to top but the atlas part starts with Y + Height, so the larger
        // Y of the picture lands at the bottom.
        var part = new Vector4(picture.X / side, (picture.Y + picture.Height) / side, (picture.X + picture.Width) / side, picture.Y / side);
        into.Add(box, part, color);
        if (!hasGradient || baseLine is not { } ground)
            return;
        // The quad just added: corners 0 and 3 are at the bottom, 1 and 2 at the top. Effects pass
        // no base line and keep one flat colour.
        var quad = into.Corners.AsSpan(into.Count - 4, 4);
        quad[0].Color = quad[3].Color = Shade(color, (box.Y - ground) / finalFontSize);
        quad[1].Color = quad[2].Color = Shade(color, (box.W - ground) / finalFontSize);
    }

    /// <summary>
    /// All four corners point at the same white spot of the atlas, so lines need no material of
    /// their own and stay in the text's batch.
    /// </summary>
    private static void AddLine(Quads into, GlyphAtlas atlas, Vector4 box, uint color)
    {
        var white = atlas.White;
        into.Add(box, new Vector4(white, white, white, white), color);
    }

    /// <summary>The gradient runs from the base line to the top of the capitals.</summary>
    private uint Shade(uint color, float height)
    {
        var shade = Color.Lerp(gradientBottom, gradientTop, height / 0.75f);
        var own = Color.FromBytes((int)(color & 0xFF), (int)(color >> 8 & 0xFF), (int)(color >> 16 & 0xFF), (int)(color >> 24));
        return (own * shade).Bits;
    }

    /// <summary>
    /// A markup colour replaces the colour alone; alpha comes from the label, so coloured words
    /// fade with the rest.
    /// </summary>
    private uint ColorOf(in TextStyle style) =>
        style.HasColor ? style.Color & 0xFFFFFF | Color.Bits & 0xFF000000 : Color.Bits;

    /// <summary>
    /// Styles are kept by character, not by glyph, so the way leads through the glyph's Cluster.
    /// </summary>
    private TextStyle StyleOf(int glyph) => layout.Markup.Styles[layout.Markup.StyleOf[layout.Shaper.Glyphs[glyph].Cluster]];

    private float Advance(int glyph, float stretch)
    {
        var advance = layout.AdvanceOf(glyph, finalFontSize, letterSpacing);
        // A negative stretch, from a line wider than its box, is ignored: spaces grow but do not
        // shrink.
        return stretch > 0 && char.IsWhiteSpace(layout.CharacterOf(glyph)) ? advance + stretch : advance;
    }

    /// <summary>The left end of a line on its base line, and by how much its spaces grow when it is justified.</summary>
    private Vector2 LineStart(int index, out float stretch)
    {
        var box = LocalBox;
        var line = layout.Lines[index];
        var offset = PivotOffset;
        // Negative when the line is wider than the box; a centred line then sticks out equally on
        // both sides.
        var rest = box.Z - box.X - line.Width;
        var share = alignment switch
        {
            Alignment.Left or Alignment.Justified => 0,
            Alignment.Center => 0.5f,
            Alignment.Right => 1,
            _ => offset.X,
        };
        // 30 units left over with 3 spaces add 10 to each. The last line of a paragraph keeps its
        // natural width, and Max avoids a division by zero in a line without spaces.
        stretch = alignment == Alignment.Justified && !line.EndsParagraph ? rest / Math.Max(1, SpacesIn(line)) : 0;
        var textHeight = TextHeight(finalFontSize, layout.LineCount);
        // Lines hang from the top of the block, which stands in the box as the pivot says.
        var margin = Math.Max(0, LineHeightOf(finalFontSize) - lineSpacing - finalFontSize) / 2;
        // At the top or bottom edge the margin takes no more than the spare height, and nothing
        // when the text is too tall. Other pivots centre the block: 40 high in a box from 0 to
        // 100, its top is at 70.
        var top = offset.Y switch
        {
            1 => box.W - Math.Min(margin, Math.Max(0, box.W - box.Y - textHeight)),
            0 => box.Y + textHeight + Math.Min(margin, Math.Max(0, box.W - box.Y - textHeight)),
            _ => (box.Y + box.W + textHeight) / 2,
        };
        return new Vector2(box.X + rest * share, top - Ascent * finalFontSize - index * LineHeightOf(finalFontSize));
    }

    /// <summary>
    /// Must count the same glyphs that Advance widens, or justified lines would miss the right
    /// edge.
    /// </summary>
    private int SpacesIn(in TextLine line)
    {
        var spaces = 0;
        for (var i = line.First; i < line.End; i++)
        {
            if (char.IsWhiteSpace(layout.CharacterOf(i)))
                spaces++;
        }
        return spaces;
    }
}
