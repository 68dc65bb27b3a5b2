using System.Buffers.Binary;

namespace Runemarch.Engine;

/// <summary>Recorded or computed sound: samples between -1 and 1, the channels side by side.</summary>
public sealed class SoundClip
{
    private const int HeaderLength = 8;
    private const int MostAtOnce = 1 << 18;

    private readonly Lazy<float[]> samples;
    private readonly int count;

    public SoundClip(string name, float[] samples, int channels, int rate)
        : this(name, new Lazy<float[]>(samples), samples.Length, channels, rate)
    {
    }

    private SoundClip(string name, Lazy<float[]> samples, int count, int channels, int rate) =>
        (Name, this.samples, this.count, Channels, Rate) = (name, samples, count, channels, rate);

    public string Name { get; }

    /// <summary>Those of a file are read when they are first played: a game without sound never does.</summary>
    public float[] Samples => samples.Value;

    /// <summary>Its samples are there, or soon read.</summary>
    internal bool IsAtHand => count <= MostAtOnce || samples.IsValueCreated;

    public int Channels { get; }

    /// <summary>Samples a second and channel.</summary>
    public int Rate { get; }

    /// <summary>Seconds.</summary>
    public double Length => (double)count / Channels / Rate;

    /// <summary>Channels and rate, then 16-bit samples.</summary>
    public static SoundClip? Read(string name, ReadOnlyMemory<byte> bytes)
    {
        var data = bytes.Span;
        if (data.Length < HeaderLength)
            return null;
        var channels = BinaryPrimitives.ReadInt32LittleEndian(data);
        var rate = BinaryPrimitives.ReadInt32LittleEndian(data[4..]);
        if (channels is < 1 or > 2 || rate is < 1000 or > 192000)
            return null;

        var count = (data.Length - HeaderLength) / sizeof(short) / channels * channels;
        return new SoundClip(name, new Lazy<float[]>(() => Decode(bytes.Span[HeaderLength..], count)), count, channels, rate);
    }

    public byte[] ToBytes()
    {
        var data = new byte[HeaderLength + Samples.Length * sizeof(short)];
        BinaryPrimitives.WriteInt32LittleEndian(data, Channels);
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(4), Rate);
        for (var i = 0; i < Samples.Length; i++)
        {
            var sample = (short)MathF.Round(Math.Clamp(Samples[i], -1, 1) * short.MaxValue);
            BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(HeaderLength + i * sizeof(short)), sample);
        }
        return data;
    }

    private static float[] Decode(ReadOnlySpan<byte> data, int count)
    {
        var samples = new float[count];
        for (var i = 0; i < count; i++)
            samples[i] = BinaryPrimitives.ReadInt16LittleEndian(data[(i * sizeof(short))..]) / 32768f;
        return samples;
    }
}
