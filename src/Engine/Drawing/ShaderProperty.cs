using System.Collections.Concurrent;

namespace Runemarch.Engine.Drawing;

/// <summary>Numbers for the names of material properties, the same as long as the program runs.</summary>
public static class ShaderProperty
{
    private static readonly ConcurrentDictionary<string, int> ids = new();
    private static readonly ConcurrentDictionary<int, string> names = new();

    public static readonly int MainTexture = Id("_MainTex");

    public static int Id(string name) => ids.GetOrAdd(name, static text =>
    {
        lock (names)
        {
            var id = names.Count;
            names[id] = text;
            return id;
        }
    });

    public static string Name(int id) => names[id];
}
