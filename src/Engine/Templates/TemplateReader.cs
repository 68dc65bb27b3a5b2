using System.Numerics;
using MemoryPack;

namespace Runemarch.Engine;

/// <summary>A fault in a template, with the place in its source.</summary>
public readonly record struct TemplateError(string File, int Line, string Message)
{
    public override string ToString() => $"{File}:{Line}: {Message}";
}

/// <summary>Turns template data into an object tree that can be copied. A value that doesn't fit is one message; the rest goes on.</summary>
public sealed class TemplateReader
{
    private readonly TemplateData data;
    private readonly Action<TemplateError> report;
    private readonly List<SceneObject> objects = [];
    private readonly List<(Component Component, TemplateComponent Data)> components = [];

    private TemplateReader(TemplateData data, Action<TemplateError> report)
    {
        this.data = data;
        this.report = report;
    }

    public static SceneObject? Read(string name, ReadOnlyMemory<byte> bytes)
    {
        if (MemoryPackSerializer.Deserialize<TemplateData>(bytes.Span) is not { } data)
            return null;
        var root = Build(data, static error => Log.Error("{0}", error));
        // Copies are found by the path's last name, whatever the root was called.
        root.Name = name[(name.LastIndexOf('/') + 1)..];
        return root;
    }

    /// <summary>Builds the tree and reports every value that doesn't fit.</summary>
    public static SceneObject Build(TemplateData data, Action<TemplateError> report)
    {
        var reader = new TemplateReader(data, report);
        var root = reader.Build(data.Root, null, 0);
        foreach (var (component, source) in reader.components)
            reader.Fill(component, source);
        return root;
    }

    private SceneObject Build(TemplateNode node, SceneObject? parent, int layer)
    {
        var thing = SceneObject.NewTemplate(node.Name, parent);
        thing.Tag = node.Tag;
        thing.Layer = node.Layer < 0 ? layer : node.Layer;
        thing.LocalPosition = Vector(node.Position);
        thing.LocalEuler = Vector(node.Rotation);
        thing.LocalScale = Vector(node.Scale);
        thing.Active = node.Active;
        objects.Add(thing);
        foreach (var source in node.Components)
        {
            if (ComponentTypes.Find(source.Type) is { } type)
                components.Add((thing.Add(type), source));
            else
                Report(source.Line, $"there is no component {source.Type}");
        }
        foreach (var child in node.Children)
            Build(child, thing, thing.Layer);
        return thing;
    }

    private void Fill(Component component, TemplateComponent source)
    {
        foreach (var field in source.Fields)
        {
            object? value = field.Target < 0 ? field.Value : field.Target < objects.Count ? objects[field.Target] : null;
            if (value is null)
                Report(field, $"{source.Type}.{field.Path} refers to nothing");
            else if (TemplateValues.Set(component, field.Path, value) is { } fault)
                Report(field, $"{source.Type}.{field.Path}: {fault}");
        }
    }

    private void Report(TemplateField field, string message) =>
        report(new TemplateError(field.File.Length > 0 ? field.File : data.File, field.Line, message));

    private void Report(int line, string message) => report(new TemplateError(data.File, line, message));

    private static Vector3 Vector(float[] v) => new(v[0], v[1], v[2]);
}
