using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Runemarch.Tests.Content;

/// <summary>Offers a folder over HTTP, and breaks off in the middle of a chosen answer.</summary>
internal sealed class PatchServer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly string folder;
    private int left = int.MaxValue;
    private int broken = -1;
    private bool hangs;

    public PatchServer(string folder)
    {
        this.folder = folder;
        listener.Start();
        _ = Serve();
    }

    public string Address => $"http://{listener.LocalEndpoint}/";

    /// <summary>Files that were asked for, without what stands behind "?".</summary>
    public List<string> Asked { get; } = [];

    /// <summary>Many servers name no length for a file that they pack or make on the way.</summary>
    public bool NamesLength { get; set; } = true;

    /// <summary>So many answers are whole; those after them break off, or hang, half-way.</summary>
    public void BreakAfter(int answers, bool hangs = false) => (left, this.hangs) = (answers, hangs);

    /// <summary>Breaks off one answer, counted from 1.</summary>
    public void BreakOnly(int answer) => broken = answer;

    public void Dispose() => listener.Dispose();

    private async Task Serve()
    {
        try
        {
            while (true)
                _ = Answer(await listener.AcceptTcpClientAsync());
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
        }
    }

    private async Task Answer(TcpClient client)
    {
        using var connection = client;
        await using var stream = client.GetStream();
        var request = new byte[4096];
        var count = await stream.ReadAsync(request);
        var path = Encoding.ASCII.GetString(request, 0, count).Split(' ')[1].Split('?')[0].TrimStart('/');
        int mine;
        lock (Asked)
        {
            Asked.Add(path);
            mine = Asked.Count == broken ? 0 : left--;
        }
        var file = Path.Combine(folder, path);
        var body = File.Exists(file) ? await File.ReadAllBytesAsync(file) : [];
        var state = File.Exists(file) ? "200 OK" : "404 Not Found";
        var length = NamesLength ? $"Content-Length: {body.Length}\r\n" : "";
        await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {state}\r\n{length}Connection: close\r\n\r\n"));
        await stream.WriteAsync(body.AsMemory(0, mine <= 0 ? body.Length / 2 : body.Length));
        if (mine <= 0 && hangs)
            await Task.Delay(TimeSpan.FromSeconds(10));
    }
}
