namespace Runemarch.Client.Framework;

/// <summary>Marks a field that an editing tool shows but doesn't let anybody change.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NonEditableFieldAttribute : Attribute;
