using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>One service of the device, outside the game. The start of the program puts in what this machine has.</summary>
public static class Sdk<T> where T : class
{
    private static readonly WorldValue<T?> current = new();

    public static bool IsThere => current.Value is not null;

    public static T Current
    {
        get => current.Value ?? throw new InvalidOperationException($"This device has no {typeof(T).Name}.");
        set => current.Value = value;
    }
}
