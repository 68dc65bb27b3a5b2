namespace Runemarch.Engine;

/// <summary>Hands pointer and keys to what they hit, between frames.</summary>
public sealed class Input
{
    internal Input(Host host) => Host = host;

    private Host Host { get; }

    internal void Dispatch()
    {
    }
}
