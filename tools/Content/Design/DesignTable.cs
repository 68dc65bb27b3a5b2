using System.Reflection;
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

/// <summary>A design table while it is built: its rows in the order of their files.</summary>
public sealed class DesignTable
{
    private DesignTable(Type type, Type rowType)
    {
        Type = type;
        RowType = rowType;
        LanguageField = Array.Find(rowType.GetFields(), static field => field.IsDefined(typeof(DesignLanguageAttribute)));
        TextFields = [.. rowType.GetFields().Where(static field => field.IsDefined(typeof(DesignTextAttribute)))];
    }

    /// <summary>Every table of the game, by the name of its type.</summary>
    public static Dictionary<string, DesignTable> All() => typeof(GameData).Assembly.GetTypes()
        .Where(static type => !type.IsAbstract && typeof(IDesignDataSingleton).IsAssignableFrom(type))
        .Select(static type => new DesignTable(type, RowTypeOf(type)))
        .ToDictionary(static table => table.Name);

    public Type Type { get; }
    public Type RowType { get; }
    public string Name => Type.Name;
    public FieldInfo[] TextFields { get; }
    public FieldInfo? LanguageField { get; }
    public List<DesignRow> Rows { get; private set; } = [];

    /// <summary>By id, so that files can be ordered as they read best. Rows without ids of their own keep their order.</summary>
    public void Sort() => Rows = [.. Rows.OrderBy(static row => row.Data.id)];

    /// <summary>The table as the game loads it.</summary>
    public byte[] Write(string language)
    {
        foreach (var row in Rows)
            row.Speak(language);
        var mode = Array.IndexOf(GameLanguages.Codes, language);
        return DesignRows.Write(RowType, [.. Rows.Select(static row => row.Data).Where(row => LanguageField is null || mode.Equals(LanguageField.GetValue(row)))]);
    }

    private static Type RowTypeOf(Type type)
    {
        for (var parent = type.BaseType; parent is not null; parent = parent.BaseType)
        {
            if (parent.IsGenericType && parent.GetGenericTypeDefinition() == typeof(DesignDataTable<,>))
                return parent.GetGenericArguments()[1];
        }
        throw new InvalidOperationException($"{type} is no design table");
    }
}
