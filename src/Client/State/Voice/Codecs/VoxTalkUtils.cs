/*
 * Turns blocks of float samples into voice packets and back, with the codec taken from the
 * settings for sending and from the packet for receiving. A-law and Speex go through 16-bit
 * samples, Opus takes floats, and the zlib variant packs the A-law bytes once more. Work buffers
 * come from shared pools, so each path has to either return a buffer or hand it on with its
 * result. Opus keeps one encoder and one decoder with state between packets, while the Speex
 * decoder is supplied by the caller.
 */
using System.IO.Compression;
using Concentus;
using Concentus.Enums;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Packs speech and unpacks it. What is unpacked comes from other players: nothing in it is believed.</summary>
public static class VoxTalkUtils
{
    // A packet's 40 ms travel as 20 ms of two channels, the samples in turn.
    private const int opusChannels = 2;
    private const int opusSamplingRate = 16000;
    /// <summary>
    /// At this rate 20 ms come to about 160 bytes.
    /// </summary>
    private const int OpusBitsPerSecond = 64000;
    private const int ZlibLevel = 9;

    private static readonly WorldValue<Speex?> speexEnc = new(Speex.NewEncoder);
    private static readonly WorldValue<IOpusEncoder> encoder = new(NewOpusEncoder);
    private static readonly WorldValue<IOpusDecoder> decoder = new(NewOpusDecoder);

    /// <summary>The same codec on every machine, whatever libraries it has.</summary>
    static VoxTalkUtils() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    /// <summary>This machine has the codec of the settings.</summary>
    public static bool CanCompress => VoxTalkSettings.Instance.Compression != VoxTalkCompression.Speex || speexEnc.Value is not null;

    /// <summary>Forgets what was said before.</summary>
    public static void OpusInit() => (encoder.Value, decoder.Value) = (NewOpusEncoder(), NewOpusDecoder());

    /// <summary>
    /// Without a usable codec the packet is empty with length 0. For A-law and Speex the data is
    /// the pooled buffer itself and goes out with the packet; zlib and Opus data are copies. The
    /// length, not the array's size, says how many bytes count.
    /// </summary>
    public static VoxTalkPacket Compress(float[] sample)
    {
        var codec = VoxTalkSettings.Instance.Compression;
        var (data, length) = codec switch
        {
            VoxTalkCompression.Alaw => (ALawCompress(sample), sample.Length),
            VoxTalkCompression.AlawZlib => ZlibCompress(sample),
            VoxTalkCompression.Speex when speexEnc.Value is { } speex => SpeexCompress(speex, sample),
            VoxTalkCompression.Opus => OpusCompress(sample),
            _ => ([], 0),
        };
        return new VoxTalkPacket(codec, length, data);
    }

    /// <summary>The number of samples: as many as the settings say, or 0 for a packet that is damaged or of an unknown codec.</summary>
    public static int Decompress(Speex? speexDecoder, VoxTalkPacket packet, out float[] data)
    {
        // The cast turns a negative length into a huge one, -1 into 4294967295, so one comparison
        // refuses both negative lengths and those beyond the data. A zlib packet that can't be
        // unpacked fails its condition and ends in the last case.
        var samples = (uint)packet.Length > packet.Data.Length ? null : packet.Compression switch
        {
            VoxTalkCompression.Alaw => ALawDecompress(packet.Data, packet.Length),
            VoxTalkCompression.AlawZlib when ZlibDecompress(packet.Data, packet.Length) is { } raw => ALawDecompress(raw, raw.Length),
            VoxTalkCompression.Speex when speexDecoder is not null => SpeexDecompress(speexDecoder, packet.Data, packet.Length),
            VoxTalkCompression.Opus => OpusDecompress(packet.Data, packet.Length),
            _ => null,
        };
        // On success this is a buffer from the float pool, on failure an empty array that isn't
        // from the pool.
        data = samples ?? [];
        return data.Length;
    }

    /// <summary>
    /// The output may be longer than the input; what lies behind the input's length keeps its old
    /// content.
    /// </summary>
    public static void ToShortArray(float[] input, short[] output)
    {
        if (output.Length < input.Length)
            throw new ArgumentException($"in: {input.Length}, out: {output.Length}");
        for (var i = 0; i < input.Length; i++)
            output[i] = ToShort(input[i]);
    }

    public static void ToFloatArray(short[] input, float[] output, int length)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, Math.Min(input.Length, output.Length));
        for (var i = 0; i < length; i++)
            output[i] = ToFloat(input[i]);
    }

    /// <summary>
    /// Clamped before the cast to short, which would otherwise wrap: 1.5 becomes 49150 and is cut
    /// to 32767, where the bare cast would give -16386, a loud click.
    /// </summary>
    private static short ToShort(float sample) => (short)Math.Clamp((int)(sample * short.MaxValue), short.MinValue, short.MaxValue);

    /// <summary>
    /// Mirrors ToShort, so 32767 gives exactly 1; -32768 comes out slightly below -1.
    /// </summary>
    private static float ToFloat(short sample) => (float)sample / short.MaxValue;

    private static IOpusEncoder NewOpusEncoder()
    {
        var made = OpusCodecFactory.CreateEncoder(opusSamplingRate, opusChannels, OpusApplication.OPUS_APPLICATION_AUDIO);
        made.Bitrate = OpusBitsPerSecond;
        return made;
    }

    private static IOpusDecoder NewOpusDecoder() => OpusCodecFactory.CreateDecoder(opusSamplingRate, opusChannels);

    /// <summary>
    /// One byte per sample, in a pooled buffer that the caller then owns.
    /// </summary>
    private static byte[] ALawCompress(float[] sample)
    {
        var bytes = VoxTalkBytePool.Instance.Get();
        for (var i = 0; i < sample.Length; i++)
            bytes[i] = ALaw.Encode(ToShort(sample[i]));
        return bytes;
    }

    private static (byte[], int) ZlibCompress(float[] sample)
    {
        var bytes = ALawCompress(sample);
        var packed = new MemoryStream();
        // Closing the stream writes the last of the compressed data, so the block must end before
        // the result is read; leaveOpen keeps the memory stream's Length readable afterwards. Just
        // the sample's bytes are written, as the pooled buffer may hold older ones behind them.
        using (var zlib = new ZLibStream(packed, new ZLibCompressionOptions { CompressionLevel = ZlibLevel }, leaveOpen: true))
            zlib.Write(bytes, 0, sample.Length);
        VoxTalkBytePool.Instance.Return(bytes);
        return (packed.ToArray(), (int)packed.Length);
    }

    private static (byte[], int) SpeexCompress(Speex speex, float[] sample)
    {
        var (shorts, bytes) = (VoxTalkShortPool.Instance.Get(), VoxTalkBytePool.Instance.Get());
        ToShortArray(sample, shorts);
        var length = speex.Encode(shorts, bytes);
        // The shorts are done with, but the bytes leave with the packet and aren't returned here.
        VoxTalkShortPool.Instance.Return(shorts);
        return (bytes, length);
    }

    private static (byte[], int) OpusCompress(float[] sample)
    {
        var bytes = VoxTalkBytePool.Instance.Get();
        // Opus counts samples per channel: 640 samples are passed as 320.
        var length = encoder.Value.Encode(sample, sample.Length / opusChannels, bytes, bytes.Length);
        var packed = bytes[..length];
        VoxTalkBytePool.Instance.Return(bytes);
        return (packed, length);
    }

    private static float[]? ALawDecompress(byte[] input, int length)
    {
        // A-law has one byte per sample, so any length but the configured one is damage. This also
        // refuses zlib data that unpacked to too little or too much.
        if (length != VoxTalkSettings.Instance.SampleSize)
            return null;
        var samples = VoxTalkFloatPool.Instance.Get();
        for (var i = 0; i < length; i++)
            samples[i] = ToFloat(ALaw.Decode(input[i]));
        return samples;
    }

    /// <summary>Unpacks one byte more than a packet holds at most, so that too much is noticed and never held.</summary>
    private static byte[]? ZlibDecompress(byte[] input, int length)
    {
        var raw = new byte[VoxTalkSettings.Instance.SampleSize + 1];
        try
        {
            using var zlib = new ZLibStream(new MemoryStream(input, 0, length), CompressionMode.Decompress);
            // One read may bring less than asked for, so this reads on until the buffer is full or
            // the data ends. With a sample size of 640 it stops at 641 bytes, however much more
            // would follow.
            return raw[..zlib.ReadAtLeast(raw, raw.Length, throwOnEndOfStream: false)];
        }
        catch (Exception damage) when (damage is InvalidDataException or IOException)
        {
            return null;
        }
    }

    private static float[]? SpeexDecompress(Speex speexDec, byte[] data, int dataLength)
    {
        var shorts = VoxTalkShortPool.Instance.Get();
        // The float buffer is taken after decoding has succeeded, so a failure leaves none to give
        // back.
        var samples = speexDec.Decode(data.AsSpan(0, dataLength), shorts) ? VoxTalkFloatPool.Instance.Get() : null;
        if (samples is not null)
            ToFloatArray(shorts, samples, shorts.Length);
        VoxTalkShortPool.Instance.Return(shorts);
        return samples;
    }

    private static float[]? OpusDecompress(byte[] data, int length)
    {
        var samples = VoxTalkFloatPool.Instance.Get();
        var frames = samples.Length / opusChannels;
        try
        {
            // Opus takes empty data for a lost packet and would invent sound for it, so length 0
            // is refused first. A packet that yields fewer samples than a full block is refused
            // too.
            if (length > 0 && decoder.Value.Decode(data.AsSpan(0, length), samples, frames) == frames)
                return samples;
        }
        // Garbage makes the decoder throw almost anything, and may leave it half way.
        catch (Exception damage) when (damage is not OutOfMemoryException)
        {
            decoder.Value.ResetState();
        }
        // Both a wrong sample count and an exception end up here, and the unused buffer goes back
        // to the pool.
        VoxTalkFloatPool.Instance.Return(samples);
        return null;
    }
}
