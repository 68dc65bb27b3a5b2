using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Sound;

/// <summary>Sound effects and music from small scores: content/sound/ui for the interface, all else for the game.</summary>
public sealed class ScoreSource : IContentSource
{
    public void Build(ContentBuild build)
    {
        // A change of the synthesis itself makes every sound anew.
        var program = typeof(Synthesizer).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "";
        var made = build.Files("sound", "*.xml").AsParallel().AsOrdered().Select(file => (File: file, Clip: Play(build, file, program))).ToArray();
        foreach (var (file, clip) in made)
        {
            var path = Path.GetRelativePath(Path.Combine(build.SourceFolder, "sound"), file).Replace('\\', '/')[..^4];
            if (clip.Length > 0)
                build.Add(path.StartsWith("ui/", StringComparison.Ordinal) ? "gui/sound/" + path[3..] : "asset/soundfx/" + Path.GetFileName(path), AssetKinds.Sound, clip);
        }
    }

    private static byte[] Play(ContentBuild build, string file, string program)
    {
        try
        {
            return build.Cached("sound 1 " + program, [File.ReadAllBytes(file)], () =>
                new SoundClip(Path.GetFileNameWithoutExtension(file), new Score(XDocument.Load(file).Root!).Play(), 1, Score.Rate).ToBytes());
        }
        catch (Exception exception) when (exception is XmlException or FormatException or ArgumentException or KeyNotFoundException or InvalidOperationException)
        {
            lock (build.Errors)
                build.Error(build.NameOf(file), (exception as XmlException)?.LineNumber ?? 1, exception.Message);
            return [];
        }
    }
}
