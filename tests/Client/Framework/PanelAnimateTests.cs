using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class PanelAnimateTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly TestScene scene;
    private readonly TestPopup panel;

    public PanelAnimateTests()
    {
        game.AddScene<TestScene>("lobby");
        game.GoTo("lobby");
        scene = (TestScene)SceneController.Instance.CurScene!;
        game.AddPanel<TestPopup>("Panel_popup");
        scene.ShowPanel("Panel_popup");
        game.StepUntil(() => PanelManager.Instance.PanelIsActive("Panel_popup"));
        panel = PanelManager.Instance.GetPanel<TestPopup>("Panel_popup")!;
    }

    private float Alpha => panel.Get<UiPanel>()!.Alpha;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_panel_pops_up_to_its_place_and_away()
    {
        panel.OpenPanelAnimation(panel.posCurve, panel.scaleCurve);
        game.Step();
        Assert.True(Alpha < 1 && panel.Object.LocalPosition.Y < 0);
        game.StepUntil(() => panel.CoroutineWorker.isDone);
        Assert.Equal((1f, Vector3.One, Vector3.Zero), (Alpha, panel.Object.LocalScale, panel.Object.LocalPosition));

        var clicks = 0;
        IInputEvents button = panel.UIEvent(new SceneObject("button", panel.Object));
        ((PyxEventListener)button).onClick = _ => clicks++;
        panel.ClosePanelAnimation(panel.posCurve, panel.scaleCurve);
        button.OnClick();

        Assert.InRange(game.StepUntil(() => !panel.IsActive), 2, 4);
        Assert.Equal((0, 0f), (clicks, Alpha));
    }

    [Fact]
    public void A_panel_slides_in_and_its_buttons_come_last()
    {
        var buttons = new SceneObject("buttons", panel.Object);
        buttons.Add<UiPanel>();

        panel.PanelIn(panel.Object, Curve.Line(0, 0, 1, 1), buttons, showBtn: true);
        game.Step();
        Assert.Equal((1.8f, false, false), (panel.Object.LocalPosition.Y, buttons.Active, scene.TakesInput));

        Assert.InRange(game.StepUntil(() => buttons.Active), 11, 14);
        game.Step(20);
        Assert.Equal((0f, 1f, 1f, true), (panel.Object.LocalPosition.Y, Alpha, buttons.Get<UiPanel>()!.Alpha, scene.TakesInput));
    }
}
