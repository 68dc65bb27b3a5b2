namespace Runemarch.Client.Data;

/// <summary>
/// Says where the designers' source keeps a row's field: under which column, as how many numbered columns from
/// which number on, and whether the column may be left out. A field without it has a column of its own name.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignDataMappingAttribute(
    string? attrName = null, int arraySize = 0, int startIndex = 1, bool isRequired = false) : Attribute
{
    public string? AttrName { get; } = attrName;
    public int ArraySize { get; } = arraySize;
    public int StartIndex { get; } = startIndex;
    public bool IsRequired { get; } = isRequired;
}

/// <summary>The element that holds a row in the designers' source, and whether rows are numbered by their place.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DesignDataTagAttribute(string tagName, bool autoId = false) : Attribute
{
    public string TagName { get; } = tagName;
    public bool AutoId { get; } = autoId;
}

/// <summary>Marks a text that players read: the source gives it in every language.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignTextAttribute : Attribute
{
    /// <summary>How many values the game puts into the text.</summary>
    public int Values { get; init; }

    /// <summary>No row does without it.</summary>
    public bool IsRequired { get; init; }
}

/// <summary>The row is for players of the language with this mode alone.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignLanguageAttribute : Attribute;

/// <summary>The field holds ids of rows of that table, 0 or less for none. The content build checks that they exist.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignReferenceAttribute(Type table) : Attribute
{
    public Type Table { get; } = table;
}

/// <summary>The field holds numbers of icons of that type, 0 or less for none.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignIconAttribute(int type) : Attribute
{
    public int Type { get; } = type;
}

/// <summary>The field names an asset, below that path.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignAssetAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}
