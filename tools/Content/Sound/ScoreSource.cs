/*
 * Turns the score files under "sound" into clips of the build. Build takes the first file whose
 * name starts with "_" as the band and hands the others to Play on several cores, largest first.
 * Play returns a clip's bytes, cached or freshly made, or an empty array after it has reported a
 * bad score, and Build adds only what isn't empty.
 */
using System.Xml;
using System.Xml.Linq;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Sound;

/// <summary>Sound effects and music from small scores: content/sound/ui for the interface, all else for the game. "_band.xml" holds the musicians.</summary>
public sealed class ScoreSource : IContentSource
{
    public void Build(ContentBuild build)
    {
        // A change of the synthesis itself makes every sound anew.
        var synthesis = build.SourceOf("Sound").Select(File.ReadAllBytes).ToArray();
        var files = build.Files("sound", "*.xml").ToLookup(static file => Path.GetFileName(file).StartsWith('_'));
        var band = files[true].Select(File.ReadAllBytes).FirstOrDefault();
        ContentBuild.OnAllCores(files[false].OrderByDescending(static file => new FileInfo(file).Length), file =>
        {
            var path = Path.GetRelativePath(Path.Combine(build.SourceFolder, "sound"), file).Replace('\\', '/')[..^4];
            // "ui/click" becomes "gui/sound/click", but "fight/hit" becomes "asset/soundfx/hit":
            // game sounds lose their folder, so their file names must differ across folders.
            if (Play(build, file, band, synthesis) is { Length: > 0 } clip)
                build.Add(path.StartsWith("ui/", StringComparison.Ordinal) ? "gui/sound/" + path[3..] : "asset/soundfx/" + Path.GetFileName(path), AssetKinds.Sound, clip);
        });
    }

    private static byte[] Play(ContentBuild build, string file, byte[]? band, byte[][] synthesis)
    {
        try
        {
            var score = File.ReadAllBytes(file);
            var isMusic = score.AsSpan().IndexOf("<music"u8) >= 0;
            // The band is part of the key for music only, so an edit to it leaves cached effects
            // valid.
            return build.Cached("sound", [score, isMusic && band is not null ? band : [], .. synthesis], () =>
                new Score(XDocument.Load(file).Root!, band is null ? null : XElement.Load(new MemoryStream(band))).Play(Path.GetFileNameWithoutExtension(file)).ToBytes());
        }
        catch (Exception exception) when (exception is XmlException or FormatException or ArgumentException or KeyNotFoundException or InvalidOperationException)
        {
            build.Error(build.NameOf(file), (exception as XmlException)?.LineNumber ?? 1, exception.Message);
            return [];
        }
    }
}
