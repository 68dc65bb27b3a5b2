using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>
/// Plays what a teammate says. Some packets always wait, so that late ones find their place; the oldest goes into a
/// looping clip, which never plays beyond what has come.
/// </summary>
public sealed class VoxTalkPlayer : Component
{
    private const int ClipSeconds = 10;
    private const int PacketsBeforePlaying = 10;

    /// <summary>The speaker is stopped a moment after the end of what has come: it must find silence there, not old words.</summary>
    private const int SilentPacketsAhead = 4;

    /// <summary>How long the speaker waits before it starts, in packets.</summary>
    [Saved] private float playbackDelay = 0.5f;

    private readonly SortedList<ulong, VoxTalkPacket> packetsToPlay = [];
    private readonly Lazy<Speex?> speexDec = new(Speex.NewDecoder);
    private SoundSource source = null!;
    private float[] data = [];
    private double lastTime;
    private double played;
    private double received;
    private int index;
    private double playDelay;
    private bool shouldPlay;

    public event Action? PlayerStarted;

    public double LastRecvTime { get; private set; }

    public void OnPlayerNewSample(VoxTalkPacket packet)
    {
        LastRecvTime = Time.Now;
        if (data.Length == 0 || !packetsToPlay.TryAdd(packet.PacketId, packet) || packetsToPlay.Count < PacketsBeforePlaying)
            return;
        var oldest = packetsToPlay.GetValueAtIndex(0);
        packetsToPlay.RemoveAt(0);
        if (VoxTalkUtils.Decompress(oldest.Compression == VoxTalkCompression.Speex ? speexDec.Value : null, oldest, out var samples) == 0)
            return;
        Append(samples);
        VoxTalkFloatPool.Instance.Return(samples);
        received += VoxTalkSettings.Instance.SampleTime;
        if (source.IsPlaying)
            return;
        shouldPlay = true;
        if (playDelay <= 0)
            playDelay = VoxTalkSettings.Instance.SampleTime * playbackDelay;
    }

    public void Stop()
    {
        source.Stop();
        (lastTime, played, received, index) = (0, 0, 0, 0);
    }

    protected override void OnCreated() => source = Get<SoundSource>()!;

    protected override void OnStart()
    {
        VoxTalkUtils.OpusInit();
        var settings = VoxTalkSettings.Instance;
        data = new float[settings.Frequency * ClipSeconds];
        source.Looping = true;
        source.Clip = new SoundClip("VoxTalk", data, 1, settings.Frequency);
        if (settings.LocalDebug)
            VoxTalkRecorder.Instance!.NewSample += OnPlayerNewSample;
        PlayerStarted?.Invoke();
    }

    protected override void OnFrame()
    {
        if (source.IsPlaying)
            FollowPlayback();
        else if (shouldPlay && (playDelay -= Time.Delta) <= 0)
            source.Play();
    }

    protected override void OnDestroyed()
    {
        if (VoxTalkRecorder.Instance is { } recorder)
            recorder.NewSample -= OnPlayerNewSample;
        if (speexDec.IsValueCreated)
            speexDec.Value?.Dispose();
    }

    private void Append(float[] samples)
    {
        for (var i = 0; i < samples.Length * (1 + SilentPacketsAhead); i++)
            data[(index + i) % data.Length] = i < samples.Length ? samples[i] : 0;
        index = (index + samples.Length) % data.Length;
    }

    private void FollowPlayback()
    {
        if (lastTime > source.Seconds)
            played += ClipSeconds;
        lastTime = source.Seconds;
        if (played + lastTime < received)
            return;
        Stop();
        shouldPlay = false;
    }
}
