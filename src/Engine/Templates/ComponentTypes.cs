using System.Collections.Concurrent;

namespace Runemarch.Engine;

/// <summary>Component classes by the names that templates use; case doesn't count.</summary>
public static class ComponentTypes
{
    private static readonly ConcurrentDictionary<string, Type> known = new(StringComparer.OrdinalIgnoreCase);
    private static readonly HashSet<string> read = [];

    public static Type? Find(string name)
    {
        if (known.TryGetValue(name, out var type))
            return type;
        // Another game that starts on another thread waits until an assembly is read to its end.
        lock (read)
        {
            foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            {
                if (assembly.GetName().Name is { } assemblyName && assemblyName.StartsWith("Runemarch", StringComparison.Ordinal) && read.Add(assembly.FullName!))
                    Read(assembly);
            }
        }
        return known.GetValueOrDefault(name);
    }

    private static void Read(System.Reflection.Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (!type.IsAbstract && !type.IsGenericTypeDefinition && typeof(Component).IsAssignableFrom(type))
                known.TryAdd(type.Name, type);
        }
    }
}
