using System.Text.Json;

namespace Runemarch.Engine;

/// <summary>
/// Small values by name that outlive the program: whole numbers, numbers and texts. Missing reads 0 or "".
/// Nothing is written before <see cref="Save"/>; the host saves when values have come to rest, and when it ends.
/// </summary>
public sealed class Preferences
{
    private const double RestSeconds = 1;

    private static readonly Task<string?> done = Task.FromResult<string?>(null);

    private readonly Dictionary<string, object> values = [];
    private string file;
    private bool changed;
    private double untilSaved;
    private Task<string?> writing = done;

    /// <param name="file">Where the values live; empty keeps them in memory.</param>
    public Preferences(string file)
    {
        this.file = file;
        if (file.Length > 0 && File.Exists(file))
            Load();
    }

    /// <summary>Where the file lies now that couldn't be read; empty when all was well.</summary>
    public string Damaged { get; private set; } = "";

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key) => values.GetValueOrDefault(key) is int value ? value : 0;

    public float GetFloat(string key) => values.GetValueOrDefault(key) is float value ? value : 0;

    public string GetText(string key) => values.GetValueOrDefault(key) as string ?? "";

    public void Set(string key, int value) => Store(key, value);

    public void Set(string key, float value) => Store(key, value);

    public void Set(string key, string value) => Store(key, value);

    public void Delete(string key)
    {
        if (values.Remove(key))
            NoteChange();
    }

    /// <summary>Puts a value under another name, if there is one.</summary>
    public void Move(string key, string to)
    {
        if (!values.Remove(key, out var value))
            return;
        values[to] = value;
        NoteChange();
    }

    public void DeleteAll()
    {
        if (values.Count == 0)
            return;
        values.Clear();
        NoteChange();
    }

    /// <summary>A program may be killed at any moment. The disk gets the values beside the game: it may take longer than a frame.</summary>
    internal void Pass(double seconds, Errands errands)
    {
        if (writing.IsCompleted)
            HearWritten();
        if (untilSaved <= 0 || (untilSaved -= seconds) > 0 || file.Length == 0)
            return;
        if (!writing.IsCompleted)
        {
            untilSaved = RestSeconds;
            return;
        }
        if (!changed)
            return;
        changed = false;
        var content = Write();
        errands.Note(writing = Task.Run(() => Put(content)));
    }

    public void Save()
    {
        HearWritten();
        if (!changed || file.Length == 0)
            return;
        changed = false;
        writing = Task.FromResult(Put(Write()));
        HearWritten();
    }

    /// <summary>What the disk refused is tried again with the next change.</summary>
    private void HearWritten()
    {
        if (writing.Result is not { } fault)
            return;
        changed = true;
        writing = done;
        Log.Error("Preferences can't be written to {0}: {1}", file, fault);
    }

    /// <summary>Writes a new file and puts it in the place of the old one in one step: whatever happens, one of them is whole.</summary>
    /// <returns>What went wrong.</returns>
    private string? Put(byte[] content)
    {
        var fresh = file + ".new";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            using (var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write))
            {
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }
            File.Move(fresh, file, overwrite: true);
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return exception.Message;
        }
    }

    private void Store(string key, object value)
    {
        if (values.TryGetValue(key, out var old) && old.Equals(value))
            return;
        values[key] = value;
        NoteChange();
    }

    private void NoteChange() => (changed, untilSaved) = (true, RestSeconds);

    // A number that is not whole stands in a list of its own, so that 1 and 1.0 stay apart.
    private byte[] Write()
    {
        using var stream = new MemoryStream();
        using var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = true });
        writer.WriteStartObject();
        foreach (var (key, value) in values.OrderBy(static pair => pair.Key, StringComparer.Ordinal))
        {
            writer.WritePropertyName(key);
            switch (value)
            {
                case int number:
                    writer.WriteNumberValue(number);
                    break;
                case float number:
                    writer.WriteStartArray();
                    writer.WriteNumberValue(float.IsFinite(number) ? number : 0);
                    writer.WriteEndArray();
                    break;
                default:
                    writer.WriteStringValue((string)value);
                    break;
            }
        }
        writer.WriteEndObject();
        writer.Flush();
        return stream.ToArray();
    }

    private void Load()
    {
        try
        {
            using var document = JsonDocument.Parse(File.ReadAllBytes(file));
            foreach (var member in document.RootElement.EnumerateObject())
                values[member.Name] = Read(member.Value);
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or FormatException or IndexOutOfRangeException or IOException or UnauthorizedAccessException)
        {
            Log.Error("Preferences in {0} can't be read and start anew: {1}", file, exception.Message);
            values.Clear();
            Damaged = DamagedFile.PutAside(file) ?? file;
            // A damaged file that can't be moved away isn't overwritten either.
            if (Damaged == file)
                file = "";
        }
    }

    private static object Read(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Number => value.GetInt32(),
        JsonValueKind.Array => value[0].GetSingle(),
        _ => value.GetString() ?? "",
    };
}
