using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>The camp, its modes, the board of quests, an invitation and the news.</summary>
internal sealed class LobbyTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login");
        run.Wait(3);
        Picture(run, "home");
        foreach (var (button, name) in new[] { ("btnHeroPvp", "matches"), ("btnMenuStage", "stages"), ("btnMenuPvpEvent", "tourney"), ("btnMenuEvent", "quests") })
        {
            run.Click(button);
            run.Wait(1.5);
            Picture(run, name);
            run.Click("btnBattleExit");
            run.Wait(1.5);
        }
    }
}
