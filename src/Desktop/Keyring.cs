using System.Diagnostics;
using System.Text.Json;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>
/// Passwords in the keyring of a Linux desktop, as one secret, through the keyring's own command. It may ask the player to
/// unlock it, so nobody waits for it: what it holds arrives a moment after the start. Elsewhere, and without a keyring,
/// passwords last as long as the program.
/// </summary>
public sealed class Keyring : ICredentialStore, IDisposable
{
    private const string Command = "secret-tool";

    private static readonly TimeSpan lastWait = TimeSpan.FromSeconds(2);

    private readonly Dictionary<string, string> values = [];
    private readonly string game;
    private readonly string folder;
    private Task work;

    /// <param name="game">The name under which the keyring keeps the secret.</param>
    /// <param name="folder">Each data folder has a secret of its own.</param>
    public Keyring(string game, string folder)
    {
        (this.game, this.folder) = (game, folder);
        work = OperatingSystem.IsLinux() ? Task.Run(Load) : Task.CompletedTask;
    }

    public string? Get(string key)
    {
        lock (values)
            return values.GetValueOrDefault(key) is { Length: > 0 } value ? value : null;
    }

    // An empty value stays as a mark: what the keyring still holds must not bring a deleted password back.
    public void Delete(string key) => Set(key, "");

    public void Set(string key, string value)
    {
        lock (values)
        {
            if (values.GetValueOrDefault(key) == value)
                return;
            values[key] = value;
            if (OperatingSystem.IsLinux())
                work = work.ContinueWith(_ => Save(), TaskScheduler.Default);
        }
    }

    /// <summary>Gives the last change a moment to arrive.</summary>
    public void Dispose() => work.Wait(lastWait);

    private void Load()
    {
        if (Run("", "lookup", "game", game, "folder", folder) is not { Length: > 0 } secret || Parse(secret) is not { } known)
            return;
        lock (values)
        {
            foreach (var (key, value) in known)
                values.TryAdd(key, value);
        }
    }

    private void Save()
    {
        string secret;
        lock (values)
            secret = JsonSerializer.Serialize(values.Where(static pair => pair.Value.Length > 0).ToDictionary());
        Run(secret, "store", "--label=" + game, "game", game, "folder", folder);
    }

    private static Dictionary<string, string>? Parse(string secret)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(secret);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>The secret goes through pipes alone: arguments can be read by others.</summary>
    private static string? Run(string input, params string[] arguments)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(Command, arguments)
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            process.ErrorDataReceived += static (_, _) => { };
            process.BeginErrorReadLine();
            process.StandardInput.Write(input);
            process.StandardInput.Close();
            var output = process.StandardOutput.ReadToEnd();
            process.WaitForExit();
            return process.ExitCode == 0 ? output : null;
        }
        catch (Exception exception) when (exception is System.ComponentModel.Win32Exception or IOException)
        {
            return null;
        }
    }
}
