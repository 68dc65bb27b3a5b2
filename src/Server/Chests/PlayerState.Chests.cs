using Runemarch.Client.State;

namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    public ChestRack Chests { get; set; } = new();
}

/// <summary>Chests by their types: those that were won, and those that unlock one after the other.</summary>
public sealed class ChestRack
{
    /// <summary>0 is an empty place.</summary>
    public int[] Won { get; set; } = new int[ManagerChest.MAX_CHEST_NUM];

    public List<int> Queue { get; set; } = [];

    public int QueueSize { get; set; } = 2;

    /// <summary>When the last of the queue is ready, in seconds since 1970.</summary>
    public long Done { get; set; }
}
