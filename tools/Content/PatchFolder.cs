using System.Security.Cryptography;
using System.Text;
using Runemarch.Client;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Tools.Content;

/// <summary>
/// A folder that any web server can offer to players: what changed with each patch, an index of everything, and the list that
/// tells each version of the program which patch is its own. The first bytes of each file are the client's to add.
/// </summary>
public sealed class PatchFolder(string folder)
{
    private const string ListName = "update.txt";

    private readonly string root = Path.Combine(folder, "android");

    /// <summary>Adds a patch with everything that differs from the one before. Gives its number: the old one when nothing changed.</summary>
    public int Add(string bundleFolder)
    {
        var lines = Lines();
        var before = lines.Count == 0 ? 0 : lines.Values.Max();
        var known = ReadIndex(before).Bundles
            .SelectMany(static version => version.Assets, static (version, asset) => (version.Version, Asset: asset))
            .ToDictionary(static entry => entry.Asset.Name);
        var next = before + 1;
        var listed = new List<(int Version, PyxBundleEntry Asset)>();
        foreach (var file in Directory.EnumerateFiles(bundleFolder, "*.bundle", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var path = Path.GetRelativePath(bundleFolder, file).Replace('\\', '/');
            if (!path.StartsWith("asset/", StringComparison.Ordinal))
                continue;
            var name = path["asset/".Length..^".bundle".Length];
            var bytes = File.ReadAllBytes(file);
            if (known.Remove(name, out var old) && old.Asset.Size == bytes.Length && bytes.AsSpan().SequenceEqual(File.ReadAllBytes(FileOf(old.Version, old.Asset.Storage))))
            {
                listed.Add(old);
                continue;
            }
            var storage = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(name)), 0, 16);
            Write(next, storage, bytes);
            listed.Add((next, new PyxBundleEntry(name, storage, 0, bytes.Length)));
        }
        // What went stays listed without a size, so that players' copies go too.
        foreach (var (version, asset) in known.Values)
            listed.Add(asset.Size == 0 ? (version, asset) : (next, asset with { Size = 0 }));
        if (!listed.Exists(entry => entry.Version == next) && lines.GetValueOrDefault(Product.Version) == before)
            return before;

        var index = new PyxBundleData([.. listed.GroupBy(static entry => entry.Version, static entry => entry.Asset)
            .OrderByDescending(static version => version.Key)
            .Select(static version => new PyxBundleVersion(version.Key, [.. version]))]);
        if (index.Newest < next)
            index = new PyxBundleData([new PyxBundleVersion(next, []), .. index.Bundles]);
        Write(next, PyxAssetManager.PATCH_INDEX_FILE, Bundle.Write([(PyxBundleData.AssetName, AssetKinds.Bytes, index.ToBytes())]));
        lines[Product.Version] = next;
        File.WriteAllLines(Path.Combine(root, ListName), lines.Select(static line => $"{line.Key}\t{line.Value}"));
        return next;
    }

    private SortedDictionary<string, int> Lines()
    {
        var list = Path.Combine(root, ListName);
        var lines = new SortedDictionary<string, int>(StringComparer.Ordinal);
        foreach (var line in File.Exists(list) ? File.ReadAllLines(list) : [])
        {
            if (line.Split('\t') is [var version, var number])
                lines[version] = int.Parse(number);
        }
        return lines;
    }

    private PyxBundleData ReadIndex(int version)
    {
        if (version == 0)
            return new PyxBundleData([]);
        var file = FileOf(version, PyxAssetManager.PATCH_INDEX_FILE);
        return PyxBundleData.Read(Bundle.Open(file)?.Load<byte[]>(PyxBundleData.AssetName))
            ?? throw new InvalidDataException($"{file} is no index: restore it, or begin a new folder.");
    }

    private void Write(int version, string storage, byte[] bytes)
    {
        Directory.CreateDirectory(Path.Combine(root, version.ToString()));
        File.WriteAllBytes(FileOf(version, storage), bytes);
    }

    private string FileOf(int version, string storage) => Path.Combine(root, version.ToString(), storage + PyxAssetManager.PATCH_URL_EXT);
}
