namespace Runemarch.Engine;

/// <summary>The last second that a microphone has heard, in a ring. Disposing it closes the microphone.</summary>
public sealed class Recording : IDisposable
{
    private readonly IMicrophone microphone;
    private readonly float[] ring;
    private int position;

    private Recording(IMicrophone microphone, int rate) => (this.microphone, ring) = (microphone, new float[rate]);

    /// <summary>Null when that microphone can't be opened; no name is the system's choice.</summary>
    public static Recording? Start(string? name, int rate) =>
        Host.Current.Device.Microphones.Open(name, rate) is { } microphone ? new Recording(microphone, rate) : null;

    /// <summary>Takes in what was heard since the last call, and says where in the ring the next sample will go.</summary>
    public int Advance()
    {
        // Less than a whole round, or the reader couldn't tell it from none.
        for (var room = ring.Length / 2; room > 0;)
        {
            var count = microphone.Read(ring.AsSpan(position, Math.Min(room, ring.Length - position)));
            if (count <= 0)
                break;
            position = (position + count) % ring.Length;
            room -= count;
        }
        return position;
    }

    /// <summary>Beyond the ring's end it goes on at the start.</summary>
    public void Read(Span<float> into, int from)
    {
        for (var i = 0; i < into.Length; i++)
            into[i] = ring[(from + i) % ring.Length];
    }

    public void Dispose() => microphone.Dispose();
}
