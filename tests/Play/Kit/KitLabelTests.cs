using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class KitLabelTests : IDisposable
{
    private readonly KitPage page = new();

    public void Dispose() => page.Dispose();

    [Fact]
    public void A_caption_shows_its_entry_until_a_screen_writes_its_own()
    {
        var (yes, no) = page.Game.In(static () => (GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, 6), GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, 7)));
        var label = page.Game.In(() =>
        {
            var thing = new SceneObject("caption", page.Root) { Active = false };
            var caption = thing.Add<PYXLabel>();
            (caption.UITypeID, caption.UIStringID) = (PanelUiDefine.PANEL_MSGBOX, 6);
            thing.Active = true;
            return caption;
        });
        Assert.Equal(yes, label.Text);
        page.Game.In(() => label.SetUIStringID(7));
        Assert.Equal(no, label.Text);

        page.Game.In(() =>
        {
            label.enableUIString = false;
            label.Text = "Never";
            label.Object.Active = false;
            label.Object.Active = true;
        });
        Assert.Equal("Never", label.Text);
    }

    [Fact]
    public void Letters_climb_along_a_rising_curve()
    {
        var letters = new List<(float X, float Y, float Tilt)>();
        page.Game.In(() =>
        {
            var label = new SceneObject("name", page.Root) { Layer = Layers.UI }.Add<UICurveLabel>();
            label.SetSize(400, 50);
            label.FontSize = 40;
            label.Text = "HHHHHHHHHH";
            label.mCurve = Curve.Line(0, 0, 1, 1);
            label.Filled += (_, quads) =>
            {
                for (var i = 0; i < quads.Count; i += 4)
                    letters.Add((quads.Corners[i].X, quads.Corners[i].Y, quads.Corners[i + 3].Y - quads.Corners[i].Y));
            };
        });
        page.Game.Step();

        Assert.Equal(10, letters.Count);
        var (first, last) = (letters[0], letters[^1]);
        // A tenth of the width up, as the curve says: one letter's size over the whole label.
        Assert.Equal((last.X - first.X) / 400 * 40, last.Y - first.Y, 1f);
        Assert.All(letters, letter => Assert.Equal(first.Tilt, letter.Tilt, 0.1f));
        Assert.True(first.Tilt > 1);
    }
}
