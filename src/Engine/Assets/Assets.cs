namespace Runemarch.Engine;

/// <summary>
/// What the program brings along: built-in objects by path, in one bundle, and a folder of bundles named by path ("asset/map/…").
/// Missing is null, never an error.
/// </summary>
public sealed class Assets
{
    private readonly Dictionary<string, Bundle?> opened = [];
    private readonly Dictionary<string, WeakReference<Bundle>> released = [];

    public Bundle? BuiltIn { get; set; }

    /// <summary>Folder of the bundles that belong to the program; empty when there is none.</summary>
    public string BundleFolder { get; set; } = "";

    /// <summary>Opens the content that a build made.</summary>
    public void Open(string contentFolder)
    {
        BuiltIn = Bundle.Open(Path.Combine(contentFolder, "built-in.bundle"));
        BundleFolder = Path.Combine(contentFolder, "bundles");
    }

    /// <summary>A built-in object by its path.</summary>
    public T? Load<T>(string path) where T : class
    {
        if (BuiltIn?.Load<T>(path) is { } found)
            return found;
        // "asset/map/meadow" is a bundle; the object in it has the bundle's last name.
        return path.StartsWith("asset/", StringComparison.Ordinal)
            ? OpenBundle(path)?.Load<T>(path[(path.LastIndexOf('/') + 1)..]) ?? OpenBundle(path)?.First<T>()
            : null;
    }

    /// <summary>A bundle of the program by its path, opened once.</summary>
    public Bundle? OpenBundle(string path)
    {
        if (opened.TryGetValue(path, out var bundle))
            return bundle;
        if (released.Remove(path, out var weak) && weak.TryGetTarget(out bundle))
            return opened[path] = bundle;
        var file = FileOf(path);
        return opened[path] = file is not null && File.Exists(file) ? Bundle.Open(file) : null;
    }

    /// <summary>From now on objects and bundles live only as long as somebody holds them, until they are asked for again.</summary>
    public void ReleaseUnused()
    {
        BuiltIn?.ReleaseUnused();
        foreach (var (path, bundle) in opened)
        {
            if (bundle is not null)
                released[path] = new WeakReference<Bundle>(bundle);
        }
        opened.Clear();
    }

    /// <summary>The file of a bundle path; null for a path that would leave the folder.</summary>
    public string? FileOf(string path)
    {
        if (BundleFolder.Length == 0 || path.Length == 0 || path.Contains("..", StringComparison.Ordinal) || path.Contains('\\') || Path.IsPathRooted(path))
            return null;
        return Path.Combine(BundleFolder, path + ".bundle");
    }
}
