using System.Collections;

namespace Runemarch.Client.Framework;

/// <summary>A value that follows the player from device to device: a text, or from 257 on the loadout of hero (index - 256).</summary>
public readonly record struct SyncEntry(int Index, byte[] Value);

/// <summary>The server's side of the synchronised values.</summary>
public interface ISyncServer
{
    DateTime UtcNow { get; }

    /// <summary>A task that uploads what has changed. Its result is the array of the server's own values, or null when no answer came.</summary>
    IEnumerator Exchange(IReadOnlyList<SyncEntry> changed);

    /// <summary>The server's values are stored now, these heroes' loadouts among them.</summary>
    void OnSynchronised(IReadOnlyList<int> heroIDs);
}
