/*
 * Gives each embedded resource under the pages folder its own web path, and on every request loads
 * that page anew and strips it down to a single language.
 */
using System.Xml.Linq;

namespace Runemarch.Server.Web;

/// <summary>Serves the game's pages. In their files all languages stand beside each other: an element with "lang" belongs to that one alone.</summary>
public sealed class PageDesk
{
    private const string Folder = "pages/";
    private const string Fallback = "en";

    public PageDesk(Realm realm)
    {
        foreach (var name in typeof(PageDesk).Assembly.GetManifestResourceNames().Where(static name => name.StartsWith(Folder, StringComparison.Ordinal)))
            realm.Web.On("/" + name, call => Task.FromResult(new WebReply(Read(name, call["lang"]), "application/xhtml+xml")));
    }

    public static bool Has(string page) => typeof(PageDesk).Assembly.GetManifestResourceInfo(Folder + page) is not null;

    public static string AddressOf(string page) => "/" + Folder + page;

    private static string Read(string name, string language)
    {
        using var file = typeof(PageDesk).Assembly.GetManifestResourceStream(name)!;
        var page = XElement.Load(file, LoadOptions.PreserveWhitespace);
        // ToLookup collects the elements before any is removed. Descendants leaves out the root,
        // so a "lang" there has no effect.
        var spoken = page.Descendants().Where(static element => element.Attribute("lang") is not null).ToLookup(static element => element.Attribute("lang")!.Value);
        // Chosen page by page: if "fr" is asked of a page with only "en" and "de", the "en"
        // elements stay, along with those that have no "lang".
        var chosen = spoken.Contains(language) ? language : Fallback;
        spoken.Where(group => group.Key != chosen).SelectMany(static group => group).Remove();
        return page.ToString(SaveOptions.DisableFormatting);
    }
}
