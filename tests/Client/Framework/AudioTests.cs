using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class AudioTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly SoundRecorder output = new();

    public AudioTests()
    {
        game.Host.Device = new HeadlessDevice { Sound = output };
        game.AddSound("a", 2);
        game.AddSound("b", 0.5);
        game.AddSound("boom", 0.5);
    }

    private static AudioManager Audio => AudioManager.Instance;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Music_fades_from_one_piece_to_the_next_which_repeats()
    {
        Audio.SetVolume(AudioSourceType.Bgm, 1.5f);
        Audio.PlayBgm("a");
        game.Step(2);
        Audio.PlayBgm("a");
        Audio.PlayBgm("b");
        game.Step(10);
        Assert.Equal(["2 s"], output.Played);
        Assert.InRange(output.Volume, 0.4f, 0.6f);

        game.Step(28);
        Assert.Equal(["2 s", "0.5 s", "0.5 s"], output.Played);
        Assert.Equal((1f, 1f), (output.Volume, Audio.GetVolume(AudioSourceType.Bgm)));
    }

    [Fact]
    public void A_long_piece_plays_once_it_is_read()
    {
        game.AddSound("song", 300);
        Audio.PlayBgm("song");
        game.Step();
        SpinWait.SpinUntil(() => game.Host.Errands.AreDone);
        game.Step(3);
        Assert.Equal(["300 s"], output.Played);
    }

    [Fact]
    public void A_piece_that_ends_while_it_fades_leaves_the_next_one_its_full_volume()
    {
        Audio.PlayBgm("a");
        game.Step(32);
        Audio.PlayBgm("b");
        game.Step(14);
        Audio.PlayBgm("boom");
        game.Step(3);
        Assert.Equal((2, 1f), (output.Played.Count, output.Volume));
    }

    [Fact]
    public void Music_that_is_fading_out_can_be_called_back()
    {
        Audio.PlayBgm("a");
        game.Step(2);
        Audio.StopBgm();
        game.Step(3);

        Audio.PlayBgm("a");
        game.Step(25);

        Assert.Equal(["2 s", "2 s"], output.Played);
    }

    [Fact]
    public void Effects_play_at_once_and_not_when_they_can_t_be_heard()
    {
        Audio.PlaySfx("boom", 0.5f);
        Assert.Equal(0.5f, output.Volume);

        Audio.SetVolume(AudioSourceType.Sfx, 0.005f);
        Audio.PlaySfx("boom");
        Audio.PlaySfx("missing");
        Assert.Single(output.Played);
    }

    [Fact]
    public void The_stored_volumes_reach_the_channels_and_the_voice_follows_the_effects()
    {
        (ClientPrefs.VolumeBgm, ClientPrefs.VolumeSfx, ClientPrefs.VolumeVoice) = (0.25f, 0.5f, 0.75f);

        ClientPrefs.ApplyAudioVolume();

        Assert.Equal([0.25f, 0.5f, 0.5f], Enum.GetValues<AudioSourceType>().Select(Audio.GetVolume));
    }

    [Fact]
    public void The_sounds_of_buttons_are_as_loud_as_the_effects()
    {
        Audio.SetVolume(AudioSourceType.Sfx, 0.25f);

        InterfaceSound.Play(new SoundClip("click", new float[100], 1, 1000), 0.5f);

        Assert.Equal(0.125f, output.Volume);
    }

    [Fact]
    public void A_spoken_line_cuts_off_what_still_sounds()
    {
        var line = new SoundClip("line", new float[1000], 1, 1000);
        InterfaceSound.Play(line);
        InterfaceSound.PlaySingle(line);
        Assert.Equal([1], output.Stopped);
    }

    [Fact]
    public void Effects_of_one_lane_follow_each_other()
    {
        Audio.PlaySfx("boom", 3, 1);
        Audio.PlaySfx("boom", 3, 1);
        Audio.PlaySfx("b", 4, 1);
        game.Step(3);
        Assert.Equal(2, output.Played.Count);

        game.Step(12);
        Assert.Equal(3, output.Played.Count);
    }
}
