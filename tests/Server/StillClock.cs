namespace Runemarch.Tests.Server;

/// <summary>Moves only when the test says so.</summary>
internal sealed class StillClock : TimeProvider
{
    public long Seconds { get; set; }

    public override long TimestampFrequency => 1;

    public override long GetTimestamp() => Seconds;
}
