using System.Globalization;

namespace Runemarch.Tools.Content.Templates;

/// <summary>Styles and parts that templates share, and the putting of them into a template.</summary>
internal sealed class TemplateLibrary
{
    private const int DeepestNesting = 32;

    private readonly Dictionary<string, SourceElement> styles = [];
    private readonly Dictionary<string, SourceElement> parts = [];

    /// <summary>False when the name is taken.</summary>
    public bool TryAddStyle(string name, SourceElement style) => styles.TryAdd(name, style);

    public void AddPart(string path, SourceElement part) => parts[path] = part;

    /// <summary>An element with its styles, parts and repetitions in place.</summary>
    public SourceElement Expand(SourceElement source, Action<string, int, string> error) => Expand(source, error, 0)[0];

    private List<SourceElement> Expand(SourceElement source, Action<string, int, string> error, int depth)
    {
        if (depth > DeepestNesting)
        {
            error(source.File, source.Line, "styles or parts contain themselves");
            return [new SourceElement("object", source.File, source.Line)];
        }
        if (source.Tag == "repeat")
            return Repeat(source, error, depth);
        if (source.Tag == "part")
            return Part(source, error, depth);
        var styled = Style(source, error);
        var expanded = new SourceElement(styled.Tag, styled.File, styled.Line);
        foreach (var (name, value) in styled.Values)
            expanded.Values[name] = value;
        foreach (var child in styled.Children)
            expanded.Children.AddRange(Expand(child, error, depth + 1));
        return [expanded];
    }

    /// <summary>The style's values under the element's own, its children before them. An element without a style takes the one named like it.</summary>
    private SourceElement Style(SourceElement source, Action<string, int, string> error)
    {
        var named = source.Values.TryGetValue("style", out var style);
        // Some components have a field of that name.
        if (named && char.IsUpper(source.Tag[0]) && !styles.ContainsKey(style.Text))
            return source;
        if (named && !styles.ContainsKey(style.Text))
            error(source.File, style.Line, $"there is no style {style.Text}");
        if (!styles.TryGetValue(named ? style.Text : source.Tag, out var found) || found == source)
            return source;
        // What is made of another thing says all about itself: a close button isn't an ordinary one with more on it.
        var body = found.Values.ContainsKey("as") && !found.Values.ContainsKey("style") ? found : Style(found, error);
        var names = body.Names().ToHashSet();
        body = body.Fill(name => Given(source, name));
        // "as" makes a named thing of another one: a button is a sprite with more on it.
        var styled = new SourceElement(body.Take("as") ?? source.Tag, source.File, source.Line);
        foreach (var (name, value) in body.Values)
        {
            if (name is not ("style" or "stylename"))
                styled.Values[name] = value;
        }
        foreach (var (name, value) in source.Values)
        {
            if (name != "style" && !names.Contains(name))
                styled.Values[name] = value;
        }
        styled.Children.AddRange(body.Children);
        styled.Children.AddRange(source.Children);
        return styled;
    }

    /// <summary>"repeat count=… step=x,y": its children again and again, "$i" counting from 0 and "$n" from 1, each moved on by the step.</summary>
    private List<SourceElement> Repeat(SourceElement source, Action<string, int, string> error, int depth)
    {
        var all = new List<SourceElement>();
        string? Value(string name) => source.Values.TryGetValue(name, out var value) ? value.Text : null;
        if (!int.TryParse(Value("count"), CultureInfo.InvariantCulture, out var count) || count is < 0 or > 200)
        {
            error(source.File, source.Line, "repeat takes a count from 0 to 200");
            return all;
        }
        var step = Floats(Value("step") ?? "0 0");
        var wrap = int.TryParse(Value("wrap"), CultureInfo.InvariantCulture, out var line) ? line : int.MaxValue;
        var next = Floats(Value("next") ?? "0 0");
        for (var i = 0; i < count; i++)
        {
            var index = i;
            foreach (var child in source.Children)
            {
                var copy = child.Fill(name => name switch
                {
                    "i" => index.ToString(CultureInfo.InvariantCulture),
                    "n" => (index + 1).ToString(CultureInfo.InvariantCulture),
                    _ => "$" + name,
                });
                var (column, row) = (index % wrap, index / wrap);
                Move(copy, step[0] * column + next[0] * row, step[1] * column + next[1] * row);
                all.AddRange(Expand(copy, error, depth + 1));
            }
        }
        return all;
    }

    /// <summary>"part of=…": another template in this place, with its own values over the part's.</summary>
    private List<SourceElement> Part(SourceElement source, Action<string, int, string> error, int depth)
    {
        var path = source.Values.TryGetValue("of", out var of) ? of.Text : "";
        if (!parts.TryGetValue(path, out var part))
        {
            error(source.File, source.Line, $"there is no part {path}");
            return [];
        }
        var names = part.Names().ToHashSet();
        var filled = part.Fill(name => Given(source, name));
        foreach (var (name, value) in source.Values)
        {
            if (name != "of" && !names.Contains(name))
                filled.Values[name] = value;
        }
        filled.Children.AddRange(source.Children);
        return Expand(filled, error, depth + 1);
    }

    /// <summary>What an element gives to its style or part. Numbers of repetitions inside of them stay for these.</summary>
    private static string? Given(SourceElement source, string name) =>
        source.Values.TryGetValue(name, out var value) ? value.Text : name is "i" or "n" ? "$" + name : null;

    private static void Move(SourceElement element, float x, float y)
    {
        if (x == 0 && y == 0)
            return;
        var at = Floats(element.Values.TryGetValue("pos", out var value) ? value.Text : "0 0 0");
        element.Values["pos"] = new SourceValue(string.Create(CultureInfo.InvariantCulture, $"{at[0] + x} {at[1] + y} {(at.Length > 2 ? at[2] : 0)}"), element.File, element.Line);
    }

    private static float[] Floats(string text)
    {
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[Math.Max(2, parts.Length)];
        for (var i = 0; i < parts.Length; i++)
            float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]);
        return numbers;
    }
}
