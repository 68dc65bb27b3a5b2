using System.Xml;
using System.Xml.Linq;

namespace Runemarch.Tools.Content.Templates;

/// <summary>A value in a template source and where it stands.</summary>
internal readonly record struct SourceValue(string Text, string File, int Line);

/// <summary>One element of a template source, as it stands after styles, parts and repetitions were put in.</summary>
internal sealed class SourceElement(string tag, string file, int line)
{
    public string Tag { get; } = tag;

    public string File { get; } = file;

    public int Line { get; } = line;

    /// <summary>In the order in which they were written.</summary>
    public Dictionary<string, SourceValue> Values { get; } = [];

    public List<SourceElement> Children { get; } = [];

    public static SourceElement Read(XElement element, string file)
    {
        var read = new SourceElement(element.Name.LocalName, file, LineOf(element));
        foreach (var attribute in element.Attributes())
            read.Values[attribute.Name.LocalName] = new SourceValue(attribute.Value, file, LineOf(attribute));
        var text = string.Concat(element.Nodes().OfType<XText>().Select(static node => node.Value)).Trim();
        if (text.Length > 0)
            read.Values["text"] = new SourceValue(text, file, read.Line);
        foreach (var child in element.Elements())
            read.Children.Add(Read(child, file));
        return read;
    }

    public string? Take(string name) => Values.Remove(name, out var value) ? value.Text : null;

    /// <summary>A copy with "$name" replaced by values; "$name|default" where the value may be missing.</summary>
    public SourceElement Fill(Func<string, string?> valueOf)
    {
        var filled = new SourceElement(Tag, File, Line);
        foreach (var (name, value) in Values)
        {
            if (Fill(value.Text, valueOf) is { } text)
                filled.Values[name] = value with { Text = text };
        }
        foreach (var child in Children)
            filled.Children.Add(child.Fill(valueOf));
        return filled;
    }

    /// <summary>The names behind "$" anywhere in this element.</summary>
    public IEnumerable<string> Names()
    {
        foreach (var value in Values.Values)
        {
            for (var at = value.Text.IndexOf('$'); at >= 0; at = value.Text.IndexOf('$', at + 1))
                yield return NameAt(value.Text, at + 1);
        }
        foreach (var name in Children.SelectMany(static child => child.Names()))
            yield return name;
    }

    /// <summary>Null when a whole value is one name that nobody gave and that has no default: the attribute is left out.</summary>
    private static string? Fill(string text, Func<string, string?> valueOf)
    {
        for (var at = text.IndexOf('$'); at >= 0; at = text.IndexOf('$', at))
        {
            var name = NameAt(text, at + 1);
            if (name.Length == 0)
            {
                at++;
                continue;
            }
            var end = at + 1 + name.Length;
            var value = valueOf(name);
            if (end < text.Length && text[end] == '|')
            {
                // A default ends at the next blank or at the end of the value.
                var stop = text.AsSpan(end).IndexOfAny(" \n") is var length and >= 0 ? end + length : text.Length;
                value ??= text[(end + 1)..stop];
                end = stop;
            }
            if (value is null && at == 0 && end == text.Length)
                return null;
            text = string.Concat(text.AsSpan(0, at), value, text.AsSpan(end));
            at += value?.Length ?? 0;
            if (at >= text.Length)
                break;
        }
        return text;
    }

    private static string NameAt(string text, int at)
    {
        var end = at;
        while (end < text.Length && (char.IsLetterOrDigit(text[end]) || text[end] == '_'))
            end++;
        return text[at..end];
    }

    private static int LineOf(XObject thing) => thing is IXmlLineInfo info && info.HasLineInfo() ? info.LineNumber : 0;
}
