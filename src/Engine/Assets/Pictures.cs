using System.Buffers;
using System.Runtime.InteropServices;
using Runemarch.Engine.Drawing;
using SkiaSharp;

namespace Runemarch.Engine;

/// <summary>Picture files to textures.</summary>
public static class Pictures
{
    /// <summary>Larger pictures are refused: a few bytes can claim a size that fills the memory.</summary>
    public const int LargestSide = 8192;

    /// <summary>Reads the size now and the pixels when they are first drawn; null for bytes that are no picture.</summary>
    public static Texture? Read(string name, ReadOnlyMemory<byte> file, bool isGray = false)
    {
        using var pinned = file.Pin();
        using var data = Wrap(pinned, file.Length);
        using var codec = SKCodec.Create(data);
        if (codec is null || codec.Info.Width > LargestSide || codec.Info.Height > LargestSide)
        {
            Log.Error("{0} is no picture that can be shown", name);
            return null;
        }
        return new Texture(name, codec.Info.Width, codec.Info.Height, room => isGray ? Gray(Decode(file, room)) : Decode(file, room));
    }

    private static byte[] Decode(ReadOnlyMemory<byte> file, int room)
    {
        using var pinnedFile = file.Pin();
        using var data = Wrap(pinnedFile, file.Length);
        using var codec = SKCodec.Create(data);
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize + room];
        var pinned = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        codec.GetPixels(info, pinned.AddrOfPinnedObject());
        pinned.Free();
        return pixels;
    }

    /// <summary>As bright as before, without a colour.</summary>
    private static byte[] Gray(byte[] pixels)
    {
        foreach (ref var pixel in MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()))
        {
            var light = ((pixel & 0xFF) * 77 + (pixel >> 8 & 0xFF) * 151 + (pixel >> 16 & 0xFF) * 28) >> 8;
            pixel = pixel & 0xFF000000 | light * 0x010101;
        }
        return pixels;
    }

    /// <summary>The file's own bytes: atlases are too large to copy them for a look at their size.</summary>
    private static unsafe SKData Wrap(MemoryHandle pinned, int length) => SKData.Create((nint)pinned.Pointer, length);
}
