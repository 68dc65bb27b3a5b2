/*
 * Photographs animated interface parts and figures in a bare gallery scene, then moving parts of
 * the real lobby. The first run is disposed before the second starts, so nothing placed in the
 * gallery reaches the lobby. Place and Open copy an asset into the scene and set its layer; Place
 * is for the game layer, Open for the interface. Pictures depend on when they are taken: a few
 * steps after a change catch it halfway, while longer waits let it settle.
 */
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>What moves in the interface, and on the figures.</summary>
internal sealed class FxTour : Tour
{
    protected override void Walk()
    {
        using (var run = new GameRun(Device(), "gallery"))
        {
            run.Step(2);
            ShowMotion(run);
            ShowFigures(run);
        }
        using var game = new GameRun(Device(), "login");
        ShowLobby(game);
    }

    /// <summary>
    /// Copies the asset, so one path can be placed many times. The position is local: under a
    /// parent, zero means the parent's own spot, and the copy moves along with it.
    /// </summary>
    private static SceneObject Place(GameRun run, string path, Vector3 at, SceneObject? under = null) => run.In(() =>
    {
        var copy = run.Host.Assets.Load<SceneObject>(path)!.Copy(under);
        copy.LocalPosition = at;
        copy.SetLayerBelow(Layers.Game);
        return copy;
    });

    /// <summary>
    /// The caller owns the page and must destroy it, as ShowMotion does before the figures are
    /// shown.
    /// </summary>
    private static SceneObject Open(GameRun run, string path) => run.In(() =>
    {
        var page = run.Host.Assets.Load<SceneObject>(path)!.Copy(run.Find("Stage"));
        page.SetLayerBelow(Layers.UI);
        return page;
    });

    private void ShowMotion(GameRun run)
    {
        var page = Open(run, "gui/parts/gallery/motion");
        var gauges = page.GetAllBelow<UIEnergyWater>();
        run.In(() =>
        {
            page.GetBelow<FlowwriterEffect>()!.ReStart("The geese have left the mill pond", false);
            // Gives the gauges 0.1, 0.4, 0.7 and so on, so they stand at different levels. The
            // shake further down needs at least two of them.
            for (var i = 0; i < gauges.Count; i++)
                gauges[i].SetValue(0.1f + i * 0.3f);
        });
        run.Step(5);
        Picture(run, "arriving");
        run.Wait(2);
        run.In(() =>
        {
            page.GetBelow<AnimateList>()!.ShowGroupOnly(2);
            page.GetBelow<RewardHandler>()!.SetInfo(GameDef.REWARD_TYPE_GOLD, 0, 500);
            page.GetBelow<RewardHandler>()!.ShowCardFx();
            gauges[1].Shake(true);
        });
        run.Wait(0.6);
        run.Click("sparkler");
        run.In(() =>
        {
            // Jumps to page 2 with no travel time, then starts a turn from there, so that the next
            // picture shows pages in motion.
            page.GetBelow<UIPageView>()!.SetPage(2, 0);
            page.GetBelow<UIPageView>()!.GoNextPage(-1);
        });
        run.Step(5);
        Picture(run, "moving");
        run.In(() => page.Find("popup")!.Active = true);
        run.Wait(0.5);
        Picture(run, "blurred");
        run.In(page.Destroy);
    }

    private void ShowLobby(GameRun game)
    {
        game.In(static () => ManagerNotice.Instance.AddServerNotice("The geese have left the mill pond"));
        // The text has to be this notice and its line must have moved left of zero, so that the
        // picture shows it well on its way and not just entering.
        game.WaitUntil(static () => PanelFrame.Loaded!.flowwriter is { Object.LocalPosition.X: < 0 } line && line.Get<Label>()!.Text.Contains("geese", StringComparison.Ordinal), 30);
        Picture(game, "notice");
        game.TurnTo(SubSceneHome.LobbyType.Daily);
        game.Wait(1);
        Picture(game, "gauge");

        game.In(static () => SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, 35)));
        game.Wait(1);
        Picture(game, "question");
        // Answered so that the question does not stay over the reward panel opened next.
        game.Click("_yesnoPageBtnNo");
        game.Wait(0.5);

        game.In(static () =>
        {
            // Both rewards are stored under the shop's key before the panel opens, so that it has
            // something to show.
            ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_SHOP, new SingleReward(GameDef.REWARD_TYPE_WEAPON, 9021, 1));
            ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_SHOP, new SingleReward(GameDef.REWARD_TYPE_GOLD, 0, 25));
            PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true);
        });
        game.Wait(2);
        Picture(game, "gift");
    }

    private void ShowFigures(GameRun run)
    {
        var table = run.Find("Table");
        (table.Get<Camera>()!.Depth, table.Tag, table.Layer) = (100, "MainCamera", Layers.Game);
        string[] models = ["corin", "corin_sunday", "wren", "nix", "tevin", "pikeling"];
        // Two columns and three rows: i % 2 picks x = 1.2 or -0.5, and the whole-number i / 2
        // picks the row. Figure 3 stands at x = -0.5, z = 1 * 1.8 - 2.2 = -0.4. ToList places them
        // once, now; a lazy query would place new copies each time it was read.
        var figures = models.Select((model, i) => Place(run, "asset/model/" + model, new Vector3(1.2f - i % 2 * 1.7f, 0, i / 2 * 1.8f - 2.2f))).ToList();
        // Hung on the figure itself, so that they go with it when it strikes and walks.
        Place(run, "gui/parts/gallery/worn", Vector3.Zero, figures[5]);
        Place(run, "gui/parts/gallery/held", Vector3.Zero, figures[5]);
        Place(run, "asset/effect/embers", Vector3.Zero, figures[0]);
        Place(run, "asset/effect/arrival", Vector3.Zero, figures[4]);
        run.Wait(0.5);
        Picture(run, "standing");

        run.In(() => figures.ForEach(static figure => figure.Get<Animator>()!.Play("attack")));
        run.Step(6);
        Picture(run, "striking");
        run.Wait(1);

        run.In(() => figures.ForEach(static figure =>
        {
            figure.GetBelow<FigureFacing>()!.Face(-Vector2.UnitX);
            figure.Get<Animator>()!.Play("walk");
            figure.MoveLocalTo(figure.LocalPosition + Vector3.UnitX * 0.5f, 0.25f).SetEase(Ease.Linear);
        }));
        run.Step(6);
        Picture(run, "walking");

        Place(run, "asset/effect/unique_weapon", new Vector3(0.8f, 1, 3));
        run.Step(16);
        Picture(run, "fireworks");

        Place(run, "gui/parts/gallery/daze", Vector3.Zero);
        run.Wait(0.5);
        Picture(run, "dazed");
    }
}
