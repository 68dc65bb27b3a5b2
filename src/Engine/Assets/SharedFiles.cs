namespace Runemarch.Engine;

/// <summary>The bytes of a file lie in the memory once, however many games of this process read it. Nobody writes into them.</summary>
internal static class SharedFiles
{
    private static readonly Dictionary<(string Path, long Length, DateTime Written), WeakReference<byte[]>> known = [];

    public static ReadOnlyMemory<byte> Read(string path)
    {
        var file = new FileInfo(path);
        var key = (file.FullName, file.Length, file.LastWriteTimeUtc);
        // A game and its server start at the same moment: the second waits for the first one's bytes.
        lock (known)
        {
            if (known.TryGetValue(key, out var weak) && weak.TryGetTarget(out var bytes))
                return bytes;
            bytes = File.ReadAllBytes(path);
            known[key] = new WeakReference<byte[]>(bytes);
            return bytes;
        }
    }
}
