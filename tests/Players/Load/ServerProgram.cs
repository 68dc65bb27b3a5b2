/*
 * Starts the server in a process of its own, reads its output until it names its end point, and
 * kills it on disposal.
 */
using System.Diagnostics;
using System.Net;

namespace Runemarch.Tests.Players;

/// <summary>The server as a program of its own, on this machine and free ports. It ends by a kill.</summary>
public sealed class ServerProgram : IDisposable
{
    private const string Listening = "listening on ";

    private readonly Process _process;

    private ServerProgram(Process process, IPEndPoint endPoint) => (_process, EndPoint) = (process, endPoint);

    public IPEndPoint EndPoint { get; }

    public long Megabytes
    {
        get
        {
            // Process keeps the values it has read; without Refresh a later call would return the
            // old working set.
            _process.Refresh();
            return _process.WorkingSet64 >> 20;
        }
    }

    public static async Task<ServerProgram> StartAsync(string dataFile, params IEnumerable<string> more)
    {
        // Port 0 leaves the choice to the system, so the end point is known only from the line
        // read below.
        string[] arguments = [Path.Combine(AppContext.BaseDirectory, "Runemarch.Server.dll"), "--developer", "--port", "0", "--data", dataFile, .. more];
        var process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        while (await process.StandardOutput.ReadLineAsync() is { } line)
        {
            if (line.StartsWith(Listening, StringComparison.Ordinal))
                return new ServerProgram(process, IPEndPoint.Parse(line[Listening.Length..]));
        }
        throw new InvalidOperationException("The server ended before it listened.");
    }

    public void Kill()
    {
        _process.Kill();
        // Kill doesn't wait for the end; once this returns, the process holds no files or ports.
        _process.WaitForExit();
    }

    public void Dispose()
    {
        Kill();
        _process.Dispose();
    }
}
