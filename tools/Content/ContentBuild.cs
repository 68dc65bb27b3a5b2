using System.Security.Cryptography;
using System.Text;
using Runemarch.Engine;

namespace Runemarch.Tools.Content;

/// <summary>A kind of source under content/ that becomes objects in bundles.</summary>
public interface IContentSource
{
    void Build(ContentBuild build);
}

/// <summary>
/// Makes everything a player sees, hears or reads out of its sources. What didn't change comes from the cache,
/// a fault is one line that names file and line, and with a fault nothing is written.
/// </summary>
public sealed class ContentBuild(string root, string target, string cache)
{
    public const string BuiltInBundle = "built-in";

    private readonly SortedDictionary<string, SortedDictionary<string, (string Kind, byte[] Data)>> bundles = new(StringComparer.Ordinal);
    private readonly HashSet<string> usedCacheFiles = [];

    /// <summary>In order: later sources may refer to what earlier ones made.</summary>
    public static IContentSource[] AllSources =>
    [
        new Art.ArtSource(),
        new Sound.ScoreSource(),
        new Templates.TemplateSource(),
        new Design.DesignSource(),
        new SetupSource(),
    ];

    public string SourceFolder { get; } = Path.Combine(root, "content");

    public List<string> Errors { get; } = [];

    public int ObjectCount => bundles.Values.Sum(static bundle => bundle.Count);

    public int WrittenFiles { get; private set; }

    public void Run(IEnumerable<IContentSource> sources)
    {
        foreach (var source in sources)
            source.Build(this);
        if (Errors.Count == 0)
            Write();
    }

    /// <summary>Adds an object by its path: "asset/…" lies in a bundle of its own, all else is built in.</summary>
    public void Add(string path, string kind, byte[] data)
    {
        if (path.StartsWith("asset/", StringComparison.Ordinal))
            Add(path, path[(path.LastIndexOf('/') + 1)..], kind, data);
        else
            Add(BuiltInBundle, path, kind, data);
    }

    /// <summary>Adds an object to a bundle that holds several.</summary>
    public void Add(string bundle, string name, string kind, byte[] data)
    {
        if (!bundles.TryGetValue(bundle, out var objects))
            bundles[bundle] = objects = new SortedDictionary<string, (string, byte[])>(StringComparer.Ordinal);
        if (!objects.TryAdd(name, (kind, data)))
            Errors.Add($"Two sources make {bundle}/{name}: rename one.");
    }

    /// <param name="file">Below the project's root, with "/" between its steps.</param>
    public void Error(string file, int line, string message)
    {
        // Pictures are drawn on several cores.
        lock (Errors)
            Errors.Add($"{file}:{line}: {message}");
    }

    /// <summary>A source file as messages name it.</summary>
    public string NameOf(string path) => Path.GetRelativePath(root, path).Replace('\\', '/');

    /// <summary>All files of a folder below content/, in a fixed order.</summary>
    public IEnumerable<string> Files(string folder, string pattern)
    {
        var path = Path.Combine(SourceFolder, folder);
        return Directory.Exists(path)
            ? Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            : [];
    }

    /// <summary>The files of a part of this very program.</summary>
    public IEnumerable<string> SourceOf(string part)
    {
        var path = Path.Combine(root, "tools/Content", part);
        return Directory.Exists(path) ? Directory.EnumerateFiles(path, "*.cs").Order(StringComparer.Ordinal) : [];
    }

    /// <summary>The result of a slow step: from the cache while neither its inputs nor the program that makes it changed.</summary>
    public byte[] Cached(string step, IEnumerable<byte[]> inputs, Func<byte[]> make)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes(step));
        foreach (var input in inputs)
        {
            hash.AppendData(BitConverter.GetBytes(input.Length));
            hash.AppendData(input);
        }
        var file = Path.Combine(cache, Convert.ToHexString(hash.GetHashAndReset(), 0, 16));
        lock (usedCacheFiles)
            usedCacheFiles.Add(file);
        if (File.Exists(file))
            return File.ReadAllBytes(file);
        var result = make();
        Directory.CreateDirectory(cache);
        WriteWhole(file, result);
        return result;
    }

    /// <summary>Whether some source has made the object of a path of its own, "asset/…".</summary>
    public bool Holds(string path) => bundles.ContainsKey(path);

    public IEnumerable<(string Path, byte[] Data)> ObjectsOf(string kind) =>
        from bundle in bundles.Values from entry in bundle where entry.Value.Kind == kind select (entry.Key, entry.Value.Data);

    /// <summary>What was built so far, for sources that refer to it.</summary>
    public Assets AssetsSoFar()
    {
        var assets = new Assets { BuiltIn = Bundle.Read(BuiltInBundle, BytesOf(BuiltInBundle)) };
        return assets;
    }

    public byte[] BytesOf(string bundle) => Bundle.Write(bundles.TryGetValue(bundle, out var objects)
        ? objects.Select(static entry => (entry.Key, entry.Value.Kind, entry.Value.Data))
        : []);

    private void Write()
    {
        var wanted = new HashSet<string>();
        foreach (var name in bundles.Keys)
        {
            var file = name == BuiltInBundle
                ? Path.Combine(target, BuiltInBundle + ".bundle")
                : Path.Combine(target, "bundles", name + ".bundle");
            wanted.Add(file);
            var data = BytesOf(name);
            if (File.Exists(file) && new FileInfo(file).Length == data.Length && File.ReadAllBytes(file).AsSpan().SequenceEqual(data))
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            WriteWhole(file, data);
            WrittenFiles++;
        }
        RemoveOthers(target, wanted);
        RemoveOthers(cache, usedCacheFiles);
    }

    private static void WriteWhole(string file, byte[] data)
    {
        var half = $"{file}.{Environment.ProcessId}.new";
        File.WriteAllBytes(half, data);
        File.Move(half, file, true);
    }

    private static void RemoveOthers(string folder, HashSet<string> wanted)
    {
        if (!Directory.Exists(folder))
            return;
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            if (!wanted.Contains(file) && !file.EndsWith(".new", StringComparison.Ordinal))
                File.Delete(file);
        }
    }
}
