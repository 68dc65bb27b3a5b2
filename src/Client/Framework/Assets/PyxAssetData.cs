using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public enum eAssetState
{
    /// <summary>Listed, the file not yet looked at.</summary>
    Unchecked = 0,

    /// <summary>The file is there and whole.</summary>
    Downloaded = 1,

    Preloaded = 2,

    /// <summary>Came with the program.</summary>
    Resource = 3,
}

/// <summary>One path that assets were asked from, or that the index of the bundles lists.</summary>
public sealed class PyxAssetData(string name)
{
    /// <summary>Set in <see cref="Flag"/>: the next sweep releases the bundle however long ago it was used.</summary>
    public const int ReleaseAtOnce = 1;

    public const int DefaultTimeToLive = 300_000;

    public string Name { get; } = name;

    /// <summary>Name of the file in the cache and on the patch server.</summary>
    public string Storage { get; init; } = "";

    public int Flag { get; init; }

    /// <summary>Size of the file in the cache.</summary>
    public int Size { get; init; }

    /// <summary>The patch in which it changed last.</summary>
    public int version { get; init; }

    public eAssetState state { get; set; }

    /// <summary>Milliseconds since the last use after which a sweep releases it.</summary>
    public int ttl { get; set; } = DefaultTimeToLive;

    public Bundle? assetBundle { get; set; }

    /// <summary>The present load; null when nothing is loaded.</summary>
    public PyxAssetRequest? requestObj { get; set; }

    public bool isDone => requestObj is { isDone: true };
}
