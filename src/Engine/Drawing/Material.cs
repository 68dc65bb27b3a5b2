using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>How something is drawn: a shader by name, its pictures and numbers, its place in the order.</summary>
public sealed class Material : EngineObject
{
    private readonly Dictionary<string, Vector4> numbers = [];
    private readonly Dictionary<string, Texture?> pictures = [];

    public Material(string shader, Texture? mainTexture = null)
    {
        Shader = shader;
        MainTexture = mainTexture;
    }

    public string Name { get; set; } = "";

    /// <summary>"sprite", "glyph", "figure", "particle", "particle add", "gauge" …</summary>
    public string Shader { get; set; }

    public Texture? MainTexture
    {
        get => GetTexture("_MainTex");
        set => SetTexture("_MainTex", value);
    }

    public Vector2 TextureScale { get; set; } = Vector2.One;

    public Vector2 TextureOffset { get; set; }

    /// <summary>Lower first.</summary>
    public int Queue { get; set; } = 3000;

    /// <summary>Grows with every change of a value.</summary>
    public int Version { get; private set; }

    public IReadOnlyDictionary<string, Vector4> Numbers => numbers;

    public bool Has(string property) => numbers.ContainsKey(property) || pictures.ContainsKey(property);

    public float GetFloat(string property) => numbers.GetValueOrDefault(property).X;

    public void SetFloat(string property, float value) => SetVector(property, new Vector4(value, 0, 0, 0));

    public Vector4 GetVector(string property) => numbers.GetValueOrDefault(property);

    public void SetVector(string property, Vector4 value)
    {
        numbers[property] = value;
        Version++;
    }

    public Color GetColor(string property)
    {
        var v = GetVector(property);
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    public void SetColor(string property, Color color) => SetVector(property, new Vector4(color.R, color.G, color.B, color.A));

    public Texture? GetTexture(string property) => pictures.GetValueOrDefault(property);

    public void SetTexture(string property, Texture? picture)
    {
        pictures[property] = picture;
        Version++;
    }

    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name, Queue = Queue, TextureScale = TextureScale, TextureOffset = TextureOffset };
        foreach (var (name, value) in numbers)
            copy.numbers[name] = value;
        foreach (var (name, value) in pictures)
            copy.pictures[name] = value;
        return copy;
    }

    public void Destroy() => IsDestroyed = true;
}
