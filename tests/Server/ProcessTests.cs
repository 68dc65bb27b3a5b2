/*
 * Runs the server, and in one test players and a watcher, as separate processes, then disturbs
 * them: cut links, full disks, lost terminals, signals, crowds and a jumping clock. The common
 * measure is a byte array: Change stores a value and returns what the server says is stored, and
 * Look asks for the same by entering again, on a running server or on one started from a data
 * file. Both must agree after the disturbance. Programs are steered by the lines they print, which
 * ReadUntil consumes in order. Dispose kills whatever still runs before it deletes the shared
 * folder.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Server;
using Runemarch.Tests.Players;

namespace Runemarch.Tests.Server;

/// <summary>Server and clients as programs of their own, as players run them.</summary>
public sealed class ProcessTests : IDisposable
{
    /// <summary>
    /// Holds each process that Follow was given, so that Dispose can end it even when a test fails
    /// halfway.
    /// </summary>
    private readonly List<Process> _running = [];
    private readonly string _folder = Directory.CreateTempSubdirectory("runemarch-").FullName;

    private string PlayersFile => Path.Combine(_folder, "players.db");

    [Fact]
    public async Task Two_programs_play_a_match_through_a_third_while_a_link_is_cut_and_somebody_watches()
    {
        var server = Start("Runemarch.Server", "--developer", "--port", "0", "--data", PlayersFile);
        var port = (await AddressesOf(server)).Game.Port;
        using var cable = new Cable(new IPEndPoint(IPAddress.Loopback, port));

        var ada = Start("Runemarch.Players", "player", $"{cable.Port}", "Ada");
        var bob = Start("Runemarch.Players", "player", $"{port}", "Bob");
        // The line reads "half-turn 1 of" and then the match's id, which is the fourth word. Eve
        // needs it to watch.
        var id = (await ReadUntil(ada, "half-turn 1 of "))[3];
        var eve = Start("Runemarch.Players", "watch", $"{port}", "Eve", id);
        await ReadUntil(eve, "half-turn 1 ");
        // The players are told to go on after Eve has seen the first half-turn, so she can't come
        // too late. The blank after the number in the awaited text keeps half-turn 10 from being
        // taken for 1.
        foreach (var player in new[] { ada, bob })
            await player.StandardInput.WriteLineAsync("go on");
        await ReadUntil(ada, "half-turn 3 ");
        // Ada's link alone runs through the cable, so Bob and Eve keep theirs.
        cable.Cut();

        var scores = new[] { (await ReadUntil(ada, "score "))[1], (await ReadUntil(bob, "score "))[1] };
        Assert.Equal(["500", "525"], scores.Order());
        var ends = await Task.WhenAll(ReadUntil(ada, "team "), ReadUntil(bob, "team "), ReadUntil(eve, "team "));
        // A second connection proves that the cut hit Ada in play and that she came back;
        // otherwise the match could have passed undisturbed.
        Assert.True(cable.Connections >= 2);
        Assert.Equal(ends[0], ends[1]);
        Assert.Equal(ends[0], ends[2]);
    }

    /// <summary>Its log's disk is full, nobody reads what it says, its terminal is gone: it answers, and keeps what it answered.</summary>
    [Theory]
    [InlineData("exec $SERVER 2>/dev/full")]
    [InlineData("head -c 65536 /dev/zero >&2; exec $SERVER")]
    [InlineData("exec script -qfc 'trap \"\" HUP; echo began $$; exec $SERVER' /dev/null")]
    public async Task No_log_stops_the_server(string surroundings)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have other terminals.");
        // What can't be mailed is something to complain of.
        await File.WriteAllTextAsync(Path.Combine(_folder, "outbox"), "", TestContext.Current.CancellationToken);
        // The first command makes each write to the log fail. The second fills the pipe that
        // nobody reads with 65536 bytes, as much as Linux gives one by default, so further writes
        // would block. The third runs the server in a terminal of its own, which is killed below.
        var shell = StartInShell(surroundings);
        // With script, the server is a child with another id. The inner shell prints its own id,
        // and exec keeps that for the server. In the other cases exec turns the outer shell itself
        // into the server.
        var server = surroundings.Contains("script", StringComparison.Ordinal) ? Follow((await ReadUntil(shell, "began "))[1]) : shell;
        var (web, game) = await AddressesOf(shell);
        if (server != shell)
            shell.Kill();

        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = web };
        // Each request fails to send its mail and gives the server cause to complain while its log
        // is unusable. The answer must come all the same.
        for (var i = 0; i < 2; i++)
        {
            using var form = new FormUrlEncodedContent([new("address", $"ada{i}@inn.test"), new("password", "secret99")]);
            using var reply = await browser.PostAsync(DeskMailAccounts.CreatePath, form, TestContext.Current.CancellationToken);
            Assert.Contains(MobileMailPlatformCode.SendMailFail, await reply.Content.ReadAsStringAsync(TestContext.Current.CancellationToken), StringComparison.Ordinal);
        }
        var kept = await Change(game);

        await End(server, "TERM");
        Assert.Equal(kept, await Look(PlayersFile));
    }

    /// <summary>As a service runs it: for an account without a home. Only the data's place has to be named.</summary>
    [Fact]
    public async Task It_needs_no_home()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There every account has one.");
        var (_, game) = await AddressesOf(StartInShell("HOME=/dev/null exec $SERVER"));
        Assert.Equal(await Change(game), await Look(game));
    }

    [Theory]
    [InlineData("HUP")]
    [InlineData("INT")]
    [InlineData("QUIT")]
    [InlineData("TERM")]
    public async Task Told_to_end_it_leaves_everything_in_one_file(string signal)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have other signals.");
        // Whoever runs the tests in the background makes them ignore signals, and a child inherits that.
        var server = StartInShell("exec env --default-signal $SERVER");
        var kept = await Change((await AddressesOf(server)).Game);

        await End(server, signal);

        var copy = Path.Combine(_folder, "copy.db");
        // Just the one file is copied, so a change left in another file beside it would be missing
        // from the copy.
        File.Copy(PlayersFile, copy);
        Assert.Equal(0, server.ExitCode);
        Assert.Equal(kept, await Look(copy));
    }

    [Fact]
    public async Task A_full_disk_costs_no_change_that_was_answered()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have no small disk to try it on.");
        // The tmpfs is mounted in a namespace of the server's own, over the folder's path. The
        // words "small disk" appear only if the mount succeeded; otherwise the test is skipped.
        var server = StartInShell("exec unshare -rm sh -c 'mount -t tmpfs -o size=16m tmpfs \"$FOLDER\" && echo small disk && exec $SERVER'");
        Assert.SkipUnless(await server.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken) == "small disk", "No small disk can be had here.");
        var game = (await AddressesOf(server)).Game;
        // The test doesn't see that mount under the folder's own path, so it reaches the server's
        // view of it through /proc. For the same reason the later look asks the running server,
        // not the file.
        var filler = $"/proc/{server.Id}/root{_folder}/filler";
        var kept = await Change(game);

        // The write must fail: 16 MiB can't fit beside the data already there, and what did fit
        // leaves the disk full.
        Assert.Throws<IOException>(() => File.WriteAllBytes(filler, new byte[16 << 20]));
        try
        {
            for (var change = 1; ; change++)
                kept = await Change(game, change);
        }
        catch (Exception fault) when (fault is IOException or SocketException)
        {
            // Sent away without an answer.
        }
        File.Delete(filler);

        Assert.Equal(kept, await Look(game));
        // With room again the server must store anew. The loop counts up from 1, so -1 is surely a
        // different value.
        Assert.NotEqual(kept, await Change(game, -1));
    }

    /// <summary>Callers of several addresses take every connection that they can get, and say nothing.</summary>
    [Fact]
    public async Task A_crowd_keeps_nobody_out_where_few_files_may_be_open()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems have one address of their own.");
        var (web, game) = await AddressesOf(StartInShell("ulimit -n 400 && exec $SERVER"));
        var crowd = new List<Socket>();
        try
        {
            foreach (var place in new[] { IPEndPoint.Parse(web.Authority), game })
            {
                // 300 callers at each of two ports make 600, more than the 400 files allowed. They
                // come from ten loopback addresses, 30 from each per port: number 23 calls from
                // 127.0.1.3.
                for (var number = 0; number < 300; number++)
                {
                    var caller = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
                    crowd.Add(caller);
                    caller.Bind(new IPEndPoint(new IPAddress([127, 0, 1, (byte)(number % 10)]), 0));
                    await caller.ConnectAsync(place, TestContext.Current.CancellationToken);
                }
            }
            Assert.Equal(await Change(game), await Look(game));
        }
        finally
        {
            crowd.ForEach(static caller => caller.Dispose());
        }
    }

    /// <summary>Set right while the server runs, and while it is off.</summary>
    [Fact]
    public async Task A_clock_that_jumps_costs_no_change_that_was_answered()
    {
        var clock = new JumpingClock();
        var kept = Array.Empty<byte>();
        // Each round starts a new server on the same file with the clock as the last round left
        // it, then moves it. The third goes from one day ahead to 400 behind, so the value stored
        // after the jump bears an earlier date than the one before, and still has to win.
        foreach (var days in new[] { 0, 1, -400, 400, 0 })
        {
            using var server = GameServer.Start(new ServerOptions { AllowsTypedLogin = true, DataFile = PlayersFile, Time = clock });
            if (kept.Length > 0)
                Assert.Equal(kept, await Look(server.EndPoint));
            await Change(server.EndPoint, days + 1);
            clock.Ahead = TimeSpan.FromDays(days);
            kept = await Change(server.EndPoint, days);
            Assert.Equal(kept, await Look(server.EndPoint));
        }
    }

    public void Dispose()
    {
        foreach (var process in _running)
        {
            if (!process.HasExited)
                process.Kill();
            // Kill doesn't wait, and a process that is still ending could hold or write files in
            // the folder deleted below.
            process.WaitForExit();
            process.Dispose();
        }
        Directory.Delete(_folder, recursive: true);
    }

    private Process Start(string program, params string[] arguments) => Start(new ProcessStartInfo("dotnet", [PathOf(program), .. arguments]));

    /// <summary>What the server complains of stays unread.</summary>
    private Process StartInShell(string command) => Start(new ProcessStartInfo("sh", ["-c", command])
    {
        RedirectStandardError = true,
        Environment = { ["SERVER"] = $"dotnet {PathOf("Runemarch.Server")} --developer --port 0 --data {PlayersFile}", ["FOLDER"] = _folder, ["TERM"] = "dumb" },
    });

    /// <summary>
    /// Input is redirected so that a test can tell a player to go on, output so that ReadUntil can
    /// read it.
    /// </summary>
    private Process Start(ProcessStartInfo start)
    {
        (start.RedirectStandardInput, start.RedirectStandardOutput) = (true, true);
        return Follow(Process.Start(start)!);
    }

    private Process Follow(string id) => Follow(Process.GetProcessById(int.Parse(id, CultureInfo.InvariantCulture)));

    private Process Follow(Process process)
    {
        _running.Add(process);
        return process;
    }

    /// <summary>
    /// Waits without checking how the process ended; a caller that cares looks at the exit code.
    /// </summary>
    private static async Task End(Process process, string signal)
    {
        Process.Start("kill", ["-s", signal, $"{process.Id}"]).Dispose();
        await process.WaitForExitAsync(TestContext.Current.CancellationToken);
    }

    /// <summary>
    /// The web address is printed before the game's. ReadUntil drops the lines it passes, so the
    /// order of the two reads matters, and this can be asked once per process.
    /// </summary>
    private static async Task<(Uri Web, IPEndPoint Game)> AddressesOf(Process server) =>
        (new Uri((await ReadUntil(server, "binder on "))[2]), IPEndPoint.Parse((await ReadUntil(server, "listening on "))[2]));

    /// <summary>A player stores something. Returns all that the server then says is stored.</summary>
    private static async Task<byte[]> Change(IPEndPoint game, int value = 77)
    {
        using var ada = await WireClient.ConnectAsync(game);
        await ada.EnterAsync("Ada");
        // The first two bytes are cut off here and in Look, so that the two answers can be
        // compared.
        return (await ada.AskAsync(new FlashAsyncRequest(Protocol.CMD_SYNC_DATA).U16(1).I32(258).U16(4).I32(value)))[2..];
    }

    private static async Task<byte[]> Look(IPEndPoint game)
    {
        using var ada = await WireClient.ConnectAsync(game);
        return (await ada.EnterAsync("Ada"))[2..];
    }

    private static string PathOf(string program) => Path.Combine(AppContext.BaseDirectory, program + ".dll");

    /// <summary>
    /// Starts a second server on the file. Its callers end the first one before, so what is seen
    /// was really written.
    /// </summary>
    private async Task<byte[]> Look(string dataFile)
    {
        var server = Start("Runemarch.Server", "--developer", "--port", "0", "--data", dataFile);
        return await Look((await AddressesOf(server)).Game);
    }

    /// <summary>The words of the first line that begins so.</summary>
    private static async Task<string[]> ReadUntil(Process process, string beginning)
    {
        // A program that hangs fails the test after ten minutes; one that ends early fails it at
        // once through the exception below.
        using var limit = new CancellationTokenSource(TimeSpan.FromMinutes(10));
        while (await process.StandardOutput.ReadLineAsync(limit.Token) is { } line)
        {
            if (line.StartsWith(beginning, StringComparison.Ordinal))
                return line.Split(' ');
        }
        throw new InvalidOperationException($"{process.StartInfo.ArgumentList[1]} ended before it said \"{beginning}\"");
    }

    /// <summary>
    /// Moves the date alone. Timers and timestamps still come from the base class, so waits go on
    /// at their real pace when the date jumps.
    /// </summary>
    private sealed class JumpingClock : TimeProvider
    {
        public TimeSpan Ahead { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }
}
