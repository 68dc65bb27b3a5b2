namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>How often each offer or pack with a limit was bought.</summary>
    public SortedDictionary<string, int> Purchases { get; set; } = [];

    /// <summary>The payment that is under way, and the last ones that were settled.</summary>
    public List<Trade> Trades { get; set; } = [];

    /// <summary>Taken at the store, and not credited yet.</summary>
    public List<StoreOrder> Orders { get; set; } = [];

    /// <summary>Trades and orders are numbered by it.</summary>
    public int StoreNumber { get; set; }
}

public sealed partial class DayCounts
{
    public SortedDictionary<string, int> Purchases { get; set; } = [];

    /// <summary>Taken at the store.</summary>
    public SortedSet<int> StoreProducts { get; set; } = [];
}

public sealed class Trade
{
    public string Id { get; set; } = "";

    public int Product { get; set; }

    /// <summary>The order that paid it; empty until then.</summary>
    public string Order { get; set; } = "";
}

public sealed class StoreOrder
{
    public string Id { get; set; } = "";

    public int Product { get; set; }
}
