using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play.Social;

/// <summary>Four whole clients in one match.</summary>
public sealed class TeamVoiceTests
{
    [Fact]
    public void The_teammate_hears_the_microphone_in_every_codec_and_the_opponents_dont()
    {
        using var server = new TestServer();
        using GameRun a = new(server), b = new(server), c = new(server), d = new(server);
        GameRun[] games = [a, b, c, d];
        var party = new Party(games);
        var headsets = games.ToDictionary(static game => game, static game => Headset.On(game.Host));
        foreach (var (number, game) in games.Index())
            game.EnterMatch(ManagerMatch.FIGHT_FREE_2V2, 2 + number);
        party.UntilShown("btnListen");
        var mate = games.Single(game => game != a && TeamOf(game) == TeamOf(a));
        foreach (var game in games)
            party.Click("btnListen", game);

        // Without a microphone the switch stays off, and says why.
        headsets[a].Plugged.Clear();
        party.Click("btnTalk");
        party.Click(Party.Yes);
        Assert.Contains("No microphone", a.Read());
        Assert.False(IsOn(a, "btnTalk"));
        headsets[a].Plugged.Add("found");
        party.Wait(3);

        foreach (var (preset, tone) in new[] { (VoxTalkPreset.Opus, 440), (VoxTalkPreset.Speex_16K, 300), (VoxTalkPreset.Alaw_8k, 600), (VoxTalkPreset.Alaw_Zlib_16k, 800) })
        {
            Array.ForEach(games, game => game.In(() => Use(preset)));
            headsets[a].Tone = tone;
            a.Click("btnTalk");
            for (var slice = 0; slice < 12; slice++)
            {
                party.Wait(0.1);
                server.Pass(TimeSpan.FromSeconds(0.1));
                a.HearServer();
                mate.HearServer();
            }
            Assert.True(IsOn(a, "btnTalk") && headsets[a].IsOpen);
            Assert.InRange(headsets[mate].Loudness(tone, 0.02, 0.04), 0.25, 0.6);
            a.Click("btnTalk");
            Assert.False(IsOn(a, "btnTalk") || headsets[a].IsOpen);
        }
        Assert.All(games.Where(game => game != mate), game => Assert.Equal(0, headsets[game].Starts));

        // The battle's menu has the same switch, and the battle's end closes the microphone.
        party.Begin();
        party.Click("btnMenu");
        party.Click(() => a.Find("tfMenuPage").GetAllBelow<UISwitch>()[^2]);
        Assert.True(headsets[a].IsOpen);
        party.Click("btnMenuClose");
        party.Fight();
        Assert.False(headsets[a].IsOpen);
    }

    private static int TeamOf(GameRun game) => game.In(static () => ManagerMatch.Instance.Self!.TeamID);

    private static bool IsOn(GameRun game, string name) => game.Find(name).Get<UISwitch>()!.Value;

    /// <summary>Started twice, as it is for a second hero.</summary>
    private static void Use(VoxTalkPreset preset)
    {
        VoxTalkEvent.StopVoxTalk();
        VoxTalkSettings.Instance.Preset = preset;
        Host.Current.Step(0);
        VoxTalkEvent.StartVoxTalk(1);
        VoxTalkEvent.StartVoxTalk(1);
    }
}
