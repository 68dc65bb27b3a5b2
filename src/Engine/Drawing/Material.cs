/*
 * Holds a shader's name with its numbers and pictures as small arrays of id and value. The string
 * overloads turn a name into an id through ShaderProperty and go on to the id overloads, which
 * search with IndexOf and write with Set. Version tells MaterialOverrides that a copy is old;
 * changes of Queue and Name don't count towards it.
 */
using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>How something is drawn: a shader by name, its pictures and numbers, its place in the order.</summary>
public sealed class Material : EngineObject
{
    private (int Id, Vector4 Value)[] numbers;
    private (int Id, Texture? Value)[] pictures = [];
    private Vector2 textureScale = Vector2.One;
    private Vector2 textureOffset;
    private string shader;

    public Material(string shader, Texture? mainTexture = null)
    {
        this.shader = shader;
        // The array must be copied: Set writes values in place and would otherwise change the
        // defaults that all materials of this shader start with.
        numbers = [.. Shaders.DefaultsOf(shader)];
        // Even null adds an entry, so Has finds the main texture on a material that shows none.
        MainTexture = mainTexture;
    }

    public string Name { get; set; } = "";

    /// <summary>One of <see cref="Shaders"/>. A new one brings its values along; those that are set stay.</summary>
    public string Shader
    {
        get => shader;
        set
        {
            shader = value;
            // Only missing values are added, and those of the old shader stay: going from "gauge"
            // to "figure" keeps _Progress and adds _Opacity as 1.
            foreach (var (id, first) in Shaders.DefaultsOf(value))
            {
                if (!Has(id))
                    SetVector(id, first);
            }
            Version++;
        }
    }

    public Texture? MainTexture
    {
        get => GetTexture(ShaderProperty.MainTexture);
        set => SetTexture(ShaderProperty.MainTexture, value);
    }

    public Vector2 TextureScale
    {
        get => textureScale;
        set
        {
            textureScale = value;
            Version++;
        }
    }

    public Vector2 TextureOffset
    {
        get => textureOffset;
        set
        {
            textureOffset = value;
            Version++;
        }
    }

    /// <summary>Lower first.</summary>
    public int Queue { get; set; } = 3000;

    /// <summary>Grows with every change of a value.</summary>
    public int Version { get; private set; }

    public ReadOnlySpan<(int Id, Vector4 Value)> Numbers => numbers;

    /// <summary>Its numbers are those that every material of this shader starts with.</summary>
    public bool IsAtDefaults => Numbers.SequenceEqual(Shaders.DefaultsOf(shader));

    public ReadOnlySpan<(int Id, Texture? Value)> Pictures => pictures;

    public bool Has(string property) => Has(ShaderProperty.Id(property));

    /// <summary>
    /// Also true for a clip picture that the shader takes but nobody has set yet.
    /// </summary>
    public bool Has(int id) => IndexOf(numbers, id) >= 0 || IndexOf(pictures, id) >= 0 || Shaders.TakesPicture(shader, id);

    public float GetFloat(string property) => GetVector(property).X;

    public float GetFloat(int id) => GetVector(id).X;

    public void SetFloat(string property, float value) => SetFloat(ShaderProperty.Id(property), value);

    /// <summary>
    /// Replaces all four parts, so Y, Z and W of an earlier vector become 0.
    /// </summary>
    public void SetFloat(int id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));

    public Vector4 GetVector(string property) => GetVector(ShaderProperty.Id(property));

    /// <summary>
    /// A missing number reads as zero, which GetFloat and GetColor pass on; Has tells it from one
    /// that was set to 0.
    /// </summary>
    public Vector4 GetVector(int id) => IndexOf(numbers, id) is >= 0 and var at ? numbers[at].Value : default;

    public void SetVector(string property, Vector4 value) => SetVector(ShaderProperty.Id(property), value);

    public void SetVector(int id, Vector4 value)
    {
        if (Set(ref numbers, id, value))
            Version++;
    }

    public Color GetColor(string property) => GetColor(ShaderProperty.Id(property));

    public Color GetColor(int id)
    {
        var v = GetVector(id);
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    public void SetColor(string property, Color color) => SetColor(ShaderProperty.Id(property), color);

    public void SetColor(int id, Color color) => SetVector(id, new Vector4(color.R, color.G, color.B, color.A));

    public Texture? GetTexture(string property) => GetTexture(ShaderProperty.Id(property));

    public Texture? GetTexture(int id) => IndexOf(pictures, id) is >= 0 and var at ? pictures[at].Value : null;

    public void SetTexture(string property, Texture? picture) => SetTexture(ShaderProperty.Id(property), picture);

    public void SetTexture(int id, Texture? picture)
    {
        if (Set(ref pictures, id, picture))
            Version++;
    }

    /// <summary>
    /// Both arrays are duplicated since Set writes into them; the textures themselves are shared.
    /// Version isn't taken over: the copy counts its own from the constructor on.
    /// </summary>
    public Material Copy() => new(Shader)
    {
        Name = Name,
        Queue = Queue,
        numbers = [.. numbers],
        pictures = [.. pictures],
        textureScale = textureScale,
        textureOffset = textureOffset,
    };

    /// <summary>
    /// Only sets the mark; PictureMaterials makes a new material when it meets one that bears it.
    /// </summary>
    public void Destroy() => IsDestroyed = true;

    // A material has a handful of properties: looking through them beats hashing.
    private static int IndexOf<T>((int Id, T Value)[] properties, int id)
    {
        for (var i = 0; i < properties.Length; i++)
        {
            if (properties[i].Id == id)
                return i;
        }
        return -1;
    }

    /// <summary>
    /// Answers whether anything changed, which the callers turn into a new Version. The array comes
    /// by reference because a new id replaces it with one that is longer by an entry.
    /// </summary>
    private static bool Set<T>(ref (int Id, T Value)[] properties, int id, T value)
    {
        var at = IndexOf(properties, id);
        if (at < 0)
        {
            properties = [.. properties, (id, value)];
            return true;
        }
        if (EqualityComparer<T>.Default.Equals(properties[at].Value, value))
            return false;
        properties[at].Value = value;
        return true;
    }
}
