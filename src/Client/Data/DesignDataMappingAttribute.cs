namespace Runemarch.Client.Data;

/// <summary>
/// Says where the designers' source keeps a row's field: under which column, as how many numbered columns from
/// which number on, and whether the column may be left out. A field without it has a column of its own name.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignDataMappingAttribute(
    string? attrName = null, int arraySize = 0, int startIndex = 0, bool isRequired = false) : Attribute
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

/// <summary>Marks a text that players read: the source must give it in every language.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignTextAttribute : Attribute;
