using Runemarch.Client.Data;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class JourneyTests : IDisposable
{
    private const string CalendarBack = "PANEL_daily_bonus/btnBack";

    private static readonly string[] inTheWay = ["Panel_reward", "Panel_Msgbox", "Panel_mission_note", "btnTake"];

    private readonly GameRun game = new(server: GameRun.Newcomer);
    private readonly List<string> errors = [];

    public void Dispose() => game.Dispose();

    /// <summary>The game has come from its first picture to the name; the finger leads through lessons, battle, shop and loadout.</summary>
    [Fact]
    public void A_stranger_comes_from_the_first_picture_to_friends_and_a_guild()
    {
        game.In(() => Log.Written += line => errors.AddRange(line.Type is LogType.Error or LogType.Exception ? [line.Text] : []));
        new FingerFollower(game).FinishFirstSteps();
        GoHome();
        game.Give(new Reward(GameDef.REWARD_TYPE_EXP, 0, 500));
        GoHome();
        Assert.NotEqual("1", game.Text("lbLv"));

        Press("btnFriend");
        Assert.Contains("(computer)", game.Read());

        Press("barGuild");
        new Guildsman(game, new Party(game)).ClickRow("Lanterns (computer)");
        Press("btnEnterGuild");

        Assert.NotEqual(0, (int)game.OnServer(static (_, player) => player.State.GuildId));
        Assert.Empty(errors);
    }

    private void GoHome()
    {
        Settle();
        if (game.In(static () => SceneLobby.Current!.SubSceneName) != "home")
            Press("barHome");
    }

    private void Press(string name)
    {
        game.Click(name);
        Settle();
    }

    /// <summary>Follows every guide and takes every gift, until the lobby has been quiet for a while.</summary>
    private void Settle()
    {
        const double quiet = 4;
        var pupil = new FingerFollower(game);
        var busyAt = game.In(static () => Time.Now);
        pupil.Until(() =>
        {
            if (!GameRun.IsLobbyAtRest() || PanelTutorial.isTutorial() || inTheWay.Any(game.Shows))
                busyAt = Time.Now;
            return Time.Now > busyAt + quiet;
        }, () =>
        {
            pupil.DoTheObvious();
            // The way out of a calendar comes when its gift is taken.
            if (game.Shows("btnTake") && !game.Shows("Panel_reward"))
                game.Click(game.Shows(CalendarBack) ? CalendarBack : "btnTake");
        }, patience: 60);
    }
}
