using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using Runemarch.Desktop;
using Xunit;

namespace Runemarch.Tests.Desktop;

public sealed class SoundServerTests : IDisposable
{
    private const string ServerId = "RUNEMARCH_SOUND_SERVER";

    /// <summary>All of it takes some seconds, unless the machine is busy.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromMinutes(3);

    private readonly string folder = Directory.CreateTempSubdirectory("sound").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>An update restarts it while the game runs. The libraries would wait for the old one for ever, and keep the whole program.</summary>
    [Fact]
    public async Task A_sound_server_that_ends_holds_nothing_up()
    {
        // The libraries look for the server where only a new program can be told of it: that is this test once more.
        if (Environment.GetEnvironmentVariable(ServerId) is { } id)
        {
            PlayAndTalkUntilItEnds(int.Parse(id, CultureInfo.InvariantCulture));
            return;
        }
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have no sound server that a test may end");
        using var server = StartServer();
        try
        {
            var start = new ProcessStartInfo("dotnet", [typeof(SoundServerTests).Assembly.Location, "-method", $"*.{nameof(A_sound_server_that_ends_holds_nothing_up)}"]) { RedirectStandardOutput = true };
            start.Environment[ServerId] = $"{server.Id}";
            start.Environment["PULSE_SERVER"] = Address;
            start.Environment["SDL_AUDIO_DRIVER"] = "pulseaudio";
            using var program = Process.Start(start)!;
            var said = program.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
            var ended = program.WaitForExit(patience);
            if (!ended)
                program.Kill();
            Assert.True(ended, "The program stays");
            Assert.True(program.ExitCode == 0, await said);
        }
        finally
        {
            server.Kill();
        }
    }

    private string Address => $"unix:{folder}/server";

    private static void PlayAndTalkUntilItEnds(int serverId)
    {
        var speaker = Assert.IsType<Speaker>(Speaker.Open());
        speaker.Play(new float[44100], 1, 44100, 1, 1, true, 0);
        using var microphones = new Microphones();
        var microphone = microphones.Open(Assert.Single(microphones.Names), 16000)!;
        var samples = new float[1600];
        Assert.True(SpinWait.SpinUntil(() => microphone.Read(samples) > 0, patience), "Nothing is heard");

        using (var server = Process.GetProcessById(serverId))
            server.Kill();
        Assert.True(SpinWait.SpinUntil(() => microphones.Names.Count == 0, patience), "The microphone is still named");

        microphone.Read(samples);
        microphone.Dispose();
        Assert.Null(microphones.Open(null, 16000));
        speaker.Play(samples, 1, 16000, 1, 1, false, 0);
        speaker.Dispose();
    }

    private Process StartServer()
    {
        string[] modules = [$"module-native-protocol-unix auth-anonymous=1 socket={folder}/server", "module-null-sink sink_name=out", "module-remap-source master=out.monitor source_name=in"];
        var start = new ProcessStartInfo("pulseaudio", ["-n", "--daemonize=no", "--use-pid-file=no", "--exit-idle-time=-1", .. modules.SelectMany(static module => new[] { "-L", module })]) { RedirectStandardError = true };
        start.Environment["HOME"] = start.Environment["PULSE_RUNTIME_PATH"] = folder;
        try
        {
            var server = Process.Start(start)!;
            server.ErrorDataReceived += static (_, _) => { };
            server.BeginErrorReadLine();
            if (SpinWait.SpinUntil(() => server.HasExited || File.Exists($"{folder}/server"), patience) && !server.HasExited)
                return server;
            server.Kill();
            server.Dispose();
        }
        catch (Win32Exception)
        {
        }
        Assert.Skip("No sound server can be started here.");
        throw new UnreachableException();
    }
}
