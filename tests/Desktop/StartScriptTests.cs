using System.Diagnostics;
using Xunit;

namespace Runemarch.Tests.Desktop;

public sealed class StartScriptTests : IDisposable
{
    private const string Game = """
        mkdir -p src tools content out/content .build
        touch program out/content/built-in.bundle Directory.a.props Directory.a.targets
        sources | cksum >.build/game
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("start").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Installed by one user and played by another, it would otherwise start the old program after each change.</summary>
    [Fact]
    public void A_game_in_a_folder_that_only_reads_plays_until_it_has_to_be_built_anew()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has a script of its own");
        // Nobody can write into this lock, not even root.
        var (code, said, complained) = Run(Game + "\nmkdir .build/lock; alone build_game program && echo plays; touch src/new; alone build_game program; echo plays");
        Assert.Equal((1, "plays"), (code, said.Trim()));
        Assert.StartsWith("The game has to be built", complained, StringComparison.Ordinal);
    }

    private (int Code, string Said, string Complained) Run(string commands)
    {
        using var shell = Process.Start(new ProcessStartInfo("sh", ["-c", $". '{Script()}'\n{commands}".ReplaceLineEndings("\n")])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        var said = shell.StandardOutput.ReadToEnd();
        var complained = shell.StandardError.ReadToEnd();
        shell.WaitForExit();
        return (shell.ExitCode, said, complained);
    }

    private static string Script()
    {
        var root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "tools/machine.sh")))
            root = Path.GetDirectoryName(root)!;
        return Path.Combine(root, "tools/machine.sh");
    }
}
