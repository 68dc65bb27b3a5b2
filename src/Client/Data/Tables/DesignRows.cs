/*
 * Packs table rows into bytes and restores them, finding the fields by reflection. Write puts the
 * row count first and then, for each field with something to store, its name, a kind byte, a cell
 * count and pairs of row place and value. Read makes that many new rows and lets ReadColumns fill
 * them until the bytes end. Both directions must keep the same kinds and the same order of parts,
 * because the bytes hold no lengths by which a reader could find its place again.
 */
namespace Runemarch.Client.Data;

/// <summary>
/// How the rows of a table are kept in a bundle: column by column, and only what differs from an empty row. Columns have
/// the names of the row's fields, so a program reads tables that are older or newer than itself.
/// </summary>
public static class DesignRows
{
    /// <summary>Added to the type of a column whose cells are lists.</summary>
    private const byte List = 128;

    public static byte[] Write(Type rowType, IReadOnlyList<DesignDataItem> rows)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write7BitEncodedInt(rows.Count);
        // Cells left out come back as whatever a new row holds at reading time, so changing a
        // field's default changes what existing bundles mean.
        var empty = Activator.CreateInstance(rowType);
        foreach (var field in rowType.GetFields())
        {
            if (field.IsStatic)
                continue;
            var missing = field.GetValue(empty);
            // The place is the row's index in the whole list, taken before the filter: the values
            // 0, 7, 0 with a default of 0 leave one cell, place 1 with value 7.
            var cells = rows.Select((row, place) => (Place: place, Value: field.GetValue(row)!)).Where(cell => !IsSame(cell.Value, missing)).ToList();
            if (cells.Count == 0)
                continue;
            writer.Write(field.Name);
            writer.Write(KindOf(field.FieldType));
            writer.Write7BitEncodedInt(cells.Count);
            foreach (var (place, value) in cells)
            {
                writer.Write7BitEncodedInt(place);
                WriteCell(writer, value);
            }
        }
        return stream.ToArray();
    }

    public static List<TRow> Read<TRow>(ReadOnlyMemory<byte> bytes) where TRow : DesignDataItem, new()
    {
        using var reader = new BinaryReader(new MemoryStream(bytes.ToArray()));
        var rows = new List<TRow>(reader.Read7BitEncodedInt());
        for (var i = 0; i < rows.Capacity; i++)
            rows.Add(new TRow());
        ReadColumns(reader, typeof(TRow), rows);
        return rows;
    }

    private static void ReadColumns(BinaryReader reader, Type rowType, IReadOnlyList<DesignDataItem> rows)
    {
        while (reader.BaseStream.Position < reader.BaseStream.Length)
        {
            var field = rowType.GetField(reader.ReadString());
            var kind = reader.ReadByte();
            // A column whose type has changed is treated like one whose field is gone: its cells
            // are still read by their stored kind, since only that moves the stream on to the next
            // column.
            if (field is not null && KindOf(field.FieldType) != kind)
                field = null;
            for (var left = reader.Read7BitEncodedInt(); left > 0; left--)
            {
                var row = rows[reader.Read7BitEncodedInt()];
                var value = ReadCell(reader, kind);
                field?.SetValue(row, value);
            }
        }
    }

    /// <summary>
    /// An int has the type code 9, so an int[] becomes 128 + 9 = 137; ReadList takes the 128 off
    /// again to read the entries.
    /// </summary>
    private static byte KindOf(Type type) => type.IsArray
        ? (byte)(List + KindOf(type.GetElementType()!))
        : (byte)Type.GetTypeCode(type);

    private static void WriteCell(BinaryWriter writer, object value)
    {
        switch (value)
        {
            case int number:
                writer.Write7BitEncodedInt(number);
                break;
            case float number:
                writer.Write(number);
                break;
            case bool truth:
                writer.Write(truth);
                break;
            case string text:
                writer.Write(text);
                break;
            case Array list:
                writer.Write7BitEncodedInt(list.Length);
                foreach (var entry in list)
                    WriteCell(writer, entry);
                break;
            default:
                throw new NotSupportedException($"Rows can't hold a {value.GetType()}.");
        }
    }

    private static object ReadCell(BinaryReader reader, int kind) => kind switch
    {
        (int)TypeCode.Int32 => reader.Read7BitEncodedInt(),
        (int)TypeCode.Single => reader.ReadSingle(),
        (int)TypeCode.Boolean => reader.ReadBoolean(),
        (int)TypeCode.String => reader.ReadString(),
        List + (int)TypeCode.Int32 => ReadList(reader, new int[reader.Read7BitEncodedInt()], kind),
        List + (int)TypeCode.Single => ReadList(reader, new float[reader.Read7BitEncodedInt()], kind),
        List + (int)TypeCode.String => ReadList(reader, new string[reader.Read7BitEncodedInt()], kind),
        _ => throw new InvalidDataException($"A column of the unknown kind {kind}"),
    };

    private static Array ReadList(BinaryReader reader, Array list, int kind)
    {
        for (var i = 0; i < list.Length; i++)
            list.SetValue(ReadCell(reader, kind - List), i);
        return list;
    }

    /// <summary>
    /// Arrays are compared entry by entry, because Equals on arrays only asks whether they are the
    /// same object, and a list of defaults would then be stored for every row.
    /// </summary>
    private static bool IsSame(object one, object? other) =>
        one is Array list && other is Array others ? list.Cast<object>().SequenceEqual(others.Cast<object>()) : one.Equals(other);
}
