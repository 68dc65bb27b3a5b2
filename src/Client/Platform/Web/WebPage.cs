/*
 * Reads XHTML into a flat list of blocks. AddBlocks goes down the tree until BlockOf knows an
 * element, and TextOf then writes all its text with the marks of labels. Links inside a text go to
 * a list, and the text holds only their numbers, which LinkOf turns back into addresses. Elsewhere
 * and Missing build the pages shown when there is nothing to read.
 */
using System.Text;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Runemarch.Client.Platform;

/// <summary>
/// PageView uses these values as indexes into its templates, so a kind that is moved or inserted
/// needs the same change there.
/// </summary>
public enum PageBlockKind
{
    Title,
    Heading,
    Paragraph,
    Item,
    Rule,
    Picture,
    Button,
}

/// <param name="Text">With the marks that labels read; of a picture, its source.</param>
/// <param name="Link">Where a button leads.</param>
/// <param name="Height">Of a picture.</param>
public sealed record PageBlock(PageBlockKind Kind, string Text = "", string Link = "", int Height = 0);

/// <summary>A page as blocks below each other. It reads a little of XHTML: h1, h2, p, li, hr, img, a, b and br.</summary>
public sealed partial class WebPage
{
    /// <summary>In front of an address that the system's browser shall open.</summary>
    public const string OutsideLink = "outside:";

    private const int MostBlocks = 200;
    /// <summary>
    /// Counts the marks as well as the visible characters.
    /// </summary>
    private const int LongestText = 4000;
    private const int Deepest = 16;
    /// <summary>
    /// Stands in when the height is absent or no whole number, such as "50%". Numbers are held
    /// between 16 and 800, so 1000 becomes 800.
    /// </summary>
    private const int UsualPictureHeight = 240;
    private const string LinkColor = "[1d6470]";
    private const string StrongColor = "[8a3410]";

    /// <summary>
    /// The position is the number in the text's link mark, so entries may only be added at the end.
    /// </summary>
    private readonly List<string> links = [];

    public string Title { get; private init; } = "";

    public List<PageBlock> Blocks { get; private init; } = [];

    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces { get; }

    /// <summary>Null when it is no XHTML.</summary>
    public static WebPage? Read(string xhtml)
    {
        try
        {
            // A document type is skipped and nothing outside the text is fetched.
            using var reader = XmlReader.Create(new StringReader(xhtml), new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null });
            // Without the preserved white space, two words in neighbouring elements with only a
            // space between them would run together.
            var root = XElement.Load(reader, LoadOptions.PreserveWhitespace);
            if (Named(root, "body") is not { } body)
                return null;
            // Takes only the text directly inside the title, not that of elements within it.
            var page = new WebPage { Title = Named(root, "title") is { } title ? string.Concat(title.Nodes().OfType<XText>().Select(static text => text.Value)).Trim() : "" };
            page.AddBlocks(body, 0);
            return page;
        }
        catch (XmlException)
        {
            return null;
        }
    }

    /// <summary>
    /// The address is escaped where it is shown but left as it is in the button, whose prefix tells
    /// WebView to hand it to the system's browser.
    /// </summary>
    public static WebPage Elsewhere(string address) => new()
    {
        Blocks =
        [
            new(PageBlockKind.Heading, SdkText.PageElsewhere.Read()),
            new(PageBlockKind.Paragraph, Plain(address)),
            new(PageBlockKind.Button, SdkText.OpenInBrowser.Read(), OutsideLink + address),
        ],
    };

    public static WebPage Missing() => new() { Blocks = [new(PageBlockKind.Paragraph, SdkText.PageMissing.Read())] };

    /// <summary>Labels know a link by its number: an address may hold any bracket.</summary>
    public string? LinkOf(string? number) => int.TryParse(number, out var index) && (uint)index < links.Count ? links[index] : null;

    /// <summary>
    /// Compares local names, so the XHTML namespace may be present or not. The root itself isn't
    /// searched.
    /// </summary>
    private static XElement? Named(XElement root, string name) => root.Descendants().FirstOrDefault(element => element.Name.LocalName == name);

    /// <summary>
    /// A doubled bracket keeps a label from taking page text for a mark: "see  [b]" becomes "see
    /// [[b]".
    /// </summary>
    private static string Plain(string text) => Spaces.Replace(text, " ").Replace("[", "[[");

    private static string Attribute(XElement element, string name) => element.Attribute(name)?.Value ?? "";

    private void AddBlocks(XElement parent, int depth)
    {
        // Checked before each element, so a full list also ends the loops further up. Text that
        // stands directly in a container is passed over, since only elements are visited.
        foreach (var element in parent.Elements().TakeWhile(_ => Blocks.Count < MostBlocks && depth < Deepest))
        {
            // An unknown element such as div or ul is only a container. A known one isn't searched
            // for further blocks, so a picture inside a paragraph isn't drawn.
            if (BlockOf(element) is { } block)
                Blocks.Add(block);
            else
                AddBlocks(element, depth + 1);
        }
    }

    /// <summary>
    /// A link that stands alone becomes a button; within a paragraph or an item, MarksOf makes it
    /// part of the text.
    /// </summary>
    private PageBlock? BlockOf(XElement element) => element.Name.LocalName switch
    {
        "h1" => new(PageBlockKind.Title, TextOf(element)),
        "h2" or "h3" => new(PageBlockKind.Heading, TextOf(element)),
        "p" => new(PageBlockKind.Paragraph, TextOf(element)),
        "li" => new(PageBlockKind.Item, TextOf(element)),
        "hr" => new(PageBlockKind.Rule),
        "a" => new(PageBlockKind.Button, TextOf(element), Attribute(element, "href")),
        "img" => new(PageBlockKind.Picture, Attribute(element, "src"),
            Height: int.TryParse(Attribute(element, "height"), out var height) ? Math.Clamp(height, 16, 800) : UsualPictureHeight),
        _ => null,
    };

    private string TextOf(XElement block)
    {
        var text = new StringBuilder();
        Write(block, text, 0);
        return text.ToString(0, Math.Min(text.Length, LongestText)).Trim();
    }

    private void Write(XElement parent, StringBuilder text, int depth)
    {
        foreach (var node in parent.Nodes())
        {
            if (node is XText plain)
                text.Append(Plain(plain.Value));
            // At the greatest depth the plain text is still written, but elements are dropped with
            // all they hold.
            if (node is not XElement element || depth >= Deepest)
                continue;
            var (opening, closing) = MarksOf(element);
            text.Append(opening);
            Write(element, text, depth + 1);
            text.Append(closing);
        }
    }

    private (string Opening, string Closing) MarksOf(XElement element)
    {
        switch (element.Name.LocalName)
        {
            case "a":
                // Added first, so that the count less one is its own number: the first link of a
                // page gets 0.
                links.Add(Attribute(element, "href"));
                return ($"[link={links.Count - 1}]{LinkColor}", "[-][/link]");
            case "b" or "strong" or "em":
                return (StrongColor, "[-]");
            case "br":
                return ("\n", "");
            // An element without marks of its own still has its text written.
            default:
                return ("", "");
        }
    }
}
