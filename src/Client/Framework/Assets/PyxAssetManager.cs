using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// Loads by path everything that is no part of a scene: from downloaded bundles, and else from what came with the
/// program. What was loaded stays for a while after its last use.
/// </summary>
public sealed partial class PyxAssetManager : SingletonBase<PyxAssetManager>
{
    public const int MAX_WORKER_NUM = 2;

    private const string BundlePrefix = "asset/";
    private const string RefusedPrefix = "Assets/";

    private readonly PyxCoroutineExecuter worker = new();
    private readonly Dictionary<string, PyxAssetData> _assetList = [];
    private int _workerCount;

    /// <summary>The name of the object that a bundle is called after; null for a path outside the bundles.</summary>
    public static string? GetAssetName(string path) =>
        path.StartsWith(BundlePrefix, StringComparison.Ordinal) ? path[(path.LastIndexOf('/') + 1)..] : null;

    /// <summary>Starts or joins the load of a path. Null for a path that is never loaded.</summary>
    public PyxAssetRequest? LoadObjectAsync<T>(string path) where T : class
    {
        if (!_assetList.TryGetValue(path, out var entry))
            return LoadResource<T>(path)?.requestObj;
        if (entry.requestObj is not null || entry.state != eAssetState.Downloaded)
            return entry.requestObj;
        entry.requestObj = new PyxAssetRequest();
        worker.AddParalleledTask(coLoadBundle(entry, entry.requestObj));
        return entry.requestObj;
    }

    /// <summary>Loads at once. Null while somebody else's load of the same path still runs.</summary>
    public T? LoadObject<T>(string path, string? name = null) where T : class
    {
        if (!_assetList.TryGetValue(path, out var entry))
            return LoadResource<T>(path)?.requestObj!.GetAsset<T>(name);
        if (entry.requestObj is null && entry.state == eAssetState.Downloaded)
        {
            entry.requestObj = new PyxAssetRequest();
            entry.assetBundle = ReadCached(entry, ReadFile(FileOf(entry)));
            entry.requestObj.SetResponse(entry.assetBundle);
        }
        return entry.isDone ? entry.requestObj!.GetAsset<T>(name) : null;
    }

    /// <summary>Loads a path and keeps it for some seconds after its last use.</summary>
    public PyxAssetRequest? PreloadObject<T>(string path, int timeToLive) where T : class
    {
        var request = LoadObjectAsync<T>(path);
        if (_assetList.TryGetValue(path, out var entry))
            entry.ttl = timeToLive * 1000;
        return request;
    }

    /// <summary>False as long as the load runs.</summary>
    public bool TryLoadObject<T>(string path, string? name, out T? asset) where T : class
    {
        var request = LoadObjectAsync<T>(path);
        asset = request is { isDone: true } ? request.GetAsset<T>(name) : null;
        return request is { isDone: true };
    }

    /// <summary>Lists a bundle of the cache. A newer one takes the place of what was loaded from the old one.</summary>
    public void AddBundle(PyxAssetData entry)
    {
        if (_assetList.TryGetValue(entry.Name, out var old))
            old.assetBundle?.Unload(destroy: false);
        _assetList[entry.Name] = entry;
    }

    /// <summary>A copy of a template under a parent.</summary>
    public SceneObject? InstantiateObject(string path, SceneObject? parent) => LoadObject<SceneObject>(path)?.Copy(parent);

    /// <summary>Releases what nobody has used for its time. Objects that were taken stay alive.</summary>
    public void UnloadAssets()
    {
        foreach (var entry in _assetList.Values.ToArray())
        {
            var expired = entry.isDone && ((entry.Flag & PyxAssetData.ReleaseAtOnce) != 0 || entry.requestObj!.duration >= entry.ttl);
            if (!expired || entry.state is not (eAssetState.Downloaded or eAssetState.Resource))
                continue;
            entry.requestObj = null;
            entry.assetBundle?.Unload(destroy: false);
            entry.assetBundle = null;
            if (entry.state == eAssetState.Resource)
                _assetList.Remove(entry.Name);
        }
        Host.Current.Assets.ReleaseUnused();
    }

    protected override void OnFrame() => worker.Update();

    private PyxAssetData? LoadResource<T>(string path) where T : class
    {
        if (path.StartsWith(RefusedPrefix, StringComparison.Ordinal))
            return null;
        var entry = new PyxAssetData(path) { state = eAssetState.Resource, requestObj = new PyxAssetRequest() };
        _assetList.Add(path, entry);
        var assets = Host.Current.Assets;
        entry.requestObj.SetResponse(GetAssetName(path) is not null && assets.OpenBundle(path) is { } bundle ? bundle : assets.Load<T>(path));
        return entry;
    }

    private IEnumerator coLoadBundle(PyxAssetData entry, PyxAssetRequest request)
    {
        while (_workerCount >= MAX_WORKER_NUM)
            yield return null;
        _workerCount++;
        var file = FileOf(entry);
        var reading = Task.Run(() => ReadFile(file));
        Host.Current.Errands.Note(reading);
        do
            yield return null;
        while (!reading.IsCompleted);
        entry.assetBundle = ReadCached(entry, reading.Result);
        request.SetResponse(entry.assetBundle);
        _workerCount--;
    }
}
