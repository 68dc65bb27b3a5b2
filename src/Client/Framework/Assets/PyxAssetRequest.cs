using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>One load, shared by all who asked for the path. A task that yields it waits for its end.</summary>
public sealed class PyxAssetRequest : PyxRoutine
{
    /// <summary>Ticks of the last use.</summary>
    public int timestamp { get; private set; } = Time.Ticks;

    /// <summary>The load has ended, with or without a result.</summary>
    public bool isDone { get; private set; }

    /// <summary>Milliseconds that the load took.</summary>
    public int responseTime { get; private set; }

    /// <summary>Milliseconds since the last use.</summary>
    public int duration => unchecked(Time.Ticks - timestamp);

    /// <summary>The one object of a built-in path.</summary>
    public object? asset { get; private set; }

    /// <summary>The objects of a bundle.</summary>
    public Bundle? allAssets { get; private set; }

    public override bool MoveNext() => !isDone;

    public void SetResponse(object? result)
    {
        allAssets = result as Bundle;
        asset = allAssets is null ? result : null;
        responseTime = Math.Max(0, duration);
        isDone = true;
    }

    /// <summary>The object when it is of that type; from a bundle the one of that name, or the first of the type.</summary>
    public T? GetAsset<T>(string? name = null) where T : class
    {
        timestamp = Time.Ticks;
        if (asset is not null)
            return asset as T;
        return string.IsNullOrEmpty(name) ? allAssets?.First<T>() : allAssets?.Load<T>(name);
    }
}
