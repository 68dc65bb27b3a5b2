using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Fetches the list that has a line for each version of the program: the version, a tab, the number of its patch.</summary>
public sealed class PatchList : IFileReceiver
{
    private const int Longest = 1 << 16;
    private const int Ok = 200;

    private readonly MemoryStream bytes = new();
    private readonly FileTransfer transfer;

    public PatchList(string host) => transfer = new FileTransfer($"{host}update.txt?{Time.UtcNow.Ticks / TimeSpan.TicksPerMinute}", this, fresh: true);

    public bool IsDone => transfer.IsDone;

    /// <summary>0 when the list has none for this version.</summary>
    public static int FindPatch(string list, string version)
    {
        foreach (var line in list.Split('\n', '\r'))
        {
            if (line.StartsWith(version + "\t", StringComparison.Ordinal))
                return int.TryParse(line.AsSpan(version.Length + 1), out var patch) ? patch : 0;
        }
        return 0;
    }

    /// <summary>The list, if all of it has come by now.</summary>
    public string? End()
    {
        var isWhole = transfer is { HasSucceeded: true, Status: Ok };
        transfer.Abort();
        return isWhole ? Encoding.UTF8.GetString(bytes.ToArray()) : null;
    }

    bool IFileReceiver.ReceiveContentLength(long length) => length <= Longest;

    bool IFileReceiver.ReceiveData(ReadOnlySpan<byte> data)
    {
        bytes.Write(data);
        return bytes.Length <= Longest;
    }
}
