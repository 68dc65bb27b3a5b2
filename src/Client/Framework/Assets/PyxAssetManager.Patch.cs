using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

// Brings the cache up to date with a patch server.
public sealed partial class PyxAssetManager
{
    public const int HeaderLength = 28;

    private string IndexFile => Path.Combine(AssetPath, PATCH_INDEX_FILE);

    /// <summary>
    /// Fetches the index of a patch, and every bundle that is missing or older. All is well when
    /// <see cref="filesDownloaded"/> equals <see cref="filesDownloading"/> afterwards.
    /// </summary>
    /// <param name="host">Address of the patches, ending in "/".</param>
    public IEnumerator CheckAndDownloadObjects(string host, int patch)
    {
        forceDownload = !Host.Current.Device.IsMetered;
        (filesDownloading, filesDownloaded, bytesDownloading, bytesDownloaded, timesDownloading) = (1, 0, 0, 0, 0);
        if (AssetPath.Length == 0)
        {
            // Nothing can be kept here: the program's own content has to do.
            filesDownloaded = filesDownloading;
            yield break;
        }
        // A game that was ended in the middle may have left halves behind.
        foreach (var half in Directory.GetFiles(AssetPath, "*" + PyxAssetDownloadHandler.Unfinished))
            File.Delete(half);
        var index = ReadIndex(IndexFile);
        var localVersion = index?.Newest ?? 0;
        if (localVersion < patch)
        {
            // Beside the old one: that stays true until the files that this one replaces are gone.
            var fresh = IndexFile + ".next";
            var handler = new PyxAssetDownloadHandler(PyxBundleData.AssetName, fresh, 0);
            var transfer = new FileTransfer($"{host}{patch}/{PATCH_INDEX_FILE}{PATCH_URL_EXT}", handler);
            while (!transfer.IsDone && !handler.isError)
                yield return null;
            if (!End(transfer, handler) || ReadIndex(fresh) is not { } next)
                yield break;
            if (!TakeIndex(next, localVersion, fresh))
                yield break;
            index = next;
        }

        Merge(index!, localVersion);
        var missing = FindMissing(localVersion);
        filesDownloading += missing.Count;
        filesDownloaded = 1;
        if (missing.Count == 0)
            yield break;
        while (bytesDownloading >= FORCE_DOWNLOAD_SIZE && !forceDownload)
            yield return null;
        yield return _DownloadFromServer(host, missing);
    }

    private IEnumerator _DownloadFromServer(string host, List<PyxAssetData> downloads)
    {
        timesDownloading = unchecked(Time.Ticks - 1) | 1;
        var flights = new List<(PyxAssetData Entry, FileTransfer Transfer, PyxAssetDownloadHandler Handler)>();
        var complete = 0;
        while (true)
        {
            while (flights.Count < MAX_WORKER_NUM && downloads.Count > 0)
            {
                var entry = downloads[^1];
                downloads.RemoveAt(downloads.Count - 1);
                var handler = new PyxAssetDownloadHandler(entry.Name, FileOf(entry), entry.Size - HeaderLength);
                flights.Add((entry, new FileTransfer($"{host}{entry.version}/{entry.Storage}{PATCH_URL_EXT}", handler), handler));
            }
            if (flights.Count == 0)
                break;

            var ended = flights.FindIndex(static flight => flight.Transfer.IsDone || flight.Handler.isError);
            if (ended < 0)
            {
                bytesDownloaded = complete + flights.Sum(static flight => flight.Handler.bytesReceived);
                yield return null;
                continue;
            }
            var (done, transfer, received) = flights[ended];
            flights.RemoveAt(ended);
            if (!End(transfer, received))
            {
                foreach (var other in flights)
                {
                    other.Transfer.Abort();
                    other.Handler.Done(cancel: true);
                }
                break;
            }
            done.state = eAssetState.Downloaded;
            complete += received.bytesReceived;
            bytesDownloaded = complete;
            filesDownloaded++;
        }
        timesDownloading = 0;
    }

    /// <summary>Keeps or drops a file whose transfer is over; false when it failed.</summary>
    private bool End(FileTransfer transfer, PyxAssetDownloadHandler handler)
    {
        var hasArrived = transfer.HasSucceeded;
        transfer.Abort();
        handler.Done(cancel: !hasArrived);
        if (!handler.isError)
            return true;
        Log.Error("[PyxAssetManager] fail to download : {0}", handler);
        if (handler.isFatalError)
            filesDownloaded = -1;
        return false;
    }

    private static PyxBundleData? ReadIndex(string file) => ReadIndex(ReadFile(file));

    private static PyxBundleData? ReadIndex(byte[]? bytes) =>
        ReadBundle(new PyxAssetData(PyxBundleData.AssetName), bytes) is { } bundle
            ? PyxBundleData.Read(bundle.Load<byte[]>(PyxBundleData.AssetName))
            : null;

    /// <summary>Removes the files that a newer index replaces, and only then lets it count: an old file of the same length must never pass as the new one.</summary>
    private bool TakeIndex(PyxBundleData next, int localVersion, string fresh)
    {
        try
        {
            foreach (var version in next.Bundles)
            {
                foreach (var listed in version.Assets)
                {
                    if (version.Version > localVersion && FileOf(EntryOf(listed, version.Version)) is { Length: > 0 } old)
                        File.Delete(old);
                }
            }
            File.Move(fresh, IndexFile, overwrite: true);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("The index of the bundles can't be stored: {0}", exception.Message);
            filesDownloaded = -1;
            return false;
        }
    }

    private void Merge(PyxBundleData index, int localVersion)
    {
        foreach (var version in index.Bundles)
        {
            foreach (var listed in version.Assets)
            {
                var entry = EntryOf(listed, version.Version);
                if (!IsPlain(entry))
                {
                    Log.Error("The index of the bundles lists a name that leads elsewhere: {0}", entry.Name);
                    continue;
                }
                var known = _assetList.GetValueOrDefault(entry.Name);
                if (known is { state: eAssetState.Downloaded } && known.version >= entry.version)
                    continue;
                if (listed.Size > 0)
                    AddBundle(entry);
                else if (_assetList.Remove(entry.Name) || localVersion < entry.version)
                    File.Delete(FileOf(entry));
            }
        }
    }

    private List<PyxAssetData> FindMissing(int localVersion)
    {
        var missing = new List<PyxAssetData>();
        foreach (var entry in _assetList.Values)
        {
            if (entry.state != eAssetState.Unchecked)
                continue;
            var file = new FileInfo(FileOf(entry));
            if (localVersion >= entry.version && file.Exists && file.Length == entry.Size && HasHeader(file.FullName))
            {
                entry.state = eAssetState.Downloaded;
                continue;
            }
            bytesDownloading += entry.Size - HeaderLength;
            missing.Add(entry);
        }
        return missing;
    }

    private static PyxAssetData EntryOf(PyxBundleEntry listed, int version) => new(BundlePrefix + listed.Name)
    {
        Storage = listed.Storage,
        Flag = listed.Flag,
        Size = listed.Size + HeaderLength,
        version = version,
    };

    /// <summary>Names come from outside: they must stay below "asset/" and in the cache.</summary>
    private bool IsPlain(PyxAssetData entry) =>
        FileOf(entry).Length > 0 && !entry.Name.Contains("..", StringComparison.Ordinal) && !entry.Name.Contains('\\')
            && !entry.Name.Contains(':') && !entry.Name.StartsWith(BundlePrefix + "/", StringComparison.Ordinal);
}
