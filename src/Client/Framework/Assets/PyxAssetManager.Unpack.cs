using System.Collections;
using System.IO.Compression;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

// Where the program was installed with an expansion file, its bundles fill the empty cache without any download.
public sealed partial class PyxAssetManager
{
    /// <summary>Files that can't be unpacked are fetched by the download that follows.</summary>
    public IEnumerator UnpackObjects()
    {
        if (AssetPath.Length == 0 || IsCacheExist || OpenExpansion() is not { } archive)
            yield break;
        using (archive)
            yield return coUnpack(archive);
        timesDownloading = 0;
    }

    private static ZipArchive? OpenExpansion()
    {
        if (Host.Current.Device.ExternalStorage is not { Length: > 0 } storage)
            return null;
        return Attempt(() => Directory.GetFiles(Path.Combine(storage, "Android", "obb", Product.BundleID), "main.*.obb") is [.., var last] ? ZipFile.OpenRead(last) : null);
    }

    /// <summary>A copy with the header in front that it lacks; null when it can't be read.</summary>
    private static byte[]? ReadCopy(ZipArchive archive, string name) => Attempt(() =>
    {
        if (archive.GetEntry("assets/" + name) is not { Length: > 0 } entry)
            return null;
        using var whole = new MemoryStream();
        using var copy = entry.Open();
        whole.Write(BUNDLE_HEADER);
        copy.CopyTo(whole);
        return whole.ToArray();
    });

    /// <summary>Under its own name there is only ever a whole file, also after a power cut.</summary>
    private static bool Store(string file, byte[] bytes) => Attempt(() =>
    {
        using (var half = File.Create(file + PyxAssetDownloadHandler.Unfinished))
        {
            half.Write(bytes);
            half.Flush(flushToDisk: true);
        }
        File.Move(file + PyxAssetDownloadHandler.Unfinished, file, overwrite: true);
        return true;
    });

    private static T? Attempt<T>(Func<T> work)
    {
        try
        {
            return work();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            return default;
        }
    }

    private IEnumerator coUnpack(ZipArchive archive)
    {
        (filesDownloading, filesDownloaded, bytesDownloading, bytesDownloaded, timesDownloading) = (1, 0, 0, 0, 0);
        if (ReadCopy(archive, PATCH_INDEX_FILE) is not { } indexBytes)
        {
            filesDownloaded = -1;
            yield break;
        }
        if (ReadIndex(indexBytes) is not { } index)
            yield break;
        var missing = index.Bundles
            .SelectMany(static version => version.Assets.Where(static listed => listed.Size > 0).Select(listed => EntryOf(listed, version.Version)))
            .Where(entry => IsPlain(entry) && !File.Exists(FileOf(entry)))
            .ToList();
        bytesDownloading = missing.Sum(static entry => entry.Size - HeaderLength);
        (filesDownloading, filesDownloaded) = (1 + missing.Count, 1);
        if (missing.Count > 0)
            timesDownloading = unchecked(Time.Ticks - 1) | 1;
        foreach (var entry in missing)
        {
            var file = FileOf(entry);
            var copying = Task.Run(() => ReadCopy(archive, entry.Storage) is { } bytes && bytes.Length == entry.Size && Store(file, bytes));
            Host.Current.Errands.Note(copying);
            while (!copying.IsCompleted)
                yield return null;
            if (!copying.Result)
            {
                filesDownloaded = -1;
                yield break;
            }
            filesDownloaded++;
            bytesDownloaded += entry.Size - HeaderLength;
        }
        if (!Store(IndexFile, indexBytes))
            filesDownloaded = -1;
    }
}
