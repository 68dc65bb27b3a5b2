using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The viewer's hand on both clocks: that of all that moves, and the battle's own.</summary>
public sealed class ReplayControlTests : IDisposable
{
    private readonly KitPage page = new();

    public void Dispose() => page.Dispose();

    [Fact]
    public void Speeds_follow_one_another_and_a_pause_keeps_the_chosen_one()
    {
        page.Game.In(() =>
        {
            var panel = page.Game.Host.Assets.Load<SceneObject>("gui/panels/Panel_battle_replay")!.Copy(page.Root);
            panel.SetLayerBelow(Layers.UI);
            panel.Active = true;
            BattleTime.Resume();
        });
        page.Game.Step(2);

        (string Press, float Engine, float Battle, bool Runs, string Sign)[] steps =
        [
            ("btnSlowPlay", 1.5f, 1.5f, true, "log_x2"), ("btnSlowPlay", 0.5f, 1, true, "log_x12"), ("btnSlowPlay", 1, 1, true, "log_x1"),
            ("btnPlay", 1, 1, false, "log_x1"), ("btnSlowPlay", 1, 1.5f, false, "log_x2"), ("btnSlowPlay", 1, 1, false, "log_x12"),
            ("btnPlay", 0.5f, 1, true, "log_x12"),
        ];
        foreach (var (press, engine, battle, runs, sign) in steps)
        {
            page.Game.Click(press);
            page.Game.Wait(0.2);
            Assert.Equal((press, engine, battle, runs, sign),
                (press, page.Game.In(static () => Time.Scale), page.Game.In(static () => BattleTime.timeScale), page.Game.In(BattleTime.IsRunning), page.Game.Find("spSpeed").Get<Sprite>()!.SpriteName));
        }
    }
}
