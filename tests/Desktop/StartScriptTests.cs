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

    private readonly string folder = Directory.CreateTempSubdirectory("Rune's start (1) ").FullName;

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

    /// <summary>A region has a calendar and signs of its own, "Platform" means something to a build, nothing can be installed, and the disk is full at first.</summary>
    [Theory]
    [InlineData("da_DK", "sh run")]
    [InlineData("da_DK", "$dotnet msbuild tools/Game.proj")]
    [InlineData("th_TH", "$dotnet msbuild tools/Game.proj")]
    [InlineData("fa_IR", "$dotnet msbuild tools/Game.proj")]
    public void In_strange_surroundings_it_is_built_once_and_anew_after_a_change(string region, string start)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "The surroundings are made by a shell");
        var (code, said, complained) = Run($$"""
            set -e
            here=$(dirname "$0")/..
            mkdir src tools content programs
            touch src/code
            cp "$here/run" .
            cp "$here/tools/Game.proj" tools
            sed 's,/usr/,/missing/,' "$here/tools/machine.sh" >tools/machine.sh
            cat >programs/dotnet <<'END'
            #!/bin/sh
            cd "$(dirname "$0")/.."
            case $1 in
            --list-sdks) echo 10.0.100 ;;
            publish)
                [ -z "$Platform" ] || exit 1
                mkdir -p out/game out/content src/Rules/obj
                [ -e room ] || { mkdir src/Rules/obj/Release; touch out/game/half; exit 1; }
                [ ! -e src/Rules/obj/Release ] || exit 1
                echo built >>story
                touch out/game/Runemarch.dll ;;
            run) touch out/content/built-in.bundle ;;
            esac
            END
            printf '#!/bin/sh\necho 1000\n' >programs/id
            printf '#!/bin/sh\nexit 1\n' | tee programs/sudo >programs/apt-get
            chmod +x programs/*

            dotnet=$(command -v dotnet)
            export LC_ALL={{region}}.UTF-8 Platform=BPC DISPLAY=:0 PATH="$PWD/programs:$PATH"
            ! {{start}} >&2
            touch room
            {{start}} >&2
            {{start}} >&2
            echo changed | tee src/code >>story
            {{start}} >&2
            cat story
            ls out/game
            """);
        Assert.True(code == 0, complained);
        Assert.Equal(["built", "changed", "built", "Runemarch.dll"], said.Split('\n', StringSplitOptions.RemoveEmptyEntries));
    }

    [Fact]
    public void A_package_that_cant_be_had_keeps_no_other_away()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems bring what the game needs");
        var (code, said, complained) = Run("""
            set -e
            printf '#!/bin/sh\nexec "$@"\n' >sudo
            cat >apt-get <<'END'
            #!/bin/sh
            for package; do :; done
            [ "$package" = none ] && exit 1
            touch "$package"
            END
            chmod +x sudo apt-get
            PATH="$PWD:$PATH"
            need_packages first=first none=none last=last
            ls first last >&2
            """);
        Assert.True(code == 0, complained);
        Assert.EndsWith("calls none\n", said, StringComparison.Ordinal);
    }

    private (int Code, string Said, string Complained) Run(string commands)
    {
        using var shell = Process.Start(new ProcessStartInfo("sh", ["-c", $". \"$0\"\n{commands}".ReplaceLineEndings("\n"), Script()])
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
