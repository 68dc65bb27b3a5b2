using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>Draws frames: one upload of what changed, one draw call a batch.</summary>
internal sealed unsafe class Painter
{
    private const int LeastSharpHeight = 1200;
    private const int BlurCoarseness = 4;

    /// <summary>A camera's picture lies in memory from the top, so it is drawn upside down.</summary>
    private static readonly Matrix4x4 upsideDown = Matrix4x4.CreateScale(1, -1, 1);

    private readonly Dictionary<(string Shader, bool Clipped), ShaderProgram?> programs = [];
    private readonly PictureStore pictures = new();
    private readonly CornerBuffers corners = new();
    private readonly Frame wholePicture = WholePicture();
    private readonly CornerBuffers wholeCorners = new();
    private readonly Material plainCopy = new("copy");
    private readonly Material softening = new("blur");

    /// <summary>As large as the window: one is drawn into, the other takes its picture through an effect.</summary>
    private (Texture First, Texture Second)? canvas;
    private (Texture First, Texture Second)? small;
    private (Texture First, Texture Second)? fine;
    private Matrix4x4 camera;
    private ShaderProgram? program;
    private string shader = "";
    private Material? material;
    private Clip clip;

    /// <summary>Compiles all shaders at once, so that no first use halts the game.</summary>
    public Painter()
    {
        softening.SetFloat("_Size", 1);
        foreach (var name in Shaders.Names)
        {
            FindProgram(name, false);
            FindProgram(name, true);
        }
    }

    public Engine.Quality Quality { get; set; }

    /// <summary>Draw calls of the last frame.</summary>
    public int Calls { get; private set; }

    public int PicturesUnpackedInFrames => pictures.UnpackedInFrames;

    public int PicturesHeld => pictures.Count;

    public void Expect(Texture picture, Task<byte[]> pixels) => pictures.Expect(picture, pixels);

    public bool IsReady(Texture? picture) => pictures.IsReady(picture);

    public bool SendExpected() => pictures.SendExpected();

    /// <summary>Whether all pictures that a frame shows are there. Those that aren't are unpacked from now on, beside the game.</summary>
    public bool IsReady(Frame frame)
    {
        var (isReady, seen) = (true, FirstSeen(frame.Cameras));
        for (var i = 0; i < frame.Cameras.Count; i++)
        {
            if (i >= seen || frame.Cameras[i].Target is not null)
                isReady &= IsReady(frame, frame.Cameras[i]);
        }
        return isReady;
    }

    /// <summary>Draws a frame over a window of a size in pixels, or over a picture.</summary>
    public void Draw(Frame frame, int width, int height, Texture? into = null)
    {
        pictures.Shrinks = height < LeastSharpHeight || Quality == Engine.Quality.Good;
        Begin(frame);
        // Effects read what is drawn so far, which a window doesn't give back.
        var target = HasEffects(frame) ? Pair(ref canvas, width, height).First : into;
        Begin(target, new Vector4(0, 0, 1, 1), width, height);
        if (frame.Cameras is not [{ Clears: true, Target: null, Viewport: { X: 0, Y: 0, Z: 1, W: 1 } }, ..])
            Clear(Color.Black);
        var seen = FirstSeen(frame.Cameras);
        for (var i = 0; i < frame.Cameras.Count; i++)
        {
            ref readonly var pass = ref CollectionsMarshal.AsSpan(frame.Cameras)[i];
            if (i < seen && pass.Target is null)
                continue;
            if (pass.Target is { } picture)
                DrawInto(picture, frame, pass);
            else
                Draw(frame, pass, target, width, height);
            if (pass.Effects is null || pass.Target is not null)
                continue;
            if (pass.Keeps is not null)
                Copy(target!, plainCopy, pass.Keeps, width, height);
            foreach (var effect in pass.Effects)
                target = PassThrough(effect, width, height);
            corners.Upload(frame);
        }
        if (target != into)
            Copy(target!, plainCopy, into, width, height);
        End();
    }

    /// <summary>Draws only what cameras take pictures of.</summary>
    public void DrawTargets(Frame frame)
    {
        Begin(frame);
        foreach (ref readonly var pass in CollectionsMarshal.AsSpan(frame.Cameras))
        {
            if (pass.Target is not { } picture)
                continue;
            // It is now or never; but what is missing is unpacked side by side.
            IsReady(frame, pass);
            DrawInto(picture, frame, pass);
        }
        End();
    }

    /// <summary>Draws a picture over everything, at the desktop's units from the window's top left.</summary>
    public void DrawOver(Texture picture, Vector2 place, WindowSize window)
    {
        var whole = new Vector2(window.Width, window.Height);
        var (size, corner) = (new Vector2(picture.Width, picture.Height) / whole, place / whole);
        var area = Matrix4x4.CreateScale(size.X, size.Y, 1);
        area.Translation = new Vector3(2 * corner.X - 1 + size.X, 1 - 2 * corner.Y - size.Y, 0);
        Begin(null, new Vector4(0, 0, 1, 1), window.DotsAcross, window.DotsDown);
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Pass(picture, plainCopy, area);
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
    }

    /// <summary>What a camera's picture shows; the caller frees it.</summary>
    public Image Read(Texture picture) => new()
    {
        Data = Rlgl.ReadTexturePixels(pictures.Find(picture), picture.Width, picture.Height, PixelFormat.UncompressedR8G8B8A8),
        Width = picture.Width,
        Height = picture.Height,
        Mipmaps = 1,
        Format = PixelFormat.UncompressedR8G8B8A8,
    };

    /// <summary>The last camera that clears the whole window: nobody sees what those before it draw there, unless one of them keeps it.</summary>
    private static int FirstSeen(List<CameraPass> cameras)
    {
        var last = cameras.FindLastIndex(static pass => pass is { Clears: true, ClearColor.A: 1, Target: null, Viewport: { X: 0, Y: 0, Z: 1, W: 1 } });
        return cameras.FindIndex(static pass => pass.Target is null && pass.Keeps is not null) is >= 0 and var keeper && keeper < last ? 0 : last;
    }

    private bool IsReady(Frame frame, in CameraPass pass)
    {
        var isReady = true;
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(frame.Batches).Slice(pass.FirstBatch, pass.BatchCount))
        {
            foreach (var (_, picture) in batch.Material.Pictures)
                isReady &= pictures.IsReady(picture);
        }
        return isReady;
    }

    private static bool HasEffects(Frame frame)
    {
        foreach (ref readonly var pass in CollectionsMarshal.AsSpan(frame.Cameras))
        {
            if (pass.Effects is not null)
                return true;
        }
        return false;
    }

    private void Begin(Frame frame)
    {
        Calls = 0;
        pictures.DropForgotten();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        corners.Upload(frame);
    }

    private static void End()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
    }

    private void DrawInto(Texture picture, Frame frame, in CameraPass pass)
    {
        if (picture.IsSoft)
            DrawSoftly(frame, pass, picture);
        else
            Draw(frame, pass, picture, picture.Width, picture.Height);
    }

    private void Draw(Frame frame, in CameraPass pass, Texture? target, int width, int height)
    {
        Begin(target, pass.Viewport, width, height);
        if (pass.Clears)
            Clear(pass.ClearColor);
        camera = target is null ? pass.ViewProjection : pass.ViewProjection * upsideDown;
        program = null;
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(frame.Batches).Slice(pass.FirstBatch, pass.BatchCount))
        {
            if (!Use(batch.Material, batch.Clip))
                continue;
            corners.StartAt(batch.FirstVertex);
            Rlgl.DrawVertexArrayElements(batch.FirstIndex, batch.IndexCount, null);
            Calls++;
        }
    }

    /// <summary>Drawn finer than it is kept: in so few points, letters and thin lines would fall to crumbs.</summary>
    private void DrawSoftly(Frame frame, in CameraPass pass, Texture into)
    {
        var (sharp, blurred) = Pair(ref fine, into.Width * BlurCoarseness, into.Height * BlurCoarseness);
        Draw(frame, pass, sharp, sharp.Width, sharp.Height);
        Copy(sharp, softening, blurred, sharp.Width, sharp.Height);
        Copy(blurred, softening, into, into.Width, into.Height);
        corners.Upload(frame);
    }

    /// <summary>Turns to a part of the window or of a picture.</summary>
    private void Begin(Texture? target, Vector4 part, int width, int height)
    {
        if (target is null)
        {
            Rlgl.DisableFramebuffer();
        }
        else
        {
            Rlgl.EnableFramebuffer(pictures.FindBuffer(target));
            (width, height) = (target.Width, target.Height);
            part.Y = 1 - part.Y - part.W;
        }
        var (left, bottom) = ((int)MathF.Round(part.X * width), (int)MathF.Round(part.Y * height));
        var (right, top) = ((int)MathF.Round((part.X + part.Z) * width), (int)MathF.Round((part.Y + part.W) * height));
        Rlgl.Viewport(left, bottom, right - left, top - bottom);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(left, bottom, right - left, top - bottom);
    }

    private static void Clear(Color color)
    {
        var bits = (color with { R = color.R * color.A, G = color.G * color.A, B = color.B * color.A }).Bits;
        Rlgl.ClearColor((byte)bits, (byte)(bits >> 8), (byte)(bits >> 16), (byte)(bits >> 24));
        Rlgl.ClearScreenBuffers();
    }

    private bool Use(Material next, in Clip nextClip)
    {
        var nextShader = PlainestShaderOf(next);
        var sameShader = program is not null && shader == nextShader && clip.IsOn == nextClip.IsOn;
        if (!sameShader)
        {
            shader = nextShader;
            program = FindProgram(shader, nextClip.IsOn);
            program?.Use(camera);
        }
        if (program is null)
            return false;
        if (nextClip.IsOn && (!sameShader || clip != nextClip))
            program.SetClip(nextClip);
        if (!sameShader || material != next)
        {
            program.SetNumbers(next);
            program.SetPictures(next, pictures);
        }
        (material, clip) = (next, nextClip);
        return true;
    }

    /// <summary>A figure that nothing tints looks like a sprite, and costs less where no graphics card helps.</summary>
    private static string PlainestShaderOf(Material material) => material is { Shader: "figure", IsAtDefaults: true } ? "sprite" : material.Shader;

    private ShaderProgram? FindProgram(string shader, bool clipped)
    {
        if (!programs.TryGetValue((shader, clipped), out var found))
            programs[(shader, clipped)] = found = ShaderProgram.Compile(shader, clipped);
        return found;
    }

    private Texture PassThrough(Material effect, int width, int height)
    {
        var (shown, next) = canvas!.Value;
        if (effect.Shader == "blur")
        {
            // A soft picture needs few points, and a machine without a graphics card thanks for it.
            // Once in fine steps and once in coarse ones.
            var (first, second) = Pair(ref small, Math.Max(1, width / BlurCoarseness), Math.Max(1, height / BlurCoarseness));
            Copy(shown, effect, first, width, height);
            Copy(first, effect, second, width, height);
            Copy(second, plainCopy, next, width, height);
        }
        else
        {
            Copy(shown, effect, next, width, height);
        }
        canvas = (next, shown);
        return next;
    }

    private static (Texture First, Texture Second) Pair(ref (Texture First, Texture Second)? pair, int width, int height)
    {
        if (pair is { } held && held.First.Width == width && held.First.Height == height)
            return held;
        pair?.First.Destroy();
        pair?.Second.Destroy();
        var made = (Texture.ForCamera("canvas", width, height), Texture.ForCamera("canvas", width, height));
        pair = made;
        return made;
    }

    /// <summary>Draws a whole picture over another one through a material.</summary>
    private void Copy(Texture from, Material through, Texture? to, int width, int height)
    {
        Begin(to, new Vector4(0, 0, 1, 1), width, height);
        Rlgl.DisableColorBlend();
        Pass(from, through, to is null ? Matrix4x4.Identity : upsideDown);
        Rlgl.EnableColorBlend();
    }

    private void Pass(Texture from, Material through, in Matrix4x4 area)
    {
        if (FindProgram(through.Shader, false) is not { } way)
            return;
        wholeCorners.Upload(wholePicture);
        way.Use(area);
        way.SetNumbers(through);
        way.SetPixelSize(from.Width, from.Height);
        way.SetPictures(through, pictures, from);
        Rlgl.DrawVertexArrayElements(0, wholePicture.IndexCount, null);
        Calls++;
    }

    private static Frame WholePicture()
    {
        var white = uint.MaxValue;
        return Frame.Of(
            [new Vertex(-1, -1, 0, 0, 1, white), new Vertex(-1, 1, 0, 0, 0, white), new Vertex(1, 1, 0, 1, 0, white), new Vertex(1, -1, 0, 1, 1, white)],
            [0, 1, 2, 0, 2, 3]);
    }
}
