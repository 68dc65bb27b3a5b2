/*
 * Turns XML files into rows of the tables it is given, and reports what it can't read with file
 * and line while it goes on. Read sends a file to ReadWords or ReadRows by its root element. Words
 * stay known for all later files, so they must be read before the rows that use them. ReadRow
 * builds a row field by field and takes each column it uses out of a dictionary. Rows are added in
 * reading order, on which "like" and automatic ids depend.
 */
using System.Globalization;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

/// <summary>
/// Reads the designers' files. The root element names the table. A row element has a column as an attribute, and every
/// text that players read as a child element with one attribute a language. What several rows share stands on a "set"
/// element around them. A row that is "like" an earlier one names only what differs; the set around it says nothing to it.
/// </summary>
public sealed class DesignReader(Dictionary<string, DesignTable> tables, Action<string, int, string> error)
{
    private const string RowTag = "row";
    private const string SetTag = "set";
    private const string WordsTag = "words";
    private const string LikeColumn = "like";

    private readonly DesignNumbers numbers = new();

    public void Read(string path, string name)
    {
        XElement root;
        try
        {
            // Without SetLineInfo LineOf would give 0, and faults would have no place.
            root = XDocument.Load(path, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException exception)
        {
            error(name, exception.LineNumber, exception.Message);
            return;
        }
        if (root.Name.LocalName == WordsTag)
            ReadWords(root, name);
        else if (tables.TryGetValue(root.Name.LocalName, out var table))
            ReadRows(root, name, table, []);
        else
            error(name, LineOf(root), $"No table is called {root.Name.LocalName}: name one of {string.Join(", ", tables.Keys.Order())}.");
    }

    private void ReadWords(XElement root, string file)
    {
        // Each attribute is a word, and its value may use earlier ones: after A="1", B="A|4"
        // becomes 1 | 4 = 5. A word given again replaces the earlier one.
        foreach (var word in root.Elements().Attributes())
        {
            if (numbers.TryRead(typeof(GameDef), word.Value, out var value))
                numbers.AddWord(word.Name.LocalName, value);
            else
                error(file, LineOf(word), $"\"{word.Value}\" is no number and no word from further up.");
        }
    }

    private void ReadRows(XElement parent, string file, DesignTable table, Dictionary<string, XAttribute> shared)
    {
        foreach (var element in parent.Elements())
        {
            // Every element gets its own copy: its attributes override those of the sets around
            // it, and ReadRow can take columns out without touching the siblings.
            var columns = new Dictionary<string, XAttribute>(shared);
            foreach (var attribute in element.Attributes())
                columns[attribute.Name.LocalName] = attribute;
            switch (element.Name.LocalName)
            {
                case SetTag:
                    ReadRows(element, file, table, columns);
                    break;
                case RowTag:
                    // The row joins the table after it is read, so Rows[^1] is still the row
                    // before it and "like" can't find the row itself.
                    table.Rows.Add(ReadRow(element, file, table, columns));
                    break;
                default:
                    error(file, LineOf(element), $"<{element.Name.LocalName}> isn't known here: write <{RowTag}> or <{SetTag}>.");
                    break;
            }
        }
    }

    private DesignRow ReadRow(XElement element, string file, DesignTable table, Dictionary<string, XAttribute> columns)
    {
        var data = (DesignDataItem)Activator.CreateInstance(table.RowType)!;
        var row = new DesignRow(data, file, LineOf(element));
        // If the model isn't found, the row is read as a plain one, with the set's columns and the
        // test for required ones.
        var isCopy = element.Attribute(LikeColumn) is { } like && CopyRow(row, table, like);
        if (isCopy)
            columns = element.Attributes().ToDictionary(static attribute => attribute.Name.LocalName);
        columns.Remove(LikeColumn);
        foreach (var field in table.RowType.GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            if (field.IsDefined(typeof(DesignTextAttribute)))
                ReadTexts(element, file, row, field);
            else
                ReadColumn(row, field, columns, isCopy);
        }
        // Comes after the copying, or the row would keep its model's id. Only an id on the row
        // itself counts: after a row 7, two rows without one get 8 and 9.
        if (!element.Attributes().Any(static attribute => attribute.Name.LocalName == "id"))
            data.id = table.Rows.Count == 0 ? 1 : table.Rows[^1].Data.id + 1;

        // The fields have taken out their columns, so what is left belongs to none. A wrong column
        // on a set is reported for each plain row inside it.
        foreach (var column in columns.Values)
            error(file, LineOf(column), $"{table.RowType.Name} has no column \"{column.Name.LocalName}\".");
        foreach (var child in element.Elements().Where(child => !table.TextFields.Any(field => field.Name == child.Name.LocalName)))
            error(file, LineOf(child), $"{table.RowType.Name} has no text \"{child.Name.LocalName}\".");
        return row;
    }

    private bool CopyRow(DesignRow row, DesignTable table, XAttribute like)
    {
        // The id is compared as text, so "like" takes plain digits: 7 is found, while 07 or a word
        // isn't.
        if (table.Rows.Find(other => other.Data.id.ToString(CultureInfo.InvariantCulture) == like.Value) is not { } model)
        {
            error(row.File, LineOf(like), $"No row {like.Value} stands further up.");
            return false;
        }
        // Arrays are cloned, because ReadNumberedColumns writes single entries into them and would
        // change the model as well.
        foreach (var field in table.RowType.GetFields(BindingFlags.Public | BindingFlags.Instance))
            field.SetValue(row.Data, field.GetValue(model.Data) is Array list ? list.Clone() : field.GetValue(model.Data));
        // Both rows share this list, which works because ReadTexts puts a new list in its place
        // and doesn't alter the old one.
        foreach (var (field, texts) in model.Texts)
            row.Texts[field] = texts;
        return true;
    }

    private void ReadTexts(XElement element, string file, DesignRow row, FieldInfo field)
    {
        var texts = element.Elements(field.Name)
            .Select(text => new LocalText(
                text.Attributes().ToDictionary(
                    static attribute => attribute.Name.LocalName,
                    static attribute => attribute.Value.Replace("\\n", "\n", StringComparison.Ordinal)),
                LineOf(text)))
            .ToList();
        // Leaves the texts of a copy alone. One written element replaces the field's whole list,
        // so a copy has to repeat the entries it keeps.
        if (texts.Count == 0)
            return;
        if (texts.Count > 1 && !field.FieldType.IsArray)
            error(file, texts[1].Line, $"{field.Name} stands twice in this row.");
        row.Texts[field] = texts;
    }

    /// <summary>Takes the field's column, or its numbered columns, out of the row's columns.</summary>
    private void ReadColumn(DesignRow row, FieldInfo field, Dictionary<string, XAttribute> columns, bool isCopy)
    {
        var mapping = field.GetCustomAttribute<DesignDataMappingAttribute>();
        var name = mapping?.AttrName ?? field.Name;
        // A column with the field's own name goes first; numbered ones beside it stay in columns
        // and are reported as unknown. A copy may lack a required column, having its model's
        // value.
        if (columns.Remove(name, out var column))
            ReadValue(row, field, column, mapping?.ArraySize ?? 0);
        else if (mapping is { ArraySize: > 0 })
            ReadNumberedColumns(row, field, name, mapping, columns);
        else if (mapping is { IsRequired: true } && !isCopy)
            error(row.File, row.Line, $"The column \"{name}\" is missing.");
    }

    private void ReadNumberedColumns(
        DesignRow row, FieldInfo field, string name, DesignDataMappingAttribute mapping, Dictionary<string, XAttribute> columns)
    {
        // The row must already have an array of at least ArraySize entries; numbers that aren't
        // given keep their entry. With StartIndex 1, the column ending in 1 fills entry 0 and the
        // one ending in 3 fills entry 2.
        var list = (Array)field.GetValue(row.Data)!;
        for (var i = 0; i < mapping.ArraySize; i++)
        {
            if (columns.Remove(name + (mapping.StartIndex + i).ToString(CultureInfo.InvariantCulture), out var column)
                && ReadOne(row, field.FieldType.GetElementType()!, column, column.Value) is { } value)
                list.SetValue(value, i);
        }
    }

    private void ReadValue(DesignRow row, FieldInfo field, XAttribute column, int size)
    {
        if (!field.FieldType.IsArray)
        {
            if (ReadOne(row, field.FieldType, column, column.Value) is { } single)
                field.SetValue(row.Data, single);
            return;
        }

        // Spaces split entries too, so flags in a list are joined without them: "A|B" is one
        // entry, "A | B" would be three.
        var parts = column.Value.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries);
        if (size > 0 && parts.Length > size)
            error(row.File, LineOf(column), $"{field.Name} has {parts.Length} entries; {size} is the most.");
        var type = field.FieldType.GetElementType()!;
        // A fixed size pads with the type's default and drops what is too much: for whole numbers
        // at size 4, "5,6" gives 5, 6, 0, 0.
        var list = Array.CreateInstance(type, size > 0 ? size : parts.Length);
        for (var i = 0; i < Math.Min(parts.Length, list.Length); i++)
        {
            if (ReadOne(row, type, column, parts[i]) is { } value)
                list.SetValue(value, i);
        }
        field.SetValue(row.Data, list);
    }

    /// <summary>
    /// Gives null once it has reported the text as unreadable, and the callers then don't set the
    /// value. The types tested here are the ones a column can have.
    /// </summary>
    private object? ReadOne(DesignRow row, Type type, XAttribute column, string text)
    {
        if (type == typeof(string))
            return text;
        if (type == typeof(int) && numbers.TryRead(row.Data.GetType(), text, out var number))
            return number;
        if (type == typeof(float) && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var fraction))
            return fraction;
        if (type == typeof(bool) && bool.TryParse(text, out var truth))
            return truth;
        error(row.File, LineOf(column), $"{column.Name.LocalName}: \"{text}\" is no {NameOf(type)}.");
        return null;
    }

    private static string NameOf(Type type) =>
        type == typeof(int) ? "whole number, flag name or word of words.xml" : type == typeof(float) ? "number" : "true or false";

    private static int LineOf(XObject thing) => thing is IXmlLineInfo info && info.HasLineInfo() ? info.LineNumber : 0;
}
