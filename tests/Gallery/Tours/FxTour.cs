using Runemarch.Client.Data;
using Runemarch.Client.Fx;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>What moves in the interface.</summary>
internal sealed class FxTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "gallery");
        run.Step(2);
        ShowMotion(run);
    }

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
            page.GetBelow<UIPageView>()!.SetPage(2, 0);
            page.GetBelow<UIPageView>()!.GoNextPage(-1);
        });
        run.Step(5);
        Picture(run, "moving");
        run.In(() => page.Find("popup")!.Active = true);
        run.Wait(0.5);
        Picture(run, "blurred");
    }
}
