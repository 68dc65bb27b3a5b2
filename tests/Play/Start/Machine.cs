using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Tests.Play.Start;

/// <summary>A computer with its data folder, on which the game is started again and again. It has no keyring unless it is given one.</summary>
internal sealed class Machine : IDisposable
{
    private GameRun? run;

    public string Folder { get; } = Directory.CreateTempSubdirectory("runemarch").FullName;

    public ICredentialStore? Keyring { get; init; }

    public bool HasSeenFilm { get; init; } = true;

    public Action<HeadlessDevice>? Equip { get; init; }

    /// <summary>Ends the game that runs, and starts it anew.</summary>
    public GameRun Start(ServiceDoor door, Action<Host>? prepare = null, params Client.Boot.StartTrouble[] troubles)
    {
        Quit();
        var device = new HeadlessDevice { DataFolder = Folder };
        Equip?.Invoke(device);
        return run = GameRun.Launch(device, door, host =>
        {
            host.Credentials = Keyring ?? host.Credentials;
            if (HasSeenFilm)
                ClientPrefs.IntroAnim = true;
            prepare?.Invoke(host);
        }, troubles);
    }

    public void Quit() => run?.Dispose();

    public void Dispose()
    {
        Quit();
        Directory.Delete(Folder, recursive: true);
    }
}

internal static class Hands
{
    public static void Fill(this GameRun run, string field, string text)
    {
        run.Click(field);
        run.In(() => run.Find(field).Get<TextInput>()!.Text = "");
        run.Type(text);
    }

    /// <summary>Waits for a box with one button, presses that, and gives what the box said.</summary>
    public static string AnswerBox(this GameRun run)
    {
        run.Await("_conformPageBtnYes");
        var text = run.Text("_conformPageTitle");
        run.Click("_conformPageBtnYes");
        run.Wait(0.3);
        return text;
    }
}
