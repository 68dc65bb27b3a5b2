/*
 * Exports built sounds as 16-bit WAV files. WriteAll picks clips by the last part of their path,
 * and Write puts a 44-byte header before the samples. Two sounds with the same last part share one
 * file, and the later one replaces the earlier.
 */
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Sound;

/// <summary>Sounds as files that any player opens, for whoever composes.</summary>
public static class WaveFile
{
    /// <summary>Writes the built sounds of these names, or all of them, into a folder.</summary>
    public static void WriteAll(ContentBuild build, string[] names, string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var (path, data) in build.ObjectsOf(AssetKinds.Sound))
        {
            var name = path[(path.LastIndexOf('/') + 1)..];
            // An empty list of names picks every sound; a clip that reads as null is skipped.
            if ((names.Length == 0 || names.Contains(name)) && SoundClip.Read(name, data) is { } clip)
                Write(clip, Path.Combine(folder, name + ".wav"));
        }
    }

    private static void Write(SoundClip clip, string path)
    {
        const int headerLength = 44;
        const int bytes = sizeof(short);
        using var writer = new BinaryWriter(File.Create(path));
        var length = clip.Samples.Length * bytes;
        writer.Write("RIFF"u8);
        // The size leaves out its own eight leading bytes: 36 plus the samples.
        writer.Write(headerLength - 8 + length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)clip.Channels);
        writer.Write(clip.Rate);
        writer.Write(clip.Rate * clip.Channels * bytes);
        writer.Write((short)(clip.Channels * bytes));
        writer.Write((short)(bytes * 8));
        writer.Write("data"u8);
        writer.Write(length);
        // Without the clamp, a sample beyond 1 wouldn't fit a short. 1 becomes 32767, -1 becomes
        // -32767.
        foreach (var sample in clip.Samples)
            writer.Write((short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }
}
