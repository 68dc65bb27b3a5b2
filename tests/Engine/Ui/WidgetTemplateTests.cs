/*
 * Tests widget templates made from plain data. TemplateReader builds the objects outside the
 * scene, Copy puts a second set below the stage's panel, and a step lets slider, anchor and button
 * do their work there. The assertions read the copy and check at the end that the template has
 * kept its own value.
 */
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

/// <summary>Widgets as screens get them: filled by name in any order, outside every scene, then copied into one.</summary>
public sealed class WidgetTemplateTests : IDisposable
{
    private readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Widgets_work_with_nothing_but_their_fields_set()
    {
        // Whole numbers are targets that count the nodes from the root: bar is 0 and fill is 1.
        var node = Node("bar", Part("Widget", ("height", "20"), ("width", "200")), Part("Slider", ("value", "0.5"), ("numberOfSteps", "5"), ("foreground", 1)));
        node.Children.Add(Node("fill", Part("Sprite", ("fillAmount", "0.1"), ("type", "Filled"), ("fillDirection", "HorizontalSliced"))));
        node.Children.Add(Node("tip",
            Part("Anchor", ("left.target", 0), ("left.offset", "5"), ("right.target", 0), ("right.offset", "-15")),
            Part("Label", ("language", "Thai"), ("pivot", "Left"), ("text", "50 %"), ("effect", "Outline"), ("overflow", "Clamp"))));
        node.Children.Add(Node("off", Part("Widget", ("color", "ff8040")), Part("Button", ("enabled", "false"))));

        var template = TemplateReader.Build(new TemplateData { Root = node }, static error => Assert.Fail(error.ToString()));
        var bar = template.Copy(stage.Panel.Object);
        stage.Step();
        Assert.Equal(0.5f, bar.Find("fill")!.Get<Sprite>()!.fillAmount);
        // The bar reaches from -100 to 100. Offsets of 5 and -15 leave -95 to 85, which is 180
        // wide, and the left pivot puts the position at -95.
        Assert.Equal((180, -95f), (bar.Find("tip")!.Get<Label>()!.Width, bar.Find("tip")!.LocalPosition.X));
        Assert.Equal(Color.FromBytes(0xff, 0x80, 0x40) * new Color(0.5f, 0.5f, 0.5f), bar.Find("off")!.Get<Widget>()!.Color);

        bar.Get<Slider>()!.Value = 0.8f;
        // Five steps allow 0, 0.25, 0.5, 0.75 and 1, and 0.8 goes to the nearest.
        Assert.Equal(0.75f, bar.Find("fill")!.Get<Sprite>()!.fillAmount);
        Assert.Equal(0.1f, template.Find("fill")!.Get<Sprite>()!.fillAmount);
    }

    private static TemplateNode Node(string name, params TemplateComponent[] parts) => new() { Name = name, Layer = 5, Components = [.. parts] };

    /// <summary>
    /// An int becomes a target; any other value must be a string, or the cast throws.
    /// </summary>
    private static TemplateComponent Part(string type, params (string Path, object Value)[] fields) => new()
    {
        Type = type,
        Fields = [.. fields.Select(static f => f.Value is int target
            ? new TemplateField { Path = f.Path, Target = target }
            : new TemplateField { Path = f.Path, Value = (string)f.Value })],
    };
}
