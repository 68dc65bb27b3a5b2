using Runemarch.Engine;

namespace Runemarch.Client.State;

public enum VoxTalkCompression : byte
{
    Alaw,
    AlawZlib,
    Speex,
    Opus,
}

public enum VoxTalkPreset
{
    Speex_8K,
    Speex_16K,
    Alaw_4k,
    Alaw_8k,
    Alaw_16k,
    Alaw_Zlib_4k,
    Alaw_Zlib_8k,
    Alaw_Zlib_16k,
    Opus,
}

/// <summary>How speech is cut and packed. A packet tells neither rate nor size, so every client must have the same.</summary>
public sealed class VoxTalkSettings : Component
{
    private static readonly WorldValue<VoxTalkSettings?> _instance = new();

    // In the order of the presets
    private static readonly (int Frequency, int SampleSize, VoxTalkCompression Compression)[] presets =
    [
        (8000, 320, VoxTalkCompression.Speex),
        (16000, 640, VoxTalkCompression.Speex),
        (4096, 128, VoxTalkCompression.Alaw),
        (8192, 256, VoxTalkCompression.Alaw),
        (16384, 512, VoxTalkCompression.Alaw),
        (4096, 128, VoxTalkCompression.AlawZlib),
        (8192, 256, VoxTalkCompression.AlawZlib),
        (16384, 512, VoxTalkCompression.AlawZlib),
        (16000, 640, VoxTalkCompression.Opus),
    ];

    [Saved] private int frequency = 16000;
    [Saved] private int sampleSize = 640;
    [Saved] private VoxTalkCompression compression = VoxTalkCompression.Speex;
    [Saved] private VoxTalkPreset preset = VoxTalkPreset.Speex_16K;
    [Saved] private bool localDebug;

    /// <summary>They come with the recorder.</summary>
    public static VoxTalkSettings Instance => _instance.Value = _instance.Value.OrNull() ?? Host.Current.FindLoaded<VoxTalkSettings>()
        ?? throw new InvalidOperationException("Voice chat has not been set up: call VoxTalkEvent.InitVoxTalk first.");

    public int Frequency { get => frequency; set => frequency = value; }

    /// <summary>Samples in a packet.</summary>
    public int SampleSize { get => sampleSize; set => sampleSize = value; }

    public VoxTalkCompression Compression { get => compression; set => compression = value; }

    /// <summary>One hears oneself.</summary>
    public bool LocalDebug { get => localDebug; set => localDebug = value; }

    /// <summary>Seconds in a packet.</summary>
    public double SampleTime => (double)sampleSize / frequency;

    public VoxTalkPreset Preset
    {
        get => preset;
        set
        {
            preset = value;
            if ((uint)value < presets.Length)
                (frequency, sampleSize, compression) = presets[(int)value];
        }
    }
}
