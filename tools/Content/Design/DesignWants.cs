/*
 * Compares the asset paths that design rows name with the source files on disk, and gives those
 * without a source. List reads the tables, Wanted turns their rows into pairs of path and reason,
 * SourceOf maps a path to the file it is made from, and Exists drops what is there. Paths are
 * grouped before they are mapped, so an asset that many rows ask for gives one entry with up to
 * three different reasons.
 */
using System.Reflection;
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

/// <summary>The pictures, figures, effects and sounds that design rows ask for and nobody has made yet.</summary>
public static class DesignWants
{
    /// <summary>Where the sources of asset paths lie.</summary>
    private static readonly (string Path, string Source, string Ending)[] folders =
    [
        ("atlas/", "art/", ".svg"),
        ("gui/uifx/", "uifx/", ".xml"),
        ("asset/model/", "models/", ".xml"),
        ("asset/effect/", "effects/", ".xml"),
        ("asset/skillfx/", "skillfx/", ".xml"),
        ("asset/map/", "maps/", ".xml"),
        ("asset/soundfx/", "sound/", ".xml"),
    ];

    /// <summary>The missing source files, each with what it is for.</summary>
    public static IEnumerable<(string File, string Reason)> List(ContentBuild build)
    {
        var tables = DesignSource.Read(build);
        // Runs as the result is walked, not at the call. "content/" is put in front last, because
        // Exists needs the path relative to the source folder.
        return Wanted(tables)
            .GroupBy(static want => want.Path, static want => want.Reason)
            .Select(static want => (File: SourceOf(want.Key), Reason: string.Join(", ", want.Distinct().Take(3))))
            .Where(want => !Exists(build, want.File))
            .OrderBy(static want => want.File, StringComparer.Ordinal)
            .Select(static want => ("content/" + want.File, want.Reason));
    }

    private static IEnumerable<(string Path, string Reason)> Wanted(Dictionary<string, DesignTable> tables)
    {
        foreach (var table in tables.Values)
        {
            foreach (var row in table.Rows)
            {
                foreach (var field in table.RowType.GetFields())
                {
                    if (field.GetCustomAttribute<DesignAssetAttribute>() is { } asset && field.GetValue(row.Data) is string { Length: > 0 } name)
                        yield return (asset.Path + name, ReasonOf(table, row));
                }
                // An icon without a sprite asks for its atlas path itself. The reason names a row
                // that shows the icon, as the icon's own row would tell little.
                if (row.Data is IconDefineGameData icon)
                    yield return (icon.sprite.Length > 0 ? $"{icon.atlas}/{icon.sprite}" : icon.atlas, UserOf(tables, icon));
                // The number is filled up to four digits: effect 12 becomes "asset/skillfx/0012",
                // whose source is "skillfx/0012.xml".
                if (row.Data is SkillGameData { SkillEffect: > 0 } skill)
                    yield return ($"asset/skillfx/{skill.SkillEffect:0000}", ReasonOf(table, row));
            }
        }
    }

    /// <summary>The first row that shows the icon.</summary>
    private static string UserOf(Dictionary<string, DesignTable> tables, IconDefineGameData icon)
    {
        foreach (var table in tables.Values)
        {
            foreach (var field in table.RowType.GetFields())
            {
                if (field.GetCustomAttribute<DesignIconAttribute>()?.Type == icon.icon
                    && table.Rows.Find(row => field.GetValue(row.Data) is int number && number == icon.no) is { } user)
                    return ReasonOf(table, user);
            }
        }
        // No row shows this icon, so its own two numbers must serve as the reason.
        return $"icon {icon.icon}/{icon.no}";
    }

    private static string ReasonOf(DesignTable table, DesignRow row)
    {
        // Null when the row has no texts; the reason is then the table and id alone.
        var name = row.Texts.Values.FirstOrDefault()?[0].In("en");
        return $"{table.Name.Replace("DataPacket", "", StringComparison.Ordinal)} {row.Data.id}" + (name is null ? "" : $" \"{name}\"");
    }

    private static string SourceOf(string path)
    {
        // Without a match Find gives a default tuple whose start is null, and the path stays as it
        // is. "atlas/ui/coin" would become "art/ui/coin.svg".
        var (start, source, ending) = Array.Find(folders, folder => path.StartsWith(folder.Path, StringComparison.Ordinal));
        return start is null ? path : source + path[start.Length..] + ending;
    }

    /// <summary>Sounds are known by their file's name alone.</summary>
    private static bool Exists(ContentBuild build, string file) =>
        File.Exists(Path.Combine(build.SourceFolder, file))
        || (file.StartsWith("sound/", StringComparison.Ordinal) && build.Files("sound", Path.GetFileName(file)).Any());
}
