using System.Diagnostics;
using System.Globalization;
using System.Net;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>Server and clients as programs of their own, as players run them.</summary>
public sealed class ProcessTests : IDisposable
{
    private readonly List<Process> _running = [];
    private readonly string _folder = Directory.CreateTempSubdirectory("runemarch-").FullName;

    [Fact]
    public async Task Two_programs_play_a_match_through_a_third_while_a_link_is_cut_and_somebody_watches()
    {
        var server = Start("Runemarch.Server", "--developer", "--port", "0", "--data", Path.Combine(_folder, "players.db"));
        var port = int.Parse((await ReadUntil(server, "listening on "))[1].Split(':')[^1], CultureInfo.InvariantCulture);
        using var cable = new Cable(new IPEndPoint(IPAddress.Loopback, port));

        var ada = Start("Runemarch.Players", "player", $"{cable.Port}", "Ada");
        var bob = Start("Runemarch.Players", "player", $"{port}", "Bob");
        var id = (await ReadUntil(ada, "half-turn 1 of "))[3];
        var eve = Start("Runemarch.Players", "watch", $"{port}", "Eve", id);
        await ReadUntil(eve, "half-turn 1 ");
        foreach (var player in new[] { ada, bob })
            await player.StandardInput.WriteLineAsync("go on");
        await ReadUntil(ada, "half-turn 3 ");
        cable.Cut();

        var scores = new[] { (await ReadUntil(ada, "score "))[1], (await ReadUntil(bob, "score "))[1] };
        Assert.Equal(["500", "525"], scores.Order());
        var ends = await Task.WhenAll(ReadUntil(ada, "team "), ReadUntil(bob, "team "), ReadUntil(eve, "team "));
        Assert.True(cable.Connections >= 2);
        Assert.Equal(ends[0], ends[1]);
        Assert.Equal(ends[0], ends[2]);
    }

    public void Dispose()
    {
        foreach (var process in _running)
        {
            if (!process.HasExited)
                process.Kill();
            process.WaitForExit();
            process.Dispose();
        }
        Directory.Delete(_folder, recursive: true);
    }

    private Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, program + ".dll"), .. arguments])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        var process = Process.Start(start)!;
        _running.Add(process);
        return process;
    }

    /// <summary>The words of the first line that begins so.</summary>
    private static async Task<string[]> ReadUntil(Process process, string beginning)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        while (await process.StandardOutput.ReadLineAsync(limit.Token) is { } line)
        {
            if (line.StartsWith(beginning, StringComparison.Ordinal))
                return line.Replace("listening on ", "listening ").Split(' ');
        }
        throw new InvalidOperationException($"{process.StartInfo.ArgumentList[1]} ended before it said \"{beginning}\"");
    }
}
