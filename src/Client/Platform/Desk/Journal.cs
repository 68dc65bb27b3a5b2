using System.Text;
using System.Text.Json;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Lines in a file of the data folder that stays small: a full one becomes the older of two.</summary>
internal sealed class Journal(string name)
{
    private const int Longest = 128 * 1024;

    /// <summary>Half a letter, which some name may end in, becomes a sign: the usual form would refuse the line.</summary>
    private static readonly UTF8Encoding forgiving = new(encoderShouldEmitUTF8Identifier: false);

    public void Write(string text)
    {
        if (Host.Current.Device.DataFolder is not { Length: > 0 } folder)
            return;
        var file = new FileInfo(Path.Combine(folder, name));
        try
        {
            if (file is { Exists: true, Length: > Longest })
                File.Move(file.FullName, file.FullName + ".old", overwrite: true);
            File.AppendAllText(file.FullName, $"{Time.UtcNow:u} {text}\n", forgiving);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Nobody depends on it, and a complaint might itself be written here.
        }
    }
}

/// <summary>Writes down what an attribution service would be told. Nothing leaves the machine.</summary>
internal sealed class AttributionJournal : IAttributionSdk
{
    private readonly Journal journal = new("events.log");
    private string application = "";
    private string currency = "";

    /// <summary>A file needs no key.</summary>
    public void SetAppsFlyerKey(string key)
    {
    }

    public void SetAppID(string id) => application = id;

    public void Init(string key, string callbackObject) => journal.Write($"{application} started");

    public void SetCurrencyCode(string code) => currency = code;

    public void TrackRichEvent(string name, Dictionary<string, string> values) => journal.Write($"{application} {name} {JsonSerializer.Serialize(values)} {currency}");
}

/// <summary>Writes down every exception that nobody caught, each once. Nothing leaves the machine.</summary>
public static class CrashReports
{
    private const int MostKinds = 100;

    public static void Start(string project, string version, string device)
    {
        var journal = new Journal("crashes.log");
        var known = new HashSet<string>();
        Log.Written += line =>
        {
            if (line.Type == LogType.Exception && known.Count < MostKinds && known.Add(line.Trace))
                journal.Write($"{project} {version} on {device}: {line.Text}\n{line.Trace}");
        };
    }
}
