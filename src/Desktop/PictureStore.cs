using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>The engine's pictures on the graphics card; one goes when its picture is destroyed or forgotten.</summary>
internal sealed unsafe class PictureStore
{
    private const int MostLeftover = 64 << 20;

    private readonly List<(Texture Picture, Task<byte[]> Pixels)> expected = [];
    private readonly ConditionalWeakTable<Texture, Held> held = [];
    private readonly List<Held> all = [];
    private readonly uint white = Point(uint.MaxValue);
    private readonly uint nothing = Point(0);
    private int looked;
    private long leftover;
    private byte[] upload = [];

    /// <summary>
    /// A window that is lower than the art is fine has pictures drawn from smaller copies, which keep thin lines whole.
    /// Others do without: a machine that draws in software pays a third more for them.
    /// </summary>
    public bool Shrinks { get; set; }

    /// <summary>How many pictures nobody had begun to unpack when a frame needed them.</summary>
    public int UnpackedInFrames { get; private set; }

    public int Count => all.Count;

    /// <summary>Its number on the card, sent anew as far as it changed. None is a white point, a destroyed one shows nothing.</summary>
    public uint Find(Texture? picture)
    {
        if (picture is not { IsDestroyed: false })
            return picture is null ? white : nothing;
        if (!held.TryGetValue(picture, out var copy))
        {
            copy = picture.IsForCamera ? LoadForCamera(picture) : TryLoad(picture);
            held.Add(picture, copy);
            all.Add(copy);
        }
        else if (copy.Version != picture.Version)
        {
            Update(picture, copy);
        }
        // Glyphs are drawn as large as they are shown.
        if (copy.Shrinks != Shrinks && picture is { Smooth: true, IsForCamera: false, StartsEmpty: false })
            SetShrinking(picture, copy);
        return copy.Picture;
    }

    /// <summary>Unpacked beside the game, a picture spares the frame that first shows it the work. Its smaller copies follow it.</summary>
    public static byte[] Unpack(Func<int, byte[]> reader, int width, int height)
    {
        var pixels = reader(SmallerCopies.LengthOf(width, height));
        Multiply(pixels, width * height * 4);
        SmallerCopies.Append(pixels, width, height);
        return pixels;
    }

    public void Expect(Texture picture, Task<byte[]> pixels) => expected.Add((picture, pixels));

    /// <summary>Whether it can be drawn at once. One that isn't unpacked yet is from now on, beside the game.</summary>
    public bool IsReady(Texture? picture)
    {
        if (picture is not { IsDestroyed: false, StartsEmpty: false, Reader: { } reader } || held.TryGetValue(picture, out _))
            return true;
        if (expected.Find(entry => entry.Picture == picture).Pixels is { } pixels)
            return pixels.IsCompleted;
        Expect(picture, Task.Run(() => Unpack(reader, picture.Width, picture.Height)));
        return false;
    }

    /// <summary>Sends the next expected picture that is unpacked; false when there is none. In shares it would take twice as long where no card helps.</summary>
    public bool SendExpected()
    {
        var next = expected.FindIndex(static entry => entry.Pixels.IsCompleted);
        if (next < 0)
            return false;
        var picture = expected[next].Picture;
        Find(picture);
        // One that was destroyed meanwhile is still there.
        TakeExpected(picture);
        return true;
    }

    /// <summary>What a camera draws into to fill the picture.</summary>
    public uint FindBuffer(Texture picture)
    {
        Find(picture);
        return held.TryGetValue(picture, out var copy) ? copy.Buffer : 0;
    }

    /// <summary>Once a frame: looks at a few pictures in turn, whether anybody still has them.</summary>
    public void DropForgotten()
    {
        for (var i = 0; i < 8 && all.Count > 0; i++)
        {
            looked = (looked + 1) % all.Count;
            var copy = all[looked];
            if (copy.Of.TryGetTarget(out var picture) && !picture.IsDestroyed)
                continue;
            if (picture is not null)
                held.Remove(picture);
            if (copy.Buffer != 0)
                Rlgl.UnloadFramebuffer(copy.Buffer);
            Rlgl.UnloadTexture(copy.Picture);
            all[looked] = all[^1];
            all.RemoveAt(all.Count - 1);
        }
    }

    private static uint Point(uint color) => Rlgl.LoadTexture(&color, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);

    /// <summary>A picture that can't be read shows nothing; the game goes on.</summary>
    private Held TryLoad(Texture picture)
    {
        try
        {
            return Load(picture);
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            Log.Error("The picture {0} can't be shown: {1}", picture.Name, exception.Message);
            return new Held(picture, Point(0), 0) { Version = picture.Version };
        }
    }

    private Held Load(Texture picture)
    {
        if (picture.StartsEmpty)
        {
            var empty = new Held(picture, RoomFor(picture), 0);
            Update(picture, empty);
            return empty;
        }
        var ahead = TakeExpected(picture);
        if (picture.Reader is not null && ahead is null)
            UnpackedInFrames++;
        var pixels = picture.Reader is { } reader ? ahead?.Result ?? Unpack(reader, picture.Width, picture.Height) : MultipliedRows(picture, 0, picture.Height);
        var hasSmaller = Shrinks && pixels.Length > picture.Width * picture.Height * 4 && picture.Reader is not null;
        uint id;
        fixed (byte* first = pixels)
            id = RoomFor(picture, first, hasSmaller ? SmallerCopies.LevelsOf(picture.Width, picture.Height) : 1);
        picture.ForgetChanges();
        var copy = new Held(picture, id, 0) { Version = picture.Version, HasSmaller = hasSmaller };
        picture.ReleasePixels();
        CountLeftover(pixels.Length);
        return copy;
    }

    private Task<byte[]>? TakeExpected(Texture picture)
    {
        var at = expected.FindIndex(entry => entry.Picture == picture);
        if (at < 0)
            return null;
        var pixels = expected[at].Pixels;
        expected.RemoveAt(at);
        return pixels;
    }

    /// <summary>
    /// A picture leaves large arrays behind, which the collector doesn't look for while the machine has memory: half a gigabyte
    /// after a walk through the camp.
    /// </summary>
    private void CountLeftover(int bytes)
    {
        leftover += bytes;
        if (leftover < MostLeftover)
            return;
        leftover = 0;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    private static uint RoomFor(Texture picture, byte* pixels = null, int levels = 1)
    {
        var id = Rlgl.LoadTexture(pixels, picture.Width, picture.Height, PixelFormat.UncompressedR8G8B8A8, levels);
        SetLook(id, picture);
        return id;
    }

    private Held LoadForCamera(Texture picture)
    {
        var id = RoomFor(picture);
        var buffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(buffer, id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        return new Held(picture, id, buffer);
    }

    private void Update(Texture picture, Held copy)
    {
        var (from, to) = picture.ChangedRows;
        if (to > from)
        {
            fixed (byte* first = MultipliedRows(picture, from, to))
                Rlgl.UpdateTexture(copy.Picture, 0, from, picture.Width, to - from, PixelFormat.UncompressedR8G8B8A8, first);
        }
        picture.ForgetChanges();
        copy.Version = picture.Version;
        // The smaller copies are out of date now: they are made anew, or no longer used.
        copy.HasSmaller = false;
        if (copy.Shrinks)
            SetShrinking(picture, copy);
    }

    private static void SetLook(uint id, Texture picture)
    {
        var filter = picture.Smooth ? Rlgl.TEXTURE_FILTER_LINEAR : Rlgl.TEXTURE_FILTER_NEAREST;
        var wrap = picture.Repeats ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MIN_FILTER, filter);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MAG_FILTER, filter);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_WRAP_S, wrap);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_WRAP_T, wrap);
    }

    private void SetShrinking(Texture picture, Held copy)
    {
        // Down to half its size a picture shows its own pixels, which is sharper.
        const int sharper = -50;
        copy.Shrinks = Shrinks;
        if (Shrinks && !copy.HasSmaller)
        {
            int levels;
            Rlgl.GenTextureMipmaps(copy.Picture, picture.Width, picture.Height, PixelFormat.UncompressedR8G8B8A8, &levels);
            copy.HasSmaller = true;
        }
        if (Shrinks)
            Rlgl.TextureParameters(copy.Picture, Rlgl.TEXTURE_MIPMAP_BIAS_RATIO, sharper);
        Rlgl.TextureParameters(copy.Picture, Rlgl.TEXTURE_MIN_FILTER, Shrinks ? Rlgl.TEXTURE_FILTER_LINEAR_MIP_NEAREST : Rlgl.TEXTURE_FILTER_LINEAR);
    }

    private byte[] MultipliedRows(Texture picture, int fromRow, int toRow)
    {
        var rows = picture.Pixels.AsSpan(fromRow * picture.Width * 4, (toRow - fromRow) * picture.Width * 4);
        if (upload.Length < rows.Length)
            upload = new byte[rows.Length];
        rows.CopyTo(upload);
        return Multiply(upload, rows.Length);
    }

    /// <summary>Multiplies the colours by alpha: only so edges stay clean between a shape and the empty pixels beside it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static byte[] Multiply(byte[] pixels, int length)
    {
        foreach (ref var pixel in MemoryMarshal.Cast<byte, uint>(pixels.AsSpan(0, length)))
        {
            var alpha = pixel >> 24;
            if (alpha == 0)
                pixel = 0;
            else if (alpha < 255)
                pixel = alpha << 24 | Times(pixel >> 16, alpha) << 16 | Times(pixel >> 8, alpha) << 8 | Times(pixel, alpha);
        }
        return pixels;

        static uint Times(uint color, uint alpha) => ((color & 0xFF) * alpha + 127) / 255;
    }

    private sealed class Held(Texture of, uint picture, uint buffer)
    {
        public readonly WeakReference<Texture> Of = new(of);

        public uint Picture => picture;

        public uint Buffer => buffer;

        public int Version;
        public bool Shrinks;
        public bool HasSmaller;
    }
}
