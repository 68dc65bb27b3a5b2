using MemoryPack;

namespace Runemarch.Engine;

/// <summary>A template as the content build writes it: a tree of objects with components and their values as text.</summary>
[MemoryPackable]
public sealed partial class TemplateData
{
    /// <summary>The source file, for messages.</summary>
    public string File { get; set; } = "";

    public TemplateNode Root { get; set; } = new();
}

[MemoryPackable]
public sealed partial class TemplateNode
{
    public string Name { get; set; } = "";

    public string Tag { get; set; } = "";

    public bool Active { get; set; } = true;

    /// <summary>-1 takes the parent's.</summary>
    public int Layer { get; set; } = -1;

    public float[] Position { get; set; } = [0, 0, 0];

    /// <summary>Euler angles.</summary>
    public float[] Rotation { get; set; } = [0, 0, 0];

    public float[] Scale { get; set; } = [1, 1, 1];

    public List<TemplateComponent> Components { get; set; } = [];

    public List<TemplateNode> Children { get; set; } = [];

    public int Line { get; set; }

    /// <summary>Where the element was written: a part's differs from its template's. Known while it is built, and not kept.</summary>
    [MemoryPackIgnore]
    public string File { get; set; } = "";

    /// <summary>A tree that is too deep is a damaged one; without this it would end the program.</summary>
    [MemoryPackOnDeserializing]
    private static void MindDepth() => System.Runtime.CompilerServices.RuntimeHelpers.EnsureSufficientExecutionStack();
}

[MemoryPackable]
public sealed partial class TemplateComponent
{
    public string Type { get; set; } = "";

    public List<TemplateField> Fields { get; set; } = [];

    public int Line { get; set; }
}

/// <summary>A value for a field: "size", or a way into it such as "rows[2].label".</summary>
[MemoryPackable]
public sealed partial class TemplateField
{
    public string Path { get; set; } = "";

    public string Value { get; set; } = "";

    /// <summary>Number of the object that the field refers to, counted through the tree from 0; -1 for a plain value.</summary>
    public int Target { get; set; } = -1;

    /// <summary>Set when the value comes from another file than the template: a style or a part.</summary>
    public string File { get; set; } = "";

    public int Line { get; set; }
}
