using System.Collections.Concurrent;

namespace Runemarch.Engine;

/// <summary>The bytes of a file lie in the memory once, however many games of this process read it. Nobody writes into them.</summary>
internal static class SharedFiles
{
    private static readonly ConcurrentDictionary<(string Path, long Length, DateTime Written), WeakReference<byte[]>> known = new();

    public static ReadOnlyMemory<byte> Read(string path)
    {
        var file = new FileInfo(path);
        var key = (file.FullName, file.Length, file.LastWriteTimeUtc);
        if (known.TryGetValue(key, out var weak) && weak.TryGetTarget(out var bytes))
            return bytes;
        bytes = File.ReadAllBytes(path);
        known[key] = new WeakReference<byte[]>(bytes);
        return bytes;
    }
}
