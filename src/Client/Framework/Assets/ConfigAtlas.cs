using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A list of atlases with their sprites, for tools that offer a choice of pictures.</summary>
public sealed class ConfigAtlas
{
    public AtlasData[] AtlasList = [];

    public sealed class AtlasData
    {
        public string Name = "";
        public SpriteData[] Sprites = [];
    }
}
