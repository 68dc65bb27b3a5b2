using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Play;

/// <summary>What may come between a player and the next step of a tutorial.</summary>
public static class Troubles
{
    private static readonly Key[] keys = [Key.Escape, Key.Space, Key.Return, Key.Tab];

    public static IReadOnlyDictionary<string, Action<Trial>> All { get; } = new Dictionary<string, Action<Trial>>
    {
        ["clicks"] = static trial => Fidget(trial),
        // What Escape opens stays open.
        ["keys"] = static trial => Array.ForEach([.. Enum.GetValues<Key>().Except([Key.Escape]), Key.Escape], trial.Game.Press),
        ["push"] = static trial => Push(trial.Game),
        ["cut link"] = static trial => trial.Game.CutLink(),
        ["server restart"] = static trial => trial.Game.RestartServer(),
        ["closed game"] = static trial => trial.Reopen(),
        ["skipped"] = static trial => Skip(trial),
    };

    /// <summary>Tells one step from the others.</summary>
    public static string StepOf(GameRun game) =>
        game.In(static () => BattleGlobal.Instance.IsTutorial) ? game.In(static () => $"{SceneBattle.eMessageStep}")
        : game.Shows("lbMsgText") ? game.Text("lbMsgText") : game.In(static () => SceneLobby.Current?.SubSceneName ?? "");

    /// <summary>Keys, and a server that restarts and pushes everything anew: once at each step in the lobby.</summary>
    public static Action<Vector2> AtEveryStep(GameRun game)
    {
        var seen = new HashSet<string>();
        return _ =>
        {
            if (!game.In(static () => SceneLobby.Current is not null) || !seen.Add(StepOf(game)))
                return;
            Array.ForEach(keys, game.Press);
            game.RestartServer();
        };
    }

    /// <summary>Clicks, long presses and drags all over the screen, but not on the way out.</summary>
    private static void Fidget(Trial trial)
    {
        var (game, chance) = (trial.Game, new Random(1));
        for (var i = 0; i < 12 && trial.IsTaught; i++)
        {
            if (i % 3 == 2)
                game.Drag(Anywhere(), Anywhere(), steps: 6);
            else
                game.Click(Anywhere(), held: i % 3);
        }

        Vector2 Anywhere() => game.Pixels(chance.Next(-360, 360), chance.Next(-540, 640));
    }

    /// <summary>Money comes, features are told anew, and every panel is drawn again.</summary>
    private static void Push(GameRun game)
    {
        game.OnServer(static (realm, player) =>
        {
            realm.Purse.Give(player, [new Reward(GameDef.REWARD_TYPE_MONEY, 0, 10)]);
            player.Send(PlayerPushes.Features(player.State));
        });
        game.In(static () => PanelManager.Instance.MarkActivePanelDirty());
    }

    /// <summary>After a lesson that was quit, a battle must be normal.</summary>
    private static void Skip(Trial trial)
    {
        var game = trial.Game;
        if (!trial.IsLesson)
        {
            if (game.CanPress("SkipBtn"))
                game.Click("SkipBtn");
            return;
        }
        if (!game.CanPress("btnQuit"))
            return;
        game.Click("btnQuit");
        game.Await(Party.Yes);
        game.Click(Party.Yes);
        trial.FightElsewhere();
    }
}
