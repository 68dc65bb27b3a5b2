using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>Exchanges the synchronised values over the connection.</summary>
public sealed class SyncServer : ISyncServer
{
    /// <summary>Bytes of an entry's index and length.</summary>
    private const int EntryHead = 6;

    public DateTime UtcNow => VynGlobal.serverUtcTime;

    public IEnumerator Exchange(IReadOnlyList<SyncEntry> changed)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_SYNC_DATA);
        request.WriteUInt16(changed.Count);
        foreach (var entry in changed)
        {
            request.WriteInt32(entry.Index);
            request.WriteUInt16(entry.Value.Length);
            request.Write(entry.Value);
        }
        yield return request;
        yield return PyxCoroutine.Return(request.response is { } reply ? Read(reply) : null);
    }

    public void OnSynchronised(IReadOnlyList<int> heroIDs) => SingleHero.OnSynchronised(heroIDs);

    // An entry that runs past the end of the reply is damaged, and so is all behind it.
    private static SyncEntry[] Read(FlashAsyncResponse reply)
    {
        var entries = new List<SyncEntry>();
        for (var left = reply.ReadUInt16(); left > 0 && reply.Left >= EntryHead; left--)
        {
            var index = reply.ReadInt32();
            if (reply.ReadBytes(reply.ReadUInt16()) is not { } value)
                break;
            entries.Add(new SyncEntry(index, value));
        }
        return [.. entries];
    }
}
