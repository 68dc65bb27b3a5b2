/*
 * Turns one source element, once the library has put styles, parts and repetitions in place, into
 * a tree of nodes with components and field values. The first pass walks the elements, builds the
 * nodes and sets each id aside with the nodes above it. The second numbers the finished nodes and
 * writes each id as a numbered reference into a component's field. Collected ids and list counters
 * last as long as the compiler, so each template needs a new one.
 */
using System.Collections;
using System.Globalization;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Templates;

/// <summary>
/// Compiles one template. A lower-case element is an object whose first component its name says ("object" has none);
/// a capitalised one is a further component on the object around it. Attributes are the component's fields.
/// "id" puts the object into the field of that name on the nearest component above it that has one.
/// </summary>
internal sealed class TemplateCompiler(TemplateLibrary library, Action<string, int, string> error)
{
    private static readonly string[] plainObjects = ["object", "panel", "scene", "template"];

    /// <summary>
    /// Above runs from the root down to the node itself, so an id can also land on a component of
    /// its own object.
    /// </summary>
    private readonly List<(TemplateNode Node, SourceElement Source, string Id, TemplateNode[] Above)> ids = [];
    /// <summary>
    /// The last index given out, by component and whole path: "rows[].icon" and "rows[].label"
    /// count apart, so the first of each meet in record 0.
    /// </summary>
    private readonly Dictionary<(TemplateComponent, string), int> appended = [];

    public TemplateData Compile(SourceElement root)
    {
        var data = new TemplateData { File = root.File, Root = Compile(library.Expand(root, error).Fill(static _ => null), []) };
        // Numbers wait for the whole tree, and so does binding: a component may stand after the
        // child whose id it takes.
        var numbers = Number(data.Root);
        foreach (var (node, source, id, above) in ids)
        {
            foreach (var path in id.Split(',', StringSplitOptions.TrimEntries))
                Bind(node, source, path, above, numbers);
        }
        return data;
    }

    private TemplateNode Compile(SourceElement source, TemplateNode[] above)
    {
        var node = new TemplateNode { File = source.File, Line = source.Line, Name = source.Take("name") ?? "" };
        node.Tag = source.Take("tagged") ?? "";
        node.Active = source.Take("active") is not "false";
        node.Layer = Layer(source);
        node.Position = Vector(source, "pos", 0);
        node.Rotation = Vector(source, "rot", 0);
        node.Scale = Vector(source, "scale", 1);
        var id = source.Take("id");
        // An id of "rows[].icon, other" names the object "rows.icon".
        if (node.Name.Length == 0)
            node.Name = id is null ? source.Tag : id.Split(',')[0].Replace("[]", "");
        TemplateNode[] path = [.. above, node];
        if (id is not null)
            ids.Add((node, source, id, path));

        // What the calls to Take above have left is the component's fields, or a mistake on a
        // plain object. A new object attribute must therefore be taken before this.
        if (!plainObjects.Contains(source.Tag))
            node.Components.Add(Component(source));
        else if (source.Values.Count > 0)
            error(source.File, source.Line, $"an object has no {source.Values.Keys.First()}");
        foreach (var child in source.Children)
        {
            if (char.IsUpper(child.Tag[0]))
                node.Components.Add(Component(child));
            else
                node.Children.Add(Compile(child, path));
        }
        return node;
    }

    private TemplateComponent Component(SourceElement source)
    {
        var component = new TemplateComponent { Type = source.Tag, Line = source.Line };
        // An unknown type still gives a component, without fields, so that the rest compiles; Bind
        // passes over it.
        if (ComponentTypes.Find(source.Tag) is not { } type)
        {
            error(source.File, source.Line, $"there is no component {source.Tag}");
            return component;
        }
        component.Type = type.Name;
        // "40 20" gives Width 40 and Height 20, a single "40" gives both. On a type without Width,
        // size stays an ordinary field.
        if (TemplateValues.Member(type, "Width") is not null && source.Take("size") is { } size)
        {
            var sides = size.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            component.Fields.Add(new TemplateField { Path = "Width", Value = sides[0], Line = source.Line });
            component.Fields.Add(new TemplateField { Path = "Height", Value = sides[^1], Line = source.Line });
        }
        foreach (var (name, value) in source.Values)
            component.Fields.Add(new TemplateField { Path = ItemPath(name), Value = value.Text, Line = value.Line, File = value.File });
        return component;
    }

    /// <summary>Names in XML have no brackets: "rows-0.field" is a field of a list's first record.</summary>
    private static string ItemPath(string name)
    {
        // "rows-0.cells-2.text" becomes "rows[0].cells[2].text", one index for each call. Without
        // a dot after the dash the name stays as it is.
        var dash = name.IndexOf('-');
        var dot = name.IndexOf('.', dash + 1);
        return dash < 0 || dot < 0 ? name : $"{name[..dash]}[{name[(dash + 1)..dot]}]{ItemPath(name[dot..])}";
    }

    private void Bind(TemplateNode node, SourceElement source, string path, TemplateNode[] above, Dictionary<TemplateNode, int> numbers)
    {
        var first = path.Split('.', '[')[0];
        // From the object itself up to the root, the first fitting component wins. Only the path's
        // first name is checked, and a field of that name that can't hold objects doesn't stop the
        // search.
        for (var i = above.Length - 1; i >= 0; i--)
        {
            foreach (var component in above[i].Components)
            {
                if (ComponentTypes.Find(component.Type) is not { } type || TemplateValues.Member(type, first) is not { } member || !HoldsObjects(TemplateValues.TypeOf(member)))
                    continue;
                component.Fields.Add(new TemplateField { Path = Numbered(component, path), Target = numbers[node], Line = source.Line });
                return;
            }
        }
        error(source.File, source.Line, $"no component above has a field {first} for this id");
    }

    /// <summary>"rows[]" takes the next free place.</summary>
    private string Numbered(TemplateComponent component, string path)
    {
        var at = path.IndexOf("[]", StringComparison.Ordinal);
        if (at < 0)
            return path;
        var key = (component, path);
        // Each call uses up an index, so call this only for the component that gets the field.
        // Records written as attributes, like "rows-0.field", don't move the count.
        appended[key] = appended.TryGetValue(key, out var count) ? count + 1 : 0;
        return path[..at] + "[" + appended[key].ToString(CultureInfo.InvariantCulture) + "]" + path[(at + 2)..];
    }

    /// <summary>
    /// An array or list is judged by its elements. Records pass because the path may go on to an
    /// object inside them.
    /// </summary>
    private static bool HoldsObjects(Type type)
    {
        if (type.IsArray)
            type = type.GetElementType()!;
        else if (type.IsGenericType && typeof(IList).IsAssignableFrom(type))
            type = type.GetGenericArguments()[0];
        return type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || type.IsInterface || type.IsDefined(typeof(SavedRecordAttribute), true);
    }

    /// <summary>
    /// Parents come before their children: the root is 0, its first child 1, then that child's own
    /// children. Targets only make sense to a reader that counts in this order.
    /// </summary>
    private static Dictionary<TemplateNode, int> Number(TemplateNode root)
    {
        var numbers = new Dictionary<TemplateNode, int>(ReferenceEqualityComparer.Instance);
        void Walk(TemplateNode node)
        {
            numbers.Add(node, numbers.Count);
            foreach (var child in node.Children)
                Walk(child);
        }
        Walk(root);
        return numbers;
    }

    /// <summary>
    /// Gives -1 for a missing or unknown layer. A number outside 0 to 31 is still looked up as a
    /// name before it is an error.
    /// </summary>
    private int Layer(SourceElement source)
    {
        if (source.Take("layer") is not { } name)
            return -1;
        if (int.TryParse(name, CultureInfo.InvariantCulture, out var number) && number is >= 0 and < 32)
            return number;
        if (Layers.Find(name) is >= 0 and var known)
            return known;
        error(source.File, source.Line, $"there is no layer {name}");
        return -1;
    }

    private float[] Vector(SourceElement source, string name, float missing)
    {
        float[] v = [missing, missing, missing];
        if (source.Take(name) is not { } text)
            return v;
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length is 0 or > 3)
            error(source.File, source.Line, $"{name} takes one to three numbers, not \"{text}\"");
        for (var i = 0; i < Math.Min(3, parts.Length); i++)
        {
            // A failed parse leaves 0 here, not the missing value.
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out v[i]))
                error(source.File, source.Line, $"\"{parts[i]}\" in {name} is no number");
        }
        // A single number scales all axes, or turns about the third: rot "90" is (0, 0, 90). For
        // pos it is only the first: "5" is (5, 0, 0).
        if (parts.Length == 1 && name == "scale")
            v[1] = v[2] = v[0];
        else if (parts.Length == 1 && name == "rot")
            (v[0], v[2]) = (0, v[0]);
        return v;
    }
}
