using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

public sealed class InputTests : IDisposable
{
    private readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_click_reaches_what_is_drawn_last()
    {
        var heard = new List<string>();
        foreach (var (name, depth) in new[] { ("low", 1), ("high", 5), ("middle", 3) })
            UIEventListener.Get(stage.AddButton(name, 0, 0, depth: depth)).onClick += go => heard.Add(go.Name);
        stage.Step();
        stage.Click(10, 10);
        stage.Click(300, 10);
        Assert.Equal(["high"], heard);
    }
}
