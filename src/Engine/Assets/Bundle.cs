using System.Buffers.Binary;
using System.Text;

namespace Runemarch.Engine;

/// <summary>One named object in a bundle and where its bytes lie.</summary>
public readonly record struct BundleEntry(string Name, string Kind, int Offset, int Length);

/// <summary>
/// A container of named, typed objects in one file. Objects are made when first asked for and kept;
/// a damaged entry is one log line, never more.
/// </summary>
public sealed class Bundle
{
    private const uint Mark = 0x31424D52; // "RMB1"
    private const int LargestCount = 1 << 20;

    private readonly ReadOnlyMemory<byte> data;
    private readonly Dictionary<string, BundleEntry> entries;
    private readonly Dictionary<string, object?> made = [];
    private readonly Dictionary<string, WeakReference<object>> released = [];

    private Bundle(string name, ReadOnlyMemory<byte> data, Dictionary<string, BundleEntry> entries)
    {
        Name = name;
        this.data = data;
        this.entries = entries;
    }

    public string Name { get; }

    public IReadOnlyCollection<BundleEntry> Entries => entries.Values;

    /// <summary>Opens a bundle file; null (and a log line) when it is missing or damaged.</summary>
    public static Bundle? Open(string path)
    {
        try
        {
            return Read(Path.GetFileName(path), SharedFiles.Read(path));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warn("Bundle {0} can't be read: {1}", path, exception.Message);
            return null;
        }
    }

    public static Bundle? Read(string name, ReadOnlyMemory<byte> data)
    {
        var entries = new Dictionary<string, BundleEntry>();
        if (ReadEntries(data.Span, entries))
            return new Bundle(name, data, entries);
        Log.Error("{0} is no bundle, or a damaged one", name);
        return null;
    }

    /// <summary>The bytes of a bundle with these objects.</summary>
    public static byte[] Write(IEnumerable<(string Name, string Kind, byte[] Data)> objects)
    {
        using var bytes = new MemoryStream();
        Write(bytes, objects);
        return bytes.ToArray();
    }

    public static void Write(Stream target, IEnumerable<(string Name, string Kind, byte[] Data)> objects)
    {
        var all = objects.OrderBy(static o => o.Name, StringComparer.Ordinal).ToArray();
        using var writer = new BinaryWriter(target, Encoding.UTF8, true);
        writer.Write(Mark);
        writer.Write(all.Length);
        foreach (var (name, kind, data) in all)
        {
            writer.Write(name);
            writer.Write(kind);
            writer.Write(data.Length);
        }
        foreach (var (_, _, data) in all)
            writer.Write(data);
    }

    public bool Has(string name) => entries.ContainsKey(name);

    /// <summary>The object of that name, or null.</summary>
    public T? Load<T>(string name) where T : class => Load(name) as T;

    public object? Load(string name)
    {
        if (released.Remove(name, out var weak) && weak.TryGetTarget(out var stillUsed))
            made[name] = stillUsed;
        if (made.TryGetValue(name, out var known))
            return known is EngineObject { IsDestroyed: true } ? null : known;
        if (!entries.TryGetValue(name, out var entry))
            return null;
        object? thing = null;
        try
        {
            thing = AssetKinds.Make(entry.Kind, name, BytesOf(entry));
        }
        catch (Exception exception)
        {
            Log.Error("{0} in {1} can't be read: {2}", name, Name, exception.Message);
        }
        made[name] = thing;
        return thing;
    }

    /// <summary>The first object of a type, in the order of names.</summary>
    public T? First<T>() where T : class
    {
        foreach (var name in entries.Keys)
        {
            if (Load(name) is T found)
                return found;
        }
        return null;
    }

    /// <summary>Lets go of the objects that were made. One that is still in use elsewhere stays the only one of its name; the others are made anew when asked for.</summary>
    public void ReleaseUnused()
    {
        foreach (var (name, thing) in made)
        {
            if (thing is not null)
                released[name] = new WeakReference<object>(thing);
        }
        made.Clear();
    }

    /// <summary>Forgets what was made, and destroys it too when nothing may keep it.</summary>
    public void Unload(bool destroy)
    {
        ReleaseUnused();
        foreach (var weak in released.Values)
        {
            if (destroy && weak.TryGetTarget(out var thing))
                (thing as IUnloadable)?.Unload();
        }
        released.Clear();
    }

    private ReadOnlyMemory<byte> BytesOf(BundleEntry entry)
    {
        var bytes = data.Slice(entry.Offset, entry.Length);
        if (entry.Kind != AssetKinds.GrayAtlas)
            return bytes;
        var colored = entries[Encoding.UTF8.GetString(bytes.Span)];
        return data.Slice(colored.Offset, colored.Length);
    }

    private static bool ReadEntries(ReadOnlySpan<byte> data, Dictionary<string, BundleEntry> entries)
    {
        if (data.Length < 8 || BinaryPrimitives.ReadUInt32LittleEndian(data) != Mark)
            return false;
        var count = BinaryPrimitives.ReadInt32LittleEndian(data[4..]);
        if (count is < 0 or > LargestCount)
            return false;
        var at = 8;
        var found = new List<(string Name, string Kind, int Length)>(Math.Min(count, 4096));
        for (var i = 0; i < count; i++)
        {
            if (!ReadText(data, ref at, out var name) || !ReadText(data, ref at, out var kind) || at + 4 > data.Length)
                return false;
            var length = BinaryPrimitives.ReadInt32LittleEndian(data[at..]);
            at += 4;
            if (length < 0)
                return false;
            found.Add((name, kind, length));
        }
        foreach (var (name, kind, length) in found)
        {
            if (length > data.Length - at)
                return false;
            entries[name] = new BundleEntry(name, kind, at, length);
            at += length;
        }
        return true;
    }

    private static bool ReadText(ReadOnlySpan<byte> data, ref int at, out string text)
    {
        text = "";
        var (length, shift) = (0, 0);
        while (true)
        {
            if (at >= data.Length || shift > 14)
                return false;
            var part = data[at++];
            length |= (part & 0x7F) << shift;
            shift += 7;
            if (part < 0x80)
                break;
        }
        if (length > data.Length - at)
            return false;
        text = Encoding.UTF8.GetString(data.Slice(at, length));
        at += length;
        return true;
    }
}

/// <summary>Something taken from a bundle that frees its memory when the bundle goes with all it gave.</summary>
public interface IUnloadable
{
    void Unload();
}
