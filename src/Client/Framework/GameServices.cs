using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>The services of the running game. The start-up sets them.</summary>
public static class GameServices
{
    private static readonly WorldValue<IGameServices> current = new(static () => new None());

    public static IGameServices Current
    {
        get => current.Value;
        set => current.Value = value;
    }

    private sealed class None : IGameServices;
}
