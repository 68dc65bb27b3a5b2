using System.Buffers.Binary;
using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public sealed partial class PyxAssetManager
{
    public const string PATCH_INDEX_FILE = "00000000000000000000000000000000";
    public const string PATCH_URL_EXT = ".bin";
    public const int FORCE_DOWNLOAD_SIZE = 104857600;

    private const string CacheFolder = "yqf";

    /// <summary>The first bytes of every file in the cache. Files on the patch server come without them.</summary>
    public static readonly byte[] BUNDLE_HEADER = MakeHeader();

    private string? _assetPath;

    // Counters of a running download, shown by the screen that waits for it
    public int filesDownloading { get; set; }

    /// <summary>-1 after a failure that nothing mends.</summary>
    public int filesDownloaded { get; set; }

    public int bytesDownloading { get; set; }

    public int bytesDownloaded { get; set; }

    /// <summary>Ticks at which the running transfer began, never 0; 0 when none runs.</summary>
    public int timesDownloading { get; set; }

    public bool forceDownload { get; set; }

    /// <summary>Folder of the downloaded bundles; empty on a device that keeps no files.</summary>
    public string AssetPath => _assetPath ??= MakeCache();

    /// <summary>The index of the bundles was downloaded once.</summary>
    public bool IsCacheExist => AssetPath.Length > 0 && File.Exists(Path.Combine(AssetPath, PATCH_INDEX_FILE));

    public void DeleteCache()
    {
        if (AssetPath.Length == 0)
            return;
        Directory.Delete(AssetPath, recursive: true);
        _assetPath = MakeCache();
    }

    private static string MakeCache()
    {
        var data = Host.Current.Device.DataFolder;
        return data.Length == 0 ? "" : Attempt(() => Directory.CreateDirectory(Path.Combine(data, CacheFolder)).FullName) ?? "";
    }

    private static byte[] MakeHeader()
    {
        var header = new byte[HeaderLength];
        Encoding.ASCII.GetBytes("RMBNDL1", header);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(8), 1);
        Encoding.ASCII.GetBytes("1.0.0", header.AsSpan(12));
        Encoding.ASCII.GetBytes("1.0.0.0", header.AsSpan(18));
        return header;
    }

    // The name comes from the index: only a plain one leads to a file.
    private string FileOf(PyxAssetData entry) =>
        AssetPath.Length > 0 && entry.Storage.Trim('.', ' ').Length > 0 && !entry.Storage.AsSpan().ContainsAny("/\\:\0")
            ? Path.Combine(AssetPath, entry.Storage)
            : "";

    private static byte[]? ReadFile(string file)
    {
        try
        {
            return file.Length > 0 ? File.ReadAllBytes(file) : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>False for a file that lost its content, as by a power cut.</summary>
    private static bool HasHeader(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            Span<byte> head = stackalloc byte[HeaderLength];
            return stream.ReadAtLeast(head, HeaderLength, throwOnEndOfStream: false) == HeaderLength && head.SequenceEqual(BUNDLE_HEADER);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>A damaged one goes: the next start fetches it again.</summary>
    private Bundle? ReadCached(PyxAssetData entry, byte[]? bytes)
    {
        var bundle = ReadBundle(entry, bytes);
        if (bundle is null && bytes is not null)
        {
            Attempt(() =>
            {
                File.Delete(FileOf(entry));
                return true;
            });
        }
        return bundle;
    }

    private static Bundle? ReadBundle(PyxAssetData entry, byte[]? bytes) =>
        bytes is not null && bytes.AsSpan().StartsWith(BUNDLE_HEADER)
            ? Bundle.Read(entry.Name, bytes.AsMemory(BUNDLE_HEADER.Length))
            : null;
}
