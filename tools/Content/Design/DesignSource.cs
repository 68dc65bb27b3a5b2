/*
 * Turns the design files into tables, checks them, and adds each table to the build once for every
 * language that players can choose. A fault found by the check keeps all of them back. In
 * Languages, mode is the position of a code in GameLanguages.Codes.
 */
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Design;

/// <summary>The rules and texts of the game: one bundle of tables a language, out of content/design.</summary>
public sealed class DesignSource : IContentSource
{
    private const string Folder = "design";
    private const string Words = "words.xml";
    private const string BundleFolder = "asset/design/";

    /// <summary>The languages that a player can choose.</summary>
    public static IEnumerable<string> Languages => GameLanguages.Codes.Where(static (_, mode) => GameLanguages.CanUse(mode));

    public void Build(ContentBuild build)
    {
        var tables = build.Tables = Read(build);
        var before = build.Errors.Count;
        new DesignCheck(tables, build.Error).Run();
        if (build.Errors.Count > before)
            return;
        foreach (var language in Languages)
        {
            foreach (var table in tables.Values)
                Add(build, table, language);
        }
    }

    internal static Dictionary<string, DesignTable> Read(ContentBuild build)
    {
        var tables = DesignTable.All();
        var reader = new DesignReader(tables, build.Error);
        // false sorts before true, so words.xml comes first and its words are known to the other
        // files, which keep their order.
        foreach (var file in build.Files(Folder, "*.xml").OrderBy(static file => Path.GetFileName(file) != Words))
            reader.Read(file, build.NameOf(file));
        // Sorting waits for the last file, as "like" and missing ids depend on the order of
        // reading.
        foreach (var table in tables.Values)
            table.Sort();
        return tables;
    }

    private static void Add(ContentBuild build, DesignTable table, string language)
    {
        var data = table.Write(language);
        // The StringDataPacket table goes into the built-in bundle with the language in its path;
        // the others go into a bundle for each language, such as asset/design/en.
        if (table.Type == typeof(StringDataPacket))
            build.Add(ContentBuild.BuiltInBundle, BundleFolder + language + "/" + table.Name, AssetKinds.Table, data);
        else
            build.Add(BundleFolder + language, table.Name, AssetKinds.Table, data);
    }
}
