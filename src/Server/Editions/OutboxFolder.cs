using System.Globalization;
using System.Security.Cryptography;

namespace Runemarch.Server.Editions;

/// <summary>
/// The server sends neither text messages nor e-mails. Each becomes a file in the folder "outbox" beside its data, from
/// where its keeper passes it on.
/// </summary>
public sealed class OutboxFolder(Realm realm)
{
    private const int MostFiles = 500;

    /// <summary>Empty for a server that keeps nothing.</summary>
    public string Folder { get; } = realm.Options.DataFile is { Length: > 0 } file ? Path.Combine(Path.GetDirectoryName(Path.GetFullPath(file))!, "outbox") : "";

    /// <summary>Gives the name of the file, or null when none could be written. Nothing that a client said is part of the name.</summary>
    public string? Send(string to, string text)
    {
        if (Folder.Length == 0)
            return null;
        var name = string.Create(CultureInfo.InvariantCulture, $"{realm.Agenda.Seconds}-{RandomNumberGenerator.GetHexString(6, lowercase: true)}.txt");
        try
        {
            // It holds what opens accounts.
            var folder = OperatingSystem.IsWindows()
                ? Directory.CreateDirectory(Folder)
                : Directory.CreateDirectory(Folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            foreach (var old in folder.GetFiles("*.txt").OrderByDescending(static file => file.Name, StringComparer.Ordinal).Skip(MostFiles))
                old.Delete();
            File.WriteAllText(Path.Combine(Folder, name), $"To: {to}\n\n{text}\n");
            return name;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error("The outbox takes no message: {0}", failure.Message);
            return null;
        }
    }
}
