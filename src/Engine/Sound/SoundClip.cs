using System.Buffers.Binary;

namespace Runemarch.Engine;

/// <summary>Recorded or computed sound: samples between -1 and 1, the channels side by side.</summary>
public sealed class SoundClip(string name, float[] samples, int channels, int rate)
{
    private const int HeaderLength = 8;

    public string Name { get; } = name;

    public float[] Samples { get; } = samples;

    public int Channels { get; } = channels;

    /// <summary>Samples a second and channel.</summary>
    public int Rate { get; } = rate;

    /// <summary>Seconds.</summary>
    public double Length => (double)Samples.Length / Channels / Rate;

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

        var samples = new float[(data.Length - HeaderLength) / sizeof(short) / channels * channels];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = BinaryPrimitives.ReadInt16LittleEndian(data[(HeaderLength + i * sizeof(short))..]) / 32768f;
        return new SoundClip(name, samples, channels, rate);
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
}
