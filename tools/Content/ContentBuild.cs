using System.Collections.Concurrent;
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
    private int writtenFiles;

    /// <summary>In order: later sources may refer to what earlier ones made.</summary>
    public static IContentSource[] AllSources =>
    [
        new Beside(new Art.ArtSource(), new Sound.ScoreSource()),
        new Templates.TemplateSource(),
        new Design.DesignSource(),
        new SetupSource(),
        new ReplaySource(),
        new Code.CodeCheck(),
    ];

    public string SourceFolder { get; } = Path.Combine(root, "content");

    public List<string> Errors { get; } = [];

    /// <summary>The design tables, once they are read.</summary>
    public Dictionary<string, Design.DesignTable> Tables { get; set; } = [];

    public int ObjectCount => bundles.Values.Sum(static bundle => bundle.Count);

    public int WrittenFiles => writtenFiles;

    public void Run(IEnumerable<IContentSource> sources)
    {
        try
        {
            foreach (var source in sources)
                source.Build(this);
            if (Errors.Count == 0)
                Write();
        }
        catch (Exception exception) when (RefusalOf(exception) is { } refusal)
        {
            Error(refusal.Message);
        }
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
        // Pictures and sounds are made on several cores.
        lock (bundles)
        {
            if (!bundles.TryGetValue(bundle, out var objects))
                bundles[bundle] = objects = new SortedDictionary<string, (string, byte[])>(StringComparer.Ordinal);
            if (!objects.TryAdd(name, (kind, data)))
                Error($"Two sources make {bundle}/{name}: rename one.");
        }
    }

    /// <param name="file">Below the project's root, with "/" between its steps.</param>
    public void Error(string file, int line, string message) => Error($"{file}:{line}: {message}");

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
        WriteWhole(file, stream => stream.Write(result));
        return result;
    }

    /// <summary>Works on all cores, each taking the next item as soon as it is free: give the longest first.</summary>
    public static void OnAllCores<T>(IEnumerable<T> items, Action<T> work) =>
        Parallel.ForEach(Partitioner.Create(items, EnumerablePartitionerOptions.NoBuffering), work);

    /// <summary>Whether some source has made the object of a path of its own, "asset/…".</summary>
    public bool Holds(string path) => bundles.ContainsKey(path);

    /// <summary>Whether some source has made the object of any path.</summary>
    public bool Has(string path) => Holds(path) || bundles.GetValueOrDefault(BuiltInBundle)?.ContainsKey(path) == true;

    public IEnumerable<(string Path, byte[] Data)> ObjectsOf(string kind) =>
        from bundle in bundles.Values from entry in bundle where entry.Value.Kind == kind select (entry.Key, entry.Value.Data);

    /// <summary>What was built so far, for sources that refer to it.</summary>
    public Assets AssetsSoFar()
    {
        var builtIn = bundles.TryGetValue(BuiltInBundle, out var objects) ? objects : [];
        // Room for the names, too: to grow it would copy all the pictures.
        var bytes = new MemoryStream(builtIn.Sum(static entry => entry.Value.Data.Length + entry.Key.Length + 32));
        Bundle.Write(bytes, Listed(builtIn));
        return new Assets { BuiltIn = Bundle.Read(BuiltInBundle, bytes.GetBuffer().AsMemory(0, (int)bytes.Length)) };
    }

    private static IEnumerable<(string Name, string Kind, byte[] Data)> Listed(SortedDictionary<string, (string Kind, byte[] Data)> objects) =>
        objects.Select(static entry => (entry.Key, entry.Value.Kind, entry.Value.Data));

    private void Error(string message)
    {
        lock (Errors)
            Errors.Add(message);
    }

    private void Write()
    {
        OnAllCores(bundles, bundle => Write(FileOf(bundle.Key), stream => Bundle.Write(stream, Listed(bundle.Value))));
        RemoveOthers(Path.GetFullPath(target), bundles.Keys.Select(FileOf).ToHashSet());
        RemoveOthers(cache, usedCacheFiles);
    }

    /// <summary>As the system itself writes it when it lists the folder: by that name what is no longer wanted is told apart.</summary>
    private string FileOf(string bundle) => Path.GetFullPath(bundle == BuiltInBundle
        ? Path.Combine(target, BuiltInBundle + ".bundle")
        : Path.Combine(target, "bundles", bundle + ".bundle"));

    private void Write(string file, Action<Stream> write)
    {
        if (File.Exists(file))
        {
            using var known = new SameBytes(file);
            write(known);
            if (known.IsSame)
                return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        WriteWhole(file, write);
        Interlocked.Increment(ref writtenFiles);
    }

    private static void WriteWhole(string file, Action<Stream> write)
    {
        var half = $"{file}.{Environment.ProcessId}.new";
        try
        {
            using (var stream = File.Create(half))
                write(stream);
            File.Move(half, file, true);
        }
        catch
        {
            File.Delete(half);
            throw;
        }
    }

    /// <summary>What the system said when it refused to read or write: a full disk, another user's folder. Of several cores one will do.</summary>
    private static Exception? RefusalOf(Exception exception) => exception switch
    {
        IOException or UnauthorizedAccessException => exception,
        AggregateException several => several.InnerExceptions.Select(RefusalOf).FirstOrDefault(static found => found is not null),
        _ => null,
    };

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

    /// <summary>Sources that need nothing of each other.</summary>
    private sealed class Beside(params IContentSource[] sources) : IContentSource
    {
        public void Build(ContentBuild build) => Parallel.ForEach(sources, source => source.Build(build));
    }
}
