namespace Runemarch.Engine.Drawing;

/// <summary>Collects what the cameras of a host see into its frame.</summary>
public sealed class DrawingPass
{
    private readonly Frame frame = new();

    internal DrawingPass(Host host) => Host = host;

    private Host Host { get; }

    internal void HierarchyChanged()
    {
    }

    internal Frame Draw() => frame;
}
