using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.DevTools;

/// <summary>A column of lines, buttons and fields that a test screen writes from the top down, with the log beneath it.</summary>
public sealed class TestForm : Component
{
    private const int Space = 10;
    private const int ChoicesInRow = 4;

    public ScrollView view = null!;
    public TextList log = null!;

    public SceneObject lineTemplate = null!;
    public SceneObject buttonTemplate = null!;
    public SceneObject fieldTemplate = null!;
    public SceneObject choiceTemplate = null!;

    private readonly List<Widget[]> rows = [];
    private readonly List<Action> refreshers = [];

    public int ButtonHeight { get; set; } = 120;

    public void Clear()
    {
        foreach (var widget in rows.SelectMany(static row => row))
        {
            widget.Object.Active = false;
            widget.Object.Destroy();
        }
        rows.Clear();
        refreshers.Clear();
    }

    public void Line(string text) => Line(() => text);

    public void Line(Func<string> text) => Follow(AddRow(lineTemplate, "line"), text);

    public void Button(string caption, Action press) => Button(caption, () => caption, press);

    public void Button(string name, Func<string> caption, Action press)
    {
        var button = AddRow(buttonTemplate, name);
        button.Get<Widget>()!.Height = ButtonHeight;
        Follow(button, caption);
        UIEventListener.Get(button).onClick = _ => press();
    }

    public void Field(string caption, TestValue value, bool isSecret = false)
    {
        var field = AddRow(fieldTemplate, caption).GetBelow<TextInput>()!;
        (field.isPassword, field.Placeholder, field.Text) = (isSecret, caption, value.Text);
        field.onChange = () => value.Text = field.Text;
        refreshers.Add(() =>
        {
            if (field.Text != value.Text)
                field.Text = value.Text;
        });
    }

    /// <summary>One of all the values is on.</summary>
    public void Choice<T>(T chosen, Action<T> choose) where T : struct, Enum
    {
        foreach (var values in Enum.GetValues<T>().Chunk(ChoicesInRow))
        {
            rows.Add(Array.ConvertAll(values, value =>
            {
                var face = Make(choiceTemplate, value.ToString()).Get<Sprite>()!;
                face.SpriteName = value.Equals(chosen) ? "btn_gold" : "btn_blue";
                face.Object.GetBelow<Label>()!.Text = face.Name;
                UIEventListener.Get(face).onClick = _ => choose(value);
                return (Widget)face;
            }));
        }
    }

    protected override void OnEnabled() => Log.Written += Show;

    protected override void OnDisabled() => Log.Written -= Show;

    protected override void OnLateFrame()
    {
        refreshers.ForEach(static refresh => refresh());
        var top = 0f;
        foreach (var row in rows)
        {
            for (var i = 0; i < row.Length; i++)
                Put(row[i], new Vector3((i - (row.Length - 1) / 2f) * (row[i].Width + Space), top - Space - row[i].Height / 2f, 0));
            top -= Space + row[0].Height;
        }
    }

    private void Show(LogLine line) => log.Add(line.Text);

    private void Put(Widget widget, Vector3 place)
    {
        if (widget.Object.LocalPosition != place)
            (widget.Object.LocalPosition, view.AreBoundsComputed) = (place, false);
    }

    private SceneObject Make(SceneObject template, string name)
    {
        var made = template.Copy(template.Parent);
        (made.Name, made.Active) = (name, true);
        return made;
    }

    private SceneObject AddRow(SceneObject template, string name)
    {
        var made = Make(template, name);
        rows.Add([made.Get<Widget>()!]);
        return made;
    }

    private void Follow(SceneObject thing, Func<string> text)
    {
        var label = thing.GetBelow<Label>()!;
        refreshers.Add(() => label.Text = text());
    }
}

/// <summary>What stands in a field. It outlives the field when the form is written anew.</summary>
public sealed class TestValue(string text = "")
{
    public string Text { get; set; } = text;
}
