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
    public static Texture? Read(string name, ReadOnlyMemory<byte> file)
    {
        using var data = SKData.CreateCopy(file.Span);
        using var codec = SKCodec.Create(data);
        if (codec is null || codec.Info.Width > LargestSide || codec.Info.Height > LargestSide)
        {
            Log.Error("{0} is no picture that can be shown", name);
            return null;
        }
        return new Texture(name, codec.Info.Width, codec.Info.Height, () => Decode(file));
    }

    public static byte[] Decode(ReadOnlyMemory<byte> file)
    {
        using var data = SKData.CreateCopy(file.Span);
        using var codec = SKCodec.Create(data);
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        var pinned = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        codec.GetPixels(info, pinned.AddrOfPinnedObject());
        pinned.Free();
        return pixels;
    }
}
