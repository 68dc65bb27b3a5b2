/*
 * Lays one renderer's values over its materials by giving out changed copies. Set collects values
 * and raises version; Over keeps a copy for each material index and refreshes it when the values
 * or the material have changed.
 */
using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>Material values of one renderer that leave its materials as they are.</summary>
public sealed class MaterialOverrides
{
    private readonly Dictionary<int, Vector4> numbers = [];
    private readonly List<(Material From, int FromVersion, int Version, Material Copy)> copies = [];
    private int version;

    public bool IsEmpty => numbers.Count == 0;

    public Vector4? Get(string property) => numbers.TryGetValue(ShaderProperty.Id(property), out var value) ? value : null;

    public void Set(string property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public void Set(string property, Color value) => Set(property, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(string property, Vector4 value) => Set(ShaderProperty.Id(property), value);

    public void Set(int id, Vector4 value)
    {
        if (numbers.TryGetValue(id, out var old) && old == value)
            return;
        numbers[id] = value;
        version++;
    }

    public void Clear()
    {
        numbers.Clear();
        // A kept copy would still carry the values that were taken off.
        copies.Clear();
        version++;
    }

    internal Material Over(Material material, int index)
    {
        if (IsEmpty)
            return material;
        while (copies.Count <= index)
            copies.Add(default);
        var known = copies[index];
        // Queue is compared by itself because changing it doesn't raise the material's Version. An
        // empty entry has no From, so its missing Copy isn't touched.
        var isCurrent = known.From == material && known.FromVersion == material.Version && known.Copy.Queue == material.Queue;
        if (isCurrent && known.Version == version)
            return known.Copy;
        // When only the overrides have changed, the old copy will do: until Clear, values are
        // added or replaced but not removed.
        var copy = isCurrent ? known.Copy : material.Copy();
        foreach (var (id, value) in numbers)
            copy.SetVector(id, value);
        copies[index] = (material, material.Version, version, copy);
        return copy;
    }
}
