/*
 * Checks how long a SoundSource counts as playing, what silences it, and that a clip survives
 * being written to bytes and read back. Most tests use a host without a sound output, where
 * playing is judged by time alone; one puts in an Output that numbers the voices and records which
 * are stopped.
 */
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Sound;

public sealed class SoundSourceTests
{
    [Fact]
    public void A_silent_machine_keeps_the_time_of_a_clip()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var source = new SceneObject("sound").Add<SoundSource>();
        // 8000 samples in one channel at 8000 a second last exactly 1 s.
        source.Clip = new SoundClip("second", new float[8000], 1, 8000);

        source.Play();
        // A clock scale of 0 halts game time but not the sound: after 0.9 s it still plays, after
        // 1.1 s it is over.
        host.Clock.Scale = 0;
        host.Step(0.9);
        var before = source.IsPlaying;
        host.Step(0.2);

        Assert.True(before);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_source_that_is_switched_off_falls_silent()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var source = new SceneObject("sound").Add<SoundSource>();
        source.Clip = new SoundClip("second", new float[8000], 1, 8000);
        // A looping clip can't run out, so only switching the object off explains the silence.
        // Switching it on again doesn't resume the sound.
        source.Looping = true;

        source.Play();
        source.Object.Active = false;
        source.Object.Active = true;

        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Silence_ends_the_short_sounds_too()
    {
        var output = new Output();
        using var host = new Host { Device = new HeadlessDevice { Sound = output } };
        using var scope = host.Enter();
        var source = new SceneObject("sound").Add<SoundSource>();
        source.Clip = new SoundClip("second", new float[8000], 1, 8000);
        source.Play();
        source.PlayOneShot(source.Clip);

        source.Stop();

        // Play got voice 1 and PlayOneShot voice 2; Stop has to end both, in this order.
        Assert.Equal([1, 2], output.Stopped);
    }

    private sealed class Output : ISoundOutput
    {
        private int last;

        public List<int> Stopped { get; } = [];

        /// <summary>
        /// Raises the number first, so voices count from 1.
        /// </summary>
        public int Play(float[] samples, int channels, int rate, float volume, float pitch, bool looping, double fromSecond) => ++last;

        public void SetVolume(int voice, float volume)
        {
        }

        public void Stop(int voice) => Stopped.Add(voice);
    }

    [Fact]
    public void A_clip_survives_its_bytes()
    {
        var clip = new SoundClip("tone", [0, 0.5f, -1, 1], 2, 44100);

        var copy = SoundClip.Read("tone", clip.ToBytes())!;

        // The 4 samples are those of both channels together, 2 for each.
        Assert.Equal((2, 44100, 4), (copy.Channels, copy.Rate, copy.Samples.Length));
        // Allows a small difference, as the bytes need not hold the exact float.
        Assert.Equal(clip.Samples, copy.Samples, (a, b) => MathF.Abs(a - b) < 0.0001f);
        // Data too short to be a clip gives null, not an exception.
        Assert.Null(SoundClip.Read("short", new byte[7]));
    }
}
