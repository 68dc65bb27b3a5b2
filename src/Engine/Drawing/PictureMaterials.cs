using System.Runtime.CompilerServices;

namespace Runemarch.Engine.Drawing;

/// <summary>One material for all that show a picture, so that neighbours are drawn together. It goes when the picture is forgotten.</summary>
internal sealed class PictureMaterials(string shader)
{
    private readonly WorldValue<ConditionalWeakTable<Texture, Material>> made = new(static () => []);

    public Material For(Texture picture)
    {
        if (!made.Value.TryGetValue(picture, out var material) || material.IsDestroyed)
            made.Value.AddOrUpdate(picture, material = new Material(shader, picture));
        return material;
    }
}
