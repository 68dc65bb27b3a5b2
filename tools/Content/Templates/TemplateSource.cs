using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using MemoryPack;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Templates;

/// <summary>Screens, scenes, cells, marks, units, effects and maps: XML trees of objects with components.</summary>
public sealed class TemplateSource : IContentSource
{
    /// <summary>Folders under content/ and the paths at which the game finds what lies in them.</summary>
    private static readonly (string Folder, string Path)[] folders =
    [
        ("scenes", "scenes/"),
        ("panels", "gui/panels/"),
        ("parts", "gui/parts/"),
        ("uifx", "gui/uifx/"),
        ("prefabs", "prefabs/"),
        ("models", "asset/model/"),
        ("skillfx", "asset/skillfx/"),
        ("effects", "asset/effect/"),
        ("maps", "asset/map/"),
    ];

    /// <summary>The scene beside all others, the one that the program begins in, and an empty stage on which things are looked at alone.</summary>
    private static readonly string[] neverEntered = ["SceneGlobal", "splash", "gallery"];

    private readonly NullabilityInfoContext nullability = new();

    public void Build(ContentBuild build)
    {
        // The game's own components are known by name only once its assembly is there.
        _ = typeof(Client.Product).Assembly;
        var library = new TemplateLibrary();
        foreach (var file in build.Files("styles", "*.xml"))
            ReadStyles(build, library, file);
        var sources = new List<(string Path, SourceElement Source)>();
        foreach (var (folder, path) in folders)
        {
            foreach (var file in build.Files(folder, "*.xml"))
            {
                if (Read(build, file) is not { } root)
                    continue;
                var inFolder = Path.GetRelativePath(Path.Combine(build.SourceFolder, folder), file).Replace('\\', '/');
                var name = path + inFolder[..^".xml".Length];
                library.AddPart(name, root);
                // A name that begins with "_" is for use in others only: it may lack what they fill in.
                if (!Path.GetFileName(file).StartsWith('_'))
                    sources.Add((name, root));
            }
        }
        var templates = new List<TemplateData>();
        foreach (var (path, source) in sources)
        {
            var data = new TemplateCompiler(library, build.Error).Compile(source);
            if (Path.GetFileName(path) is var name && data.Root.Name == source.Tag)
                data.Root.Name = name;
            templates.Add(data);
            build.Add(path, AssetKinds.Template, MemoryPackSerializer.Serialize(data));
        }
        Check(build, templates);
    }

    /// <summary>Builds every template once, as the game will, so that a wrong value is a message here and not a gap there.</summary>
    private void Check(ContentBuild build, List<TemplateData> templates)
    {
        using var host = new Host { Assets = build.AssetsSoFar() };
        using var scope = host.Enter();
        var sounds = new TemplateComponent { Type = nameof(SkillSoundList) };
        foreach (var data in templates)
        {
            var root = TemplateReader.Build(data, fault => build.Error(fault.File, fault.Line, fault.Message));
            foreach (var component in root.GetAllBelow<Component>(true))
                CheckFields(build, data, component);
            new ScreenCheck(data, root, (node, message) => build.Error(node.File, node.Line, node.File == data.File ? message : $"{message} in {data.File}")).Run();
            if (data.File.StartsWith("content/scenes/", StringComparison.Ordinal) && !neverEntered.Contains(data.Root.Name))
                CheckScene(build, data, root);
            if (root.Get<SkillFxData>()?.GetSFXNames() is not { Length: > 0 } names)
                continue;
            foreach (var sound in names)
            {
                if (!build.Holds("asset/soundfx/" + sound))
                    build.Error(data.File, data.Root.Line, $"there is no sound {sound}: write content/sound/{sound}.xml");
            }
            var entry = $"map[{sounds.Fields.Count / 2}]";
            sounds.Fields.Add(new TemplateField { Path = entry + ".skillID", Value = data.Root.Name });
            sounds.Fields.Add(new TemplateField { Path = entry + ".list", Value = string.Join(',', names) });
        }
        if (sounds.Fields.Count > 0)
            build.Add("asset/skillfx/" + nameof(SkillSoundList), AssetKinds.Template, MemoryPackSerializer.Serialize(new TemplateData { Root = new TemplateNode { Components = [sounds] } }));
    }

    /// <summary>Whoever goes to a scene waits for its main component, and shows panels through that one's camera.</summary>
    private static void CheckScene(ContentBuild build, TemplateData data, SceneObject root)
    {
        var mains = root.GetAllBelow<SceneBase>(true).FindAll(static scene => scene.SceneType == SceneType.Main);
        if (mains.Count != 1)
            build.Error(data.File, data.Root.Line, $"a scene has one component with the SceneType Main, not {mains.Count}");
        else if (mains[0].UICamera is null)
            build.Error(data.File, data.Root.Line, "the main scene needs a camera with the id _uiCamera");
    }

    /// <summary>Every field that holds an object and may not be missing must be filled.</summary>
    private void CheckFields(ContentBuild build, TemplateData data, Component component)
    {
        if (component.GetType().Assembly == typeof(Component).Assembly)
            return;
        foreach (var field in component.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            var type = field.FieldType.IsArray ? field.FieldType.GetElementType()! : field.FieldType;
            if (!typeof(EngineObject).IsAssignableFrom(type) || field.IsDefined(typeof(NotSavedAttribute)) || field.GetValue(component) is not null)
                continue;
            if (nullability.Create(field).ReadState == NullabilityState.NotNull)
                build.Error(data.File, data.Root.Line, $"{component.GetType().Name} on {component.Name} needs an element with the id {field.Name}");
        }
    }

    /// <summary>A style file holds elements named like the component they dress, with their name in "stylename" or none for all of that kind.</summary>
    private static void ReadStyles(ContentBuild build, TemplateLibrary library, string file)
    {
        if (Read(build, file) is not { } root)
            return;
        foreach (var style in root.Children)
        {
            var name = style.Take("stylename") ?? style.Tag;
            if (!library.TryAddStyle(name, style))
                build.Error(style.File, style.Line, $"there is a style {name} already");
        }
    }

    private static SourceElement? Read(ContentBuild build, string file)
    {
        var name = build.NameOf(file);
        try
        {
            return SourceElement.Read(XDocument.Load(file, LoadOptions.SetLineInfo).Root!, name);
        }
        catch (XmlException exception)
        {
            build.Error(name, exception.LineNumber, exception.Message);
            return null;
        }
    }
}
