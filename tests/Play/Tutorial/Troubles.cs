using System.Numerics;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>What may come between a player and the next step of a screen tutorial.</summary>
internal static class Troubles
{
    private static readonly Key[] keys = [Key.Escape, Key.Space, Key.Return, Key.Tab];

    /// <summary>Tells one step from the others.</summary>
    public static string StepOf(GameRun game) => game.Shows("lbMsgText") ? game.Text("lbMsgText") : game.In(static () => SceneLobby.Current?.SubSceneName ?? "");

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
}
