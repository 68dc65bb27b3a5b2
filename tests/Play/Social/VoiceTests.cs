using System.IO.Compression;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play.Social;

/// <summary>From the microphone to packets, and from packets to the speaker, in one client without a server.</summary>
public sealed class VoiceTests : IDisposable
{
    private const double Frame = 1 / 30.0;

    private readonly Host host = new() { Device = new HeadlessDevice() };
    private readonly World.Scope scope;
    private readonly Headset headset;
    private readonly VoxTalkRecorder recorder;
    private readonly List<VoxTalkPacket> said = [];

    public VoiceTests()
    {
        scope = host.Enter();
        headset = Headset.On(host);
        DeskSdk.Install();
        host.Preferences.Set("Sdk_Microphone", 1);
        host.Assets.Open(ContentFolder.Find());
        VoxTalkEvent.InitVoxTalk(false);
        recorder = VoxTalkRecorder.Instance!;
        recorder.NewSample += said.Add;
    }

    public static TheoryData<VoxTalkPreset> Presets => [.. Enum.GetValues<VoxTalkPreset>()];

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }

    [Theory]
    [MemberData(nameof(Presets))]
    public void A_tone_comes_through_although_packets_are_lost_late_and_doubled(VoxTalkPreset preset)
    {
        var player = Talk(preset);
        var (held, sent) = ((VoxTalkPacket?)null, 0);
        recorder.NewSample += packet =>
        {
            // The first ones come whole, so that the tone can be measured there.
            switch (++sent < 32 ? 0 : sent % 7)
            {
                case 1:
                    return;
                case 2:
                    held = packet;
                    return;
                case 5:
                    Hand(player, packet);
                    Hand(player, held ?? packet);
                    break;
            }
            Hand(player, packet);
        };
        Pass(0.9);
        Assert.InRange(headset.Loudness(440), 0.3, 0.6);
        Assert.InRange(headset.Loudness(700), 0, 0.05);

        var heardFrames = 0;
        for (var frame = 0; frame < 360; frame++, Pass(Frame))
            heardFrames += player.Get<SoundSource>()!.IsPlaying ? 1 : 0;
        Assert.InRange(heardFrames, 250, 360);
        Assert.InRange(said.Count / 12.9, 24, 34);
        Assert.Equal(Enumerable.Range(1, said.Count), said.Select(static packet => (int)packet.PacketId));
    }

    [Fact]
    public void Nine_packets_wait_and_a_steady_voice_is_never_broken_off()
    {
        var player = Talk(VoxTalkPreset.Opus);
        recorder.NewSample += packet => Hand(player, packet);
        while (said.Count < 9)
            Pass(Frame);
        Assert.Equal(0, headset.Starts);
        Pass(2);
        var starts = headset.Starts;
        Pass(23);
        Assert.Equal(starts, headset.Starts);
        recorder.StopTransmit();
        Pass(1);
        Assert.False(player.Get<SoundSource>()!.IsPlaying);
    }

    [Fact]
    public void Noise_that_zlib_makes_longer_still_arrives()
    {
        VoxTalkSettings.Instance.Preset = VoxTalkPreset.Alaw_Zlib_4k;
        var chance = new Random(1);
        var packet = VoxTalkUtils.Compress([.. Enumerable.Range(0, 128).Select(_ => (float)Math.Pow(chance.NextDouble() * 2 - 1, 5))]);
        Assert.True(packet.Length > 128);
        Assert.Equal(128, VoxTalkUtils.Decompress(null, OverTheWire(packet)!.Value, out _));
    }

    [Theory]
    [MemberData(nameof(Presets))]
    public void Damaged_packets_give_a_whole_chunk_or_none(VoxTalkPreset preset)
    {
        var settings = VoxTalkSettings.Instance;
        settings.Preset = preset;
        using var speex = Speex.NewDecoder();
        var good = VoxTalkUtils.Compress(new float[settings.SampleSize]);
        var bomb = new MemoryStream();
        using (var zlib = new ZLibStream(bomb, CompressionLevel.SmallestSize, leaveOpen: true))
            zlib.Write(new byte[100_000]);
        VoxTalkPacket[] useless =
        [
            good with { Length = 0 }, good with { Length = -1 }, good with { Length = int.MaxValue }, good with { Compression = (VoxTalkCompression)4 },
            new(VoxTalkCompression.Alaw, 3, new byte[3]), new(VoxTalkCompression.AlawZlib, (int)bomb.Length, bomb.ToArray()),
        ];
        Assert.All(useless, packet => Assert.Equal(0, VoxTalkUtils.Decompress(speex, packet, out _)));

        var chance = new Random((int)preset);
        for (var i = 0; i < 40; i++)
        {
            var garbage = new byte[chance.Next(1, settings.SampleSize)];
            chance.NextBytes(garbage);
            Assert.Contains(VoxTalkUtils.Decompress(speex, good with { Data = garbage, Length = garbage.Length }, out var samples), new[] { 0, settings.SampleSize });
            VoxTalkFloatPool.Instance.Return(samples);
        }
        Assert.Equal(settings.SampleSize, VoxTalkUtils.Decompress(speex, good, out _));
        Assert.Null(OverTheWire(good with { Data = new byte[2000], Length = 2000 }));
        Assert.All(["", "not base64!", "AAAA"], static text => Assert.False(new VoxTalkPacketMessage().FromText(text)));
    }

    /// <summary>Other programs must understand these bytes.</summary>
    [Theory]
    [InlineData(0, 0xD5)]
    [InlineData(1, 0xAA)]
    [InlineData(-1, 0x2A)]
    [InlineData(1000 / 32767f, 0xFA)]
    public void A_law_is_the_standard_one(float sample, byte code)
    {
        VoxTalkSettings.Instance.Preset = VoxTalkPreset.Alaw_4k;
        Assert.Equal(code, VoxTalkUtils.Compress([.. Enumerable.Repeat(sample, 128)]).Data[0]);
    }

    [Fact]
    public void Keys_talk_and_a_microphone_that_is_pulled_out_ends_it()
    {
        Talk(VoxTalkPreset.Alaw_8k);
        recorder.StopTransmit();
        host.Input.KeyDown(Key.P);
        Pass(0.5);
        host.Input.KeyUp(Key.P);
        Pass(0.1);
        var pushed = said.Count;
        Pass(0.5);
        Assert.Equal((true, pushed), (pushed > 10, said.Count));

        // The key may come up in a frame that looks at the microphone, or between two.
        foreach (var expected in new[] { true, false, true })
        {
            host.Input.KeyDown(Key.O);
            host.Input.KeyUp(Key.O);
            Pass(3 * Frame);
            Assert.Equal(expected, recorder.IsTransmitting);
        }

        headset.Plugged.Clear();
        Pass(0.1);
        Assert.Equal((false, false), (recorder.IsTransmitting, headset.IsOpen));
        recorder.CheckMicrophoneAvailable();
        Assert.False(recorder.HasAuthorized);
    }

    private static VoxTalkPacket? OverTheWire(VoxTalkPacket packet) =>
        new VoxTalkPacketMessage() is var arrived && arrived.FromText(new VoxTalkPacketMessage { packet = packet }.ToText()) ? arrived.packet : null;

    private static void Hand(VoxTalkPlayer player, VoxTalkPacket packet) => player.OnPlayerNewSample(OverTheWire(packet)!.Value);

    private VoxTalkPlayer Talk(VoxTalkPreset preset)
    {
        VoxTalkSettings.Instance.Preset = preset;
        VoxTalkEvent.StartVoxTalk(1);
        recorder.CheckMicrophoneAvailable();
        recorder.StartTransmit();
        return recorder.proxyObject!.Get<VoxTalkPlayer>()!;
    }

    private void Pass(double seconds)
    {
        for (var frame = 0; frame < Math.Round(seconds / Frame); frame++)
            host.Step(Frame);
    }
}
