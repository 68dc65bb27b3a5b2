using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The kinds of row that few scripts use, each in a script of its own over the home page.</summary>
public sealed class TutorialStepTests : IDisposable
{
    private const int ArrowMessage = 3, Tap = 4, LongPress = 5, Finger = 7, Voice = 11, PressingFinger = 13;
    private const int Hide = 0, Show = 1, Drag = 3;
    private const int Group = 9000;

    private readonly Loudspeaker speaker = new();
    private readonly GameRun game;

    public TutorialStepTests() => game = speaker.StartGame();

    public void Dispose() => game.Dispose();

    [Fact]
    public void An_arrow_stands_between_its_point_and_a_message_in_the_middle()
    {
        foreach (var (direction, y, body) in new[] { (0, 0, -259), (0, -1, 273), (2, 100, 273), (1, -100, -259) })
        {
            var guide = Play(new() { type = ArrowMessage, cmd = Show, posX = 200, posY = y, direction = direction }, new() { type = Tap });

            Assert.Equal(new Vector3(0, y + body, 0), guide.Msgbox.LocalPosition + guide.Message.LocalPosition);
            Assert.InRange(guide.Arrow.Object.LocalPosition.Y * Math.Sign(body), 69, 92);
            Assert.Equal((true, -Math.Sign(body)), (game.Shows("Arrow"), Math.Sign(guide.Arrow.Object.LocalScale.Y)));
        }
    }

    [Fact]
    public void A_row_that_wants_a_long_press_takes_no_tap()
    {
        const int toAdventure = 1;
        Play(new TutorialGameData { type = LongPress, ui = PanelLobby.PanelName, parm = [toAdventure, 0, 0] });

        game.Click(game.Pixels(0, 0));
        Assert.Equal((true, SubSceneHome.LobbyType.Home), State());

        game.Click(game.Pixels(0, 0), held: 1.5);
        Assert.Equal((false, SubSceneHome.LobbyType.Adventure), State());

        (bool, SubSceneHome.LobbyType) State() => game.In(static () => (PanelTutorial.isTutorial(), SubSceneHome.LobbyShowType));
    }

    [Theory]
    [InlineData(Finger, "", 0, 3)]
    [InlineData(PressingFinger, "barShop", 200, 3)]
    [InlineData(Finger, "barShop", -1, 0)]
    public void A_finger_drags_again_and_again_until_it_is_hidden(int type, string ui, int delay, int returns)
    {
        var guide = Play(
            new() { type = type, cmd = Show }, new() { type = type, cmd = Drag, ui = ui, posY = -300, parm = [0, delay, 500] },
            new() { type = Tap }, new() { type = type, cmd = Hide }, new() { type = Tap });
        var way = new List<float>();
        game.Stepping = () => way.Add(guide.FingerTeacher.LocalPosition.Length());

        game.Wait(1.75);

        Assert.Equal(returns, way.Zip(way.Skip(1)).Count(static step => step.Second < step.First));
        Assert.Equal(delay >= 0, way.Max() > 250);
        Assert.Equal((type == Finger, type == PressingFinger), (game.Shows("FingerNormal"), game.Shows("FingerClick")));
        game.Click(game.Pixels(0, 0));
        Assert.False(game.Shows("FingerTeacher"));
    }

    [Fact]
    public void A_voice_cuts_the_one_before_short_and_is_not_waited_for()
    {
        const int coins = 31;
        TutorialGameData Says(int line) => new() { type = Voice, parm = [line, 0, 0] };
        game.Wait(2);
        var before = speaker.Playing.Keys.ToList();

        Play(Says(coins), new() { type = Tap }, Says(0));
        game.Wait(0.5);
        var line = Assert.Single(speaker.Playing.Keys.Except(before));
        game.Click(game.Pixels(0, 0));
        game.Step(3);

        Assert.DoesNotContain(line, speaker.Playing.Keys);
        Assert.False(game.In(PanelTutorial.isTutorial));
    }

    private PanelTutorial Play(params TutorialGameData[] rows)
    {
        game.In(() =>
        {
            Array.ForEach(rows, row => row.group = Group);
            TutorialDataPacket.Fill(rows);
            PanelManager.Instance.GetPanel(PanelLobby.PanelName)!.PlayTutorial(Group);
        });
        game.Step(4);
        return game.In(static () => PanelManager.Instance.GetPanel<PanelTutorial>(PanelTutorial.PanelName)!);
    }
}
