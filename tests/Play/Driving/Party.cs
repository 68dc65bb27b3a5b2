using System.Runtime.CompilerServices;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>One or several whole clients that go from the lobby through battles and back, all stepping together.</summary>
public sealed class Party(params GameRun[] games)
{
    public const string Yes = "_yesnoPageBtnYes";
    public const string Ok = "_conformPageBtnYes";

    public void Wait(double seconds)
    {
        for (var frame = 0; frame < seconds * 30; frame++)
            Step();
    }

    /// <summary>Steps until it holds for everybody.</summary>
    public void Until(Func<GameRun, bool> holds, double seconds = 60, [CallerArgumentExpression(nameof(holds))] string what = "")
    {
        for (var frame = 0; !Array.TrueForAll(games, game => game.In(() => holds(game))); frame++)
        {
            if (frame > seconds * 30)
                throw new InvalidOperationException($"It doesn't come to {what}.\n{string.Join("\n\n", games.Select(static game => game.Read()))}");
            Step();
        }
    }

    public void UntilShown(string name) => Until(game => game.Shows(name), what: name);

    public void UntilPage(SubSceneHome.LobbyType page) =>
        Until(_ => SceneLobby.Current is { SubSceneName: LobbyWays.Home } && SubSceneHome.LobbyShowType == page, what: $"the page {page}");

    /// <summary>
    /// Clicks something as soon as it has come to rest, and lets all see what follows. "A B" is the B anywhere inside A. The first
    /// player does it unless another is named.
    /// </summary>
    public void Click(string name, GameRun? by = null)
    {
        by ??= games[0];
        Until(game => game != by || Find(game, name) is not null, what: name);
        Wait(0.7);
        by.Click(by.In(() => GameRun.PlaceOf(by.Host, Find(by, name) ?? throw new InvalidOperationException($"{name} has gone again.\n{by.Read()}"))));
        Array.ForEach(games, static game => game.HearServer());
        Wait(0.7);
    }

    /// <summary>Clicks one of several things of a name, such as a sign or a cell.</summary>
    public void Click(Func<Component> find, GameRun? by = null)
    {
        by ??= games[0];
        by.Click(by.In(() => GameRun.PlaceOf(by.Host, find().Object)));
        Wait(0.7);
    }

    /// <summary>Taps through a pop-up of rewards.</summary>
    public void TakeRewards()
    {
        UntilShown("Panel_reward");
        while (games[0].Shows("Panel_reward"))
        {
            games[0].Click(games[0].Pixels(0, -560));
            Wait(1);
        }
    }

    /// <summary>From wherever the battle was asked for to the lobby after it. The stage's script decides at once.</summary>
    public void Fight(bool firstWins = true, string leaveBy = "btnLeave")
    {
        Begin();
        var team = games[0].In(static () => BattleGlobal.Instance.MyPlayerTeamID);
        foreach (var game in games)
            Decide(game, firstWins ? team : 3 - team);
        Finish(leaveBy);
    }

    /// <summary>The stage's script names the winning team now.</summary>
    public static void Decide(GameRun game, int winner) => game.In(() => Decide(ScriptOf(BattleGlobal.Instance)!, winner, true));

    /// <summary>
    /// The stage's script gets a last line, by which that team wins as a turn begins. Who comes late, watches or sees it again comes to
    /// the same end.
    /// </summary>
    public static void DecideIn(GameRun game, int turn, int winner) => game.In(() =>
    {
        const int turnStart = 1, teamWins = 5;
        if (BattleGlobal.Instance is not { } battle || ScriptOf(battle) is not { } script || LinesOf(script) is not { } lines || lines is [{ id: < 0 }, ..])
            return;
        lines.Insert(0, new MapEventGameData { id = -1, event_type = turnStart, event_arg = [turn, 0, 0], action_type = teamWins, action_arg = [0, winner, 0] });
    });

    /// <summary>Until the first turn.</summary>
    public void Begin()
    {
        Until(static game => game.Shows("Btn_start") || SceneBattle.Instance is { isGamePlaying: true });
        Wait(1);
        foreach (var game in games.Where(static game => game.Shows("Btn_start")))
            game.Click("Btn_start");
        Until(static _ => SceneBattle.Instance is { isGamePlaying: true, isPlayerControl: true });
    }

    /// <summary>Through the pages of a result.</summary>
    public void Finish(string leaveBy = "btnLeave")
    {
        UntilShown("btnNext");
        while (Array.Find(games, game => !game.Shows(leaveBy)) is { } game)
        {
            Until(one => one != game || one.Shows("btnNext") || one.Shows(leaveBy));
            if (game.Shows("btnNext"))
                game.Click("btnNext");
            Wait(1);
        }
        Wait(1);
        foreach (var game in games)
        {
            // A match ends with the offer of a new friend.
            if (game.Shows("_friendPageBtnNo"))
                Click("_friendPageBtnNo", game);
            game.Click(leaveBy);
        }
        Until(static _ => SceneLobby.Current is { Progress: 1 } && !Client.Framework.SceneController.Instance.isLoading);
    }

    /// <summary>The cell of a stage on the map; null when it is out of sight.</summary>
    public static StageIconHandler? CellOf(GameRun game, int stage) =>
        game.Find("svcStageList").GetAllBelow<StageIconHandler>().Find(cell => cell.StageID == stage);

    /// <summary>What is active and called so; see <see cref="Click(string, GameRun?)"/>.</summary>
    public static SceneObject? Find(GameRun game, string name) => name.Split(' ') is [var outer, var inner]
        ? Below(game.Host.FindObject(outer), inner)
        : game.Host.FindObject(name);

    private static SceneObject? Below(SceneObject? thing, string name) => thing is not { ActiveInHierarchy: true } ? null
        : thing.Name == name ? thing
        : thing.Children.Select(child => Below(child, name)).FirstOrDefault(static found => found is not null);

    private void Step() => Array.ForEach(games, static game => game.Step());

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_eventManager")]
    private static extern ref BattleEventManager? ScriptOf(BattleGlobal battle);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_eventList")]
    private static extern ref List<MapEventGameData> LinesOf(BattleEventManager script);

    [UnsafeAccessor(UnsafeAccessorKind.Method)]
    private static extern void Decide(BattleEventManager script, int? winner, bool isByTowers);
}
