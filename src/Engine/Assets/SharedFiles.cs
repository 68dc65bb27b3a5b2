using System.Buffers;
using System.IO.MemoryMappedFiles;

namespace Runemarch.Engine;

/// <summary>The bytes of a file lie in the memory once, however many games of this process read it. Nobody writes into them.</summary>
internal static class SharedFiles
{
    private const int LargestWhole = 1 << 22;

    private static readonly Dictionary<(string Path, long Length, DateTime Written), WeakReference<byte[]>> known = [];
    private static readonly Dictionary<(string Path, long Length, DateTime Written), MappedFile> mapped = [];

    public static ReadOnlyMemory<byte> Read(string path)
    {
        var file = new FileInfo(path);
        var key = (file.FullName, file.Length, file.LastWriteTimeUtc);
        // A game and its server start at the same moment: the second waits for the first one's bytes.
        lock (known)
        {
            // Windows lets nobody replace a mapped file, and a content build does so while the game runs.
            if (file.Length > LargestWhole && !OperatingSystem.IsWindows())
                return (mapped.GetValueOrDefault(key) ?? (mapped[key] = new MappedFile(path, (int)file.Length))).Memory;
            if (known.TryGetValue(key, out var weak) && weak.TryGetTarget(out var bytes))
                return bytes;
            bytes = File.ReadAllBytes(path);
            known[key] = new WeakReference<byte[]>(bytes);
            return bytes;
        }
    }

    /// <summary>Only those pages are read that somebody looks at. It lasts as long as the program: the system takes back what nobody uses.</summary>
    private sealed unsafe class MappedFile : MemoryManager<byte>
    {
        private readonly byte* first;
        private readonly int length;

        public MappedFile(string path, int length)
        {
            using var file = MemoryMappedFile.CreateFromFile(path, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
            file.CreateViewAccessor(0, length, MemoryMappedFileAccess.Read).SafeMemoryMappedViewHandle.AcquirePointer(ref first);
            this.length = length;
        }

        public override Span<byte> GetSpan() => new(first, length);

        public override MemoryHandle Pin(int elementIndex = 0) => new(first + elementIndex, default, this);

        public override void Unpin()
        {
        }

        protected override void Dispose(bool disposing)
        {
        }
    }
}
