namespace Runemarch.Engine;

/// <summary>What a machine can listen with.</summary>
public interface IMicrophones
{
    /// <summary>May be empty, and may change at any time.</summary>
    IReadOnlyList<string> Names { get; }

    /// <summary>Samples a second; 0 when it isn't known. No name is the system's choice.</summary>
    int HighestRate(string? name);

    /// <summary>Null when it can't be opened.</summary>
    IMicrophone? Open(string? name, int rate);
}

/// <summary>A microphone that listens until it is disposed.</summary>
public interface IMicrophone : IDisposable
{
    /// <summary>Hands over samples of one channel that have not been read yet, and says how many. Never waits.</summary>
    int Read(Span<float> into);
}

public sealed class NoMicrophones : IMicrophones
{
    public IReadOnlyList<string> Names => [];

    public int HighestRate(string? name) => 0;

    public IMicrophone? Open(string? name, int rate) => null;
}
