/*
 * Turns the live particles into quads for each draw, and measures the box they fill. Draw makes
 * sure of a material, then Fill rebuilds the shared geometry with places relative to the object,
 * and the matrix handed to the list moves them back. ToWorld and Scale decide which scales count,
 * and the simulation uses the same ToWorld when it starts particles in world space, so a change
 * there alters motion as well as looks.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public sealed partial class ParticleSystem
{
    private static readonly PictureMaterials covering = new("particle");
    private static readonly PictureMaterials brightening = new("particle add");

    /// <summary>The particles' picture: a sprite of an atlas. Without one the whole picture of the material shows.</summary>
    public Atlas? Atlas;

    public string Sprite = "";

    /// <summary>Brightens what lies behind instead of covering it; for a system without a material of its own.</summary>
    public bool Adds;

    /// <summary>The picture holds this many frames across and down, shown one after the other over a particle's life.</summary>
    public int Columns = 1;

    public int Rows = 1;

    /// <summary>How often the frames run through in one life.</summary>
    public float FrameCycles = 1;

    /// <summary>Factor over a particle's life, 0..1.</summary>
    public Curve? SizeOverLife;

    public Gradient? ColorOverLife;

    /// <summary>Turns particles along their way and lengthens them by this much for each unit of speed; 0 leaves them round.</summary>
    public float Stretch;

    private readonly Geometry geometry = new();

    public override Box Bounds
    {
        get
        {
            if (Count == 0)
                return base.Bounds;
            // Begins inside out, so the first particle's box replaces it whole.
            var box = new Box(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
            var space = Space == ParticleSpace.World ? Matrix4x4.Identity : ToWorld;
            foreach (ref readonly var particle in Particles)
            {
                var place = Vector3.Transform(particle.Position, space);
                var half = new Vector3(SizeOf(particle) * Scale / 2);
                box = box.And(new Box(place - half, place + half));
            }
            return box;
        }
    }

    /// <summary>
    /// Only x counts, since a particle has one size. The absolute value keeps a mirrored object
    /// visible: Fill skips sizes that are not above zero.
    /// </summary>
    private float Scale => Scaling switch
    {
        ParticleScaling.Hierarchy => MathF.Abs(Object.WorldScale.X),
        ParticleScaling.Local => MathF.Abs(Object.LocalScale.X),
        _ => 1,
    };

    /// <summary>From its particles' space, with the scales that count.</summary>
    private Matrix4x4 ToWorld
    {
        get
        {
            if (Scaling == ParticleScaling.Hierarchy)
                return Object.ToWorld;
            // Built without the scales above the object. For Shape no scale enters at all, because
            // Add has already multiplied the starting place by the world scale.
            var space = Matrix4x4.CreateFromQuaternion(Object.Rotation);
            // The scale stands on the left so that it works along the object's own axes, before
            // the rotation.
            if (Scaling == ParticleScaling.Local)
                space = Matrix4x4.CreateScale(Object.LocalScale) * space;
            space.Translation = Object.Position;
            return space;
        }
    }

    public float SizeOf(in Particle particle) => SizeOverLife is null ? particle.StartSize : particle.StartSize * SizeOverLife.Evaluate(particle.Age);

    public Color ColorOf(in Particle particle) => ColorOverLife is null ? particle.StartColor : particle.StartColor * ColorOverLife.Evaluate(particle.Age);

    protected internal override void Draw(DrawList list, Camera camera)
    {
        if (Count == 0)
            return;
        // Repeated here because the atlas may be set after OnCreated. A system that already has a
        // material keeps it.
        Dress();
        var origin = Object.Position;
        Fill(camera, origin);
        Add(list, geometry, Matrix4x4.CreateTranslation(origin));
    }

    protected internal override void OnCreated() => Dress();

    private void Dress()
    {
        if (MaterialCount == 0 && Atlas.OrNull() is { } atlas)
            SharedMaterial = (Adds ? brightening : covering).For(atlas.Texture);
    }

    private void Fill(Camera camera, Vector3 origin)
    {
        geometry.Clear();
        var picture = Picture();
        var facing = camera.Object.Rotation;
        var (right, up) = (Vector3.Transform(Vector3.UnitX, facing), Vector3.Transform(Vector3.UnitY, facing));
        var scale = Scale;
        var space = Space == ParticleSpace.World ? Matrix4x4.Identity : ToWorld;
        // Vertices are relative to the object and Draw's translation adds origin again. World
        // particles thus get a shift of -origin, while for local ones the two cancel out.
        space.Translation -= origin;
        foreach (ref readonly var particle in Particles)
        {
            var half = SizeOf(particle) * scale / 2;
            var color = ColorOf(particle);
            if (half <= 0 || color.A <= 0)
                continue;
            var (x, y) = Axes(particle, right, up, space);
            AddQuad(Vector3.Transform(particle.Position, space), x * half, y * half, FrameOf(particle, picture), color.Bits);
        }
    }

    /// <summary>Where the picture's right and top point.</summary>
    private (Vector3 X, Vector3 Y) Axes(in Particle particle, Vector3 right, Vector3 up, in Matrix4x4 space)
    {
        // A turn about x or y takes the particle out of the camera's plane: its angles then count
        // in world axes, and Stretch has no effect.
        if (particle.Rotation.X != 0 || particle.Rotation.Y != 0)
        {
            var turn = Angles.ToRotation(particle.Rotation);
            return (Vector3.Transform(Vector3.UnitX, turn), Vector3.Transform(Vector3.UnitY, turn));
        }
        if (Stretch > 0)
        {
            // Only the part of the motion that the camera sees gives the direction, but the whole
            // velocity gives the length. With Stretch 0.5 and a velocity of 4 straight up the
            // screen, x stays right and y becomes up * 3. Motion straight at the camera has no
            // direction to show and falls through to the z angle.
            var way = Vector3.TransformNormal(particle.Velocity, space);
            var (along, across) = (Vector3.Dot(way, up), Vector3.Dot(way, right));
            var speed = MathF.Sqrt(along * along + across * across);
            if (speed > 0)
                return ((right * along - up * across) / speed, (right * across + up * along) / speed * (1 + Stretch * particle.Velocity.Length()));
        }
        // Positive angles turn counter-clockwise on screen: at 90 degrees the picture's right
        // points up and its top points left.
        var (sin, cos) = MathF.SinCos(particle.Rotation.Z * Angles.ToRadians);
        return (right * cos + up * sin, up * cos - right * sin);
    }

    private void AddQuad(Vector3 place, Vector3 x, Vector3 y, Vector4 picture, uint color)
    {
        // Bottom left, top left, top right, bottom right. The texture's v grows downward, so the
        // bottom corners take picture.W.
        var (a, b, c, d) = (place - x - y, place - x + y, place + x + y, place + x - y);
        geometry.AddQuad(
            new Vertex(a.X, a.Y, a.Z, picture.X, picture.W, color),
            new Vertex(b.X, b.Y, b.Z, picture.X, picture.Y, color),
            new Vertex(c.X, c.Y, c.Z, picture.Z, picture.Y, color),
            new Vertex(d.X, d.Y, d.Z, picture.Z, picture.W, color));
    }

    /// <summary>Left, top, right, bottom in the texture.</summary>
    private Vector4 Picture()
    {
        if (Atlas.OrNull() is not { } atlas || atlas.Find(Sprite) is not { } data)
            return new Vector4(0, 0, 1, 1);
        // From pixels to fractions of the atlas: a 32 by 32 sprite at 64, 0 in an atlas of 128 by
        // 64 gives 0.5, 0, 0.75, 0.5.
        return new Vector4(data.X, data.Y, data.X + data.Width, data.Y + data.Height) / new Vector4(atlas.Width, atlas.Height, atlas.Width, atlas.Height);
    }

    private Vector4 FrameOf(in Particle particle, Vector4 picture)
    {
        var frames = Columns * Rows;
        // Also keeps a zero in Columns or Rows from reaching the divisions below.
        if (frames <= 1)
            return picture;
        // The remainder starts the frames over in each cycle. With 4 columns, 2 rows and one
        // cycle, age 0.7 gives 5.6, so frame 5: column 1, row 1, counted from 0 at the top left.
        var frame = (int)(particle.Age * FrameCycles * frames) % frames;
        var (width, height) = ((picture.Z - picture.X) / Columns, (picture.W - picture.Y) / Rows);
        var (left, top) = (picture.X + frame % Columns * width, picture.Y + frame / Columns * height);
        return new Vector4(left, top, left + width, top + height);
    }
}
